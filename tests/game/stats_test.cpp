/*
 * Checks how a player's records and the game tables turn into combat stats, and how those stats
 * turn into damage. The first tests fill a bare player and bare tables, call ComputeStats and
 * compare the result; the damage tests set the stats by hand and roll hits with a seeded
 * generator. The last tests use the shared player and let frames run, because a refresh there is
 * queued and finishes later. Many comparisons are exact, so the order of the factors and whether a
 * constant is float or double matter.
 */
#include "game/data/data_manager.h"
#include "game/data/stats/damage.h"
#include "game/data/stats/growth.h"
#include "game/data/stats/mode_pages.h"
#include "game/data/stats/monster_damage.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using testing::ElementsAre;

TableData::Common BaseStat(std::string type, double value)
{
    return {.key = "initStatus", .type = std::move(type), .value1 = value};
}

// The default page 9 keeps a title away from the job pages that the tests use. A title on the page
// in use also counts as one of its slots.
GameData::JobStatus Title(std::string type, double value, int page = 9)
{
    return {.category = "authority", .tabNo = page, .type = std::move(type), .value = value};
}

/// A player with an attack of 100 and nothing else.
struct StatsTest : testing::Test {
    StatsTest() { tables.commonData.SetCollection({BaseStat("atk", 100), BaseStat("attackSpeed", 1)}); }

    CombatStats Compute(StatPages pages = {}) const { return ComputeStats(player, tables, pages); }

    // The long constant is 0.01f widened to double. A plain 0.01 would differ in the last digits
    // and break the exact comparisons: 50 percent gives 149.9999988824129, not 150.
    static double AtkWithBonus(double percent) { return 100 * (1 + percent * 0.009999999776482582); }

    // A potential needs three records that agree: a slot row and the player's opening share the
    // index, and the slot's code leads to the passive skill with the value. SetCollection replaces
    // the whole table, so the present rows are copied and extended, which lets a test open several
    // potentials.
    void OpenPotential(int index, std::string code, int value)
    {
        auto slots = tables.exOpenInfoData.Rows();
        slots.push_back({.index = index, .type = "potential", .code = code});
        tables.exOpenInfoData.SetCollection(slots);
        auto passives = tables.passiveSkillInfo.Rows();
        passives.push_back({.code = code, .value = value});
        tables.passiveSkillInfo.SetCollection(passives);
        player.openingList.Add({.index = index, .type = "potential", .use = true});
    }

    PlayerData player;
    Tables tables;
};

TEST_F(StatsTest, TheBaseSheetRoundsEachStatInItsOwnWay)
{
    tables.commonData.SetCollection({BaseStat("criDmg", 150.5), BaseStat("soulDmg", 151.5), BaseStat("addAtkDmg", 0.1),
                                     BaseStat("criRate", 7), BaseStat("criRate", 0.1), BaseStat("wardDmg", 1e30)});
    const CombatStats stats = Compute();
    // Halves go to the even neighbor: 150.5 becomes 150 and 151.5 becomes 152.
    EXPECT_EQ(stats.criDmg, 150);
    EXPECT_EQ(stats.soulDmg, 152);
    // This stat passes through float, so 0.1 comes back as 0.10000000149011612. The critical rate
    // below keeps the full double.
    EXPECT_EQ(stats.addAtkDmg, 0.10000000149011612);
    // Two base rows of the same type do not add up; the later 0.1 replaces the 7.
    EXPECT_EQ(stats.criRate, 0.1);
    // A value too large for 64 bits stops at the largest one and does not wrap around.
    EXPECT_EQ(stats.wardDmg, INT64_MAX);
}

