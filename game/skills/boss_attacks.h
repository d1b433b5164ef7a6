#pragma once

#include "engine/app/event.h"
#include "game/battle/effect_object.h"

// What the mutation bosses and the raid's boss attack with. The templates are in content/templates/effect/boss. All go
// back to their pool when their particles end, and at once on `BattleStateType::Stop`.

namespace game {

namespace TableData {
struct MutationBoss;
}

NAMED_ENUM(RaidSkillName, Idle, NailAtk, EnergyBall, Meteor, Breath, HandAtk, Earthquake, PunishmentOfHeaven)

/// One skill of a boss.
struct RaidPattern {
    /// A name that is no skill's is `Idle`.
    explicit RaidPattern(const TableData::MutationBoss& row);

    RaidSkillName skillName;
    float skillInterval; ///< The pause after it.
    float warningTime;
    float uniqueValue; ///< How many nails or strikes, which group of meteors, or how long a ball flies.
    float reduction;   ///< Seconds that a hit takes off the clock.
};

/// Sees to it that the pool of boss effects has this template, so that its first use holds no frame.
void StockBossEffect(std::string_view name);
Loan SpawnBossEffect(std::string_view name, Vec2 position);
/// A mark on the ground that fills up and is gone after so many seconds.
Loan SpawnWarning(std::string_view name, Vec2 position, float seconds);
/// `reduction` is what its hit takes off the clock.
Loan SpawnAttack(std::string_view name, Vec2 position, float reduction = 0);

/// A blow that strikes the first hero who touches it, and nobody after him. It takes no hit points. If he is the
/// player's own, it shortens the run and may leave a debuff.
class BossAttack : public EffectObjectBase {
public:
    float reduction = 0;

    float fallTime = 0;    ///< It is harmless for so long,
    float triggerTime = 0; ///< and then strikes for so long; 0 is for as long as it is out.
    std::string debuff;
    std::string hitSound;
    std::string hitEffect; ///< If it has one, it bursts into that on a hit and is gone.
    FIELDS(fallTime, triggerTime, debuff, hitSound, hitEffect)

    /// Blows that share this flag strike only once between them.
    std::shared_ptr<bool> isTriggerPlayer;

protected:
    void OnActivated() override;

private:
    void OnContactEnter(Collider& other) override;
    Routine Arm();
};

/// It closes in on the hero, the more slowly the nearer it is.
class EnergyBall : public BossAttack {
public:
    enum class State { Wait, Fire, Destroy };

    void SetState(State state);

private:
    void OnActivated() override;
    void Tick() override;

    bool isTargetMove = false;
};

/// A mark that stays until it is given back, and follows its target if it has one. That is the hero unless another is
/// given; in the online raid, where each boss says whom it marks, it begins without one.
class TargetMoveWarning : public EffectObjectBase {
public:
    Ref<Object> target;

    float followRate = 0; ///< The share of the distance that it makes up in a second; 0 stays on the target.
    FIELDS(followRate)

private:
    void OnActivated() override;
    void LateTick() override;
    void OnDeactivated() override { target = nullptr; }
};

} // namespace game
