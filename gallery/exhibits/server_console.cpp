#include "engine/net/address.h"
#include "gallery/exhibits/chat_history.h"
#include "gallery/exhibits/console.h"
#include "game/account/account_manager.h"
#include "game/account/rewarded_video.h"
#include "game/account/stored_login.h"
#include "game/chat/chat.h"
#include "game/core/claim_guard.h"
#include "game/core/prefs_util.h"
#include "game/core/system_util.h"
#include "game/data/data_manager.h"
#include "game/data/draw_offers.h"
#include "game/data/nickname.h"
#include "game/data/record_kinds.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/idle/offline_reward.h"
#include "game/server/endpoints.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/service_settings.h"
#include "game/server/transport.h"
#include "game/shop/purchase.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace gallery {
namespace {

using namespace game;

constexpr size_t MostRequestsShown = 12;
constexpr size_t MostRecordsShown = 30;
constexpr int ChatLinesShown = 10;

const Strings ServerTypes{"DebugServer", "Release_Ko_01_Server"};
const Strings Draws{"weapon 10", "weapon 30", "hat 10", "hat 30", "armor 10", "armor 30", "orora 10", "orora 30"};
const Strings SlotPulls{"1", "10", "50"};

NetworkBehaviour& Api()
{
    return NetworkManager::API();
}

/// "code: w_item1, level: 3", without the members that say nothing.
std::string InOneLine(const Json& value)
{
    if (value.is_string())
        return value.get<std::string>();
    if (!value.is_object())
        return value.dump();
    std::vector<std::string> members;
    for (const auto& [key, member] : value.items())
        if (!member.is_null())
            members.push_back(fmt::format("{}: {}", key, InOneLine(member)));
    return fmt::to_string(fmt::join(members, ", "));
}

/// A line for each member, and for each record of a list.
std::string InLines(const Json& record, const std::string& indent = "")
{
    std::string lines;
    for (const auto& [key, value] : record.items()) {
        const bool isList = value.is_array() && !value.empty() && value[0].is_object();
        if (value.is_object())
            lines += fmt::format("{}{}:\n{}", indent, key, InLines(value, indent + "    "));
        else if (!value.empty())
            lines += fmt::format("{}{}: {}\n", indent, key, isList ? "" : InOneLine(value));
        for (size_t row = 0; isList && row < std::min(value.size(), MostRecordsShown); ++row)
            lines += fmt::format("{}    {}\n", indent, InOneLine(value[row]));
        if (isList && value.size() > MostRecordsShown)
            lines += fmt::format("{}    ... {} more\n", indent, value.size() - MostRecordsShown);
    }
    return lines;
}

template <class T>
const T& Expected(const Reply<T>& reply)
{
    if (reply)
        return *reply;
    const NetworkError& error = reply.Error();
    throw std::runtime_error(
        fmt::format("{} {}", error.statusECode.empty() ? std::to_string(error.statusCode) : error.statusECode,
                    error.errorMessage.ToString()));
}

void Expect(bool holds, const std::string& otherwise)
{
    if (!holds)
        throw std::runtime_error(otherwise);
}

ClaimGuard OnlyClaim()
{
    ClaimGuard guard = ClaimGuard::Take();
    Expect(bool(guard), "Another purchase or claim is under way.");
    return guard;
}

Form FormOf(const std::string& query)
{
    Form form;
    for (const auto& [key, value] : DecodeForm(query)) {
        Expect(std::ranges::count(form, key, &FormValue::key) == 0, fmt::format("\"{}\" is given twice.", key));
        form.push_back({key, value});
    }
    return form;
}

/// As this device's guest; on a phone with a Google account, as only such a one can be deleted there.
Task<Reply<>> Login()
{
    // What waits is enciphered for the last login, and would be refused after this one.
    co_await PendingSaves::Instance()->Flush();
    if (!World::Current().platform.facts.IsMobile())
        co_return co_await Api().Login(Auth::Guest, SystemUtil::GetUUID().Reveal());

    AccountManager& account = *AccountManager::Instance();
    Expect(co_await account.RODI_LoginByProvider(false), "The account platform has not signed you in.");
    PrefsUtil::SetString(StoredLogin::Id, account.UserId(false));
    co_return co_await Api().Login(Auth::Google, account.UserId(false));
}

/// Signs in if need be, and loads the records without which a save or trade would wipe the server's.
Task<> Enter()
{
    if (!Api().IsLogin())
        Expected(co_await Login());
    if (!PendingSaves::Instance()->savedGoods)
        Expected(co_await Api().LoadGoods(false));
}

Task<std::string> GetMessage(std::string channelId)
{
    co_await Enter();
    Service<ChatProject>().id = ServiceSettings::Shipped().chatProjectId;
    co_return co_await ReadChat(channelId, ChatLinesShown);
}

Task<Reply<>> SaveOfflineReward()
{
    return Api().SaveOfflineReward(Change::Of(ReceiveOfflineReward().receipt));
}

Task<Reply<DBData::PaymentInfo>> Buy(std::string idx)
{
    for (const Catalogue catalogue : {Catalogue::Main, Catalogue::Package, Catalogue::Event, Catalogue::Honor}) {
        Expect(co_await LoadCatalogue(catalogue), "The products cannot be loaded.");
        if (const DBData::Store* product = ProductsOf(catalogue).Find(idx)) {
            const std::optional<DBData::PaymentInfo> payment = co_await Buying(*product);
            Expect(payment.has_value(), "Nothing was bought.");
            co_return *payment;
        }
    }
    throw std::runtime_error(fmt::format("There is no product \"{}\". LoadStore and its siblings list them.", idx));
}

Task<Reply<DBData::GachaInfo>> DrawGear(std::string draw)
{
    const std::string kind = draw.substr(0, draw.find(' '));
    const int count = Parsed<int>(draw.substr(kind.size() + 1));
    const ClaimGuard guard = OnlyClaim();
    const int price = DrawPrice(kind, count).value();
    Expect(DataManager::Instance()->goods.diamond >= price, fmt::format("Diamonds needed: {}", price));
    co_return co_await Api().GetGacha(kind, count);
}

Task<Reply<DBData::GachaInfo>> OpenBonusBox()
{
    const ClaimGuard guard = OnlyClaim();
    if (World::Current().platform.facts.IsMobile())
        Expect(co_await RewardedVideo::Instance()->Watch(), "The video was not watched.");
    co_return co_await Api().GetAdsReward();
}

Task<Reply<DBData::VendingMachineInfo>> PullSlotMachine(int count)
{
    const ClaimGuard guard = OnlyClaim();
    Expect(DataManager::Instance()->goods.roulette >= count, fmt::format("Inhibitor pieces needed: {}", count));
    co_return co_await Api().LoadVendingMachine(count);
}

/// All of them, but for what this version of the game cannot grant: the server forgets a mail that is claimed.
Task<Reply<GoodsReceipt>> ClaimMails()
{
    const ClaimGuard guard = OnlyClaim();
    std::vector<DBData::Post> mails = Expected(co_await Api().LoadPost()).data;
    std::erase_if(mails, [](const DBData::Post& mail) {
        return std::ranges::any_of(
            mail.item, [](const auto& line) { return GameUtil::IsUnknown(*TableManager::Instance(), line); });
    });
    Expect(!mails.empty(), "There is no mail.");
    mails.resize(std::min(mails.size(), DBData::MostIdsAtOnce));
    co_return co_await Api().ClaimPost(mails);
}

/// Only draws: the cards are given to nobody, and cost nothing.
Task<Reply<DBData::RaidItem>> DrawRaidCards()
{
    return Api().SaveRaidReward({.level = 1,
                                 .rewardCount = 1,
                                 .raidId = SystemUtil::NewGuid(),
                                 .mode = "single",
                                 .rank = "1/1",
                                 .wave = "1",
                                 .nick = "gallery / gallery"});
}

/// Has a button for each call of the game's server. Whoever presses one is signed in first.
class ServerConsole : public Console {
public:
    VIEWS(BaseViews<Console>(this), requests, envelope)

private:
    void OnStarted() override
    {
        if (NetworkManager::Instance()->currentServer.empty())
            NetworkManager::Instance()->SetServer();
        for (const UIType window : {UIType::PopupSystem, UIType::PopupToast})
            UIManager::Instance()->LoadUI(window, true);
        RewardedVideo::Instance()->InitAD();
        Service<Transport>().replied.Listen(*this, [this](const game::Call& call, std::string_view reply) {
            ShowReply(call, Json::from_msgpack(reply));
        });

        AddServer();
        AddAccount();
        AddLoads();
        AddSaves();
        AddShop();
        AddCommunity();
    }

