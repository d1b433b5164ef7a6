#pragma once

#include "game/rewards/claim.h"

// What a raid costs and what it pays. The tickets are only looked at on the way in, and spent with the reward.

namespace game {

struct RaidRewardClaim;

/// The raid is open to those who have cleared it.
constexpr int RaidUnlockStage = 160;
constexpr int MostWavesRewarded = 4;

/// Of the player's next raid; it rises with those of the day.
int RaidTicketCost(const PlayerData& player, const Tables& tables);

/// How many cards a result is worth, and for what.
struct RaidRewardCounts {
    int basic = 0;
    int waveClear = 0;
    int contribution = 0;

    /// Nothing for a level without a row.
    static RaidRewardCounts Of(const Tables& tables, const GameData::MultiRaidClearInfo& result);
    int Total() const { return basic + waveClear + contribution; }
};

/// Whether the records already hold this raid's reward. They know it of the last few that were paid.
bool IsRaidPaid(const PlayerData& player, std::string_view id);

RaidRewardClaim RaidClaimOf(const Tables& tables, const GameData::MultiRaidClearInfo& result);

/// Takes the tickets, counts the raid, and names the goods of the rows that the server has drawn, one line a card.
Claim ClaimRaidReward(PlayerData& player, const Tables& tables, const GameData::MultiRaidClearInfo& result,
                      std::span<const std::string> drawn);

} // namespace game
