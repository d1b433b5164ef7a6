/*
 * Checks the mutation dungeon on two levels. The MutationRules tests feed plain data to the rules
 * for grades, bar health, rewards and prices and need no running game. The MutationFight tests
 * start the game, play on to the boss with scripted commands, then strike it, set the clock or
 * spawn its attacks directly. The clock is the measure of harm there: a blow that meets the hero
 * takes seconds from it, which SecondsLostIn reads.
 */
#include "engine/draw/camera.h"
#include "game/battle/battle_messages.h"
#include "game/battle/fighter.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/core/rand_util.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/mutation_monster.h"
#include "game/dungeons/mutation_rules.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

using namespace game;
using testing::FieldsAre;
using testing::HasSubstr;

namespace {

TEST(MutationRules, AScoreReachesTheHighestGradeThatItEquals)
{
    const std::vector<DBData::DayTier> dayTiers = {{.code = "challenger1", .max = 100},
                                                   {.code = "challenger2", .max = 50}};
    const GradeLadder ladder(2, RealTables(), dayTiers);
    EXPECT_EQ(ladder.TierOf(100), "challenger1");
    EXPECT_EQ(ladder.TierOf(99), "challenger2");
    // The tiers between have no score, and so cannot be reached.
    EXPECT_EQ(ladder.TierOf(49), "iron3");

    // A score below every max still gets the lowest tier given, here challenger2 for 0. Without
    // day tiers the answer is null, so a caller has to check it before use.
    EXPECT_EQ(TierOfScore(0, RealTables(), dayTiers)->tier, "challenger2");
    EXPECT_EQ(TierOfScore(1000, RealTables(), {}), nullptr);
}

TEST(MutationRules, BarsBeyondTheTableGrowByHalf)
{
    const TableData::RaidLevel first{.value = 10}, last{.value = 100};
    const TableData::RaidLevel* const levels[] = {&first, &last};
    // The first two bars come from the table; each one beyond multiplies the last entry by 1.5
    // again: 100, 150, 225.
    for (size_t bar = 0; const double hp : {10, 100, 150, 225})
        EXPECT_EQ(MutationBarHp(levels, bar++), hp);
}

TEST(MutationRules, ASweepAddsItsRunsUpAndTheArtifactRaisesTheSouls)
{
    // Equal minima and maxima take luck out of the sums. Ten runs with a rewardCount of 2 make 20
    // draws: 20 * 5 = 100 souls before the artifact, 20 * 3 = 60 pieces, and 20 items of gear
    // spread over three entries.
    TableData::RaidInfo grade{.rewardCount = 2,
                              .soulMin = 5,
                              .soulMax = 5,
                              .rouletteMin = 3,
                              .rouletteMax = 3,
                              .itemGradeMin = 12,
                              .itemGradeMax = 12,
                              .rouletteRate = 100};
    const TableData::ArtifactInfo& receipt = *RealTables().artifactInfoData2.GetArtifact("basic", "AddDropBoss");
    PlayerData player;
    player.artifactList.Add({.index = receipt.index, .artifactType = receipt.artifactType, .level = 15});
    GameRandom random(1);

    const MutationReward reward = RollGradeReward(grade, 10, player, RealTables(), random);
    EXPECT_EQ(reward.souls, 100 + 15 * receipt.value);
    EXPECT_EQ(reward.pieces, 60);
    ASSERT_EQ(reward.gear.size(), 3u);
    EXPECT_EQ(reward.gear[0].count + reward.gear[1].count + reward.gear[2].count, 20);

    grade.rouletteRate = 0;
    EXPECT_EQ(RollGradeReward(grade, 10, player, RealTables(), random).pieces, 0);
}

TEST(MutationRules, TheSecondBossTakesAnEntryAndPaysHonourOnlyInASeason)
{
    // The season decides only the two honour coins, 80 and 2; the key, the 7 awakenCoin and the
    // 230 roulette change alike in both rounds.
    for (const bool isSeason : {false, true}) {
        PlayerData player;
        player.goods.key = 2;
        player.dailyDungeonList.Add({.dungeonCode = "mutation2", .playCount = 3});
        PayMutation(player, RealTables(), TierReward({1, "", 7, 230, 80, 2}, isSeason), 2, 1);
        const GameData::Goods& goods = player.goods;
        EXPECT_THAT(std::tie(goods.key, goods.awakenCoin, goods.roulette, goods.honorCoin, goods.honor2Coin),
                    FieldsAre(1, 7, 230, isSeason ? 80 : 0, isSeason ? 2 : 0));
        EXPECT_EQ(SecondMutationEntries(player), 2);
    }
}

TEST(MutationRules, TheInhibitorsFirstPriceCountsTwiceAndItsLastLevelEndsIt)
{
    PlayerData player;
    const Inhibitor inhibitor{player, RealTables()};
    // The first two upgrades each cost the first row's price, so this sum lasts for exactly two
    // and leaves 0.
    player.goods.roulette = 2 * RealTables().inhibitorInfos.Find(1)->cost;
    inhibitor.Upgrade();
    EXPECT_EQ(inhibitor.Refusal(), "");
    inhibitor.Upgrade();
    EXPECT_EQ(std::tuple(inhibitor.Level(), player.goods.roulette), std::tuple(2, 0));
    EXPECT_NE(inhibitor.Refusal(), "");

    // With plenty of roulette, an empty purse cannot be the reason, so this refusal comes from the
    // last level.
    player.goods.roulette = 1'000'000;
    player.inhibitors[0].lv = RealTables().inhibitorInfos.Last()->level;
    EXPECT_NE(inhibitor.Refusal(), "");
}

struct MutationFight : DrivenTest {
    MutationFight() : DrivenTest(game::Boot) {}

