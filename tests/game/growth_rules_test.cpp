/*
 * Checks the ways to grow a player: stats for gold, connector lines, job and title slots, and
 * ability cores. Each purchase changes the goods and the records in place and returns a result
 * that is true on success or carries the reason for its refusal; a refused one must change
 * neither. The fixture opens the towers and fills the purse, so that a test only has to take away
 * what it is about. Where rows have to be missing, the rules get a reduced copy of the
 * configuration instead of the real tables.
 */
#include "game/core/rand_util.h"
#include "game/data/initial_records.h"
#include "game/data/player_data.h"
#include "game/growth/appraisal_rules.h"
#include "game/growth/upgrade_rules.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using TableData::Common;

// A double still holds every whole number of this size exactly, so Plenty less what is left gives
// the exact sum spent.
constexpr double Plenty = 1e15;

struct GrowthRules : testing::Test {
    GrowthRules()
    {
        player.goods = {.gold = Plenty, .moonstone = Plenty, .soulstone = Plenty, .linkCoin = Plenty};
        player.dungeonList.Load({{.type = "building", .maxStage = 71}, {.type = "prison", .maxStage = 61}});
        player.jobStatusList.Load(InitJobData(real));
        player.abilityStatus.data.Load(InitAbilityData());
    }

    /// Tables with only the configuration, less some of its rows.
    void Without(const std::function<bool(const Common&)>& isGone)
    {
        std::vector<Common> rows(real.commonData.begin(), real.commonData.end());
        std::erase_if(rows, isGone);
        changed.commonData.SetCollection(rows);
    }

    const Tables& real = RealTables();
    Tables changed;
    PlayerData player;
    GameRandom random{7};
};

TEST_F(GrowthRules, AStepIsCutShortByTheLastLevelButNotByThePurse)
{
    GameData::Status attack{"atk", 69995};
    double price = 0;
    // The price rows end at 70000, so a step of 100 from 69995 buys six levels and ends at 70001,
    // one past the last row. With one gold too few none of the six is bought, not even the five
    // that could be paid.
    for (int level = 69995; level <= 70000; ++level)
        price += real.statsData.GetStats(level)->atkCost;

    EXPECT_EQ(OfferGoldStat(real, attack, 100).price, price);
    player.goods.gold = price - 1;
    EXPECT_EQ(RaiseGoldStat(player.goods, real, attack, 100).refusal, "골드가 부족합니다.");
    EXPECT_EQ(attack.level, 69995);
    player.goods.gold = price;
    EXPECT_TRUE(RaiseGoldStat(player.goods, real, attack, 100));
    EXPECT_TRUE(SameFields(attack, {"atk", 70001, true}));
    EXPECT_EQ(player.goods.gold, 0);
    EXPECT_EQ(RaiseGoldStat(player.goods, real, attack, 1).refusal, LastLevelReached);
    EXPECT_FALSE(OfferGoldStat(real, attack, 1).next);

    // This stat ends at level 501, so only 99 of the 100 levels are bought. The offer's next is
    // the value reached there, 50, not the level.
    GameData::Status chance{"criRate", 402};
    player.goods.gold = Plenty;
    EXPECT_EQ(OfferGoldStat(real, chance, 100).next, 50);
    EXPECT_TRUE(RaiseGoldStat(player.goods, real, chance, 100));
    EXPECT_EQ(chance.level, 501);
}

TEST_F(GrowthRules, EveryConnectorAttemptIsPaidAndSetsTheNextChance)
{
    // Each case holds level and chance before, then both after. A chance of 100 must succeed and
    // one of 0 must fail, whatever is rolled. After a success the next chance is 20 less the new
    // level but at least 1: 19 at level 1, and 1 from level 19 on. The failure at level 5 keeps
    // the level and lifts the chance from 0 to 1.
    const std::array<int, 4> cases[] = {
        {0, 100, 1, 19}, {18, 100, 19, 1}, {19, 100, 20, 1}, {49, 100, 50, 1}, {5, 0, 5, 1}};
    for (const auto [level, rate, levelAfter, rateAfter] : cases) {
        GameData::Connect line{"conect0", level, rate};
        player.goods.moonstone = real.connectData.GetConnect(level)->price;
        EXPECT_TRUE(AttemptConnect(player.goods, real, random, line));
        EXPECT_TRUE(SameFields(line, {"conect0", levelAfter, rateAfter})) << level;
        EXPECT_EQ(player.goods.moonstone, 0);
        // The purse is empty now, so at level 50 both refusals would fit; the one about the level
        // must come first.
        EXPECT_EQ(AttemptConnect(player.goods, real, random, line).refusal,
                  levelAfter == 50 ? "최대 레벨입니다." : TooFewMoonstones);
    }
}

