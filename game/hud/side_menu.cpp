/*
 * Runs the menu that slides in from the right with one page at a time. All pages are made at the
 * start, from the names in `SidePage`, and are kept in a map. `openPage` says which page is open
 * and is cleared when closing begins, while `shown` holds the page until it is really hidden.
 * `EndSideView` starts the slide out and `CloseSideMenu` finishes it, or does the whole job at
 * once.
 */
#include "game/hud/side_menu.h"

#include "engine/app/world.h"
#include "engine/draw/drawable.h"
#include "engine/widget/button.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/hud/banners.h"
#include "game/hud/lock_icon.h"
#include "game/hud/main_menu.h"
#include "game/hud/stage_name.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/screen_helpers.h"

namespace game {
namespace {

using enum SidePage;

constexpr double SlideSeconds = 0.3;
constexpr float PageWidth = 760; ///< With its distance from the edge.
constexpr int PageOrder = 20;

/// A page keeps clear of a notch, and has to slide past it too.
Vec2 OffScreen()
{
    // With an unsafe rim of 40 on the right, the menu rests 760 + 40 = 800 to the right of its
    // open place.
    return {PageWidth + World::Current().platform.facts.unsafeRim.right, 0};
}

// For these pages the attributes are refreshed with `storePowerDmg` before the page opens, and
// `ShowAtkDmgView` is called when the player closes it.
bool ChangesPower(SidePage page)
{
    return page == Stats || page == Skill || page == Equip || page == Pet;
}

/// Tells the player who is turned away.
bool Admits(SidePage page)
{
    UIManager& windows = *UIManager::Instance();
    if (page == Skill && !OwnsASkill()) {
        windows.ShowToast(Tr("개방에서 스킬 획득이 필요합니다."), Sfx::Error);
        return false;
    }
    if (page == EventQuest && GameUtil::IsMenuLock(MenuLock::EVENT2_SEASON_PASS_LOCK, false)) {
        windows.ShowToast(Tr("이벤트가 종료되었습니다"));
        return false;
    }
    if (page == Pet)
        return !GameUtil::IsMenuLock(MenuLock::PET_LOCK, true);
    // Pages without a rule above end here too, and are let in because they aren't `Ranking`.
    return page != Ranking || !GameUtil::IsMenuLock(MenuLock::RANK, true);
}

void NoteVisit(SidePage page)
{
    if (page == Quest)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_QUEST_COMPLETE, 1);
    else if (page == Pass)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_SEASON_PASS_REWARDS, 1);
}

} // namespace

COMPONENT(SideMenu);

void SideMenu::OnCreated()
{
    // A new name in `SidePage` needs a layout of the matching name, with a UIBase at its top.
    // Without the UIBase the page gets no entry in `pages`, and `OpenSideView` returns false for
    // it.
    for (const std::string_view name : SplitNames(EnumNames(SidePage{})))
        MakePage(*FromName<SidePage>(name));
    root->MoveTo(OffScreen());
    UIManager::Instance()->sideMenu = {root.Owner(), [this](bool atOnce) { EndSideView(atOnce); }};
    closePopBtn->onClick.Listen(*this, CloseDetailPopups);
}

void SideMenu::LateTick()
{
    const bool showsDetail = openPage && IsDetailPopupOpen();
    // Nothing is touched until the state differs from the button's, so the stage name's opacity is
    // written only on a change.
    if (showsDetail == closePopBtn.Owner().IsActiveSelf())
        return;
    closePopBtn.SetActive(showsDetail);
    // The popup's own goods stand where the stage is named.
    Hud<StageName>().Owner().opacity = showsDetail ? 0 : 1;
}

void SideMenu::MakePage(SidePage page)
{
    const std::string layout = "SidePage" + std::string(NameOf(page));
    Object& made = Instantiate(layout, &root.Owner(), false);
    UIBase* base = made.Get<UIBase>();
    if (!base)
        return LogError("The layout {} has no UIBase at its top", layout);

    pages[page] = *base;
    made.GetOrAdd<Canvas>().order = PageOrder;
    if (const Object* close = made.FindNamed("Frame/Close"); close && close->Get<Button>())
        close->Get<Button>()->onClick.Listen(*this, [this] { EndSideView(false); });
}

bool SideMenu::OpenSideView(SidePage page)
{
    // For a page that was never made, the map yields an empty reference, which the next check
    // refuses. All refusals come before `HidePage`, so the open page isn't disturbed by them.
    const Ref<UIBase> next = pages[page];
    if (!Admits(page) || !next || !next->MayOpen())
        return false;

    // Must come before `shown` is replaced, or the old page would never be told `Close`. That
    // holds also for a page still sliding out.
    HidePage();
    UIManager::Instance()->chatPanel.CloseIfOpen();
    NoteVisit(page);
    if (ChangesPower(page))
        DataManager::Attr().Refresh({.storePowerDmg = true});

    openPage = page;
    shown = next;
    root.SetActive(true);
    SlideTo(*root, {}, SlideSeconds);
    Hud<MainMenu>().StepAside(true);
    PlaySound(Sfx::Click);
    next->Initialize();
    next->Open();
    return true;
}

void SideMenu::EndSideView(bool isSceneMove)
{
    // Stands before the early return, so the main menu closes even when no side page is open.
    if (isSceneMove)
        Hud<MainMenu>().EndMenu();
    // Cleared first, so a second call during the slide returns early, with no second click sound
    // or slide.
    const std::optional<SidePage> closed = std::exchange(openPage, std::nullopt);
    if (!closed)
        return;

    CloseDetailPopups();
    Service<Pointers>().LetGoWithin(root.Owner());
    if (!isSceneMove) {
        PlaySound(Sfx::Click);
        if (ChangesPower(*closed))
            ShowAtkDmgView(true);
    }
    Hud<MainMenu>().StepAside(false);
    SlideTo(*root, OffScreen(), SlideSeconds, {.onDone = [this] { CloseSideMenu(); }});
}

void SideMenu::CloseSideMenu()
{
    // Has to work from any state, because `AllDispose` calls it directly as well as the end of the
    // slide. Stopping the tweens keeps a slide under way from moving the root again after it has
    // been put off screen.
    openPage.reset();
    HidePage();
    StopTweens(root.Owner());
    root->MoveTo(OffScreen());
    root.SetActive(false);
    Hud<MainMenu>().StepAside(false);
}

void SideMenu::HidePage()
{
    // Emptying `shown` first makes a repeated call harmless.
    if (const Ref<UIBase> page = std::exchange(shown, {})) {
        CloseDetailPopups();
        page->Close();
        page->SetActive(false);
    }
}

} // namespace game