TEST_F(StatsTest, AWeeklyRankReplacesTheBaseDropBonus)
{
    tables.commonData.SetCollection({BaseStat("acheiveItemDrop", 2)});
    tables.raidRankingDropInfoData.SetCollection({{.rankValueMin = 10, .rankValueMax = 20, .addDroprate = 5}});
    // The rank arrives as text. Spaces around it and a plus sign are accepted, and both 12 and 20
    // fall in the range, whose upper end is included. Text that is not wholly a number leaves the
    // base bonus of 2. A matching rank gives 5, not 2 + 5.
    for (const auto& [rank, bonus] : {std::pair(" 12 ", 5), {"+20", 5}, {"abc", 2}, {"12th", 2}, {"", 2}}) {
        player.userInfoMyRank.week = {{.rank = rank}};
        EXPECT_EQ(Compute().acheiveItemDrop, bonus) << rank;
    }
}

TEST_F(StatsTest, SystemOpeningsAndUpgradesCountOnlyOnceOpened)
{
    tables.systemOpenInfoData.SetCollection(
        {{.type = "criDmg", .value = 1.5}, {.type = "criRate", .value = 0.1f}, {.type = "bossAddDmg", .value = 9}});
    // The flag tells whether the opening counts, and the last number multiplies the row's value:
    // 1.5 * 3 = 4.5 ends as 4 for critical damage, while the rate keeps its fraction. The closed
    // entry gives nothing.
    player.systemOpeningList.Load({{"criDmg", true, 3}, {"criRate", true, 3}, {"bossAddDmg", false, 3}});
    tables.statsData.SetCollection({{.lv = 10, .atk = 30, .soulDmg = 40, .blessDmg = 50}});
    player.statusList.Load({{"atk", 10, false}, {"soulDmg", 10, false}, {"blessDmg", 10, true}});

    const CombatStats stats = Compute();
    EXPECT_EQ(stats.criDmg, 4);
    EXPECT_EQ(stats.criRate, 0.30000001192092896);
    EXPECT_EQ(stats.bossAddDmg, 0);
    // The upgrade adds its 30 as a flat amount, not as a percentage, and does so even though its
    // flag is false. Soul and bless damage do need the flag.
    EXPECT_EQ(stats.combineAtk, 130);
    EXPECT_EQ(stats.soulDmg, 0);
    EXPECT_EQ(stats.blessDmg, 50);
}

TEST_F(StatsTest, GearGivesSomethingWhenObtainedAndMoreWhenWorn)
{
    const auto weapon = [](std::string code, int level) {
        // By their effect the names are crossed: useAtk is paid for each weapon obtained and
        // ownAtk for the one worn.
        const TableData::GearInfo gear{.code = code,
                                       .level = level,
                                       .ownAtk = 30,
                                       .useAtk = 10,
                                       .useSoulDmg = 1.9f,
                                       .useWardDmg = 5.5,
                                       .useAddPlayerHit = 2.9f};
        return TableData::WeaponInfo{gear, 7, 3};
    };
    // The worn weapon has rows for levels 250 and 260. At level 260 its attack, soul and base
    // damage bonuses still come from the row of 250, so a weapon past that level needs both rows.
    tables.weaponInfoData.SetCollection({weapon("w1", 0), weapon("w2", 250), {{"w2", 260}, 0, 4}, weapon("w3", 0)});
    player.weaponList.Load({{"w1", 0, false, true}, {"w2", 260, true, true}, {"w3", 0, false, false}});
    tables.armorInfoData.SetCollection({{{"d1", 0}, 11, 12}});
    player.armorList.Load({{"d1", 0, true, true}});
    tables.hatInfoData.SetCollection({{{"h1", 0}, 0, 13}});
    player.hatList.Load({{"h1", 0, true, true}});

    const CombatStats stats = Compute();
    // The weapon worn gives 30 and the two obtained give 10 each, 50 percent in all. The third is
    // neither worn nor obtained and adds nothing.
    EXPECT_EQ(stats.combineAtk, 149.9999988824129);
    EXPECT_EQ(growth::GetTotalOwnEquipAtk(player, tables), 30);
    EXPECT_EQ(growth::GetTotalUseEquipAtk(player, tables), 20);
    EXPECT_EQ(stats.addAtkDmg, 7);
    // Each 1.9 is cut to 1 before adding, so two weapons make 2 and not 3.
    EXPECT_EQ(stats.soulDmg, 2);
    EXPECT_EQ(stats.criRate, 4) << "rate, ward and accuracy come from the row of the uncapped level";
    EXPECT_EQ(stats.wardDmg, 5);
    EXPECT_EQ(stats.addHitRate, 2);
    EXPECT_EQ(stats.skillAddDmg, 11);
    EXPECT_EQ(stats.soulRate, 12);
    EXPECT_EQ(stats.blessRate, 13);
}

