#pragma once

#include "game/hud/hud_panel.h"

namespace engine {
class Button;
class Rect;
} // namespace engine

namespace game {

class UIBase;

/// The layout of each is named "SidePage" and its name here: "SidePageEquip".
NAMED_ENUM(SidePage, Stats, Skill, Equip, Stage, Post, Quest, Setting, Pass, Ranking, Pet, EventQuest)

/// Slides in from the right with one page. A page is told `Open` once it is shown, and `Close` before it is hidden.
class SideMenu : public HudPanel {
public:
    /// False if the page is locked, which is told to the player; the open one then stays where it is.
    bool OpenSideView(SidePage page);
    /// For a scene move there is neither a click nor word of the combat power, and the main menu closes too.
    void EndSideView(bool isSceneMove);
    /// Without the slide.
    void CloseSideMenu();

    /// None as soon as the menu begins to close.
    std::optional<SidePage> OpenPage() const { return openPage; }

    VIEWS(root, closePopBtn)

private:
    void OnCreated() override;
    void LateTick() override;
    void AllDispose() override { CloseSideMenu(); }

    void MakePage(SidePage page);
    void HidePage();

    View<Rect> root;
    View<Button> closePopBtn; ///< Dims the fight behind a detail popup, but not the page beside it.
    std::map<SidePage, Ref<UIBase>> pages;
    std::optional<SidePage> openPage;
    Ref<UIBase> shown; ///< Stays while the menu slides out.
};

} // namespace game
