#include "engine/desktop/desktop.h"

#include "engine/base/log.h"
#include "engine/desktop/pacer.h"
#include "engine/desktop/window.h"
#include "engine/store/crash_note.h"

#include <malloc.h>

#include <ctime>
#include <thread>

namespace engine {
namespace {

using Steady = std::chrono::steady_clock;
using TickSpan = std::chrono::duration<Ticks, std::ratio<1, TicksPerSecond>>;

/// Often enough for replies and heartbeats, and seldom enough to cost nothing.
constexpr std::chrono::milliseconds PausedStep{200};
/// After so many pictures without a change, as on a sleep screen, the loop rests until an event comes or a few frames
/// are due together: waking up costs more than they do.
constexpr int StillPicturesBeforeRest = 3;
constexpr std::chrono::milliseconds Rest{50};
/// The loop stands still for so long only when the computer sleeps or the program is stopped.
constexpr std::chrono::seconds ShortestSleep{10};
/// Blocks of this size and more, which are mostly pictures, go back to the system as soon as they are freed.
constexpr int LargeBlockBytes = 256 << 10;
/// Smaller ones leave holes in the heap, which are given back every so many pictures.
constexpr int PicturesBetweenTrims = 120;

/// Unlike the steady clock, this one runs on while the computer sleeps.
std::chrono::seconds TimeSinceBoot()
{
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec);
}

void Play(World& world, Window& window)
{
    const Steady::time_point start = Steady::now();
    const auto now = [&] { return std::chrono::duration_cast<TickSpan>(Steady::now() - start).count(); };
    // Without the processor's work, so that a machine that is slow at drawing isn't taken for a desktop that waits.
    const auto idle = [&] { return now() - std::clock() * TicksPerSecond / CLOCKS_PER_SEC; };

    Pacer pacer;
    const auto stepWhatIsDue = [&](bool hasInput) {
        for (const Ticks realTime : pacer.TakeDue(now(), world.IsPaused(), hasInput))
            if (!world.HowItEnded())
                world.Step(realTime);
    };

    int64_t pictures = 0;
    int64_t lastChangedPicture = 0;
    for (auto lastTurn = TimeSinceBoot(); !world.HowItEnded();) {
        if (world.IsPaused()) {
            window.WaitForEvent(PausedStep);
        } else {
            if (pictures - lastChangedPicture >= StillPicturesBeforeRest)
                window.WaitForEvent(Rest);
            std::this_thread::sleep_until(start + std::chrono::ceil<Steady::duration>(TickSpan(pacer.NextDue())));
        }

        // A sleep comes without warning, so the game is told of a pause afterwards; the window then ends it.
        if (const auto before = std::exchange(lastTurn, TimeSinceBoot()); lastTurn - before >= ShortestSleep) {
            LogInfo("awake again after {} s", (lastTurn - before).count());
            world.SetPaused(true);
            stepWhatIsDue(false);
        }
        stepWhatIsDue(window.TellEvents(world));
        if (!world.IsPaused() && !world.HowItEnded()) {
            const Ticks idleBefore = idle();
            LogFailureOf([&] { lastChangedPicture = window.Show(world) ? pictures : lastChangedPicture; },
                         [] { return "drawing"; });
            pacer.NoteWait(idle() - idleBefore);
            if (++pictures == 1)
                LogInfo("the first picture is shown");
            if (pictures % PicturesBetweenTrims == 0)
                malloc_trim(0);
        }
    }
    LogInfo("{} pictures in {:.1f} s", pictures, ToSeconds(now()));
}

} // namespace

int RunInWindow(const std::string& title, Platform platform, const std::function<void(World&)>& boot)
{
    mallopt(M_MMAP_THRESHOLD, LargeBlockBytes);
    // Sprites are cut on other threads, and each thread's own heap would keep the holes that they leave.
    mallopt(M_ARENA_MAX, 1);
    try {
        Window window(title, platform.dataFolder / "window.json");
        for (;; ++platform.seed) {
            World world(platform);
            window.TellShape(world);
            window.SetIcon("AtlasLogo", "icon");
            boot(world);
            Play(world, window);
            if (world.HowItEnded() == Ending::Quit)
                return EXIT_SUCCESS;
        }
    } catch (const std::exception& error) {
        return GiveUp(title, error.what());
    }
}

int GiveUp(const std::string& title, const std::string& reason)
{
    LogError("{}", reason);
    NoteCrash(reason);
    ShowLastWords(title, reason);
    return EXIT_FAILURE;
}

} // namespace engine
