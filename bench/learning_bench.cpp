/*
 * Measures how the book, openings, skill and pet screens open, and how two of the popups scroll
 * over the running fight. Each case starts a Session of its own, which then runs the measuring
 * loop.
 */
#include "bench/session.h"
#include "engine/widget/button.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

/// In a game that has never shown the screen.
void LearningScreenOpens(benchmark::State& state, void (*open)())
{
    Session session;
    session.ReportOpening(state, open);
}

// The call is wrapped in a lambda without captures, which converts to a plain function pointer. So
// it runs only when the Session exists and measures it.
#define OPENS(name, call) BENCHMARK_CAPTURE(LearningScreenOpens, name, [] { call; })->Apply(WorstFrame)
OPENS(book, ShowPopup(UIType::PopupBook));
OPENS(openings, ShowPopup(UIType::PopupOpening));
OPENS(skills, Hud<SideMenu>().OpenSideView(SidePage::Skill));
OPENS(pet, Hud<SideMenu>().OpenSideView(SidePage::Pet));

/// One picture of a list that moves over the running fight.
void LearningListScrolls(benchmark::State& state, UIType popup)
{
    Session session;
    ShowPopup(popup);
    // Keeps the opening of the popup out of the scrolling times.
    session.RunSeconds(1);
    session.Scroll(state, UIManager::Instance()->FindComponent(popup)->Owner());
}
BENCHMARK_CAPTURE(LearningListScrolls, book, UIType::PopupBook)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LearningListScrolls, openings, UIType::PopupOpening)->Unit(benchmark::kMillisecond);

} // namespace
