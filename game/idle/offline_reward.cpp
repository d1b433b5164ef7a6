/*
 * Pays for the time away on the player's current stage: the capped time becomes kills, the kills
 * an income, and the income is booked to the player at once.
 */
#include "game/idle/offline_reward.h"

#include "game/battle/stage_rewards.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/tables/table_manager.h"
#include "game/server/time_away.h"

namespace game {

OfflineReward ReceiveOfflineReward()
{
    DataManager& player = *DataManager::Instance();
    const Tables& tables = *TableManager::Instance();
    const TableData::StageInfo* stage = tables.stageInfoData.GetStageInfo(player.account.stage);
    if (!stage || UnpaidTimeAway() <= TimeSpan(0))
        return {};

    OfflineReward reward{.paid = std::min<Minutes>(UnpaidTimeAway(), MostPaidTime)};
    // As on the stage, even if the ranks and cores of a dungeon are in force.
    const CombatStats stats = ComputeStats(player, tables);
    const IdleHunt hunt{IdleHunt::Away, KillsWhileAway(player, stats.PowerDmg(), *stage, reward.paid),
                        GoldOfKillWhileAway(*stage, stats)};
    // Rolled before anything is received, because the limit on event coins is measured against the
    // purse as it was. The popup shows this same income, so it must not be rolled twice.
    reward.income = RollIdleIncome(player, stats, tables, *stage, hunt, RandUtil::Shared());
    reward.receipt = ReceiveIdleIncome(player, tables, reward.income);
    return reward;
}

} // namespace game
