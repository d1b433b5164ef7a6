#include "game/data/data_manager.h"
#include "game/server/endpoints.h"
#include "game/server/envelope.h"
#include "game/server/network_manager.h"
#include "game/server/transport.h"

namespace game {

using namespace DBData;

namespace {

Call Optional(std::string_view path, Form form, std::string tag)
{
    return {.path = path, .form = std::move(form), .tag = std::move(tag), .isOptional = true};
}

/// Last week's rank raises the drop rate, and a hunt may go on for hours before anything else refreshes the stats.
void SetMyRank(const DBData::MyRank& rank)
{
    DataManager::Instance()->userInfoMyRank = rank;
    DataManager::Attr().Refresh();
    NetworkManager::Instance()->myRankArrived();
}

} // namespace

Task<Reply<>> NetworkBehaviour::LoadRank()
{
    const auto ranking = co_await SendPost<RankingInfo>(Optional(Endpoint::Rank, Form{{"read", ""}}, "load_rank"));
    if (ranking) {
        DataManager& data = *DataManager::Instance();
        data.rankingInfo = *ranking;
        data.dayRankingInfo = ranking->dayRaid;
        SetMyRank(ranking->myRank);
    }
    co_return ranking.Outcome();
}

Task<Reply<>> NetworkBehaviour::LoadMyRank()
{
    const auto ranking =
        co_await SendPost<RankingInfo>(Optional(Endpoint::Rank, Form{{"read", "myrank"}}, "load_rank"));
    if (ranking)
        SetMyRank(ranking->myRank);
    co_return ranking.Outcome();
}

Task<Reply<>> NetworkBehaviour::LoadTier()
{
    const auto tiers = co_await SendPost<TierInfo>(Optional(Endpoint::RankTier, Form{{"read", ""}}, "load_tier"));
    if (tiers)
        DataManager::Instance()->tierInfo = *tiers;
    co_return tiers.Outcome();
}

Task<Reply<ChatIDInfo>> NetworkBehaviour::LoadChatID(std::string chatRoomName)
{
    return SendPost<ChatIDInfo>({Endpoint::ChatChannel, Form{{"channel", chatRoomName}}, "load_chat"});
}

Task<Reply<ChatListInfo>> NetworkBehaviour::LoadChatList()
{
    return SendPost<ChatListInfo>(Optional(Endpoint::ChatList, Form{}, "LoadChatList"));
}

Task<Reply<EventData>> NetworkBehaviour::LoadEvent(bool isShowingIndicator)
{
    auto notices = co_await SendPost<EventData>({.path = Endpoint::NoticeList,
                                                 .tag = "load_event",
                                                 .indicator = BusyIndicator::AtOnceIf(isShowingIndicator),
                                                 .isOptional = !isShowingIndicator});
    if (notices)
        for (DBData::Event& notice : notices->data)
            notice = {notice.title, WebLink(notice.image), WebLink(notice.link)};
    co_return notices;
}

Task<Reply<RaidItem>> NetworkBehaviour::SaveRaidReward(RaidRewardClaim claim, bool isShowingIndicator)
{
    const Form form{{"cat", "raid"},
                    {"level", std::to_string(claim.level)},
                    {"count", std::to_string(claim.rewardCount)},
                    {"raidid", claim.raidId},
                    {"mode", claim.mode},
                    {"raidrank", claim.rank},
                    {"raidwave", claim.wave},
                    {"raidteam", claim.nick}};
    return SendPost<RaidItem>(
        {.path = Endpoint::RaidItem, .form = form, .indicator = BusyIndicator::AtOnceIf(isShowingIndicator)});
}

} // namespace game
