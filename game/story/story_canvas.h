#pragma once

#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "game/ui/text_type_writer.h"
#include "game/ui/ui_base.h"

namespace game {

/// An illustrated dialogue. A tap completes the line that is being typed, or else turns the page.
class UIStory : public Component {
public:
    void OpenIntro();

    std::function<void()> endCallBack; ///< Called once.

    std::vector<Text> storyTextList; ///< A line a page.
    double nextTime = 0.05;          ///< After each character.
    FIELDS(storyTextList, nextTime)
    VIEWS(skip, click, text, more, page)

private:
    void OnCreated() override;
    void ShowPage(size_t number);
    void ButtonAction();
    void EndIntro();

    View<Button> skip, click;
    View<Label> text;
    View<> more; ///< Invites the next tap.
    std::vector<View<>> page;
    size_t index = 0;
    View<UITextTypeWriter> writer;
};

/// What lies over the prologue's fight: its two dialogues, then the mission, and at last the button into the portal.
class UICanvasStory : public UIBase {
public:
    /// Begins the first dialogue.
    void Initialize() override;
    void StoryMonsterCount(int killCount);
    void StoryEnd() { Start(EndPlay()); }
    /// The button takes the place of the fight's controls.
    void SetTownEnterActive(bool isActive);

    VIEWS(uiStory, uiStoryPhase2, topView, progressTxt, townEnter)

private:
    void OnCreated() override;
    void StoryPhase2Start();
    void ShowMission();
    Routine EndPlay();

    View<UIStory> uiStory, uiStoryPhase2;
    View<Clips> topView;
    View<Label> progressTxt;
    View<Button> townEnter;
};

} // namespace game
