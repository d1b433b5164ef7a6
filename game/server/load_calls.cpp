#include "game/core/game_manager.h"
#include "game/core/plain_text.h"
#include "game/core/system_util.h"
#include "game/data/data_manager.h"
#include "game/data/presets.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/table_manager.h"
#include "game/server/day_rollover.h"
#include "game/server/endpoints.h"
#include "game/server/envelope.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/synchronous_manager.h"
#include "game/server/time_away.h"
#include "game/server/transport.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

constexpr double PopupDelaySeconds = 1;

using DBData::UserInfo;

/// One part of the player. A few come under other names than in the whole.
struct PartInfo : UserInfo {
    DBData::AbilityStatusData ability;
    std::optional<DBData::PassGoals> goal;
    std::vector<DBData::PassState> passState;
    FIELDS(Base<UserInfo>(this), ability, goal, passState)

    void UseUsualNames()
    {
        infquToday = infqu;
        systemAbility = ability;
        passUser = seasonUser = eventUser = {{goal, passState}};
    }
};

constexpr std::pair<GoodsType, Upload> GoodsLists[] = {
    {GoodsType::Skill, Upload::Skill}, {GoodsType::Collection, Upload::Book}, {GoodsType::Armor, Upload::Armor},
    {GoodsType::Hat, Upload::Hat},     {GoodsType::Weapon, Upload::Weapon},   {GoodsType::Status, Upload::Status},
};

void CheckPurse(const PartInfo& info)
{
    if (!info.money)
        throw DataError("it has no purse");
}

void CheckAccount(const PartInfo& info)
{
    if (!info.user)
        throw DataError("it has no account");
    GameData::Account::From(*info.user);
}

void CheckWholePlayer(const PartInfo& info)
{
    CheckPurse(info);
    CheckAccount(info);
}

Task<Reply<PartInfo>> Read(std::string key, std::string tag, ReplyCheck<PartInfo> check = nullptr,
                           bool isOptional = false)
{
    const Call call{.path = Endpoint::UserInfo, .form = Form{{"read", key}}, .tag = tag, .isOptional = isOptional};
    co_return co_await PendingSaves::Instance()->BetweenSaves(SendPost<PartInfo>(call, check));
}

Task<Reply<>> ReadList(std::string key, std::string tag, Upload list, bool isOptional = false)
{
    Reply<PartInfo> info = co_await Read(key, tag, nullptr, isOptional);
    if (info && !PendingSaves::Instance()->IsUnsaved(list)) {
        info->UseUsualNames();
        if (InstallList(*DataManager::Instance(), *TableManager::Instance(), *info, list))
            PendingSaves::Instance()->SendQuietly({{list}});
        else
            PendingSaves::Instance()->NoteLoaded(list);
    }
    co_return info.Outcome();
}

void SetGoods(const DBData::Goods& goods)
{
    PendingSaves& saves = *PendingSaves::Instance();
    if (!saves.IsMoneyUnsaved())
        saves.savedGoods = DataManager::Instance()->goods = goods;
}

/// What the player achieves and chooses here may be ahead of the server, and stays.
void SetAccount(const DBData::Account& wire)
{
    GameData::Account& account = DataManager::Instance()->account;
    const GameData::Account before = std::exchange(account, GameData::Account::From(wire));
    if (before.stage > 0) {
        account.stage = before.stage;
        account.jobPage = before.jobPage;
    }
    account.maxStage = std::max(account.maxStage, before.maxStage);
    account.maxRaid = std::max(account.maxRaid, before.maxRaid);
    account.maxDefense = std::max(account.maxDefense, before.maxDefense);
    if (GameUtil::IsTrue(before.petOpen))
        account.petOpen = before.petOpen;
}

void InitStage()
{
    GameData::Account& account = DataManager::Instance()->account;
    if (account.stage > 0 && account.maxStage > 0)
        return;
    account.stage = 1;
    account.maxStage = std::max<int64_t>(account.maxStage, 1);
    InBackground(NetworkManager::API().SavedStage("init_stage"));
}

/// Gives the lists that had to be made or changed, which are then on their way to the server.
std::set<Upload> SetLists(const UserInfo& info, bool isFirstLoad)
{
    DataManager& data = *DataManager::Instance();
    PendingSaves& saves = *PendingSaves::Instance();
    const std::set<Upload> unsaved = saves.Unsaved().lists;
    const bool isNewDay = IsNewDay();
    const Change change{.lists = InstallLists(data, *TableManager::Instance(), info, isNewDay, unsaved),
                        .lastRefresh = isNewDay ? data.sTime : "",
                        .tag = "init_item_total"};
    for (const Upload list : LoadedLists())
        if (!unsaved.contains(list))
            saves.NoteLoaded(list);
    if (isNewDay)
        NoteDayTurned();
    // Before the first save goes out, which has to carry it.
    if (isFirstLoad)
        CountTimeSinceLastRun();
    if (!info.postList.empty())
        data.postList.Load(info.postList);

    const auto markReady = [](const auto&...) { GameManager::Instance()->isInitUserData = true; };
    if (change.IsEmpty())
        markReady();
    else
        saves.SendQuietly(change, markReady);
    return change.lists;
}

