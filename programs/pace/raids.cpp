/*
 * Reckons raids from averages and claims their rewards through the game's own rules. For each
 * ticket VisitRaids picks a level with BestRun, which tries the levels in Play, then draws and
 * claims the cards, and notes the run in the day's record. The seconds it returns include the way
 * in and out.
 */
#include "programs/pace/raids.h"

#include "game/core/weighted_draw.h"
#include "game/raid/raid_rules.h"
#include "game/rewards/board_rules.h"
#include "programs/pace/fighting.h"

namespace game::pace {
namespace {

using Reward = TableData::MultiRaidrewardInfo;

// Estimates, from raids that were played: the way in and out, and what a wave takes beyond its hit points.
constexpr double SecondsAroundARaid = 30;
constexpr double SecondsAroundAWave = 13;

/// On one day of the week two friends come along, and any of the three may do the most.
constexpr int DayOfTheParty = 6;
constexpr int PartyMembers = 3;

// Adds up the time of the waves in order. With a limit of 60 seconds and four waves of 20 seconds
// each, three waves count, the raid is lost, and the time is cut to 60.
RaidRun Play(const Tables& tables, const Prospects& prospects, const TableData::MultiRaidInfo& level)
{
    RaidRun run{.level = level.index};
    for (const int index : level.waveList) {
        const TableData::MultiRaidWaveInfo& wave = *tables.multiRaidWaveInfoData.Find(index);
        // A wave of a single monster is fought with the damage against a boss, a larger one with
        // the rate for crowds.
        const double killsASecond =
            wave.monCount == 1 ? prospects.BossDamagePerSecond() / wave.monHp : prospects.KillsIn(1, wave.monHp);
        // The chance to hit divides the rate of kills: at 0.5 the fighting takes twice as long,
        // while the fixed seconds of the wave stay the same.
        run.seconds += SecondsAroundAWave + wave.monCount / (killsASecond * prospects.HitChance(level.evasion));
        run.waves += run.seconds <= level.raidPlaytime;
    }
    // Must be decided before the time is capped, or every raid would seem won.
    run.isWon = run.seconds <= level.raidPlaytime;
    run.seconds = std::min<double>(run.seconds, level.raidPlaytime);
    return run;
}

/// The first level, if none can be won.
RaidRun BestRun(ModelPlayer& player)
{
    const Prospects prospects(player);
    std::optional<RaidRun> best;
    // A won level replaces what was found before, so the last winnable one in the table's order
    // stays. The table must not be empty, as the result is used without a check.
    for (const TableData::MultiRaidInfo& level : player.tables.multiRaidInfoData)
        if (const RaidRun run = Play(player.tables, prospects, level); run.isWon || !best)
            best = run;
    return *best;
}

void ClaimCards(ModelPlayer& player, const RaidRun& run)
{
    const Tables& tables = player.tables;
    // Day 0 is a Monday, so the party meets on days 6, 13, 20 and so on. The number of members
    // also chooses the column of weights below.
    const int members = player.day % DaysOfAWeek == DayOfTheParty ? PartyMembers : 1;
    const auto weight = members > 1 ? &Reward::dropRate : &Reward::dropRateSingle;
    const GameData::MultiRaidClearInfo result{.level = run.level,
                                              .rank = 1 + player.random.Range(0, members),
                                              .waveClearCount = std::min(run.waves, MostWavesRewarded),
                                              .clearMember = members};
    const auto rewards = tables.multiRaidrewardInfoData.Where(&Reward::raidLevel, run.level);

    // One card for each reward that the result entitles to. Each is rolled independently by
    // weight, so the same reward can come up twice.
    std::vector<std::string> drawn(RaidRewardCounts::Of(tables, result).Total());
    for (std::string& card : drawn) {
        const int roll = player.random.Range(0, TotalWeight<int>(rewards, weight));
        card = std::to_string(PickWeighted(rewards, weight, roll, RunningSum::Exceeds)->index);
    }
    GameUtil::ReceiveGoodsItems(player, tables, ClaimRaidReward(player, tables, result, drawn).goods);
}

} // namespace

double VisitRaids(ModelPlayer& player)
{
    double seconds = 0;
    // The ticket's price and the best level are found anew for each raid. The loop itself takes no
    // tickets, so it relies on the claim to bring it to an end.
    while (player.HasPassed(RaidUnlockStage) && player.goods.raidCoin >= RaidTicketCost(player, player.tables)) {
        const RaidRun run = BestRun(player);
        ClaimCards(player, run);
        player.today.raids.push_back(run);
        seconds += SecondsAroundARaid + run.seconds;
    }
    return seconds;
}

} // namespace game::pace
