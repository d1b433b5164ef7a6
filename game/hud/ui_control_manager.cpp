/*
 * Loads the HUD's canvas, collects its panels and passes each scene's setup and disposal on to
 * them. The list of panels is filled on first use and then kept, and `Hud` searches the same list.
 * The joystick is handled apart: it goes off at setup and comes back after a delay.
 */
#include "game/hud/ui_control_manager.h"

#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/flow/mode_spec.h"
#include "game/hud/prompts.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double StickDelay = 1;

class UICanvasMainUI : public UIBase {};

} // namespace

COMPONENT(UICanvasMainUI);

const std::vector<Ref<HudPanel>>& UIControlManager::Panels()
{
    // If the canvas isn't found, the list stays empty and the next call tries again.
    if (panels.empty()) {
        UIManager::Instance()->LoadUI(UIType::CanvasMainUI, true);
        if (const UIBase* canvas = UIManager::Instance()->FindComponent(UIType::CanvasMainUI))
            for (HudPanel* panel : canvas->Owner().FindAll<HudPanel>())
                panels.emplace_back(*panel);
    }
    return panels;
}

void UIControlManager::Setup(bool isRetry)
{
    UIManager& windows = *UIManager::Instance();
    windows.SetActiveSnapControl(PrefsUtil::Get(PrefsKey::JoystickType) == 0);
    windows.chatPanel.CloseIfOpen();
    windows.SetActiveJoyStick(false);

    // The loop below reads the member itself, so the list has to be filled first.
    Panels();
    SetShown(true);
    // Each panel is set up under its own guard, and the log names the one that failed.
    for (const Ref<HudPanel>& panel : panels)
        LogFailureOf([&] { panel->Setup(isRetry); }, [&] { return "setting up " + panel->Owner().name; });

    if (CurrentHud().asksForNickname)
        ShowInputNickNamePopup();
    // A HUD that starts hidden has still been fully set up, but the joystick isn't scheduled for
    // it.
    if (CurrentHud().startsHidden)
        SetShown(false);
    else
        showingStick.Restart(WaitDelayLoadUI());
    GameManager::Instance()->isUILoadComplete = true;
}

void UIControlManager::AllDispose()
{
    // Without this, a scene that ends within the delay of one second would still get its joystick
    // shown afterwards.
    showingStick.Stop();
    for (const Ref<HudPanel>& panel : panels)
        panel->AllDispose();
}

void UIControlManager::SetShown(bool isShown)
{
    UIManager& windows = *UIManager::Instance();
    isShown ? windows.Show(UIType::CanvasMainUI) : windows.CloseUI(UIType::CanvasMainUI);
}

Routine UIControlManager::WaitDelayLoadUI()
{
    co_await Seconds(StickDelay);
    UIManager::Instance()->SetActiveJoyStick(true);
}

} // namespace game
