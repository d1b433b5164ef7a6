/*
 * Plays the prologue's dialogues and shows the mission over the fight. `UICanvasStory` chains the
 * parts by callbacks: the end of the first `UIStory` opens the second, and the end of that shows
 * the mission. Within a `UIStory`, each page shows its picture while the writer types its line,
 * and both skipping and turning the last page lead to `EndIntro`.
 */
#include "game/story/story_canvas.h"

#include "engine/scene/template.h"
#include "game/battle/fight_controls.h"
#include "game/core/audio_manager.h"
#include "game/hud/scene_moves.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr double ClearTextDelay = 0.5;

} // namespace

COMPONENT(UIStory);
COMPONENT(UICanvasStory);

void UIStory::OnCreated()
{
    skip->onClick.Listen(*this, [this] { EndIntro(); });
    click->onClick.Listen(*this, [this] { ButtonAction(); });
    writer = &text.Owner().GetOrAdd<UITextTypeWriter>(); // Older games don't know it, so the layout doesn't name it.
    writer->nextTime = nextTime;
    writer->onEnd.Listen(*this, [this] { more.SetActive(true); });
}

void UIStory::OpenIntro()
{
    Owner().SetActive(true);
    ShowPage(0);
}

void UIStory::ShowPage(size_t number)
{
    // Turning past the last page ends the dialogue, and so does opening one that has no pages.
    if (number >= page.size())
        return EndIntro();
    index = number;
    for (size_t i = 0; i < page.size(); ++i)
        page[i].SetActive(i == index);
    more.SetActive(false);
    // A page without a line of its own plays an empty text, so the previous page's words don't
    // stay.
    writer->Play(index < storyTextList.size() ? storyTextList[index] : Text());
}

void UIStory::ButtonAction()
{
    writer->isEnd ? ShowPage(index + 1) : writer->Skip();
}

void UIStory::EndIntro()
{
    Owner().SetActive(false);
    // The member is emptied before the call, so a second `EndIntro` calls nothing, and the
    // callback is free to set a new one.
    if (const std::function<void()> callback = std::exchange(endCallBack, nullptr))
        callback();
}

void UICanvasStory::OnCreated()
{
    townEnter->onClick.Listen(*this, [this] {
        // Hidden first, so that a second tap cannot ask for the move again.
        SetTownEnterActive(false);
        MoveTown(true);
    });
}

void UICanvasStory::Initialize()
{
    SetActive(true);
    StoryMonsterCount(0);
    // Both callbacks are set before the first dialogue opens, since one without pages would end at
    // once and need them.
    uiStory->endCallBack = [this] { StoryPhase2Start(); };
    uiStoryPhase2->endCallBack = [this] { ShowMission(); };
    uiStory->OpenIntro();
}

void UICanvasStory::StoryPhase2Start()
{
    AudioManager::Instance()->PlayBGM("무한의빌딩");
    uiStoryPhase2->OpenIntro();
}

void UICanvasStory::ShowMission()
{
    topView.SetActive(true);
    topView->Play("view");
}

void UICanvasStory::StoryMonsterCount(int killCount)
{
    // The 50 is part of the translated text and must change together with `RobotCount` in the
    // arena.
    progressTxt->SetText(Tr("훈련용 로봇 처치 [{0}/50]", killCount));
}

Routine UICanvasStory::EndPlay()
{
    topView->Play("hide");
    // Gives the "hide" clip half a second before the words change, then the view returns with the
    // new ones.
    co_await Seconds(ClearTextDelay);
    progressTxt->SetText(Tr("[CLEAR] 상단 포탈에 진입하면 강남역으로 이동합니다."));
    topView->Play("view");
}

void UICanvasStory::SetTownEnterActive(bool isActive)
{
    townEnter.SetActive(isActive);
    Hud<FightControls>().SetCovered(isActive);
}

} // namespace game
