/*
 * Applies a rule's rounding and then writes to whichever member of the stats the rule points at.
 */
#include "game/data/stats/stat_rules.h"

#include "engine/base/numbers.h"

namespace game::StatRules {

void Rule::Add(CombatStats& stats, double amount) const
{
    const auto add = [&]<class Number>(Number CombatStats::* member) {
        // Whole-number stats stop at the limits of their type instead of wrapping around.
        if constexpr (std::integral<Number>)
            stats.*member = SaturatingAdd(stats.*member, Saturate<Number>(round(amount)));
        else
            stats.*member += static_cast<Number>(round(amount));
    };
    std::visit(add, stat);
}

void Rule::Set(CombatStats& stats, double amount) const
{
    // Going through `Add` from zero gives both the same rounding and limits.
    std::visit([&](auto member) { stats.*member = 0; }, stat);
    Add(stats, amount);
}

const Rule* Find(std::span<const Rule> rules, std::string_view type)
{
    const auto found = std::ranges::find(rules, type, &Rule::type);
    return found == rules.end() ? nullptr : &*found;
}

} // namespace game::StatRules
