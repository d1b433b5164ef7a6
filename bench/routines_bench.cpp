/*
 * Sets the engine's routines and messages against the plainest code that does the same work. Ten
 * thousand waiting routines are compared with a walk over a vector of timers, and a message
 * published to a hundred listeners with as many virtual calls. Everything is set up before the
 * timed loops, so one iteration is one frame or one message.
 */
#include "engine/app/world.h"
#include "engine/routine/routine.h"
#include "engine/scene/messages.h"
#include "engine/scene/object.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int Waiters = 10'000;
constexpr int Listeners = 100;

/// Between one and three seconds, as the game's waits are.
double PeriodOf(int waiter)
{
    // Waiter 0 gets 1 second, waiter 5000 gets 2, and the last just under 3.
    return 1 + 2.0 * waiter / Waiters;
}

// Never ends by itself. It keeps only the pointer, so the counter must live as long as the routine
// can be resumed.
Routine Count(double period, int* count)
{
    while (true) {
        co_await Seconds(period);
        ++*count;
    }
}

void WaitingRoutines(benchmark::State& state)
{
    World world({});
    int count = 0;
    for (int waiter = 0; waiter < Waiters; ++waiter)
        StartRoutine(Count(PeriodOf(waiter), &count));
    for (auto _ : state)
        world.Step();
}
BENCHMARK(WaitingRoutines);

void WaitingRoutines_BareTimers(benchmark::State& state)
{
    struct Timer {
        Ticks due;
        Ticks period;
    };
    std::vector<Timer> timers;
    for (int waiter = 0; waiter < Waiters; ++waiter)
        timers.push_back({ToTicks(PeriodOf(waiter)), ToTicks(PeriodOf(waiter))});
    int count = 0;
    Ticks now = 0;
    for (auto _ : state) {
        now += FrameTicks;
        for (Timer& timer : timers) {
            if (timer.due <= now) {
                // Counts on from the time due, not from now, so lateness does not add up: due at
                // 100 with a period of 60, a timer seen at 105 is next due at 160.
                timer.due += timer.period;
                benchmark::DoNotOptimize(++count);
            }
        }
    }
}
BENCHMARK(WaitingRoutines_BareTimers);

struct Ping {
    int amount;
};

struct Listener : Component {
    virtual void Hear(const Ping& ping) { sum += ping.amount; }
    int64_t sum = 0;
};

} // namespace

CHANNEL(Ping);

namespace {

void MessageToListeners(benchmark::State& state)
{
    World world({});
    for (int i = 0; i < Listeners; ++i) {
        Listener& listener = Object::Create("Listener").Add<Listener>();
        Subscribe<Ping>(listener, [&listener](const Ping& ping) { listener.sum += ping.amount; });
    }
    for (auto _ : state)
        Publish(Ping{1});
}
BENCHMARK(MessageToListeners);

void MessageToListeners_BareVirtualCalls(benchmark::State& state)
{
    std::vector<std::unique_ptr<Listener>> listeners(Listeners);
    std::ranges::generate(listeners, std::make_unique<Listener>);
    for (auto _ : state) {
        for (const auto& owned : listeners) {
            Listener* listener = owned.get();
            // Hides the object's type from the optimizer, which could otherwise replace the
            // virtual call with a direct one.
            benchmark::DoNotOptimize(listener);
            listener->Hear(Ping{1});
        }
    }
}
BENCHMARK(MessageToListeners_BareVirtualCalls);

} // namespace
