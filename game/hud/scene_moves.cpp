/*
 * Takes the player out of a play scene and into the town or a stage. Moves that need time, to save
 * or to fade, run as routines in the one group of the `SceneMoves` panel, so they can't overlap.
 * The others tear down the run and change the scene within the call. Either way
 * `HudEvent::LeavingRun` is published before the scene manager is asked for the next scene.
 */
#include "game/hud/scene_moves.h"

#include "engine/scene/tween.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/flow/mode_spec.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/hud_messages.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double FadeSeconds = 0.5;
// Stages 1 to 3 give a tutorial point when entered by the fade; stage 0 and stage 4 give none.
constexpr int64_t LastStageOfTheFirstStep = 3;

void TearDownRun()
{
    // A mode with an empty `leftAs` makes no portal sound. The same test makes `GoPrevMoveScene`
    // do nothing at all.
    if (!CurrentMode().leftAs.empty())
        AudioManager::Instance()->PlayDontDestroySceneMove(Sfx::Portal);
    Publish(HudEvent::LeavingRun);
    PoolyManager::Instance()->DespawnAll(PoolType::Player);
    UIControlManager::Instance()->AllDispose();
}

/// Also out of the stage itself, which is then entered anew.
void MoveToStage(const SceneArgs& args)
{
    SceneMoveManager::Instance()->ChangeScene(SceneType::BattleScene, args);
}

void MoveToTown(std::string from)
{
    SceneMoveManager::Instance()->Move(SceneType::TownScene, {.from = std::move(from)});
}

/// For a move that takes time, and would close whatever is opened meanwhile.
auto KeepAllShut()
{
    UIManager::Instance()->SetEnableAllButton(false);
    // The caller must keep the guard in a named variable: a discarded one would turn the buttons
    // on again at once. Held in a routine, it also restores them if the routine is destroyed
    // halfway.
    return ScopeGuard([] { UIManager::Instance()->SetEnableAllButton(true); });
}

/// Runs the moves that take time, one at a time, and holds the black curtain.
class SceneMoves : public HudPanel {
public:
    void Begin(Routine move) { moving.StartUnlessRunning(std::move(move)); }

    Routine FadeToStage(int64_t stage)
    {
        const ScopeGuard undisturbed = KeepAllShut();
        Hud<SideMenu>().EndSideView(true);
        // The previous fade left the curtain at 1, so it is cleared before it is shown, or the
        // screen would go black in one step.
        curtain->opacity = 0;
        curtain.SetActive(true);
        FadeTo(*curtain, 1, FadeSeconds);
        // Waits as long as the fade takes, so the scene is changed only when the curtain should be
        // fully black.
        co_await Seconds(FadeSeconds);

        curtain.SetActive(false);
        Publish(HudEvent::LeavingRun);
        Publish(HudEvent::LeavingRoom);
        MoveToStage({.stage = stage});
        if (stage >= 1 && stage <= LastStageOfTheFirstStep)
            QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_START, 1);
    }

    VIEWS(curtain)

private:
    View<> curtain;
    RoutineGroup moving{this};
};

Routine SaveAndMoveTown()
{
    const ScopeGuard undisturbed = KeepAllShut();
    const BusyIndicator busy(Indicator::WhenLate);
    co_await SynchronousManager::Instance()->SynchronizationSave(true);
    // Time has passed during the save. If the player is no longer in the battle scene, there is
    // nothing left to leave.
    if (GameManager::Instance()->IsBattleScene())
        MoveTown(false);
}

} // namespace

COMPONENT(SceneMoves);

void MoveTown(bool isFirst)
{
    TearDownRun();
    MoveToTown(isFirst ? "title" : "main");
}

bool GoingTown()
{
    const GameManager& state = *GameManager::Instance();
    if (state.IsTownScene()) {
        UIManager::Instance()->ShowToast(Tr("이미 마을에 있습니다."), Sfx::Error);
        return false;
    }
    // True means only that the request was accepted. If a fade or a save is already running,
    // `Begin` ignores this one and the result is still true.
    if (state.IsBattleScene())
        Hud<SceneMoves>().Begin(SaveAndMoveTown());
    else
        MoveTown(false);
    return true;
}

void EnterQuickStage(int64_t stage)
{
    SceneMoves& moves = Hud<SceneMoves>();
    // The routine uses the panel's members, so it runs in the panel's own group.
    moves.Begin(moves.FadeToStage(stage));
}

void LeaveRunForStage(int64_t stage)
{
    Hud<SideMenu>().EndSideView(true);
    TearDownRun();
    MoveToStage({.stage = stage});
}

void GoPrevMoveScene(bool isVictory)
{
    const ModeSpec& mode = CurrentMode();
    if (mode.leftAs.empty())
        return;
    Publish(HudEvent::AutoBossOff);
    TearDownRun();
    if (!isVictory && !mode.defeatText.empty())
        UIManager::Instance()->ShowToast(Tr(mode.defeatText));

    const std::shared_ptr<SceneBase> dungeon = SceneMoveManager::Instance()->GetScene(mode.type);
    // `enterType` is read from the dungeon's scene. If that scene isn't found, the player goes to
    // the stage in his account, just as if he had not come from the town.
    if (dungeon && dungeon->enterType == SceneType::TownScene)
        MoveToTown(std::string(mode.leftAs));
    else
        MoveToStage({.from = std::string(mode.leftAs), .stage = DataManager::Instance()->account.stage});
}

} // namespace game
