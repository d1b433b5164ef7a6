/*
 * Records the scores of raids, stages and defense runs by player, board and period, and ranks real
 * players among the made-up ones of the rankings file. Scores enter through Post; Standings then
 * reads one board in one period, as a rank, as a top list or as bands with their lowest scores.
 * Boards with bands also mark new rows unpaid, and PayRankingRewards later goes through such rows
 * of past periods and mails what they have earned.
 */
#include "backend/api/rankings.h"

namespace backend {
namespace {

constexpr size_t ListedRanks = 50;
constexpr size_t MostSkinBytes = 1000;

// The raid boards leave the last three members at their defaults: they have no bands and pay
// nothing. Bands() follows the member pointer, so it may be used only on boards that set it.
struct Board {
    const char* name;
    Period period;
    double Ranker::* madeUpScore;
    std::vector<Band> RankingsFile::* bands = nullptr;
    const char* rewardType = "";
    const char* rewardTitle = "";
};

constexpr Board DailyRaid{"raid_day", Period::Day, &Ranker::raid};
constexpr Board WeeklyRaid{"raid_week", Period::Week, &Ranker::raid};
constexpr Board Stages{"stage", Period::Week, &Ranker::stage, &RankingsFile::stageBands, "dia", "스테이지 랭킹 보상"};
constexpr Board Defense{"defense",    Period::Day,         &Ranker::defense, &RankingsFile::defenseBands,
                        "honor_coin", "무한방어 랭킹 보상"};

struct Entry {
    int64_t player = 0;
    std::string nick;
    double score = 0;
    // The three columns that Top() selects. The pointer below is left out, so it stays null for
    // rows from the database.
    FIELDS(player, nick, score)

    const Ranker* madeUp = nullptr;
};

std::string Digits(double number)
{
    return fmt::format("{:.0f}", number);
}

/// One board in one period. Equal scores share a rank.
class Standings {
public:
    // Any moment within the period will do, since StartOf turns it into the period's key.
    Standings(const Call& call, const Board& board, ServerTime during)
        : Standings(call, board, StartOf(board.period, during))
    {}

    Standings(const Call& call, const Board& board, std::string period)
        : call(call), board(board), period(std::move(period)), rankers(call.data.Rankings().rankers)
    {}

    std::optional<double> OwnScore() const
    {
        return call.database.Row<double>("SELECT score FROM scores WHERE player = ? AND board = ? AND period = ?",
                                         {call.playerId, board.name, period});
    }

    int64_t CountAbove(double score) const
    {
        // Strictly above, so that equal scores get the same rank: with 90, 80 and 80, both players
        // at 80 have one above them and are second.
        return std::ranges::count_if(rankers, [&](const Ranker& ranker) { return ranker.*board.madeUpScore > score; }) +
               *call.database.Row<int64_t>("SELECT count(*) FROM scores WHERE board = ? AND period = ? AND score > ?",
                                           {board.name, period, score});
    }

    std::vector<DBData::RaidUser> OwnRank() const
    {
        if (const std::optional<double> score = OwnScore())
            return {{std::to_string(CountAbove(*score) + 1), Digits(*score)}};
        return {};
    }

    std::vector<DBData::DayRaid> Top() const
    {
        // The left join keeps players who have no nickname. No more than ListedRanks rows are
        // needed, because adding made-up players can only push these down.
        auto entries =
            call.database.Rows<Entry>("SELECT player, nick, score FROM scores LEFT JOIN nicknames USING (player) "
                                      "WHERE board = ? AND period = ? ORDER BY score DESC LIMIT ?",
                                      {board.name, period, int{ListedRanks}});
        for (const Ranker& ranker : rankers)
            entries.push_back({0, ranker.nick, ranker.*board.madeUpScore, &ranker});
        // Stable, so that on equal scores the real players, who were added first, stay above the
        // made-up ones.
        std::ranges::stable_sort(entries, std::greater(), &Entry::score);
        entries.resize(std::min(entries.size(), ListedRanks));

        // Post stores nothing at or below 0, so this takes in every stored row of the period.
        const double all = CountAbove(0);
        std::vector<DBData::DayRaid> rows;
        for (const Entry& entry : entries) {
            // The first entry with the same score gives the rank: 90, 80, 80, 70 are ranked 1, 2,
            // 2, 4. The percentage is rounded up, so rank 1 of 40 shows as 3.
            const auto rank = std::ranges::find(entries, entry.score, &Entry::score) - entries.begin() + 1;
            rows.push_back({entry.nick, std::to_string(rank), Digits(std::ceil(100 * rank / all)), Digits(entry.score),
                            entry.madeUp ? entry.madeUp->skin : SkinOf(entry.player)});
        }
        return rows;
    }

    std::vector<std::pair<Band, double>> Bands() const
    {
        // The whole board is read here, not just its listed top, since the size of a band is a
        // share of all scores.
        auto scores =
            call.database.Rows<double>("SELECT score FROM scores WHERE board = ? AND period = ?", {board.name, period});
        for (const Ranker& ranker : rankers)
            scores.push_back(ranker.*board.madeUpScore);
        return LowestScoresOf(call.data.Rankings().*board.bands, std::move(scores));
    }

