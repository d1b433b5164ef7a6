/*
 * Runs the endless hunt from stage to stage. Once the user data is there, the hero, the map and
 * the monsters are spawned in that order; ordinary monsters respawn when they die, and a summoned
 * boss replaces them. His death passes through `BossDieProcess` and `RefreshNextStageInfoApply` to
 * `ChangeStage`, while a lost fight returns to `MonsterSpawn`. The entry, the boss's arrival and
 * the change of stage all run in `interlude`, so starting one ends the one before it. Much of the
 * code reads `goingStageInfo` unchecked and may run only while it is set.
 */
#include "game/battle/stage_arena.h"

#include "engine/base/numbers.h"
#include "engine/draw/camera.h"
#include "game/battle/battle_manager.h"
#include "game/battle/battle_messages.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/battle/map_binding.h"
#include "game/battle/monster.h"
#include "game/battle/stage_rewards.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/banners.h"
#include "game/hud/boss_bar.h"
#include "game/hud/boss_button.h"
#include "game/hud/hud_messages.h"
#include "game/hud/stage_name.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr int MonsterCount = 50;
constexpr float ShortestRespawn = 0.1f;
constexpr float LongestRespawn = 0.3f;

constexpr Vec2 HeroPlace{2, 0};
/// Of a scene's first boss. Later ones come at the place of all bosses, which is further away.
constexpr Vec2 FirstBossPlace{-2, 0};
constexpr float BossShakeSeconds = 2;
constexpr double BossSettleSeconds = 1;

constexpr Vec2 BossHeart{0, 0.7f}; ///< From its feet.

constexpr float FadeOutSeconds = 1.5f;
constexpr double MapSwapDelay = 1;
constexpr double BannerDelay = 0.8;       ///< After the map.
constexpr double MonstersReturnDelay = 1; ///< After the map.

constexpr int LastNewcomerStage = 3;

/// A stage that the table lacks, as after an update that took some away, is played as the nearest that it has.
const TableData::StageInfo* NearestStage(int64_t stageNo)
{
    // A number above the table's highest is lowered to it. Any other number without a row leads to
    // the first stage, and the result is null only if there is no first one.
    const TableData::StageInfoData& stages = TableManager::Instance()->stageInfoData;
    const TableData::StageInfo* stage = stages.GetStageInfo(std::min(stageNo, stages.GetStageMaxNo()));
    return stage ? stage : stages.First();
}

/// In the place of a monster that the table lacks comes the one before it, or no boss would ever open the next stage.
const TableData::MonsterInfo& MonsterRow(int code)
{
    const TableData::MonsterInfoData& monsters = TableManager::Instance()->monsterInfoData;
    if (const TableData::MonsterInfo* row = monsters.GetMonsterInfo(code))
        return *row;
    // The scan ends on the last row with a smaller code, so it relies on rows sorted by code: with
    // 1, 2 and 4 in the table, 3 gives 2. A code below all of them gives the first row.
    const TableData::MonsterInfo* before = monsters.First();
    for (const TableData::MonsterInfo& row : monsters)
        if (row.code < code)
            before = &row;
    if (!before)
        throw DataError("there are no monsters");
    return *before;
}

} // namespace

StageArena* StageArena::Current()
{
    return dynamic_cast<StageArena*>(Arena::Current());
}

void StageArena::OnStarted()
{
    rules.cloneRepeatsSkills = true;
    // A summons is ignored while an interlude runs, so no boss can appear in the middle of a
    // change of stage.
    Hud<BossButton>().onSummon.Listen(*this, [this] {
        if (goingStageInfo && !IsBossPlay() && !interlude.IsRunning())
            interlude.Restart(BossSpawn());
    });
    Hud<BossButton>().onGiveUp.Listen(*this, [this] { GiveUp(); });
    Subscribe(*this, HudEvent::LeavingRun, [this] {
        // The next scene takes a while to load, and nothing more may happen in this one.
        interlude.Stop();
        // With no stage set, later summonses and `RefreshNextStageInfoApply` do nothing. The
        // interlude is stopped first because its routines would read the stage when they resume.
        bossMonster = nullptr;
        goingStageInfo = nullptr;
        BattleManager::Instance()->UnloadMonsters();
    });
    interlude.Restart(InitializeSpawn());
}

Routine StageArena::InitializeSpawn()
{
    // The account's stage is read only after this wait.
    co_await Until([] { return GameManager::Instance()->isInitUserData; });
    BattleManager::RevealScene();
    goingStageInfo = NearestStage(DataManager::Instance()->account.stage);
    if (!goingStageInfo)
        throw DataError("there are no stages");

    // The hero comes before the map, because `MapSpawn` is what puts him in his place.
    BattleManager::Instance()->SpawnPlayer();
    MapSpawn();
    MonsterSpawn();
}

