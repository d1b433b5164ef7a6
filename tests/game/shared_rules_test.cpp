/*
 * Checks three rules shared by the rest of the game: paying a list of costs in one go, drawing a
 * row by its weight, and letting one claim run at a time. The cost tests start from a fixture
 * holding 5 hats, 100.5 soul stones and 3 artifact coins, and GoogleTest builds it anew for each
 * test, so what one test spends is not missing in the next.
 */
#include "engine/routine/waits.h"
#include "game/core/claim_guard.h"
#include "game/core/weighted_draw.h"
#include "game/data/materials.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using testing::ElementsAre;

struct MaterialCosts : testing::Test {
    MaterialCosts()
    {
        player.goods = {.soulstone = 100.5, .artifactCoin = 3};
        player.hatList.Add({.code = "h_item1", .count = 5});
    }

    PlayerData player;
};

TEST_F(MaterialCosts, ARefusalTakesNothing)
{
    using enum Materials::Refusal;
    const std::pair<Materials, Materials::Refusal> cases[] = {
        {{{{"equip", "h_item1", 5}, {"money", "soul_stone", 101}}}, Lacking},
        {{{{"equip", "h_item1", 3}, {"money", "soul_stone", 1}, {"equip", "h_item1", 3}}}, Mismatch},
        {{{{"money", "soul_stone", 60}, {"money", "soul_stone", 60}, {"equip", "w_item1", 1}}}, Lacking},
        {{{{"money", "pebbles", 1}}}, Lacking},
        {Materials::Of(std::vector<std::string>{"money"}, {}, {}), Mismatch},
    };
    for (const auto& [materials, refusal] : cases) {
        EXPECT_EQ(materials.Check(player), refusal);
        EXPECT_FALSE(materials.Take(player));
    }
    // The first case could have paid its 5 hats before it met the 101 stones, so an unchanged hat
    // count shows that nothing is deducted until the whole list has passed.
    EXPECT_EQ(player.goods.soulstone, 100.5);
    EXPECT_EQ(player.hatList[0].count, 5);
}

TEST_F(MaterialCosts, AFractionHasToBeHeldButIsOnlySpentOfWhatIsNotCounted)
{
    EXPECT_FALSE((Materials{{{"equip", "h_item1", 5.5}}}).Take(player));
    player.goods.linkCoin = 3;
    // Counted goods lose the whole part: 2.5 hats take 2 of 5, and 1.5 artifact takes 1 of 3.
    // Stones and link coins lose the exact fraction.
    EXPECT_TRUE((Materials{{{"equip", "h_item1", 2.5},
                            {"money", "soul_stone", 0.25},
                            {"money", "link_coin", 2.5},
                            {"money", "artifact", 1.5}}})
                    .Take(player));
    EXPECT_EQ(player.hatList[0].count, 3);
    EXPECT_TRUE(SameFields(player.goods, {.soulstone = 100.25, .linkCoin = 0.5, .artifactCoin = 2}));
}

TEST_F(MaterialCosts, WhatIsTakenIsOnTheReceipt)
{
    const Materials materials{{{"equip", "h_item1", 2},
                               {"money", "soul_stone", 100},
                               {"money", "artifact", 3},
                               {"", "soul_stone", 7},
                               {"equip", "h_item1", 3}}};
    // The two hat entries add up to the 5 held and give one list on the receipt. The entry with an
    // empty type costs nothing, or 0.5 stones could not remain.
    const std::optional<GoodsReceipt> receipt = materials.Take(player);
    ASSERT_TRUE(receipt);
    EXPECT_THAT(receipt->lists, ElementsAre(Upload::Hat));
    EXPECT_THAT(receipt->currencies, ElementsAre("artifact_coin", "soul_stone"));
    EXPECT_TRUE(SameFields(player.goods, {.soulstone = 0.5}));
    EXPECT_EQ(player.hatList[0].count, 0);
}

TEST(WeightedDraw, TheComparisonAndTheOrderDecideTheRow)
{
    using enum RunningSum;
    struct Row {
        char name;
        int grade;
        int weight;
    };
    // The running sums are 5, 5 and 10. A roll of 5 must be exceeded to give 'c' but merely
    // reached to give 'a'. Highest grade first, the order is b, c, a with sums 0, 5 and 10.
    const Row rows[] = {{'a', 1, 5}, {'b', 2, 0}, {'c', 2, 5}};
    const auto pick = [&](auto... how) {
        const Row* row = PickWeighted(rows, &Row::weight, how...);
        return row ? row->name : '-';
    };
    EXPECT_EQ(TotalWeight<int>(rows, &Row::weight), 10);
    EXPECT_EQ(pick(4, Exceeds), 'a');
    EXPECT_EQ(pick(5, Exceeds), 'c');
    EXPECT_EQ(pick(10, Exceeds), '-');
    EXPECT_EQ(pick(5.f, Reaches), 'a');
    EXPECT_EQ(pick(10.f, Reaches), 'c');
    EXPECT_EQ(pick(0.f, Reaches, HighestFirst(&Row::grade)), 'b');
    EXPECT_EQ(pick(5.5f, Reaches, HighestFirst(&Row::grade)), 'a');
}

using Claims = WorldTest;

Routine ClaimForASecond(int* claims)
{
    // The guard lives in the routine's frame, so it is held through the wait and let go when that
    // frame is destroyed.
    const ClaimGuard guard = ClaimGuard::Take();
    if (!guard)
        co_return;
    ++*claims;
    co_await Seconds(1);
}

TEST_F(Claims, OneGoesAtATimeAndLetsGoHoweverItEnds)
{
    int claims = 0;
    Component& page = Object::Create("Page").Add<Component>();
    for (int press = 0; press < 3; ++press)
        page.Start(ClaimForASecond(&claims));
    EXPECT_EQ(claims, 1);

    RunSeconds(1.1);
    page.Start(ClaimForASecond(&claims));
    EXPECT_EQ(claims, 2);
    // The second claim is still waiting here, so the guard is released by destroying the owner,
    // not by the routine reaching its end.
    page.Owner().Destroy();
    EXPECT_FALSE(ClaimGuard::IsTaken());
}

} // namespace
} // namespace game
