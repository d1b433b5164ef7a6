/*
 * Runs a game world on a stepped clock against a test server and checks when changed player data
 * is sent, what travels together, and how delays, refusals, pauses, scene changes, restarts and
 * quitting are handled. The tests change `Player()` directly or queue uploads through `Saves()`
 * and `Api()`, let time pass, then compare the recorded `requests` and the data from `OnServer()`.
 * Waits add up within a test, because the schedule and the retries go by the same clock, so
 * lengthening one of them moves what the later checks see.
 */
#include "engine/widget/inspect.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/presets.h"
#include "game/data/quest_manager.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/device.h"
#include "tests/support/logged_errors.h"

#include <fmt/ranges.h>

using namespace game;
using backend::Fault;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

struct SavingTest : PlayingTest {
    /// The keys of each save of items in that time.
    std::vector<std::string> SavesWithin(int seconds)
    {
        std::vector<std::string> saves;
        // Clearing before the first step and after each one leaves at most one entry per second,
        // made from the last `item_proc` of that second. What was sent before the call is not
        // counted, and the record is empty again on return.
        for (requests.clear(); seconds > 0; --seconds, requests.clear()) {
            world->Step(ToTicks(1));
            if (CountRequests("item_proc") > 0)
                saves.push_back(fmt::to_string(fmt::join(LastKeys("item_proc"), " ")));
        }
        return saves;
    }

    /// As the fight does it: nothing is said to `PendingSaves`.
    void Hunt()
    {
        // The amounts are fixed because `ExpectHuntsSaved` multiplies them: three hunts must leave
        // 30 gold and a count of 3 in both lists. The drop flag matters too, since the schedule
        // passes over the hats while nothing has dropped.
        Player().goods.gold += 10;
        Player().bookList[0].count += 1;
        Player().hatList[1].count += 1;
        Player().SetDropGoodsType(GoodsType::Hat, true);
    }

    void ExpectHuntsSaved(int hunts)
    {
        // Equality holds as long as the test starts from zero and nothing else touches gold,
        // `book[0]` or `hat[1]`.
        const DBData::UserInfo stored = OnServer();
        EXPECT_EQ(stored.money->gold, 10 * hunts);
        EXPECT_EQ(stored.book[0].count, hunts);
        EXPECT_EQ(stored.hat[1].count, hunts);
    }
};

} // namespace

TEST_F(SavingTest, AChangeArrivesAtWhicheverOccasionComesFirst)
{
    Object& screen = Object::Create("Screen");
    // Quitting has to stay last, because it ends the world that the other occasions still need.
    const std::pair<const char*, std::function<void()>> occasions[] = {
        {"stillness", [&] { RunSeconds(0.6); }},
        {"hiding", [&] { screen.SetActive(false); }},
        {"another save", [&] { InBackground(Api().SavedStage()); }},
        {"pause", [&] { world->SetPaused(true); }},
        {"quitting", [&] { world->RequestClose(); }},
    };
    // The schedule sends nothing in this scene, so its saves cannot be mistaken for the occasion
    // under test.
    GameManager::Instance()->sceneType = SceneType::StoryScene;
    RunSeconds(0.1);
    for (const auto& [name, occur] : occasions) {
        screen.SetActive(true);
        requests.clear();
        // The wait sits in the loop's increment, so the third press is already 0.5 seconds old
        // when the loop ends. Presses that far apart keep postponing the save; the 0.6 seconds of
        // the first occasion then make 1.1 seconds of rest, which is enough.
        for (int press = 0; press < 3; ++press, RunSeconds(0.5)) {
            ++Player().statusList[0].level;
            Saves().Add({{Upload::Status}}, screen);
        }
        EXPECT_TRUE(requests.empty()) << name;
        occur();
        RunSeconds(0.1);
        EXPECT_EQ(OnServer().stats[0].level, Player().statusList[0].level) << name;
        EXPECT_EQ(CountRequests("item_proc"), 1) << name;
        world->SetPaused(false);
        RunSeconds(1.5);
    }
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
}

