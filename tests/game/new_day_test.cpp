/*
 * Moves a test clock over midnight and checks what the server and the player in memory hold
 * afterwards. The fixture saves a player with traces of a used day; its tests set the time, have a
 * request answered, run some seconds and compare. They count the requests of the rollover as
 * "item_proc" and those for the ranks as "rank". The last test calls TurnDay directly, with no
 * server.
 */
#include "game/data/record_kinds.h"
#include "game/server/day_rollover.h"
#include "game/ui/red_dots.h"
#include "tests/support/device.h"

using namespace game;
using backend::Fault;

namespace {

/// A letter a day: received, open or shut.
std::string Board(const auto& days, size_t length = 4)
{
    std::string board;
    for (const DBData::Attend& day : days)
        board += day.isReceive ? 'r' : day.isEnabled ? 'o' : '-';
    return board.substr(0, length);
}

struct NewDay : PlayingTest {
    NewDay()
    {
        // Both counts are set because the rollover treats them differently: 50 must stay and 9
        // must become 0.
        Player().questList[0] = {.code = "q_1", .progress = 50, .todayProgress = 9};
        Player().questTodayList[0].progress = Player().eventQuestTodayList[0].progress = 3;
        Player().passGoal.progress = 4;
        Player().dailyDungeonList[0].playCount = 0;
        Player().attendList[0].isReceive = true;
        Player().configList.Add({.key = "multi_raid", .type = "play_count", .value1 = 2});
        using enum Upload;
        Ask(Saves().Send({{Quest, QuestToday, EventQuest, DayPass, DailyDungeon, Attend, Config}}));
        requests.clear();
    }

    // Rounds down to the day before adding one, so from 2026-01-05 15:00 it lands on 2026-01-06
    // 00:00:00, and from midnight exactly it still moves a whole day.
    void PassMidnight() { services.SetTime(floor<std::chrono::days>(services.Now()) + std::chrono::days(1)); }

    // Fits only tests that start on 5 January and cross one midnight. Reading the server's copy
    // also proves that the new day was saved; a rollover done twice would give "roo-".
    void ExpectSecondDay()
    {
        const DBData::UserInfo stored = OnServer();
        EXPECT_THAT(stored.user->refreshTime, testing::StartsWith("2026-01-06"));
        EXPECT_EQ(stored.infqu[0].progress, 50);
        EXPECT_EQ(stored.infqu[0].todayProgress, 0);
        EXPECT_EQ(stored.infquToday[0].progress + stored.event2User[0].progress, 0);
        EXPECT_EQ(stored.passUser[0].goal->progress, 0);
        EXPECT_GT(stored.resetDungeon[0].playCount, 0);
        EXPECT_EQ(stored.defaultConfig[0].value1, 0);
        EXPECT_EQ(Board(stored.eventAttend), "ro--");
        EXPECT_EQ(Board(Player().attendList), "ro--");
    }
};

} // namespace

TEST_F(NewDay, ComesWithTheFirstReplyAfterMidnightAndOnlyOnce)
{
    RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Attendance);
    Player().adrand.count = 5;
    services.SetTime(*backend::ParseTime("2026-01-05 23:59:58"));
    Ask(Api().LoadPost());
    EXPECT_EQ(CountRequests("item_proc"), 0);

    RunSeconds(2);
    // Three replies a second apart would each begin the day again if the first had not marked it
    // as done.
    for (int reply = 0; reply < 3; ++reply, RunSeconds(1))
        Ask(Api().LoadPost());
    EXPECT_EQ(CountRequests("item_proc"), 1);
    ExpectSecondDay();
    EXPECT_EQ(Player().adrand.count, 0);
    EXPECT_TRUE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Attendance));
}

TEST_F(NewDay, IsAskedForByAScreenThatFollowsItThoughTheDateIsKnown)
{
    PassMidnight();
    Ask(Api().LoadTime());
    StartRoutine(FollowTheDay(), {.step = Step::RealTime});
    RunSeconds(3);
    ExpectSecondDay();
    EXPECT_EQ(CountRequests("rank"), 1);
}

TEST_F(NewDay, AtSignInIsNotBegunAgainByRepliesThatOvertakeItsSave)
{
    PassMidnight();
    Restart();
    ASSERT_TRUE(Ask(Api().Login(Auth::Guest, userId)));
    Ask(Api().LoadChatList());
    // The failing save keeps the rollover unfinished while the replies below come in.
    services.Inject({Fault::Fail, "item_proc", 2});
    ASSERT_TRUE(Ask(Api().LoadGoods(true)));
    for (int reply = 0; reply < 5; ++reply, RunSeconds(1))
        Ask(Api().LoadMyRank());
    ExpectSecondDay();
}