    void ShowReply(const game::Call& call, Json reply)
    {
        Json around;
        for (const Field& field : FieldsOf<DBData::BaseData>()) {
            const std::string key(field.key);
            if (reply.contains(key))
                around[key] = std::move(reply[key]);
            reply.erase(key);
        }
        reply.erase("token"); // It is the player's key to his account.

        heard.push_front(call.Name().substr(call.path.rfind('/') + 1));
        heard.resize(std::min(heard.size(), MostRequestsShown));
        requests->SetText(Raw(fmt::to_string(fmt::join(heard, "\n"))));
        envelope->SetText(Raw(InLines(around)));
        answer = InLines(reply);
        if (answer.empty())
            answer = InLines(around);
    }

    void AddCall(std::string name, auto call)
    {
        Add(name, [=, this] { Await(Answered(call)); });
    }

    void AddCall(std::string name, Question question, auto call)
    {
        Add(name, question, [=, this](Given given) { Await(Answered([=] { return call(given); })); });
    }

    Task<std::string> Answered(auto call)
    {
        co_await Enter();
        Expected(co_await call());
        co_return answer;
    }

    static Question OneOf(Strings list) { return {std::move(list), "", ""}; }
    static Question Typed(std::string hint) { return {{}, std::move(hint), ""}; }

