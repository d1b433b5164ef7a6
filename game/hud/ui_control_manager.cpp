#include "game/hud/ui_control_manager.h"

#include "engine/widget/joystick.h"
#include "game/core/event_bus.h"
#include "game/core/game_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {

void UIControlManager::OnCreated()
{
    Subscribe<TimeSpan>(*this, UI::EventPopup, [this](TimeSpan) { OnPlayerArrived(); });
}

void UIControlManager::Setup()
{
    // The hero can't be steered yet. Without this, the first popup to close would bring up a stick that does nothing.
    if (const Joystick* stick = UIManager::Instance()->Owner().Find<Joystick>())
        stick->Owner().SetActive(false);

    GameManager::Instance()->isUILoadComplete = true;
}

void UIControlManager::OnPlayerArrived()
{
    RedDotNotificationManager::Instance()->StartRedDotSetting();
    GameManager::Instance()->isDoneShowingPopup = true;
    GameManager::Instance()->isInitUserData = true;
}

} // namespace game
