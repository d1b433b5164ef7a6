#pragma once

#include "game/battle/monster.h"
#include "game/data/tables/raid_tables.h"
#include "game/skills/boss_attacks.h"

namespace game {

/// The boss of the mutation dungeon, who stands in its map. It never dies: its life is a stack of bars, and for as long
/// as it plays it goes through the patterns of the bar that it is on.
class MutationMonster : public Monster {
public:
    /// At rest on its first bar. Throws if the tables have no bars for it.
    void Initialize(float evasion);
    void Play();
    /// All its attacks and warnings vanish.
    void Stop();

    /// Only while it plays. A hit breaks at most one bar, and what is left of its damage is not carried over.
    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;
    /// The next hits are seen where its body is nearest to this point.
    void AimHitsFrom(Vec2 point);

    /// Counted from 0, and on beyond the table.
    size_t Bar() const { return raidLevelIndex; }

    Event<> onBarBroken;

    int level = 1;            ///< Which of the two it is.
    std::string effectSuffix; ///< Ends the names of the attacks that each boss has in its own look.
    FIELDS(Base<Monster>(this), level, effectSuffix)
    VIEWS(BaseViews<Monster>(this), handAni, nailAtkPos, energyBallSpawn, meteoSpawnGroups, breathWarningPos, breathPos,
          handAtkPos, handAtkHitEffectPos)

private:
    void LateTick() override;
    Vec2 HitPoint() const override { return hitPoint; }
    void TargetTrackingStart() override {}

    void Idle() { SetSkeletonAnimation("idle", Repeat::Loop); }
    void SetSkeletonAnimation(std::string_view name, Repeat repeat = Repeat::Once);
    Routine PatternCoroutine();
    Routine Skill(RaidPattern pattern);
    Routine NailAtk(RaidPattern pattern);
    Routine ThrowEnergyBall(RaidPattern pattern);
    Routine Meteor(RaidPattern pattern);
    Routine Breath(RaidPattern pattern);
    Routine HandAtk(RaidPattern pattern);

    OptionalView<Skeleton> handAni; ///< Moves along with the body.
    View<> nailAtkPos;              ///< Its children are the points.
    View<> energyBallSpawn;
    View<> meteoSpawnGroups; ///< Its children are the groups, and theirs the points.
    // The breath, the blow of the hand and their marks lie as these do, turned and scaled alike.
    OptionalView<> breathWarningPos; ///< Else the mark lies where the breath will.
    View<> breathPos;
    View<> handAtkPos;
    OptionalView<> handAtkHitEffectPos; ///< Else it bursts where it strikes.

    std::vector<const TableData::RaidLevel*> raidLevels;
    size_t raidLevelIndex = 0;
    Vec2 hitPoint;
    RoutineGroup patterns{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace game