TEST_F(StatsTest, OnlyTheWornOroraGivesItsMainBonus)
{
    tables.ororaInfoData.SetCollection(
        {{.code = "o1", .ownType = "baseAddAtk", .equipValue = 9, .useAtk = 20, .useCri = 3.7f, .useSoul = -5},
         {.code = "o2", .ownType = "skillAddAtk", .equipValue = 8, .useAtk = 5}});
    player.ororaList.Load({{"o1", 0, false, true}, {"o2", 0, true, true}});

    const CombatStats stats = Compute();
    // Both pieces are owned, so their attack bonuses add up to 20 + 5. The main bonus, named by
    // ownType, comes only from the worn one: the 9 of the first is left out and the 8 of the
    // second counts.
    EXPECT_EQ(stats.combineAtk, AtkWithBonus(25));
    EXPECT_EQ(stats.addAtkDmg, 0);
    EXPECT_EQ(stats.skillAddDmg, 8);
    EXPECT_EQ(stats.criDmg, 3);
    // The negative soul bonus does not pull the stat below zero.
    EXPECT_EQ(stats.soulDmg, 0);
}

TEST_F(StatsTest, AttackSpeedIsRaisedOnceWithOrWithoutAPotential)
{
    tables.artifactInfoData2.SetCollection({{.category = "basic", .artifactType = "attackSpeed", .value = 5}});
    player.artifactList.Add({.category = "basic", .artifactType = "attackSpeed", .level = 2});
    tables.hatInfoData.SetCollection({{{"h1", 0}, 5}});
    player.hatList.Load({{"h1", 0, true, true}});
    tables.skillInfoData.SetCollection({{.code = "speed", .skillValue1 = 10, .skillLevelValue1 = 10}});
    // The reference is used again further down to raise the level, so nothing else may be added to
    // skillList in between.
    GameData::Skill& speed = player.skillList.Add({"speed", true, 1});

    EXPECT_EQ(growth::GetArtifactAtkSpeed(player, tables), 10);
    EXPECT_EQ(growth::GetHatAttackSpeed(player, tables), 5);
    EXPECT_EQ(growth::GetSkillBuffSpeed(player, tables), 20);
    // Base 1 plus 10 percent from the artifact and 5 from the hat makes 1.15. The buffed speed
    // adds the skill's 20 and reaches 1.35.
    EXPECT_EQ(Compute().attackSpeed, 1.149999976158142);
    EXPECT_EQ(Compute().buffAttackSpeed, 1.350000023841858);

    OpenPotential(3, "add_boss_dmg", 50);
    // A potential of another kind changes no speed, and opening one must not add the artifact and
    // the hat a second time.
    EXPECT_EQ(Compute().attackSpeed, 1.149999976158142);
    OpenPotential(5, "add_atk_speed", 35);
    // At level 60 the skill would give 10 + 60 * 10 = 610 percent, but it is held at 500. With the
    // potential's 35 the plain speed is 1.5, so the buffed one is 6.5.
    speed.level = 60;
    EXPECT_EQ(Compute().attackSpeed, 1.5f);
    EXPECT_EQ(Compute().buffAttackSpeed, 6.5f) << "the skill gives at most 500";
}