    void Begin(std::string_view player)
    {
        Play({"language English", fmt::format("player tests/players/{}.json", player), "go BattleScene", "run 1",
              "go MutationScene", "until \"x1\" 6", "run 2.1"});
    }

    // Holds only inside the mutation dungeon: the cast is unchecked and the current arena must
    // already have its boss, so call it after Begin or a similar script.
    static MutationMonster& Boss() { return static_cast<MutationMonster&>(*Arena::Current()->Boss()); }
    static float Clock() { return Hud<BossBar>().CurrentAdventTimer(); }

    /// The seconds that the clock loses beyond those that pass.
    float SecondsLostIn(float seconds)
    {
        const float before = Clock();
        Do(fmt::format("run {}", seconds));
        // The clock runs from 1 to 0 in 20 seconds. If it falls by 0.115 during 0.3 seconds, 2.3
        // seconds are gone, of which a blow took 2.
        return (before - Clock()) * 20 - seconds;
    }
};

TEST_F(MutationFight, TheCameraRestsOnTheBossFromTheMomentInWhichItIsSeen)
{
    Play({"player tests/players/veteran.json", "go BattleScene", "run 1"});
    // Begin would not do here: it runs on for 2.1 seconds after the fight appears, and by then the
    // camera has already left its rest.
    EnterDungeon(SceneType::MutationScene);
    const auto isSeen = [] {
        return GameManager::Instance()->IsDungeonPlay() && !UIManager::Instance()->IsLoadingScreen();
    };
    ASSERT_TRUE(RunUntil(isSeen, 10));
    const float rest = Camera::Main()->View().Center().x;
    Do("run 0.9");
    EXPECT_NEAR(Camera::Main()->View().Center().x, rest, 0.1);
    Do("run 0.8");
    EXPECT_LT(Camera::Main()->View().Center().x, rest - 0.3f);
}

TEST_F(MutationFight, AHitBreaksOneBarAndFillsTheClock)
{
    Begin("veteran");
    Do("run 1");
    const size_t bar = Boss().Bar();
    // The clock starts at 0.5 so that its return to 1 can be seen. The hit moves on by one bar and
    // the next one is full, so no surplus carries over; once the boss is stopped, a hit breaks
    // nothing.
    Hud<BossBar>().SetCurrentAdventTimer(0.5f);
    Boss().Damage(SkillCode::BaseAttack, 1, false);
    EXPECT_EQ(std::tuple(Boss().Bar(), Boss().HpShare(), Clock()), std::tuple(bar + 1, 1, 1));

    Boss().Stop();
    Boss().Damage(SkillCode::BaseAttack, 1, false);
    EXPECT_EQ(Boss().Bar(), bar + 1);
}

TEST_F(MutationFight, AStunFreezesNeitherTheBossNorAStrawFigure)
{
    Begin("veteran");
    Monster& straw = *Instantiate("HitableObject").Get<Monster>();
    Do("run 0.1");
    for (Monster* stunned : {static_cast<Monster*>(&Boss()), &straw}) {
        // The stun is recorded in isShock, yet timeScale stays 1, so the animation runs on.
        stunned->SpawnShock();
        EXPECT_TRUE(stunned->isShock);
        EXPECT_EQ(stunned->Owner().FindNamed("Skeleton")->Get<Skeleton>()->timeScale, 1);
    }
}

TEST_F(MutationFight, ARunRanksTodayThoughAnEarlierOneWasBetter)
{
    Begin("veteran");
    double& best = DataManager::Instance()->account.maxRaid;
    // best refers to the live record, bestBefore is a copy. 1e30 is out of this run's reach, so
    // the day's rank has to come from the run itself and not from a new record.
    const double bestBefore = best = 1e30;
    Boss().Damage(SkillCode::BaseAttack, 1, false);
    Hud<BossBar>().SetCurrentAdventTimer(0);
    Do("run 3");
    InBackground(NetworkManager::API().LoadMyRank());
    Do("run 1");
    EXPECT_EQ(DataManager::Instance()->userInfoMyRank.day.size(), 1);
    EXPECT_EQ(best, bestBefore);
}

TEST_F(MutationFight, PracticeSetsNoRecord)
{
    Play({"language English", "player tests/players/veteran.json", "go BattleScene", "run 2", "tap MenuBtn", "run 0.5",
          "tap Dungeons", "run 0.3", "tap Card1/Face", "run 0.3", "tap FreeBtn", "until \"x1\" 6", "run 2.1"});
    // Set as low as 1, the record would be easy to beat if practice counted.
    const double best = DataManager::Instance()->account.maxRaid = 1;
    Boss().Damage(SkillCode::BaseAttack, 1, false);
    Hud<BossBar>().SetCurrentAdventTimer(0);
    Do("until \"Practice pays nothing and sets no record.\" 3");
    EXPECT_EQ(DataManager::Instance()->account.maxRaid, best);
}

TEST_F(MutationFight, ABlowHitsOnceAndOnlyOnTheGroundThatItsWarningShows)
{
    Begin("mutant_hunter");
    Boss().Stop();
    struct Case {
        std::string_view attack;
        Vec2 halfSize;
    };
    // halfSize is each attack's reach from its centre. The blow is laid 0.8 or 1.05 of it away
    // from the hero: for the nail's 0.7 that is 0.56, a hit, or 0.735, a miss.
    for (const Case& is : {Case{"VFXNailAtk", {0.7f, 0.45f}}, Case{"VFXMeteoAtk2", {0.7f, 0.45f}},
                           Case{"VFXBreathAtk", {3.25f, 0.65f}}, Case{"VFXHandAtk", {1.3f, 0.9f}},
                           Case{"VFXEarthquakeAtk", {2, 1.25f}}, Case{"VFXPunishmentOfHeavenAtk", {0.7f, 0.45f}}})
        for (const Vec2 side : {Vec2{1, 0}, Vec2{0, 1}, Vec2{0, -1}})
            for (const float share : {0.8f, 1.05f}) {
                Hud<BossBar>().SetCurrentAdventTimer(1);
                const Loan blow = SpawnAttack(is.attack, Fighter::Local()->Position() + is.halfSize * side * share, 2);
                EXPECT_NEAR(SecondsLostIn(0.3f), share < 1 ? 2 : 0, 0.1) << is.attack << " " << side.y << " " << share;
                // Stop takes the blow back, which turns the Loan false, so none is left to strike
                // in the next round.
                Publish(BattleStateType::Stop);
                EXPECT_FALSE(blow);
            }
}

TEST_F(MutationFight, AMarkFollowsTheHeroByItself)
{
    Begin("mutant_hunter");
    Boss().Stop();
    Fighter& hero = *Fighter::Local();
    for (const char* name : {"VFXTargetWarning", "VFXTargetMoveWarning"}) {
        const Loan mark = SpawnBossEffect(name, hero.Position() + Vec2{3, 0});
        Do("run 2");
        EXPECT_LT(Distance(mark->WorldPosition(), hero.Position()), 0.01f) << name;
    }
}

TEST_F(MutationFight, NailsOfOneVolleyHitOnceBetweenThem)
{
    Begin("mutant_hunter");
    Boss().Stop();
    const Loan first = SpawnAttack("VFXNailAtk", Fighter::Local()->Position(), 2);
    const Loan second = SpawnAttack("VFXNailAtk", Fighter::Local()->Position(), 2);
    // Sharing isTriggerPlayer joins the two nails into one volley: a hit by either counts for
    // both, so 2 seconds are lost and not 4.
    second->Get<BossAttack>()->isTriggerPlayer = first->Get<BossAttack>()->isTriggerPlayer;
    EXPECT_NEAR(SecondsLostIn(0.3f), 2, 0.1);
}

TEST_F(MutationFight, ABreathLiesAsItsPlacesDoAndTheHandMovesAlong)
{
    Begin("mutant_hunter");
    Boss().Stop();
    auto& skills = TableManager::Instance()->mutationBossInfoData;
    // Each skill is turned into a breath, so it does not matter which one the boss picks. The rows
    // are changed in a copy and put back before the new boss is initialised.
    std::vector rows = skills.Rows();
    for (TableData::MutationBoss& skill : rows)
        skill.patternName = "Breath";
    skills.SetCollection(std::move(rows));

    const Template bossWithHand("Boss", R"({"use": "MutationMonster", "children": [
        {"name": "HandAni", "Skeleton": {"asset": "MutationBoss"}},
        {"name": "BreathWarningPos", "rotation": 30}, {"name": "BreathPos", "scale": [2, 1]}]})");
    MutationMonster& boss = *bossWithHand.Instantiate().Get<MutationMonster>();
    boss.Initialize(0);
    boss.Play();
    const Object& effects = PoolyManager::Instance()->GetPool(PoolType::BossVFX)->Owner();
    const Object& mark = *effects.FindNamed("VFXBreathWarning");
    const Object& breath = *effects.FindNamed("VFXBreathAtk");
    ASSERT_TRUE(RunUntil([&] { return mark.IsActive(); }, 5));
    // The effects take over the pose of the template's two places: rotation 30 from
    // BreathWarningPos, scale 2 by 1 from BreathPos.
    EXPECT_NEAR(mark.rotation, 30, 0.01);
    ASSERT_TRUE(RunUntil([&] { return breath.IsActive(); }, 5));
    EXPECT_EQ(breath.scale, (Vec2{2, 1}));
    EXPECT_EQ(boss.Owner().FindNamed("HandAni")->Get<Skeleton>()->Playing(), "attack5");
}

