/*
 * Shows the player's own standing and the lists of four rankings, from what DataManager holds.
 * Refresh is the one way to the screen: opening the page, clicking a tab and a finished load all
 * go through it. The server is asked only when AreRankingsDue says so, quietly on creation and
 * with feedback on opening. Stage and defense rows first become RewardBands, so that the list and
 * the player's own band are worked out from the same data.
 */
#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "engine/widget/toggle.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/dates.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/ranking/ranking_rows.h"
#include "game/server/network_manager.h"
#include "game/server/transport.h"
#include "game/skills/buffs.h"
#include "game/ui/help_text.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr std::chrono::days DefenseRecordLife{1};

constexpr std::string_view MutationHelp[] = {
    "- 돌연변이 랭킹은 주간으로 갱신됩니다. 랭킹 갱신은 매주 일요일 자정 기준입니다. 보상은 장비 드랍율 증가입니다.",
    "",
    "- 소탕은 돌연변이 랭킹에 반영되지 않습니다.",
    "",
    "- 장비 드랍율 증가 버프: 오는 일요일 자정부터 그 다음 일요일 자정 전까지 일주일간 적용됩니다.",
    "",
    "[돌연변이 보상 정보 (주간)]",
    "- 1등: 장비 드랍률 증가 200%",
    "- 2등: 장비 드랍률 증가 170%",
    "- 3등: 장비 드랍률 증가 150%",
    "- 4~10등: 장비 드랍률 증가 135%",
    "- 11~20등: 장비 드랍률 증가 120%",
    "- 21~40등: 장비 드랍률 증가 100%",
    "- 41~70등: 장비 드랍률 증가 80%",
    "- 71~100등: 장비 드랍률 증가 60%",
    "- 101~300등: 장비 드랍률 증가 40%",
    "- 301~1,000등: 장비 드랍률 증가 30%",
    "- 1,001~5,000등: 장비 드랍률 증가 20%",
    "- 5,001~50,000등: 장비 드랍률 증가 5%",
    ""};

constexpr std::string_view StageHelp = "스테이지 랭킹 보상은 다이아입니다. 이번주 랭킹 보상은 다음주 월요일에 "
                                       "지급됩니다. 갱신은 매주 일요일 자정 기준입니다.";

constexpr std::string_view DefenseHelp[] = {
    "- 무한방어 랭킹은 일일 갱신됩니다. 랭킹 갱신은 다음 날로 넘어가는 자정 기준입니다. 보상은 명예코인입니다. (일일 "
    "지급)",
    "",
    "- 명예코인은 그 날 랭킹에 따라 자정 이후인 00:00~00:10 사이 순차적으로 지급됩니다.",
    "",
    "- 하루 1회 이상 플레이를 해야 일일 랭킹에 들 수 있습니다.",
    "- 플레이 후 24시간이 지나면 랭킹 기록이 자동 소멸됩니다.",
    "",
    "[랭킹 구간 별 보상 정보 (일일)]",
    "- 상위 0.1%: 명예코인 5,000개",
    "- 상위 1%: 명예코인 3,000개",
    "- 상위 5%: 명예코인 1,000개",
    "- 상위 10%: 명예코인 500개",
    "- 상위 30%: 명예코인 300개",
    "- 상위 70%: 명예코인 100개",
    "- 상위 100%: 명예코인 50개"};

void ShowHelp(std::string_view title, Text message)
{
    UIManager::Instance()->ShowTooltip(Tr(title), std::move(message), {}, true);
}

void ShowMutationTooltip()
{
    const std::vector<DBData::RaidUser>& week = DataManager::Instance()->userInfoMyRank.week;
    const Text own = week.empty() ? Tr("- 지난주 나의 랭킹: 클리어정보가 없습니다.")
                                  : Tr("- 지난주 나의 랭킹: ") + Raw(week.front().rank) + Tr("위");
    ShowHelp("돌연변이", TrLines(MutationHelp) + own);
}

// Counts elapsed time, not calendar days: a game played at 23:00 still counts at 22:59 the next
// day and no longer at 23:00. A time that cannot be read, on either side, means no recent game.
bool HasRecentDefense()
{
    const DataManager& data = *DataManager::Instance();
    const auto played = GameUtil::GetDateTimeFormat(data.account.defenseTime);
    const auto now = GameUtil::GetDateTimeFormat(data.sTime);
    return data.account.maxDefense > 0 && played && now && *now - *played < DefenseRecordLife;
}

