/*
 * Turns queued events into the state that a frame reads. `BeginFrame` must run first in each
 * frame: it moves the queue into `events` and works out which keys are held and which have just
 * gone down. The queries answer from that until the next call, while newly pushed events wait.
 */
#include "engine/app/input.h"

namespace engine {

std::vector<Vec2> Input::TouchesBegun() const
{
    std::vector<Vec2> positions;
    for (const InputEvent& event : events)
        if (const auto* touch = std::get_if<PointerEvent>(&event); touch && touch->kind == PointerEvent::Kind::Down)
            positions.push_back(touch->position);
    return positions;
}

bool Input::HasTouchEnded() const
{
    return std::ranges::any_of(events, [](const InputEvent& event) {
        const auto* touch = std::get_if<PointerEvent>(&event);
        return touch && touch->kind == PointerEvent::Kind::Up;
    });
}

Vec2 Input::Axes() const
{
    if (typingArea)
        return {};
    // Two keys for one direction count once, and opposite directions cancel out to 0.
    const auto either = [this](Key arrow, Key letter) { return IsHeld(arrow) || IsHeld(letter) ? 1.0f : 0.0f; };
    return {either(Key::Right, Key::D) - either(Key::Left, Key::A),
            either(Key::Up, Key::W) - either(Key::Down, Key::S)};
}

void Input::BeginFrame()
{
    events = std::exchange(waiting, {});
    wentDown.clear();
    backKeyTaken = false;
    for (const InputEvent& event : events) {
        const auto* key = std::get_if<KeyEvent>(&event);
        // A repeated press finds its key already in `held`, so it does not count as going down
        // again. A key pressed and released within one frame still shows in `wentDown`.
        if (key && !key->down)
            held.erase(key->key);
        else if (key && held.insert(key->key).second)
            wentDown.insert(key->key);
    }
}

void Input::Interrupt()
{
    // Waiting events go too, or a press among them would hold its key from the next frame on.
    // Listeners are told last and find nothing held.
    waiting.clear();
    held.clear();
    onInterrupted();
}

} // namespace engine
