/*
 * Checks how a player's stored records are merged with the game's tables into complete lists. Most
 * tests fill info with a few old rows, call Install, and then look at player and at the returned
 * set of lists that have to be uploaded. The merge keeps what the player earned, takes descriptive
 * columns and order from the tables, and drops rows that the tables no longer know. Progress made
 * elsewhere, such as stages and dungeon floors, can also complete steps or open slots. The last
 * test covers single config rows, which are merged without tables.
 */
#include "game/core/constants.h"
#include "game/data/initial_records.h"
#include "game/data/quest_types.h"
#include "game/data/record_kinds.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

using namespace game;
using namespace std::string_view_literals;
using testing::ElementsAre;

namespace {

/// A player from before the tables grew.
struct ShortLists : testing::Test {
    // Reads info and fills player, so a test may change info and install again on the same player.
    // Fields that a test sets on player.account beforehand count as progress for the merge.
    std::set<Upload> Install() { return InstallLists(player, RealTables(), info, false); }

    DBData::UserInfo info;
    PlayerData player;
};

} // namespace

TEST_F(ShortLists, AreFilledUpInTheTablesOrderAndKeepWhatWasHeld)
{
    // The first weapon has no row in the tables and must vanish, while w_item3 must move to its
    // table position, index 2, with its count of 7.
    info.weapon = {{"w_gone", 9}, {"w_item3", 4, true, true, 7}};
    info.skill = {{.code = "speed", .own = true, .level = 2, .slot1 = 3}};
    info.systemAbility = {2, 30, {{1, 2, "atk", 4, 0.5}}};
    info.seasonUser = {{.passState = {{"season", 2, true}}}};
    // The stored type is deliberately stale: the type has to come from the table row and the level
    // of 6 from the player.
    info.artifact = {{RealTables().artifactInfoData2.begin()->index, "", "outdated", 6}};
    info.inhibitor = {{3}};
    info.infquToday = {{.code = "dq_9", .progress = 4}};
    info.event2User = {{.code = "eq_7", .progress = 1}};
    const std::set<Upload> changed = Install();

    EXPECT_THAT(changed, testing::IsSupersetOf({Upload::Weapon, Upload::Skill, Upload::Ability, Upload::SeasonPass}));
    // This list was stored but needed no change, so it must not be reported for upload.
    EXPECT_FALSE(changed.contains(Upload::Inhibitor));
    EXPECT_EQ(player.weaponList[2].count, 7);
    EXPECT_FALSE(player.weaponList.Find("w_gone"sv));
    EXPECT_EQ(player.skillList.Find("speed"sv)->slot1, 3);
    // No openings were stored. The single used one is derived from owning "speed".
    EXPECT_EQ(std::ranges::count(player.openingList, true, &DBData::Opening::use), 1) << "that of the learnt skill";
    EXPECT_EQ(player.abilityStatus.exp, 30);
    EXPECT_EQ(player.abilityStatus.data.size(), 15);
    EXPECT_EQ(player.abilityStatus.data[5].grade, 4);
    EXPECT_TRUE(player.seasonPassStates.Find(2)->isFreeReceive);
    EXPECT_EQ(player.questTodayList.Find("dq_9"sv)->progress, 4);
    EXPECT_TRUE(player.questTodayList.Find("dq_1"sv) && player.eventQuestTodayList.Find("eq_1"sv));
    EXPECT_EQ(player.artifactList[0].level, 6);
    EXPECT_EQ(player.artifactList[0].artifactType, RealTables().artifactInfoData2.begin()->artifactType);
}

TEST_F(ShortLists, TakeTheOrderOfSkillsAndCostumesFromTheirRows)
{
    Tables tables;
    // The code "move" has two level rows with different orders. Its one skill record must take the
    // 8 of level 1, not the 9 of level 2.
    tables.skillInfoData.SetCollection({{.index = 1, .code = "move", .level = 1, .skillOrder = 8},
                                        {.index = 2, .code = "move", .level = 2, .skillOrder = 9},
                                        {.index = 3, .code = "speed", .level = 1, .skillOrder = 5}});
    auto& costume = *RealTables().costumeData.Last();
    tables.costumeData.SetCollection({costume});

    std::vector<std::string> skills;
    for (const DBData::Skill& skill : InitSkillData(tables))
        skills.push_back(fmt::format("{} {}", skill.code, skill.order));
    EXPECT_THAT(skills, ElementsAre("move 8", "speed 5"));
    EXPECT_EQ(InitCostumeData(tables).at(0).order, costume.order);
}

TEST_F(ShortLists, GiveAHeldCostumeTheTabOfItsRow)
{
    const TableData::CostumeData& row = *RealTables().costumeData.Last();
    // Only the tab differs from the table row. The merge must correct it without touching the
    // count of 999 or the three flags.
    info.costume = {{"old tab", row.code, 999, true, true, true}};
    Install();
    const DBData::Costume& held = *player.costumeList.Find(row.code);
    EXPECT_TRUE(SameFields(held, {row.type, row.code, 999, true, true, true}));
}