TEST_F(SavingTest, TheScheduleSendsOnePartAMinuteByTheScene)
{
    constexpr const char* Quests = "money infqu infqu_today event2_user pass_user";
    Hunt();
    // Three turns fall into 185 seconds, at about 60, 120 and 180. The next call covers those at
    // 240, 300 and 360, of which the hats' turn stays silent because no hunt has set the drop flag
    // again.
    EXPECT_THAT(SavesWithin(185), ElementsAre(Quests, "hat costume", "book"));
    ExpectHuntsSaved(1);
    EXPECT_THAT(SavesWithin(180), ElementsAre(Quests, "book")) << "nothing has dropped since";

    GameManager::Instance()->sceneType = SceneType::TownScene;
    // Leaving a scene can itself cause a save, so a short run lets that pass before `SavesWithin`
    // starts counting.
    RunSeconds(0.1);
    // Of the four turns in these 240 seconds two send something, and that is just today's quests.
    EXPECT_THAT(SavesWithin(240), ElementsAre("infqu_today", "infqu_today"));
    GameManager::Instance()->sceneType = SceneType::StoryScene;
    RunSeconds(0.1);
    EXPECT_THAT(SavesWithin(120), ElementsAre());
}

TEST_F(SavingTest, TheScheduleNeverCoversTheFightHoweverSlowTheServerIs)
{
    // By position the fields are kind, path, times and seconds: a delay of 5 seconds that is never
    // used up.
    services.Inject({Fault::Delay, "", Fault::Always, 5});
    const auto isCoveredWithin = [&](double seconds) {
        bool isCovered = false;
        // Going frame by frame and joining the results catches an indicator that shows for a
        // single frame, while the whole period still elapses.
        for (auto left = ToTicks(seconds); left > 0; left -= FrameTicks) {
            world->Step();
            isCovered |= UIManager::Instance()->IsActiveIndicator();
        }
        return isCovered;
    };
    Hunt();
    ++Player().tutorials[0].progress;
    EXPECT_FALSE(isCoveredWithin(185));
    ExpectHuntsSaved(1);

    // A draw that has to wait for such a save.
    RunSeconds(56);
    // The clock stands at 185 + 56 = 241 seconds, one second after the fourth turn, whose delayed
    // save is still under way.
    InBackground(Api().GetGacha("weapon", 1));
    EXPECT_TRUE(isCoveredWithin(1.5));
}

TEST_F(SavingTest, WhatTheStageGaveIsSavedOnAPauseOnLeavingItAndOnQuitting)
{
    Hunt();
    world->SetPaused(true);
    EXPECT_EQ(SavesWithin(1).size(), 0) << "it went out inside the call";
    ExpectHuntsSaved(1);
    // More than three scheduled turns would fall into this time, but a paused world sends none.
    EXPECT_EQ(SavesWithin(200).size(), 0);
    world->SetPaused(false);
    RunSeconds(0.1);

    Hunt();
    GameManager::Instance()->sceneType = SceneType::StoryScene;
    RunSeconds(0.1);
    ExpectHuntsSaved(2);

    GameManager::Instance()->sceneType = SceneType::BattleScene;
    Hunt();
    // The fault strikes once. The quit stays open through the first second, the save is sent again
    // about 2 seconds after it failed, and the world ends before the third second is over.
    services.Inject({Fault::Fail, "item_proc"});
    world->RequestClose();
    RunSeconds(1);
    EXPECT_FALSE(world->HowItEnded());
    RunSeconds(2);
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
    ExpectHuntsSaved(3);
}

TEST_F(SavingTest, WhatWasCountedInAnySceneIsSavedOnLeavingItAndOnQuitting)
{
    GameManager& game = *GameManager::Instance();
    int kills = 0;
    for (const SceneType scene : {SceneType::DefenseScene, SceneType::OnlineRaidScene, SceneType::TownScene}) {
        game.sceneType = scene;
        RunSeconds(0.1);
        // Each pass sees what was counted in the scene before it: 0, then 1, then 2. The last
        // count, 3, has no scene change after it and is left to the quit.
        EXPECT_EQ(OnServer().infqu[0].progress, kills);
        Player().questList[0].progress = ++kills;
    }
    world->RequestClose();
    RunSeconds(0.1);
    EXPECT_EQ(OnServer().infqu[0].progress, kills);
}

