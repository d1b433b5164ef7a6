#pragma once

#include "game/hud/hud_panel.h"

namespace engine {
class Button;
class Rect;
} // namespace engine

namespace game {

/// The HUD's top right corner: the goods bar, the row of buttons under it, and the menu with all other features.
class MainMenu : public HudPanel {
public:
    void OpenMenu();
    void EndMenu();
    /// Goods bar and buttons make way for a boss's bars, until this is called again or the next scene begins.
    void SetShown(bool isShown);
    /// Goods bar and buttons move to the left of a side page, or back.
    void StepAside(bool isAside);

    VIEWS(corner, buttonRow, menus, shortcuts, menuBtn, menuEndBtn, subMenuBG, subMenu, sleepButton)

private:
    void OnCreated() override;
    void Setup(bool isRetry) override;
    void AllDispose() override { EndMenu(); }

    void Bind(std::string_view buttonName, std::function<bool()> action);
    Routine GameSaved();

    View<Rect> corner, buttonRow;
    View<> menus, shortcuts, subMenu;
    View<Button> menuBtn, menuEndBtn, subMenuBG, sleepButton;
};

/// What the menu's buttons of these names do, with their locks and gates.
void ShowCostume();
void ShowEvent();

} // namespace game
