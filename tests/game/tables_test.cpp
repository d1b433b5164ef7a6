/*
 * Checks the game's tables in three ways: lookups on rows set in memory, the reading of CSV text
 * with its errors, and questions put to a configuration sheet. With and Setting build rows
 * directly, while OneFile stands in for a pack, so most tests need no shipped data. Where errors
 * matter, a LoggedErrors is made before the calls under test, and its lines are then compared in
 * the order of those calls. Lookups answer with pointers to rows, so several tests compare
 * addresses, which shows which of two similar rows was chosen.
 */
#include "game/core/rand_util.h"
#include "game/data/tables/base_table_list.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace game;
using namespace game::TableData;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The table type has to be written out at the call, as in With<DrawLevel>, because it can't be
// deduced from a braced list of rows.
template <class Table>
Table With(std::vector<typename Table::Row> rows)
{
    Table table;
    table.SetCollection(std::move(rows));
    return table;
}

// The returned function holds its own copy of the name and text, and the view that it gives points
// into that copy. A view is therefore good for as long as the function object lives. The name must
// match in full, with ".csv"; another name gives nullopt, as a missing file does.
TableFiles OneFile(std::string name, std::string text)
{
    return [=](const std::string& file) { return file == name ? std::optional<std::string_view>(text) : std::nullopt; };
}

TEST(Table, TheFirstRowOfAKeyWinsAndListsKeepTheirOrder)
{
    // Levels 1 and 9 of a code share a chain of the index.
    const auto costs = With<SkillCostInfoData>({{9, "a", 10}, {1, "a", 20}, {1, "b", 30}, {1, "a", 40}, {1, "A", 50}});
    const auto& rows = costs.Rows();

    // Rows 1 and 3 are both level 1 of "a": the single lookup gives the earlier one, the list
    // gives both. Row 4 stays out because "A" is another code.
    EXPECT_EQ(costs.GetSkillCostData("a", 1), &rows[1]);
    EXPECT_THAT(costs.FindAll("a", 1), ElementsAre(&rows[1], &rows[3]));
    // Filters by one field, whatever the level, so row 0 with level 9 is here too.
    EXPECT_THAT(costs.Where(&SkillCostInfo::code, "a"), ElementsAre(&rows[0], &rows[1], &rows[3]));
    EXPECT_EQ(costs.GetSkillCostData("b", 9), nullptr);
    // Cut to 32 bits, this level would become 1 and find row 1, so the key has to be compared at
    // full width.
    EXPECT_EQ(costs.Find("a", (int64_t{1} << 32) + 1), nullptr);
}

TEST(BaseTableList, EachWayOfLoadingKeepsItsOwnRows)
{
    struct Row {
        int id;
        char mark;
        bool operator==(const Row&) const = default;
    };
    BaseTableList<Row, &Row::id> list;
    for (const Row row : {Row{7, 'a'}, Row{7, 'b'}}) {
        list.LoadTableByDic(row);
        list.LoadTableByDicList(row);
    }
    list.LoadTable({3, 'c'});

    // Two rows were loaded under 7. This store keeps the later one, while the list store below
    // keeps both in order.
    EXPECT_EQ(list.FindDic(7)->mark, 'b');
    EXPECT_THAT(*list.FindDicList(7), ElementsAre(Row{7, 'a'}, Row{7, 'b'}));
    EXPECT_THAT(list.FindAll(3), ElementsAre(Row{3, 'c'}));
    // Key 7 went into the two Dic stores and key 3 into the plain one, so asking the wrong store
    // has to give null.
    EXPECT_FALSE(list.Find(7) || list.FindDic(3) || list.FindDicList(3));
}

TEST(Table, AnEmptyOneAnswersEveryQuestion)
{
    const Tables tables;
    EXPECT_EQ(tables.stageInfoData.GetStageInfo(1), nullptr);
    EXPECT_EQ(tables.stageInfoData.GetStageMaxNo(), 0);
    EXPECT_EQ(tables.raidInfoData.GetRaidScoreInfo(1), nullptr);
    // With no rows there is no score to reach, so even a huge one does not pass.
    EXPECT_FALSE(tables.raidInfoData.GetJoinCheckRaid2Score(1e30));
    EXPECT_EQ(tables.commonData.GetAuthorityGrade(1), nullptr);
    EXPECT_THAT(tables.gachaLevelData.GetGachaLevels(1), IsEmpty());
}

