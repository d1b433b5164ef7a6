#include "bench/session.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

using namespace game;

namespace {

/// The values whose names begin so; the title's login has no layout in play.
template <class Enum>
void AddValues(benchmark::internal::Benchmark* benchmark, std::string_view prefix)
{
    for (int value = 0; const std::string_view name : SplitNames(EnumNames(Enum{})))
        if (++value; name.starts_with(prefix) && name != NameOf(UIType::PopupLogin))
            benchmark->Arg(value - 1);
    WorstFrame(benchmark);
}

/// A popup that is filled by its opener shows here as its layout has it; its subject's benchmarks fill it.
void FirstOpeningOfPopup(benchmark::State& state)
{
    const auto type = static_cast<UIType>(state.range());
    state.SetLabel(NameOf(type));
    Session session;
    session.ReportOpening(state, [&] { ShowPopup(type); });
}
BENCHMARK(FirstOpeningOfPopup)->Apply([](auto* all) { AddValues<UIType>(all, "Popup"); });

void FirstOpeningOfSidePage(benchmark::State& state)
{
    const auto page = static_cast<SidePage>(state.range());
    state.SetLabel(NameOf(page));
    Session session;
    session.ReportOpening(state, [&] { Hud<SideMenu>().OpenSideView(page); });
}
BENCHMARK(FirstOpeningOfSidePage)->Apply([](auto* all) { AddValues<SidePage>(all, ""); });

} // namespace
