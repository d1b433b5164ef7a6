#include "game/flow/scene_base.h"

#include "engine/app/input.h"
#include "game/flow/load_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {

void SceneBase::EscapeBackButton()
{
    UIManager& windows = *UIManager::Instance();
    if (!windows.IsEnableEscape() || LoadManager::Instance()->IsLoadProgress() || !Service<Input>().TakeBackKey())
        return;
    // The offline reward can open in any scene. It is not stacked, and lies over all but the message box.
    if (windows.IsOpenUI(UIType::PopupOfflineReward) && !windows.IsOpenUI(UIType::PopupSystem))
        windows.FindComponent(UIType::PopupOfflineReward)->ClosePopup();
    else
        EscapeEvent();
}

} // namespace game