TEST_F(GrowthRules, ASlotOpensAboveItsFloorInItsOwnTower)
{
    // The building counts for jobs and the prison for titles. At stage 20 the prison opens the
    // first title slot but not the second, and the building's higher stage doesn't help there.
    player.dungeonList.Load({{.type = "building", .maxStage = 21}, {.type = "prison", .maxStage = 20}});
    EXPECT_TRUE(IsSlotOpen(player, *SlotsOf(player, SlotKind::Job, 4)[1]));
    EXPECT_TRUE(IsSlotOpen(player, *SlotsOf(player, SlotKind::Title, 0)[0]));
    EXPECT_EQ(ReappraiseSlot(player, real, random, *SlotsOf(player, SlotKind::Title, 0)[1]).refusal, NotOffered);
    EXPECT_EQ(RankOfFloor(real, SlotKind::Title, 500), "2급");
}

TEST_F(GrowthRules, SlotsRollByTheirOddsWithinTheirOwnRanges)
{
    constexpr int Rolls = 4000;
    GameData::JobStatus& job = *SlotsOf(player, SlotKind::Job, 2)[5];
    GameData::JobStatus& title = *SlotsOf(player, SlotKind::Title, 0)[3];
    int lowestJobs = 0, lowestTitles = 0;
    for (int roll = 0; roll < Rolls; ++roll) {
        ReappraiseSlot(player, real, random, job);
        ReappraiseSlot(player, real, random, title);
        // Looked up after each roll, because the roll may have changed both the type and the grade
        // that choose the range.
        const Common& range = *real.commonData.GetJobStats(job.type, job.grade, 10000);
        ASSERT_TRUE(job.value >= range.value1 && job.value <= range.value2);
        ASSERT_EQ(title.type, "blessDmg");
        lowestJobs += job.grade == 1;
        lowestTitles += title.grade == 1;
    }
    // With 4000 rolls the standard deviation is below 0.8 percentage points, so 3 leaves ample
    // room.
    EXPECT_NEAR(100.0 * lowestJobs / Rolls, 48, 3);
    EXPECT_NEAR(100.0 * lowestTitles / Rolls, 78, 3);
    EXPECT_EQ(Plenty - player.goods.soulstone, Rolls * 10000);
    EXPECT_EQ(Plenty - player.goods.moonstone, Rolls * 100);
}

TEST_F(GrowthRules, ATopGradeNeverFallsBelowTheLastOfItsSlot)
{
    // What the odds leave over goes to their last row, so every roll is an SS.
    Without([](const Common& row) { return row.type == "ratio" && row.index < 6; });
    // Far above the 600000 a title can roll here: if the title took this job's record for its own,
    // the check of its upper end would fail at once. The title has to get a second record instead.
    const GameData::JobStack ofAJob{{.index = 1, .type = "atk", .grade = 6, .value = 1e9}};
    player.jobStackList.Add(ofAJob);
    GameData::JobStatus& title = *SlotsOf(player, SlotKind::Title, 0)[1];
    for (int roll = 0; roll < 20; ++roll) {
        const double before = title.value;
        ASSERT_TRUE(ReappraiseSlot(player, changed, random, title));
        ASSERT_TRUE(title.value >= before && title.value <= 600000);
    }
    ASSERT_EQ(player.jobStackList.size(), 2);
    EXPECT_TRUE(SameFields(player.jobStackList[0], ofAJob));

    // A remembered value above the whole range still wins over anything rolled.
    player.jobStackList[1].value = 700000;
    ReappraiseSlot(player, changed, random, title);
    EXPECT_EQ(title.value, 700000);
}

