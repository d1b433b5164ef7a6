#include "game/ui/ui_base.h"

#include "engine/scene/template.h"
#include "engine/widget/pointers.h"
#include "game/core/game_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// Swallows every touch, also those of the fingers that are down already.
class UICanvasDisableClick : public UIBase {
    void OnActivated() override { Service<Pointers>().LetGo(); }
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
    if (!isDisabledJoyStick)
        return;
    UIManager::Instance()->SetActiveJoyStick(false);
    // A held button would go on buying unseen.
    Service<Pointers>().LetGo();
}

void UIPop::OnDeactivated()
{
    UIManager* windows = UIManager::Existing();
    const GameManager* state = GameManager::Existing();
    if (isDisabledJoyStick && windows && state && state->isUILoadComplete && !state->IsTitleScene())
        windows->SetActiveJoyStick(true);
}

} // namespace game
