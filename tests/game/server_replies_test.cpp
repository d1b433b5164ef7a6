/*
 * Plays the game against a test server that refuses, delays, loses or distorts its replies, and
 * checks what the player is told, how often a request is repeated and whether the game ends.
 * Faults are injected into the service by path, while Tamper changes a reply on its way to the
 * client. Both may last beyond one request, so tests clear them or put the network back before
 * going on. Once a game has ended, AfterRestart is called before the next case, and the recorded
 * requests are cleared where a count should start afresh.
 */
#include "engine/app/input.h"
#include "engine/store/files.h"
#include "engine/widget/inspect.h"
#include "game/ui/ui_type.h"
#include "tests/game/hostile_server.h"
#include "tests/support/real_tables.h"

using namespace game;
using backend::Fault;
using testing::ElementsAre;

namespace {

/// A restart saves first.
constexpr double SecondsToSave = 0.1;

// Adds a tap and a wait for the end of the game to the playing fixture.
struct ServerReplies : PlayingTest {
    void Tap(std::string_view button)
    {
        // Gives a popup time to appear and settle before its button is looked up.
        RunSeconds(0.5);
        const Vec2 point = PressPoint(FindOnScreen(button));
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
            Service<Input>().Push(PointerEvent{kind, point});
            // A step after each event, so that press and release arrive in different frames.
            world->Step();
        }
    }

    // Tells how the game ended after this time, or nothing if it is still running. The extra tenth
    // of a second leaves room for the save, so EndAfter(0) asks whether the game ends at once.
    std::optional<Ending> EndAfter(double seconds)
    {
        world->Step(ToTicks(seconds));
        RunSeconds(SecondsToSave);
        return world->HowItEnded();
    }
};

} // namespace

TEST_F(ServerReplies, EachErrorCodeHasItsWordsAndItsEnd)
{
    // A row without an ending expects the game to go on. Depending on the code, the server's
    // message is shown, replaced by fixed words, or used unless it is empty: 999 with "mine" just
    // shows it, while 999 without a message tells of the connection and restarts.
    const struct {
        std::string code, message, shown;
        std::optional<Ending> ending;
    } cases[] = {
        {"204", "mine", "반환 데이터가 없습니다."},
        {"504", "Too <b>{0}", "Too <b>{0}"},
        {"700", "mine", "상점이 새롭게 갱신되었습니다."},
        {"999", "mine", "mine"},
        {"999", "", "인터넷 연결 상태가 좋지 않습니다.", Ending::Restart},
        {"234", "mine", "2026년 01월 12일까지 정지", Ending::Quit},
        {"423", "mine", "정지된 계정입니다.", Ending::Quit},
        {"404", "mine", "mine", Ending::Restart},
        {"503", "mine", "mine", Ending::Restart},
        {"503", "", "서버점검 중입니다.", Ending::Restart},
        {"777", "", "게임이 재시작이 필요합니다.", Ending::Restart},
        {"800", "mine", "System/Sys_ErrorNotFound", Ending::Restart},
    };
    for (const auto& [code, message, shown, ending] : cases) {
        SCOPED_TRACE(code + " " + message);
        services.Inject(
            {.kind = Fault::Refuse, .path = "post_list", .times = Fault::Always, .code = code, .message = message});
        EXPECT_TRUE(Ask(Api().LoadPost()).FailedWith(code));
        RunSeconds(0.5);
        EXPECT_TRUE(IsTextShown(shown)) << VisibleTree();
        // With the half second above, about 19.6 seconds have passed here and the game must still
        // run. A little over a second later it must have ended, so the message stays up for
        // roughly 20 seconds.
        EXPECT_FALSE(EndAfter(19));
        EXPECT_EQ(EndAfter(1), ending);
        // The fault has no limit and would strike the restart and the next case too.
        services.ClearFaults();
        if (ending)
            AfterRestart();
        // Where the game goes on, the popup is still open and would be taken for the next one.
        UIManager::Instance()->CloseUI(UIType::PopupSystem);
    }
}