TEST_F(StatsTest, ASpeedPotentialWithoutItsRowLeavesTheSpeedsAsTheyWere)
{
    const auto before = Compute().buffAttackSpeed;
    // The opening refers to a slot that has no row in the table. The computation must go on
    // without it.
    player.openingList.Add({.index = 3, .type = "potential", .use = true});
    const LoggedErrors errors;
    EXPECT_EQ(Compute().buffAttackSpeed, before);
}

TEST_F(StatsTest, OnePageOfJobsAndOneOfAbilitiesCounts)
{
    player.account.jobPage = 1;
    player.jobStatusList.Load({{.tabNo = 1, .type = "goldRatio", .value = 0.125},
                               {.tabNo = 1, .type = "basicDmg", .value = 3.14159},
                               {.tabNo = 2, .type = "equipRatio", .value = 0.375},
                               {.tabNo = 2, .type = "atk", .value = 40},
                               Title("skillDmg", 5, 1)});
    player.abilityStatus.step = 10;
    player.abilityStatus.data.Load(
        {{.tabNo = 0, .type = "criDmg", .value = 7.9}, {.tabNo = 1, .type = "atk", .value = 2}});

    const CombatStats usual = Compute();
    // Gold and item bonuses are rounded to two places with halves going to the even digit: 0.125
    // gives 0.12, and 0.375 below gives 0.38. Basic damage keeps all its digits.
    EXPECT_EQ(usual.acheiveGold, 0.12);
    EXPECT_EQ(usual.addAtkDmg, 3.14159);
    EXPECT_EQ(usual.skillAddDmg, 0);
    EXPECT_EQ(usual.criDmg, 7);
    EXPECT_EQ(usual.wardRate, 10);
    EXPECT_EQ(usual.combineAtk, 100);

    player.abilityStatus.step = 11;
    // Pages passed in take precedence over the one stored in the account, which is still 1. Job
    // page 2 gives 40 attack and ability page 1 gives 2, hence 42.
    const CombatStats defense = Compute({.job = 2, .ability = 1});
    EXPECT_EQ(defense.acheiveGold, 0);
    EXPECT_EQ(defense.acheiveItemDrop, 0.38);
    EXPECT_EQ(defense.criDmg, 0);
    EXPECT_EQ(defense.wardRate, 0);
    EXPECT_EQ(defense.combineAtk, AtkWithBonus(42));
    EXPECT_EQ(growth::GetTotalJobsAtk(player, 2), 40);
    EXPECT_EQ(growth::GetTotalAbilitysAtk(player, 1), 2);
}

TEST_F(StatsTest, OfTitlesForGoldAndAttackOnlyTheFirstCounts)
{
    // The leading goldRatio of 0 is passed over, so the first one that gives anything, 2, counts.
    // Of the attack titles only the 10 counts, once as a title and once as a slot of page 0, which
    // makes 20. Critical damage has no such limit, but each 1.9 is cut to 1 before adding.
    player.jobStatusList.Load({Title("goldRatio", 0), Title("goldRatio", 2), Title("goldRatio", 3), Title("atk", 10, 0),
                               Title("atk", 50), Title("addPlayerHit", 3.9), Title("criDmg", 1.9),
                               Title("criDmg", 1.9)});
    const CombatStats stats = Compute();
    EXPECT_EQ(stats.acheiveGold, 2);
    EXPECT_EQ(stats.combineAtk, AtkWithBonus(20)) << "and once more as a slot of the job page in use";
    EXPECT_EQ(stats.addHitRate, 3);
    EXPECT_EQ(stats.criDmg, 2);
}

