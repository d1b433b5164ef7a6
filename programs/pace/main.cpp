#include "engine/app/platform.h"
#include "game/core/parse_number.h"
#include "programs/pace/career.h"

#include <fmt/ranges.h>

using namespace game;

namespace {

constexpr int DefaultDays = 400;
constexpr int StagesShownOneByOne = 10;

std::string TimeText(std::chrono::duration<double> time)
{
    const auto seconds = static_cast<int64_t>(time.count());
    return fmt::format("day {:<3} {:02}:{:02}:{:02}", 1 + seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60,
                       seconds % 60);
}

std::vector<std::string_view> SystemsOpenedBy(const Tables& tables, int stage)
{
    std::vector<std::string_view> systems;
    for (const TableData::Common& row : tables.commonData) {
        const bool isLock = row.key == "stageUnlock" || row.type == "system_opening" ||
                            (row.type.ends_with("_lock") && !row.type.ends_with("list_lock"));
        if (isLock && row.value1 == stage)
            systems.push_back(row.type);
    }
    return systems;
}

void PrintRaids(const pace::Career& career)
{
    struct Level {
        size_t firstDay = 0;
        double firstSeconds = 0;
        int played = 0;
        int won = 0;
    };
    std::map<int, Level> levels;
    for (size_t day = 0; day < career.days.size(); ++day)
        for (const pace::RaidRun& run : career.days[day].raids) {
            Level& level = levels.try_emplace(run.level, Level{day + 1, run.seconds}).first->second;
            ++level.played;
            level.won += run.isWon;
        }
    for (const auto& [number, level] : levels)
        fmt::print("Raid level {} is first played on day {}, in {:.0f} seconds; {} of {} are won.\n", number,
                   level.firstDay, level.firstSeconds, level.won, level.played);
}

void PrintSummary(const pace::Career& career, const Tables& tables)
{
    std::pair<std::chrono::duration<double, std::chrono::days::period>, int> longest;
    for (size_t place = 1; place < career.milestones.size(); ++place) {
        const pace::Milestone& at = career.milestones[place];
        longest = std::max(longest, {at.time - career.milestones[place - 1].time, at.stage});
    }
    fmt::print("\nThe longest wait is {:.1f} days, for stage {}.\n", longest.first.count(), longest.second);

    if (const std::optional<int> day = career.LastDayOfEventPass())
        fmt::print("The event pass is finished on day {}.\n", *day);
    if (const std::optional<pace::FirstSpin> spin = career.FindFirstSpin(tables)) {
        fmt::print("The roulette is first spun on day {}. Its greatest prizes in days of income:\n", spin->day);
        for (const auto& [currency, days] : spin->daysOfIncome)
            fmt::print("  {:12} {:.2f}\n", currency, days);
    }
}

} // namespace

/// Prints when a player who never pays passes the stages of the built tables.
int main(int count, char** arguments)
{
    const std::optional<int> days = count > 1 ? ParseNumber<int>(arguments[1]) : DefaultDays;
    const std::optional<int> seed = count > 2 ? ParseNumber<int>(arguments[2]) : 1;
    if (!days || !seed || count > 3) {
        fmt::print(stderr, "usage: pace [DAYS [SEED]]\n");
        return 2;
    }

    Tables tables;
    if (!tables.LoadAll(TableFilesIn(PacksBesideProgram())))
        return 1;

    const pace::Career career = pace::PlayCareer(tables, *days, *seed);
    const std::vector<pace::Milestone>& milestones = career.milestones;
    fmt::print("stage  passed on         power     attack  weapon         skills  guide  opens\n");
    for (const pace::Milestone& at : milestones) {
        const auto systems = SystemsOpenedBy(tables, at.stage);
        if (at.stage < StagesShownOneByOne || at.stage % 10 == 0 || !systems.empty() || &at == &milestones.back())
            fmt::print("{:5}  {}  {:.2e}  {:6}  {:8} +{:<3}  {:6}  {:5}  {}\n", at.stage, TimeText(at.time), at.power,
                       at.atkLevel, at.weapon, at.weaponLevel, at.skills, at.guideSteps, fmt::join(systems, ", "));
    }
    PrintSummary(career, tables);
    PrintRaids(career);
}