TEST_F(SavingTest, AQuitWhoseSaveHangsYieldsToInsistenceButNotToADoubleClick)
{
    services.Inject({.kind = Fault::Delay, .path = "item_proc", .seconds = 15});
    // Two requests in the same instant count as one wish; otherwise a double click would abandon
    // the save.
    world->RequestClose();
    world->RequestClose();
    RunSeconds(2);
    EXPECT_TRUE(IsTextShown("저장한 뒤 종료"));
    EXPECT_FALSE(IsTextShown("한 번 더 닫으면")) << "not before it is true";
    // Some time between 2 and 6 seconds after the request the player is offered to quit by closing
    // once more. From then on a further request ends the world inside the call, without another
    // step.
    RunSeconds(4);
    EXPECT_TRUE(IsTextShown("한 번 더 닫으면"));
    EXPECT_FALSE(world->HowItEnded());
    world->RequestClose();
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
}

TEST_F(SavingTest, AQuitWhoseSaveIsRefusedWaitsForASecondWish)
{
    // A refusal is an answer, unlike a save that hangs, so here a second request is honoured after
    // one second already.
    services.Inject({Fault::Refuse, "item_proc", Fault::Always});
    world->RequestClose();
    RunSeconds(1);
    EXPECT_FALSE(world->HowItEnded());
    world->RequestClose();
    RunSeconds(1);
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
}

TEST_F(SavingTest, AFactThatTheServerKeepsRefusingHoldsUpNoQuit)
{
    // This fact goes to `user_proc`, not to `item_proc` as the items do, and the quit does not
    // wait for it to be accepted.
    services.Inject({Fault::Refuse, "user_proc", Fault::Always});
    EXPECT_FALSE(Ask(Api().SavedStage()));
    world->RequestClose();
    RunSeconds(1);
    EXPECT_EQ(world->HowItEnded(), Ending::Quit);
}

TEST_F(SavingTest, AFailedOneIsSentAgainEverMoreSeldomAndThePlayerIsToldOnce)
{
    services.Inject({.kind = Fault::Refuse, .path = "item_proc", .times = 3, .code = "600", .message = "Not now"});
    int followUps = 0;
    Player().goods.gold = 7;
    // `Ask` returns the refusal of the first attempt, while the save stays queued and its
    // follow-up is held back until an attempt succeeds.
    EXPECT_TRUE(Ask(Saves().Send({.money = true}, [&](const auto&) { ++followUps; })).FailedWith("600"));
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("Not now"));
    // Closed here so that a second popup, raised by the later refusals, would be noticed.
    UIManager::Instance()->CloseUI(UIType::PopupSystem);

    // The attempts fall at about 0, 2 and 6 seconds, which uses up the three refusals. At 13.5
    // seconds there has been no fourth; with the wait doubled again to 8 seconds it comes at 14,
    // inside the next second, and is accepted.
    RunSeconds(13);
    EXPECT_EQ(CountRequests("item_proc"), 3) << "after 2 and 4 seconds";
    EXPECT_FALSE(IsTextShown("Not now"));
    EXPECT_EQ(followUps, 0);
    RunSeconds(1);
    EXPECT_EQ(OnServer().money->gold, 7);
    EXPECT_EQ(followUps, 1) << "what follows the save comes however late it is";
    EXPECT_EQ(SavesWithin(30).size(), 0);
}

