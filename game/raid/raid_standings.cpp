/*
 * Ranks the members of a raid by damage and works out their percentages and the time used.
 * RaidShares takes the figures from the avatars in actor order, on which EnterStandings relies:
 * its stable sort keeps that order among equals.
 */
#include "game/raid/raid_standings.h"

#include "engine/base/numbers.h"
#include "game/avatar/network_player.h"

namespace game {

std::vector<RaidShare> RaidShares()
{
    std::vector<RaidShare> shares;
    for (const NetworkPlayer* avatar : NetworkPlayer::All())
        shares.push_back({avatar->ActorNumber(), avatar->NickName(), avatar->totalDamage});
    std::ranges::sort(shares, {}, &RaidShare::actorNumber);
    return shares;
}

double ContributionOf(const RaidShare& share, std::span<const RaidShare> all)
{
    double total = 0;
    for (const RaidShare& one : all)
        total += one.totalDamage;
    // A share of 300 out of 1200 gives 25; the check keeps a raid without damage from dividing by
    // 0.
    return total > 0 ? share.totalDamage / total * 100 : 0;
}

std::string NickNameList(std::span<const RaidShare> shares)
{
    std::string list;
    for (const RaidShare& share : shares)
        list += share.nickName + ",";
    return list;
}

void EnterStandings(GameData::MultiRaidClearInfo& result, std::vector<RaidShare> shares, int actorNumber)
{
    std::ranges::stable_sort(shares, std::greater(), &RaidShare::totalDamage);
    result.clearMember = static_cast<int>(shares.size());
    result.nickNameList = NickNameList(shares);
    // A member who is not among the shares keeps the rank and damage already in the result, though
    // the team is filled in.
    if (const auto own = std::ranges::find(shares, actorNumber, &RaidShare::actorNumber); own != shares.end()) {
        result.rank = static_cast<int>(own - shares.begin()) + 1;
        result.totalDamage = own->totalDamage;
    }
}

int ClearTime(float playSeconds, float shareLeft)
{
    // The detour through percent rounds well: with 40 % of 300 seconds left it gives 180, where the share gives 179.
    const float percentLeft = std::clamp(shareLeft, 0.0f, 1.0f) * 100;
    return Saturate<int>(playSeconds - percentLeft * playSeconds / 100);
}

} // namespace game
