/*
 * Follows an account through its life: first entry, restart, a second device and deletion. Tests
 * change the player in memory, save through the Api and then compare what comes back after a
 * restart. The simulated services can delay or refuse requests and move the clock, and the
 * requests sent are recorded so that a test can count them or look at their headers. Clearing that
 * record just before a step limits the count to what the step sends.
 */
#include "engine/record/json.h"
#include "engine/widget/inspect.h"
#include "game/core/event_bus.h"
#include "game/core/prefs_util.h"
#include "game/core/system_util.h"
#include "game/data/record_kinds.h"
#include "game/ui/red_dots.h"
#include "tests/support/device.h"

using namespace game;
using backend::Fault;
using testing::ElementsAre;

namespace {

using SignIn = PlayingTest;

// Packs the lists of a player under their form keys, so two states can be compared with one ==.
// The loop runs up to Config, which therefore has to stay the last value of Upload. A list that
// packs to nothing is left out.
std::map<std::string_view, std::string> AllLists(const PlayerData& player)
{
    std::map<std::string_view, std::string> lists;
    for (int list = 0; list <= static_cast<int>(Upload::Config); ++list)
        if (const auto packed = PackUpload(player, Upload{list}))
            lists[FormKey(Upload{list})] = *packed;
    return lists;
}

} // namespace

TEST_F(SignIn, ANewAccountGetsItsFirstRecordsAndFindsThemAgain)
{
    EXPECT_TRUE(GameManager::Instance()->isInitUserData);
    EXPECT_EQ(Player().account.stage, 1);
    EXPECT_EQ(std::ranges::count(Player().weaponList, true, &GameData::Gear::own), 1);
    EXPECT_EQ(Player().ringList.size(), 60);
    EXPECT_EQ(Player().jobStatusList.size(), 41);
    EXPECT_GT(Player().passGoal.goal, 0);
    EXPECT_TRUE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Post));
    const auto first = AllLists(Player());
    EXPECT_EQ(first.size(), LoadedLists().size() - 1) << "all but the job stack, which starts empty";

    EXPECT_EQ(AllLists(AfterRestart()), first);
    EXPECT_EQ(Player().account.maxStage, 1);
    EXPECT_EQ(CountRequests("_proc"), 0) << "a complete player has nothing to upload";
}

TEST_F(SignIn, TwoAccountsKeepApartAndCannotShareANickname)
{
    // A second device with another user on the same services, so whatever leaks between accounts
    // would show.
    Device other(*this, "guest-2");
    ASSERT_TRUE(other.Enter());
    EXPECT_TRUE(Ask(Api().SavedNickName("Mina")));
    EXPECT_TRUE(other.Ask(other.Api().SavedNickName("Mina")).FailedWith("504"));
    Player().goods.gold = 111;
    other.Player().goods.gold = 222;
    other.Player().weaponList[3].count = 5;
    // The second member sends the goods along with the weapon list; without it the gold would not
    // be saved.
    EXPECT_TRUE(Ask(Api().SaveItemProc({{Upload::Weapon}, true})));
    EXPECT_TRUE(other.Ask(other.Api().SaveItemProc({{Upload::Weapon}, true})));

    EXPECT_EQ(AfterRestart().goods.gold, 111);
    EXPECT_EQ(Player().weaponList[3].count, 0);
    EXPECT_EQ(Player().account.nick, "Mina");
    EXPECT_EQ(other.AfterRestart().goods.gold, 222);
    EXPECT_EQ(other.Player().weaponList[3].count, 5);
    EXPECT_EQ(other.Player().account.nick, "");
}

TEST_F(SignIn, ASecondDeviceEndsTheFirst)
{
    // The same user id enters again, which makes the first device's session the old one.
    Device second(*this, userId);
    ASSERT_TRUE(second.Enter());
    Player().goods.gold = 999;
    // The refused save must not reach the account: the second device still finds 0 gold at the
    // end, not 999.
    EXPECT_TRUE(Ask(Api().SaveItemProc({.money = true})).FailedWith("409"));
    // The notice is up after 19 seconds, and two seconds later the game has quit.
    RunSeconds(19);
    EXPECT_TRUE(IsTextShown("다른 기기에서 접속 중입니다."));
    RunSeconds(2);
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
    EXPECT_EQ(second.AfterRestart().goods.gold, 0);
}

TEST_F(SignIn, OnlyRequestsAfterItCarryTheTokenWhichIsNeverStored)
{
    Restart();
    ASSERT_TRUE(Ask(Api().LoadSystem()));
    ASSERT_TRUE(Enter());
    ASSERT_TRUE(Ask(Api().Login(Auth::Guest, userId)));
    ASSERT_EQ(requests.size(), 4);
    // These are the system request and the two logins. The last login is bare although a token is
    // held by then; the request after the first login carries it.
    for (const int bare : {0, 1, 3})
        EXPECT_EQ(requests[bare].Header("Authorization"), "") << requests[bare].target;
    EXPECT_NE(requests[2].Header("Authorization"), "");
    EXPECT_EQ(requests[2].Header("Version"), "1.0.4");
    EXPECT_EQ(requests[1].body, requests[3].body) << "the device keeps its id";
    EXPECT_THAT(LastKeys("login"), ElementsAre("userid", "type", "uuid", "fcm", "accesstoken", "nation"));
    EXPECT_FALSE(PrefsUtil::GetString("Token"));
}