Task<> WaitForHud()
{
    co_await Seconds(PopupDelaySeconds);
    co_await Until([] { return GameManager::Instance()->isUILoadComplete; });
}

Routine WaitLoadEventPopup()
{
    co_await WaitForHud();
    Publish(UI::EventPopup, UnpaidTimeAway());
}

void SetUserInfo(const UserInfo& info, bool isFirstScene)
{
    DataManager& data = *DataManager::Instance();
    const bool isFirstLoad = !PendingSaves::Instance()->savedGoods;
    SetGoods(*info.money);
    SetAccount(*info.user);
    data.adrand = info.adrand;
    data.userInfoMyRank = info.myRank;
    data.dayRankingInfo = info.dayRaid;
    data.refreshTime = info.user->refreshTime;
    data.noticeView = info.noticeView;
    data.quit = info.quit;
    data.quitTitle = info.quitTitle;
    data.quitLink = WebLink(info.quitLink);
    // The device keeps the page of cores, and the server that of ranks.
    data.abilityPage = StoredPreset(PresetKind::Ability);
    StorePreset(PresetKind::Job, {}, data.account.jobPage);
    const bool isNewAttendance = SetLists(info, isFirstLoad).contains(Upload::Attend);
    InitStage();

    RedDotNotificationManager& dots = *RedDotNotificationManager::Instance();
    info.postCnt > 0 ? dots.OnNotification(RedDotKey::Post) : dots.OffNotification(RedDotKey::Post);
    if (isNewAttendance) {
        Publish(Receive::Attendance);
        dots.OnNotification(RedDotKey::Attendance);
    }
    if (isFirstScene) {
        NetworkManager::Instance()->Start(WaitLoadEventPopup());
        Publish(UI::TopGoodsRefresh);
    } else {
        GameManager::Instance()->isDoneShowingPopup = true;
    }
    NetworkManager::Instance()->myRankArrived();
    SystemUtil::UnloadMemoryRelease();
}

} // namespace

Routine NetworkBehaviour::WaitLoadOfflinePopup(TimeSpan timeAway)
{
    co_await WaitForHud();
    SynchronousManager::Instance()->returnedFromAway(timeAway);
}

Task<Reply<>> NetworkBehaviour::LoadGoods(bool isFirstScene)
{
    const auto info = co_await PendingSaves::Instance()->BetweenSaves(
        SendPost<PartInfo>({.path = Endpoint::UserInfo, .tag = "load_goods"}, CheckWholePlayer));
    if (info)
        SetUserInfo(*info, isFirstScene);
    co_return info.Outcome();
}

Task<Reply<>> NetworkBehaviour::LoadUser()
{
    const Reply<PartInfo> info = co_await Read("time", "load_user", CheckAccount);
    if (info)
        SetAccount(*info->user);
    co_return info.Outcome();
}

Task<Reply<>> NetworkBehaviour::LoadAccount()
{
    const Reply<PartInfo> info = co_await Read("user", "load_account", CheckAccount);
    if (info)
        StorePreset(PresetKind::Job, {}, GameData::Account::From(*info->user).jobPage);
    co_return info.Outcome();
}

Task<Reply<>> NetworkBehaviour::LoadGoodsType(GoodsType type)
{
    const std::string key = NameOf(type);
    Reply<> outcome;
    if (const auto list = std::ranges::find(GoodsLists, type, &std::pair<GoodsType, Upload>::first);
        list != std::end(GoodsLists)) {
        outcome = co_await ReadList(key, "load_goods_type", list->second);
    } else {
        const bool isPurse = type == GoodsType::Money;
        const Reply<PartInfo> info =
            co_await Read(key, isPurse ? "load_money" : "load_goods_type", isPurse ? CheckPurse : nullptr);
        if (info && type == GoodsType::Adrand)
            DataManager::Instance()->adrand = info->adrand;
        else if (info)
            SetGoods(*info->money);
        outcome = info.Outcome();
    }
    if (outcome)
        Publish(UI::TopGoodsRefresh);
    co_return outcome;
}

Task<Reply<>> NetworkBehaviour::Load(Upload list, bool isOptional)
{
    if (ReadKey(list).empty())
        throw std::invalid_argument(fmt::format("\"{}\" only comes with the whole player", FormKey(list)));
    return ReadList(std::string(ReadKey(list)), std::string(RequestTag(list)), list, isOptional);
}

} // namespace game
