/*
 * Reckons what a raid costs and earns, and books the claim in the player's records. The count of
 * plays and the ids of paid raids lie in two config rows under one key. RaidTicketCost reads the
 * first and CountPlay raises it; NotePaid writes the second and IsRaidPaid looks there.
 */
#include "game/raid/raid_rules.h"

#include "game/core/parse_number.h"
#include "game/data/player_data.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/tables.h"
#include "game/server/network_behaviour.h"

namespace game {
namespace {

constexpr int LeastMembersForThePrize = 3;
constexpr int LeastWavesForThePrize = 4;

constexpr std::string_view CounterKey = "multi_raid";
constexpr std::string_view CounterType = "play_count";
constexpr std::string_view LastPaidType = "last_paid";
constexpr size_t MostPaidBytes = 500;

// The count starts at 1 and stops rising at LastMultiRaidIndex.
void CountPlay(PlayerData& player, const Tables& tables)
{
    DBData::ConfigData* plays = player.configList.Find(CounterKey, CounterType);
    if (!plays)
        player.configList.Add({.key = std::string(CounterKey), .type = std::string(CounterType), .value1 = 1});
    else if (plays->value1 < tables.commonData.LastMultiRaidIndex())
        ++plays->value1;
}

/// The ids of the raids that were paid, the latest first, each followed by a blank.
std::string LastPaid(const PlayerData& player)
{
    const DBData::ConfigData* row = player.configList.Find(CounterKey, LastPaidType);
    return row ? row->condition1 : "";
}

/// Several can be unpaid at once, and reach the server in one save whose reply is lost.
void NotePaid(PlayerData& player, const std::string& id)
{
    // The newest id goes in front, so the cut takes the oldest: with ids of 19 characters, 25 fit.
    // A piece of an id at the end lacks its blank, and IsRaidPaid does not find it.
    const std::string ids = (id + ' ' + LastPaid(player)).substr(0, MostPaidBytes);
    MergeConfigRow(player, {.key = std::string(CounterKey), .type = std::string(LastPaidType), .condition1 = ids});
}

} // namespace

int RaidTicketCost(const PlayerData& player, const Tables& tables)
{
    const DBData::ConfigData* plays = player.configList.Find(CounterKey, CounterType);
    const float lastPriced = tables.commonData.LastMultiRaidIndex();
    // A missing count or one below 1 takes index 1, and one past the end the last: a count of 9
    // with a last index of 5 gives 5.
    const int index = plays && plays->value1 >= 1 ? static_cast<int>(std::min(plays->value1, lastPriced)) : 1;
    return tables.commonData.GetMultiRaidTicketCost(index);
}

RaidRewardCounts RaidRewardCounts::Of(const Tables& tables, const GameData::MultiRaidClearInfo& result)
{
    const TableData::MultiRaidInfo* level = tables.multiRaidInfoData.GetMultiRaidInfo(result.level);
    if (!level)
        return {};
    // With a reward of 2 and a clearReward of 3, four waves give 2 + 12. The prize is added for
    // the first of three members, not for the first of two.
    const bool hasPrize = result.rank == 1 && result.clearMember >= LeastMembersForThePrize &&
                          result.waveClearCount >= LeastWavesForThePrize;
    return {level->reward, level->clearReward * result.waveClearCount, hasPrize ? level->contributionReward : 0};
}

bool IsRaidPaid(const PlayerData& player, std::string_view id)
{
    // The blank keeps an id from matching the start of a longer one: 12 is not found in 123.
    return LastPaid(player).find(fmt::format("{} ", id)) != std::string::npos;
}

RaidRewardClaim RaidClaimOf(const Tables& tables, const GameData::MultiRaidClearInfo& result)
{
    return {.level = result.level,
            .rewardCount = RaidRewardCounts::Of(tables, result).Total(),
            .raidId = result.id,
            .mode = result.mode,
            .rank = fmt::format("{}/{}", result.rank, result.clearMember),
            .wave = std::to_string(result.waveClearCount),
            .nick = result.nickNameList + " / " + result.startNickNameList};
}

Claim ClaimRaidReward(PlayerData& player, const Tables& tables, const GameData::MultiRaidClearInfo& result,
                      std::span<const std::string> drawn)
{
    // Read before CountPlay, which can move the price on. A refusal leaves the records untouched.
    const int cost = RaidTicketCost(player, tables);
    if (player.goods.raidCoin < cost)
        return Claim::Refused("입장티켓이 부족해 보상을 받을 수 없습니다.");
    player.goods.raidCoin -= cost;
    NotePaid(player, result.id);

    Claim claim{.marked = {.lists = {Upload::Config}, .money = true, .log = "Raid : " + result.id}};
    for (const std::string& text : drawn) {
        // A text that is no number, or an index without a row, yields no card, so there can be
        // fewer goods than draws.
        const std::optional<int> index = ParseNumber<int>(text);
        if (const auto* row =
                index ? tables.multiRaidrewardInfoData.GetMultiRaidrewardInfo(*index, result.level) : nullptr)
            claim.goods.push_back(GameUtil::RewardLine(row->goods_type, row->goods_code, row->goods_count));
    }
    if (!claim.goods.empty())
        CountPlay(player, tables);
    return claim;
}

} // namespace game
