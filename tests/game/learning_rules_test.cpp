/*
 * Checks the rules for raising skills and books and for opening skills, pet skills and systems.
 * The rules work directly on a PlayerData and on tables, mostly the real ones, and answer with a
 * result that is false on refusal and may carry the reason. The tests look at that answer and at
 * the player's goods afterwards, since a refusal must cost nothing.
 */
#include "engine/draw/sprite.h"
#include "game/core/rand_util.h"
#include "game/growth/book_rules.h"
#include "game/growth/opening_rules.h"
#include "game/growth/skill_rules.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using testing::ElementsAre;

struct Learning : testing::Test {
    const Tables& tables = RealTables();
    PlayerData player;
};

TEST_F(Learning, ASkillRisesForItsExactPriceAndStopsAtFifty)
{
    GameData::Skill skill{.code = "xcut", .level = 49};
    const int cost = *SkillUpgradeCost(tables, skill);
    // Half a stone short is enough for a refusal, and the exact price leaves 0.
    player.goods.soulstone = cost - 0.5;
    EXPECT_EQ(RaiseSkill(player, tables, skill).refusal, TooFewSoulstones);
    player.goods.soulstone = cost;
    EXPECT_TRUE(RaiseSkill(player, tables, skill));
    EXPECT_EQ(player.goods.soulstone, 0);

    // With this much money only the level can be the reason for the refusal, and the amount must
    // stay untouched.
    player.goods.soulstone = 1e12;
    EXPECT_FALSE(RaiseSkill(player, tables, skill));
    EXPECT_EQ(skill.level, 50);
    EXPECT_EQ(player.goods.soulstone, 1e12);
}

TEST_F(Learning, ASkillTakesItsSlotFromAnotherInOnePresetOnly)
{
    const GameData::Skill& placed = player.skillList.Add({.code = "xcut", .slot1 = 5, .slot2 = 5});
    const GameData::Skill& ousted = player.skillList.Add({.code = "move", .slot1 = 2, .slot2 = 2});
    RegisterSkill(player, "xcut", 0, 2);
    // Registering again changes nothing. In preset 0 "xcut" moves from slot 5 to 2 and "move"
    // drops to 0, which is no slot; the slot2 values of the other preset stay 5 and 2.
    RegisterSkill(player, "xcut", 0, 2);
    EXPECT_THAT((std::array{placed.slot1, ousted.slot1, placed.slot2, ousted.slot2}), ElementsAre(2, 0, 5, 2));
}

