#include "programs/pace/career.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace std::chrono_literals;
using std::chrono::days, std::chrono::seconds;

TEST(Pace, APlayerWhoNeverPaysIsNeitherStuckNorRushedInTheFirstWeek)
{
    const struct {
        size_t stage;
        seconds earliest, latest;
    } goals[] = {{1, 0s, 1min}, {10, 4min, 15min}, {30, 15min, 6h}, {60, 5h, 24h}, {100, days(2), days(7)}};

    for (const uint64_t seed : {1, 2, 3}) {
        SCOPED_TRACE(fmt::format("build/pace 7 {} tells more", seed));
        const std::vector<pace::Milestone> passed = pace::PlayCareer(RealTables(), 7, seed).milestones;
        for (const auto& [stage, earliest, latest] : goals) {
            ASSERT_GE(passed.size(), stage);
            EXPECT_THAT(passed[stage - 1].time.count(),
                        testing::AllOf(testing::Gt(earliest.count()), testing::Lt(latest.count())))
                << "seconds to stage " << stage;
        }
        EXPECT_GE(passed.back().guideSteps, 7) << "the guide waits for a legendary orora";
    }
}

TEST(Pace, NoPrizeOfTheFirstSpinIsWorthMuchMoreThanADaysIncome)
{
    const std::optional<pace::FirstSpin> spin = pace::PlayCareer(RealTables(), 15, 1).FindFirstSpin(RealTables());
    ASSERT_TRUE(spin);
    EXPECT_THAT(spin->daysOfIncome,
                testing::AllOf(testing::SizeIs(5), testing::Each(testing::Pair(testing::_, testing::Lt(1.5)))));
}

TEST(Pace, TheDaysTicketsPayForRaidsThatAreWonFromTheFirst)
{
    const std::vector<pace::DayOfPlay> played = pace::PlayCareer(RealTables(), 35, 1).days;
    EXPECT_THAT(played.back().raids, testing::SizeIs(testing::AllOf(testing::Ge(2), testing::Le(4))));
    for (const pace::DayOfPlay& day : played)
        EXPECT_THAT(day.raids, testing::Each(testing::Field(&pace::RaidRun::isWon, true)));
}

} // namespace
} // namespace game