    template <class Row>
    std::vector<Row> BandRows() const
    {
        std::vector<Row> rows;
        for (const auto& [band, lowest] : Bands())
            rows.push_back({std::to_string(rows.size() + 1), fmt::to_string(band.percent), Digits(lowest),
                            std::to_string(band.reward)});
        return rows;
    }

private:
    /// Other players' clients draw it, so an absurd one is not passed on.
    std::vector<DBData::SkinItem> SkinOf(int64_t player) const
    {
        // The second list is tried only if the first is missing or too large.
        for (const char* key : {"raid_item", "use_item"})
            if (const auto list = call.StoredList(player, key); list && list->size() <= MostSkinBytes)
                return RowsOf<DBData::SkinItem>(list);
        return {};
    }

    const Call& call;
    const Board& board;
    std::string period;
    const std::vector<Ranker>& rankers;
};

void Post(Call& call, const Board& board, double score)
{
    // A lower score later in the period changes nothing. The update touches only the score, so
    // is_unpaid keeps what the first insert gave it.
    if (score > 0)
        call.database.Run(
            "INSERT INTO scores VALUES (?1, ?2, ?3, ?4, ?5) ON CONFLICT DO UPDATE SET score = ?4 WHERE score < ?4",
            {call.playerId, board.name, StartOf(board.period, call.now), score, int{board.bands != nullptr}});
}

void PayReward(Call& call, const Board& board, const std::string& period)
{
    const Standings closed(call, board, period);
    const auto bands = closed.Bands();
    if (bands.empty()) // They are paid once their file has been mended.
        return;
    // Cleared whether or not a band is reached below, so that the period does not come up again at
    // the next call.
    call.database.Run("UPDATE scores SET is_unpaid = 0 WHERE player = ? AND board = ? AND period = ?",
                      {call.playerId, board.name, period});

    const double score = closed.OwnScore().value_or(0);
    // The bands run from best to worst, so the first one whose lowest score is reached is the best
    // that the player can claim.
    const auto own = std::ranges::find_if(bands, [&](const auto& band) { return score >= band.second; });
    if (own != bands.end())
        call.player.Send({board.rewardTitle,
                          "랭킹 보상이 도착했습니다.",
                          {{board.rewardType, "", std::to_string(own->first.reward)}}},
                         call.now);
}

/// The weekly ranking is made when the week is over, and gives its bonus all through the next.
Standings LastWeeksRaid(const Call& call)
{
    return {call, WeeklyRaid, call.now - std::chrono::weeks(1)};
}

} // namespace

std::vector<std::pair<Band, double>> LowestScoresOf(const std::vector<Band>& bands, std::vector<double> scores)
{
    std::ranges::sort(scores, std::greater());
    std::vector<std::pair<Band, double>> lowest;
    size_t members = 0;
    for (const Band& band : bands) {
        // The counts are cumulative. Ten scores with bands of 10, 30 and 100 percent give 1, 3 and
        // 10 members. Two scores with bands of 10, 20 and 30 percent give 1, 2 and 3, as each band
        // must grow by at least one.
        members = std::max(members + 1, static_cast<size_t>(std::ceil(scores.size() * band.percent / 100)));
        // A band that reaches past the last score, or takes in everybody, starts at 1. The first
        // check also keeps the index in range when there are no scores at all.
        lowest.emplace_back(band, members <= scores.size() && band.percent < 100 ? scores[members - 1] : 1);
    }
    return lowest;
}

void PostRaidScore(Call& call, double score)
{
    Post(call, DailyRaid, score);
    Post(call, WeeklyRaid, score);
}

void PostStageScore(Call& call)
{
    Post(call, Stages, call.player.user.maxStage);
}

void PostDefenseScore(Call& call, int bestKills)
{
    Post(call, Defense, bestKills);
}

void PayRankingRewards(Call& call)
{
    // Only these two boards have bands. Several periods may be waiting if the player has been
    // away.
    for (const Board* board : {&Stages, &Defense})
        for (const std::string& period : call.database.Rows<std::string>(
                 "SELECT period FROM scores WHERE player = ? AND board = ? AND period < ? AND is_unpaid",
                 {call.playerId, board->name, StartOf(board->period, call.now)}))
            PayReward(call, *board, period);
}

DBData::MyRank OwnRanks(const Call& call)
{
    return {LastWeeksRaid(call).OwnRank(), Standings(call, DailyRaid, call.now).OwnRank()};
}

std::vector<DBData::DayRaid> TodaysRaidRanking(const Call& call)
{
    return Standings(call, DailyRaid, call.now).Top();
}

void ListRankings(Call& call)
{
    DBData::RankingInfo rankings{.myRank = OwnRanks(call)};
    // With "myrank" the other four lists stay empty.
    if (!call.Has("read") || call.Text("read") != "myrank") {
        rankings.dayRaid = TodaysRaidRanking(call);
        rankings.weekRaid = LastWeeksRaid(call).Top();
        rankings.dayStage = Standings(call, Stages, call.now).BandRows<DBData::StageRank>();
        rankings.dayDefense = Standings(call, Defense, call.now).BandRows<DBData::DefenseRank>();
    }
    call.Say(std::move(rankings));
}

void ListTiers(Call& call)
{
    call.Say(DBData::TierInfo{.dayTier = call.data.Rankings().tiers});
}

} // namespace backend
