#include "bench/session.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

/// From the call to the first picture, in a game that has never shown the page.
void SidePageOpens(benchmark::State& state, SidePage page)
{
    Session session;
    for (auto _ : state) {
        Hud<SideMenu>().OpenSideView(page);
        session.Picture();
    }
}
BENCHMARK_CAPTURE(SidePageOpens, stages, SidePage::Stage)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SidePageOpens, settings, SidePage::Setting)->Iterations(1)->Unit(benchmark::kMillisecond);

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