TEST_F(SavingTest, WhatIsOpenShowsAChangeInItsOwnFrameHoweverSlowTheSaveIs)
{
    services.Inject({.kind = Fault::Delay, .path = "item_proc", .seconds = 1});
    int redraws = 0;
    Subscribe(Player(), UI::TopGoodsRefresh, [&] { ++redraws; });
    // In this shorthand the first member lists the uploads and the second sends the money along,
    // which redraws the top bar. Four calls in one frame share one redraw, and the late arrival of
    // the saves adds none.
    for (int press = 0; press < 3; ++press)
        Saves().Add({{Upload::Status}, true});
    Saves().Send({{Upload::Hat}, true});
    EXPECT_EQ(redraws, 0) << "more may change in this frame";
    world->Step();
    EXPECT_EQ(redraws, 1);
    RunSeconds(3);
    EXPECT_EQ(redraws, 1);
}

TEST_F(SavingTest, DroppedGearCountsForTheStatsOnceItIsSaved)
{
    int refreshes = 0;
    Player().attr.refreshed.Listen(Player(), [&] { ++refreshes; });
    // The hats have the second turn, near 120 seconds: 65 seconds are too few, 125 are enough. The
    // lists that `SavesWithin` returns are ignored in this test; it just moves the clock.
    Hunt();
    SavesWithin(65);
    EXPECT_EQ(refreshes, 0);
    SavesWithin(60);
    EXPECT_EQ(refreshes, 1);
    SavesWithin(240);
    EXPECT_EQ(refreshes, 1) << "nothing has dropped since";
    Hunt();
    world->SetPaused(true);
    RunSeconds(1);
    world->SetPaused(false);
    SavesWithin(1);
    EXPECT_EQ(refreshes, 2) << "what the pause has saved";
}

TEST_F(SavingTest, TheyGoOneAtATimeInOrderAndTheWaitingOnesMerge)
{
    services.Inject({.kind = Fault::Delay, .path = "item_proc", .seconds = 3});
    // This save is under way for 3 seconds, and everything asked for in the loop queues up behind
    // it.
    Saves().Send({{Upload::Book}});
    for (const int stage : {2, 3}) {
        Player().account.stage = Player().account.maxStage = stage;
        InBackground(Api().SavedStage());
        Player().bookList[0].count = stage;
        // The book of the first round and the skill of the second wait as one save. Its values are
        // read when it goes out, which is why the server gets a book count of 3 although the book
        // was asked for when it was 2.
        Saves().Send({{stage == 2 ? Upload::Book : Upload::Skill}});
        // The rounds give 1000 / 2 = 500 and 1000 / 3 = 333. These two are sent separately, and
        // the lower one that comes later must not replace the record.
        InBackground(Api().SavedRaid(1000 / stage));
    }
    RunSeconds(2.9);
    EXPECT_EQ(requests.size(), 1);
    RunSeconds(0.5);

    std::vector<std::string> order;
    for (const backend::Request& request : requests) {
        // A fact of the account names itself in a leading `type` field, while an item save is told
        // by its first key.
        const auto [key, value] = DecodeForm(request.body).front();
        order.push_back(key == "type" ? value : key);
    }
    EXPECT_THAT(order, ElementsAre("book", "stage_update", "skill", "maxraid_update", "maxraid_update"));
    const DBData::UserInfo stored = OnServer();
    EXPECT_EQ(stored.user->stage, 3);
    EXPECT_EQ(stored.book[0].count, 3);
    EXPECT_EQ(stored.user->maxRaid, 500);
}

TEST_F(SavingTest, OneThatIsRefusedHoldsUpNoOtherAndNeverUndoesANewerOne)
{
    services.Inject({Fault::Refuse, "user_proc", Fault::Always});
    Player().account.stage = Player().account.maxStage = 5;
    EXPECT_FALSE(Ask(Api().SavedStage()));
    Player().goods.gold = 7;
    EXPECT_TRUE(Ask(Api().SaveItemProc({.money = true})));

    services.ClearFaults();
    // The newer stage replaces the refused one. The 5 seconds below leave time for a retry, which
    // would bring back stage 5 if the old save were still queued.
    Player().account.stage = 4;
    EXPECT_TRUE(Ask(Api().SavedStage()));
    RunSeconds(5);
    EXPECT_EQ(OnServer().user->stage, 4);
    EXPECT_EQ(OnServer().user->maxStage, 5);
}