TEST(Table, RowsThatAreSetReplaceThoseNotYetRead)
{
    int reads = 0;
    SupplyData supply;
    // The row's stage is the number of the read that made it, so a second read would show up as
    // stage 2.
    supply.SetCollectionOnFirstUse([&] { return std::vector<Supply>{{++reads, 2.5f}}; });
    // Copied while the rows are still unread. Setting rows on the copy must drop its pending read
    // without triggering it or touching the source, hence 0 reads below.
    SupplyData changed = supply;
    changed.SetCollection({{7, 1}});

    EXPECT_EQ(changed.GetSupply(1), nullptr);
    EXPECT_EQ(reads, 0);
    EXPECT_EQ(supply.GetSupply(1)->count, 2.5f);
    EXPECT_EQ(supply.Last()->stage, 1);
}

TEST(Tables, ABrokenOrMissingFileLeavesItsTableAsItWas)
{
    Tables tables;
    ASSERT_TRUE(tables.Load("SupplyInfoData", OneFile("SupplyInfoData.csv", "stage,count\n1,2\n")));

    LoggedErrors errors;
    EXPECT_FALSE(tables.Load("SupplyInfoData", OneFile("SupplyInfoData.csv", "stage,count\n1,5\n2,many\n")));
    EXPECT_FALSE(tables.Load("SupplyInfoData", OneFile("", "")));
    // The file is offered, but tables are loaded by the name of their sheet, SupplyInfoData, and
    // this name is not one of those.
    EXPECT_FALSE(tables.Load("SupplyData", OneFile("SupplyData.csv", "stage,count\n")));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("SupplyInfoData.csv: line 3, column 2"), HasSubstr("no such table"),
                                          HasSubstr("no table of this name")));
    EXPECT_EQ(tables.supplyData.GetSupply(1)->count, 2);
}

const std::string StageColumns =
    "stageNo,mapCode,index,mapName,monsterName,monsterCode,bossCode,normalMonHp,bossMonHp,"
    "acheiveGold,acheiveExp,dropRatio,dropItemGrade,acheiveMajang,majangDropRatio,evasion\n";

TEST(Tables, AMonsterCodeThatIsNoNumberIsPassedOver)
{
    Tables tables;
    // The quotes keep the commas inside one cell, the sixth, which is monsterCode. "rat" is
    // dropped and the spaces around the numbers do no harm.
    const std::string sheet = StageColumns + "1,,,,,\"101, rat, 102\",,,,,,,,,,\n";
    ASSERT_TRUE(tables.Load("StageInfoData", OneFile("StageInfoData.csv", sheet)));
    EXPECT_THAT(tables.stageInfoData.GetStageInfo(1)->monsterCode, ElementsAre(101, 102));
}

// The list cells are blank except for the first sheet's "rat", which is passed over and so leaves
// nothing as well. One empty list is enough to refuse the whole load.
TEST(Tables, ARowWithAnEmptyListIsRefused)
{
    const std::pair<std::string, std::string> sheets[] = {
        {"StageInfoData", StageColumns + "1,,,,,rat,,,,,,,,,,\n"},
        {"MutationBossPatternData", "type,index,skillList,patternInterval\n1,1,,2\n"},
        {"RaidLevelData", "type,level,value,patterns\n1,1,100,\n"},
        {"MultiRaidInfoData", "index,raidPlaytime,waveList,reward,clearReward,contributionReward,evasion\n1,60,,,,,\n"},
        {"MultiRaidWaveInfoData",
         "index,monList,monHp,monCount,waveType,desc,reduction,map,stringPosition\n1,,,,,,,,\n"},
    };
    for (const auto& [name, text] : sheets) {
        // Made anew for each sheet, so that exactly one line is expected each time.
        LoggedErrors errors;
        EXPECT_FALSE(Tables().Load(name, OneFile(name + ".csv", text)));
        EXPECT_THAT(errors.lines, ElementsAre(name + ".csv: the list of row 1 is empty"));
    }
}

