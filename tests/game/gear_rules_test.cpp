/*
 * Checks the rules for artifacts, ororas, rings and costumes by calling them directly on a player
 * built in memory. The rules change that player's goods and records in place, so each test sets
 * the amounts it needs and then compares what was raised with what was paid. Chance comes from one
 * generator that starts from the same number in each test, and the results that depend on it are
 * compared within a tolerance.
 */
#include "game/data/initial_records.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/costume_rules.h"
#include "game/gear/orora_rules.h"
#include "game/gear/ring_rules.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

using namespace game;
using enum Enhancement;
using GameData::Ring;
using testing::ElementsAre;

namespace {

struct GearRules : testing::Test {
    GearRules()
    {
        player.artifactList.Load(InitArtifactData(tables));
        player.costumeList.Load(InitCostumeData(tables));
    }

    int64_t AllPieces() const
    {
        int64_t sum = 0;
        for (const GameData::Artifact& artifact : player.artifactList)
            sum += artifact.uncommonPiece + artifact.rarePiece + artifact.epicPiece;
        return sum;
    }

    // Each level makes one sub-option, in the order given, so {21, 19} gives a ring with two of
    // them. They all raise the same stat and differ only in level.
    static Ring RingWith(std::vector<int> levels, std::string code = "r_item6")
    {
        Ring ring{.uuid = "ring", .code = std::move(code), .option = {"soulDmg", 1, 100}};
        for (const int level : levels)
            ring.subOptions.push_back({"criDmg", level});
        return ring;
    }