TEST_F(ServerReplies, WhatTheGameCanDoWithoutIsMissedInSilenceUnlessTheServerIsShut)
{
    const std::pair<const char*, std::function<void()>> reads[] = {
        {"notice_list", [this] { EXPECT_FALSE(Ask(Api().LoadEvent())); }},
        {"chatting_list", [this] { EXPECT_FALSE(Ask(Api().LoadChatList())); }},
        {"rank.php", [this] { EXPECT_FALSE(Ask(Api().LoadRank())); }},
        {"rank.php", [this] { EXPECT_FALSE(Ask(Api().LoadMyRank())); }},
        {"rank_tier", [this] { EXPECT_FALSE(Ask(Api().LoadTier())); }},
    };
    // Without a code the request fails with no reply at all, otherwise it is refused with that
    // code. The player counts as told if the game ends within 20 seconds or a popup is open after
    // them.
    const auto isToldOf = [this](const char* path, const std::function<void()>& read, std::optional<std::string> code) {
        services.Inject({.kind = code ? Fault::Refuse : Fault::Fail,
                         .path = path,
                         .times = Fault::Always,
                         .code = code.value_or(""),
                         .message = "mine"});
        read();
        services.ClearFaults();
        return EndAfter(20).has_value() || UIManager::Instance()->IsOpenUI(UIType::PopupSystem);
    };
    for (const auto& [path, read] : reads) {
        SCOPED_TRACE(path);
        for (const auto& code : {std::optional<std::string>(), {"404"}, {"204"}, {"504"}, {"999"}})
            EXPECT_FALSE(isToldOf(path, read, code)) << code.value_or("no reply");
        // Three refusals are as many as a request survives. If the failures of the silent reads
        // above were added to them, this save would fail.
        services.Inject({.kind = Fault::Refuse, .path = "item_proc", .times = 3, .code = "404"});
        EXPECT_TRUE(Ask(Api().SaveItemProc({.money = true}))) << "their failures count for no other request";
    }
    // These codes concern the whole game and not one list, so even a read that otherwise fails
    // silently has to report them.
    for (const char* code : {"409", "423", "234", "503", "777", "800"}) {
        EXPECT_TRUE(isToldOf(reads[0].first, reads[0].second, code)) << code;
        AfterRestart();
    }
}

TEST_F(ServerReplies, TheServersWordsAreTranslatedAndOkEndsTheGameAtOnce)
{
    // Translates just the server's own sentence and returns other keys unchanged, so "Closed"
    // proves that the server's words went through the translator.
    Service<Translator>().Use(
        [](std::string_view key) { return std::string(key == "서버 점검 중입니다." ? "Closed" : key); });
    // The server itself now answers 503 with its own words; no fault is injected.
    services.Change([](auto& switches) { switches.maintenance = true; });
    EXPECT_TRUE(Ask(Api().LoadPost()).FailedWith("503"));
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("Closed"));
    Tap("Ok");
    // Ok cuts the countdown short, so no time is allowed beyond that for saving.
    EXPECT_EQ(EndAfter(0), Ending::Restart);
}

TEST_F(ServerReplies, ThreeMishapsInARowAreRiddenOutWithTheSameRequest)
{
    // Six ways for a request to go wrong, each for a given number of times. The delay of 21
    // seconds is longer than the client waits, so it counts as a failure too.
    const std::pair<const char*, std::function<void(int times)>> mishaps[] = {
        {"no connection", [&](int times) { services.Inject({Fault::Fail, "coupon", times}); }},
        {"lost reply", [&](int times) { services.Inject({Fault::LoseReply, "coupon", times}); }},
        {"time-out", [&](int times) { services.Inject({Fault::Delay, "coupon", times, 21}); }},
        {"try again", [&](int times) { services.Inject({Fault::Refuse, "coupon", times, 0, "404"}); }},
        {"empty reply", [&](int times) { Tamper(*world, "coupon", Replaced(""), times); }},
        {"error page", [&](int times) { Tamper(*world, "coupon", Replaced("<html>", 502), times); }},
    };
    for (const auto& [name, strike] : mishaps) {
        SCOPED_TRACE(name);
        // A new player for each mishap, since the same two coupon codes are used in every round.
        userId = name;
        AfterRestart();
        requests.clear();
        strike(3);
        EXPECT_TRUE(Ask(Api().GetCoupon("GATEWARD")));
        // Three failures and one success make four requests. The first and the last must have the
        // same body, so that a repeat is the same request and not a new one.
        ASSERT_EQ(CountRequests("coupon"), 4);
        EXPECT_EQ(requests.front().body, requests.back().body);

        // One mishap more uses up all four attempts. The count rises from 4 to 8, the request
        // fails, and the game restarts after its message.
        strike(4);
        EXPECT_FALSE(Ask(Api().GetCoupon("NIGHTSHIFT")));
        EXPECT_EQ(CountRequests("coupon"), 8);
        EXPECT_FALSE(UIManager::Instance()->IsActiveIndicator());
        EXPECT_EQ(EndAfter(20), Ending::Restart);
    }
}