TEST_F(SavingTest, AFactThatTheServerKeepsRefusingShutsNeitherTradesNorLoads)
{
    Player().goods.diamond = 1000;
    services.Inject({Fault::Refuse, "user_proc", Fault::Always, 0, "600", "Not now"});
    EXPECT_FALSE(Ask(Api().SavedStage()));
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("Not now"));
    UIManager::Instance()->CloseUI(UIType::PopupSystem);

    EXPECT_TRUE(Ask(Api().GetGacha("hat", 10)));
    EXPECT_TRUE(Ask(Api().ClaimPost(Player().postList.ToVector())));
    EXPECT_TRUE(Ask(Api().LoadUser()));
    RunSeconds(0.5);
    EXPECT_FALSE(IsTextShown("Not now")) << "the player has been told";

    // A refused item save does stop a draw, because the money is saved before it is spent.
    services.Inject({Fault::Refuse, "item_proc"});
    EXPECT_FALSE(Ask(Api().GetGacha("hat", 10))) << "the server would not know the purse that pays";
}

TEST_F(SavingTest, AnExceptionLosesNoSaveAndLeavesNobodyWaiting)
{
    struct BrokenNetwork : Network {
        std::unique_ptr<Exchange> Send(HttpRequest, HttpListener) override { throw std::runtime_error("broken"); }
        std::unique_ptr<Socket> Connect(std::string, SocketListener) override { return nullptr; }
    };
    const LoggedErrors errors;
    const auto whileBroken = [this](Task<Reply<>> request) {
        // The guard puts the working network back even if `Ask` throws. `mend` refers to `network`
        // and is declared after it, so it runs while that pointer still exists.
        const auto network = std::exchange(world->platform.network, std::make_shared<BrokenNetwork>());
        const ScopeGuard mend([&] { world->platform.network = network; });
        return Ask(std::move(request));
    };
    EXPECT_FALSE(whileBroken(Api().LoadUser()));
    // This load can succeed only if the one that threw has not left its place in the queue
    // occupied.
    EXPECT_TRUE(Ask(Api().LoadUser()));

    Player().goods.gold = 7;
    EXPECT_FALSE(whileBroken(Api().SaveItemProc({.money = true})));
    // Long enough for the first retry, about 2 seconds after the failure.
    RunSeconds(3);
    EXPECT_EQ(OnServer().money->gold, 7);

    GameManager::Instance()->isUILoadComplete = true;
    NetworkManager::Instance()->buffsArrived.Listen(Player(), [] { throw std::runtime_error("broken"); });
    EXPECT_TRUE(Ask(Api().SaveItemProc({.money = true})));
}

TEST_F(SavingTest, NothingThatIsNotLoadedYetOverwritesTheServers)
{
    Hunt();
    ASSERT_TRUE(Ask(SynchronousManager::Instance()->SynchronizationSave(true)));
    Restart();
    ASSERT_TRUE(Ask(Api().Login(Auth::Guest, userId)));
    GameManager::Instance()->sceneType = SceneType::BattleScene;
    // The game now counts as loaded although only the login has run, so the direct save, the
    // scheduled turn at 60 seconds and the quit each get a chance to send lists that were never
    // filled.
    GameManager::Instance()->isInitUserData = true;

    Ask(Api().SaveItemProc({{Upload::Hat, Upload::Book}, true}));
    EXPECT_THROW(Ask(Api().LoadVendingMachine(1)), std::logic_error);
    SavesWithin(61);
    world->RequestClose();
    RunSeconds(0.1);
    ExpectHuntsSaved(1);
}

