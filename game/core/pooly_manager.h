#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

enum class PoolType { Player, Monster, Boss, VFX, Map, Item, BossVFX };

struct PoolInfo {
    std::shared_ptr<const Template> poolObject;
    int poolSize = 1;
};

/// One pool a type. `Spawn` with a template stocks it; with a template's name it takes a copy out. Pools end with their
/// scene or root. Monsters and bosses are taken out through `MonsterPlaces`.
class PoolyManager : public Singletons<PoolyManager> {
public:
    Pool* GetPool(PoolType type) const;

    /// Makes the type's pool from these templates, unless it has one.
    void Spawn(PoolType type, std::span<const PoolInfo> templates, Object* root = nullptr);

    /// Adds a template to the type's pool, which is made anew if it was made for fewer copies.
    void Spawn(PoolType type, const PoolInfo& info);

    /// Empty if the pool had nothing to give.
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
