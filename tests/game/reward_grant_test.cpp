/*
 * Checks how reward lines are booked into a player's goods and lists, and how goods are taken
 * back. Each line names a type, a code and a count, and the count may be text that cannot be read.
 * Both functions return a receipt of the currencies and lists concerned, which tells the caller
 * what to upload. The tests compare the player as well as the receipt, since the two can differ: a
 * list may be reported although nothing in it changed.
 */
#include "game/data/reward_grant.h"

#include "engine/record/json.h"
#include "game/data/tables/tables.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The player has a row for the weapon, costume and artifact without owning a copy yet, while the
// hat is held twice and in use. Artifact 4 is in the tables but has no row in the player's list.
struct RewardGrant : testing::Test {
    using Lines = std::vector<GameData::GoodsItem>;

    RewardGrant()
    {
        player.weaponList.Add({"w_item12"});
        player.hatList.Add({.code = "h_item1", .use = true, .count = 2});
        player.costumeList.Add({.code = "fox"});
        player.artifactList.Add({.index = 3});
        tables.artifactPieceInfoData2.SetCollection({{.index = 3, .artifactCode = "rare3", .artifactGrade = 2},
                                                     {.index = 4, .artifactCode = "rare4", .artifactGrade = 2}});
    }

    GoodsReceipt Receive(const Lines& lines) { return GameUtil::ReceiveGoodsItems(player, tables, lines); }
    GoodsReceipt TakeBack(const Lines& lines) { return GameUtil::TakeBackGoodsItems(player, lines); }

    PlayerData player;
    Tables tables;
};

TEST_F(RewardGrant, ARewardOfTheTablesKeepsItsFractionAndSaturates)
{
    using GameUtil::RewardLine;
    // Gold keeps its fraction, while 2.5 keys become 2. Amounts beyond the range of a field stop
    // at its maximum instead of overflowing.
    Receive({RewardLine("gold", "", 2.5), RewardLine("dun_key", "", 2.5), RewardLine("magic_stone", "", 1e30),
             RewardLine("equip", "h_item1", 1e10)});

    // Comparing the JSON of the whole struct also shows that no other currency has moved.
    EXPECT_EQ(ToJson(player.goods), ToJson(GameData::Goods{.gold = 2.5, .majang = INT64_MAX, .key = 2}));
    EXPECT_EQ(player.hatList[0].count, INT32_MAX);
}

TEST_F(RewardGrant, CurrenciesAddUpAndUnreadableCountsAreSkipped)
{
    // A count in text must fit its currency: 1.5 is fine for gold but is skipped for link_coin,
    // and "inf" is skipped too. 9007199254740993 is 2^53 + 1, which a double cannot hold, so it
    // must be read as an integer.
    const GoodsReceipt receipt = Receive({{"gold", "", "abc"},
                                          {"gold", "", "1.5"},
                                          GameUtil::RewardLine("gold", "", 1e20),
                                          {"dia", "", "inf"},
                                          {"link_coin", "", "1.5"},
                                          {"artifact_coin", "", "9007199254740993"},
                                          {"dun_key", "", "2"},
                                          GameUtil::RewardLine("dun_key", "", 3),
                                          {"season_pass", "", "1"}});

    EXPECT_EQ(ToJson(player.goods),
              ToJson(GameData::Goods{.gold = 1e20, .key = 5, .seasonPass = 1, .artifactCoin = 9007199254740993}));
    // Each currency is named once, in sorted order, and those whose lines were all skipped are
    // missing.
    EXPECT_THAT(receipt.currencies, ElementsAre("artifact_coin", "dun_key", "gold", "season_pass"));
    EXPECT_THAT(receipt.lists, IsEmpty());
}

TEST_F(RewardGrant, ItemsGoToTheirListsAndOnlyTheFirstCopyIsNew)
{
    const GoodsReceipt receipt = Receive(
        {{"artifact", "rare3", "4"}, {"costume", "fox"}, {"equip", "h_item1", "1"}, {"equip", "w_item12", "3"}});
    // The lists come in the order of Upload, not of the lines. Only the weapon is new gear, as two
    // hats were already held.
    EXPECT_THAT(receipt.lists, ElementsAre(Upload::Weapon, Upload::Hat, Upload::Costume, Upload::Artifact));
    EXPECT_THAT(receipt.listsWithNewGear, ElementsAre(Upload::Weapon));
    EXPECT_TRUE(receipt.equipAdded);
    EXPECT_TRUE(player.costumeList[0].use);
    EXPECT_TRUE(SameFields(player.artifactList[0], {.index = 3, .rarePiece = 4}));
    EXPECT_TRUE(SameFields(player.weaponList[0], {.code = "w_item12", .use = true, .count = 3}));

    // With 3 held, the sum would overflow an int and must stop at the maximum.
    EXPECT_THAT(Receive({{"equip", "w_item12", "2147483647"}}).listsWithNewGear, IsEmpty());
    EXPECT_EQ(player.weaponList[0].count, INT32_MAX);
}