TEST_F(SavingTest, AGoalArrivesWithTheDeedThatReachesIt)
{
    QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_DUNGEON_MIMIC, 1);
    QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::EQUIP_FORCE_GET, 1);
    // Only the dungeon is asked for; both quest lists come along and carry the progress added
    // above.
    EXPECT_TRUE(Ask(Saves().Send({{Upload::DailyDungeon}})));
    EXPECT_THAT(LastKeys("item_proc"), UnorderedElementsAre("reset_dungeon", "infqu_today", "event2_user"));
}

TEST_F(SavingTest, AMonsterThatEntersTheBookIsSavedWithoutWaitingForItsTurn)
{
    Player().AddBookCount(Player().bookList[2].code);
    // The books' scheduled turn comes in the third minute, so an arrival within 1.1 seconds cannot
    // be due to it.
    RunSeconds(1.1);
    EXPECT_EQ(OnServer().book[2].level, 1);
}

TEST_F(SavingTest, ABusyPlayerOnASlowLineKeepsADrawWaitingForTwoSavesAtMost)
{
    constexpr double Latency = 0.3;
    Player().goods.diamond = 1000;
    services.Inject({.kind = Fault::Delay, .times = Fault::Always, .seconds = Latency});
    // Presses come faster than the line answers, so merging has to keep the queue down to one save
    // under way and one waiting.
    Player().CallRepeatedly("press", 0, 0.2, [this] { Saves().Send({{Upload::Status}, true}); });
    RunSeconds(30);

    const double asked = Time().RealSeconds();
    EXPECT_TRUE(Ask(Api().GetGacha("hat", 10)));
    // Two saves and the draw itself take 3 * 0.3 = 0.9 seconds, and the limit of 1.05 leaves half
    // a delay for the frames in between.
    EXPECT_LT(Time().RealSeconds() - asked, 3.5 * Latency);
}

TEST_F(SavingTest, AChangeThatNeverComesToRestIsSavedAllTheSame)
{
    // Additions 0.05 seconds apart never allow the rest that otherwise starts a save. Three saves
    // in 16 seconds, if evenly spaced, mean a gap of more than 4 and at most 5.3 seconds.
    Player().CallRepeatedly("hold", 0, 0.05, [this] { Saves().Add({{Upload::Status}}); });
    RunSeconds(16);
    EXPECT_EQ(CountRequests("item_proc"), 3);
}

TEST_F(SavingTest, AnAddedListBringsItsCompanionAndIsFollowedUpOnce)
{
    Player().InitializeAttr();
    RunSeconds(0.1);
    const double power = Player().attr.PowerDmg();
    int refreshes = 0;
    Player().attr.refreshed.Listen(Player(), [&] { ++refreshes; });

    // No frame passes between the presses, so a hundred additions end in one save and one refresh.
    // `infqu` is the companion that the stats bring, and the messages are joined by newlines in
    // the order of the presses.
    for (int press = 1; press <= 100; ++press) {
        ++Player().statusList[0].level;
        Saves().Add({{Upload::Status}, true, fmt::format("press {}", press)});
    }
    RunSeconds(1.5);
    EXPECT_THAT(LastKeys("item_proc"), ElementsAre("money", "stats", "infqu", "item_msg"));
    EXPECT_THAT(DecodeForm(requests.back().body),
                testing::Contains(testing::Pair("item_msg", testing::EndsWith("press 99\npress 100"))));
    EXPECT_GT(Player().attr.PowerDmg(), power);
    EXPECT_EQ(refreshes, 1);

    Hunt();
    Ask(SynchronousManager::Instance()->SynchronizationSave(true));
    RunSeconds(0.1);
    EXPECT_EQ(refreshes, 1) << "one that arrives in a dungeon would replace the mode's pages";
}

