#pragma once

#include "engine/scene/pool.h"
#include "game/core/scene_type.h"
#include "game/core/singletons.h"

namespace game {

// clang-format off
enum class PoolType {
    Player, Monster, Boss, Font, VFX, VFX_FOLLOW, Map, Item, Effect, Machine, Toast, PassItem, BossVFX, BuffItem,
    ChatItem, Pet,
};
// clang-format on

struct PoolInfo {
    std::shared_ptr<const Template> poolObject;
    int poolSize = 1;
};

/// Where the map of the running fight wants its monsters.
struct MonsterPlaces {
    std::array<Vec2, 3> points; ///< For up to three, in the tower and the temple.
    std::optional<Box> area;
};

/// One pool a type, and the rules by which what comes out of them is placed. Pools end with their scene or root.
class PoolyManager : public Singletons<PoolyManager> {
public:
    static std::string_view GetPoolName(PoolType type);
    Pool* GetPool(PoolType type) const;

    /// Makes the type's pool from these templates, unless it has one. Monsters and bosses all come out at once.
    void Spawn(PoolType type, std::span<const PoolInfo> templates, Object* root = nullptr);

    /// Adds a template to the type's pool, which is made anew if it was made for fewer copies.
    /// They all come out at once if `isReturn` says so, and monsters, bosses and machines always do.
    std::vector<Loan> Spawn(PoolType type, const PoolInfo& info, bool isReturn = false);

    /// So many copies, placed by the type's rule; a loan is empty if the pool had nothing to give.
    std::vector<Loan> Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position, int count);
    Loan Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position = {});

    static void Despawn(Object& copy) { Pool::Despawn(copy); }
    void DespawnAll(PoolType type);

    /// Where a runner enters a defense map.
    static Vec2 GetDefenseRandomSpawn();

    /// Set by the fight for its scene. Without them, monsters of the stage stay where their template has them.
    std::optional<MonsterPlaces> monsterPlaces;

private:
    struct Registered {
        Ref<Pool> pool;
        int firstSize = 0;
    };

    void OnCreated() override;
    Pool& Create(PoolType type, int firstSize, Object* root);
    std::optional<Vec2> PlaceOfMonster(int index, int count) const;

    std::map<PoolType, Registered> pools;
};

} // namespace game