TEST_F(RewardGrant, OnlyAFirstCopyBringsItsCostume)
{
    // These costumes share their codes with a weapon and a hat. The hat is already owned, so
    // another copy leaves its costume locked, while the first copy of the weapon unlocks the other
    // one.
    player.costumeList.Load({{.code = "w_item12"}, {.code = "h_item1"}});
    EXPECT_THAT(Receive({{"equip", "h_item1", "1"}}).lists, ElementsAre(Upload::Hat));
    EXPECT_THAT(Receive({{"equip", "w_item12", "1"}}).lists, ElementsAre(Upload::Weapon, Upload::Costume));
    EXPECT_TRUE(player.costumeList[0].use);
    EXPECT_FALSE(player.costumeList[1].use || player.costumeList[0].own);
}

TEST_F(RewardGrant, LinesThatNameNothingGiveNothing)
{
    const GoodsReceipt receipt = Receive({{"equip", "w_item12", "x"},
                                          {"equip", "o_item99", "1"},
                                          {"equip", "r_item1", "1"},
                                          {"costume", "owl", "1"},
                                          {"artifact", "rare4", "1"},
                                          {"artifact", "rare9", "1"},
                                          {"pet", "", "1"},
                                          {}});
    // The weapon and orora lists are reported because their lines were equipment of those kinds,
    // although the count was unreadable and the item unknown. The other lines leave no trace.
    EXPECT_THAT(receipt.lists, ElementsAre(Upload::Weapon, Upload::Orora));
    EXPECT_FALSE(receipt.GoodsChanged() || receipt.equipAdded || player.weaponList[0].use);
}

/// Neither logs an error, which would fail this test: such a line may come from the server.
TEST_F(RewardGrant, GoodsInTheWordsOfAPriceArriveAndWhatNobodyGrantsIsLeftOut)
{
    // With the type "money" the currency stands in the code, and "artifact" there means artifact
    // coins.
    EXPECT_TRUE(Receive({{"money", "soul_stone", "5"}, {"money", "artifact", "2"}}).GoodsChanged());
    EXPECT_EQ(ToJson(player.goods), ToJson(GameData::Goods{.soulstone = 5, .artifactCoin = 2}));
    EXPECT_FALSE(Receive({{"diamond", "", "5"}, {"money", "luck", "5"}}).GoodsChanged());
}

TEST_F(RewardGrant, RefusedGoodsAreTakenBackDownToNothing)
{
    player.goods = {.gold = 100, .diamond = 5, .majang = 1, .key = 4, .seasonPass = 1, .linkCoin = 8};
    // Gold goes from 100 by 30 and 30.5 to 39.5, and the keys stop at 0 instead of -6. The
    // smallest 64-bit number has no positive counterpart, so negating it would overflow; the
    // balance of 1 must stay as it is. The season pass and the costume are not taken back.
    const GoodsReceipt receipt = TakeBack({{"gold", "", "30"},
                                           {"gold", "", "30.5"},
                                           {"dun_key", "", "10"},
                                           {"magic_stone", "", "-9223372036854775808"},
                                           {"dia", "", "many"},
                                           {"link_coin", "", "0.5"},
                                           {"season_pass", "", "1"},
                                           {"costume", "fox", "1"},
                                           {"equip", "h_item1", "3"},
                                           {"equip", "w_item1", "1"}});

    EXPECT_EQ(ToJson(player.goods),
              ToJson(GameData::Goods{.gold = 39.5, .diamond = 5, .majang = 1, .seasonPass = 1, .linkCoin = 8}));
    // The count falls from 2 to 0 and not to -1, and the hat stays in use.
    EXPECT_TRUE(SameFields(player.hatList[0], {.code = "h_item1", .use = true}));
    EXPECT_THAT(receipt.currencies, ElementsAre("dun_key", "gold", "magic_stone"));
    // The weapon list is reported although the player has no row for w_item1.
    EXPECT_THAT(receipt.lists, ElementsAre(Upload::Weapon, Upload::Hat));
}

} // namespace