    /// Of those that the server keeps; or only those that it also hands out on their own.
    static Question AnyList(bool isLoaded)
    {
        Question question = OneOf({});
        for (const Upload list : LoadedLists())
            if (!isLoaded || !ReadKey(list).empty())
                question.list.emplace_back(FormKey(list));
        return question;
    }

    static Upload ListNamed(const std::string& name)
    {
        const std::vector<Upload> lists = LoadedLists();
        return *std::ranges::find(lists, name, FormKey);
    }

    void AddServer()
    {
        AddGroup(Tr("서버"));
        Add("SetServer", OneOf(ServerTypes), [this](Given given) {
            const auto type = std::ranges::find(ServerTypes, given.choice) - ServerTypes.begin();
            NetworkManager::Instance()->SetServer(static_cast<ServerType>(type));
            ShowServer();
        });
        Add("GetServerType", [this] { ShowServer(); });
        AddCall("LoadSystem", [] { return Api().LoadSystem(); });
        AddCall("LoadTime", [] { return Api().LoadTime(); });
        AddCall("SendNetworkGet", Typed("key=value&key=value"),
                [](Given given) { return SendNetworkGet(Endpoint::TimeInfo, FormOf(given.text1)); });
        AddCall("GetRequestHelper",
                [] { return SendPost(GetRequestHelper(Endpoint::TimeInfo, DataManager::Instance()->goods)); });
    }

    void ShowServer()
    {
        LogPanelOpen(fmt::format("{}\n{}", ServerTypes.at(static_cast<size_t>(NetworkManager::GetServerType())),
                                 NetworkManager::Instance()->currentServer),
                     true);
    }

    void AddAccount()
    {
        AddGroup(Tr("계정"));
        Add("Login", [this] { Await(SignIn()); });
        Add("IsLogin", [this] { LogPanelOpen(Api().IsLogin() ? "Signed in" : "Signed out", true); });
        Add("InitData", [this] { Await(SignOut()); });
        AddCall("SavedNickName", Typed("nickname"), [](Given given) {
            const auto fault = NicknameFault(given.text1);
            Expect(!fault, Tr(fault.value_or("")).ToString());
            return Api().SavedNickName(given.text1);
        });
        AddCall("TellIfShutOut", [] { return Api().TellIfShutOut(); });
        Add("DeleteAccountReq", OneOf({}), [this](Given) { Await(DeleteAccount()); });
    }

    Task<std::string> SignIn()
    {
        Expected(co_await Login());
        co_return answer;
    }

    static Task<std::string> SignOut()
    {
        co_await PendingSaves::Instance()->Flush();
        Api().InitData();
        co_return "Signed out";
    }

    Task<std::string> DeleteAccount()
    {
        Expected(co_await Login());
        Expected(co_await Api().DeleteAccountReq());
        InBackground(StartAfresh(*this));
        co_return "The gallery starts anew when you have read this.";
    }

    /// Nothing is saved any more in a run whose account is gone.
    static Task<> StartAfresh(Ref<ServerConsole> console)
    {
        co_await NextFrame();
        co_await Until([=] { return !console || !console->IsLogPanelOpen(); });
        World::Current().End(Ending::Restart);
    }

    void AddLoads()
    {
        AddGroup(Tr("불러오기"));
        AddCall("LoadGoods", [] { return Api().LoadGoods(false); });
        AddCall("LoadUser", [] { return Api().LoadUser(); });
        AddCall("LoadAccount", [] { return Api().LoadAccount(); });
        AddCall("LoadGoodsType", OneOf({"money", "skill", "collection", "armor", "hat", "weapon", "status", "adrand"}),
                [](Given given) { return Api().LoadGoodsType(*FromName<GoodsType>(given.choice)); });
        AddCall("Load", AnyList(true), [](Given given) { return Api().Load(ListNamed(given.choice)); });
        AddCall("LoadBook", [] { return Api().LoadBook(); });
        AddCall("LoadCostume", [] { return Api().LoadCostume(); });
        AddCall("LoadEventQuestToday", [] { return Api().LoadEventQuestToday(); });
    }

