/*
 * Turns a played career into findings, each a text with a mark for whether its goal is met. Judge
 * hands the career to a Jury, whose checks run one after the other and append to one list, so
 * their order is the order of the report. The check of the systems rests on WorthOfSystems, which
 * weighs them in two ways: by the damage lost when a system is undone, and by its share in the
 * income of the first hour and of each full week.
 */
#include "programs/pace/verdict.h"

#include "game/core/parse_number.h"
#include "game/raid/raid_rules.h"
#include "game/rewards/board_rules.h"
#include "programs/pace/strength.h"

#include <fmt/ranges.h>

namespace game::pace {
namespace {

using namespace std::chrono_literals;

// Both bounds are exclusive: stage 60 after exactly 2 hours comes too early.
constexpr struct {
    size_t stage;
    Days earliest, latest;
} StageGoals[] = {{10, 4min, 15min},
                  {60, 2h, 24h},
                  {100, Days(1.5), Days(7)},
                  {RaidUnlockStage, Days(7), Days(30)},
                  {400, Days(183), Days(365)}};

constexpr Days LongestWaitForAStage(4);
constexpr Days LongestWaitForAStep(30);
/// A step that asks for a stage is held up by those before it for so many stages at most.
constexpr int MostStagesLate = 20;
// Unlike the stage goals, these bounds are inclusive.
constexpr std::pair DaysOfTheEventPass{21, 42};
constexpr double MostDaysOfIncomeInAPrize = 1.5;

// Each weighing computes the hero's strength several times for each system, so only stages 10, 20,
// 30 and so on are weighed.
constexpr int StagesBetweenWeighings = 10;
/// By this stage all systems that strengthen are open to share the work.
constexpr int FirstStageOfRivalry = 120;

// Below these, a system that strengthens and one that pays is pointless.
constexpr double LeastFactor = 1.05;
constexpr double LeastShare = 0.05;

/// The milestone that took longest, counted from 1.
std::pair<Days, size_t> LongestWait(const std::vector<Milestone>& milestones)
{
    // Pairs compare by the wait first, so of equal waits the later milestone wins. Milestones at
    // 1, 2 and 5 days give 3 days for number 3. The time up to the first is not counted, and fewer
    // than two milestones give a wait of zero for number 0.
    std::pair<Days, size_t> longest;
    for (size_t place = 1; place < milestones.size(); ++place)
        longest = std::max(longest, {milestones[place].time - milestones[place - 1].time, place + 1});
    return longest;
}

// The unit changes at 2 and at 48 hours, so 90 minutes stay minutes and 30 hours stay hours.
std::string SpanText(Days span)
{
    return span < 2h    ? fmt::format("{:.0f} minutes", span / 1min)
           : span < 48h ? fmt::format("{:.1f} hours", span / 1h)
                        : fmt::format("{:.1f} days", span.count());
}

// Serves for one judgement: Judge moves the findings out and can be called only on an expiring
// Jury. The career and the tables are held by reference and must outlive it.
class Jury {
public:
    Jury(const Career& career, const Tables& tables) : career(career), tables(tables) {}

    std::vector<Finding> Judge() &&
    {
        Stages();
        Guide();
        LastItems();
        EventPass();
        Roulette();
        Raids();
        Currencies();
        Systems();
        return std::move(findings);
    }

private:
    template <class... Values>
    void Find(bool meetsTheGoal, fmt::format_string<Values...> text, Values&&... values)
    {
        findings.push_back({meetsTheGoal, fmt::format(text, std::forward<Values>(values)...)});
    }

    // The goal is that the list of culprits stays empty; otherwise the text names them all.
    void FindNone(std::string_view what, const std::vector<std::string>& culprits)
    {
        Find(culprits.empty(), "{}: {}", what, culprits.empty() ? "none" : fmt::to_string(fmt::join(culprits, ", ")));
    }

    void Stages()
    {
        for (const auto& [stage, earliest, latest] : StageGoals) {
            // Stage n is at place n - 1, so this check also keeps the index below within the list.
            if (career.stages.size() < stage) {
                Find(false, "Stage {} is not passed; stage {} is the last", stage, career.stages.size());
                continue;
            }
            const Days time = career.stages[stage - 1].time;
            Find(earliest < time && time < latest, "Stage {} is passed after {}", stage, SpanText(time));
        }
        const auto [wait, stage] = LongestWait(career.stages);
        Find(wait <= LongestWaitForAStage, "The longest wait for a stage is {}, for stage {}", SpanText(wait), stage);
    }