TEST_F(SavingTest, NoLoadTakesBackWhatTheFightGave)
{
    Hunt();
    Player().questList[0].progress = 1000;
    // The server does not have these gains yet, so each reply carries older values than the player
    // holds.
    for (const Upload list : {Upload::Book, Upload::Quest, Upload::Hat})
        EXPECT_TRUE(Ask(Api().Load(list)));
    EXPECT_TRUE(Ask(Api().LoadGoodsType(GoodsType::Money)));

    services.Inject({.kind = Fault::Delay, .path = "user_info", .seconds = 1});
    InBackground(Api().LoadGoods(false));
    // The load is half way when the level changes, and its reply still holds the level from
    // before.
    RunSeconds(0.5);
    Player().statusList[0].level = 7;
    Saves().Add({{Upload::Status}});
    RunSeconds(2);

    // Saving once more exposes a loss, as values that a load had reset would now reach the server.
    Ask(SynchronousManager::Instance()->SynchronizationSave(true));
    ExpectHuntsSaved(1);
    EXPECT_EQ(OnServer().infqu[0].progress, 1000);
    EXPECT_EQ(OnServer().stats[0].level, 7);
}

TEST_F(SavingTest, AReloadedAccountKeepsWhatWasAchievedAndChosenMeanwhile)
{
    services.Inject({.kind = Fault::Delay, .path = "user_info", .seconds = 1});
    InBackground(Api().LoadUser());
    RunSeconds(0.5);
    GameData::Account& account = Player().account;
    account.petOpen = "Y";
    account.maxRaid = account.maxDefense = 50;
    InBackground(Api().SavedJobPage(2));
    // The changes were made at 0.5 seconds, and the reply that was asked for before them arrives
    // at 1. At 1.1 seconds it has been taken in.
    RunSeconds(0.6);
    EXPECT_EQ(std::tie(account.petOpen, account.maxRaid, account.maxDefense, account.jobPage),
              std::tuple("Y", 50, 50, 2));
}

TEST_F(SavingTest, EveryRestartSavesFirstButNoServerCanHoldItUp)
{
    const auto loseAReply = [&] {
        services.Inject({Fault::LoseReply, "time_info"});
        Ask(Api().LoadTime());
    };
    const auto askForIt = [] { UIManager::Instance()->MoveIntro(); };
    // The server's data outlives the restart, so the second cause must find two hunts stored.
    int hunts = 0;
    for (const std::function<void()>& cause : std::vector<std::function<void()>>{loseAReply, askForIt}) {
        Hunt();
        cause();
        RunSeconds(21);
        EXPECT_EQ(world->HowItEnded(), Ending::Restart);
        AfterRestart();
        ExpectHuntsSaved(++hunts);
    }

    // An answer would take 100 seconds, yet the restart comes within 11, so the wait for the save
    // has a limit.
    services.Inject({.kind = Fault::Delay, .times = Fault::Always, .seconds = 100});
    askForIt();
    RunSeconds(11);
    EXPECT_EQ(world->HowItEnded(), Ending::Restart);
}

TEST_F(SavingTest, GoodsThatTheServerRefusesAreTakenBackAndSavedAgain)
{
    // The server turns down 30 of the gold and 3 of the weapons, which leaves 100 - 30 = 70 and 5
    // - 3 = 2. The second request is the one that carries the corrected amounts.
    services.Change([](auto& switches) { switches.refusedGoods = {{"gold", "", "30"}, {"equip", "w_item2", "3"}}; });
    Player().goods.gold = 100;
    Player().weaponList[1].count = 5;
    EXPECT_TRUE(Ask(Api().SaveItemProc({{Upload::Weapon}, true})));
    RunSeconds(1);
    EXPECT_EQ(CountRequests("item_proc"), 2);
    EXPECT_EQ(OnServer().money->gold, 70);
    EXPECT_EQ(OnServer().weapon[1].count, 2);
}