    void AddSaves()
    {
        AddGroup(Tr("저장"));
        AddCall("SaveItemProc", [] { return Api().SaveItemProc({.money = true, .withAllElse = true}); });
        AddCall("Save", AnyList(false), [](Given given) { return Api().Save(ListNamed(given.choice), true); });
        AddCall("SaveSkill", [] { return Api().SaveSkill(false); });
        AddCall("SaveDungeon", OneOf({"Building", "Supply", "Defense", "InfiniteDefense"}),
                [](Given given) { return Api().SaveDungeon(*FromName<DungeonType>(given.choice), false); });
        AddCall("SaveConfig", Typed("value"),
                [](Given given) { return Api().SaveConfig({.key = "gallery", .condition1 = given.text1}); });
        AddCall("SaveOfflineReward", SaveOfflineReward);
        AddCall("SavedStage", [] { return Api().SavedStage(); });
        AddCall("SavedJobPage", OneOf({"0", "1", "2", "3", "4"}),
                [](Given given) { return Api().SavedJobPage(Parsed<int>(given.choice)); });
        AddCall("SavedRaid", [] { return Api().SavedRaid(DataManager::Instance()->account.maxRaid); });
        AddCall("SaveInfiniteDefense", [] { return Api().SaveInfiniteDefense(); });
        AddCall("SaveStartGame", [] { return Api().SaveStartGame(); });
        AddCall("SavePetOpen", [] { return Api().SavePetOpen(); });
    }

    void AddShop()
    {
        AddGroup(Tr("상점"));
        AddCall("LoadStore", [] { return Api().LoadStore(); });
        AddCall("LoadStorePackage", [] { return Api().LoadStorePackage(); });
        AddCall("LoadStoreEvent", [] { return Api().LoadStoreEvent(); });
        AddCall("LoadStoreHonor", [] { return Api().LoadStoreHonor(); });
        AddCall("UIElement_Store", [this] {
            Instantiate("StorePage", &Owner());
            return Api().LoadStore();
        });
        AddCall("SavePurchasing", Typed("idx"), [](Given given) { return Buy(given.text1); });
        AddCall("DiaCheckFreePurchase", [] { return Api().DiaCheckFreePurchase(); });
        AddCall("GetGacha", OneOf(Draws), [](Given given) { return DrawGear(given.choice); });
        AddCall("LoadAdrand", [] { return Api().LoadAdrand(); });
        AddCall("GetAdsReward", OpenBonusBox);
        AddCall("LoadVendingMachine", OneOf(SlotPulls),
                [](Given given) { return PullSlotMachine(Parsed<int>(given.choice)); });
        AddCall("LoadPost", [] { return Api().LoadPost(); });
        AddCall("ClaimPost", ClaimMails);
        AddCall("GetCoupon", Typed("coupon"), [](Given given) { return Api().GetCoupon(given.text1); });
    }

    void AddCommunity()
    {
        AddGroup(Tr("커뮤니티"));
        AddCall("LoadRank", [] { return Api().LoadRank(); });
        AddCall("LoadMyRank", [] { return Api().LoadMyRank(); });
        AddCall("LoadTier", [] { return Api().LoadTier(); });
        AddCall("LoadChatList", [] { return Api().LoadChatList(); });
        AddCall("LoadChatID", Typed("channel"), [](Given given) { return Api().LoadChatID(given.text1); });
        Add("GetMessage", OneOf({"notice", "world"}), [this](Given given) { Await(GetMessage(given.choice)); });
        Add("SendSystemText", Typed("text"), [this](Given given) {
            ChattingControlManager::Instance()->SendSystemText(given.text1);
            LogPanelOpen(ChattingControlManager::Instance()->Preview(), true);
        });
        Add("AllExitChat", [this] {
            ChattingControlManager::Instance()->AllExitChat();
            LogPanelOpen("The chat has left the world's channel and the notices'.", true);
        });
        Add("Disconnect", [this] {
            ChattingControlManager::Instance()->Disconnect();
            LogPanelOpen("The chat has hung up, until GetMessage connects it again.", true);
        });
        AddCall("LoadEvent", [] { return Api().LoadEvent(); });
        AddCall("SaveRaidReward", DrawRaidCards);
    }

    View<Label> requests, envelope;

    std::deque<std::string> heard; ///< The newest first.
    std::string answer;            ///< What the last reply says besides its envelope.
};

GALLERY_COMPONENT(ServerConsole);

} // namespace
} // namespace gallery
