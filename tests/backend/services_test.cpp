/*
 * Checks what the server offers beside the player's own records: packs, web pages, configuration,
 * push messages, notices and chat channels, as well as the faults that tests can inject. Most
 * tests send a plain GET or a client's post and look at the status or the text of the reply. The
 * last test is of another kind: it reads the files that ship with the server strictly, compares
 * them with the client's tables, and buys each product once from a server that runs on them.
 */
#include "backend/api/envelope.h"
#include "backend/api/server_data.h"
#include "engine/asset/manifest.h"
#include "engine/store/files.h"
#include "game/data/reward_grant.h"
#include "game/shop/shop_rules.h"
#include "tests/backend/server_test.h"
#include "tests/support/real_tables.h"

namespace {

using testing::AnyOf;
using testing::HasSubstr;

struct Hosting : ServerTest {
    // The value is there only if a reply came; after a fault that swallows it, this throws.
    backend::Response Get(std::string target) { return services.Handle({"GET", target}).response.value(); }
};

TEST_F(Hosting, OnlyTheListedPacksAreServed)
{
    // A pack's reply names a file instead of carrying a body, so the size in the manifest is
    // compared with the file itself.
    for (const PackInfo& pack : Manifest::Read(Get("/packs/manifest.json").body, "manifest").packs)
        EXPECT_EQ(std::ssize(ReadFile(Get("/packs/" + pack.label + ".tar").file).value()), pack.size);
    // The server's own pack lies beside the others but is not in the manifest. The second path
    // would end at a pack that is listed, and must still fail, because names are to be matched as
    // they stand and not resolved.
    for (const char* path : {"/packs/server.tar", "/packs/../packs/ui.tar", "/packs//etc/passwd", "/packs/",
                             "/notices/Gifts.json", "/game/api/login.php"})
        EXPECT_EQ(Get(path).status, 404) << path;
}

TEST_F(Hosting, TheCommunitysPageListsTheOddsThatTheHelpPromises)
{
    const std::string page = Get("/community/English").body;
    // Compares whole table rows, so a number in the wrong column fails as well as a wrong number.
    EXPECT_THAT(page, HasSubstr("<td>Link Stones x100</td>\n<td>20%</td>\n<td>26%</td>"));
    EXPECT_THAT(page, HasSubstr("<td>Stage 1</td>\n<td>500</td>\n<td>5</td>\n<td>40</td>"));
    EXPECT_THAT(Get("/community/Japanese").body, HasSubstr("リンクストーン"));
}

TEST(CommunityPage, ShowsATextAsItStands)
{
    // The replaced text holds both an ampersand and angle brackets, which the page must show as
    // characters and not take as markup.
    TestServices server({.replacedFiles = {{"LocalizedDataFile.json", R"({"LocalizedList": [
        {"key": "연합 레이드", "en": "<script>Raid & Co"}]})"}}});
    EXPECT_THAT(server.services.Handle({"GET", "/community/English"}).response->body,
                HasSubstr("<h1>&lt;script&gt;Raid &amp; Co</h1>"));
}

TEST_F(Hosting, TheSwitchesShowInTheConfigurationAndInEveryReply)
{
    services.Change([](backend::Switches& switches) {
        // Assigns the whole set, so switches that aren't named fall back to their defaults. The
        // locks have to be set after this, or they would be wiped.
        switches = {.versions = {"1.0.4", "1.1.0"}, .maintenance = true, .localization = R"({"version": "9.9.9"})"};
        switches.locks.emplace().menu.emplace()[MenuLock::RANK] = "Y";
    });

    EXPECT_THAT(Get("/app-config.json").body,
                testing::ContainsRegex(R"("1.1.0":\{"dq":false,.*"inspect":true,.*"localized":"9.9.9")"));
    EXPECT_THAT(Get("/localized/LocalizedDataFile.json").body, HasSubstr("9.9.9"));
    // During maintenance this request still succeeds, while loading the player is refused. The
    // refusal has to carry the versions and the locks as well.
    EXPECT_EQ(client.Post("game_info").status, "SUCESS");
    const BaseData refused = client.Load();
    EXPECT_EQ(std::tie(refused.ecode, refused.version, refused.hotTime), std::tuple("503", "1.0.4|1.1.0", "N"));
    EXPECT_TRUE(refused.rock->menu->IsLocked(MenuLock::RANK));
}

TEST_F(Hosting, AStrangerCanPushOnlyToThoseWhoListenForTests)
{
    std::vector<std::string> heard;
    const auto listen = [&](std::string query) {
        // Both listeners write to the same list, so the single message at the end shows that the
        // tester heard it and the player did not.
        return services.OpenSocket({"GET", std::string(PushSocketPath) + query},
                                   {.send = [&heard](std::string message) { heard.push_back(std::move(message)); }});
    };
    const auto push = [&](std::string form) {
        return services.Handle({"POST", std::string(PushTestPath), "", {}, form}).response->status;
    };
    // Without a topic no socket is opened.
    EXPECT_EQ(listen(""), nullptr);
    const auto player = listen("?topic=all"), tester = listen("?topic=QA");
    EXPECT_EQ(push("topic=all&title=a&body=b"), 400);
    EXPECT_EQ(push("topic=QA&title=a"), 400);
    EXPECT_EQ(push("topic=QA&title=a&body=b"), 200);
    EXPECT_THAT(heard, testing::ElementsAre(R"({"from":"QA","notification":{"title":"a","body":"b"}})"));
}

TEST_F(OnlineTest, PushTestsCannotKeepTheServicesBusy)
{
    const auto status = [&](size_t bodyBytes) {
        // The fixed part of the form takes 22 bytes, so the forms below are 5022, 4022 and 23
        // bytes long.
        const std::string form = "topic=QA&title=a&body=" + std::string(bodyBytes, 'b');
        return services.Handle({"POST", std::string(PushTestPath), "", {}, form}).response->status;
    };
    // The form that is too large is turned away without using up the allowance, since the next one
    // still passes. After that one, even a tiny form has to wait for a second.
    EXPECT_EQ(status(5000), 413);
    EXPECT_EQ(status(4000), 200);
    EXPECT_EQ(status(1), 429);
    RunSeconds(1);
    EXPECT_EQ(status(1), 200);
}

TEST_F(Hosting, RaidsRestAroundMidnight)
{
    // The pause takes in its first second, 23:50:00, and leaves out its last, 00:10:00.
    for (const auto& [time, lock] : {std::pair("2026-01-05T23:49:59", "N"),
                                     {"2026-01-05T23:50:00", "Y"},
                                     {"2026-01-06T00:09:59", "Y"},
                                     {"2026-01-06T00:10:00", "N"}}) {
        SetTime(time);
        EXPECT_EQ(client.Post("time_info").raidLock, lock) << time;
    }
}

TEST_F(Hosting, AFaultStrikesItsPathAsOftenAsItIsToldAndChangesNothing)
{
    // Faults on the same path strike in the order in which they were injected: two refusals, then
    // one request without a reply. The fourth purchase goes through, so 1000 diamonds become 900
    // and not less. Reading the money in between uses up no fault, as its path is another.
    services.Inject({.kind = Fault::Refuse, .path = "pay_proc", .times = 2, .code = "234"});
    services.Inject({Fault::Fail, "pay_proc"});

    EXPECT_EQ(Buy("keys").blockDate, "2026-01-12");
    EXPECT_EQ(Money().diamond, 1000);
    EXPECT_EQ(Buy("keys").ecode, "234");
    EXPECT_FALSE(services.Handle(client.Make("pay_proc", Purchase("keys"))).response);
    Buy("keys");
    EXPECT_EQ(Money().diamond, 900);
}

TEST_F(Hosting, NoticesLeadToPicturesAndChannelsHaveTheNamesThatTheClientSeeks)
{
    const std::string origin = backend::DirectAddress;
    const auto notices = client.Post<EventData>("notice_list").data;
    // Stops here if there are none, since the loop below would pass without checking anything.
    ASSERT_FALSE(notices.empty());
    for (const DBData::Event& notice : notices) {
        // The links are absolute, while Get takes a path, so the server's address is cut off
        // first.
        EXPECT_TRUE(Get(notice.image.substr(origin.size())).body.starts_with("\x89PNG"));
        EXPECT_THAT(Get(notice.link.substr(origin.size())).body, HasSubstr(notice.title));
    }

    const auto channels = client.Post<ChatListInfo>("chatting_list").channel.list;
    for (const char* name : {"World", "Notice", "Town_1", "Town_19"})
        EXPECT_EQ(std::ranges::count(channels, name, &Channel::name), 1) << name;
    const auto idOf = [&](const char* room) {
        return client.Post<ChatIDInfo>("chatting_proc", {{"channel", room}}).channelId;
    };
    // The id depends on the room's name: asking again gives the same one, and another room gets
    // another.
    EXPECT_EQ(idOf("a"), idOf("a"));
    EXPECT_NE(idOf("a"), idOf("b"));
}

TEST(Notices, DoWithoutAPicture)
{
    TestServices server(
        {.replacedFiles = {{"Notices.json", R"({"notices": [{"title": "Tonight", "text": "At nine."}]})"}}});
    WireClient client(server.services);
    client.LogIn();
    const DBData::Event notice = client.Post<EventData>("notice_list").data.at(0);
    EXPECT_EQ(notice.image, "");
    const std::string page = notice.link.substr(std::string_view(backend::DirectAddress).size());
    EXPECT_THAT(server.services.Handle({"GET", page}).response->body, HasSubstr("At nine."));
}

/// The server leaves out the rows that it cannot read. Here each is a fault.
template <class File>
File ReadServerFile()
{
    // The file's type names its entry in the pack, and that name also goes to the strict reader.
    const Pack pack(PacksBesideProgram() / "server.tar");
    File file;
    ReadJsonStrictly(pack.files.at(File::File), Value::Of(file), File::File);
    return file;
}

TEST(ServerFiles, AgreeWithTheClientsTables)
{
    const auto expectCreditable = [](const backend::GoodsList& goods) {
        // Real money can't be given as a reward, and the other goods must be ones that the
        // client's tables know how to receive.
        for (const GoodsItem& line : goods)
            EXPECT_TRUE(line.type != "money" && GameUtil::CanReceive(RealTables(), line)) << ToJson(line);
    };
    const auto gifts = ReadServerFile<backend::GiftsFile>();
    for (const backend::Letter& letter : gifts.welcome)
        expectCreditable(letter.item);
    for (const auto& [code, letter] : gifts.coupons)
        expectCreditable(letter.item);
    // Compares the tiers one by one, so their number and order must agree with the client's table
    // too.
    EXPECT_TRUE(std::ranges::equal(ReadServerFile<backend::RankingsFile>().tiers, RealTables().raidInfo2Data.Rows(), {},
                                   &DayTier::code, &TableData::RaidInfo2::tier));
    // Reading it is the whole check: a row that can't be read is a failure.
    ReadServerFile<backend::NoticesFile>();

    TestServices server;
    WireClient client(server.services);
    client.LogIn();
    // Gathers what the four tabs show, to find products whose category leads to none of them.
    std::set<std::string> shown;
    for (const char* list : {"shop_list_ios_v2", "shop_list_ios_v3", "shop_list_ios_event", "shop_list_ios_honor"})
        for (const Store& product : client.Post<StoreInfo>(list).data)
            shown.insert(product.idx);
    const auto shop = ReadServerFile<backend::ShopFile>();
    for (const backend::Product& product : shop.products) {
        EXPECT_TRUE(shown.contains(product.idx)) << product.idx << " is in no tab: " << product.cat;
        EXPECT_THAT(product.unType, AnyOf("", "day", "week", "month", "un")) << product.idx;
        // A limit needs both a period and a count that reads as a number; with only one of them
        // the product counts as unlimited.
        const bool isLimited = !product.unType.empty() && ParseNumber<int>(product.unCnt);
        const bool sellsKeys = std::ranges::count(product.item, "dun_key", &GoodsItem::type) > 0;
        EXPECT_TRUE(isLimited || !sellsKeys) << product.idx << " sells keys, which bring more than they cost, for ever";
        expectCreditable(product.item);
        const PayType* const payType = PayTypeOf(product);
        // Has to stop the test, because the pay type is used through its pointer further down.
        ASSERT_TRUE(payType) << product.payType;
        // A product must bring something: goods if it has no grant or goes by mail, or at least
        // one day if it is a buff.
        const bool sellsGoods = product.grant.empty() || product.grant == "post";
        const bool isSpentBuff = backend::IsBuff(product.grant) && product.days <= 0;
        EXPECT_FALSE(sellsGoods ? product.item.empty() : isSpentBuff) << product.idx << " is empty";
        EXPECT_EQ(std::ranges::count(shop.products, product.idx, &Store::idx), 1) << product.idx;
        DBData::Goods purse;
        // Fills a new purse with a million of the product's own currency, so neither earlier
        // purchases nor a lack of money can be why this one fails.
        payType->Spent().Add(purse, 1e6);
        client.Save({client.Money(purse)});
        EXPECT_EQ(client.Post("pay_proc", Purchase(product.idx)).status, "SUCESS") << product.idx;
    }
}

} // namespace
