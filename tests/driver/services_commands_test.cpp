/*
 * Drives the game's services without any scenes: commands set up the player, the clock, failures
 * and the random seed, and the tests then call NetworkManager and look at what reaches
 * DataManager. SignIn is the usual way in. It restarts the game first, so a player file named by a
 * command beforehand is what the new session loads.
 */
#include "engine/asset/assets.h"
#include "game/data/data_manager.h"
#include "game/server/network_manager.h"
#include "game/server/time_away.h"
#include "tests/support/await.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

using namespace game;

namespace {

void BootWithoutScenes(World& world)
{
    world.Get<Assets>().MountAllShipped();
    UseRealTables();
    NetworkManager::Instance()->currentServer = world.platform.serviceAddress;
}

struct ServicesCommands : DrivenTest {
    ServicesCommands() : DrivenTest(BootWithoutScenes) {}

    // Login comes before the goods are loaded, and a short run follows before the data is handed
    // out.
    DataManager& SignIn(std::string userId)
    {
        Do("restart");
        EXPECT_TRUE(Await(Game(), NetworkManager::API().Login(Auth::Guest, userId)));
        EXPECT_TRUE(Await(Game(), NetworkManager::API().LoadGoods(true)));
        Do("run 0.1");
        return *DataManager::Instance();
    }
};

TEST_F(ServicesCommands, TheVeteranIsAWholePlayerWhoCanBeWrittenAndReadAgain)
{
    Do("player tests/players/veteran.json");
    DataManager& veteran = SignIn("first");
    veteran.InitializeAttr();
    EXPECT_EQ(veteran.account.nick, "Veteran");
    EXPECT_EQ(veteran.account.maxStage, 200);
    EXPECT_EQ(veteran.account.jobPage, 0);
    EXPECT_EQ(std::ranges::count(veteran.skillList, 6, &GameData::Skill::slot1), 1);
    // Packed before the next SignIn restarts the game, so that the first player's weapons can be
    // compared with those read back.
    const auto weapons = PackUpload(veteran, Upload::Weapon);

    const std::string file = platform.dataFolder / "player.json";
    Play({"export " + file, "player " + file});
    EXPECT_EQ(PackUpload(SignIn("second"), Upload::Weapon), weapons);
    EXPECT_THROW(Do("player nobody.json"), driver::CommandError);
}

TEST_F(ServicesCommands, TheClockRunsOnFromWhereItIsSetAndAFailureStrikesOnce)
{
    Play({"clock 2026-01-02T23:59:50", "run 15", "fail time_info"});
    EXPECT_FALSE(Await(Game(), NetworkManager::API().LoadTime()));
    EXPECT_TRUE(Await(Game(), NetworkManager::API().LoadTime()));
    // Ten seconds to midnight and fifteen seconds of running make five past midnight on the next
    // day. The first request used up the failure, so the second one brings the time.
    EXPECT_EQ(DataManager::Instance()->sTime, "2026-01-03 00:00:05");
}

TEST_F(ServicesCommands, ASlipInASwitchIsRefusedAlsoWhereTheGameItselfIsLenient)
{
    // One misspelt key and one value of the wrong type; both must throw instead of being passed
    // over.
    EXPECT_THROW(Do(R"(server {"locks": {"menu": {"post_lokc": "Y"}}})"), DataError);
    EXPECT_THROW(Do(R"(server {"locks": {"menu": {"pet_lock": true}}})"), DataError);
}

TEST_F(ServicesCommands, ASuspendIsTimeAway)
{
    SignIn("first");
    Play({"run 30", "suspend 28800", "run 1"});
    // Only the suspended 28800 seconds, or eight hours, count; the 30 seconds played before do
    // not.
    EXPECT_NEAR(UnpaidTimeAway().count(), 28'800, 1);
}

TEST_F(ServicesCommands, TheSeedRepeatsTheServersDraws)
{
    const auto drawAs = [&](std::string userId) {
        SignIn(userId);
        // Seeded after signing in, so that both users draw from the same starting point.
        Do("seed 7");
        return Await(Game(), NetworkManager::API().GetGacha("hat", 10))->items;
    };
    EXPECT_EQ(drawAs("first"), drawAs("second"));
}

} // namespace