TEST_F(NewDay, WhoseSaveIsRefusedStillArrivesAndSoDoesTheNext)
{
    PassMidnight();
    services.Inject({Fault::Refuse, "item_proc"});
    Ask(Api().LoadPost());
    RunSeconds(3);
    ExpectSecondDay();

    PassMidnight();
    Ask(Api().LoadPost());
    EXPECT_EQ(Board(OnServer().eventAttend), "roo-");
}

TEST_F(NewDay, ThatACrashCutShortIsBegunAgain)
{
    PassMidnight();
    services.Inject({Fault::Fail, "item_proc"});
    Ask(Api().LoadPost());
    AfterRestart();
    ExpectSecondDay();
}

TEST_F(NewDay, LeavesLockedMissionsAlone)
{
    services.Change([](auto& switches) { switches.locks.emplace().menu.emplace()[MenuLock::EVENT2_RESET_LOCK] = "Y"; });
    PassMidnight();
    Ask(Api().LoadPost());
    EXPECT_EQ(Player().eventQuestTodayList[0].progress, 3);
    EXPECT_EQ(Player().questTodayList[0].progress, 0);
}

// A step back of seconds opens nothing, even after a restart, but the step from 2027 to 7 January
// 2026 counts as a new day and opens the fifth one on the board.
TEST_F(NewDay, BeginsOnlyOnceThoughTheClockStepsBackOverMidnight)
{
    const auto boardAt = [this](std::string time) {
        services.SetTime(*backend::ParseTime(time));
        Ask(Api().LoadPost());
        RunSeconds(1);
        return Board(Player().attendList, 6);
    };
    EXPECT_EQ(boardAt("2026-01-06 00:00:03"), "ro----");
    EXPECT_EQ(boardAt("2026-01-05 23:59:58"), "ro----");
    AfterRestart();
    EXPECT_EQ(boardAt("2026-01-05 23:59:59"), "ro----");
    EXPECT_EQ(boardAt("2026-01-06 00:00:01"), "ro----");
    EXPECT_EQ(boardAt("2026-01-07 00:00:01"), "roo---");

    EXPECT_EQ(boardAt("2027-01-01 12:00:00"), "rooo--");
    EXPECT_EQ(boardAt("2026-01-07 12:00:00"), "roooo-") << "the clock was wrong, and has been put right";
    EXPECT_EQ(boardAt("2026-01-08 12:00:00"), "rooooo");
}

// Weeks start on Monday: the 11th is still in the week of the 5th, the 13th is the first visit in
// the next, and the 21st shares its week with the 20th.
TEST_F(NewDay, InAnotherWeekLoadsTheRanks)
{
    const struct {
        const char* time;
        int requests;
    } cases[] = {{"2026-01-11 23:59:00", 0}, // Sunday
                 {"2026-01-13 12:00:00", 1}, // Tuesday
                 {"2026-01-20 12:00:00", 1},
                 {"2026-01-21 12:00:00", 0}};
    for (const auto& [time, expected] : cases) {
        requests.clear();
        services.SetTime(*backend::ParseTime(time));
        Ask(Api().LoadPost());
        RunSeconds(1);
        EXPECT_EQ(CountRequests("rank"), expected) << time;
    }
}

// The raid is saved in the week of the 5th, so it counts on the 12th; the week after has no raid,
// and the bonus falls to 0 on the 19th.
TEST_F(NewDay, InAnotherWeekBringsTheDropBonusOfTheNewRankAtOnce)
{
    Ask(Api().SavedRaid(1e300));
    for (const auto& [time, bonus] : {std::pair{"2026-01-12 00:00:01", 200}, {"2026-01-19 00:00:01", 0}}) {
        services.SetTime(*backend::ParseTime(time));
        Ask(Api().LoadPost());
        RunSeconds(1);
        EXPECT_EQ(Player().attr.acheiveItemDrop, bonus) << time;
    }
}

// In "ror-" the shut fourth day opens although the second is unclaimed; "rrro" has nothing left to
// open and waits for its last claim; only "rrrr" starts over, with its first day open.
TEST(Attendance, OpensOneDayMoreAndStartsOverOnlyWhenAllIsClaimed)
{
    const std::pair<std::string, std::string> cases[] = {
        {"ror-", "roro"}, {"rrro", "rrro"}, {"rrrr", "o---"}, {"----", "o---"}};
    for (const auto& [before, after] : cases) {
        PlayerData player;
        for (int index = 0; const char day : before)
            player.attendList.Add({.index = ++index, .isEnabled = day != '-', .isReceive = day == 'r'});
        // An unchanged board must not ask for an upload.
        EXPECT_EQ(TurnDay(player, RealTables()).contains(Upload::Attend), before != after);
        EXPECT_EQ(Board(player.attendList), after);
    }
}
