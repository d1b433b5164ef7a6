/*
 * Decides where monsters enter a fight and takes them from their pools. SpawnMonsters asks
 * PlaceOfMonster for each one, which goes by the mode's kind of entry first and by the map's
 * points or area after that.
 */
#include "game/battle/monster_places.h"

#include "game/core/pooly_manager.h"
#include "game/core/rand_util.h"
#include "game/flow/mode_spec.h"

namespace game {
namespace {

constexpr Vec2 BossPlace{-4, 0};
constexpr float RightEdgeX = 17.08f;

} // namespace

std::vector<Loan> MonsterPlaces::SpawnMonsters(std::string_view templateName, int count) const
{
    std::vector<Loan> monsters;
    for (int index = 0; index < count; ++index) {
        const Loan monster =
            PoolyManager::Instance()->Spawn(PoolType::Monster, templateName, PlaceOfMonster(index, count));
        if (monster && CurrentMode().monsterEntry == MonsterEntry::AsTarget)
            monster->scale.x = -monster->scale.x;
        // Empty loans are kept too, so the list has one entry for each index.
        monsters.push_back(monster);
    }
    return monsters;
}

Loan MonsterPlaces::SpawnBoss(std::string_view templateName)
{
    return PoolyManager::Instance()->Spawn(PoolType::Boss, templateName, BossPlace);
}

Vec2 MonsterPlaces::GetMapRandomSpawn() const
{
    return onMap && onMap->area ? EngineRandom().PointIn(*onMap->area) : GameUtil::MapRandomPosition();
}

Vec2 MonsterPlaces::GetDefenseRandomSpawn()
{
    const auto [lowest, highest] = CurrentMode().entryHeights;
    return {RightEdgeX, RandUtil::Range(lowest, highest)};
}

std::optional<Vec2> MonsterPlaces::PlaceOfMonster(int index, int count) const
{
    const MonsterEntry entry = CurrentMode().monsterEntry;
    if (entry == MonsterEntry::RightEdge)
        return GetDefenseRandomSpawn();
    if (entry == MonsterEntry::AsTarget)
        return BossPlace;
    // The two entries above need no map, so they are settled before this check.
    if (!onMap)
        return std::nullopt;

    // The points serve all or none: three monsters take one each, but of four every one is placed
    // at random.
    if (entry == MonsterEntry::Points && count <= std::ssize(onMap->points))
        return onMap->points[index];
    return GetMapRandomSpawn();
}

} // namespace game
