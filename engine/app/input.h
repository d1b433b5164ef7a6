#pragma once

#include "engine/app/event.h"
#include "engine/app/geometry.h"

#include <set>

namespace engine {

/// A finger, or the mouse. Positions are in canvas units from the middle of the screen.
struct PointerEvent {
    enum class Kind { Down, Move, Up };

    Kind kind;
    Vec2 position;
    int pointer = 0;
    std::optional<Vec2> moved; ///< The mouse's own way, which goes on when it is locked and its position cannot.
};

struct WheelEvent {
    Vec2 position;
    float notches; ///< Positive away from the player.
};

enum class Key {
    Back,
    Enter,
    Tab,
    F2,
    Backspace,
    Delete,
    Home,
    End,
    Left,
    Right,
    Up,
    Down,
    A,
    C,
    D,
    S,
    V,
    W,
    X,
    Hangul,
    Shift
};

/// A key that is held repeats its event.
struct KeyEvent {
    Key key;
    bool down = true;
    bool control = false;
    bool shift = false;
};

struct TextEvent {
    std::string text;
    bool composing = false; ///< An input method is still working on it; the next text replaces it.
};

using InputEvent = std::variant<PointerEvent, WheelEvent, KeyEvent, TextEvent>;

/// What the player does. The window or the driver pushes events; the next frame sees them.
class Input {
public:
    void Push(InputEvent event) { waiting.push_back(std::move(event)); }

    std::span<const InputEvent> Events() const { return events; }
    std::vector<Vec2> TouchesBegun() const;
    bool HasTouchEnded() const;
    bool WentDown(Key key) const { return wentDown.contains(key); }
    bool IsHeld(Key key) const { return held.contains(key); }

    /// Arrow keys and WASD, each axis -1, 0 or 1; nothing while text is being typed.
    Vec2 Axes() const;

    /// True for the first who asks in the frame in which the back key went down.
    bool TakeBackKey() { return WentDown(Key::Back) && !std::exchange(backKeyTaken, true); }

    void BeginFrame();
    /// On pause and on losing the focus: lets go of everything, as the releases will never be reported.
    void Interrupt();

    Event<> onInterrupted;
    /// Where on the canvas text is being typed, if anywhere. The window then opens the input method there.
    std::optional<Box> typingArea;

private:
    std::vector<InputEvent> waiting;
    std::vector<InputEvent> events;
    std::set<Key> held;
    std::set<Key> wentDown;
    bool backKeyTaken = false;
};

} // namespace engine
