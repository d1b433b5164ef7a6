/*
 * Empties SDL's event queue and turns what it held into the engine's pointer, wheel, key and text
 * events. `Poll` mends the order around an input method's text; `Translate` then takes the events
 * singly, maps window positions to the canvas and looks up keys. Two things last between calls:
 * whether a composition is open, and which finger holds which pointer number. Finger events
 * therefore have to be translated in order, each of them once.
 */
#include "engine/desktop/window_input.h"

#include "engine/app/character_key.h"
#include "engine/app/utf8.h"
#include "engine/draw/screen.h"

#include <SDL.h>

namespace engine {
namespace {

constexpr std::pair<SDL_Keycode, Key> Keys[]{
    {SDLK_ESCAPE, Key::Back},
    {SDLK_AC_BACK, Key::Back},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_TAB, Key::Tab},
    {SDLK_F2, Key::F2},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_a, Key::A},
    {SDLK_c, Key::C},
    {SDLK_d, Key::D},
    {SDLK_s, Key::S},
    {SDLK_v, Key::V},
    {SDLK_w, Key::W},
    {SDLK_x, Key::X},
    {SDLK_LSHIFT, Key::Shift},
    {SDLK_RSHIFT, Key::Shift},
    {SDL_SCANCODE_TO_KEYCODE(SDL_SCANCODE_LANG1), Key::Hangul},
};

std::optional<Key> KeyOf(SDL_Keycode pressed)
{
    // The table goes first, so a letter listed there gives its named key although it would pass
    // the character test too. Keys that SDL numbers by scancode lie far above '~' and yield
    // nothing unless listed.
    const auto found = std::ranges::find(Keys, pressed, &std::pair<SDL_Keycode, Key>::first);
    if (found != std::end(Keys))
        return found->second;
    const bool isCharacter = pressed >= ' ' && pressed <= '~';
    return isCharacter ? std::optional(CharacterKey(static_cast<char>(pressed))) : std::nullopt;
}

/// By an input method. What a key types by itself is plain ASCII on a Korean keyboard.
bool IsComposed(const SDL_Event& event)
{
    return event.type == SDL_TEXTEDITING || (event.type == SDL_TEXTINPUT && (event.text.text[0] & 0x80));
}

} // namespace

std::vector<SDL_Event> WindowInput::Poll()
{
    std::vector<SDL_Event> events;
    std::optional<size_t> heldKey;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        // Say a space ends a syllable: the key arrives first and is held at index 0. The
        // syllable's text goes in at 0 and moves the key to 1, the empty edit goes in at 1 and
        // moves it to 2. That edit closes the composition and releases the key, so the space's own
        // text lands behind it.
        if (isComposing && !heldKey && event.type == SDL_KEYDOWN)
            heldKey = events.size();
        const bool overtakes = heldKey && IsComposed(event);
        events.insert(overtakes ? events.begin() + (*heldKey)++ : events.end(), event);
        if (event.type == SDL_TEXTEDITING)
            isComposing = event.edit.text[0] != '\0';
        if (!isComposing)
            heldKey.reset();
    }
    return events;
}

std::optional<InputEvent> WindowInput::Translate(const SDL_Event& event, const Screen& screen)
{
    using enum PointerEvent::Kind;
    const auto onCanvas = [&](float x, float y) { return screen.CanvasToWindow().Inverse() * Vec2{x, y}; };
    const auto touch = [&](PointerEvent::Kind kind) {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        // SDL gives finger positions as shares of the window, from 0 to 1, but mouse positions in
        // window units.
        return PointerEvent{kind, onCanvas(finger.x * screen.windowWidth, finger.y * screen.windowHeight),
                            PointerOf(finger.fingerId, kind == Up)};
    };

    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT)
            return std::nullopt;
        return PointerEvent{event.type == SDL_MOUSEBUTTONDOWN ? Down : Up, onCanvas(event.button.x, event.button.y)};
    case SDL_MOUSEMOTION: {
        const SDL_MouseMotionEvent& mouse = event.motion;
        const Vec2 position = onCanvas(mouse.x, mouse.y);
        // Both ends are mapped before subtracting, so the canvas's offset cancels out and the
        // movement keeps its scale and direction.
        return PointerEvent{Move, position, 0, position - onCanvas(mouse.x - mouse.xrel, mouse.y - mouse.yrel)};
    }
    case SDL_MOUSEWHEEL: return WheelEvent{onCanvas(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY};
    case SDL_FINGERDOWN: return touch(Down);
    case SDL_FINGERMOTION: return touch(Move);
    case SDL_FINGERUP: return touch(Up);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        if (const SDL_Keysym& pressed = event.key.keysym; const auto key = KeyOf(pressed.sym))
            return KeyEvent{*key, event.type == SDL_KEYDOWN, bool(pressed.mod & KMOD_CTRL),
                            bool(pressed.mod & KMOD_SHIFT)};
        return std::nullopt;
    case SDL_TEXTINPUT: return TextEvent{utf8::Repair(event.text.text)};
    case SDL_TEXTEDITING: return TextEvent{utf8::Repair(event.edit.text), true};
    default: return std::nullopt;
    }
}

int WindowInput::PointerOf(int64_t finger, bool lifted)
{
    auto place = std::ranges::find(fingers, std::optional(finger));
    // A finger not yet known takes the first empty place, or a new one at the end. If fingers 7
    // and 9 hold 1 and 2 and 7 lifts, the next finger gets 1 while 9 stays 2. The lifting event
    // itself still carries the old number.
    if (place == fingers.end())
        place = std::ranges::find(fingers, std::optional<int64_t>());
    if (place == fingers.end())
        place = fingers.emplace(place);
    *place = lifted ? std::nullopt : std::optional(finger);
    return static_cast<int>(place - fingers.begin()) + 1;
}

} // namespace engine
