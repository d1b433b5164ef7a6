#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

/// Takes monsters and bosses from their pools and places them as the scene's `ModeSpec` says.
/// Stock the pool first, with `PoolyManager::Spawn`; a loan is empty if it had nothing to give.
class MonsterPlaces : public BelongSingletons<MonsterPlaces> {
public:
    /// Where the map of the running fight wants its monsters.
    struct OnMap {
        std::array<Vec2, 3> points;
        std::optional<Box> area;
    };

    std::vector<Loan> SpawnMonsters(std::string_view templateName, int count) const;
    static Loan SpawnBoss(std::string_view templateName);

    /// Anywhere in the map's spawn area, or without one, around the origin.
    Vec2 GetMapRandomSpawn() const;
    /// Where a runner enters a defense map.
    static Vec2 GetDefenseRandomSpawn();

    /// Set by the fight. Until then, monsters of the stage stay where their template has them.
    std::optional<OnMap> onMap;

private:
    std::optional<Vec2> PlaceOfMonster(int index, int count) const;
};

} // namespace game