TEST_F(StatsTest, PetsArtifactsAndWornRingsAddUp)
{
    tables.petInfoData.SetCollection({{2, "connect", 20}, {1, "analysis", 30}});
    player.petSkillList.Load({{true, "connect", 2}, {false, "analysis", 1}});
    tables.artifactInfoData2.SetCollection({{.index = 1, .value = 1.5}, {.index = 2, .value = 0.1}});
    // An artifact gives its row's value times its level, so critical damage is 1.5 * 3 = 4.5, kept
    // as 4. The last one has no row and adds nothing to the critical rate.
    player.artifactList.Load({{.index = 1, .artifactType = "criDmg", .level = 3},
                              {.index = 1, .artifactType = "petDmg", .level = 2},
                              {.index = 2, .artifactType = "addPlayerHit", .level = 9},
                              {.index = 7, .artifactType = "criRate", .level = 1}});
    tables.ringSubInfoData.SetCollection({{.level = 4, .statType = "soulDmg", .value = 2.9f}});
    player.ringList.Load(
        {{.own = true, .option = {"debuffDmg", 0, 2.5}, .subOptions = {{"soulDmg", 4}, {"soulDmg", 5}}},
         {.own = true, .option = {"debuffDmg", 0, 3.5}},
         {.own = false, .option = {"debuffDmg", 0, 100}}});

    const CombatStats stats = Compute();
    // The pet's 20 plus the artifact's 1.5 * 2. The pet skill that is not owned leaves the magic
    // stone bonus at 0.
    EXPECT_EQ(stats.petAddAtkDmg, 23);
    EXPECT_EQ(stats.acheiveMajangDrop, 0);
    EXPECT_EQ(stats.criDmg, 4);
    EXPECT_EQ(stats.addHitRate, 9 * 0.1f);
    // The two owned rings give 2.5 + 3.5 = 6, where cutting each of them first would give 5.
    EXPECT_EQ(stats.deBuffDmg, 6);
    EXPECT_EQ(stats.soulDmg, 2);
}

// The percentages from the connection, skill, pet, artifact and system opening are 1, 2, 4, 8 and
// 16, so a source that is missing or counted twice shows in the total. The books add 600 more,
// which makes 631 percent.
TEST_F(StatsTest, AttackBonusesAddButThePotentialAndTheInhibitorMultiply)
{
    tables.connectData.SetCollection({{.lv = 1, .atk = 1, .criRate = 6}});
    player.connectList.Load({{"conect5", 99}, {"conect0", 1}, {"conect4", 1}});
    player.skillList.Load(
        {{.code = "move", .own = true, .level = 2, .skillUseAtk = 1}, {.level = 9, .skillUseAtk = 9}});
    tables.petInfoData.SetCollection({{1, "synergy", 4}});
    player.petSkillList.Load({{true, "synergy", 1}});
    tables.artifactInfoData2.SetCollection({{.index = 1, .value = 4}, {.index = 2, .category = "raid", .value = 10}});
    player.artifactList.Load({{1, "", "atk", 2}, {2, "raid", "inhibitorAtk", 2}, {2, "basic", "inhibitorAtk", 7}});
    tables.systemOpenInfoData.SetCollection({{.type = "atk", .value = 8}});
    player.systemOpeningList.Load({{"atk", true, 2}});
    player.bookList.Load({{1, 0}, {2, 1}, {3, 4}});
    tables.inhibitorInfos.SetCollection({{.level = 3, .atk = 25}});
    player.inhibitors.Add({3});
    player.ringList.Add({.own = true, .option = {"inhibitorAtk", 0, 5}});
    // The passive's value is 0, yet this potential doubles the base attack from 100 to 200.
    OpenPotential(4, "add_atk", 0);
    OpenPotential(1, "add_boss_dmg", 30);

    const CombatStats stats = Compute();
    // The inhibitor's own row gives 25, the raid artifact 10 * 2 and the ring 5. The artifact of
    // the same type in the basic category is left out.
    EXPECT_EQ(GetInhibitorAtk(player, tables), 50);
    EXPECT_EQ(growth::GetConnectAtk(player, tables), 1);
    EXPECT_EQ(growth::GetTotalSkillUseAtk(player), 2);
    EXPECT_EQ(growth::GetArtifactAtk(player, tables), 8);
    // In round numbers this is 1.5 * 200 * 7.31 = 2193. The factors are multiplied in the order
    // the comparison expects, since another order could change the last digit.
    EXPECT_EQ(stats.combineAtk, (1 + 50 * Percent) * 200 * (1 + (1 + 2 + 4 + 8 + 16 + 600) * Percent));
    EXPECT_EQ(stats.criRate, 6);
    EXPECT_EQ(stats.bossAddDmg, 30);
}

