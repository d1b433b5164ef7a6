/*
 * Measures loading all tables from the shipped packs and finding one weapon by code and level.
 * Each has a bare counterpart, which only parses numbers or only scans the rows, to show how much
 * of the time the plain work takes.
 */
#include "bench/heap.h"
#include "engine/app/platform.h"
#include "game/data/tables/tables.h"

#include <benchmark/benchmark.h>

#include <charconv>

using namespace game;

namespace {

void LoadAllTables(benchmark::State& state)
{
    const TableFiles files = TableFilesIn(PacksBesideProgram());
    // Taken before any table exists. The counter is set while the tables are still alive, so it
    // shows what one loaded set holds; each pass overwrites it.
    const double before = HeapMegabytes();
    for (auto _ : state) {
        Tables tables;
        // SkipWithError ends the loop only at its next turn, so the rest of this pass still runs.
        if (!tables.LoadAll(files))
            state.SkipWithError("a table is broken");
        state.counters["MB"] = HeapMegabytes() - before;
    }
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

/// Every cell is tried as a number, and nothing is kept.
void LoadAllTables_BareNumberParsing(benchmark::State& state)
{
    const TableFiles files = TableFilesIn(PacksBesideProgram());
    for (auto _ : state) {
        for (const std::string_view name : Tables::Names()) {
            const std::string_view text = files(fmt::format("{}.csv", name)).value();
            for (const char* at = text.begin(); at < text.end(); ++at) {
                double number = 0;
                // A cell that is no number leaves the pointer where it was, and the search below
                // then skips to its end. In "12,ab" the parser stops at the comma, and the loop's
                // step moves on to "ab".
                at = std::from_chars(at, text.end(), number).ptr;
                at = std::find_if(at, text.end(), [](char letter) { return letter == ',' || letter == '\n'; });
                benchmark::DoNotOptimize(number);
            }
        }
    }
}
BENCHMARK(LoadAllTables_BareNumberParsing)->Unit(benchmark::kMillisecond);

void FindWeapon(benchmark::State& state, auto find)
{
    Tables tables;
    tables.Load("WeaponInfoData", TableFilesIn(PacksBesideProgram()));
    const std::string code = "w_item14";
    // Goes through the levels 0 to 249 and begins again, so that a scan is timed over near and far
    // rows alike.
    int level = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(find(tables.weaponInfoData, code, level++ % 250));
}
BENCHMARK_CAPTURE(FindWeapon, Indexed, [](auto& weapons, auto& code, int level) { return weapons.Find(code, level); });
BENCHMARK_CAPTURE(FindWeapon, BareScan, [](auto& weapons, auto& code, int level) {
    return weapons.FindIf([&](auto& row) { return row.level == level && row.code == code; });
});

} // namespace
