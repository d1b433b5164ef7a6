/*
 * Answers what a gold-bought stat is worth at a level and what raising it costs. Each query looks
 * the code up in one constant table of column pointers, then reads those columns from the rows of
 * the levels concerned. An unknown code yields 0 or false, and nothing is kept between calls.
 */
#include "game/data/upgrade_cost.h"

#include "engine/base/numbers.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

using TableData::Stats;

constexpr double FullRate = 50;

/// A stat's columns in the stats table. Its value is 0 on the levels that it doesn't have.
struct Columns {
    std::string_view code;
    // Value columns are float or integer, so the pointer is a variant and ValueAt converts either
    // to double.
    std::variant<float Stats::*, int64_t Stats::*> value;
    int64_t Stats::* cost;
    bool isRate = false;

    double ValueAt(const Tables& tables, int64_t level) const
    {
        const Stats* row = tables.statsData.GetStats(level);
        return row ? std::visit([&](auto column) { return static_cast<double>(row->*column); }, value) : 0;
    }

    // The exact comparison works because a float holds 50 without rounding; 49.99 is not yet full.
    bool IsFullAt(const Tables& tables, int64_t level) const { return isRate && ValueAt(tables, level) == FullRate; }
};

constexpr Columns GoldStats[] = {
    {"atk", &Stats::atk, &Stats::atkCost},
    {"criDmg", &Stats::criDmg, &Stats::criCost},
    {"soulDmg", &Stats::soulDmg, &Stats::soulDmgCost},
    {"blessDmg", &Stats::blessDmg, &Stats::blessDmgCost},
    {"criRate", &Stats::criRate, &Stats::criRateCost, true},
    {"soulRate", &Stats::soulRate, &Stats::soulRateCost, true},
    {"blessRate", &Stats::blessRate, &Stats::blessRateCost, true},
};

const Columns* ColumnsOf(std::string_view code)
{
    const Columns* columns = std::ranges::find(GoldStats, code, &Columns::code);
    return columns == std::end(GoldStats) ? nullptr : columns;
}

} // namespace

bool IsRateStat(std::string_view code)
{
    const Columns* columns = ColumnsOf(code);
    return columns && columns->isRate;
}

double GetStatValue(const Tables& tables, std::string_view code, int64_t level)
{
    const Columns* columns = ColumnsOf(code);
    return columns ? columns->ValueAt(tables, level) : 0;
}

double GetUpgradeCost(const Tables& tables, const GameData::Status& stat, int addLevel)
{
    const Columns* columns = ColumnsOf(stat.code);
    const int64_t target = int64_t{stat.level} + addLevel;
    // Fullness is tested at the current level, not at the target, so the step that lands on 50
    // still has a price.
    if (!columns || columns->ValueAt(tables, target) == 0 || columns->IsFullAt(tables, stat.level))
        return 0;
    int64_t cost = 0;
    // A row holds the price of leaving its level: from level 3 with addLevel 2, rows 3 and 4 are
    // summed and row 5 is not.
    for (int64_t level = stat.level; level < target; ++level)
        if (const Stats* row = tables.statsData.GetStats(level))
            cost = SaturatingAdd(cost, row->*columns->cost);
    return static_cast<double>(cost);
}

bool IsWorthUpgrading(const Tables& tables, const GameData::Status& stat)
{
    const Columns* columns = ColumnsOf(stat.code);
    const int64_t next = int64_t{stat.level} + 1;
    return stat.unlock && columns && columns->ValueAt(tables, next) != 0 && !columns->IsFullAt(tables, next);
}

} // namespace game