TEST_F(StatsTest, ARecordWithoutARowIsLoggedAndAddsNothing)
{
    player.weaponList.Add({"w_unknown", 3, true, true});
    player.statusList.Add({"atk", 99999});
    player.openingList.Add({5, "potential", true});
    player.skillList.Add({"xcut", true, 1});
    player.bookList.Add({1, 2});

    LoggedErrors errors;
    const CombatStats stats = Compute();
    // Only the book record counts, with 200 percent. The gear, upgrade, opening and skill have no
    // rows to take values from.
    EXPECT_EQ(stats.combineAtk, AtkWithBonus(200));
    // A skill without a row falls back to a multiplier of 1, so it hits like a plain blow instead
    // of doing nothing.
    EXPECT_EQ(stats.GetSkillDamage("xcut"), 1);
    EXPECT_THAT(errors.lines, testing::Contains(testing::HasSubstr("w_unknown")));
}

TEST_F(StatsTest, EachSkillHasItsMultiplier)
{
    // At level 2 the first value is 100 + 10 * 2 = 120 and the second 200 + 5 * 2 = 210. That
    // gives 1.2 for xcut and 2.1 for lunge, while sword_bless adds its 120 percent to the full
    // blow and reaches 2.2.
    const std::pair<std::string, float> expected[] = {
        {"xcut", 1.2},  {"firebeam", 1.2},    {"lunge", 2.1}, {"boom", 1},
        {"speed", 1.1}, {"sword_bless", 2.2}, {"move", 0},
    };
    std::vector<TableData::SkillInfo> rows;
    for (const auto& [code, _] : expected) {
        rows.push_back(
            {.code = code, .skillValue1 = 100, .skillValue2 = 200, .skillLevelValue1 = 10, .skillLevelValue2 = 5});
        player.skillList.Add({code, true, 2});
    }
    tables.skillInfoData.SetCollection(rows);

    const CombatStats stats = Compute();
    for (const auto& [code, multiplier] : expected)
        EXPECT_FLOAT_EQ(stats.GetSkillDamage(code), multiplier) << code;
    EXPECT_EQ(stats.wardRate, 10);
}

TEST(CombatPower, IsTheExpectedDamageOverTime)
{
    // A chance above 100 percent is not cut here: a rate of 200 with 50 damage doubles the power.
    // Bless and soul are separate factors, 1.5 * 2 = 3, and count even with a critical rate of 0,
    // unlike in a rolled hit.
    const std::pair<CombatStats, double> cases[] = {
        {{.combineAtk = 1000}, 1000},
        {{.combineAtk = 1000, .criRate = 200, .criDmg = 50}, 2000},
        {{.combineAtk = 1000, .blessRate = 50, .soulRate = 100, .blessDmg = 100, .soulDmg = 100}, 3000},
        {{.combineAtk = 1000, .addAtkDmg = 20, .skillAddDmg = 20, .attackSpeed = 1.5}, 3000},
        {{.combineAtk = 1000, .potentialDict = {{"add_atk_dmg", 20}, {"add_skill_dmg", -5}}}, 1100},
    };
    for (const auto& [stats, power] : cases)
        EXPECT_DOUBLE_EQ(stats.PowerDmg(), power);
}

