#pragma once

#include "game/data/records.h"

namespace game {

/// What one member has done in a raid.
struct RaidShare {
    int actorNumber = 0;
    std::string nickName;
    double totalDamage = 0;
};

/// Of the avatars in the room, by rising actor number.
std::vector<RaidShare> RaidShares();

/// In percent of all members' damage; 0 before the first hit.
double ContributionOf(const RaidShare& share, std::span<const RaidShare> all);
/// Each followed by a comma, as the claim names a team.
std::string NickNameList(std::span<const RaidShare> shares);

/// Fills in the member's rank and damage, and the team. Of two who have done the same, the earlier one ranks higher.
void EnterStandings(GameData::MultiRaidClearInfo& result, std::vector<RaidShare> shares, int actorNumber);
/// The whole seconds used, from the share of the clock that is left.
int ClearTime(float playSeconds, float shareLeft);

} // namespace game
