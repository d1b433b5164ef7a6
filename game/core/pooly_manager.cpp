#include "game/core/pooly_manager.h"

namespace game {
namespace {

constexpr std::array<std::string_view, 16> PoolNames{
    "Player_PoolGroup",     "Monster_PoolGroup", "Boss_PoolGroup",    "Font_PoolGroup",   "VFX_PoolGroup",
    "VFX_FOLLOW_PoolGroup", "Map_PoolGroup",     "Item_PoolGroup",    "Effect_PoolGroup", "Machine_PoolGroup",
    "Item_ToastGroup",      "Item_Pass",         "BossVFX_PoolGroup", "Item_BuffGroup",   "",
    "Pet_PoolGroup",
};

/// A pool made from a list grows to this many copies of a template, and then gives none.
constexpr int MostCopiesOfListed = 300;

} // namespace

std::string_view PoolyManager::GetPoolName(PoolType type)
{
    return PoolNames.at(static_cast<size_t>(type));
}

Pool* PoolyManager::GetPool(PoolType type) const
{
    const auto found = pools.find(type);
    return found == pools.end() ? nullptr : found->second.pool.Get();
}

Pool& PoolyManager::Create(PoolType type, int firstSize, Object* root)
{
    Pool& pool = Object::Create(std::string(GetPoolName(type)), root).Add<Pool>();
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

std::vector<Loan> PoolyManager::Spawn(PoolType type, const PoolInfo& info, bool isReturn)
{
    if (!info.poolObject)
        return {};
    if (GetPool(type) && pools[type].firstSize < info.poolSize)
        GetPool(type)->Owner().Destroy();
    Pool& pool = GetPool(type) ? *GetPool(type) : Create(type, info.poolSize, nullptr);
    pool.Stock(info.poolObject, {.size = info.poolSize});

    if (!isReturn && type != PoolType::Machine)
        return {};
    return Spawn(type, info.poolObject->Name(), {}, info.poolSize);
}

std::vector<Loan> PoolyManager::Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position,
                                      int count)
{
    std::vector<Loan> loans(std::max(count, 0));
    for (int index = 0; index < count && GetPool(type); ++index) {
        const bool standsInWorld = type != PoolType::Toast && type != PoolType::PassItem && type != PoolType::BuffItem;
        const Loan& loan = loans[index] = GetPool(type)->Spawn(templateName, standsInWorld ? position : std::nullopt);
        if (loan && type == PoolType::BuffItem)
            loan->position = position.value_or(loan->position);
    }
    return loans;
}

Loan PoolyManager::Spawn(PoolType type, std::string_view templateName, std::optional<Vec2> position)
{
    return Spawn(type, templateName, position, 1).front();
}

void PoolyManager::DespawnAll(PoolType type)
{
    if (Pool* pool = GetPool(type))
        pool->DespawnAll();
}

} // namespace game
