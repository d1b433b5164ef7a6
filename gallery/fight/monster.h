#pragma once

#include "engine/motion/agent.h"
#include "engine/motion/collider.h"
#include "engine/scene/view.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/graphic.h"
#include "gallery/fight/blow.h"
#include "game/data/tables/combat_tables.h"

namespace gallery {

/// Strolls over the hunting ground, snaps at the hero when he is in touch, and goes back to its pool when it has died.
class Monster : public Component {
public:
    void Appear(const game::TableData::MonsterInfo& kind, double fullHp);
    /// Knocks it away from where the blow came from. The dead feel nothing.
    void TakeHit(const Blow& blow, Vec2 from);

    const game::TableData::MonsterInfo& Kind() const { return *kind; }
    Vec2 Position() const { return Owner().position; }
    Vec2 Chest() const { return Position() + Vec2{0, kind->hp_y / 2}; }
    double HpShare() const { return hp / fullHp; }
    bool IsDead() const { return hp <= 0; }

    float knock = 0.22f; ///< How far a blow pushes it.
    std::string deathEffect = "VFXDie01";
    bool chases = false; ///< It goes for the hero instead of strolling.
    FIELDS(knock, deathEffect, chases)
    VIEWS(figure, overhead, bar)

private:
    void OnCreated() override;
    void OnContactEnter(Collider& other) override;
    void OnContactExit(Collider& other) override;

    Routine Live();
    Routine WalkTo(Vec2 goal);
    Routine Snap();
    Routine Reel(Vec2 push);
    Routine Die();
    Routine Flash();
    void Face(Vec2 point) { figure->flipped = point.x > Position().x; }

    View<Skeleton> figure;
    View<> overhead;
    View<Gauge> bar;
    View<Agent> agent;
    View<Collider> collider;

    const game::TableData::MonsterInfo* kind = nullptr;
    double hp = 0;
    double fullHp = 1;
    bool touchesHero = false;
    RoutineGroup doing{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup flashing{this, Step::Frame, EndsOn::Deactivation};
};

/// The living ones whose bodies reach into the circle, the nearest to its middle first.
std::vector<Monster*> MonstersAround(Vec2 center, float radius, size_t most = AllHits);

} // namespace gallery