void StageArena::MapSpawn()
{
    // A stage without a map is only logged; the hero is still placed and the stage still entered.
    const TableData::MapInfo* row = TableManager::Instance()->mapInfoData.GetMapInfo(goingStageInfo->mapCode);
    MapBinding* map = row ? BattleManager::Instance()->MapSpawn(row->addressablePath) : nullptr;
    if (map)
        map->Dress(row->code);
    else
        LogError("stage {} has no map", goingStageInfo->stageNo);

    if (Fighter* hero = Fighter::Local()) {
        // He is there before he is seen, so that the camera does not jump when he appears.
        hero->StandAt(HeroPlace);
        hero->figure->TeleportIn([hero] { hero->StandAt(HeroPlace); });
    }

    // The track is named after the map's code, so stages that share a map let the music play on.
    const std::string track = std::to_string(goingStageInfo->mapCode);
    if (AudioManager::Instance()->GetCurrentMusic() != track)
        AudioManager::Instance()->PlayBGM(track);
    EnterStage();
}

void StageArena::EnterStage()
{
    const TableData::StageInfo& stage = *goingStageInfo;
    const Text name = Tr("{0}스테이지 - {1}", stage.stageNo, Tr(stage.mapName));
    Hud<StageName>().SetPlace(name);
    Hud<StageName>().SetOfflineKillInfo(stage.stageNo);
    ShowStageView(name, BannerDelay);

    // `NearestStage` may have replaced the saved number, so the one really played is written back.
    DataManager::Instance()->account.stage = stage.stageNo;
    DataManager::Attr().Refresh();
    RedDotNotificationManager::Instance()->Refresh(RedDotKey::SeasonPass);
    if (stage.stageNo <= LastNewcomerStage)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_START, 1);

    Hud<BossButton>().ShowSummon(TableManager::Instance()->monsterInfoData.GetMonsterInfo(stage.bossCode));
    Hud<BossButton>().AutoBossCountStart();
}

/// The hero is let go whatever comes of it.
void StageArena::MonsterSpawn()
{
    BattleManager::SetPlayerRealignStatusApply(false);
    const TableData::StageInfo& stage = *goingStageInfo;
    // Each call draws one of the stage's monster codes anew, while hit points and evasion are the
    // same for all of them.
    const auto traits = [&] {
        const int code = stage.monsterCode.at(RandUtil::Range<int>(0, stage.monsterCode.size()));
        return MonsterTraits{.info = MonsterRow(code), .hp = stage.normalMonHp, .evasion = stage.evasion};
    };
    LogFailureOf([&] { BattleManager::Instance()->MonsterSpawn("ExtraMonster001", MonsterCount, traits); },
                 [&] { return fmt::format("spawning the monsters of stage {}", stage.stageNo); });
}

Character* StageArena::Boss() const
{
    // A boss in his death state is no longer given out here, although `IsBossPlay` stays true
    // until `bossMonster` is cleared. `BossDespawn` tells a won fight from a lost one by this
    // difference.
    return bossMonster && bossMonster->actionState != ActionState::Die ? bossMonster.Get() : nullptr;
}

void StageArena::AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount)
{
    Arena::AttackProcess(striker, target, skillCode, hitCount);
    // This is a reference into the stored goal, so the assignment below changes the goal itself.
    int& passPoints = DataManager::Instance()->passGoal.progress;
    passPoints = SaturatingAdd(passPoints, 1);
    ++Service<StageTally>().attackCount;
}

void StageArena::OnMonsterHurt(Monster& monster, double, int)
{
    if (monster.isBoss)
        Hud<BossBar>().SetBossGaugeUpdate(monster.HpShare());
}

void StageArena::OnMonsterDied(Monster& monster)
{
    // The kill is paid first, because a boss's death moves `goingStageInfo` on to the next stage.
    PayForKill(*goingStageInfo, monster.Traits().info.code, monster.isBoss, monster.Position());
    if (monster.isBoss)
        BossDieProcess(monster.Position());
    else
        monster.Respawn(RandUtil::Range(ShortestRespawn, LongestRespawn));
}

Routine StageArena::BossSpawn()
{
    // This refers to the table's row and not to the member, so it keeps naming the same stage
    // across the wait below.
    const TableData::StageInfo& stage = *goingStageInfo;
    const MonsterTraits traits{.info = MonsterRow(stage.bossCode), .hp = stage.bossMonHp, .evasion = stage.evasion};
    BattleManager::Instance()->UnloadMonsters();
    bossMonster = BattleManager::Instance()->BossSpawn("BossMonster001", traits);
    // If no boss came, the hunt is filled again, since its monsters have just been unloaded.
    if (!bossMonster)
        co_return MonsterSpawn();
    // Only the first boss of the scene is moved; later ones stay where they were spawned. He turns
    // to the hero afterwards, as the direction depends on his place.
    if (!std::exchange(wasBossSummoned, true))
        bossMonster->Revive(FirstBossPlace);
    bossMonster->Face(HeroPlace);

    BattleManager::SetPlayerRealignStatusApply(true);
    if (Fighter* hero = Fighter::Local()) {
        hero->SetTarget(bossMonster.Get());
        hero->StandAt(HeroPlace);
    }

    PlaySound("보스등장음");
    // In sleep mode the camera does not shake and the effect is left out, but the fight itself
    // goes on.
    if (Camera* camera = Camera::Main(); camera && !Service<SleepState>().sleepMode) {
        camera->Shake(BossShakeSeconds);
        SpawnEffect("VFXBossEnter", bossMonster->Position());
    }
    Hud<BossButton>().ShowGiveUp();
    Hud<BossBar>().Open({Tr("{0}. {1} 본체", stage.stageNo, Tr(traits.info.name)), PortraitOf(traits.info)});
    // The timer is started before the hero is let go, so the second in which he is held comes out
    // of the 20.
    Hud<BossBar>().StartAdventTimer({BossAdventTime}, *this, [this] { LoseOnTime(); });

    co_await Seconds(BossSettleSeconds);
    // If the interlude is stopped or replaced during the wait, this line is not reached, and the
    // `MonsterSpawn` that follows a surrender or a change of stage lets the hero go instead.
    BattleManager::SetPlayerRealignStatusApply(false);
}