TEST_F(Learning, AnInstantBookLevelCostsTheMissingKills)
{
    struct Case {
        int level, kills, price, killsAfter, towardsNext;
    };
    // A level takes 10,000 kills, and ten missing kills cost one diamond, rounded down. At level 1
    // with 5 kills, 9,995 are missing, which costs 999 and lifts the count to 10,000. At level 2
    // with 19,999, the one missing kill costs nothing, and the count stays as it is.
    for (const Case& bought : {Case{1, 5, 999, 10'000, 0}, Case{1, 12'345, 0, 12'345, 2'345},
                               Case{2, 19'999, 0, 19'999, 0}, Case{3, 19'999, 1'000, 30'000, 0}}) {
        SCOPED_TRACE(bought.kills);
        GameData::Book entry{1, bought.level, bought.kills};
        player.goods.diamond = 1'000;
        EXPECT_EQ(InstantBookPrice(entry), bought.price);
        EXPECT_TRUE(RaiseBookAtOnce(player, tables, entry));
        EXPECT_EQ(player.goods.diamond, 1'000 - bought.price);
        EXPECT_EQ(entry.level, bought.level + 1);
        EXPECT_EQ(entry.count, bought.killsAfter);
        EXPECT_EQ(LevelCount(entry), bought.towardsNext);
        // The kills left over never suffice for the following level, so it cannot be had for
        // nothing straight after.
        EXPECT_FALSE(RaiseBookByKills(tables, entry));
    }
}

TEST_F(Learning, AnOpeningThatIsRefusedTakesNothing)
{
    const GameData::Gear& hat = player.hatList.Add({.code = "h_item1", .count = 3});
    const GameData::Skill& skill = player.skillList.Add({.code = "xcut"});
    player.openingList.Add({1, "skill"});
    player.petSkillList.Add({.code = "arrow"});
    // Names the same hat as both materials, so the two counts have to be added up before they are
    // compared with the three hats held.
    const auto open = [&](std::string code, double secondCount) {
        return OpenWithMaterials(player, {.index = 1,
                                          .type = "skill",
                                          .code = code,
                                          .materialType = {"equip", "equip"},
                                          .material = {"h_item1", "h_item1"},
                                          .materialCount = {2, secondCount}});
    };

    // Either 2 would be covered by itself, but together they ask for 4 of 3 hats.
    EXPECT_EQ(open("xcut", 2).refusal, MaterialsMismatch);
    EXPECT_EQ(open("juggling", 1).refusal, SkillWithoutRecord);
    EXPECT_EQ(OpenPetSkill(player, {.code = "arrow", .equip = {"h_item1", "h_item1"}, .equipCount = {2, 2}}).refusal,
              MaterialsMismatch);
    // Without any materials listed, the opening is refused rather than given away.
    EXPECT_FALSE(OpenPetSkill(player, {.code = "arrow"}));
    EXPECT_EQ(hat.count, 3);

    // 2 + 1 uses up the three hats. The lists name what has changed and has to be saved: the hats,
    // the skill and the opening.
    EXPECT_THAT(open("xcut", 1).result.lists, ElementsAre(Upload::Hat, Upload::Skill, Upload::Opening));
    EXPECT_EQ(hat.count, 0);
    EXPECT_TRUE(skill.own && skill.level == 1);
    // No hats are left either, yet the answer is that it is already open, so that check comes
    // before the materials.
    EXPECT_EQ(open("xcut", 1).refusal, AlreadyOpened);
}

TEST_F(Learning, EveryDrawRaisesASystemUntilAllAreAtTheirLastLevel)
{
    Tables few;
    few.systemOpenInfoData.SetCollection({{.type = "often", .success_rate = 99.5f, .maxl_level = 20},
                                          {.type = "seldom", .success_rate = 0.5f, .maxl_level = 3}});
    const GameData::SystemOpening& often = player.systemOpeningList.Add({"often"});
    const GameData::SystemOpening& seldom = player.systemOpeningList.Add({"seldom"});
    // Enough for 24 draws although 20 + 3 = 23 levels exist, so the last refusal cannot come from
    // the price.
    player.goods.soulstone = 24 * SystemOpeningPrice;
    GameRandom random(1);

    for (int draw = 1; draw <= 23; ++draw) {
        ASSERT_TRUE(OpenSystem(player, few, random));
        // After 18 draws a level above 15 means that "seldom" has had at most 2 of them, so the
        // rates do weigh on the draw.
        EXPECT_TRUE(draw != 18 || often.level > 15);
    }
    EXPECT_FALSE(OpenSystem(player, few, random));
    // 23 draws filling exactly 23 levels shows that no draw is wasted on a system already at its
    // last level.
    EXPECT_THAT((std::array{often.level, seldom.level}), ElementsAre(20, 3));
    EXPECT_EQ(player.goods.soulstone, SystemOpeningPrice);
}

TEST_F(Learning, AllThatCanBeOpenedIsDrawn)
{
    TestWorld world;
    for (const TableData::ExOpenInfo& row : tables.exOpenInfoData)
        EXPECT_TRUE(HasSprite({OpensSkill(row) ? "AtlasIcon" : "AtlasOpening", row.imagePath})) << row.code;
    for (const TableData::SystemOpenInfo& row : tables.systemOpenInfoData)
        EXPECT_TRUE(HasSprite({"AtlasOpening", row.image_path})) << row.type;
    for (const TableData::PetSkillInfo& row : tables.petSkillInfoData)
        EXPECT_TRUE(HasSprite({"PetSkillAtlas", row.name})) << row.code;
}

} // namespace
} // namespace game
