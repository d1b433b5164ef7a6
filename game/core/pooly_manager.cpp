/*
 * Hands out pooled copies of templates, with at most one pool on record for each type. `Create`
 * makes the pool and records it, the two stocking overloads of `Spawn` fill it, and the overload
 * that takes a name and `DespawnAll` reach it through `GetPool`. A type without a living pool is
 * no error: spawning gives an empty `Loan`, and despawning does nothing.
 */
#include "game/core/pooly_manager.h"

namespace game {
namespace {

// `Create` indexes this by the enum's value, so the order must follow `PoolType`.
constexpr std::array<std::string_view, 7> PoolNames{"Player_PoolGroup", "Monster_PoolGroup", "Boss_PoolGroup",
                                                    "VFX_PoolGroup",    "Map_PoolGroup",     "Item_PoolGroup",
                                                    "BossVFX_PoolGroup"};

/// A pool made from a list grows to this many copies of a template, and then gives none.
constexpr int MostCopiesOfListed = 300;

} // namespace

Pool* PoolyManager::GetPool(PoolType type) const
{
    const auto found = pools.find(type);
    return found == pools.end() ? nullptr : found->second.pool.Get();
}

Pool& PoolyManager::Create(PoolType type, int firstSize, Object* root)
{
    Pool& pool = Object::Create(std::string(PoolNames.at(static_cast<size_t>(type))), root).Add<Pool>();
    pools[type] = {pool, firstSize};
    return pool;
}

void PoolyManager::Spawn(PoolType type, std::span<const PoolInfo> templates, Object* root)
{
    // A template that failed to load has been reported by then.
    std::vector<PoolInfo> loaded;
    std::ranges::copy_if(templates, std::back_inserter(loaded),
                         [](const PoolInfo& info) { return info.poolObject != nullptr; });

    if (!GetPool(type) && !loaded.empty()) {
        Pool& pool = Create(type, loaded.front().poolSize, root);
        for (const auto& [source, size] : loaded)
            pool.Stock(source, {.size = size, .limit = std::max(size, MostCopiesOfListed)});
    }
}

void PoolyManager::Spawn(PoolType type, const PoolInfo& info)
{
    if (!info.poolObject)
        return;
    // A pool first made for 5 copies gives way when a template asks for 8, and what was stocked in
    // it goes too.
    if (GetPool(type) && pools[type].firstSize < info.poolSize)
        GetPool(type)->Owner().Destroy();
    // Asked anew, since the pool may just have been destroyed.
    Pool& pool = GetPool(type) ? *GetPool(type) : Create(type, info.poolSize, nullptr);
    pool.Stock(info.poolObject, {.size = info.poolSize});
}

Loan PoolyManager::Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position)
{
    Pool* pool = GetPool(type);
    return pool ? pool->Spawn(templateName, position) : Loan();
}

void PoolyManager::DespawnAll(PoolType type)
{
    if (Pool* pool = GetPool(type))
        pool->DespawnAll();
}

} // namespace game
