#pragma once

#include "engine/scene/pool.h"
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

/// One pool a type. Pools end with their scene or root. Monsters and bosses are taken out through `MonsterPlaces`.
class PoolyManager : public Singletons<PoolyManager> {
public:
    static std::string_view GetPoolName(PoolType type);
    Pool* GetPool(PoolType type) const;

    /// Makes the type's pool from these templates, unless it has one.
    void Spawn(PoolType type, std::span<const PoolInfo> templates, Object* root = nullptr);

    /// Adds a template to the type's pool, which is made anew if it was made for fewer copies.
    /// They all come out at once if `isReturn` says so, and machines always do.
    std::vector<Loan> Spawn(PoolType type, const PoolInfo& info, bool isReturn = false);

    /// So many copies; a loan is empty if the pool had nothing to give.
    std::vector<Loan> Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position, int count);
    Loan Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position = {});

    static void Despawn(Object& copy) { Pool::Despawn(copy); }
    void DespawnAll(PoolType type);

private:
    struct Registered {
        Ref<Pool> pool;
        int firstSize = 0;
    };

    Pool& Create(PoolType type, int firstSize, Object* root);

    std::map<PoolType, Registered> pools;
};

} // namespace game