TEST(Tables, ALongOneGivesEveryRowFromItsPagesAndNamesTheRightLineOfAFault)
{
    constexpr int Levels = 5000;
    std::string sheet = "lv,atk,criDmg,criRate,soulDmg,soulRate,blessDmg,blessRate,atkCost,criCost,criRateCost,"
                        "soulDmgCost,soulRateCost,blessDmgCost,blessRateCost\n";
    for (int level = 1; level <= Levels; ++level)
        sheet += fmt::format("{},{},,,,,,,,,,,,,\n", level, 2 * level);

    Tables tables;
    int reads = 0;
    // Counts how often the file is asked for. The sheet's text is moved into the lambda by its own
    // capture, and the counter is shared by reference.
    ASSERT_TRUE(tables.Load("StatsData", [&, file = OneFile("StatsData.csv", sheet)](const std::string& name) {
        ++reads;
        return file(name);
    }));
    // Runs one level past both ends: 0 and 5001 must have no row, written as -1, and level 5000
    // must have atk 10000.
    for (int level = 0; level <= Levels + 1; ++level) {
        const auto* row = tables.statsData.GetStats(level);
        ASSERT_EQ(row ? row->atk : -1, level >= 1 && level <= Levels ? 2 * level : -1);
    }
    // All those lookups were answered without asking for the file again. Rows() needs the whole
    // table at once, which costs the second read.
    EXPECT_EQ(reads, 1);
    EXPECT_EQ(tables.statsData.Rows().size(), Levels);
    EXPECT_EQ(reads, 2) << "the whole table was not held before";

    ASSERT_TRUE(tables.Load("StatsData", OneFile("StatsData.csv", sheet + "-7,3,,,,,,,,,,,,,\n")));
    EXPECT_TRUE(tables.statsData.GetStats(-7)) << "a row out of order is found too";

    LoggedErrors errors;
    EXPECT_FALSE(tables.Load("StatsData", OneFile("StatsData.csv", sheet + "5001,many\n")));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("line 5002")));
}

TEST(Tables, ALevelThatIsMissingIsLikeTheOneBelow)
{
    Tables tables;
    const std::string costs = "level,code,cost\n1,a,10\n4,a,40\n3,b,5\n4,b,6\n9000,b,7\n";
    ASSERT_TRUE(tables.Load("SkillCostInfoData", OneFile("SkillCostInfoData.csv", costs)));
    EXPECT_EQ(tables.skillCostInfoData.GetSkillCostData("a", 3)->cost, 10);
    EXPECT_EQ(tables.skillCostInfoData.GetSkillCostData("b", 1), nullptr) << "its levels begin at 3";
    // Five rows are in the sheet, and levels 2 and 3 of "a" are filled in from level 1, which
    // makes 7. The jump of "b" from 4 to 9000 is not filled.
    EXPECT_EQ(tables.skillCostInfoData.Rows().size(), 7) << "9000 is a slip";

    const TableFiles shipped = TableFilesIn(PacksBesideProgram());
    const std::string_view stats = *shipped("StatsData.csv");
    // Both positions are at the line break before a row, so the joined text loses rows 5000 and
    // 5001 and keeps its lines whole. The shipped sheet must have row 5002, or substr throws.
    const size_t gap = stats.find("\n5000,"), end = stats.find("\n5002,");
    const std::string torn = std::string(stats.substr(0, gap)).append(stats.substr(end));
    ASSERT_TRUE(tables.Load("StatsData", OneFile("StatsData.csv", torn)));
    // Two levels are missing in a row, and the second also takes its values from 4999, the last
    // one present.
    EXPECT_EQ(tables.statsData.GetStats(5001)->atk, tables.statsData.GetStats(4999)->atk);
    EXPECT_EQ(tables.statsData.GetStats(5002)->lv, 5002);
}

