#include "programs/pace/raids.h"

#include "game/core/weighted_draw.h"
#include "game/raid/raid_rules.h"
#include "programs/pace/fighting.h"

namespace game::pace {
namespace {

using Reward = TableData::MultiRaidrewardInfo;

// Estimates, from raids that were played: the way in and out, and what a wave takes beyond its hit points.
constexpr double SecondsAroundARaid = 30;
constexpr double SecondsAroundAWave = 13;

RaidRun Play(const Tables& tables, const Prospects& prospects, const TableData::MultiRaidInfo& level)
{
    RaidRun run{.level = level.index};
    for (const int index : level.waveList) {
        const TableData::MultiRaidWaveInfo& wave = *tables.multiRaidWaveInfoData.Find(index);
        const double killsASecond =
            wave.monCount == 1 ? prospects.BossDamagePerSecond() / wave.monHp : prospects.KillsIn(1, wave.monHp);
        run.seconds += SecondsAroundAWave + wave.monCount / (killsASecond * prospects.HitChance(level.evasion));
        run.waves += run.seconds <= level.raidPlaytime;
    }
    run.isWon = run.seconds <= level.raidPlaytime;
    run.seconds = std::min<double>(run.seconds, level.raidPlaytime);
    return run;
}

/// The first level, if none can be won.
RaidRun BestRun(ModelPlayer& player)
{
    const Prospects prospects(player);
    std::optional<RaidRun> best;
    for (const TableData::MultiRaidInfo& level : player.tables.multiRaidInfoData)
        if (const RaidRun run = Play(player.tables, prospects, level); run.isWon || !best)
            best = run;
    return *best;
}

void ClaimCards(ModelPlayer& player, const RaidRun& run)
{
    const Tables& tables = player.tables;
    const GameData::MultiRaidClearInfo result{
        .level = run.level, .rank = 1, .waveClearCount = std::min(run.waves, MostWavesRewarded), .clearMember = 1};
    const auto rewards = tables.multiRaidrewardInfoData.Where(&Reward::raidLevel, run.level);

    std::vector<std::string> drawn(RaidRewardCounts::Of(tables, result).Total());
    for (std::string& card : drawn) {
        const int roll = player.random.Range(0, TotalWeight<int>(rewards, &Reward::dropRateSingle));
        card = std::to_string(PickWeighted(rewards, &Reward::dropRateSingle, roll, RunningSum::Exceeds)->index);
    }
    GameUtil::ReceiveGoodsItems(player, tables, ClaimRaidReward(player, tables, result, drawn).goods);
}

} // namespace

double VisitRaids(ModelPlayer& player)
{
    double seconds = 0;
    while (player.HasPassed(RaidUnlockStage) && player.goods.raidCoin >= RaidTicketCost(player, player.tables)) {
        const RaidRun run = BestRun(player);
        ClaimCards(player, run);
        player.raids.push_back(run);
        seconds += SecondsAroundARaid + run.seconds;
    }
    return seconds;
}

} // namespace game::pace
