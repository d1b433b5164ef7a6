#include "game/ui/ui_base.h"

#include "engine/scene/template.h"
#include "game/core/game_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// Swallows every touch, and the back key with them.
class UICanvasDisableClick : public UIBase {
    void OnActivated() override { UIManager::Instance()->isEnableEscape = false; }
    void OnDeactivated() override { UIManager::Instance()->isEnableEscape = true; }
};

} // namespace

COMPONENT(UICanvasDisableClick);

void UIBase::ClosePopup()
{
    if (Owner().IsActiveSelf())
        UIManager::Instance()->CloseStackUI(Owner());
}

void UIBase::RegisterPopup()
{
    if (Owner().IsActiveSelf())
        return;
    SetActive(true);
    UIManager::Instance()->RegisterStackUI(Owner());
}

void UIPop::OnActivated()
{
    if (isDisabledJoyStick)
        UIManager::Instance()->SetActiveJoyStick(false);
}

void UIPop::OnDeactivated()
{
    UIManager* windows = UIManager::Existing();
    const GameManager* state = GameManager::Existing();
    if (isDisabledJoyStick && windows && state && state->isUILoadComplete && state->sceneType != SceneType::TitleScene)
        windows->SetActiveJoyStick(true);
}

} // namespace game
