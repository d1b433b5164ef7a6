/*
 * Runs the simulation from the command line and prints what came of it. The options fill a plan,
 * the tables are loaded, and PlayCareer turns both into a career that everything afterwards reads.
 * With --player, one kept player is printed as JSON and the program ends there. Otherwise the
 * stages, the worth of the systems and the currencies follow as text, and the findings of Judge
 * decide the exit status.
 */
#include "engine/app/platform.h"
#include "game/data/uploads.h"
#include "programs/options.h"
#include "programs/pace/strength.h"
#include "programs/pace/verdict.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

using namespace game;

namespace {

constexpr std::string_view Usage = R"(usage: pace [--seed 1] [--days 400] [--without SYSTEM] [--player STAGE]
Plays the built tables as someone who never pays, and tells when the stages fall, what each system is worth, and which
goals of the pace are met. The status is 1 if one is not. --without leaves out a system, by its name in the report.
--player prints the player who has just passed that stage, a multiple of 5, for the driver's `player` command.
)";

constexpr int StagesShownOneByOne = 10;

std::string TimeText(pace::Days time)
{
    // Days are counted from 1, so 90061 seconds after the start read as day 2, 01:01:01. Parts of
    // a second are dropped.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time).count();
    return fmt::format("day {:<3} {:02}:{:02}:{:02}", 1 + seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60,
                       seconds % 60);
}

std::vector<std::string_view> SystemsOpenedBy(const Tables& tables, int stage)
{
    std::vector<std::string_view> systems;
    for (const TableData::Common& row : tables.commonData) {
        // Three kinds of rows tell of an opening: those with the key stageUnlock, those of the
        // type system_opening, and types that end in _lock. Types that end in list_lock are kept
        // out, although they would match the last rule.
        const bool isLock = row.key == "stageUnlock" || row.type == "system_opening" ||
                            (row.type.ends_with("_lock") && !row.type.ends_with("list_lock"));
        if (isLock && row.value1 == stage)
            systems.push_back(row.type);
    }
    return systems;
}

void PrintStages(const pace::Career& career, const Tables& tables)
{
    fmt::print("stage  passed on         level  power     damage/s  attack  weapon         guide  opens\n");
    for (const pace::Milestone& at : career.stages) {
        const auto systems = SystemsOpenedBy(tables, at.stage);
        std::string hero;
        // The hero's columns are filled at each tenth stage and stay blank elsewhere. The lookup
        // with at() throws if the career has kept no player of that stage.
        if (at.stage % 10 == 0) {
            const PlayerData& player = career.players.at(at.stage);
            const pace::Strength strength(player, tables);
            // The first weapon in the list that is marked as owned. The result is used without a
            // check, so the player must own one.
            const auto& weapon = *std::ranges::find(player.weaponList, true, &GameData::Weapon::own);
            hero = fmt::format("{:.2e}  {:.2e}  {:6}  {:8} +{:<3}", strength.stats.PowerDmg(), strength.AgainstBoss(),
                               player.statusList.Find(std::string_view("atk"))->level, weapon.code, weapon.level);
        }
        // Steps claimed up to the moment when the stage was passed, so the column never falls from
        // one later milestone to the next.
        const auto steps = std::ranges::count_if(career.guideSteps, [&](auto& step) { return step.time <= at.time; });
        // Stages 1 to 9 get a line each. After that a stage is shown if it is a multiple of 10 or
        // opens a system.
        if (at.stage < StagesShownOneByOne || !hero.empty() || !systems.empty())
            fmt::print("{:5}  {}  {:>5}  {:41}  {:5}  {}\n", at.stage, TimeText(at.time),
                       tables.levelExpData.GetLevel(at.experience), hero, steps, fmt::join(systems, ", "));
    }
}

void PrintWorths(const pace::Career& career, const Tables& tables)
{
    fmt::print("\nsystem           at its best\n");
    const auto worths = pace::WorthOfSystems(career, tables);
    // The place in the list is the value of the System, so the worths have to stay in the order of
    // that enumeration.
    for (size_t place = 0; place < worths.size(); ++place) {
        const auto system = static_cast<pace::System>(place);
        const pace::Worth& worth = worths[place];
        fmt::print("{:16} {}\n", NameOf(system),
                   pace::Strengthens(system)
                       ? fmt::format("{:.3g} times the damage, at stage {}", worth.factor, worth.stage)
                   : worth.share > 0 ? fmt::format("{:.0f} % of the {}", 100 * worth.share, worth.goods)
                                     : "no goods");
    }
}

