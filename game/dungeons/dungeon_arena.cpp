#include "game/dungeons/dungeon_arena.h"

#include "engine/draw/camera.h"
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/map_binding.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/boss_button.h"
#include "game/hud/hud_messages.h"
#include "game/hud/scene_moves.h"
#include "game/hud/ui_control_manager.h"
#include "game/skills/skill_slots.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr float FadeOutSeconds = 1.5f;
constexpr float FadeInSeconds = 0.5f;
/// By then, what is in sight has been decoded, and nobody waits for it behind the rest.
constexpr double SecondsToFirstPicture = 0.5;

void TakeBackWithdrawal()
{
    Hud<BossButton>().AllDispose();
    if (UIManager& windows = *UIManager::Instance(); windows.GetStackUIName() == NameOf(UIType::PopupSystem))
        windows.CloseStackUI();
}

} // namespace

DungeonArena* DungeonArena::Current()
{
    return dynamic_cast<DungeonArena*>(Arena::Current());
}

const DungeonSpec& DungeonArena::Spec() const
{
    return DungeonOf(GameManager::Instance()->sceneType);
}

void DungeonArena::Begin()
{
    Hud<BossButton>().onWithdraw.Listen(*this, [this] { Lose(); });
    Subscribe(*this, HudEvent::LeavingRun, [this] {
        // The next scene takes a while to load, and nothing more may happen in this one.
        EndRun();
        state = State::Left;
        BattleManager::Instance()->UnloadMonsters();
    });

    BattleManager::RevealScene();
    BattleManager::Instance()->SpawnPlayer();
    const auto prepare = [this] {
        if (MapBinding* map = BattleManager::Instance()->MapSpawn(MapName())) {
            // For when the hero comes near its edges.
            map->CallLater("Prepare", SecondsToFirstPicture, [map] { MapBinding::Prepare(map->Owner()); });
            Prepare(*map);
        }
    };
    LogFailureOf(prepare, [this] { return "preparing " + MapName(); });
    PlayMusic();
    StartRun(false);
}

void DungeonArena::PlayMusic() const
{
    AudioManager::Instance()->PlayBGM(std::string(Spec().music));
}

void DungeonArena::Retry()
{
    if (state != State::Ended)
        return;
    UIControlManager::Instance()->Setup(true);
    Hud<SkillSlots>().SkillCoolTimeRefresh(true);
    StartRun(true);
}

void DungeonArena::StartRun(bool isRetry)
{
    state = State::Running;
    HoldHero(false);
    Hud<BossButton>().ShowWithdrawal();
    run.Restart(PlayRun(isRetry));
}

Routine DungeonArena::PlayRun(bool isRetry)
{
    try {
        co_return co_await Run(isRetry);
    } catch (const DataError& error) {
        LogError("{} cannot be played: {}", NameOf(Spec().scene), error.what());
    }
    TellRefusal("업데이트 예정입니다.");
    Lose();
}

bool DungeonArena::EndRun()
{
    if (!IsRunning())
        return false;
    state = State::Ended;
    run.Stop();
    HoldHero(true);
    Hud<BossBar>().CloseBossBar();
    TakeBackWithdrawal();
    OnRunEnded();
    return true;
}

void DungeonArena::Lose()
{
    if (EndRun())
        GoPrevMoveScene(false);
}

void DungeonArena::StartClock(TimeLimit limit, std::function<void()> onTimeOut)
{
    Hud<BossBar>().StartAdventTimer(limit, *this, std::move(onTimeOut));
}

float DungeonArena::Evasion()
{
    return static_cast<float>(TableManager::Instance()->commonData.GetMonsterEvasionRate());
}

void DungeonArena::HoldHero(bool isHeld)
{
    if (Fighter* hero = Fighter::Local())
        hero->isRealignTime = isHeld;
}

Task<> DungeonArena::Interlude() const
{
    PlayMusic();
    const Ref<Camera> camera = Camera::Main();
    if (camera)
        camera->FadeToBlack(FadeOutSeconds);
    co_await Seconds(FadeOutSeconds);
    if (Fighter* hero = Fighter::Local())
        hero->StandAt({});
    if (camera)
        camera->FadeBack(FadeInSeconds);
}

} // namespace game
