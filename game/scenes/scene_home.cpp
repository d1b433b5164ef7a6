/*
 * Brings the player into stage or town. `Enter` notes the origin and `LoadingProcess` queues and
 * loads; `LoadComplete` then fetches a player who comes from the title, reopens the popup of a
 * mode just left, and starts the wait that ends in `Initialize`.
 */
#include "game/scenes/scene_home.h"

#include "game/battle/battle_manager.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/flow/mode_spec.h"
#include "game/ui/popup_openers.h"

namespace game {

void SceneHome::Enter(const SceneArgs& args)
{
    // Has to be set before loading, as `LoadComplete` reads it. No origin becomes "", so the
    // player isn't loaded again.
    prevMoveScene = args.from.value_or("");
    LoadingProcess();
}

void SceneHome::LoadingProcess()
{
    GameManager::Instance()->sceneType = type;

    QueuePlayWindows();
    BattleManager::QueueAssets();
    QueueAssets();
    StartLoading(type);
}

Routine SceneHome::LoadComplete()
{
    PrefsUtil::SetInt(PrefsKey::LastEnter, type == SceneType::BattleScene ? 1 : 0);

    if (prevMoveScene == "title" && !co_await LoadWholePlayer())
        co_return;
    if (const ModeSpec* left = ModeLeftAs(prevMoveScene); left && left->popupOnReturn)
        ShowPopup(*left->popupOnReturn);
    StartDBParseChecker();
}

void SceneHome::EscapeEvent()
{
    UIManager::Instance()->CommonEscapeEvent();
}

} // namespace game
