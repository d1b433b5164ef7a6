/*
 * Plays one floor against the clock: Run() spawns the monsters, lets the hero go after a short
 * wait and starts the clock, whose end loses the run. Hits lead through NotifyMonsterHp() to
 * SetGauge(), where an empty gauge ends the run and hands over to OnFloorCleared().
 */
#include "game/dungeons/floor_arena.h"

#include "game/battle/battle_manager.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

/// From the monsters' arrival.
constexpr double StartDelay = 2.5;

} // namespace

Task<> FloorArena::Run(bool isRetry)
{
    HoldHero(true);
    Floor floor = BeginFloor(isRetry);
    // Replaces any evasion that BeginFloor() has set.
    floor.traits.evasion = Evasion();
    Hud<BossBar>().Open(floor.bar);
    if (isRetry)
        co_await Interlude();

    BattleManager::Instance()->MonsterSpawn(floor.monsterTemplate, floor.count, [&] { return floor.traits; });
    co_await Seconds(StartDelay);
    HoldHero(false);
    StartClock({floor.seconds}, [this] { Lose(); });
    OnFightBegins();
}

void FloorArena::OnMonsterHurt(Monster& monster, double, int)
{
    if (!monster.Traits().hitRules.isForceTimeBoss)
        gaugeUpdate.StartUnlessRunning(NotifyMonsterHp());
}

/// Once for all hits of a frame, and when those that were deadly have had their effect.
Routine FloorArena::NotifyMonsterHp()
{
    co_await NextFrame();
    double current = 0;
    double total = 0;
    for (const Character* monster : Candidates()) {
        current += monster->currentHp;
        total += monster->maxHp;
    }
    // With no maximum health to divide by, the gauge keeps its last share, so an empty list does
    // not win the floor.
    if (total > 0)
        SetGauge(current / total);
}

void FloorArena::SetGauge(double share)
{
    Hud<BossBar>().SetBossGaugeUpdate(share);
    // If EndRun() refuses, the empty gauge is drawn but nothing is paid.
    if (share <= 0 && EndRun()) {
        BattleManager::Instance()->UnloadMonsters();
        OnFloorCleared();
    }
}

} // namespace game
