/*
 * Measures what frames cost in the engine's widgets: opening a window, changing a label and
 * scrolling a long list. Each benchmark sets up a Stage, a world without a game in it, and puts
 * its own template there. Frame then steps that world and composes the picture. The arguments 0
 * and 1 turn the change off and on, so that the difference between the two is the price of the
 * change.
 */
#include "engine/app/temporary_folder.h"
#include "engine/asset/assets.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "engine/widget/list_view.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int ListRows = 1000;
constexpr float ScrollSpeed = 50; ///< A frame: a hard fling.

/// Four widgets.
constexpr auto Cell = R"({"style": "card", "Rect": {"height": 120}, "Button": {}, "children": [
    {"name": "Icon", "Rect": ["center", 64, 64], "Image": {"sprite": "AtlasUI/ui_star"}},
    {"name": "Level", "style": ["number", "outlined"], "Rect": ["top", null, 36], "Label": {"text": "+154"}},
    {"name": "Count", "style": "thinGauge", "Rect": {"anchor": "bottom"}}]})";

// Fifty cells of four widgets each make the two hundred. The cell is found by the name under which
// Stage adds it, so a Stage has to exist before this is instantiated.
constexpr auto Window = R"({"style": "popup", "Clips": null, "children": [
    {"name": "Frame", "Rect": {"width": 1500, "height": 900}, "children": [
        {"name": "Body", "Grid": {"cell": [120, 120], "spacing": 12}, "children": [
            {"name": "Cell", "use": "BenchCell", "repeat": 50}]}]}]})";

struct Stage {
    Stage()
    {
        world.Get<Assets>().MountAllShipped();
        world.Get<Assets>().AddFile("BenchCell.json", Cell);
    }

    /// All of a frame but copying pixels.
    void Frame()
    {
        world.Step();
        benchmark::DoNotOptimize(world.Get<Screen>().Compose());
    }

    // Must stay above the world, which takes its path when it is made. Members are destroyed in
    // reverse order, so the folder also outlives the world that uses it.
    TemporaryFolder folder;
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
};

/// Made from its template, laid out, composed and destroyed again.
void OpenWindowOf200Widgets(benchmark::State& state)
{
    Stage stage;
    const Template window("Window", Window);
    for (auto _ : state) {
        Object& copy = window.Instantiate();
        stage.Frame();
        copy.Destroy();
    }
}
BENCHMARK(OpenWindowOf200Widgets)->Unit(benchmark::kMillisecond);

void LabelInAFrame(benchmark::State& state)
{
    Stage stage;
    // The template names no Label itself; the style "amount" has to bring it, or there is nothing
    // to point to here.
    Label& label = *Template("Hud", R"({"Canvas": {}, "style": "amount"})").Instantiate().Get<Label>();
    int64_t gold = 1'000'000;
    for (auto _ : state) {
        // With 0 the text stays that of 1000000 in each frame, and with 1 it is a new one each
        // time. SetText is called either way.
        label.SetText(Tr("{0:n0}", gold += state.range()));
        stage.Frame();
    }
}
BENCHMARK(LabelInAFrame)->ArgName("changing")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

/// Sixty frames.
void ListScrolledForASecond(benchmark::State& state)
{
    Stage stage;
    const Template page("Page", R"({"Canvas": {}, "Rect": {"width": 600}, "ListView": {"row": "BenchCell"}})");
    ListView& list = *page.Instantiate().Get<ListView>();
    list.Show(ListRows, [](Object& row, int index) { row.Find<Label>()->SetText(Tr("+{0}", index)); });
    for (auto _ : state) {
        for (int frame = 0; frame < 60; ++frame) {
            // Moves by 50 a frame, 3000 in a pass, and fmod takes it back to the top once it would
            // pass the end. The list must be taller than its view, because fmod by zero is not a
            // number.
            list.ScrollTo({0, std::fmod(list.Offset().y + ScrollSpeed * state.range(), list.MostOffset().y)});
            stage.Frame();
        }
    }
}
BENCHMARK(ListScrolledForASecond)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
