/*
 * Lets a page of buttons call the game's server and read what it says. A button made by AddCall
 * goes through Answered(): Enter() first, then the call, then the text in answer. That text is not
 * the call's own result; ShowReply() writes it, on hearing a reply that Transport announces.
 * Answered() therefore relies on the reply being announced before the awaited call ends. As answer
 * is shared by the whole console, it tells of the latest reply, whichever request that belonged
 * to.
 */
#include "engine/net/address.h"
#include "gallery/exhibits/console.h"
#include "gallery/exhibits/server_errands.h"
#include "game/account/rewarded_video.h"
#include "game/chat/chat.h"
#include "game/chat/chat_lines.h"
#include "game/data/data_manager.h"
#include "game/data/nickname.h"
#include "game/data/record_kinds.h"
#include "game/rewards/notice_board.h"
#include "game/server/endpoints.h"
#include "game/server/pending_saves.h"
#include "game/server/service_settings.h"
#include "game/server/transport.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace gallery {
namespace {

using namespace game;

constexpr size_t MostRequestsShown = 12;
constexpr size_t MostRecordsShown = 30;

const Strings Draws{"weapon 10", "weapon 30", "hat 10", "hat 30", "armor 10", "armor 30", "orora 10", "orora 30"};
const Strings SlotPulls{"1", "10", "50"};

/// "code: w_item1, level: 3", without the members that say nothing.
std::string InOneLine(const Json& value)
{
    // Strings are returned as they are because dump() would put them in quotes. An array does go
    // through dump() and stays on one line as JSON.
    if (value.is_string())
        return value.get<std::string>();
    if (!value.is_object())
        return value.dump();
    std::vector<std::string> members;
    // The recursion flattens nested objects: {"a":{"b":1},"c":null} becomes "a: b: 1".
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
        // An object becomes a heading with its members four spaces further in. Of what remains,
        // null and the empty array count as empty() and get no line, whereas an empty string does
        // not and leaves its key standing alone.
        if (value.is_object())
            lines += fmt::format("{}{}:\n{}", indent, key, InLines(value, indent + "    "));
        else if (!value.empty())
            lines += fmt::format("{}{}: {}\n", indent, key, isList ? "" : InOneLine(value));
        // With 45 records this writes 30 rows, and the line after them says "... 15 more".
        for (size_t row = 0; isList && row < std::min(value.size(), MostRecordsShown); ++row)
            lines += fmt::format("{}    {}\n", indent, InOneLine(value[row]));
        if (isList && value.size() > MostRecordsShown)
            lines += fmt::format("{}    ... {} more\n", indent, value.size() - MostRecordsShown);
    }
    return lines;
}

Form FormOf(const std::string& query)
{
    Form form;
    for (const auto& [key, value] : DecodeForm(query)) {
        // A repeated key is refused: "a=1&a=2" fails at the second a, as the form already holds
        // one.
        Expect(std::ranges::count(form, key, &FormValue::key) == 0, fmt::format("\"{}\" is given twice.", key));
        form.push_back({key, value});
    }
    return form;
}

/// Has a button for each call of the game's server. Whoever presses one is signed in first.
class ServerConsole : public Console {
public:
    VIEWS(BaseViews<Console>(this), requests, envelope)

private:
    void OnStarted() override
    {
        // A server chosen before the page was opened is kept.
        if (NetworkManager::Instance()->currentServer.empty())
            NetworkManager::Instance()->SetServer();
        UIManager::Instance()->LoadUI(UIType::PopupEvent, true);
        RewardedVideo::Instance()->InitAD();
        // Set up once for the whole page, so it also hears replies to requests that no button made
        // itself, such as those of the store page.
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
        // Members named like the fields of BaseData are moved to around, and what is left of the
        // reply is the answer proper. contains() is asked first because operator[] would add a
        // null member for a key that is missing.
        for (const Field& field : FieldsOf<DBData::BaseData>()) {
            const std::string key(field.key);
            if (reply.contains(key))
                around[key] = std::move(reply[key]);
            reply.erase(key);
        }
        reply.erase("token"); // It is the player's key to his account.

        // Keeps what follows the last slash. The place is found in path but cut from Name(), so
        // the name has to begin as the path does. Without a slash rfind gives npos, and npos + 1
        // wraps to 0, which keeps the whole name.
        heard.push_front(call.Name().substr(call.path.rfind('/') + 1));
        // The smaller size is taken so that resize() can cut but not pad: 13 names become 12,
        // while 5 stay 5.
        heard.resize(std::min(heard.size(), MostRequestsShown));
        requests->SetText(Raw(fmt::to_string(fmt::join(heard, "\n"))));
        envelope->SetText(Raw(InLines(around)));
        answer = InLines(reply);
        // A reply that is all envelope would leave the button's panel blank, so the envelope is
        // shown there too.
        if (answer.empty())
            answer = InLines(around);
    }

    void AddCall(std::string name, auto call)
    {
        Add(name, [=, this] { Await(Answered(call)); });
    }

