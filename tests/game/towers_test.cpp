/*
 * Checks the rules of towers, temples and mimics twice over: first as plain functions on a
 * PlayerData and the real tables, then in a running game with a veteran player. The runs enter a
 * dungeon scene, decide it through KillAll or the clock, and look at the popup, the goods and the
 * record that follow. Several restart the game afterwards, so that what they compare has come back
 * from the services. Time matters throughout, as floors have limits and the daily records start
 * over at midnight.
 */
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/battle/stage_rewards.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/daily_rules.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/tower_rules.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/startup/boot.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

using namespace game;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;

namespace {

TEST(TowerRules, OnlyTheLastFloorOfAGradePromotes)
{
    const Tower building(SceneType::BuildingScene, RealTables());
    const Tower prison(SceneType::PrisonScene, RealTables());
    // Floor 9 lies within a grade and 10 ends it. Floor 5000 is beyond the prison's table and is
    // taken as its last, which has no further grade to give.
    EXPECT_EQ(building.Promotion(building.Floor(9)), std::nullopt);
    EXPECT_EQ(building.Promotion(building.Floor(10)), "사원");
    EXPECT_EQ(prison.Promotion(prison.Floor(10)), "7급");
    EXPECT_EQ(prison.Promotion(prison.Floor(5000)), std::nullopt);
}

TEST(TowerRules, AFloorBeyondTheTableIsItsLastAndStillLeadsOn)
{
    const Tower building(SceneType::BuildingScene, RealTables());
    PlayerData player;
    // Far more than the table holds, so the reward comes from the last row while the count still
    // goes on to 501.
    player.dungeonList.Add({.type = "building", .maxStage = 500});
    building.Clear(player);
    EXPECT_EQ(building.NextFloor(player), 501);
    EXPECT_EQ(player.goods.diamond, building.Floors().Last()->goodsCount);
}

TEST(TempleRules, TheDrawWalksFromTheLastEntryAndNeverPastTheFirst)
{
    // A rate of 40 covers rolls up to 4000, so 4000 still draws the last entry and 4001 passes on
    // to the first. Together the rates reach only 7000, yet 9000 also gives the first, because the
    // walk stops there.
    const TableData::DailyDungeon floor{.equipList = {"first", "last"}, .equipRate = {30, 40}};
    for (const auto& [roll, drawn] : {std::pair{0.0f, "last"}, {4000, "last"}, {4001, "first"}, {9000, "first"}})
        EXPECT_EQ(DrawOrora(floor, roll), drawn) << roll;
}

TEST(TempleRules, TheLikeliestForceIsNotTheRarest)
{
    EXPECT_EQ(LikeliestOrora(*RealTables().dailyDungeonInfo.GetDailyDungeon(1, 5)), "o_item5");
    // A floor without entries gives an empty name.
    EXPECT_EQ(LikeliestOrora({}), "");
}

TEST(TempleRules, AClearTakesAnEntryUnlessMidnightCameBetween)
{
    struct Case {
        int today, playCount, playLevel, countAfter, levelAfter;
    };
    // The cleared floor belongs to day 1. On the same day an entry is used and the level rises, 3
    // and 3 becoming 2 and 4, but level 5 is the highest and stays. On day 2 the record starts
    // over with 5 entries at level 1, and the old floor neither takes an entry nor raises the
    // level. The 60 are paid in every case.
    for (const Case& is : {Case{1, 3, 3, 2, 4}, Case{1, 1, 5, 0, 5}, Case{2, 3, 3, 5, 1}, Case{2, 5, 1, 5, 1}}) {
        PlayerData player;
        GameRandom random(1);
        // A reference into the player's list, so it shows what the clear has changed.
        const auto& record =
            player.dailyDungeonList.Add({.dungeonCode = "force", .playCount = is.playCount, .playLevel = is.playLevel});
        ClearTempleFloor(player, RealTables(), {.daily = 1, .rewardCount = 60}, is.today, random);
        EXPECT_THAT(std::pair(record.playCount, record.playLevel), FieldsAre(is.countAfter, is.levelAfter));
        EXPECT_EQ(player.goods.buffCoin, 60);
    }
}

TEST(MimicRules, GoldAndSoulsGrowWithTheStageAndOnlyAnEntryPays)
{
    PlayerData player;
    player.account.maxStage = 20;
    player.dailyDungeonList.Add({.dungeonCode = "mimic", .playCount = 1});
    EXPECT_THAT(PayMimicRun(player, RealTables(), {4, 2, 3, 0, 0})->amounts, ElementsAre(40'000, 200, 90, 0, 1));
    // The first call used up the single entry, so the second pays nothing and the gold stays at
    // 40'000.
    EXPECT_FALSE(PayMimicRun(player, RealTables(), {4, 2, 3, 0, 0}));
    EXPECT_EQ(player.goods.gold, 40'000);
    EXPECT_EQ(player.goods.key, 1);
}

TEST(MimicRules, ARollBeyondTheRatesIsNoKeyMimic)
{
    // One past the end of the rates, so no entry is hit and the diamond mimic is the fallback.
    EXPECT_EQ(DrawMimic(RealTables(), 10'001)->name, "diaMimic");
}

/// The veteran, who stands still unless he is told to play by himself.
struct DungeonRun : DrivenTest {
    DungeonRun() : DrivenTest(game::Boot) {}

    // The clock is set before the player is loaded, so that the daily records are made for the
    // right day. The default is a Monday.
    void Arrive(std::string_view time = "2026-06-01T12:00:00")
    {
        Play(
            {"language English", fmt::format("clock {}", time), "player tests/players/veteran.json", "go BattleScene"});
    }

    static DataManager& Data() { return *DataManager::Instance(); }
    static bool IsOpen(UIType popup) { return UIManager::Instance()->IsOpenUI(popup); }
    // A reference, so tests can also set the floor. The tower must already be in the player's
    // list.
    static int64_t& BestFloor(std::string_view tower) { return Data().dungeonList.Find(tower)->maxStage; }

    // Health is cut to 1 before each hit, so the strength of the monster does not matter. The hit
    // is repeated until it dies, in case one is not enough.
    static void KillAll()
    {
        for (Character* monster : Arena::Current()->Candidates())
            while (monster->IsLive()) {
                monster->currentHp = 1;
                monster->Damage(SkillCode::BaseAttack, 1, false);
            }
    }
};

TEST_F(DungeonRun, AFloorLastsItsTimeAndThenLeadsBackUnpaid)
{
    Arrive();
    Do("go BuildingScene");
    // The floor's time is measured from the end of the realigning. It is still running after 45.8
    // seconds and over after 46.2.
    ASSERT_TRUE(RunUntil([] { return !Fighter::Local()->isRealignTime; }, 3));
    RunSeconds(45.8);
    EXPECT_FALSE(GameManager::Instance()->IsBattleScene());
    RunSeconds(0.4);
    EXPECT_TRUE(GameManager::Instance()->IsBattleScene());
    RunSeconds(2);
    EXPECT_TRUE(IsOpen(UIType::PopupBuilding));
    // The veteran's floor before the attempt, so the lost run changed nothing.
    EXPECT_EQ(BestFloor("building"), 35);
}

TEST_F(DungeonRun, AWinTakesBackTheQuestionOfWithdrawalAndOutlastsAFailingSave)
{
    Arrive();
    // The button raises the question of withdrawal, which is still open when the monsters die. The
    // first save after the win is set to fail.
    Play({"go BuildingScene", "run 3", "tap BossSpawnBtn", "run 0.1", "fail item_proc 1"});
    const int64_t keys = Data().goods.key;
    KillAll();
    RunSeconds(60);
    // One window on the stack means that the question was closed, not just covered by the result.
    EXPECT_EQ(UIManager::Instance()->StackUICount(), 1);
    EXPECT_TRUE(IsOpen(UIType::PopupBuildingClear));

    // After a restart the progress can only come from the services, so the failed save must have
    // been repeated within the minute.
    Play({"restart", "go BattleScene"});
    EXPECT_EQ(BestFloor("building"), 36);
    EXPECT_EQ(Data().goods.key, keys + 3);
}

TEST_F(DungeonRun, ATowerSweepsTheSupplyRaidOnceThatHasABestRun)
{
    Arrive();
    EntryPopup* tower = OpenEntry(SceneType::PrisonScene);
    const int64_t keys = Data().goods.key;
    InBackground(tower->GetSweep());
    // Without a best run there is nothing to sweep, and the key must not be spent.
    EXPECT_EQ(Data().goods.key, keys);

    RecordSupply(Data(), *TableManager::Instance(), 100);
    InBackground(tower->GetSweep());
    Do("run 0.5");
    EXPECT_TRUE(IsOpen(UIType::PopupSupplyClear));
    EXPECT_EQ(Data().goods.key, keys - 1);
}

TEST_F(DungeonRun, ThePrisonsLastFloorPromotesAndHasNoNext)
{
    Arrive();
    // The prison's last floor. Winning it shows the promotion but no button for another, and
    // entering the tower again is refused.
    BestFloor("prison") = 60;
    Do("go PrisonScene");
    KillAll();
    RunSeconds(0.5);
    EXPECT_THAT(Do("read GradeTxt"), HasSubstr("Promoted"));
    EXPECT_ANY_THROW(Do("read RetryBtn"));

    Play({"tap ExitBtn", "go BattleScene"});
    EXPECT_ANY_THROW(Do("go PrisonScene"));
}

TEST_F(DungeonRun, APromotionPointsToTheRanksOnceTheyAreOpen)
{
    Arrive();
    const auto isLitAfterPromotionOnStage = [this](int stage) {
        // Put out first, so that only the promotion which follows can light it.
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Job);
        Data().account.maxStage = stage;
        // Floor 10 is one that promotes, so both calls win the same grade and differ only in the
        // player's stage.
        BestFloor("building") = 10;
        Play({"go BattleScene", "go BuildingScene"});
        KillAll();
        RunSeconds(0.5);
        return RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Job);
    };
    EXPECT_TRUE(isLitAfterPromotionOnStage(17));
    EXPECT_FALSE(isLitAfterPromotionOnStage(16));
    // The promotion at stage 16 left the dot dark; it is made up for when the unlock is announced.
    AnnounceUnlocks(16);
    EXPECT_TRUE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Job));
}

TEST_F(DungeonRun, ThursdaysBossIsOutlastedByHandAndEachTouchCostsTime)
{
    Arrive("2026-06-04T12:00:00");
    // Automatic play is switched off on the way in, so the hero does not fight by himself.
    Play({"tap AutoButton", "go ForceScene"});
    ASSERT_TRUE(RunUntil([] { return !Fighter::Local()->isRealignTime; }, 3));
    EXPECT_TRUE(Fighter::Local()->IsManualMode());
    // Kept from before the boss is hidden. While inactive it cannot touch the hero, so the only
    // contact is the tenth of a second in which it is placed on him.
    Object& boss = Arena::Current()->Candidates().front()->Owner();
    boss.SetActive(false);
    RunSeconds(2.2);
    boss.SetWorldPosition(Fighter::Local()->Position());
    boss.SetActive(true);
    RunSeconds(0.1);
    EXPECT_NEAR(Hud<BossBar>().CurrentAdventTimer(), 0.9f, 0.02f);
    boss.SetActive(false);
    // With the boss hidden again the rest is plain waiting: not over after 14 seconds, but within
    // the next 0.4.
    EXPECT_FALSE(RunUntil([] { return IsOpen(UIType::PopupForceDailyDungeonClear); }, 14));
    EXPECT_TRUE(RunUntil([] { return IsOpen(UIType::PopupForceDailyDungeonClear); }, 0.4));
}

TEST_F(DungeonRun, ATempleFloorOfYesterdayPaysAsItWasAndLeadsOut)
{
    Arrive();
    Data().dailyDungeonList.Find("force")->playLevel = 3;
    Do("go ForceScene");
    const int64_t stones = Data().goods.buffCoin;
    // The day changes while the floor is being played, and the record is replaced by a fresh one
    // with 5 entries at level 1.
    Data().yoil = 2;
    *Data().dailyDungeonList.Find("force") = {"day", "force", 5, 1};
    Do("clock 2026-06-02T00:00:05");
    KillAll();
    RunSeconds(0.5);
    // The floor still pays its 60, but the new day's level stays at 1. Retrying then leads out to
    // the battle, because the floor belonged to the day before.
    EXPECT_EQ(Data().goods.buffCoin, stones + 60);
    EXPECT_EQ(Data().dailyDungeonList.Find("force")->playLevel, 1);

    Play({"tap RetryBtn", "run 1.1"});
    EXPECT_TRUE(GameManager::Instance()->IsBattleScene());
}

TEST_F(DungeonRun, ANewDayThatComesWithAFloorsSaveStartsTheTempleOver)
{
    Arrive("2026-06-01T23:59:50");
    // Ten seconds before midnight plus twenty of waiting, so the win falls on the next day. Unlike
    // the test above, the record is not replaced by hand but has to come with the save.
    Play({"go ForceScene", "run 20"});
    KillAll();
    Play({"run 2", "tap RetryBtn", "run 3"});
    EXPECT_EQ(Do("read Info/StageNameTxt"), "Tuesday's Force Temple: Floor 1");

    Play({"restart", "go BattleScene"});
    // Read after a restart, so the fresh record of 5 entries at level 1 is what the services hold
    // too.
    EXPECT_THAT(DailyRecord(Data(), TempleRecord), FieldsAre("day", "force", 5, 1));
}

TEST_F(DungeonRun, OnlyAMimicThatHasComeBackChases)
{
    Arrive();
    Data().account.petOpen = "N";
    Do("go MimicScene");
    const auto stateWhenHit = [](Character& mimic) {
        // Enough health to survive the hit, so the state tells how the mimic reacts and not that
        // it died.
        mimic.currentHp = 100;
        mimic.Damage(SkillCode::BaseAttack, 1, false);
        return mimic.actionState;
    };
    // The same object is used before and after its death, as a mimic that returns is the old one
    // revived. It takes about six seconds.
    Character& mimic = *Arena::Current()->Candidates().front();
    EXPECT_EQ(stateWhenHit(mimic), ActionState::Idle);
    KillAll();
    RunSeconds(6.1);
    EXPECT_EQ(stateWhenHit(mimic), ActionState::Tracking);
}

TEST_F(DungeonRun, OnlyTheFirstMimicOfARunHasTheKey)
{
    Arrive();
    Do("go MimicScene");
    const auto keys = [] {
        return std::ranges::count_if(BattleManager::Instance()->monsterArray,
                                     [](const Ref<Monster>& mimic) { return mimic->Traits().info.name == "keyMimic"; });
    };
    EXPECT_EQ(keys(), 1);
    KillAll();
    // The replacements are counted right after the kill, and the key mimic must not be drawn among
    // them again.
    EXPECT_EQ(keys(), 0);
}

TEST_F(DungeonRun, AWeakerRunOfTheDamageMeterLeavesTheBest)
{
    Arrive();
    // A best that no run of five seconds can reach.
    PrefsUtil::SetDouble("saved_damagemeter_normal_max_damage", 1e100);
    Play({"go DamageMeterScene", "tap AutoButton", "run 5"});
    // Ends the run at once instead of waiting for its time to go by.
    Hud<BossBar>().SetCurrentAdventTimer(0);
    RunSeconds(0.1);
    EXPECT_GT(PrefsUtil::GetDouble("saved_damagemeter_normal_prev_damage"), 0);
    EXPECT_EQ(PrefsUtil::GetDouble("saved_damagemeter_normal_max_damage"), 1e100);
    // The ordinary meter and the one for bosses keep separate records, and this run must leave the
    // other's alone.
    EXPECT_FALSE(PrefsUtil::HasKey("saved_damagemeter_boss_prev_damage"));
}

TEST_F(DungeonRun, AStunDoesNotFreezeTheTrainingRobot)
{
    Arrive();
    Play({"go DamageMeterScene", "run 1"});
    Monster& robot = *BattleManager::Instance()->monsterArray.front();
    robot.SpawnShock();
    // The stun is registered, yet the animation keeps its full speed of 1.
    EXPECT_TRUE(robot.isShock);
    EXPECT_EQ(robot.Owner().FindNamed("Skeleton")->Get<Skeleton>()->timeScale, 1);
}

} // namespace