TEST_F(SignIn, ADeletedAccountIsNotSavedAndStartsOver)
{
    // Signs in under the device's own id, so entering again after the deletion uses the same id
    // and would find the 50 gold if it had survived.
    userId = SystemUtil::GetUUID().Reveal();
    AfterRestart().goods.gold = 50;
    ASSERT_TRUE(Ask(Api().SaveItemProc({.money = true})));
    ASSERT_TRUE(Ask(Api().DeleteAccountReq()));
    EXPECT_FALSE(Api().IsLogin());
    for (const char* key : {"LoginType", "UserID", "UID"})
        EXPECT_EQ(PrefsUtil::GetString(key), "") << key;

    // From here the record holds only what closing the game sends, and after a deletion that must
    // be nothing.
    requests.clear();
    world->RequestClose();
    RunSeconds(0.1);
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
    EXPECT_TRUE(requests.empty());
    EXPECT_EQ(AfterRestart().goods.gold, 0);
}

TEST_F(SignIn, TheHudHearsOfTheTimeAwayOnceItIsThere)
{
    // Moving the clock two hours on before the restart makes the time away 7200 seconds.
    services.SetTime(services.Now() + std::chrono::hours(2));
    AfterRestart();
    std::vector<TimeSpan> heard;
    Subscribe<TimeSpan>(Player(), UI::EventPopup, [&](TimeSpan away) { heard.push_back(away); });
    RunSeconds(3);
    EXPECT_TRUE(heard.empty());
    GameManager::Instance()->isUILoadComplete = true;
    RunSeconds(3);
    ASSERT_EQ(heard.size(), 1);
    // The tolerance is smaller than the three seconds of either wait, so the time spent waiting
    // for the HUD is not added to the time away.
    EXPECT_NEAR(heard[0].count(), 7200, 2);
}

TEST_F(SignIn, AFirstUploadThatFailsIsSentAgain)
{
    userId = "guest-2";
    Restart();
    services.Inject({Fault::Refuse, "item_proc", Fault::Always});
    EXPECT_FALSE(Enter());
    EXPECT_FALSE(GameManager::Instance()->isInitUserData);
    services.ClearFaults();
    // Nothing here asks for the upload again; it has to be repeated by itself once the services
    // accept it.
    RunSeconds(3);
    EXPECT_TRUE(GameManager::Instance()->isInitUserData);
    requests.clear();
    AfterRestart();
    // The next entry finds nothing left to upload, so the repeated attempt sent all that was due.
    EXPECT_EQ(CountRequests("_proc"), 0);
}

TEST_F(SignIn, EveryListThatCanBeAskedForComesBackAsItWasSaved)
{
    Player().questTodayList[0].progress = 3;
    Player().passGoal.progress = 7;
    Player().jobStackList.Add({{.type = "atk", .grade = 6}});
    Player().configList.Add({.key = "dice_game", .value1 = 4});
    ASSERT_TRUE(Ask(Api().SaveItemProc({{Upload::QuestToday, Upload::DayPass, Upload::JobStack, Upload::Config}})));
    const PlayerData saved = Player();

    // The cast clears just the PlayerData part and leaves the rest of the derived object alone.
    static_cast<PlayerData&>(Player()) = {};
    Saves().savedGoods.reset();
    using enum Upload;
    for (const Upload list :
         {Weapon,          Hat,     Armor,      Orora,     Costume,  Skill,         Status, Book,
          Upload::Connect, Job,     JobStack,   Ability,   Opening,  SystemOpening, Quest,  QuestToday,
          EventQuest,      DayPass, SeasonPass, EventPass, Tutorial, Dungeon,       Config}) {
        // Checked before each load, so a list that an earlier request filled by accident is
        // noticed.
        EXPECT_FALSE(PackUpload(Player(), list)) << FormKey(list) << " came with another";
        EXPECT_TRUE(Ask(Api().Load(list)));
        EXPECT_EQ(PackUpload(Player(), list), PackUpload(saved, list)) << FormKey(list);
    }
    EXPECT_TRUE(Ask(Api().LoadGoodsType(GoodsType::Money)));
    EXPECT_EQ(ToJson(Player().goods), ToJson(saved.goods));
}

TEST_F(SignIn, ALoadDoesNotUndoWhatChangedWhileItWasOut)
{
    // Both loads are held back by half a second. The book count is set to 9 while the first is
    // out, so its reply still carries the old count and must not overwrite the new one.
    services.Inject({.kind = Fault::Delay, .path = "user_info", .times = 2, .seconds = 0.5});
    InBackground(Api().LoadBook());
    RunSeconds(0.1);
    Player().bookList[0].count = 9;
    Saves().Add({{Upload::Book}});
    InBackground(Api().LoadUser());
    RunSeconds(0.7);
    Player().account.stage = Player().account.maxStage = 2;
    InBackground(Api().SavedStage());
    RunSeconds(2);
    EXPECT_EQ(Player().bookList[0].count, 9);
    EXPECT_EQ(Player().account.stage, 2);
}