TEST_F(MutationFight, WithoutTheServersTiersTheSecondBossIsShutAndTheHelpNamesThemOnceTheyCome)
{
    Play({"language Korean", "player tests/players/challenger.json", "fail rank_tier -1", "go BattleScene", "run 1.5",
          "tap MenuBtn", "run 0.5", "tap Dungeons", "run 0.3", "tap Card1/Face", "run 0.3", "tap GoblinTab",
          "tap SweepBtn", "until \"티어 정보를 불러오지 못했습니다.\" 1", "tap EnterBtn", "run 0.1", "tap HelpBtn",
          "run 0.3"});
    // Both SweepBtn and EnterBtn were tapped while the tiers were missing, and neither may spend a
    // key.
    EXPECT_EQ(DataManager::Instance()->goods.key, 15);
    EXPECT_THAT(Do("read PopupTooltip/Message"), testing::Not(HasSubstr("[티어 별 보상]")));

    // After "mend" no restart is needed: the tiers arrive while the game runs on, and the help,
    // opened anew, lists them.
    Play({"mend", "tap PopupTooltip/Close", "run 5", "tap MutantTab", "run 1", "tap HelpBtn", "run 0.3"});
    EXPECT_THAT(Do("read PopupTooltip/Message"),
                testing::AllOf(HasSubstr("- 챌린저1(10i0h 이상): 각성석 27개, 억제기 조각 400개"),
                               HasSubstr("- 아이언3(0 이상): 각성석 4개, 억제기 조각 140개")));
}

TEST_F(MutationFight, NailsThatHaveStoodAMomentAreHarmless)
{
    Begin("mutant_hunter");
    Boss().Stop();
    // Two units are well beyond the nail's half width of 0.7, so the hero is not struck as it
    // lands. By 0.35 seconds the nail is spent, and standing on it costs nothing.
    const Vec2 spot = Fighter::Local()->Position() - Vec2{2, 0};
    SpawnAttack("VFXNailAtk", spot, 2);
    Do("run 0.35");
    Fighter::Local()->StandAt(spot);
    EXPECT_NEAR(SecondsLostIn(0.2f), 0, 0.1);
}

} // namespace
