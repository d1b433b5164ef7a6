/*
 * Takes boss effects from a shared pool and runs what they do once they are out. The spawn
 * functions first stock the pool with a template that it lacks, then adjust the copy they get.
 * Each activation of a blow makes a fresh flag and starts a routine that switches its collider on
 * and off. A player's touch claims that flag, and only the local hero's touch goes on to the clock
 * and the debuff. Balls and marks move by closing a share of the remaining gap each frame.
 */
#include "game/skills/boss_attacks.h"

#include "engine/asset/assets.h"
#include "engine/motion/collider.h"
#include "game/battle/fighter.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/data/tables/raid_tables.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/skills/buffs.h"

namespace game {
namespace {

/// The share of the distance that a ball closes in a second.
constexpr float BallSpeed = 1;
/// How far a blow's burst lies from it, at most, towards the hero.
constexpr float BurstReach = 1;

void Approach(Object& chaser, Vec2 goal, float rate)
{
    const Vec2 here = chaser.WorldPosition();
    // The share is capped at 1, so a long frame ends on the goal instead of beyond it. At rate 1
    // and a frame of 0.02 seconds, a chaser 5 away moves 0.1.
    chaser.SetWorldPosition(here + (goal - here) * std::min(rate * Time().Delta(), 1.0f));
}

} // namespace

COMPONENT(BossAttack);
COMPONENT(EnergyBall);
COMPONENT(TargetMoveWarning);

RaidPattern::RaidPattern(const TableData::MutationBoss& row)
    : skillName(FromName<RaidSkillName>(row.patternName).value_or(RaidSkillName::Idle)),
      skillInterval(row.skillInterval),
      warningTime(row.warningTime),
      uniqueValue(row.uniqueValue),
      reduction(row.reduction)
{}

void StockBossEffect(std::string_view name)
{
    PoolyManager& pools = *PoolyManager::Instance();
    if (const Pool* pool = pools.GetPool(PoolType::BossVFX); !pool || !pool->Stocks(name))
        pools.Spawn(PoolType::BossVFX, PoolInfo{Load<Template>(name)});
}

Loan SpawnBossEffect(std::string_view name, Vec2 position)
{
    StockBossEffect(name);
    return PoolyManager::Instance()->Spawn(PoolType::BossVFX, name, position);
}

Loan SpawnWarning(std::string_view name, Vec2 position, float seconds)
{
    // It is made to last one second.
    const Loan warning = SpawnBossEffect(name, position);
    // A warning of 2 seconds plays at half speed. The floor of one physics step keeps a time of 0
    // from dividing by zero.
    if (warning)
        SetTimeScale(*warning, 1 / std::max<float>(seconds, PhysicsStep));
    return warning;
}

Loan SpawnAttack(std::string_view name, Vec2 position, float reduction)
{
    const Loan attack = SpawnBossEffect(name, position);
    // Written on each spawn, even when it is 0, because a copy from the pool may still hold the
    // number of its last use.
    if (attack)
        attack->Get<BossAttack>()->reduction = reduction;
    return attack;
}

void BossAttack::OnActivated()
{
    // A pooled copy that has struck before needs a new flag to strike again. Whoever makes several
    // blows share one flag must assign it after activation, or it is replaced here.
    isTriggerPlayer = std::make_shared<bool>(false);
    Start(Arm(), Step::Frame, EndsOn::Deactivation);
}

Routine BossAttack::Arm()
{
    Collider& area = *Owner().Get<Collider>();
    // An earlier use with no `triggerTime` leaves the area on, so it is switched off first. With a
    // `fallTime` of 0.5 and a `triggerTime` of 0.2, it can hit from 0.5 to 0.7 seconds after
    // activation.
    area.SetEnabled(false);
    if (fallTime > 0)
        co_await Seconds(fallTime);
    area.SetEnabled(true);
    if (triggerTime > 0) {
        co_await Seconds(triggerTime);
        area.SetEnabled(false);
    }
}

void BossAttack::OnContactEnter(Collider& other)
{
    // The tag is tested before the exchange, so that touching anything but a player does not use
    // up the flag.
    if (other.Owner().tag != "player" || std::exchange(*isTriggerPlayer, true))
        return;
    if (!hitSound.empty())
        PlaySound(hitSound);
    if (const Fighter* hero = Fighter::Local(); hero && other.Owner().FindAbove<Fighter>() == hero) {
        if (reduction > 0)
            Hud<BossBar>().MinusAdventTimer(reduction);
        if (!debuff.empty())
            StartDebuff(debuff);
    }
    if (!hitEffect.empty()) {
        SpawnBossEffect(hitEffect, MoveTowards(Owner().WorldPosition(), other.Bounds().Center(), BurstReach));
        Despawn();
    }
}

void EnergyBall::OnActivated()
{
    // The base call makes the flag that a contact dereferences, and arms the collider.
    BossAttack::OnActivated();
    isTargetMove = false;
}

void EnergyBall::SetState(State state)
{
    constexpr std::string_view Phases[] = {"attack1", "attack2", "attack3"};
    PlayPhase(Owner(), Phases[static_cast<int>(state)], state == State::Fire ? Repeat::Loop : Repeat::Once);
    // It is only ever set here, so a ball that has fired keeps closing in through `Destroy`, until
    // its next activation.
    isTargetMove |= state == State::Fire;
}

void EnergyBall::Tick()
{
    if (const Fighter* hero = Fighter::Local(); hero && isTargetMove)
        Approach(Owner(), hero->Position(), BallSpeed);
}

void TargetMoveWarning::OnActivated()
{
    EffectObjectBase::OnActivated();
    if (Fighter* hero = Fighter::Local(); hero && !GameManager::Instance()->IsMultiBattleSceneMode())
        target = hero->Owner();
}

void TargetMoveWarning::LateTick()
{
    if (target && followRate > 0)
        Approach(Owner(), target->WorldPosition(), followRate);
    else if (target)
        Owner().SetWorldPosition(target->WorldPosition());
}

} // namespace game