struct DamageTest : StatsTest {
    CombatStats stats{.combineAtk = 1000, .criDmg = 50, .blessDmg = 100, .soulDmg = 200};
    GameRandom random{1};
    // The striker refers to the members above, which therefore have to be declared first. Tests
    // change the stats after it is built and expect the next hit to follow them.
    Striker striker{stats, player, tables, random};
};

TEST_F(DamageTest, EachRollIsMadeOnlyAfterTheOneBeforeSucceeded)
{
    const struct {
        double cri, bless, soul;
        AttackType type;
        double damage;
        int draws;
    } cases[] = {
        {0, 100, 100, AttackType::Basic, 1000, 1},
        {100, 0, 100, AttackType::Critical, 1500, 2},
        {100, 100, 1, AttackType::Penetrate, 3000, 3},
        {100, 100, 100, AttackType::SoulAtk, 9000, 3},
    };
    for (const auto& [cri, bless, soul, type, damage, draws] : cases) {
        std::tie(stats.criRate, stats.blessRate, stats.soulRate) = std::tie(cri, bless, soul);
        // The copy starts from the same state as the real generator. After the expected number of
        // draws both must yield the same next number, which catches a roll too many as well as one
        // too few.
        GameRandom twin = random;
        const Hit hit = GetDamage(striker, "base_atk", 1);
        EXPECT_EQ(hit.type, type);
        EXPECT_EQ(hit.damage, damage);

        for (int draw = 0; draw < draws; ++draw)
            twin.LuckyDraw();
        EXPECT_EQ(twin.Range(0.0, 1.0), random.Range(0.0, 1.0));
    }
    stats.wardDmg = 300;
    EXPECT_EQ(stats.GetWardDmg(), 4) << "which no hit rolls";
}

TEST_F(DamageTest, BaseAttacksSkillsAndThePetEachHaveTheirOwnBonuses)
{
    stats.addAtkDmg = 10;
    stats.skillAddDmg = 30;
    stats.potentialDict = {{"add_atk_dmg", 50}, {"add_skill_dmg", 20}};
    stats.skillDamageDict = {{"xcut", 3}};
    // The stat bonus and the potential multiply: 1.1 * 1.5 gives 1650. For xcut it is 1.3 * 1.2 *
    // 3, or about 4680. The 1.2f and the brackets are needed for the exact match.
    EXPECT_EQ(GetDamage(striker, "base_atk", 1).damage, 1000 * (1 + 10 * Percent) * 1.5);
    EXPECT_EQ(GetDamage(striker, "xcut", 1).damage, 3 * ((1 + 30 * Percent) * (double{1.2f} * 1000)));
    EXPECT_EQ(TotalAtk(striker, Attacker::Pet).damage, 1000);
}

