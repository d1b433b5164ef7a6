#pragma once

#include "engine/widget/button.h"

namespace engine {

/// When a held button acts, in seconds of game time since the press.
struct HoldClock {
    double first;
    double second;
    double period;
};

constexpr HoldClock HoldFromPress{0, 0.6, 0.05};
constexpr HoldClock HoldFromFirstTick{0.05, 0.65, 0.05};
constexpr HoldClock HoldEveryFrame{1.0 / 60, 53.0 / 60, 1.0 / 60};

/// Acts once, and then again and again for as long as a button is held, interactable or not; at most once a frame.
/// A tap always acts, however short it is.
/// A member of the screen that acts. It may serve several buttons, of which the one pressed first counts.
class HoldToRepeat final : private RoutineOwner {
public:
    void Attach(Button& button, HoldClock clock, std::function<void()> act);

    /// No more acts until the next press, as when the purse is empty.
    void Block() { repeating.Stop(); }
    /// Of the press that is going on, or else of the last; the running act counts.
    int ActCount() const { return acts; }
    /// For an act that has achieved something.
    void NoteSuccess() { hasSucceeded = true; }

    /// A press in which an act has achieved something has ended.
    Event<> onSuccess;

private:
    Routine Repeat(HoldClock clock, std::function<void()> act);
    void TellSuccess();

    RoutineGroup repeating{this};
    Ref<Button> held;
    Ref<Button> last; ///< The one that `acts` is about.
    int acts = 0;
    bool hasSucceeded = false;
};

} // namespace engine