TEST(Tables, OneWithoutRowsIsBrokenOnlyIfThereIsNoGameWithoutIt)
{
    const TableFiles shipped = TableFilesIn(PacksBesideProgram());
    std::string sheet(*shipped("StageInfoData.csv"));
    // Cuts from the row of stage 1 to the end of the text, leaving what stands before it.
    sheet.erase(sheet.find("\n1,"));
    LoggedErrors errors;
    EXPECT_FALSE(Tables().Load("StageInfoData", OneFile("StageInfoData.csv", sheet)));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("there are no rows")));
}

TEST(Tables, OneFailureDoesNotKeepTheOthersFromLoading)
{
    // The number of tables that log an error when their file is missing. One file is supplied
    // below, so 56 lines are expected; a new table that also logs one would break the count.
    constexpr size_t TablesOfTheFirstServers = 57;
    Tables tables;
    LoggedErrors errors;
    EXPECT_FALSE(tables.LoadAll(OneFile("RinglevelInfoData.csv", "index,successValue,cost_link_coin,"
                                                                 "cost_artifact3_coin,dismantle\n1,90,,,\n")));
    EXPECT_EQ(errors.lines.size(), TablesOfTheFirstServers - 1) << "one that is new has to be among the LaterTables";
    EXPECT_EQ(tables.ringLevelInfoData.Find(1)->successValue, 90);
}

TEST(Tables, TheManagerLoadsFromThePacksOfItsWorld)
{
    TestWorld world;
    Service<Assets>().AddFile("MultiRaidMonInfoData.csv", "index,monName,monType,patternlist,monSpeed,atkResist\n"
                                                          "1,,,\"1,,x, 3\",,\n");
    Service<Assets>().AddFile("BuffData.csv", "index,code,name,imagePath,duration,skillBanList,desc\n"
                                              "1,seal,,,5,\"8,none,12\",\n");
    TableManager& tables = *TableManager::Instance();
    for (const char* sheet : {"MultiRaidMonInfoData", "BuffData"})
        ASSERT_TRUE(tables.Load(sheet, TableManager::MountedFiles()));
    // The rows are checked a frame after loading, so they have to outlast the load itself.
    world.RunFrames(1);
    // The empty entry and "x" are passed over, as "none" is in the other sheet.
    EXPECT_THAT(tables.multiRaidMonInfoData.Find(1)->patternlist, ElementsAre(1, 3));
    EXPECT_THAT(tables.buffInfoData.Find("seal")->skillBanList, ElementsAre(8, 12));
}

TEST(TableLookups, MonstersAreFoundByNumberTextOrList)
{
    const auto monsters = With<MonsterInfoData>({{.code = 5}, {.code = 101}});
    EXPECT_EQ(monsters.GetMonsterInfo("101"), monsters.Last());
    // Text has to be a number to its end; the leading 101 is not taken.
    EXPECT_EQ(monsters.GetMonsterInfo("101x"), nullptr);
    // The answer has one entry for each code asked, in the order asked, with null for the unknown
    // 999. Callers can thus match the two by position.
    EXPECT_THAT(monsters.GetMonsterInfo(std::vector{101, 999, 5}),
                ElementsAre(monsters.Last(), nullptr, monsters.First()));
}

TEST(TableLookups, ALevelBeginsExactlyAtItsThreshold)
{
    const auto levels = With<LevelExpData>({{1, 0, 10}, {2, 0, 100}, {3, 0, 300}});
    // Experience 9 is below the first threshold and gets index 0, the same as level 1 gets at 10.
    // The empty level text is what tells them apart.
    for (const auto& [exp, index, level] : {std::tuple{9, 0u, ""}, {10, 0, "1"}, {299, 1, "2"}, {300, 2, "3"}}) {
        EXPECT_EQ(levels.GetLevelIndex(exp), index) << exp;
        EXPECT_EQ(levels.GetLevel(exp), level) << exp;
    }

    const auto drawLevels = With<DrawLevel>({{1, 100, 0, 100}, {2, 400, 100, 500}});
    // The end of a range belongs to the next level, so 100 draws are level 2. Draws beyond the
    // last end, 500, stay at the last level.
    for (const auto& [draws, level] : {std::pair{99, 1}, {100, 2}, {5000, 2}})
        EXPECT_EQ(drawLevels.GetLevelOfDraws(draws)->level, level) << draws;
}