/// A fight that was not won is never repeated by itself.
void StageArena::BossDespawn()
{
    if (!IsBossPlay())
        return;
    // The button and the choice below still need the boss, so the reference is cleared last.
    Hud<BossButton>().ShowSummon(&bossMonster->Traits().info);
    // A boss who is still alive was not beaten, which turns automatic summoning off; after a dead
    // one its countdown starts again.
    Boss() ? Publish(HudEvent::AutoBossOff) : Hud<BossButton>().AutoBossCountStart();
    Hud<BossBar>().CloseBossBar();
    bossMonster = nullptr;
}

void StageArena::LoseOnTime()
{
    // A boss who is already dying when the time runs out counts as beaten.
    if (!Boss())
        return;
    // Rounded up, so that a boss with 0.4% left is reported with 1% and not with 0.
    const int percentLeft = static_cast<int>(std::ceil(bossMonster->HpShare() * 100));
    UIManager::Instance()->ShowToast(Tr("시간 초과! 보스의 체력이 {0}% 남았습니다.", percentLeft));
    GiveUp();
}

void StageArena::GiveUp()
{
    if (!Boss())
        return;
    // The boss's arrival may still be waiting, and must not go on once he is gone.
    interlude.Stop();
    BossDespawn();
    MonsterSpawn();
}

void StageArena::BossDieProcess(Vec2 place)
{
    if (IsShownInFight(PrefsKey::DieEffectVisible))
        ThrowEnergyBeads(place + BossHeart);
    // `goingStageInfo` still names the beaten stage here; the last call of this method moves it
    // on.
    if (DataManager::Instance()->IsFirstClear(goingStageInfo->stageNo))
        AnnounceUnlocks(goingStageInfo->stageNo);
    QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_BOSS_KILL, 1);
    if (Fighter* hero = Fighter::Local())
        hero->figure->TeleportOut();
    RefreshNextStageInfoApply(0);
}

void StageArena::RefreshNextStageInfoApply(int64_t selectStageNo)
{
    if (!goingStageInfo)
        return;
    // This comes before the stage changes. It does nothing without a boss, and dismisses a living
    // one if the player picks another stage in mid-fight.
    BossDespawn();

    const int stageNo = goingStageInfo->stageNo;
    if (selectStageNo != 0) {
        UIManager::Instance()->sideMenu.CloseIfOpen();
        goingStageInfo = NearestStage(selectStageNo);
    } else if (stageNo < TableManager::Instance()->commonData.GetDefaultStageMaxRound()) {
        // A clear is counted only on the way to the next stage, not for a stage the player picked.
        // If the highest were 500, beating 499 would count and lead to 500, while beating 500
        // would count nothing and start 500 again.
        CountStageClear(stageNo);
        goingStageInfo = NearestStage(stageNo + 1);
    } else {
        // The last boss opens nothing, and the hunt pays more than he does.
        Publish(HudEvent::AutoBossOff);
        UIManager::Instance()->ShowToast(Tr("업데이트 예정입니다."));
    }

    GameData::Account& account = DataManager::Instance()->account;
    account.stage = goingStageInfo->stageNo;
    // The highest stage never falls: going back to 3 after reaching 40 leaves it at 40.
    account.maxStage = std::max(account.maxStage, account.stage);
    // The account is brought up to date before the saving starts.
    InBackground(NetworkManager::API().SavedStage());
    interlude.Restart(ChangeStage());
}

Routine StageArena::ChangeStage()
{
    // The hero is held from here until `MonsterSpawn` at the end lets him go.
    BattleManager::SetPlayerRealignStatusApply(true);
    BattleManager::Instance()->UnloadMonsters();
    if (Camera* camera = Camera::Main())
        camera->FadeToBlack(FadeOutSeconds);
    MapBinding::Prepare(goingStageInfo->mapCode);

    co_await Seconds(MapSwapDelay);
    // A failure to change the map is logged and does not end the routine, so the scene is still
    // revealed and the hero is not left standing.
    LogFailureOf([this] { MapSpawn(); }, [] { return "changing the map"; });
    co_await Seconds(MonstersReturnDelay);
    BattleManager::RevealScene();
    MonsterSpawn();
}

} // namespace game