TEST_F(DamageTest, TheFinalDamageFollowsTheRuleOfEachSkill)
{
    // The extra bonus of 100 doubles the hero's hits, so most cases start from 2000. The boss
    // bonus of -50 halves that again, but only against a boss.
    stats.extraAddDmg = 100;
    stats.bossAddDmg = -50;
    stats.petAddAtkDmg = 20;
    stats.skillDamageDict = {{"shadow_alter", 0.25}, {"speed", 3}, {"sword_bless", 5}, {"move", 0}};
    tables.petInfoData.SetCollection({{1, "arrow", 50}});
    player.petSkillList.Add({true, "arrow", 1});
    std::vector<TableData::SkillInfo> rows;
    for (const char* code : {"firebeam", "clippling", "draclaw", "xlunge", "linoleum"}) {
        rows.push_back({.code = code, .skillValue2 = 30, .skillLevelValue1 = 10, .skillLevelValue2 = 25});
        player.skillList.Add({code, true, 2});
    }
    tables.skillInfoData.SetCollection(rows);

    const std::pair<Strike, double> cases[] = {
        {{"base_atk"}, 2000},
        {{.skillCode = "base_atk", .isBoss = true}, 1000},
        {{.skillCode = "base_atk", .isHelperAttack = true, .isActiveAtkSpeedUp = true}, 1500},
        {{.skillCode = "xcut", .isActiveAtkSpeedUp = true}, 2000},
        {{.skillCode = "arrow", .isHelperAttack = true}, 600},
        {{.skillCode = "arrow", .isAtkBuff = true, .isLinoleumDebuff = true}, 4500},
        {{.skillCode = "firebeam", .currentHp = 200, .maxHp = 1000}, 2300},
        {{.skillCode = "firebeam", .currentHp = 300, .maxHp = 1000}, 2000},
        {{.skillCode = "firebeam", .maxHp = 0}, 2000},
        {{"clippling", 3}, 2000 * 2.5 * 3 * 1.5},
        {{"draclaw"}, 1600},
        {{"xlunge"}, 3600},
        {{"move"}, 1},
    };
    for (const auto& [strike, damage] : cases) {
        const Hit hit = GameUtil::GetFinalDamage(striker, strike);
        EXPECT_NEAR(hit.damage, damage, damage * 1e-6) << strike.skillCode;
        EXPECT_EQ(hit.attacker == Attacker::Pet, strike.skillCode == "arrow");
    }
}

TEST_F(DamageTest, TheCartsNumberGrowsWhileTheHeroDrawsAllMonsters)
{
    stats.skillDamageDict = {{"linoleum", 3}};
    EXPECT_EQ(RollCartHit(striker, {"base_atk"}, false).damage, 1000);
    // While the hero draws all monsters, the linoleum multiplier of 3 applies to the base attack
    // as well.
    EXPECT_EQ(RollCartHit(striker, {.skillCode = "base_atk", .isAggro = true}, false).damage, 3000);
}

struct AttributeTest : WorldTest {
    AttributeTest()
    {
        TableManager::Instance()->commonData.SetCollection({BaseStat("atk", 100)});
        player.jobStatusList.Add({.tabNo = 2, .type = "basicDmg", .value = 5});
    }

    DataManager& player = *DataManager::Instance();
    GameData::Attribute& attr = DataManager::Attr();
};

TEST_F(AttributeTest, RunsEndInLaterFramesInTheOrderOfTheirCalls)
{
    std::vector<double> seen;
    // Each finished run records the bonus it produced and then sets the pages for the next one:
    // job page 2 after the first run, the usual pages after the others.
    const auto note = [&] {
        seen.push_back(attr.addAtkDmg);
        Service<ModePages>().pages = seen.size() == 1 ? StatPages{.job = 2} : StatPages{};
    };
    attr.Refresh({}, note);
    attr.Refresh({}, note);
    attr.Refresh({}, note);
    // The calls only queue the work, so the stats are still untouched here.
    EXPECT_FALSE(attr.isLoadedComplete);
    EXPECT_EQ(attr.combineAtk, 0);

    RunFrames(10);
    EXPECT_TRUE(attr.isLoadedComplete);
    // The sequence 0, 5, 0 shows that each run reads the pages when it starts, not when it was
    // requested, and that three requests are not merged into one.
    EXPECT_THAT(seen, ElementsAre(0, 5, 0));
    EXPECT_EQ(GetDamage(LocalStriker(), "base_atk", 1).damage, 100);
}

TEST_F(AttributeTest, TheCombatPowerIsStoredOnlyWhenAsked)
{
    player.InitializeAttr();
    RunFrames(2);
    EXPECT_EQ(player.powerDmg, 0);

    double storedWhenDone = 0;
    // The power must already be stored when the callback runs, so a caller may read it there.
    attr.Refresh({.storePowerDmg = true}, [&] { storedWhenDone = player.powerDmg; });
    RunFrames(2);
    EXPECT_EQ(storedWhenDone, 100);
}

} // namespace
} // namespace game
