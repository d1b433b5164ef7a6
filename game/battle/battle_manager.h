#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

class Monster;
class MapBinding;
struct MonsterTraits;

/// Holds what every fight is made of: the hero, the map, the monsters and the pools of effects and loot. What is played
/// with them is up to the scene's `Arena`. Nothing here is made twice in a scene: all comes from pools.
class BattleManager : public BelongSingletons<BattleManager> {
public:
    /// For the loading queue of a scene with monsters.
    static void QueueAssets();

    /// At the origin.
    void SpawnPlayer();
    /// In place of the one that is shown. It bounds the camera and tells where monsters appear. None if it is missing.
    MapBinding* MapSpawn(const std::string& templateName);

    /// In place of those that are there, and placed as the scene's `ModeSpec` says. `traits` is asked once for each.
    void MonsterSpawn(const std::string& templateName, int count, const std::function<MonsterTraits()>& traits);
    /// One of the boss pool, at the bosses' place. It is not among `monsterArray`.
    Monster* BossSpawn(const std::string& templateName, const MonsterTraits& traits);
    /// The boss too; none of them respawns.
    void UnloadMonsters();

    /// Holds the hero still and shuts the boss button, or lets both go.
    static void SetPlayerRealignStatusApply(bool isRealignTime);
    /// Fades the picture in, and closes the loading panel a moment later.
    static void RevealScene();

    std::vector<Ref<Monster>> monsterArray;
    Loan enableMap; ///< The map that is shown.

private:
    void OnCreated() override;
    void LateTick() override;

    float lookAside = 0; ///< How far the camera is to the side of the hero.
};

} // namespace game