    void Guide()
    {
        // Claimed steps are matched to these rows by place, so both must be in the same order.
        const auto rows = tables.tutorialData.Where(&TableData::Tutorial::type, "guide");
        const std::vector<Milestone>& claimed = career.guideSteps;
        Find(claimed.size() == rows.size(), "{} of the guide's {} steps are claimed", claimed.size(), rows.size());
        const auto [wait, step] = LongestWait(claimed);
        Find(wait <= LongestWaitForAStep, "The longest wait for a step is {}, for step {}", SpanText(wait), step);

        std::vector<std::string> late;
        for (size_t place = 0; place < claimed.size(); ++place) {
            const std::string& task = rows[place]->desc;
            // The number before the Korean word for stage is what the step asks for. A task
            // without that word is parsed whole, and one that yields no number is passed over.
            const std::optional<int> asked = ParseNumber<int>(task.substr(0, task.find("스테이지")));
            // A step that asks for stage 50 may be claimed up to stage 70 and is late from 71 on.
            if (asked && claimed[place].stage > *asked + MostStagesLate)
                late.push_back(fmt::format("stage {} until {}", *asked, claimed[place].stage));
        }
        FindNone("Steps that are held up by those before them", late);
    }

    void LastItems()
    {
        const auto owner = std::ranges::find_if(career.players, [](const auto& atStage) {
            const PlayerData& player = atStage.second;
            // The place is taken from the weapons and used for all three lists, which must
            // therefore be equally long and not empty.
            const size_t last = player.weaponList.size() - 1;
            return player.weaponList[last].use && player.armorList[last].use && player.hatList[last].use;
        });
        if (owner == career.players.end())
            Find(false, "The last weapon, armor and hat are not all made");
        else
            Find(true, "The last weapon, armor and hat are made by stage {}", owner->first);
    }

    void EventPass()
    {
        // Adding 1 turns the place of the day into a count that starts at 1.
        const auto day = std::ranges::find_if(career.days, &DayOfPlay::hasFinishedEventPass) - career.days.begin() + 1;
        Find(DaysOfTheEventPass.first <= day && day <= DaysOfTheEventPass.second, "The event pass takes {} days", day);
    }

    void Roulette()
    {
        const auto day = std::ranges::find_if(career.days, &DayOfPlay::spins);
        if (day == career.days.end())
            return Find(false, "The roulette is never spun");
        std::pair<double, std::string_view> greatest;
        for (const TableData::RouletteInfo& prize : tables.rouletteInfoData)
            if (const size_t goods = PlaceOfGoods(prize.goods_type); goods < Spendables.size()) {
                // The roulette's own winnings are taken out, or a big prize would raise the income
                // that it is measured by. With 250 earned, 50 of them won, a prize of 300 is worth
                // 300 / 200 = 1.5 days, which is just too much.
                const double won = day->ledger.earnedBy[static_cast<size_t>(System::Roulette)][goods];
                greatest =
                    std::max(greatest, {prize.goods_count / (day->ledger.Earned(goods) - won), Spendables[goods]});
            }
        Find(greatest.first < MostDaysOfIncomeInAPrize,
             "At the first spin, on day {}, the roulette's greatest prize is {:.1f} days' {}",
             day - career.days.begin() + 1, greatest.first, greatest.second);
    }

    void Raids()
    {
        int played = 0, won = 0;
        std::set<int> levels;
        for (const DayOfPlay& day : career.days)
            for (const RaidRun& run : day.raids) {
                ++played;
                won += run.isWon;
                levels.insert(run.level);
            }
        // Winning every raid is not enough: the levels played must also be as many as the table
        // has. Without this a career with no raids would pass with 0 of 0.
        Find(won == played && std::ssize(levels) == std::ranges::distance(tables.multiRaidInfoData),
             "{} of {} raids are won, on {} levels", won, played, levels.size());
    }

    void Currencies()
    {
        // Sums the whole career, so goods that are saved up for long and spent late still count as
        // spent.
        const Ledger ledger = LedgerOf(career.days);
        std::vector<std::string> idle;
        // The comparison includes equality so that goods with nothing earned and nothing spent, 0
        // against 0, are listed too.
        for (size_t goods = 0; goods < Spendables.size(); ++goods)
            if (ledger.spent[goods] <= ledger.Earned(goods) / 2)
                idle.emplace_back(Spendables[goods]);
        FindNone("Currencies that are not earned, or less than half spent", idle);
    }

