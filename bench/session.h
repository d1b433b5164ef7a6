#pragma once

#include "driver/driver.h"
#include "engine/draw/pictures.h"
#include "engine/draw/raster.h"
#include "engine/draw/screen.h"
#include "engine/widget/list_view.h"
#include "game/startup/boot.h"

#include <benchmark/benchmark.h>

#include <thread>

/// Unless another is named, the veteran on his stage, hunting by himself with six skills and the pet. Run from the
/// project's root, where his file is found.
struct Session : driver::Driver {
    static constexpr int FramesPerSecond = 60;

    explicit Session(const std::string& player = "tests/players/veteran.json") : Driver(game::Boot)
    {
        engine::SetLowestLogLevel(engine::LogLevel::Warning);
        Do("player " + player);
        Game().Get<engine::Pictures>().decodesInBackground = true;
        for (const char* command : {"go BattleScene", "run 3", "key q"})
            Do(command);
        Picture();
    }

    /// A frame, of which what has changed is drawn in software, as in a window.
    void Picture()
    {
        RunFrames(1);
        engine::Frame frame = Game().Get<engine::Screen>().Compose();
        Rasterize(frame, frame.ChangeSince(shown), {pixels.pixels.data(), pixels.width});
        shown = std::move(frame);
    }

    /// Does the deed in the first of so many seconds' frames, and reports the longest of them, and how many lacked a
    /// picture. They come at their real
    /// pace, so that decoding on the side has the time that it has in play.
    void ReportWorstFrame(benchmark::State& state, int seconds, const std::function<void()>& deed)
    {
        using Steady = std::chrono::steady_clock;
        Steady::duration longest{};
        double mostWork = 0;
        const engine::Pictures& pictures = Game().Get<engine::Pictures>();
        const int64_t incompleteBefore = pictures.incompleteFrames;
        for (int frame = 0; frame < seconds * FramesPerSecond; ++frame) {
            const Steady::time_point start = Steady::now();
            const double workBefore = ProcessorMilliseconds();
            if (frame == 0)
                deed();
            Picture();
            longest = std::max(longest, Steady::now() - start);
            mostWork = std::max(mostWork, ProcessorMilliseconds() - workBefore);
            std::this_thread::sleep_until(start + std::chrono::microseconds(1'000'000 / FramesPerSecond));
        }
        state.SetIterationTime(std::chrono::duration<double>(longest).count());
        // On a busy machine, this one tells more.
        state.counters["processor_ms"] = mostWork;
        state.counters["incomplete"] = static_cast<double>(pictures.incompleteFrames - incompleteBefore);
    }

    /// The longest frame of the second in which a screen opens, over a fight that has been on show for a while.
    void ReportOpening(benchmark::State& state, const std::function<void()>& open)
    {
        for (int frame = 0; frame < FramesBeforeOpening; ++frame)
            Picture();
        for (auto _ : state)
            ReportWorstFrame(state, 1, open);
    }

    static double ProcessorMilliseconds()
    {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
    }

    /// Measures the pictures of a screen's list as it moves over the running fight.
    void Scroll(benchmark::State& state, const engine::Object& screen)
    {
        engine::ListView& list = *screen.Find<engine::ListView>(engine::Search::ActiveOnly);
        for (auto _ : state) {
            list.ScrollTo({0, std::fmod(list.Offset().y + ScrollSpeed, list.MostOffset().y)});
            Picture();
        }
    }

    static constexpr int FramesBeforeOpening = 3 * FramesPerSecond;
    static constexpr float ScrollSpeed = 30; ///< A frame.

    engine::Bitmap pixels{1920, 1080};
    engine::Frame shown;
};

/// For a benchmark that calls `ReportWorstFrame` or `ReportOpening`.
inline void WorstFrame(benchmark::internal::Benchmark* benchmark)
{
    benchmark->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
}
