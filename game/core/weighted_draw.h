#pragma once

#include "game/game.h"

#include <algorithm>
#include <functional>

// A weighted draw rolls a number, walks its rows while it adds up their weights, and stops where the sum meets the
// roll. The range of the roll and what to do after a miss differ from draw to draw, so they are the caller's. `rows`
// holds rows or pointers to them; `weightOf` is a member or a function of a row.

namespace game {

/// When the running sum meets the roll. Only `Exceeds` never stops at a row that weighs nothing.
enum class RunningSum { Exceeds, Reaches };

struct InTableOrder {
    bool operator()(const auto&, const auto&) const { return false; }
};

/// An order for `PickWeighted`: `HighestFirst(&Row::grade)`. Equal rows keep their table order.
auto HighestFirst(auto column)
{
    return [column](const auto& one, const auto& other) { return one.*column > other.*column; };
}

template <class Row>
const auto& RowOf(const Row& entry)
{
    if constexpr (std::is_pointer_v<Row>)
        return *entry;
    else
        return entry;
}

/// Added up in the type given, as a float and a double round differently.
template <class Sum>
Sum TotalWeight(const auto& rows, auto weightOf)
{
    Sum total = 0;
    for (const auto& entry : rows)
        total += std::invoke(weightOf, RowOf(entry));
    return total;
}

/// The row at which the walk stops, or none if the roll lies beyond them all. The sum is as precise as the more precise
/// of weight and roll.
template <class Order = InTableOrder>
auto* PickWeighted(const auto& rows, auto weightOf, auto roll, RunningSum comparison, Order comesBefore = {})
{
    using Row = std::remove_reference_t<decltype(RowOf(*std::begin(rows)))>;
    using Weight = std::invoke_result_t<decltype(weightOf), Row&>;

    std::vector<Row*> walk;
    for (const auto& entry : rows)
        walk.push_back(&RowOf(entry));
    std::ranges::stable_sort(walk, [&](Row* one, Row* other) { return comesBefore(*one, *other); });

    std::common_type_t<Weight, decltype(roll), int64_t> sum = 0;
    for (Row* row : walk) {
        sum += std::invoke(weightOf, *row);
        if (comparison == RunningSum::Exceeds ? sum > roll : sum >= roll)
            return row;
    }
    return static_cast<Row*>(nullptr);
}

} // namespace game
