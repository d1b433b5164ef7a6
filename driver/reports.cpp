/*
 * Puts into words what the copy at hand holds at this moment, without running a frame beyond what
 * a start needs. Answers of several lines are joined without a line break at the end, so that a
 * script can compare them whole.
 */
#include "driver/commands.h"

#include "engine/routine/scheduler.h"
#include "engine/scene/scene.h"
#include "engine/skeleton/skeleton.h"
#include "game/avatar/network_player.h"
#include "game/battle/character.h"
#include "game/raid/raid_battle_manager.h"

#include <fmt/ranges.h>

namespace driver {

using RaidStep = game::OnlineRaidPlayerState;

namespace {

/// Whole, and short even for whoever never loses any.
std::string HitPoints(double amount)
{
    // Fifteen digits keep usual amounts free of an exponent: 1234567.6 becomes "1234568", while
    // 1e18 stays "1e+18".
    return fmt::format("{:.15g}", std::round(amount));
}

} // namespace

std::string Tree(Driver& driver, Words& words)
{
    driver.Game();
    return VisibleTree(words.AreLeft() ? &Named(driver, words) : nullptr);
}

std::string ListFlaws(Driver& driver, Words&)
{
    std::string lines;
    for (const auto& [path, complaint] : driver.Flaws())
        lines += fmt::format("{}{} is {}", lines.empty() ? "" : "\n", path, complaint);
    // A word for nothing found, so that a script has something to check.
    return lines.empty() ? "none" : lines;
}

std::string ListRoutines(Driver& driver, Words&)
{
    return fmt::to_string(fmt::join(driver.Game().Get<Scheduler>().Describe(), "\n"));
}

std::string ListFighters(Driver& driver, Words& words)
{
    // The beginning of a name is enough: "Avatar:" lists all network players. Without a word
    // everyone fits.
    const std::string wanted = words.AreLeft() ? words.Next() : "";
    std::vector<std::string> lines;
    for (const game::Character* one : driver.Game().Get<Scene>().Root().FindAll<game::Character>(Search::ActiveOnly)) {
        const Skeleton* figure = one->Owner().Find<Skeleton>();
        const auto* avatar = dynamic_cast<const game::NetworkPlayer*>(one);
        const std::string name = avatar ? "Avatar:" + avatar->NickName() : one->Owner().name;
        if (!name.starts_with(wanted))
            continue;
        // Gives a line such as "Name at 1.50 0.00 hp 80/100", then the action and the animation
        // that plays. What follows applies to some kinds of character only, and is appended to
        // this line.
        lines.push_back(fmt::format("{} at {:.2f} {:.2f} hp {}/{} {} {}", name, one->Position().x, one->Position().y,
                                    HitPoints(one->currentHp), HitPoints(one->maxHp), NameOf(one->actionState),
                                    figure ? figure->Playing() : ""));
        if (const auto* fighter = dynamic_cast<const game::Fighter*>(one))
            lines.back() += SkillsOf(*fighter);
        if (avatar)
            lines.back() +=
                fmt::format(" facing {} in {}", figure->flipped ? "right" : "left", fmt::join(figure->Skins(), " "));
        if (const auto* member = one->Owner().Get<game::RaidMember>(); member && member->State() != RaidStep::None)
            lines.back() += " at step " + game::InWords(member->State());
    }
    // The wave belongs to no single fighter, so it is told only when no name was asked for, and
    // only once a round has begun.
    if (const auto* raid = game::OnlineRaidBattleManager::Instance(); raid && raid->Round() > 0 && wanted.empty())
        lines.push_back(fmt::format("Wave {} has lost {}", raid->Round(), HitPoints(raid->TotalDamage())));
    // An empty list is a refusal, so a script can use "!" to make sure that somebody is gone.
    if (lines.empty())
        throw CommandError("there is no such fighter");
    return fmt::to_string(fmt::join(lines, "\n"));
}

} // namespace driver
