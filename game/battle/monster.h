#pragma once

#include "engine/motion/agent.h"
#include "engine/skeleton/skeleton.h"
#include "game/battle/character.h"
#include "game/battle/hp_bar.h"
#include "game/data/stats/monster_damage.h"
#include "game/data/tables/combat_tables.h"

namespace game {

/// What a monster is in one fight. Its arena says so, from the tables.
struct MonsterTraits {
    TableData::MonsterInfo info; ///< Its code and its look. Without a skeleton it keeps its template's.
    double hp = 0;
    float evasion = 0;
    HitRules hitRules;
    bool isDungeonBoss = false; ///< The bonus against bosses counts, though it behaves as any monster.

    bool navigates = true;           ///< Else it stays where it is put: it neither chases nor is pulled.
    bool isDontTracking = false;     ///< It only wanders, whoever hits it.
    std::optional<float> fixedSpeed; ///< Neither a stun nor a tornado then has a hold on it.
    std::optional<float> fixedPause; ///< At each goal of its wandering.
    bool showsHpBar = true;
    bool isShared = false; ///< In a room: it is never stunned, chained or pulled, and does not flash.
};

/// Every enemy. It wanders until it is hit, chases the hero for a while and goes home; a boss chases him from the
/// start. It tells its `Arena` when it is hurt and when it dies, and leaves all rewards to that.
/// Its work is told in three files: monster.cpp has its life, monster_movement.cpp its ways, monster_hits.cpp what
/// the hero and his skills do to it.
class Monster : public Character {
public:
    /// Dresses it, and if it is shown starts its life over. Until then it has no hit points.
    void Setup(MonsterTraits traits);
    /// Shows it there, alive again.
    void Revive(Vec2 position);
    /// After the wait it is revived anywhere on the map, unless the hero is held still at that moment.
    void Respawn(double waitDuration);
    void CancelRespawn() { respawn.Stop(); }

    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;
    /// It goes for the hero, as after a hit, and gives up a while after the last call.
    virtual void TargetTrackingStart();
    /// Stuns it for a while, from now on.
    void SpawnShock();
    /// The bolt alone; nothing while the last one is still seen.
    void ShowLightning();
    void Face(Vec2 point);

    const MonsterTraits& Traits() const { return traits; }
    /// 0 for one that never had any.
    double HpShare() const { return maxHp > 0 ? currentHp / maxHp : 0; }

    View<> damageHUDPoint; ///< Where its numbers rise from.

    bool isBoss = false;
    float waitingMinTime = 1; ///< The pause at each goal of its wandering.
    float waitingMaxTime = 3;
    float trackingRange = 1; ///< This close to the hero, it has reached him.
    float escapeTime = 3;    ///< It gives up so long after the last hit.
    std::string dieEffect;
    FIELDS(isBoss, girth, waitingMinTime, waitingMaxTime, trackingRange, escapeTime, dieEffect)
    VIEWS(skeleton, shadow, hpBar, damageHUDPoint, dieHUDPoint, electricShock, marks, xlungeMark, draclawMark,
          linoleumMark)

protected:
    void OnCreated() override;
    void Tick() override;
    void OnDeactivated() override;
    void OnContactEnter(Collider& other) override;
    void OnContactExit(Collider& other) override;

    // A kind of monster that lives otherwise overrides these.

    /// What it does from the start of its life.
    virtual Routine Navigate();
    /// Where hits are seen to land.
    virtual Vec2 HitPoint() const;
    /// A hit has been rolled and has left its marks. In a room it is sent instead, and comes back as a shared one.
    virtual void Land(std::string_view skillCode, const MonsterHit& hit, int hitCount);
    /// For as long as it stands in the frost.
    virtual Routine LinoleumTicks(float period, float markSeconds);

    /// The hit as the rules take it, with the hero's buffs.
    Strike StrikeOf(std::string_view skillCode, int hitCount, bool isHelperAttack) const;
    /// One hit, from its roll to `Land`; neither a chase nor a death follows.
    void DamageProcess(std::string_view skillCode, int hitCount, bool isHelperAttack);
    /// Takes the loss, and shows the hit with its number, aura, bar and sound. Nothing dies of it.
    void TakeHit(std::string_view skillCode, const MonsterHit& hit);
    /// Hides it with its effect and sound, and tells the arena and the quests.
    void Die();
    /// Its burst, unless the player has switched that off: a boss's is on its shadow.
    void StartDieAnimation() const;
    void ShowAttackEffect(AttackType type) const;
    /// It bears a mark for as long as that is shown.
    Routine Marked(View<> mark, double seconds);

    /// Monsters count their waits in whole seconds, rounded: one of 1.2 s is over when 1.5 s have passed.
    static double RoundedWait(float limit);
    void SetMoveSpeed(float speed);
    /// It faces its goal.
    void WalkTowards(Vec2 goal);
    /// To where that tornado carries it.
    void WalkUnder(const Collider& tornado);
    /// Takes the place of whatever it was doing.
    void Act(Routine routine);

    View<Skeleton> skeleton;
    View<FollowHpBarControlPanel> hpBar;
    View<> linoleumMark;
    Agent* agent = nullptr;
    bool isActiveChain = false;

private:
    // monster.cpp
    void InitializedStatus();
    Routine WaitRespawn(double duration);
    void Loop(std::string_view animation);

    // monster_movement.cpp
    void ApplyMoveSpeed();
    Routine WalkTo(Vec2 goal, float gap);
    Routine StrollRoutine();
    void JoinChase();
    Routine TargetTrackingRoutine();
    Routine IdleMove();
    Routine TornadoTracking(Ref<Collider> tornado);

    // monster_hits.cpp
    void LeaveMarks(std::string_view skillCode);
    Routine Flash();
    Routine Stunned();
    Routine Chained();
    Routine TornadoTicks();
    Routine TriggerForceTimeBossHit();
    void EnterTornado(Collider& tornado);
    void LeaveTornado();

    MonsterTraits traits;
    OptionalView<> shadow;      ///< Skeletons may bring their own.
    OptionalView<> dieHUDPoint; ///< Where an ordinary monster bursts, if not at its feet.
    View<> electricShock;
    View<> marks;
    View<> xlungeMark;
    View<> draclawMark;

    Vec2 startPosition; ///< Its home.
    Vec2 lastPosition;
    float moveSpeed = 1;
    std::string_view walkAnimation;
    bool isChasing = false;
    bool isPulled = false;

    // Game times.
    double givesUpAt = 0;
    double idlesAt = 0;
    double nextLightningAt = 0;

    RoutineGroup respawn{this};
    RoutineGroup action{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup idleMove{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup hitEffect{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup shock{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup chain{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup xlunge{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup linoleum{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup linoleumTicks{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup tornadoTicks{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup heroContact{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace game
