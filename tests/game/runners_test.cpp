/*
 * Checks the dungeons with runners, the mine cart and the keys at three depths. Bare rule tests
 * give a PlayerData to the functions that record and pay runs. TargetTest puts runners and carts
 * into a small world with a hero at the origin and follows their positions as time is stepped on.
 * KeyDungeon boots the whole game and plays complete runs and sweeps, where uploads can be delayed
 * or refused and the keys spent show what was charged. In those tests a position or count holds
 * only for the moment reached, so the lengths of the waits are part of what is checked.
 */
#include "engine/scene/template.h"
#include "game/battle/damage_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/hitable_object.h"
#include "game/battle/room_objects.h"
#include "game/core/constants.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/def_monster.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/mine_cart.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;

namespace {

TEST(DefenseRules, OnlyAFullClearHasABonusWhichIsRounded)
{
    // The bonus is a fifth of the stones: 7 gives 1.4 and so 1, 13 gives 2.6 and so 3. A run that
    // is not full gets none, however many stones it has.
    EXPECT_EQ((DefenseRun{240, 7, true}.Bonus()), 1);
    EXPECT_EQ((DefenseRun{240, 13, true}.Bonus()), 3);
    EXPECT_EQ((DefenseRun{239, 13, false}.Bonus()), 0);
}

TEST(DefenseRules, OnlyAFullClearOfTheHighestLevelOpensTheNext)
{
    struct Case {
        int maxStage, level;
        bool isFull;
        int stageAfter, maxStageAfter;
    };
    // A full clear stores its level as the stage, a failed run stores 0. The highest stage rises
    // only when the highest level itself is cleared, and it stays at 10 after the last one.
    for (const Case& is : {Case{3, 3, true, 3, 4}, {3, 2, true, 2, 3}, {3, 3, false, 0, 3}, {10, 10, true, 10, 10}}) {
        PlayerData player;
        const auto& record = player.dungeonList.Add({.type = "defense", .maxStage = is.maxStage});
        RecordDefense(player, RealTables(), is.level, {100, 100, is.isFull});
        EXPECT_THAT(std::pair(record.stage, record.maxStage), FieldsAre(is.stageAfter, is.maxStageAfter));
    }
}

TEST(DefenseRules, TheBestRunIsThatWithTheMostStones)
{
    PlayerData player;
    // The best run stands in the middle, has the fewest kills and is not a full clear, so neither
    // order nor kills nor clearing can pick it by chance.
    for (const DefenseRun& run : {DefenseRun{240, 400, true}, {90, 500, false}, {240, 450, true}})
        RecordDefense(player, RealTables(), 1, run);
    EXPECT_THAT(BestDefenseRun(player), FieldsAre(90, 500, false));
}

TEST(SupplyRules, HitsPayByTheBestStageAndTheArtifact)
{
    PlayerData player;
    player.account.maxStage = 250;
    // 100 hits times the best stage of 250.
    EXPECT_EQ(SupplyStones(player, RealTables(), 100), 25'000);

    Tables tables;
    // Level 3 at 5 per level adds 15 percent: 25,000 becomes 28,750.
    tables.artifactInfoData2.SetCollection({{.index = 15, .value = 5}});
    player.artifactList.Add({.index = 15, .artifactType = "AddDropSupply", .level = 3});
    EXPECT_EQ(SupplyStones(player, tables, 100), 28'750);

    RecordSupply(player, tables, 100);
    // A run with fewer hits must leave the record of 100 as it is.
    RecordSupply(player, tables, 99);
    EXPECT_THAT(DungeonRecord(player, SupplyRecord), FieldsAre("supply", 3, 3, 100, 28'750, false));
}

TEST(SupplyRules, TheCartsLongNumbersHaveLetters)
{
    // Eight digits are still written out. From 1e8 on, letters mark groups of four digits, a for
    // 1e4 up to d for 1e16, and the two highest groups are shown, even when the lower is 0: 2.5e19
    // is 2500 times 1e16.
    EXPECT_EQ(GetLetteredDamageText(99'999'999), "99999999");
    EXPECT_EQ(GetLetteredDamageText(1e8), "1b0a");
    EXPECT_EQ(GetLetteredDamageText(2.5e19), "2500d0c");
}

/// A hero who stands still at the origin, and whose every hit deals 100.
struct TargetTest : WorldTest {
    TargetTest()
    {
        UseRealTables();
        Make(R"({"WalkArea": {"outline": [[-20, -20], [20, -20], [20, 20], [-20, 20]]}})");
        Instantiate("Player");
        DataManager::Attr().combineAtk = 100;
        // With no misses, the tests can expect exact amounts of damage.
        DataManager::Attr().hitRate = 1;
    }

    // Starts a runner towards smaller x and counts its arrival at the line. The default health is
    // large enough that stray hits do not kill it.
    DefMonster& Runner(Vec2 position, double hp = 1e6)
    {
        DefMonster& runner = *Instantiate("ExtraMonster002").Get<DefMonster>();
        runner.Owner().position = position;
        runner.SetOut(hp, 0, -10, [this] { ++arrivals; });
        return runner;
    }

    // Members are set up before the constructor's body runs, so the arena already exists when the
    // player is created there.
    Arena& arena = Object::Create("Arena").Add<Arena>();
    int arrivals = 0;
};

TEST_F(TargetTest, ARunnerTakesAHitTwiceAndRunsOnToTheLine)
{
    DefMonster& runner = Runner({-2, 0}, 1000);
    runner.Damage(SkillCode::BaseAttack, 1, false);
    // One call takes two hits of 100 from the 1000.
    EXPECT_EQ(runner.currentHp, 800);
    RunSeconds(3.4);
    EXPECT_EQ(arrivals, 0);
    RunSeconds(4);
    // Exactly one arrival: the runner must neither stop short nor report twice.
    EXPECT_EQ(arrivals, 1);
}

TEST_F(TargetTest, AChainDragsARunnerBackForAMoment)
{
    DefMonster& runner = Runner({-8, 0});
    runner.Damage(SkillCode::Chain, 1, false);
    RunSeconds(0.6);
    const float dragged = runner.Position().x;
    // The pull goes against the runner's way, from -8 towards the hero at the origin, and it must
    // be running left again right after.
    EXPECT_NEAR(dragged, -4.2, 0.2);
    RunSeconds(1);
    EXPECT_LT(runner.Position().x, dragged - 1.5);
}

TEST_F(TargetTest, ARunnerTurnsOnAHeroWhoDrawsAll)
{
    DefMonster& runner = Runner({-7, 0});
    Fighter::Local()->buffs.isAggro = true;
    RunSeconds(5);
    // The runner has turned round and halts 2 short of the hero. Once the buff is gone it has to
    // take up its way again by itself.
    EXPECT_NEAR(runner.Position().x, -2, 0.1);
    Fighter::Local()->buffs.isAggro = false;
    RunSeconds(1);
    EXPECT_LT(runner.Position().x, -3.4);
}

TEST_F(TargetTest, AStunnedRunnerStandsAndOnlyInTheDefenseRegainsItsSpeed)
{
    DefMonster& quick = Runner({10, 0});
    DefMonster& slow = Runner({10, 5});
    // Set before the shock. Both runners stand for the same time, but this one goes on slowed:
    // after 5 seconds it has covered 2, the other more than 3.
    slow.shakesOffStuns = false;
    quick.SpawnShock();
    slow.SpawnShock();
    RunSeconds(3);
    EXPECT_NEAR(quick.Position().x, 10, 0.1);
    RunSeconds(2);
    EXPECT_LT(quick.Position().x, 7);
    EXPECT_NEAR(slow.Position().x, 8, 0.2);
}

TEST_F(TargetTest, FrostHurtsARunnerOnlyWhileItIsInIt)
{
    // The hero needs a record of the skill for the area to do harm.
    DataManager::Instance()->skillList.Add({.code = "linoleum"});
    // Covers x from 6 to 10, so the runner at 11 starts outside, crosses it and has left by the
    // time its health is first read.
    Make(R"({"tag": "linoleum", "position": [8, 0], "Collider": {"size": [4, 4], "isTrigger": true}})");
    DefMonster& runner = Runner({11, 0});
    RunSeconds(4.5);
    const double hp = runner.currentHp;
    EXPECT_LT(hp, runner.maxHp);
    RunSeconds(3);
    // Exact equality, as a single late tick of damage would be a failure.
    EXPECT_EQ(runner.currentHp, hp);
}

TEST_F(TargetTest, ATornadoHoldsOnlyItsFirstRunnersAndLetsGoWhenItEnds)
{
    // Leaves one free place. The runner at 9 already stands in the tornado and takes it; the one
    // at 12 arrives later and must pass through.
    arena.tornadoCount = TableManager::Instance()->skillInfoData.GetSkillData(SkillCode::Tornado)->skillTarget - 1;
    Object& tornado =
        Make(R"({"tag": "tornado", "position": [8, 1], "Collider": {"size": [3, 3], "isTrigger": true}})");
    DefMonster& held = Runner({9, 0});
    DefMonster& free = Runner({12, 1});
    RunSeconds(5);
    EXPECT_NEAR(held.Position().x, 8, 0.3);
    EXPECT_LT(free.Position().x, 5);

    // Switching the tornado off has to free the runner it holds, although nothing tells the runner
    // so here.
    tornado.SetActive(false);
    RunSeconds(2);
    EXPECT_LT(held.Position().x, 5.2);
}

TEST_F(TargetTest, ACartThatHaltsOrHidesBeginsItsWayAnewUnlessItIsRewound)
{
    MineCart& cart = *Instantiate("MineCart").Get<MineCart>();
    cart.Rewind({-5, 0});
    cart.MoveStop();
    cart.MoveStart(5, 10);
    RunSeconds(3);
    const float reached = cart.Position().x;
    EXPECT_GT(reached, -1);
    cart.MoveStop();
    RunSeconds(0.9);
    // For about a second the halted cart stays where it is; then it returns to its start and sets
    // out again without another MoveStart.
    EXPECT_EQ(cart.Position().x, reached);
    RunSeconds(0.2);
    EXPECT_NEAR(cart.Position().x, -5, 0.3);
    RunSeconds(10);
    EXPECT_EQ(cart.Position().x, 5);

    // Hiding sends it back to the start as well, and showing it again is enough to set it going.
    cart.Owner().SetActive(false);
    RunSeconds(2);
    EXPECT_EQ(cart.Position().x, -5);
    cart.Owner().SetActive(true);
    RunSeconds(2);
    EXPECT_GT(cart.Position().x, -3);

    cart.MoveStop();
    // Unlike a halt alone, a rewind after it cancels the new start, so the cart is still at -5
    // after 2 seconds.
    cart.Rewind({-5, 0});
    RunSeconds(2);
    EXPECT_EQ(cart.Position().x, -5);
}

TEST_F(TargetTest, AHitableObjectTellsItsRoomAndNeverLosesAnything)
{
    HitableObject& object = *Instantiate("HitableObject").Get<HitableObject>();
    std::vector<std::string> told;
    object.onStunned.Listen(object, [&](std::string_view code) { told.emplace_back(code); });
    // Both listeners write into one list, so the order of the events can be checked: for lightning
    // the stun comes before its damage.
    object.onDamaged.Listen(object, [&](std::string_view, Hit hit) { told.push_back(GetDamageText(hit.damage)); });
    RunSeconds(0.1);

    object.Damage(SkillCode::BaseAttack, 1, false);
    object.Damage(SkillCode::Lightning, 1, false);
    EXPECT_THAT(told, ElementsAre("100", "lightning", "100"));
    EXPECT_EQ(object.currentHp, std::numeric_limits<double>::max());

    // Not every skill's effect stuns: this one leaves the object unshocked, the next one shocks
    // it.
    object.ShowEffect(SkillCode::XCut);
    EXPECT_FALSE(object.isShock);
    object.ShowEffect(SkillCode::Lunge);
    EXPECT_TRUE(object.isShock);

    EXPECT_EQ(Service<RoomObjects>().GetRoomObjCount(), 1);
    // An inactive object no longer counts as part of the room.
    object.Owner().SetActive(false);
    EXPECT_EQ(Service<RoomObjects>().GetRoomObjCount(), 0);
}

/// The veteran without his pet, who stands still.
struct KeyDungeon : DrivenTest {
    KeyDungeon() : DrivenTest(game::Boot)
    {
        Play({"language English", "player tests/players/veteran.json", "go BattleScene"});
        Data().account.petOpen = "N";
        // Fixed amounts, whatever the player's file holds, because the tests compare with absolute
        // numbers.
        Data().goods.key = 12;
        Data().goods.artifactCoin = 0;
    }

    static DataManager& Data() { return *DataManager::Instance(); }
    static bool IsOpen(UIType popup) { return UIManager::Instance()->IsOpenUI(popup); }

    /// Until the run is over, or that many are dead.
    void KillRunners(int count)
    {
        // Counts down over repeated calls, as runners appear bit by bit. A pass hits everyone
        // present even after the count is reached, so several runners at once can make more kills
        // than asked for. There must be a current DungeonArena throughout.
        const auto killAll = [&] {
            for (Character* runner : Arena::Current()->Candidates()) {
                // One point of health lets any hit kill. Only runners that are really dead are
                // counted.
                runner->currentHp = 1;
                runner->Damage(SkillCode::BaseAttack, 1, false);
                count -= !runner->IsLive();
            }
            return count <= 0 || !DungeonArena::Current()->IsRunning();
        };
        EXPECT_TRUE(RunUntil(killAll, 70));
    }

    void OpenCard(int card)
    {
        // Needs a scene with the menu button; the waits give each page time to open before the
        // next tap.
        Play({"run 1.5", "tap MenuBtn", "run 0.5", "tap Dungeons", "run 0.4", fmt::format("tap Card{}/Face", card),
              "run 0.4"});
    }
};

TEST_F(KeyDungeon, ALostDefensePaysItsKillsAndARetryStartsFromNothing)
{
    const double stones = Data().goods.moonstone;
    Do("go DefenseScene");
    KillRunners(5);
    Play({"until Failed 20", "run 5"});
    EXPECT_EQ(Data().goods.moonstone, stones + 5);
    EXPECT_EQ(Data().goods.key, 11);

    Play({"tap RetryBtn", "run 0.1"});
    EXPECT_EQ(Do("read DefenseCountTxt"), "Kills: 0");
    // The runners of the lost run must be gone, leaving just the first of the new one.
    EXPECT_EQ(Arena::Current()->Candidates().size(), 1);
    KillRunners(240);
    EXPECT_THAT(BestDefenseRun(Data()), FieldsAre(240, 399, true));
    // The 5 of the lost run stay paid. The full clear adds 399 and its bonus, 399 / 5 = 79.8,
    // rounded to 80; the best run recorded above leaves the bonus out.
    EXPECT_EQ(Data().goods.moonstone, stones + 5 + 399 + 80);
}

TEST_F(KeyDungeon, AStoredLevelThatIsShutGivesWayToTheHighestOpenOne)
{
    PrefsUtil::SetInt("saved_select_defense_level", 9);
    OpenCard(4);
    EXPECT_EQ(Do("read LevelNameTxt"), "Basement 4");
    // Levels are stored from 0, so 3 is "Basement 4". The corrected choice is also written back.
    EXPECT_EQ(PrefsUtil::GetInt("saved_select_defense_level"), 3);
}

TEST_F(KeyDungeon, ALevelOfTheDefenseIsKnownByItsNumberNotByItsRow)
{
    TableData::CommonData& sheet = TableManager::Instance()->commonData;
    std::vector rows = sheet.Rows();
    const auto first = std::ranges::find(rows, "defense", &TableData::Common::key);
    // Swaps the first defense row with the one two places on, so a lookup by row would show a
    // different level from the stored one.
    std::iter_swap(first, first + 2);
    sheet.SetCollection(std::move(rows));
    PrefsUtil::SetInt("saved_select_defense_level", 2);
    OpenCard(4);
    EXPECT_EQ(Do("read LevelNameTxt"), "Basement 3");
}

TEST_F(KeyDungeon, TheInfiniteDefenseEndsOnceAndItsScoreOutlastsAFailingUpload)
{
    Play({"go InfiniteDefenseScene", "refuse user_proc 504 1"});
    KillRunners(7);
    Play({"until Retry 20", "run 60"});
    // One key and no more, even though the upload was refused once and a minute has gone by.
    EXPECT_EQ(Data().goods.key, 11);

    // After a restart the score and coin cannot come from the finished run's memory; they must
    // have been saved.
    Play({"restart", "go BattleScene"});
    EXPECT_EQ(Data().goods.artifactCoin, 1);
    EXPECT_EQ(Data().account.maxDefense, 7);
}

TEST_F(KeyDungeon, LaterRunnersAreStronger)
{
    for (const char* scene : {"DefenseScene", "InfiniteDefenseScene"}) {
        Play({"go BattleScene", fmt::format("go {}", scene)});
        const auto isStrongerNow = [] {
            const std::vector<Character*> runners = Arena::Current()->Candidates();
            // Assumes that newer runners stand further back in the list. A lone runner is both
            // front and back, so the check just goes on waiting.
            return !runners.empty() && runners.back()->maxHp > runners.front()->maxHp;
        };
        EXPECT_TRUE(RunUntil(isStrongerNow, 11)) << scene;
    }
}

TEST_F(KeyDungeon, TheInfiniteDefenseEndsWithItsTime)
{
    Do("go InfiniteDefenseScene");
    // More than a run can offer, so this ends when the run stops by itself.
    KillRunners(1000);
    EXPECT_TRUE(IsOpen(UIType::PopupInfiniteDefenseClear));
    EXPECT_NEAR(Data().account.maxDefense, 300, 1);
}

TEST_F(KeyDungeon, AnInfiniteSweepPaysOnlyAfterItsUploadAndOnce)
{
    RecordInfiniteDefense(Data(), RealTables(), 50);
    OpenCard(7);
    Play({"delay user_proc 1 1", "tap SweepBtn", "run 0.2"});
    // The reply is still on its way: no key is taken yet, and the button is busy.
    EXPECT_EQ(Data().goods.key, 12);
    EXPECT_THAT(Do("read SweepBtn"), HasSubstr("busy"));
    Play({"run 2", "tap SweepTenBtn", "run 1", "tap SweepTenBtn", "until \"Not enough Dungeon Keys.\" 1"});
    // One sweep and then ten cost 11 of the 12 keys, and each pays one coin. The second ten are
    // turned down as a whole instead of using up the last key.
    EXPECT_EQ(Data().goods.key, 1);
    EXPECT_EQ(Data().goods.artifactCoin, 11);

    Play({"refuse user_proc 504 1", "tap RetryBtn", "run 5"});
    // The refused upload takes no key and leaves the result open.
    EXPECT_EQ(Data().goods.key, 1);
    EXPECT_TRUE(IsOpen(UIType::PopupInfiniteDefenseClear));
}

TEST_F(KeyDungeon, TheResultsSecondButtonSweepsAsOftenAsItsLayoutSays)
{
    RecordInfiniteDefense(Data(), RealTables(), 50);
    OpenCard(7);
    // Changed before the result is shown, so its second button must follow this value and not its
    // name.
    UIManager::Instance()->FindComponent<ResultPopup>(UIType::PopupInfiniteDefenseClear)->manySweeps = 3;
    Play({"tap SweepBtn", "run 2", "tap SweepTenBtn", "run 1"});
    EXPECT_EQ(Data().goods.key, 12 - 1 - 3);
}

TEST_F(KeyDungeon, ASweepThatIsLeftDuringItsUploadDoesNotFollowIntoAnotherRun)
{
    RecordInfiniteDefense(Data(), RealTables(), 50);
    OpenCard(7);
    // The reply takes 4 seconds, so it arrives while the other dungeon's run is under way. It must
    // neither open the result nor charge a key there.
    Play({"delay user_proc 4 1", "tap SweepBtn", "run 0.1", "key back", "run 0.4", "tap Card2/Face", "run 0.4",
          "tap EnterBtn", "run 5"});
    EXPECT_TRUE(DungeonArena::Current()->IsRunning());
    EXPECT_FALSE(IsOpen(UIType::PopupInfiniteDefenseClear));
    EXPECT_EQ(Data().goods.key, 12);
}

TEST_F(KeyDungeon, AServerLockShutsTheSweepAndTheWayIn)
{
    RecordSupply(Data(), RealTables(), 50);
    OpenCard(3);
    Do(R"(server {"locks": {"menu": {"dun2": "Y"}}})");
    Play({"tap SweepBtn", "run 2", "tap RetryBtn", "run 0.5", "tap PopupSystem/Ok", "run 0.5", "tap ExitBtn", "run 0.5",
          "tap EnterBtn", "run 2"});
    EXPECT_EQ(Data().goods.key, 11) << "The lock is learnt from the reply to the first sweep.";
    // The first message was closed with Ok, so this one comes from the attempt to enter.
    EXPECT_TRUE(IsOpen(UIType::PopupSystem));
    EXPECT_FALSE(DungeonArena::Current());
}

TEST_F(KeyDungeon, TheCartWaitsForItsFirstHitAndCountsNoneOutsideTheRun)
{
    Play({"go SupplyScene", "run 30"});
    // After 30 seconds without a hit the run has not begun, so this is still the starting place.
    Character& cart = *Arena::Current()->Boss();
    const Vec2 start = cart.Position();
    const int64_t stones = Data().goods.majang;

    // The soul sword's hits name six targets, and each is one hit all the same.
    for (int hit = 0; hit < 3; ++hit)
        Arena::Current()->AttackProcess(*Fighter::Local(), cart, std::string(SkillCode::SoulSword), 6);
    RunSeconds(21.9);
    EXPECT_FALSE(IsOpen(UIType::PopupSupplyClear));
    EXPECT_GT(cart.Position().x, start.x + 9);
    RunSeconds(0.6);
    // Comes after the run's end, so the count must stay at 3 and the pay must be for 3 hits.
    cart.Damage(SkillCode::BaseAttack, 1, false);
    EXPECT_EQ(Do("read HitCountTxt"), "3 times");
    EXPECT_EQ(Data().goods.majang, stones + SupplyStones(Data(), RealTables(), 3));

    Play({"tap RetryBtn", "run 1"});
    // Hits the same cart soon after the retry; it must neither set off nor earn anything.
    cart.Damage(SkillCode::BaseAttack, 1, false);
    RunSeconds(5);
    EXPECT_EQ(cart.Position(), start);
    EXPECT_EQ(Do("read DungeonCountTxt"), "Magic Stones: 0");
}

} // namespace