TEST(TableLookups, AScoreHasTheHighestTierThatItReachesOrElseTheLowest)
{
    const auto tiers = With<RaidInfoData>({{1, "LL", 1000}, {2, "A", 500}, {3, "D", 100}});
    // 999 misses 1000 and falls to "A", while 50 reaches nothing and gets the lowest tier. NaN
    // compares false with any threshold, so it ends there too.
    for (const auto& [score, tier] : {std::pair{1000.0, "LL"}, {999.0, "A"}, {50.0, "D"}, {std::nan(""), "D"}})
        EXPECT_EQ(tiers.GetRaidScoreInfo(score)->tier, tier) << score;
    EXPECT_TRUE(tiers.GetJoinCheckRaid2Score(1000));
    EXPECT_FALSE(tiers.GetJoinCheckRaid2Score(999));
}

TEST(TableLookups, ASkinSetupIsReplacedWhereItStands)
{
    SkinSetupData setups;
    setups.AddSkinSetup("Rat", "collection", "extra", 1, 2);
    setups.AddSkinSetup("Rat", "collection", "boss", 3, 4);
    setups.AddSkinSetup("Rat", "offline", 5, 6);
    // The changed row keeps its place between the other two, as the next checks show by its
    // address.
    setups.SetSkinSetup("Rat", "collection", "boss", 7.5, 8);

    EXPECT_EQ(setups.Rows().size(), 3u);
    EXPECT_EQ(setups.GetSkinSetup("Rat", "collection", "boss"), &setups.Rows()[1]);
    EXPECT_EQ(setups.Rows()[1].positionX, 7.5);
    // The offline row was added without a division, so asking for one does not find it.
    EXPECT_EQ(setups.GetSkinSetup("Rat", "offline", "boss"), nullptr);

    // Without a division, the first Rat/collection row is replaced, which was "extra". It loses
    // its division, so a later lookup for "extra" finds nothing.
    setups.SetSkinSetup("Rat", "collection", 9, 10);
    EXPECT_EQ(setups.First()->positionX, 9) << "the first of its type, which has a division no more";
    EXPECT_EQ(setups.GetSkinSetup("Rat", "collection", "extra"), nullptr);

    LoggedErrors errors;
    setups.SetSkinSetup("Cat", "offline", 1, 2);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Cat/offline")));
}

// Names the fields because a row has more text columns than these tests use. The index comes last
// so that rows without one can leave it out.
Common Setting(std::string key, std::string type, double value1, double value2 = 0, int index = 0)
{
    return {.index = index, .key = key, .type = type, .value1 = value1, .value2 = value2};
}

TEST(ConfigurationSheet, WholeNumbersAreCutAndAMissingRowIsAnErrorWorthZero)
{
    const auto sheet = With<CommonData>({Setting("limit", "pet_lock", 12.9), Setting("limit", "stage", 1e30),
                                         Setting("mimic", "play_info", 30.5, 20), Setting("chatRankView", "any", 100),
                                         Setting("job", "cost", 200, 0, 1), Setting("job", "cost", 400, 0, 2)});
    EXPECT_EQ(sheet.GetPetUnlockStage(), 12);
    // 1e30 does not fit an int, and casting it directly would be undefined, so the result stops at
    // the largest int.
    EXPECT_EQ(sheet.GetDefaultStageMaxRound(), std::numeric_limits<int>::max());
    // Time and count come from one row: value1 keeps its fraction here, and value2 is the count.
    EXPECT_EQ(sheet.GetMimicPlayTime(), 30.5f);
    EXPECT_EQ(sheet.GetMimicSpawnCount(), 20);
    EXPECT_EQ(sheet.GetChatRankView(), 100);
    EXPECT_EQ(sheet.GetJobCost(2), 400);

    LoggedErrors errors;
    // The error names key, type and index, so a missing index can be told from a missing setting.
    EXPECT_EQ(sheet.GetJobCost(3), 0);
    EXPECT_EQ(sheet.GetRouletteCost(), 0);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("job/cost/3"), HasSubstr("roulette/cost")));
}

