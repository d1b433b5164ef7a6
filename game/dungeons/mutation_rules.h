#pragma once

#include "game/data/reward_grant.h"
#include "game/data/tables/raid_tables.h"
#include "game/data/wire/ranking.h"

namespace game {

class GameRandom;

/// How long a run lasts, in seconds.
constexpr float MutationAdventTime = 20;
/// The daily counter of the second boss.
constexpr std::string_view SecondMutationCode = "mutation2";

/// What the player has chosen at the entrance: `Service<MutationChoice>()`.
struct MutationChoice {
    int level = 1;           ///< The first boss or the second.
    bool isFreeMode = false; ///< The run costs nothing, pays nothing and sets no record.
};

/// A grade of the first boss, or a tier of the second.
struct MutationGradeData {
    std::string tier;
    double tierValue = 0; ///< The lowest score that reaches it.
};

/// The grades of one boss, from the highest to the lowest.
struct GradeLadder {
    /// The second boss's scores are the server's; a tier for which it has none cannot be reached.
    GradeLadder(int level, const Tables& tables, std::span<const DBData::DayTier> dayTiers);

    /// A score below all has the lowest grade; without any grades it has none, which is an empty text.
    std::string_view TierOf(double score) const;

    std::vector<MutationGradeData> grades;
};

/// The hit points of a boss's bars, counted from 0. Beyond the table each has half as many again as the one before.
double MutationBarHp(std::span<const TableData::RaidLevel* const> levels, size_t bar);

struct MutationReward {
    struct Gear {
        std::string code;
        int count = 0;
    };

    int64_t souls = 0;
    int64_t pieces = 0;
    int64_t awakenCoins = 0;
    int64_t honorCoins = 0;
    int64_t honor2Coins = 0;
    std::vector<Gear> gear; ///< Each code once, in the order drawn.

    /// Those that it has any of, by their codes in rewards.
    std::vector<std::pair<std::string_view, int64_t>> Currencies() const;
};

/// What so many runs against the first boss bring at that grade, with the player's artifact.
MutationReward RollGradeReward(const TableData::RaidInfo& grade, int runs, const PlayerData& player,
                               const Tables& tables, GameRandom& random);
/// What a run against the second brings; honour is paid only in a season.
MutationReward TierReward(const TableData::RaidInfo2& tier, bool isSeason);
/// The table's row for the server's tier of that score; none if either is missing.
const TableData::RaidInfo2* TierOfScore(double score, const Tables& tables, std::span<const DBData::DayTier> dayTiers);

/// Gives the reward and takes a key for each run, and for the second boss one of the day's entries.
GoodsReceipt PayMutation(PlayerData& player, const Tables& tables, const MutationReward& reward, int level, int runs);
int SecondMutationEntries(const PlayerData& player);

/// The player's dimensional inhibitor.
struct Inhibitor {
    int Level() const;
    bool IsMaxLevel() const;
    /// That of the next level stands in the row of this one; the first row counts for level 0 too.
    const TableData::InhibitorInfo& Row() const;
    /// The source text of the reason why it cannot be raised; empty if it can.
    std::string_view Refusal() const;
    /// Only if nothing refuses it.
    void Upgrade() const;

    PlayerData& player;
    const Tables& tables;
};

} // namespace game