// The stage and defense rows share the percent and reward fields but name their threshold
// differently, so the caller passes a pointer to that field. The server's order is kept, and
// BandOf needs it to run from the best down.
template <class Row>
std::vector<RewardBand> BandsOf(const std::vector<Row>& rows, std::string Row::* threshold)
{
    std::vector<RewardBand> bands;
    for (const Row& row : rows)
        bands.push_back({row.pro, row.*threshold, row.compen});
    return bands;
}

/// One tab: the player's own standing over a list. The list keeps its rows when it is given none.
struct Board {
    // Texts that are left out are set to empty, so a score from an earlier refresh does not stay
    // beside a new standing.
    void ShowOwn(Text standingText, Text scoreText = {}, Text resultText = {}) const
    {
        standing->SetText(std::move(standingText));
        score->SetText(std::move(scoreText));
        result->SetText(std::move(resultText));
    }

    void ShowOwnRank(const std::vector<DBData::RaidUser>& own, std::string_view unranked) const
    {
        // Only the first entry is read. A rank that is no number is treated like a missing entry
        // and gives the unranked text.
        if (const auto rank = own.empty() ? std::nullopt : ParseNumber<double>(own.front().rank))
            ShowOwn(Tr("{0:n0}등", GameUtil::GetDamageFormat(*rank)), ScoreText(own.front().max));
        else
            ShowOwn(Tr(unranked));
    }

    void ShowOwnBand(const RewardBand& band, Text scoreText) const
    {
        ShowOwn(Tr("상위{0}%", band.percent), std::move(scoreText), band.RewardText("{0:n0}개"));
    }

    // The row callback owns a copy of the rankers, so rows filled later do not depend on the
    // vector that was passed in.
    void ShowRankers(const std::vector<DBData::DayRaid>& rankers) const
    {
        if (!rankers.empty())
            list->Show<RankerRow>(rankers.size(),
                                  [rankers](RankerRow& row, int index) { row.SetItemData(rankers[index]); });
    }

    // The bands are copied into the callback because Refresh passes a temporary, which is gone
    // before a later row is filled. As thresholdText is a plain function pointer, callers can pass
    // only lambdas that capture nothing.
    void ShowBands(const std::vector<RewardBand>& bands, Text (*thresholdText)(const std::string&)) const
    {
        if (!bands.empty())
            list->Show<BandRow>(bands.size(), [bands, thresholdText](BandRow& row, int index) {
                row.SetItemData(bands[index], thresholdText(bands[index].threshold), index);
            });
    }

    View<Label> standing;
    View<Label> score;
    OptionalView<Label> result;
    View<Button> help;
    View<ListView> list;
    VIEWS(standing, score, result, help, list)
};

/// The side page with the four rankings.
class UIElement_Ranking : public UIBase {
public:
    // What is already known is drawn first, so the page is not blank while a load runs. That load
    // draws again when it succeeds.
    void Open() override
    {
        seasonTipPop.SetActive(false);
        Refresh();
        if (AreRankingsDue())
            loading.Restart(LoadServerRankingInfo(true));
    }

    /// Whoever leaves no longer waits for the lists.
    void Close() override { loading.Stop(); }

    void Refresh() override
    {
        const DBData::RankingInfo& ranking = DataManager::Instance()->rankingInfo;
        const DBData::MyRank& own = DataManager::Instance()->userInfoMyRank; // Known since the sign-in.
        // Without an entry for the day the text depends on the week: a player with a weekly entry
        // is no newcomer, so his day is shown as still being counted.
        day.ShowOwnRank(own.day, own.week.empty() ? "뉴비" : "집계중");
        day.ShowRankers(ranking.dayRaid);
        week.ShowOwnRank(own.week, "뉴비");
        week.ShowRankers(ranking.weekRaid);
        // The temporary bands live until the call ends, which is long enough for the own standing;
        // the list takes its own copy.
        ShowStages(BandsOf(ranking.dayStage, &DBData::StageRank::stage));
        ShowDefense(BandsOf(ranking.dayDefense, &DBData::DefenseRank::maxDefense));
        ShowBenefit();
    }