TEST_F(ServerReplies, TheShopIsAskedPastAGatewaysPagesButNotForEver)
{
    // Six pages are more than the three failures other requests survive, yet the shop still loads.
    Tamper(*world, "shop_list", Replaced("<html>busy</html>"), 6);
    EXPECT_TRUE(Ask(Api().LoadStore()));
    // The pattern allows a single question mark and a single parameter, so repeated attempts must
    // not pile them up.
    EXPECT_THAT(requests.back().target, testing::MatchesRegex(R"([^?]*\?errortime=[0-9]+)"));

    // A proper reply whose link ends in ".html" must not be taken for an error page. One request
    // shows that it was accepted straight away.
    Tamper(*world, "shop_list", Patched(R"({"rock": {"link": "https://example.test/a.html"}})"), 1);
    requests.clear();
    EXPECT_TRUE(Ask(Api().LoadStore()));
    EXPECT_EQ(requests.size(), 1) << "a reply may speak of pages";

    // No number of times is given, so the pages keep coming and the attempts have to end with a
    // 404.
    Tamper(*world, "shop_list", Replaced("<html>"));
    EXPECT_TRUE(Ask(Api().LoadStore()).FailedWith("404"));
}

TEST_F(ServerReplies, WithoutTheServersFirstWordTheGameOffersToQuit)
{
    // The first request of the game is not repeated: each case counts one. Code 800 also has other
    // words and another end here than it has during play.
    const std::pair<Fault, std::string> cases[] = {
        {{.kind = Fault::Fail, .path = "game_info"}, "인터넷 연결 상태가 좋지 않습니다."},
        {{.kind = Fault::Refuse, .path = "game_info", .code = "800", .message = ""}, "앱스토어로 이동합니다."},
    };
    for (const auto& [fault, shown] : cases) {
        services.Inject(fault);
        requests.clear();
        EXPECT_FALSE(Ask(Api().LoadSystem()));
        EXPECT_EQ(requests.size(), 1);
        // There is no countdown in this case. After 30 seconds the popup still waits, and the game
        // quits when Ok is tapped.
        EXPECT_FALSE(EndAfter(30));
        EXPECT_TRUE(IsTextShown(shown)) << VisibleTree();
        Tap("Ok");
        EXPECT_EQ(world->HowItEnded(), Ending::Quit);
        AfterRestart();
    }
}

TEST_F(ServerReplies, TheIndicatorShowsOnlyWhenAReplyIsLateOrItIsAskedFor)
{
    // An empty path matches every request, so each reply comes after two seconds.
    services.Inject({Fault::Delay, "", Fault::Always, 2});
    // Measures the time from the start of a request until the indicator appears. The 2.1 seconds
    // after that outlast the delay, so the reply has come and the indicator must be gone.
    const auto secondsUntilShown = [&](auto operation) {
        InBackground(std::move(operation));
        const double start = Time().RealSeconds();
        StepUntil(*world, [] { return UIManager::Instance()->IsActiveIndicator(); });
        const double seconds = Time().RealSeconds() - start;
        RunSeconds(2.1);
        EXPECT_FALSE(UIManager::Instance()->IsActiveIndicator());
        return seconds;
    };
    // The usual wait is one second, the shop's is half of that, and a request that asks for the
    // indicator shows it immediately.
    EXPECT_NEAR(secondsUntilShown(Api().LoadPost()), 1, 0.05);
    EXPECT_NEAR(secondsUntilShown(Api().LoadStore()), 0.5, 0.05);
    EXPECT_NEAR(secondsUntilShown(Api().SaveItemProc({.money = true}, {.isShowingIndicator = true})), 0, 0.05);

    InBackground(Api().LoadPost());
    // Closing it before it is due also cancels it. After 1.5 seconds it would have been visible,
    // as the reply takes two.
    UIManager::Instance()->CloseIndicator();
    RunSeconds(1.5);
    EXPECT_FALSE(UIManager::Instance()->IsActiveIndicator());
}

TEST_F(ServerReplies, OnlyAListedVersionPlaysAndAnOldOneIsShownToTheStore)
{
    // The version played is 1.0.4. Entries are split at the bar, spaces around them are ignored,
    // and each is compared as a whole: neither 1.0.40 nor 1.0 will do. The quit title may name a
    // version too, and a missing list admits nobody.
    const std::pair<const char*, bool> cases[] = {
        {R"({"version": "1.0.3| 1.0.4 |1.1"})", true},
        {R"({"version": "2", "quit_title": "1.0.4"})", true},
        {R"({"version": null})", false},
        {R"({"version": "1.0.40|1.0", "update_msg": "Too old"})", false},
    };
    for (const auto& [patch, mayPlay] : cases) {
        Tamper(*world, "time_info", Patched(patch), 1);
        EXPECT_EQ(bool(Ask(Api().LoadTime())), mayPlay) << patch;
    }
    std::vector<std::string> opened;
    // Catches the page the game would open, so that no browser starts.
    world->platform.openWebPage = [&](const std::string& page) { opened.push_back(page); };
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("Too old"));
    Tap("Ok");
    // Ok leads to the page first and then quits, without a countdown.
    EXPECT_THAT(opened, ElementsAre("http://services.test/notices/"));
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
}

// Three replies in a row, each compared with what the previous one left behind.
TEST_F(ServerReplies, BuffsAndLocksFollowTheLatestReply)
{
    Tamper(*world, "post_list", Patched(R"({"goldbuff": "Y", "hottime": "Y", "rock": {"menu": {"mail": "Y"}}})"), 1);
    Ask(Api().LoadPost());
    EXPECT_EQ(Player().goldBuff + Player().hotTime, "YY");
    EXPECT_TRUE(Player().IsMenuLock(MenuLock::POST_REWARD));

    // A null buff keeps its last value, while hotTime, which this patch leaves alone, follows the
    // reply back to N. For locks it is different: without any, the menu opens again.
    Tamper(*world, "post_list", Patched(R"({"goldbuff": null, "rock": null})"), 1);
    Ask(Api().LoadPost());
    EXPECT_EQ(Player().goldBuff + Player().hotTime, "YN") << "silence is not a no";
    EXPECT_FALSE(Player().IsMenuLock(MenuLock::POST_REWARD));

    // Values of the wrong type count against the player: the buff goes off and the raid is locked.
    Tamper(*world, "post_list", Patched(R"({"goldbuff": true, "goldbuff_date": 7, "raidlock": 0, "yoil": "Monday"})"),
           1);
    EXPECT_TRUE(Ask(Api().LoadPost()));
    EXPECT_EQ(Player().goldBuff + Player().raidLock, "NY") << "what cannot be read gives nothing";
}

TEST_F(ServerReplies, APassOrEventThatOpensDuringPlayComesWithItsRecords)
{
    // Replaces the server's locks with just these three, so nothing remains from an earlier
    // setting.
    const auto setLocks = [this](const char* flag) {
        services.Change([flag](backend::Switches& switches) {
            auto& menu = switches.locks.emplace().menu.emplace();
            for (const MenuLock lock :
                 {MenuLock::EVENT2_RESET_LOCK, MenuLock::SEASON_PASS_LOCK, MenuLock::EVENT_SEASON_PASS_LOCK})
                menu[lock] = flag;
        });
    };
    // The reply to LoadPost tells the game that the locks are gone. The second after it leaves
    // time for the requests that fetch the records.
    const auto open = [&] {
        setLocks("N");
        Ask(Api().LoadPost());
        RunSeconds(1);
    };
    // The player first logs in with the features locked, so no records exist yet.
    setLocks("Y");
    userId = "newcomer";
    AfterRestart();
    EXPECT_TRUE(Player().eventQuestTodayList.empty() && Player().seasonPassStates.empty());
    // Refuses the requests that opening leads to. The game must neither repeat them without end
    // nor show a message.
    services.Inject({Fault::Refuse, "user_info", Fault::Always});
    services.Inject({Fault::Refuse, "rank", Fault::Always});
    services.SetTime(services.Now() + std::chrono::weeks(1));
    requests.clear();
    open();
    EXPECT_LE(requests.size(), 7) << "refusals led to further requests";
    EXPECT_FALSE(IsTextShown("refused"));
    services.ClearFaults();
    // The refused attempt must not be remembered as done: opening again creates a record on the
    // server for each quest in the table.
    open();
    EXPECT_EQ(OnServer().event2User.size(), RealTables().eventQuestData.Rows().size());
    EXPECT_FALSE(OnServer().seasonUser.empty() || OnServer().eventUser.empty());

    // Saves some progress, locks the features, restarts and opens them once more. The saved
    // records have to come back and not be replaced by fresh ones.
    Player().eventQuestTodayList[2].progress = 1;
    Player().eventPassStates[4].isFreeReceive = true;
    Ask(Saves().Send({{Upload::EventQuest, Upload::EventPass}}));
    setLocks("Y");
    AfterRestart();
    open();
    EXPECT_EQ(Player().eventQuestTodayList[2].progress, 1);
    EXPECT_TRUE(Player().eventPassStates[4].isFreeReceive);
}

TEST_F(ServerReplies, OnlyWebAddressesAreTakenAsLinks)
{
    // Kept are http and https addresses with a host. The backslash and n in the last case are
    // decoded by JSON, so that link contains a real line break.
    const std::pair<std::string, bool> cases[] = {
        {"https://example.test/a?b=c", true},
        {"file:///etc/passwd", false},
        {"javascript:alert(1)", false},
        {"ws://example.test", false},
        {"httpx://example.test", false},
        {"http://", false},
        {"/bin/sh", false},
        {"http://example.test/\\n--flag", false},
    };
    for (const auto& [link, isKept] : cases) {
        // Puts the link in each field that may hold one; the doubled braces are how the formatter
        // writes single ones.
        const std::string patch = fmt::format(
            R"({{"store_link": "{0}", "rock": {{"link": "{0}"}}, "data": [{{"image": "{0}", "link": "{0}"}}]}})", link);
        // An empty path matches both requests below, and two times is one for each of them.
        Tamper(*world, "", Patched(patch), 2);
        // Otherwise a link kept from an earlier case would still be there and pass for one that
        // was just taken.
        NetworkManager::Instance()->storePage.clear();
        const DBData::Event notice = Ask(Api().LoadEvent())->data.at(0);
        const std::string storeLink = Ask(Api().LoadSystem())->storeLink;
        EXPECT_THAT((std::array{notice.image, notice.link, storeLink, Player().rock->link,
                                NetworkManager::Instance()->storePage}),
                    testing::Each(isKept ? link : ""));
    }
}

// Unlike the optional parts in the next test, the player's money, weapons and account must be
// readable, or the whole reply is refused.
TEST_F(ServerReplies, ABrokenPlayerChangesNothingHereOrThere)
{
    Player().goods.gold = 50;
    Player().weaponList[1].count = 2;
    // Saves the values first, so the server and the game agree on 50 gold and 2 weapons before the
    // broken replies begin.
    ASSERT_TRUE(Ask(Api().SaveItemProc({{Upload::Weapon}, true})));
    // Some replies pair an unreadable part with zero gold. If the game applied what it could read
    // before noticing the rest, the gold would no longer be 50.
    const ReplyChange lies[] = {
        Patched(R"({"money": null, "weapon": null})"),
        Patched(R"({"user": null, "weapon": null})"),
        Patched(R"({"user": {"jobpage": "two"}, "money": {"gold": 0}})"),
        Patched(R"({"weapon": 7, "money": {"gold": 0}})"),
        Patched(R"({"status": "FAIL", "weapon": null, "money": null})"),
        Replaced(Compress("\xdd\xff\xff\xff\xff")),
        Replaced(Compress(std::string(100'000, '\x91'))),
    };
    // Tampering without a limit stays in place, so the network from before is put back after each
    // reply.
    const std::shared_ptr<Network> honest = world->platform.network;
    for (const ReplyChange& lie : lies) {
        Tamper(*world, "user_info", lie);
        EXPECT_FALSE(Ask(Api().LoadGoods(false))) << &lie - lies;
        world->platform.network = honest;
        EXPECT_EQ(Player().goods.gold, 50);
        EXPECT_EQ(Player().weaponList[1].count, 2);
    }
    // The one save is the deliberate one above, so no broken reply made the game send anything.
    EXPECT_EQ(CountRequests("_proc"), 1);
}

TEST_F(ServerReplies, WhatThePlayerCanDoWithoutMayBeBroken)
{
    DataManager& player = Player();
    const auto isShut = [&](MenuLock feature) { return player.IsMenuLock(feature); };
    // Each patch damages an optional part, and the load still has to succeed. Bad rows are dropped
    // one by one, as with the three ranking entries of which the third remains, while an
    // unreadable lock counts as shut. A level sent as a number is not read, so it stays 1.
    const struct {
        const char* patch;
        std::function<bool()> isAsExpected;
    } cases[] = {
        {R"({"dayraid": [{"nick": 5}, {"nick": "Ann", "rank": 1}, {"nick": "Bo"}]})",
         [&] { return player.dayRankingInfo.size() == 1 && player.dayRankingInfo[0].nick == "Bo"; }},
        {R"({"myrank": {"week": [{"rank": 1}]}})", [&] { return player.userInfoMyRank.week.empty(); }},
        {R"({"adrand": {"count": "none"}})", [&] { return player.adrand.count == DBData::Adrand::NoneLeft; }},
        {R"({"post_list": [{"idx": 5}, {"idx": "6"}, {"idx": "7", "item": [{"type": "dia", "count": 9}]}]})",
         [&] { return player.postList.size() == 1 && player.postList[0].idx == "6"; }},
        {R"({"rock": {"msg": 1, "menu": {"dun1": true, "dun2": "N"}}})",
         [&] { return isShut(MenuLock::DUNGEON1) && !isShut(MenuLock::DUNGEON2) && !isShut(MenuLock::RANK); }},
        {R"({"rock": {"menu": ["dun1"]}})", [&] { return isShut(MenuLock::RANK) && !isShut(MenuLock::DAMAGEMETER); }},
        {R"({"rock": "closed"})", [&] { return isShut(MenuLock::RANK); }},
        {R"({"yoil": "Monday", "post_cnt": "two", "stime": 7, "hottime": true})",
         [&] { return player.hotTime == "N"; }},
        {R"({"user": {"level": 5}})", [&] { return player.account.level == 1; }},
        {R"({"user": {"level": "high"}})", [&] { return player.account.level == 1; }},
    };
    for (const auto& [patch, isAsExpected] : cases) {
        // Starts from Y, so that the N expected for an unreadable value must come from the reply.
        player.hotTime = "Y";
        // A copy of the weapons and goods, which damage elsewhere in the reply must not touch.
        const std::string before = ToJson(player.weaponList.ToVector()) + ToJson(player.goods);
        Tamper(*world, "user_info", Patched(patch), 1);
        EXPECT_TRUE(Ask(Api().LoadGoods(false))) << patch;
        EXPECT_TRUE(isAsExpected()) << patch;
        EXPECT_EQ(ToJson(player.weaponList.ToVector()) + ToJson(player.goods), before) << patch;
    }
    // Even a flush finds nothing to send, so values filled in for unreadable ones were not marked
    // as changes.
    EXPECT_TRUE(Ask(Saves().Flush()));
    EXPECT_EQ(CountRequests("_proc"), 0) << "a default may not be saved over the player's own";
}

TEST_F(ServerReplies, AFailureWithoutACodeIsNoSuccessAndATokenCannotForgeHeaders)
{
    // The reply says FAIL but gives no code. It must still count as a failure, and the money stays
    // queued for the next save.
    Tamper(*world, "item_proc", Patched(R"({"status": "FAIL"})"), 1);
    EXPECT_FALSE(Ask(Api().SaveItemProc({.money = true})));
    EXPECT_TRUE(Saves().WaitingItems().money);

    Restart();
    // Decoded, the token holds a line break, which in a request header would begin a header of its
    // own. The login has to fail and leave no session.
    Tamper(*world, "login", Patched(R"({"token": "a\r\nHost: elsewhere"})"));
    EXPECT_FALSE(Ask(Api().Login(Auth::Guest, userId)));
    EXPECT_FALSE(Api().IsLogin());
}

// The fuzzer starts from these too, and what it finds belongs among them.
TEST(HostileReplies, AreAnsweredAndDoNoHarm)
{
    // One server takes all the replies in turn, so whatever a reply leaves behind is still there
    // for the next one.
    HostileServer server;
    // The path is relative, so the test has to run from the project's root. The order of the files
    // is not defined, and no reply may depend on another.
    for (const auto& file : std::filesystem::directory_iterator("tests/game/hostile")) {
        SCOPED_TRACE(file);
        EXPECT_TRUE(server.TryReply(ReadFile(file).value()));
    }
}
