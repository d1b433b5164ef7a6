/*
 * Repeats an action while a button is held, and lets a short tap act once. Several buttons can
 * share one holder: `held` is the one that is down, and presses of others are ignored until its
 * release. `last` outlives the release, so that the click can still be matched to its press.
 */
#include "engine/widget/hold.h"

#include "engine/app/world.h"

namespace engine {

void HoldToRepeat::Attach(Button& button, HoldClock clock, std::function<void()> act)
{
    button.onPress.Listen(*this, [this, &button, clock, act] {
        if (held)
            return;
        held = last = button;
        repeating.Restart(Repeat(clock, act));
    });
    button.onRelease.Listen(*this, [this, &button] {
        if (held.Get() != &button)
            return;
        held = nullptr;
        repeating.Stop();
        TellSuccess();
    });
    // A tap can be over before the first act is due.
    button.onClick.Listen(*this, [this, &button, act] {
        if (last.Get() != &button || acts > 0)
            return;
        ++acts;
        act();
        TellSuccess();
    });
}

void HoldToRepeat::TellSuccess()
{
    if (std::exchange(hasSucceeded, false))
        onSuccess();
}

Routine HoldToRepeat::Repeat(HoldClock clock, std::function<void()> act)
{
    const Ticks pressedAt = Time().game;
    Ticks due = ToTicks(clock.first);
    acts = 0;
    while (true) {
        if (const Ticks heldFor = Time().game - pressedAt; heldFor >= due) {
            // Times count from the press. If the due time was 20, the period is 5 and a slow frame
            // comes at 40, the next is 41: missed acts are dropped, not made up in a burst.
            due = ++acts == 1 ? ToTicks(clock.second) : std::max(due + ToTicks(clock.period), heldFor + 1);
            act();
        }
        co_await NextFrame();
    }
}

} // namespace engine
