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
    } goals[] = {{1, 0s, 1min}, {10, 5min, 15min}, {30, 25min, 6h}, {60, 5h, 24h}, {100, days(3), days(7)}};

    for (const uint64_t seed : {1, 2, 3}) {
        SCOPED_TRACE(fmt::format("build/pace 7 {} tells more", seed));
        const std::vector<pace::Milestone> passed = pace::PlayCareer(RealTables(), 7, seed).milestones;
        for (const auto& [stage, earliest, latest] : goals) {
            ASSERT_GE(passed.size(), stage);
            EXPECT_THAT(passed[stage - 1].time.count(),
                        testing::AllOf(testing::Gt(earliest.count()), testing::Lt(latest.count())))
                << "seconds to stage " << stage;
        }
    }
}

} // namespace
} // namespace game
