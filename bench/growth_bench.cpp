#include "bench/session.h"
#include "engine/widget/toggle.h"
#include "game/data/tables/table_manager.h"
#include "game/data/wire/purse.h"
#include "game/growth/upgrade_rules.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr int LastTab = 4;
constexpr int ConnectorTab = 2;

Object& OpenGrowthTab(int tab)
{
    Hud<SideMenu>().OpenSideView(SidePage::Stats);
    Object& page = *Hud<SideMenu>().Owner().FindNamed("SidePageStats");
    page.FindNamed("Tabs")->Get<ToggleGroup>()->Select(tab);
    return page;
}

/// In a game that has never shown the page.
void GrowthTabOpens(benchmark::State& state)
{
    Session session;
    session.ReportOpening(state, [&] { OpenGrowthTab(static_cast<int>(state.range())); });
}
BENCHMARK(GrowthTabOpens)->ArgName("tab")->DenseRange(0, LastTab)->Apply(WorstFrame);

/// One picture of the page's longest list, moving over the running fight.
void ConnectorScrolls(benchmark::State& state)
{
    Session session;
    const Object& lines = *OpenGrowthTab(ConnectorTab).FindNamed("Lines");
    session.RunSeconds(1);
    session.Scroll(state, lines);
}
BENCHMARK(ConnectorScrolls)->Unit(benchmark::kMillisecond);

/// One step of a held button at x100: the purchase, and the prices of the next.
void GoldStatStep(benchmark::State& state)
{
    constexpr int Step = 100;
    Session session;
    const Tables& tables = *TableManager::Instance();
    for (auto _ : state) {
        GameData::Goods goods{.gold = 1e30};
        GameData::Status attack{"atk", static_cast<int>(state.range())};
        benchmark::DoNotOptimize(RaiseGoldStat(goods, tables, attack, Step));
        benchmark::DoNotOptimize(OfferGoldStat(tables, attack, Step));
    }
}
BENCHMARK(GoldStatStep)->ArgName("level")->Arg(1)->Arg(60000)->Unit(benchmark::kMicrosecond);

} // namespace
