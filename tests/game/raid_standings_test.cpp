/*
 * Checks the ranking of raid members, their share of the damage and the clear time on plain
 * values, without a running game.
 */
#include "game/raid/raid_standings.h"

#include <gmock/gmock.h>

using namespace game;

TEST(RaidStandings, MembersOfOneNameRankByDamageAndThenByWhoCameFirst)
{
    const std::vector<RaidShare> shares{{1, "Ann", 100}, {2, "Bo", 300}, {5, "Ann", 100}};
    // Actor 9 took no part and gets zeros, while the list of names is filled all the same.
    for (const auto [actorNumber, rank, damage] : {std::tuple(2, 1, 300), {1, 2, 100}, {5, 3, 100}, {9, 0, 0}}) {
        GameData::MultiRaidClearInfo result;
        EnterStandings(result, shares, actorNumber);
        EXPECT_EQ(result.rank, rank);
        EXPECT_EQ(result.totalDamage, damage);
        EXPECT_EQ(result.clearMember, 3);
        EXPECT_EQ(result.nickNameList, "Bo,Ann,Ann,");
    }
    // Bo did 300 of 500, which is 60 percent.
    EXPECT_EQ(ContributionOf(shares[1], shares), 60);
}

TEST(RaidStandings, BeforeTheFirstHitNobodyHasAShare)
{
    const std::vector<RaidShare> shares{{1, "Ann"}, {2, "Bo"}};
    EXPECT_EQ(ContributionOf(shares[0], shares), 0);
}

TEST(RaidStandings, TheClearTimeStaysOnTheClockWhateverTheMasterSays)
{
    // With 0.4 left, 0.6 of 300 s were used: 180. Shares outside 0 to 1 count as the nearer end.
    for (const auto [shareLeft, seconds] : {std::pair(0.4f, 180), {0, 300}, {1, 0}, {-7, 300}, {1e30f, 0}})
        EXPECT_EQ(ClearTime(300, shareLeft), seconds) << shareLeft;
}