    // A copy of its own, since some tests replace whole collections in it.
    Tables tables = RealTables();
    PlayerData player;
    GameRandom random{7};
};

TEST_F(GearRules, EveryAttemptAtAnArtifactCostsAPieceAndSucceedsByItsGrade)
{
    GameData::Artifact& hide = player.artifactList[0];
    hide.uncommonPiece = hide.rarePiece = hide.epicPiece = 1000;
    for (int grade = 1; grade <= Artifacts::Grades; ++grade) {
        // Starting again at 0 lets the level count this grade's successes alone. Of 1000 attempts
        // about 250, 500 and 750 succeed for grades 1 to 3; the tolerance of 50 is more than three
        // standard deviations.
        hide.level = 0;
        int attempts = 0;
        while (Artifacts::Enhance(player, tables, hide, grade, random) != Lacking)
            ++attempts;
        EXPECT_EQ(attempts, 1000);
        EXPECT_NEAR(hide.level, 250 * grade, 50);
    }
}

TEST_F(GearRules, PowderNeverFailsAndIsNotSpentAtTheTop)
{
    GameData::Artifact& stone = *player.artifactList.Find(21);
    stone.level = 499;
    // One raise costs 100 of artifact3Coin. 99 are too few, and the 500 of the other coin don't
    // stand in for them; 250 pay for the step from 499 to 500 and leave 150, which the refusal at
    // the top doesn't touch.
    player.goods = {.artifact2Coin = 500, .artifact3Coin = 99};
    EXPECT_EQ(Artifacts::Enhance(player, tables, stone, 1, random), Lacking);
    player.goods.artifact3Coin = 250;
    EXPECT_EQ(Artifacts::Enhance(player, tables, stone, 1, random), Raised);
    EXPECT_EQ(Artifacts::Enhance(player, tables, stone, 1, random), AtMaximum);
    EXPECT_EQ(player.goods.artifact3Coin, 150);
    EXPECT_EQ(player.goods.artifact2Coin, 500);
}

TEST_F(GearRules, BundlesHoldWhatTheirHelpPromises)
{
    player.goods.artifactCoin = 5000;
    // One bundle too many refuses the whole request instead of opening the 5000 that are there, so
    // the next call still finds them all.
    EXPECT_TRUE(Artifacts::OpenBundles(player, tables, 5001, random).empty());
    EXPECT_EQ(Artifacts::OpenBundles(player, tables, 5000, random).size(), 5000u);
    EXPECT_EQ(player.goods.artifactCoin, 0);
    EXPECT_EQ(AllPieces(), 5000);
    // 340 of 5000 is a share of 6.8 percent, and 60 is a little over three standard deviations.
    EXPECT_NEAR(player.artifactList[0].uncommonPiece, 340, 60);
    for (const int soldOnly : {3, 5, 7, 10})
        EXPECT_EQ(player.artifactList.Find(soldOnly)->epicPiece, 0);
}

TEST_F(GearRules, AnOpeningEndsWhateverTheWeights)
{
    const Artifacts::Piece light{
        .index = 1, .category = "basic", .artifactCode = "a", .artifactGrade = 1, .rateValue = 1};
    const Artifacts::Piece heavy{
        .index = 17, .category = "raid", .artifactCode = "b", .artifactGrade = 1, .rateValue = 1e6};
    // The heavy piece alone yields nothing, and the coins must stay. Beside the light one it must
    // not be won either, in spite of its weight: a draw over both rows, repeated until the light
    // one came up, would need about a million rolls for each of the 30 pieces.
    player.goods.artifactCoin = 30;
    tables.artifactPieceInfoData2.SetCollection({heavy});
    EXPECT_TRUE(Artifacts::OpenBundles(player, tables, 30, random).empty());
    EXPECT_EQ(player.goods.artifactCoin, 30);

    tables.artifactPieceInfoData2.SetCollection({light, heavy});
    Artifacts::OpenBundles(player, tables, 30, random);
    EXPECT_EQ(player.artifactList[0].uncommonPiece, 30);
}

TEST_F(GearRules, AnOroraAsksForItsCopiesButUsesOnlyOne)
{
    struct Case {
        float asked;
        int copies;
        int64_t stones;
        Enhancement result;
    };
    // A refusal leaves the level at 0 and a success makes it 1, so one formula covers both: the
    // first case ends with 3 - 1 = 2 copies and no stones, the others with what they had. The last
    // case asks for no copies, yet is refused because there is none to use up.
    for (const auto [asked, copies, stones, result] :
         {Case{3, 3, 10, Raised}, {3, 2, 10, Lacking}, {3, 3, 9, Lacking}, {0, 0, 10, Lacking}}) {
        tables.ororaInfoData.SetCollection({{.code = "o_item1", .materialCount = asked, .upgradeCost = 10}});
        GameData::Orora orora{.code = "o_item1", .count = copies};
        player.goods.buffCoin = stones;
        EXPECT_EQ(Ororas::Enhance(player, tables, orora), result);
        EXPECT_EQ(orora.count, copies - orora.level);
        EXPECT_EQ(player.goods.buffCoin, stones - 10 * orora.level);
    }
}

TEST_F(GearRules, ARingIsPaidForOnlyWhileSomethingCanRise)
{
    tables.ringInfoData.SetCollection({{.code = "r_item6", .statType = "soulDmg", .upgradeCount = 99}});
    tables.ringLevelInfoData.SetCollection({{39, 0, 5, 1}, {40, 100, 5, 1}, {41, 100, 5, 1}});
    player.goods = {.linkCoin = 20, .artifact3Coin = 20};

    // The count adds up each level less one, here 20 + 18 = 38, so the next attempt is the 39th,
    // whose chance is 0. The failed attempt is paid for all the same.
    Ring unlucky = RingWith({21, 19});
    EXPECT_EQ(Rings::Enhance(player, tables, unlucky, random), Failed);
    EXPECT_EQ(Rings::EnhanceCount(unlucky), 38);

    // This ring's count is 39, and the 40th attempt is certain. It can only raise the 20, because
    // 21 is the top for a sub-option; after that the ring is finished, long before its 99
    // upgrades. Two paid attempts leave 20 - 2 * 5 = 10 and 20 - 2 * 1 = 18.
    Ring ring = RingWith({21, 20});
    EXPECT_EQ(Rings::Enhance(player, tables, ring, random), Raised);
    EXPECT_EQ(ring.subOptions[1].level, 21);
    EXPECT_EQ(Rings::Enhance(player, tables, ring, random), AtMaximum);
    EXPECT_EQ(player.goods.linkCoin, 10);
    EXPECT_EQ(player.goods.artifact3Coin, 18);
}

TEST_F(GearRules, RingsAreShownWornFirstThenByGrade)
{
    player.ringList.Load({{}, {"b", "r_item2"}, {"c", "r_item1", true}, {"d", "r_item5"}, {"a", "r_item2"}});
    std::vector<std::string> order;
    for (const Ring& ring : Rings::InShownOrder(player))
        order.push_back(ring.uuid);
    // The worn ring leads in spite of its low grade. Rings a and b share a grade and are ordered
    // by uuid, not as loaded. The empty record comes last, and looking for an empty uuid must not
    // find it.
    EXPECT_THAT(order, ElementsAre("c", "d", "a", "b", ""));
    EXPECT_EQ(Rings::Find(player, ""), nullptr);
}

TEST_F(GearRules, OnlyCostumesOnOfferForDiamondsAreSoldAndOnlyOnce)
{
    TableData::CostumeData row{.code = "costume_hat1", .is_open = true, .price_type = "gold", .price = 100};
    player.goods.diamond = 200;
    EXPECT_FALSE(Costumes::Buy(player, row));
    row.price_type = "dia";
    EXPECT_TRUE(Costumes::Buy(player, row));
    EXPECT_FALSE(Costumes::Buy(player, row));

    // The first hat took 100 of the 200 diamonds and its second sale nothing, so this one is a
    // single diamond too dear.
    row.code = "costume_hat2";
    row.price = 101;
    EXPECT_FALSE(Costumes::Buy(player, row));
    EXPECT_EQ(player.goods.diamond, 100);
}

TEST_F(GearRules, ACostumeReplacesOnlyThatOfItsOwnPart)
{
    for (const std::string_view code : {"costume_hat1", "costume_armor1", "h_item2"})
        Costumes::Wear(player, *player.costumeList.Find(code));
    std::vector<std::string> worn;
    for (const GameData::Costume& costume : player.costumeList)
        if (costume.own)
            worn.push_back(costume.code);
    // The result follows the order of the list, not that of wearing. The last costume put on took
    // the place of costume_hat1, while the armor belongs to another part and stays.
    EXPECT_THAT(worn, ElementsAre("h_item2", "costume_armor1"));
}

} // namespace