    void AddCall(std::string name, Question question, auto call)
    {
        // What was given is copied into the lambda, since call runs after Enter() has been
        // awaited. For the same reason a check inside call, such as that of the nickname, comes
        // after the sign-in.
        Add(name, question, [=, this](Given given) { Await(Answered([=] { return call(given); })); });
    }

    Task<std::string> Answered(auto call)
    {
        co_await Enter();
        Expected(co_await call());
        // If the call made no request, this is still the text of an earlier reply.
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
        // A named vector is needed, as ranges::find on a temporary gives a placeholder that cannot
        // be followed. The name must be one that AnyList() offered, because the result is not
        // compared with the end.
        const std::vector<Upload> lists = LoadedLists();
        return *std::ranges::find(lists, name, FormKey);
    }

    void AddServer()
    {
        AddGroup(Tr("서버"));
        Add("SetServer", OneOf(Names<ServerType>()), [this](Given given) {
            NetworkManager::Instance()->SetServer(*FromName<ServerType>(given.choice));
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
        LogPanelOpen(
            fmt::format("{}\n{}", NameOf(NetworkManager::GetServerType()), NetworkManager::Instance()->currentServer),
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
            // The message is made whether or not there is a fault, so value_or gives Tr()
            // something to take when there is none.
            Expect(!fault, Tr(fault.value_or("")).ToString());
            return Api().SavedNickName(given.text1);
        });
        AddCall("TellIfShutOut", [] { return Api().TellIfShutOut(); });
        // The question has neither choices nor hints and its answer is not read; it merely stands
        // between the press and the deletion.
        Add("DeleteAccountReq", OneOf({}), [this](Given) { Await(DeleteAccount()); });
    }

    Task<std::string> SignIn()
    {
        Expected(co_await Login());
        co_return answer;
    }

    static Task<std::string> SignOut()
    {
        // Waiting saves are sent while the player is still signed in, so this has to come before
        // InitData().
        co_await PendingSaves::Instance()->Flush();
        Api().InitData();
        co_return "Signed out";
    }

    Task<std::string> DeleteAccount()
    {
        Expected(co_await Login());
        Expected(co_await Api().DeleteAccountReq());
        // Left to run in the background: awaited here, it would hold back the very text that the
        // player is to read.
        InBackground(StartAfresh(*this));
        co_return "The gallery starts anew when you have read this.";
    }

    /// Nothing is saved any more in a run whose account is gone.
    static Task<> StartAfresh(Ref<ServerConsole> console)
    {
        // A frame is let pass for the panel to open. Without it the condition below could hold at
        // once, and the game would restart with the text unread. A console that is gone ends the
        // wait too.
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
        // These must match the names of GoodsType, as the optional is opened without a test.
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
        Add("UIElement_Store", [this] { Await(ShowStorePage()); });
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

    /// The page asks for the products by itself. What came is told once it is closed, as it covers the answer.
    Task<std::string> ShowStorePage()
    {
        co_await Enter();
        const Ref<Object> page = Open("StorePage");
        // The Ref turns empty once the page is gone, which ends the wait; replies to the page's
        // own requests have gone into answer meanwhile.
        co_await Until([page] { return !page; });
        co_return answer;
    }

    void AddCommunity()
    {
        AddGroup(Tr("커뮤니티"));
        AddCall("LoadRank", [] { return Api().LoadRank(); });
        AddCall("LoadMyRank", [] { return Api().LoadMyRank(); });
        AddCall("LoadTier", [] { return Api().LoadTier(); });
        AddCall("LoadChatList", [] { return Api().LoadChatList(); });
        AddCall("LoadChatID", Typed("channel"), [](Given given) { return Api().LoadChatID(given.text1); });
        // The text shown is what GetMessage() itself returns, not answer.
        Add("GetMessage", OneOf({"notice", "world"}), [this](Given given) { Await(GetMessage(given.choice)); });
        Add("SendSystemText", Typed("text"), [this](Given given) {
            ChattingControlManager::Instance()->SendSystemText(given.text1);
            LogPanelOpen(ChatText(ChattingControlManager::Instance()->Preview()), true);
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
        Add("ShowEvent", [this] { Await(ShowNoticeBoard()); });
        AddCall("SaveRaidReward", DrawRaidCards);
    }

    /// What came is told once the board is closed, as it covers the answer.
    Task<std::string> ShowNoticeBoard()
    {
        co_await Enter();
        const auto isOpen = [] { return UIManager::Instance()->IsOpenUI(UIType::PopupEvent); };
        co_await ShowEvent(false);
        // Without this check a board that failed to open would end the wait at once, and an old
        // answer would be shown as if the notices had come.
        Expect(isOpen(), "The notices cannot be loaded.");
        co_await Until([=] { return !isOpen(); });
        co_return answer;
    }

    View<Label> requests, envelope;

    std::deque<std::string> heard; ///< The newest first.
    std::string answer;            ///< What the last reply says besides its envelope.
};

GALLERY_COMPONENT(ServerConsole);

} // namespace
} // namespace gallery