TEST_F(SavingTest, AFloorThatEarnsASlotBringsItAlongAndAReplayKeepsItsRoll)
{
    // Sets the highest floor of both dungeons, saves them and reads back which slots have a grade
    // above 0. An entry joins category, index and grade, as in `authority0 grade 1`.
    const auto openSlots = [&](int building, int prison) {
        Player().dungeonList.Find(std::string_view("building"))->maxStage = building;
        Player().dungeonList.Find(std::string_view("prison"))->maxStage = prison;
        Ask(Api().SaveItemProc({{Upload::Dungeon}}, {.isDungeonBuilding = true, .isDungeonPrison = true}));
        std::set<std::string> open;
        for (const DBData::JobStatus& slot : OnServer().job)
            if (slot.grade > 0)
                open.insert(fmt::format("{}{} grade {}", slot.category, slot.index, slot.grade));
        return open;
    };
    EXPECT_THAT(openSlots(1, 1), ElementsAre());
    EXPECT_THAT(openSlots(20, 12), ElementsAre());
    EXPECT_THAT(openSlots(21, 11), UnorderedElementsAre("1 grade 1", "authority0 grade 1"));
    // The same floors are saved again, and the slot must keep this 5 instead of going back to
    // grade 1.
    Player().jobStatusList[1].grade = 5;
    EXPECT_THAT(openSlots(21, 11), testing::Contains("1 grade 5"));
}

TEST_F(SavingTest, EachKindCarriesItsCompanionsAndRedrawsItsOwnViews)
{
    std::string heard;
    Subscribe(Player(), UI::TopGoodsRefresh, [&] { heard += " +bar"; });
    Subscribe(Player(), UI::MoonStoneRefresh, [&] { heard += " +moon"; });
    Subscribe(Player(), List::Hat, [&] { heard += " +hats"; });
    const auto sent = [&](Task<Reply<>> save) {
        EXPECT_TRUE(Ask(std::move(save)));
        // Taking `heard` out and emptying it leaves each expectation with the redraws of its own
        // save, written after the keys.
        return fmt::format("{}{}", fmt::join(LastKeys("item_proc"), " "), std::exchange(heard, ""));
    };
    EXPECT_EQ(sent(Api().Save(Upload::Status, true)), "money stats infqu +bar");
    EXPECT_EQ(sent(Api().Save(Upload::Connect, true)), "money conect +bar +moon");
    EXPECT_EQ(sent(Api().Save(Upload::Quest, true)), "money infqu +bar");
    EXPECT_EQ(sent(Api().Save(Upload::Tutorial, false)), "tutorial");
    EXPECT_EQ(sent(Api().SaveDungeon(DungeonType::Supply, true)), "money infqu_today dungeon item_msg +bar");
    EXPECT_EQ(sent(Api().SaveOfflineReward({{Upload::Hat}, true})), "money hat book item_msg +bar +hats");
    EXPECT_EQ(sent(Api().SaveConfig({.key = "dice_game"})), "default_config");
    // Sleep mode stays on from here, so this check has to come last: the money is still sent, but
    // the bar is not redrawn.
    Service<SleepState>().sleepMode = true;
    EXPECT_EQ(sent(Api().SaveItemProc({.money = true})), "money");
}

TEST_F(SavingTest, FactsOfTheAccountAreThereAfterARestart)
{
    EXPECT_TRUE(Ask(Api().SavedJobPage(3)));
    EXPECT_TRUE(Ask(Api().SaveStartGame()));
    EXPECT_TRUE(Ask(Api().SavePetOpen()));
    EXPECT_TRUE(Ask(Api().SavedRaid(7.6)));
    // The order matters, since a run of 0 after the 2,000,000 must not lower the record.
    for (const int kills : {2'000'000, 0})
        EXPECT_TRUE(Ask(Api().SaveInfiniteDefense(kills)));
    EXPECT_EQ(Player().account.maxDefense, 2'000'000);
    StorePreset(PresetKind::Job, {}, 0); // As on a device that has missed the choice.

    const GameData::Account& account = AfterRestart().account;
    EXPECT_EQ(account.jobPage, 3);
    EXPECT_EQ(StoredPreset(PresetKind::Job), 3);
    EXPECT_EQ(account.petOpen, "Y");
    // It was sent as 7.6, so the fraction is not simply cut off.
    EXPECT_EQ(account.maxRaid, 8);
    EXPECT_EQ(Api().startGame, "Y");
    EXPECT_EQ(Player().userInfoMyRank.day.at(0).max, "8");
}