TEST_F(ShortLists, TakeNoClaimsFromAnotherPass)
{
    // The passes number their rows alike, so a match by number alone would hand the claim on day 2
    // to season 2 and the claims on event 3 to season 3. Only the row whose type is "season" may
    // carry over.
    info.seasonUser = {{.passState = {{"day", 2, true}, {"season", 2, false, true}, {"event", 3, true, true}}}};
    Install();
    EXPECT_TRUE(SameFields(*player.seasonPassStates.Find(2), {"season", 2, false, true}));
    EXPECT_TRUE(SameFields(*player.seasonPassStates.Find(3), {"season", 3}));
}

TEST_F(ShortLists, GainTheJobAndTitleSlotsThatWereEarned)
{
    // Stores one full page of seven slots, with grade 5 in the first three and 0 in the rest, plus
    // a single title slot of grade 2.
    for (int index = 0; index < 7; ++index)
        info.job.push_back({"", 0, index, "criDmg", index < 3 ? 5 : 0});
    info.job.push_back({"authority", 0, 0, "atk", 2});
    // Floor 59 is one short, so only the stored title keeps its grade. Floor 60 raises the other
    // five to 1 and leaves the 2 alone.
    for (const auto& [prisonFloor, titles] : {std::pair{59, "200000"}, {60, "211111"}}) {
        info.dungeon = {{"prison", 1, prisonFloor}};
        Install();
        std::string grades;
        for (const DBData::JobStatus& slot : player.jobStatusList)
            grades += std::to_string(slot.grade);
        // Five pages of seven job slots come first and six title slots last, so the order of the
        // list is checked along with the grades. The four pages that were not stored start with
        // their first three slots at grade 1.
        EXPECT_EQ(grades, std::string("5550000"
                                      "1110000"
                                      "1110000"
                                      "1110000"
                                      "1110000") +
                              titles);
    }
}

TEST_F(ShortLists, GainTheGuideStepsThatAreAlreadyDone)
{
    player.account.maxStage = 150;
    // Step 35 is stored before step 5 to show that the result follows the table's order. Guide
    // step 13 is stored as unfinished and must stay so.
    info.tutorial = {{"35", "", true}, {"5", "", true}, {"13", "guide"}};
    info.dungeon = {{"building", 1, 30}};
    Install();
    std::vector<std::string> complete;
    for (const DBData::Tutorial& step : player.tutorials)
        if (step.isComplete)
            complete.push_back(step.type + step.code);
    EXPECT_THAT(complete, ElementsAre("5", "35", "guide1", "guide11", "guide17"));
}

TEST_F(ShortLists, CompleteTheGuideStepsThatNothingCouldCountAnyMore)
{
    info.tutorial = InitTutorialData(RealTables());
    // Completes the steps without a type and leaves all the others open. As every row is already
    // stored, the merge has to finish old rows here instead of adding finished ones.
    for (DBData::Tutorial& step : info.tutorial)
        step.isComplete = step.type.empty();
    player.account.maxStage = 300;
    player.account.petOpen = "Y";
    info.dungeon = {{"building", 1, 40}};
    EXPECT_TRUE(Install().contains(Upload::Tutorial));

    std::vector<std::string> complete;
    for (const DBData::Tutorial& step : player.tutorials)
        if (step.type == "guide" && step.isComplete && step.progress == 1)
            complete.push_back(step.code);
    EXPECT_THAT(complete, ElementsAre("1", "17", "20")) << "a stage can be cleared once more, and floor 40 comes next";

    // Feeding the result back in must change nothing, or every login would upload the tutorial
    // again.
    info.tutorial = player.tutorials.ToVector();
    EXPECT_FALSE(Install().contains(Upload::Tutorial));
}

TEST_F(ShortLists, CountTheFirstSkillForANewcomerWhoHadOpenedItBefore)
{
    info.tutorial = InitTutorialData(RealTables());
    // The skill is already owned, so the step that waits for its opening can no longer be advanced
    // by opening it. The merge has to count it.
    info.skill = {{.code = std::string(SkillCode::Move), .own = true, .level = 1}};
    EXPECT_TRUE(Install().contains(Upload::Tutorial));
    const std::string step = CodeOf(TutorialType::TUTORIAL_SKILL_OPENING);
    EXPECT_EQ(player.tutorials.Find("", step)->progress, 1);
    // The guide has a step with the same code, so the type must be part of the lookup.
    EXPECT_EQ(player.tutorials.Find("guide", step)->progress, 0);
}

TEST(ConfigRows, AreMatchedByKeyAndByTypeIfOneIsGiven)
{
    PlayerData player;
    MergeConfigRow(player, {.key = "offline", .type = "15", .value1 = 1});
    MergeConfigRow(player, {.key = "offline", .type = "16", .value1 = 2});
    MergeConfigRow(player, {.key = "offline", .type = "16", .value1 = 3});
    // Without a type the first row with this key is overwritten, so 15 goes from 1 to 4 while 16
    // keeps its 3. No third row appears.
    MergeConfigRow(player, {.key = "offline", .value1 = 4});
    std::vector<std::string> rows;
    for (const DBData::ConfigData& row : player.configList)
        rows.push_back(fmt::format("{}={}", row.type, row.value1));
    EXPECT_THAT(rows, ElementsAre("15=4", "16=3"));
}