    VIEWS(tabs, day, week, stage, defense, benefitText, honor2Coin, seasonTipPop)

private:
    void OnCreated() override
    {
        // A tab draws again from the stored data and does not ask the server.
        for (Toggle* tab : tabs->Toggles())
            tab->OnBusyClick(*this, ButtonRestSeconds, [this] {
                PlaySound(Sfx::Click);
                Refresh();
            });
        day.help->onClick.Listen(*this, ShowMutationTooltip);
        week.help->onClick.Listen(*this, ShowMutationTooltip);
        stage.help->onClick.Listen(*this, [] { ShowHelp("스테이지", Tr(StageHelp)); });
        defense.help->onClick.Listen(*this, [] { ShowHelp("무한방어", TrLines(DefenseHelp)); });
        honor2Coin->onClick.Listen(*this, [this] { seasonTipPop.SetActive(true); });
        seasonTipPop->onClick.Listen(*this, [this] { seasonTipPop.SetActive(false); });
        // Loads ahead of the first opening. A failure here stays silent, since the player has not
        // asked for anything yet.
        if (AreRankingsDue())
            loading.Restart(LoadServerRankingInfo(false));
    }

    /// The player hears of a failure only if he has asked for the page, and waits only if there is nothing to show yet.
    Routine LoadServerRankingInfo(bool isAskedFor)
    {
        // Read before the wait, because a successful load may fill it. An empty time is taken to
        // mean that no lists have arrived.
        const bool hasNone = DataManager::Instance()->rankingInfo.sTime.empty();
        // As a local of the routine it spans the wait below and goes when the routine ends.
        const BusyIndicator busy(isAskedFor && hasNone ? Indicator::WhenLate : Indicator::Never);
        if (co_await NetworkManager::API().LoadRank())
            Refresh();
        else if (isAskedFor)
            TellRefusal("랭킹을 불러오지 못했습니다.");
    }

    void ShowStages(const std::vector<RewardBand>& bands) const
    {
        stage.ShowBands(bands, [](const std::string& lowest) { return Tr("{0}층 이상", lowest); });
        // BandOf must not be given an empty list, so that is ruled out first. A best stage of 0
        // also leaves the own standing blank; otherwise even a player below all thresholds would
        // be put in the last band.
        if (const int64_t best = DataManager::Instance()->account.maxStage; !bands.empty() && best > 0)
            stage.ShowOwnBand(BandOf(bands, best), Tr("Ranking/BestStage", best));
        else
            stage.ShowOwn({});
    }

    void ShowDefense(const std::vector<RewardBand>& bands) const
    {
        // The thresholds are texts from the server; one that is no number is shown as 0.
        defense.ShowBands(bands, [](const std::string& fewest) {
            return Tr("{0}마리 이상", GameUtil::GetCommaFormat(ParseNumber<int64_t>(fewest).value_or(0)));
        });
        // A best score alone is not enough: without a recent game the own standing falls back to a
        // dash and no coins, though the list of bands is still shown.
        if (const int64_t best = DataManager::Instance()->account.maxDefense; !bands.empty() && HasRecentDefense())
            defense.ShowOwnBand(BandOf(bands, best), Tr("{0}마리", GameUtil::GetCommaFormat(best)));
        else
            defense.ShowOwn(Raw("-"), Tr("24시간 이내 플레이 기록없음"), Tr("0개"));
    }

    // The weekly entry decides whether a benefit is named at all. If there is one but no drop
    // bonus is found, the text says 0%.
    void ShowBenefit() const
    {
        const DataManager& data = *DataManager::Instance();
        benefitText->SetText(data.userInfoMyRank.week.empty()
                                 ? Tr("적용중인 혜택이 없습니다.")
                                 : Tr("장비 드랍률 ") + Raw(std::to_string(RankingDrop().value_or(0))) + Tr("% 증가"));
        honor2Coin->SetText(Raw(GameUtil::GetCommaFormat(data.goods.honor2Coin)) + Tr("개"));
    }

    View<ToggleGroup> tabs;
    Board day, week, stage, defense;
    View<Label> benefitText;
    View<Button> honor2Coin;
    View<Button> seasonTipPop;

    // Both loads share this group, so Close stops whichever is running.
    RoutineGroup loading{this};
};

} // namespace

COMPONENT(UIElement_Ranking);

} // namespace game
