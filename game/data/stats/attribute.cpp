#include "game/data/stats/attribute.h"

#include "game/data/data_manager.h"
#include "game/data/stats/damage.h"
#include "game/data/stats/mode_pages.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace GameData {

void Attribute::Refresh(RefreshOptions options, std::function<void()> done)
{
    runs.Enqueue(RefreshDataRoutine(options, std::move(done)));
}

Routine Attribute::RefreshDataRoutine(RefreshOptions options, std::function<void()> done)
{
    co_await NextFrame();

    DataManager& player = *DataManager::Instance();
    CombatStats fresh = ComputeStats(player, *TableManager::Instance(), Service<ModePages>().pages);
    // A passive or a skill that was once in force stays so, even if a reload has taken its record back.
    fresh.potentialDict.merge(potentialDict);
    fresh.skillDamageDict.merge(skillDamageDict);
    CombatStats::operator=(std::move(fresh));

    isLoadedComplete = true;
    refreshed();
    if (options.storePowerDmg)
        player.powerDmg = PowerDmg();
    if (done)
        done();
}

} // namespace GameData

Striker LocalStriker()
{
    const DataManager& player = *DataManager::Instance();
    return {player.attr, player, *TableManager::Instance(), RandUtil::Shared()};
}

} // namespace game
