/*
 * Plays careers of simulated players through the real tables and checks which goals the verdict
 * finds missed.
 */
#include "programs/pace/verdict.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

// Keeps only the text of findings that fall short, so an empty result means that every goal was
// met.
std::vector<std::string> MissedGoals(const pace::Plan& plan)
{
    std::vector<std::string> missed;
    for (const pace::Finding& finding : pace::Judge(pace::PlayCareer(RealTables(), plan), RealTables()))
        if (!finding.meetsTheGoal)
            missed.push_back(finding.text);
    return missed;
}

TEST(Pace, APlayerWhoNeverPaysMeetsEveryGoalOnTheWayToTheLastStage)
{
    EXPECT_THAT(MissedGoals({}), testing::IsEmpty()) << "build/pace tells more";
}

TEST(Pace, TheVerdictNamesASystemThatGivesNothingAndTheCurrencyThatItLeavesUnspent)
{
    using testing::ContainsRegex;
    // Other goals may be missed as well; IsSupersetOf asks only that these three are.
    EXPECT_THAT(MissedGoals({.days = 3, .leftOut = pace::System::Connector}),
                testing::IsSupersetOf({ContainsRegex("pointless: .*Connector"), ContainsRegex("spent: .*moon_stone"),
                                       ContainsRegex("Stage 400 is not passed")}));
}

} // namespace
} // namespace game
