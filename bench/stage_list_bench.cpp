#include "bench/session.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

/// In a game that has never shown the page.
void SidePageOpens(benchmark::State& state, SidePage page)
{
    Session session;
    session.ReportOpening(state, [&] { Hud<SideMenu>().OpenSideView(page); });
}
BENCHMARK_CAPTURE(SidePageOpens, stages, SidePage::Stage)->Apply(WorstFrame);
BENCHMARK_CAPTURE(SidePageOpens, settings, SidePage::Setting)->Apply(WorstFrame);

/// One picture of the list, which has moved on by a row.
void StageListScrolls(benchmark::State& state)
{
    Session session;
    Hud<SideMenu>().OpenSideView(SidePage::Stage);
    session.RunSeconds(1);
    ListView& list = *Hud<SideMenu>().Owner().Find<ListView>(Search::ActiveOnly);
    for (int row = 0; auto _ : state) {
        list.ScrollToItem(++row % list.Count());
        session.Picture();
    }
}
BENCHMARK(StageListScrolls)->Unit(benchmark::kMillisecond);

} // namespace
