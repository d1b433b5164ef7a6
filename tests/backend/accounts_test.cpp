/*
 * Checks accounts from the outside, by sending requests as a game client would and reading the
 * replies: signing in, nicknames, best scores, deletion and moving to another server. The
 * fixture's client plays the first device or player, and further WireClients on the same services
 * play the others. Refusals are told apart by their ecode, and most tests then load or sign in
 * again to see what the server really kept.
 */
#include "backend/account_platform.h"
#include "engine/store/files.h"
#include "tests/backend/server_test.h"

namespace {

using Accounts = ServerTest;

TEST_F(Accounts, ASecondDeviceEndsTheFirstAndStrangersAreNotLetIn)
{
    // Without a login of its own the second device gets nothing. Once it is in, the first can no
    // longer save, though a request such as game_info still succeeds, and the 0 gold shows that
    // the refused save left no trace.
    WireClient second(services);
    EXPECT_EQ(second.Load().ecode, "777");
    second.LogIn();

    EXPECT_EQ(client.Save({client.Money({.gold = 1})}).ecode, "409");
    EXPECT_EQ(client.Post("game_info").status, "SUCESS");
    EXPECT_EQ(second.Load().money->gold, 0);
}

TEST_F(Accounts, AMemberNeedsAnAccessTokenOfItsOwn)
{
    // Signs in with the provider directly through the services, and gives the member id and access
    // token that the game's login needs.
    const auto join = [&](std::string provider, std::string account) {
        const backend::Request request{
            "POST", "/account/login", "", {}, EncodeForm({{"provider", provider}, {"account", account}})};
        return FromJson<backend::Membership>(services.Handle(request).response->body, "the reply");
    };
    const auto ann = join("google", "ann's secret");
    const auto bob = join("google", "bob's secret");

    // The token has to fit both the member and the provider, so another member's token and another
    // provider's name are each refused.
    EXPECT_EQ(client.LogIn(ann.memberId, "google", bob.accessToken).ecode, "777");
    EXPECT_EQ(client.LogIn(ann.memberId, "apple", ann.accessToken).ecode, "777");
    EXPECT_EQ(client.LogIn(ann.memberId, "admin", ann.accessToken).ecode, "777");
    const std::string index = client.LogIn(ann.memberId, "google", ann.accessToken).userIdx;
    // Stops here if the index is empty, since two failed logins would otherwise pass as the same
    // account below.
    ASSERT_NE(index, "");
    EXPECT_EQ(client.Post("user_leave_proc", {{"userid", ann.memberId}, {"accesstoken", "-1"}}).ecode, "777");
    // A member id that is used as a guest's name leads to a different account.
    EXPECT_NE(client.LogIn(ann.memberId, "guest").userIdx, index);

    // By then the old token is refused, but joining again with the same provider account leads
    // back to the same player.
    SetTime("2026-03-01 00:00:00");
    EXPECT_EQ(client.LogIn(ann.memberId, "google", ann.accessToken).ecode, "777");
    const auto again = join("google", "ann's secret");
    EXPECT_EQ(client.LogIn(again.memberId, "google", again.accessToken).userIdx, index);

    for (const auto& file : std::filesystem::directory_iterator(serverFolder.path)) {
        // Only the owner may read and write the files, and neither the tokens nor the guest's id
        // may appear in them as plain text.
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file;
        for (const std::string& secret : {client.token, again.accessToken, std::string("guest-1")})
            EXPECT_EQ(ReadFile(file)->find(secret), std::string::npos) << file;
    }
}

TEST_F(Accounts, NicknamesAreWellFormedAndUnique)
{
    WireClient other(services);
    other.LogIn("guest-2");
    Update("nick_update", {"nickname", "Taken"}, &other);

    // Among these are a single letter, 13 syllables where 12 are accepted below, a byte that is
    // not UTF-8, and a taken name in different case.
    for (const char* nick :
         {"a", "가나다라마바사아자차카타파", "a b", "<b>x", "ㄱㄴ", "😀😀", "ab\xff", "tAKEN", "ace", "x');--"})
        EXPECT_EQ(Update("nick_update", {"nickname", nick}).ecode, "504") << nick;
    // The second "Mine" shows that a player may take his own name again.
    for (const char* nick : {"ㅣㅣ", "가나다라마바사아자차카타", "ゆきー々龥9", "Mine", "Mine"})
        EXPECT_EQ(Update("nick_update", {"nickname", nick}).status, "SUCESS") << nick;
    EXPECT_EQ(client.LogIn().nick, "Mine");
    // The first player has moved on to another name, so this one is free again.
    EXPECT_EQ(Update("nick_update", {"nickname", "ㅣㅣ"}, &other).status, "SUCESS");
}

TEST_F(Accounts, FactsAreKeptAndBestScoresOnlyRise)
{
    // The stage may go back from 9 to 4, but the best stage stays 9 when a 5 is sent.
    for (const auto& [stage, best] : {std::pair("9", "9"), {"4", "5"}})
        client.Post("user_proc", {{"type", "stage_update"}, {"stage", stage}, client.Secret("maxstage", best)});
    // A lower or empty score is answered with success, and yet 1e26 is what remains.
    for (const char* score : {"100000000000000000000000000", "7", ""})
        EXPECT_EQ(Update("maxraid_update", client.Secret("maxraid", score)).status, "SUCESS");
    Update("defense_update", client.Secret("maxdefense", "80"));
    EXPECT_EQ(Update("defense_update", client.Secret("maxdefense", "20")).max, "80");
    // This is 2 to the power of 31, one more than a signed 32-bit number can hold.
    EXPECT_EQ(Update("defense_update", client.Secret("maxdefense", "2147483648")).ecode, "777");
    Update("jobpage_update", {"jobpage", "2"});
    Update("pet_open_update", {"pet_open", "Y"});
    Update("startgame_update", {"startgame", "Y"});

    const Login login = client.LogIn();
    EXPECT_EQ(std::tie(login.startGame, login.geoIp), std::tuple("Y", "KR"));
    const Account user = client.Load().user.value();
    EXPECT_EQ(std::tie(user.stage, user.maxStage, user.maxRaid, user.maxDefense, user.defenseDate, user.jobPage,
                       user.petOpen),
              std::tuple(4, 9, 1e26, "80", "2026-01-05 12:00:00", "2", "Y"));
}

TEST_F(Accounts, OnlyItsOwnerDeletesAnAccountAndNothingOfItStays)
{
    WireClient other(services);
    other.LogIn("guest-2");
    Update("nick_update", {"nickname", "Gone"});
    Update("maxraid_update", client.Secret("maxraid", "999"));
    // Saves one weapon, so that the empty list at the end proves a deletion.
    client.Save({client.List<Weapon>("weapon", {{}})});
    const Form leave{{"userid", "guest-1"}, {"accesstoken", "-1"}};

    // The same form is refused from another player's session and accepted from the owner's.
    EXPECT_EQ(other.Post("user_leave_proc", leave).ecode, "777");
    EXPECT_EQ(client.Post("user_leave_proc", leave).status, "SUCESS");

    EXPECT_EQ(client.Load().ecode, "777");
    EXPECT_EQ(other.Load().dayRaid.size(), 3u);
    // The nickname can be taken at once, and the same guest then starts anew without a name or a
    // weapon.
    EXPECT_EQ(Update("nick_update", {"nickname", "Gone"}, &other).status, "SUCESS");
    EXPECT_EQ(client.LogIn().nick, "");
    EXPECT_THAT(client.Load().weapon, testing::IsEmpty());
}

TEST_F(Accounts, APlayerTravelsToAnotherServerAsAFile)
{
    Update("nick_update", {"nickname", "여행자"});
    client.Post("coupon_proc", {client.Secret("code", "HELLO")});
    // A huge number and a fraction that binary cannot hold exactly show whether the file keeps
    // values unchanged.
    client.Save({client.Money({.gold = 1e25, .key = 4}),
                 client.List<ConfigData>("default_config", {{.key = "k", .value1 = 0.1f}})});
    const std::string file = services.ExportPlayer();
    EXPECT_THAT(file, testing::HasSubstr(R"("nick": "여행자")"));

    TestServices elsewhere(SmallServer());
    elsewhere.services.ImportPlayer(file, "file");
    WireClient arrived(elsewhere.services);
    arrived.LogIn("another device");
    EXPECT_EQ(ToJson(arrived.Load()), ToJson(client.Load()));
    // The import went to the first device that signed in, so the next one starts as a new player.
    EXPECT_EQ(arrived.LogIn("a third device").nick, "");

    // Each text is wrong at a different depth, from the outermost value down to a field of one
    // item, and the message has to begin with the name given for the file.
    for (const char* broken : {"[]", R"({"mony": {}})", R"({"lists": {"wepon": []}})", R"({"lists": {"hat": 1}})",
                               R"({"lists": {"hat": [{"use": 5}]}})"})
        EXPECT_THAT([&] { services.ImportPlayer(broken, "file"); },
                    testing::ThrowsMessage<DataError>(testing::StartsWith("file")))
            << broken;
    EXPECT_THROW(services.ExportPlayer("nobody"), DataError);
}

} // namespace
