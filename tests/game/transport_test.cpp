/*
 * Checks the layer that carries requests to the server: tags, merging, repeats, encoding, the
 * choice of server, and which parts of a reply reach the player's data. The tests send through
 * Api(), Saves() or the raw helpers, then look at the recorded requests, the tags of the replies,
 * or the state of the player. Several restart the game or change the server's switches in between
 * to see what lasts.
 */
#include "engine/record/json.h"
#include "game/core/prefs_util.h"
#include "game/data/presets.h"
#include "game/server/endpoints.h"
#include "game/server/service_settings.h"
#include "tests/support/device.h"
#include "tests/support/tampering.h"

using namespace game;
using backend::Fault;
using testing::ElementsAre;

namespace {

struct TransportTest : PlayingTest {
    /// The tags of the replies that come from here on.
    std::vector<std::string>& Tags()
    {
        // Registers a listener at each call, so a test calls this once and then clears the vector
        // to begin a new stretch.
        world->Get<Transport>().replied.Listen(Player(), [this](const Call& call, auto) { tags.push_back(call.tag); });
        return tags;
    }

    std::vector<std::string> tags;
};

} // namespace

TEST_F(TransportTest, ATagStaysWithItsRequestAndOfMergedSavesTheNewestCounts)
{
    Tags();
    // Two refusals and the final success make three replies, and each carries the tag of the one
    // request.
    services.Inject({Fault::Refuse, "post_list", 2, 0, "404"});
    EXPECT_TRUE(Ask(Api().LoadPost()));
    EXPECT_THAT(tags, ElementsAre("load_post", "load_post", "load_post"));

    tags.clear();
    // The three saves go out as one request. The last of them has no tag, so the newest tag that
    // was given, "newer", is kept, while the raid's request keeps its own.
    Saves().Add({.lists = {Upload::Skill}, .tag = "older"});
    Saves().Add({.money = true, .tag = "newer"});
    Saves().Add({.lists = {Upload::Book}});
    InBackground(Api().SavedRaid(5));
    EXPECT_TRUE(Ask(Saves().Flush()));
    EXPECT_THAT(tags, ElementsAre("newer", "saved_stage"));
}

TEST_F(TransportTest, AGetOnlyAsks)
{
    const std::string before = Player().sTime;
    // Moves the server's clock, so that a time taken over from the reply would differ from the one
    // the player holds.
    services.SetTime(services.Now() + std::chrono::hours(1));
    // The repeated key checks that the first value wins, and the ampersand in it that values are
    // escaped.
    const auto time = Ask(SendNetworkGet(Endpoint::TimeInfo, {{"a", "1 & 2"}, {"a", "3"}}));
    ASSERT_TRUE(time);
    EXPECT_GT(time->sTime, before);
    EXPECT_EQ(Player().sTime, before) << "nothing of its reply is taken over";
    EXPECT_EQ(requests.back().method, "GET");
    // The query begins one character after the path, behind the question mark.
    EXPECT_EQ(DecodeForm(requests.back().target.substr(requests.back().Path().size() + 1)), (Pairs{{"a", "1 & 2"}}));

    const auto refused = Ask(SendNetworkGet(Endpoint::UserInfo));
    ASSERT_FALSE(refused);
    EXPECT_EQ(refused.Error().statusCode, 404);
    RunSeconds(21);
    EXPECT_FALSE(world->HowItEnded()) << "an answer in another format does no harm";

    services.Inject({.kind = Fault::Refuse, .path = "time_info", .code = "504", .message = "not now"});
    EXPECT_TRUE(Ask(SendNetworkGet(Endpoint::TimeInfo)).FailedWith("504"));
}

TEST_F(TransportTest, ARequestCanBeOneRecord)
{
    // The fields of the record become the form itself, so the body can be decoded back into the
    // same type.
    EXPECT_TRUE(Ask(SendPost(GetRequestHelper(Endpoint::TimeInfo, DBData::GoodsItem{"dia", "", "5"}))));
    EXPECT_EQ(requests.back().Header("Version"), "1.0.4");
    EXPECT_EQ(DecodeReply<DBData::GoodsItem>(requests.back().body).count, "5");
}

TEST_F(TransportTest, TheServerThatWasSetLastIsRemembered)
{
    // Starts anew and sets the server without naming one, so the result depends only on what was
    // stored before. The settings give an address for the live server alone; any other choice
    // falls back to the platform's own address.
    const auto serve = [this] {
        Restart();
        world->Get<Assets>().AddFile("ServiceSettings.json", R"({"liveServer": "http://live"})");
        NetworkManager::Instance()->SetServer();
        return NetworkManager::Instance()->currentServer;
    };
    const std::string own = world->platform.serviceAddress;
    EXPECT_EQ(serve(), own) << "the staging server has no address";
    NetworkManager::Instance()->SetServer(ServerType::Release_Ko_01_Server);
    EXPECT_EQ(serve(), "http://live");
    EXPECT_EQ(NetworkManager::GetServerType(), ServerType::Release_Ko_01_Server);
}

TEST_F(TransportTest, TheAccountsPageOfRanksIsChosenAgain)
{
    ASSERT_TRUE(Ask(Api().SavedJobPage(3)));
    // Overwrites the page locally with 1, so the 3 found below can only have come from the
    // account. The nickname, in contrast, must survive the loading.
    StorePreset(PresetKind::Job, {}, 1);
    Player().account.nick = "kept";
    EXPECT_TRUE(Ask(Api().LoadAccount()));
    EXPECT_EQ(StoredPreset(PresetKind::Job), 3);
    EXPECT_EQ(Player().account.nick, "kept");
}

TEST_F(TransportTest, TheNoticeOfTheGamesEndComesWithThePlayer)
{
    // A web link is kept, while one with the file scheme is dropped. The notice itself is taken
    // over in both cases.
    for (const auto& [link, kept] : {std::pair("http://news/end", "http://news/end"), {"file:///etc/passwd", ""}}) {
        services.Change([&](backend::Switches& switches) { switches.quit = "Y", switches.quitLink = link; });
        EXPECT_TRUE(Ask(Api().LoadGoods(false)));
        EXPECT_EQ(std::tie(Player().quit, Player().quitLink), std::tuple("Y", kept));
    }
}