    void Systems()
    {
        const auto worths = WorthOfSystems(career, tables);
        std::vector<std::string> pointless, dominant;
        // A system is judged by one measure only, its factor if it strengthens and its share if
        // not. The places in worths are the values of the enumeration.
        for (size_t place = 0; place < SystemCount; ++place) {
            const auto system = static_cast<System>(place);
            const Worth& worth = worths[place];
            // Costumes are only for the looks.
            const bool counts = Strengthens(system) ? worth.factor >= LeastFactor : worth.share >= LeastShare;
            if (!counts && system != System::Costumes)
                pointless.push_back(NameOf(system));
            // Independent of the test above, and reached for all systems.
            if (worth.outweighsTheOthers)
                dominant.push_back(NameOf(system));
        }
        FindNone("Systems that are pointless", pointless);
        FindNone("Systems that outweigh all others", dominant);
    }

    const Career& career;
    const Tables& tables;
    std::vector<Finding> findings;
};

void WeighStrength(Worth& worth, System system, const Career& career, const Tables& tables)
{
    const auto damageOf = [&](const PlayerData& player) { return Strength(player, tables).AgainstBoss(); };
    for (const auto& [stage, player] : career.players) {
        if (stage % StagesBetweenWeighings != 0)
            continue;
        // One copy will lack only this system, the other will keep only this one of those that
        // strengthen.
        PlayerData without = player, alone = player;
        // Stops at the first system that does not strengthen, so those that do must come first in
        // the enumeration.
        for (size_t other = 0; Strengthens(static_cast<System>(other)); ++other)
            Undo(static_cast<System>(other), static_cast<System>(other) == system ? without : alone, career.newAccount);
        // True if this system alone deals more than all the others together. Once set, the mark
        // stays for the later stages.
        worth.outweighsTheOthers |= stage >= FirstStageOfRivalry && damageOf(alone) > damageOf(without);
        // Damage of 300 with the system and 200 without gives 1.5. The factor starts at 1, so a
        // system that never helps keeps stage 0.
        if (const double factor = damageOf(player) / damageOf(without); factor > worth.factor)
            std::tie(worth.factor, worth.stage) = std::pair(factor, stage);
    }
}

void WeighIncome(Worth& worth, size_t system, const Ledger& period)
{
    size_t mostlyItsGoods = 0;
    for (size_t goods = 0; goods < period.spent.size(); ++goods) {
        const double earned = period.earnedBy[system][goods];
        // Goods that nobody earned in the period count as a share of 0, which avoids a division by
        // zero.
        const double share = earned > 0 ? earned / period.Earned(goods) : 0;
        mostlyItsGoods += share > 0.5;
        // Worth is carried from period to period, so only a greater share replaces the goods noted
        // before.
        if (share > worth.share)
            std::tie(worth.share, worth.goods) = std::pair(share, NameOfGoods(goods));
    }
    // A system outweighs the others in income if it brings more than half of more than half of the
    // goods: with 5 kinds, at least 3.
    worth.outweighsTheOthers |= 2 * mostlyItsGoods > period.spent.size();
}

} // namespace

Ledger LedgerOf(std::span<const DayOfPlay> days)
{
    Ledger sum;
    for (const DayOfPlay& day : days)
        sum += day.ledger;
    return sum;
}

std::array<Worth, SystemCount> WorthOfSystems(const Career& career, const Tables& tables)
{
    std::array<Worth, SystemCount> worths;
    for (size_t system = 0; Strengthens(static_cast<System>(system)); ++system)
        WeighStrength(worths[system], static_cast<System>(system), career, tables);

    // Incomes grow so fast at first that the first hour would be lost in its period.
    std::vector<Ledger> periods{career.firstHour};
    // Only full weeks count: of 20 days, the last 6 are left out, as their sum would not compare
    // with a week's.
    for (size_t monday = 0; monday + DaysOfAWeek <= career.days.size(); monday += DaysOfAWeek)
        periods.push_back(LedgerOf(std::span(career.days).subspan(monday, DaysOfAWeek)));
    // Incomes are weighed for all systems, so one that strengthens can be marked as outweighing
    // the others here as well.
    for (const Ledger& period : periods)
        for (size_t system = 0; system < SystemCount; ++system)
            WeighIncome(worths[system], system, period);
    return worths;
}

std::vector<Finding> Judge(const Career& career, const Tables& tables)
{
    return Jury(career, tables).Judge();
}

} // namespace game::pace