TEST(ConfigurationSheet, AJobSlotsCostPicksItsRanges)
{
    const auto sheet = With<CommonData>({{0, "job", "stats1", "", "atk", "2", 10},
                                         {0, "job", "stats2", "", "atk", "1", 20},
                                         {0, "job", "stats2", "", "atk", "2", 30}});
    // 200 picks the "stats1" rows and 400 the "stats2" rows; 300 lies between them and still
    // counts as 200. Slot 2 then decides between the two "stats2" rows.
    for (const auto& [cost, value] : {std::pair{200, 10}, {300, 10}, {400, 30}})
        EXPECT_EQ(sheet.GetJobStats("atk", 2, cost)->value1, value) << cost;
    EXPECT_THAT(sheet.GetJobStatus("atk", 400), ElementsAre(&sheet.Rows()[1], &sheet.Rows()[2]));
    // A cost without rows of its own gives null and does not fall back to the rows for 400.
    EXPECT_EQ(sheet.GetJobStats("atk", 2, 600), nullptr);
    EXPECT_EQ(sheet.GetJobStats("skillDmg", 2, 400), nullptr);
}

TEST(ConfigurationSheet, GradesGoByBandsOfFloors)
{
    const auto sheet = With<CommonData>({Setting("job", "grade", 1, 10, 1), Setting("job", "grade", 15, 20, 2),
                                         Setting("authority", "grade", 0, 99, 1), Setting("authority", "grade", 0, 60),
                                         Setting("ability", "grade", 0, 9, 1), Setting("ability", "grade", 10, 19, 2),
                                         Setting("gacha", "grade", 1, 8, 3)});
    EXPECT_EQ(sheet.GetJobGrade(10)->index, 1);
    // 12 lies in the gap between the bands 1 to 10 and 15 to 20.
    EXPECT_EQ(sheet.GetJobGrade(12), nullptr);
    EXPECT_EQ(sheet.GetJobGrade(15)->index, 2);
    // Both authority bands hold 60, and the earlier row wins. The last row's end, 60, is still the
    // limit for the lookup of 61.
    EXPECT_EQ(sheet.GetAuthorityGrade(60)->index, 1);
    EXPECT_EQ(sheet.GetAuthorityGrade(61), nullptr) << "beyond the last band, although an earlier one holds it";
    EXPECT_EQ(sheet.GetAbilityGrade(10)->index, 2);
    // The floor at which the second band begins.
    EXPECT_EQ(sheet.GetAbilityGradeOpenFloor(), 10);
    EXPECT_EQ(sheet.GetGachaGrade(3)->value2, 8);
    // Gacha grades are found by index, not by floor: 1 lies within the band 1 to 8, but the row's
    // index is 3.
    EXPECT_EQ(sheet.GetGachaGrade(1), nullptr);
}

TEST(ConfigurationSheet, TipsOfHonourCoinsAreNeverGiven)
{
    const Common withheld{0, "desc", "tip", "명예코인을 모으세요"};
    const auto sheet = With<CommonData>({{0, "desc", "tip", "first"}, withheld, {0, "desc", "tip", "last"}});
    // The fixed seed gives the same draws on each run, so the test can't fail by chance. Thirty
    // draws are ample to meet both allowed tips.
    GameRandom random(1);
    std::set<std::string> given;
    for (int draw = 0; draw < 30; ++draw)
        given.insert(sheet.GetRandomLoadingTip(random));

    EXPECT_THAT(given, ElementsAre("first", "last"));
    // When the withheld tip is the sole one, the answer is empty text instead of that tip.
    EXPECT_EQ(With<CommonData>({withheld}).GetRandomLoadingTip(random), "");
}

} // namespace
