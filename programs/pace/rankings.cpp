/*
 * Places the player's scores among the server's rankers and pays accordingly. The defense score is
 * settled at every call, the stage and the mutation score only when a new week begins. Scores that
 * are settled are set back to 0, so a second call on the same day would count them as 0.
 */
#include "programs/pace/rankings.h"

#include "backend/api/rankings.h"
#include "game/rewards/board_rules.h"

namespace game::pace {
namespace {

using backend::Ranker;

int RewardFor(double score, const std::vector<Ranker>& rankers, double Ranker::* board,
              const std::vector<backend::Band>& bands)
{
    // The player's own score joins the others, because the bands are worked out over everyone. The
    // first band whose lowest score is reached pays, and 0 is paid if there is none.
    std::vector<double> scores{score};
    for (const Ranker& ranker : rankers)
        scores.push_back(ranker.*board);
    for (const auto& [band, lowest] : backend::LowestScoresOf(bands, std::move(scores)))
        if (score >= lowest)
            return band.reward;
    return 0;
}

} // namespace

void CloseRankings(ModelPlayer& player)
{
    const backend::RankingsFile& file = player.server.Rankings();
    const int kills = std::exchange(player.defenseScore, 0);
    player.goods.honorCoin += RewardFor(kills, file.rankers, &Ranker::defense, file.defenseBands);
    if (player.day % DaysOfAWeek != 0)
        return;

    player.goods.diamond += RewardFor(player.account.maxStage, file.rankers, &Ranker::stage, file.stageBands);
    const double score = std::exchange(player.mutationScore, 0);
    // Only better scores count: 700 against 900, 700 and 700 gives rank 2. A score of 0 leaves the
    // week's list empty.
    const auto above = std::ranges::count_if(file.rankers, [&](const Ranker& ranker) { return ranker.raid > score; });
    player.userInfoMyRank.week.assign(score > 0 ? 1 : 0, {.rank = std::to_string(above + 1)});
}

} // namespace game::pace
