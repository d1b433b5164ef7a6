/*
 * Checks what the hero earns without being played. The first tests call the income functions on a
 * bare PlayerData with a seeded random source; the others boot the game with a veteran and compare
 * his kills, gold and records before and after time has passed. The kill record links the parts:
 * the sleep screen measures the hunt for five minutes, keeps the kills per minute for the stage
 * and pays by that rate, and the income for time away starts from such a record too.
 */
#include "engine/draw/camera.h"
#include "engine/sound/sound.h"
#include "game/battle/battle_messages.h"
#include "game/battle/fighter.h"
#include "game/battle/stage_arena.h"
#include "game/core/prefs_util.h"
#include "game/core/rand_util.h"
#include "game/core/scene_type.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/kill_record.h"
#include "game/data/presets.h"
#include "game/data/record_kinds.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/scene_moves.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/idle/idle_income.h"
#include "game/server/network_manager.h"
#include "game/startup/boot.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

using namespace game;
using testing::ElementsAre;
using testing::Pair;

namespace {

struct IdleIncomeTest : testing::Test {
    IdleIncome Roll(IdleHunt::Kind kind, double kills)
    {
        return RollIdleIncome(player, {}, RealTables(), stage, {kind, kills, 2}, random);
    }

    PlayerData player;
    TableData::StageInfo stage{.stageNo = 7, .monsterCode = {1, 2, 3}, .normalMonHp = 600, .dropItemGrade = 4};
    GameRandom random{1};
};

TEST_F(IdleIncomeTest, KillsFollowTheRecordOrElseTheHerosPower)
{
    const struct {
        float record;
        double power;
        double minutes;
        double kills;
    } cases[] = {{100, 1, 60, 5400},    {70, 601, 10.5, 945},    {0, 300, 10.5, 735},
                 {0, 200, 10.5, 472.5}, {0, 0, 1800, 1440 * 45}, {100, 1, -5, 0}};
    DBData::ConfigData& row = player.configList.Add({.key = std::string(KillRecordKey), .type = "7"});
    // In kills a minute the first five cases come to 90, 90, 70, 45 and 45: a record of 100 serves
    // even at a power of 1, while a power of 601 exceeds the stage's 600 health, 300 is half of it
    // and 200 a third. The time ends at 1,440 minutes, so 1,800 pay no more than a day, and -5
    // pays nothing.
    for (const auto& [record, power, minutes, kills] : cases) {
        row.value1 = record;
        EXPECT_EQ(KillsWhileAway(player, power, stage, Minutes(minutes)), kills) << record << " " << power;
    }
}

TEST_F(IdleIncomeTest, TheBookGetsHalvesAwayAndEvenSharesAsleep)
{
    for (const int code : stage.monsterCode)
        player.bookList.Add({.code = code});
    // Away, each monster gets half of the kills, rounded down: 1001.5 / 2 gives 500. Asleep, the 5
    // kills are shared out as 2, 2 and 1, so that none is lost. Gold is paid at 2 a kill before
    // rounding, 1001.5 × 2 = 2003.
    EXPECT_THAT(Roll(IdleHunt::Away, 1001.5).kills, ElementsAre(Pair(1, 500), Pair(2, 500), Pair(3, 500)));
    EXPECT_THAT(Roll(IdleHunt::Asleep, 5).kills, ElementsAre(Pair(1, 2), Pair(2, 2), Pair(3, 1)));
    EXPECT_EQ(Roll(IdleHunt::Away, 1001.5).gold, 2003);
}

TEST_F(IdleIncomeTest, DropsComeAtTheirRatesAndEventCoinsStopAtTheLimit)
{
    stage.dropRatio = 3;
    stage.majangDropRatio = 10;
    stage.acheiveMajang = 5;
    player.goods.eventCoin = 79'990;
    // Of a million kills, 3 in 100 drop gear, 30,000 pieces or 10,000 of each of three kinds, and
    // 10 in 100 drop 5 stones, 500,000 in all. With 79,990 event coins held, 10 more reach the
    // limit of 80,000. The margins are about four standard deviations.
    const IdleIncome away = Roll(IdleHunt::Away, 1e6);
    for (const IdleIncome::Drop& drop : away.gear)
        EXPECT_NEAR(drop.count, 10'000, 400) << drop.code;
    EXPECT_EQ(away.gear[1].code, "h_item4");
    EXPECT_NEAR(away.magicStones, 500'000, 6000);
    EXPECT_EQ(away.eventCoins, 10);
    // Half of the rolls are moved down by ten points, and so succeed in 13 of 100 cases.
    EXPECT_NEAR(Roll(IdleHunt::Asleep, 1e6).gear[0].count, 65'000 / 3, 600);
}

struct Hunting : DrivenTest {
    Hunting() : DrivenTest(game::Boot) { Play({"player tests/players/veteran.json", "go BattleScene", "run 2"}); }
};

using OfflineReward = Hunting;

TEST_F(OfflineReward, IsPaidOnceWhateverBecomesOfItsSave)
{
    const auto killsInBook = [] {
        int64_t kills = 0;
        for (const GameData::Book& entry : DataManager::Instance()->bookList)
            kills += entry.count;
        return static_cast<double>(kills);
    };
    double oneReward = 0;
    for (const char* mishap :
         {"mend", "fail item_proc -1", "lose item_proc -1", "delay item_proc 5 -1", "refuse item_proc 500 -1"}) {
        const double before = killsInBook();
        Play({mishap, "suspend 36000", "run 7", "restart", "mend", "go BattleScene", "run 3"});
        // The second restart would bring to light a reward that is paid again or one that never
        // reached the save.
        Play({"restart", "go BattleScene", "run 3"});
        if (oneReward == 0)
            oneReward = killsInBook() - before;
        ASSERT_GT(oneReward, 10'000);
        EXPECT_NEAR(killsInBook() - before, oneReward, oneReward / 20) << mishap;
    }
}

TEST_F(OfflineReward, IsThatOfTheStageWhateverRanksADungeonHas)
{
    DataManager& player = *DataManager::Instance();
    player.jobStatusList.Load({{.tabNo = 0, .type = "goldRatio", .grade = 2, .value = 900}});
    // The supply run has the second set of ranks, which lacks the goldRatio of 900. Were the
    // reward reckoned with that set, the gold for the same ten hours would fall far behind.
    StorePreset(PresetKind::Job, "supply", 1);
    const auto gold = [&](std::string_view scene) {
        Play({scene, "run 2"});
        const double before = player.goods.gold;
        Play({"suspend 36000", "run 2"});
        return player.goods.gold - before;
    };
    const double onStage = gold("go BattleScene");
    EXPECT_NEAR(gold("go SupplyScene"), onStage, onStage / 100);
}

TEST_F(OfflineReward, PaysWhatTheRecordsHoldWhateverTheOfferSays)
{
    const auto isShown = [&] {
        NetworkManager::Instance()->Start(NetworkManager::API().WaitLoadOfflinePopup(std::chrono::hours(24)));
        Play({"run 2"});
        return UIManager::Instance()->IsOpenUI(UIType::PopupOfflineReward);
    };
    EXPECT_FALSE(isShown());
    // The offer names 24 hours both times. Nothing is shown until a row holds time away, and then
    // the popup gives that row's 7,200 s, which are 2 h.
    MergeConfigRow(*DataManager::Instance(), {.key = "time_away", .value1 = 7200});
    EXPECT_TRUE(isShown());
    EXPECT_EQ(Play({"read PopupOfflineReward/TimeTxt"}), "2 h 0 min");
}

using StageList = Hunting;

TEST_F(StageList, LeadsOutOfADungeon)
{
    Play({"go SupplyScene", "run 2"});
    Hud<SideMenu>().OpenSideView(SidePage::Stage);
    Play({"run 0.5", "drag Stages 0 -200", "run 1", "tap Stage104", "run 5", "read MenuBtn"});
    ASSERT_TRUE(StageArena::Current());
    EXPECT_EQ(StageArena::Current()->goingStageInfo->stageNo, 104);
    EXPECT_TRUE(Fighter::Local());
}

struct SleepScreen : Hunting {
    void ExpectAwake()
    {
        EXPECT_FALSE(Service<SleepState>().sleepMode);
        EXPECT_FALSE(Service<Screen>().layers);
        EXPECT_FALSE(Service<Screen>().mostLines);
        EXPECT_FALSE(Camera::Main()->layers);
        EXPECT_EQ(Service<Sounds>().CategoryVolume("music"), 1);
    }

    // Needs the sleep screen open, as the count is read from its text. The commas are taken out
    // because std::stoi stops at the first character that is no digit and would read 1,234 as 1.
    int KillsInAMinute()
    {
        const auto shown = [this] {
            std::string text = Play({"read KillText"});
            std::erase(text, ',');
            return std::stoi(text);
        };
        const int before = shown();
        Play({"run 60"});
        return shown() - before;
    }
};

TEST_F(SleepScreen, MeasuresTheHuntAndThenPaysWithoutIt)
{
    PrefsUtil::Set(PrefsKey::OfflineKillTime, 0);
    const DataManager& player = *DataManager::Instance();
    ShowSleepMode();
    // Back must not close the sleep screen. After 298 s there is no record yet; it is written when
    // the five minutes are full. From then on the hero is in manual mode and the rate is paid, so
    // a minute brings exactly the recorded number of kills.
    Play({"key back", "run 298"});
    EXPECT_EQ(KillRecordOf(player, player.account.stage), 0);
    Play({"until Measured 2", "run 2"});
    const float record = KillRecordOf(player, player.account.stage);
    ASSERT_GT(record, 30);
    EXPECT_TRUE(Fighter::Local()->IsManualMode());

    const double gold = player.goods.gold;
    EXPECT_EQ(KillsInAMinute(), record);
    EXPECT_GT(player.goods.gold, gold);

    Play({"drag LockOnSlider 300 0"});
    EXPECT_TRUE(Service<SleepState>().sleepMode);
    Play({"drag LockOnSlider 480 0", "run 0.1"});
    ExpectAwake();
    EXPECT_FALSE(Fighter::Local()->IsManualMode());

    const double earned = player.goods.gold;
    Play({"close", "restart", "go BattleScene"});
    EXPECT_GE(DataManager::Instance()->goods.gold, std::floor(earned));
}

TEST_F(SleepScreen, PaysASlowHunterAndAFastOneByTheirRates)
{
    PrefsUtil::Set(PrefsKey::OfflineKillTime, 0);
    EnterQuickStage(170); // Its monsters are too strong for him, so only the kills below count.
    Play({"run 5"});
    const int lastOfThree = StageArena::Current()->goingStageInfo->monsterCode.back();
    // The slower rate has to come first, since a stage keeps its best record. The messages make up
    // five minutes of kills: 5 × 21 = 105 are recorded as 21 a minute, of which a third, 7, goes
    // to the last monster.
    for (const int killsPerMinute : {21, 145}) {
        ShowSleepMode();
        for (int kill = 0; kill < 5 * killsPerMinute; ++kill)
            Publish(SleepStatus::Index, SleepCount::Kill);
        Play({"until Measured 310", "run 2"});
        const int inTheBook = DataManager::Instance()->GetBookInfo(lastOfThree)->count;
        EXPECT_EQ(KillsInAMinute(), killsPerMinute);
        EXPECT_NEAR(DataManager::Instance()->GetBookInfo(lastOfThree)->count - inTheBook, killsPerMinute / 3, 1);
        Play({"drag LockOnSlider 480 0", "run 0.1"});
    }
}

TEST_F(SleepScreen, KeepsTheBestRateOfAStageUpToItsLimit)
{
    PrefsUtil::Set(PrefsKey::OfflineKillTime, 0);
    const auto recordAfter = [this](int furtherKills) {
        ShowSleepMode();
        for (int kill = 0; kill < furtherKills; ++kill)
            Publish(SleepStatus::Index, SleepCount::Kill);
        Play({"until Measured 310", "run 2", "drag LockOnSlider 480 0", "run 0.1"});
        return KillRecordOf(*DataManager::Instance(), DataManager::Instance()->account.stage);
    };
    // 10,000 kills in five minutes are 2,000 a minute, which is cut to 1,100. The second, slower
    // measurement leaves that record alone.
    EXPECT_EQ(recordAfter(10'000), 1100);
    EXPECT_EQ(recordAfter(0), 1100);
}

TEST_F(SleepScreen, FollowsTheHeroToTheNextStage)
{
    ShowSleepMode();
    StageArena::Current()->RefreshNextStageInfoApply(104);
    Play({"until \"Stage 104\" 2"});
}

TEST_F(SleepScreen, EndsWhenTheStageIsEnteredAnew)
{
    ShowSleepMode();
    EnterQuickStage(103);
    Play({"run 5"});
    ExpectAwake();
    EXPECT_EQ(StageArena::Current()->goingStageInfo->stageNo, 103);
}

TEST_F(SleepScreen, ShowsMessageBoxesAndEndsWithItsScene)
{
    ShowSleepMode();
    UIManager::Instance()->ShowMessageBox({.text = Raw("Wake up")});
    Play({"run 0.5"});
    EXPECT_THAT(*Service<Screen>().layers, testing::Contains(Layer("UIPopup")));
    Play({"tap Ok", "run 0.5"});
    EXPECT_THAT(*Service<Screen>().layers, ElementsAre(Layer("sleep")));

    SceneMoveManager::Instance()->ChangeScene(SceneType::TitleScene);
    Play({"run 3"});
    // The restriction to the sleep layer has to go with the battle scene, or the title would not
    // be drawn.
    EXPECT_FALSE(Service<SleepState>().sleepMode);
    EXPECT_FALSE(Service<Screen>().layers);
}

} // namespace