TEST_F(GrowthRules, ARollWithoutItsRangeChangesNothing)
{
    Without([](const Common& row) { return row.type.starts_with("stats") && row.condition1 != "atk"; });
    GameData::JobStatus& title = *SlotsOf(player, SlotKind::Title, 0)[0];
    // No range is left for this slot, and that has to be noticed before the grade is written or
    // the moonstones are taken.
    EXPECT_EQ(ReappraiseSlot(player, changed, random, title).refusal, NotOffered);
    EXPECT_EQ(title.grade, 0);
    EXPECT_EQ(player.goods.moonstone, Plenty);

    // Some of these find the range of their first core, and miss a later one.
    for (int roll = 0; roll < 20; ++roll) {
        // Copied anew each round, since a successful round changes the player. A round succeeds if
        // all its cores happen to roll atk, whose ranges were kept, and then has nothing to show.
        const PlayerData before = player;
        if (ReappraiseCores(player, changed, random, 0))
            continue;
        EXPECT_TRUE(SameFields(player.abilityStatus.ToWire(), before.abilityStatus.ToWire()));
        EXPECT_EQ(player.goods.linkCoin, before.goods.linkCoin);
    }
}

TEST_F(GrowthRules, LearningKeepsItsPromisesFromTheRollThatReachesAStep)
{
    struct Case {
        int step, rolls, stepAfter;
        std::array<int, 3> leastGrades;
        double leastShare = 0;
    };
    // Rolls are those made before the attempt: from step 0, 1998 leave the step alone, while 1999
    // reach step 1 and already promise the first core grade 5. One attempt moves up a single step,
    // so even 50000 lead from 0 only to 1. The last two cases also promise values of at least 80
    // and 90 percent of the range's upper end.
    const Case cases[] = {
        {0, 1998, 0, {1, 1, 1}},  {0, 1999, 1, {5, 1, 1}},       {0, 50000, 1, {5, 1, 1}},
        {1, 9999, 2, {5, 5, 1}},  {2, 19999, 3, {5, 5, 5}},      {3, 34999, 3, {5, 5, 5}},
        {3, 35000, 4, {6, 6, 6}}, {5, 60001, 5, {6, 6, 6}, 0.8}, {6, 999999, 6, {6, 6, 6}, 0.9},
    };
    for (const Case& one : cases) {
        // Keeps the worst grade each core got in 40 attempts. It is compared for equality, so a
        // core that is promised nothing must also roll the lowest grade at least once.
        std::array<int, 3> leastGrades{6, 6, 6};
        for (int attempt = 0; attempt < 40; ++attempt) {
            // Set before each attempt, as an attempt can move the step and the next would start
            // from there.
            player.abilityStatus.step = one.step;
            player.abilityStatus.exp = one.rolls;
            ASSERT_TRUE(ReappraiseCores(player, real, random, 3));
            for (const GameData::AbilityStatus* core : CoresOf(player, 3)) {
                leastGrades[core->index] = std::min(leastGrades[core->index], core->grade);
                ASSERT_GE(core->value,
                          one.leastShare * real.commonData.GetAbilityStats(core->type, core->grade)->value2);
            }
        }
        EXPECT_EQ(player.abilityStatus.step, one.stepAfter) << one.rolls;
        EXPECT_EQ(leastGrades, one.leastGrades) << one.rolls;
    }
    // Only set 3 was rolled, so another set must still be without a grade.
    EXPECT_EQ(CoresOf(player, 2)[0]->grade, 0);
}

TEST_F(GrowthRules, CoresAreAlikeOnlyIfAllRaiseOneStat)
{
    const std::vector<GameData::AbilityStatus*> cores = CoresOf(player, 0);
    EXPECT_FALSE(AreCoresAlike(cores));
    cores[0]->type = cores[1]->type = "criDmg";
    cores[2]->type = "atk";
    EXPECT_FALSE(AreCoresAlike(cores));
    cores[2]->type = "criDmg";
    EXPECT_TRUE(AreCoresAlike(cores));
}

} // namespace
} // namespace game