void PrintCurrencies(const pace::Career& career)
{
    fmt::print("\ncurrency         earned    spent     most from\n");
    const pace::Ledger ledger = pace::LedgerOf(career.days);
    // Stops before the last two places of the amounts, which hold equipment and ororas and have no
    // line here.
    for (size_t goods = 0; goods < pace::Spendables.size(); ++goods) {
        // Compares the systems by what each earned of this one currency. On a tie the earliest
        // system in the enumeration is named.
        const auto most = std::ranges::max_element(ledger.earnedBy, {}, [&](auto& earned) { return earned[goods]; });
        fmt::print("{:16} {:.2e}  {:.2e}  {}\n", pace::Spendables[goods], ledger.Earned(goods), ledger.spent[goods],
                   NameOf(static_cast<pace::System>(most - ledger.earnedBy.begin())));
    }
}

// Takes the player as a copy, because the skill slots and the core pages are rewritten before
// printing and the career must keep its own.
void PrintPlayer(PlayerData player, const Tables& tables)
{
    // Slots are numbered from 1 in the order in which Strength lists the skills it chose, so the
    // printed player fights with the skills that the reckoning assumed.
    int slot = 0;
    for (const pace::SkillGain& skill : pace::Strength(player, tables).slotted)
        player.skillList.Find(skill.code)->slot1 = ++slot;
    // The choice of the page is kept on the device, so the cores in use go on the first.
    if (player.abilityPage == 1)
        for (GameData::AbilityStatus& core : player.abilityStatus.data)
            if (core.tabNo <= 1)
                core.tabNo = 1 - core.tabNo;

    using enum Upload;
    nlohmann::json file{{"user",
                         {{"nick", "Model"},
                          {"stage", player.account.stage},
                          {"maxstage", player.account.maxStage},
                          {"pet_open", player.account.petOpen}}},
                        {"startGame", "Y"}};
    // A list for which PackUpload returns nothing is left out of the output. The others are
    // unpacked from MessagePack, so that the whole player is one readable JSON object.
    for (const Upload list : {Weapon, Armor, Hat, Orora, Ring, Artifact, Status, Skill, PetSkill, Opening,
                              SystemOpening, Book, Connect, Inhibitor, Job, JobStack, Ability})
        if (const std::optional<std::string> packed = PackUpload(player, list))
            file["lists"][FormKey(list)] = nlohmann::json::from_msgpack(*packed);
    fmt::print("{}\n", file.dump());
}

// A plan that can fill itself from the arguments. What is not given keeps the default of the plan.
struct Options : pace::Plan {
    bool Read(int argc, char** argv)
    {
        std::string without;
        if (!ReadOptions(argc, argv, {{"--seed", &seed}, {"--days", &days}, {"--player", &lastStage}},
                         {{"--without", &without}}))
            return false;
        // A name that matches no system makes Read fail, so a misspelt --without ends with the
        // usage text and not with a run in which nothing was left out.
        leftOut = FromName<pace::System>(without);
        return leftOut || without.empty();
    }
};

} // namespace

// Returns 2 for bad arguments, and 1 if the tables do not load, the wanted player was not kept or
// a goal is missed. A script that needs to tell these last cases apart has to look at the output.
int main(int argc, char** argv)
{
    Options options;
    if (!options.Read(argc, argv)) {
        fmt::print(stderr, "{}", Usage);
        return 2;
    }

    Tables tables;
    if (!tables.LoadAll(TableFilesIn(PacksBesideProgram())))
        return 1;
    const pace::Career career = pace::PlayCareer(tables, options);

    // INT_MAX stands for no --player. The same number is the plan's last stage, so PlayCareer has
    // already been given it.
    if (options.lastStage != INT_MAX) {
        const auto player = career.players.find(options.lastStage);
        if (player == career.players.end()) {
            fmt::print(stderr, "no player is kept of stage {}\n", options.lastStage);
            return 1;
        }
        PrintPlayer(player->second, tables);
        return 0;
    }

    PrintStages(career, tables);
    PrintWorths(career, tables);
    PrintCurrencies(career);
    fmt::print("\n");
    // All findings are printed before the status is formed, so one missed goal does not hide the
    // others.
    const std::vector<pace::Finding> findings = pace::Judge(career, tables);
    for (const pace::Finding& finding : findings)
        fmt::print("{:6}  {}\n", finding.meetsTheGoal ? "met" : "MISSED", finding.text);
    // True becomes 1, the status of a missed goal. Without any findings the result is 0.
    return !std::ranges::all_of(findings, &pace::Finding::meetsTheGoal);
}
