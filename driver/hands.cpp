/*
 * Turns the words of a command into pointer, key and text events, which the driver sends one frame
 * at a time. Targets are looked up by `Named` and touched at their `PressPoint`. Words are taken
 * in the order they are read here, so moving a read changes the form of the command.
 */
#include "driver/commands.h"

#include "engine/app/character_key.h"
#include "engine/scene/scene.h"
#include "engine/widget/joystick.h"

namespace driver {
namespace {

/// The stick is held by a finger of its own, so that the other can go on tapping.
constexpr int Thumb = 1;

// Other keys of a single character need no entry, as `PressKey` makes them from the character.
// Space needs one, since a blank cannot be a word.
constexpr std::pair<std::string_view, Key> Keys[] = {
    {"back", Key::Back}, {"enter", Key::Enter},        {"tab", Key::Tab},     {"backspace", Key::Backspace},
    {"f2", Key::F2},     {"left", Key::Left},          {"right", Key::Right}, {"up", Key::Up},
    {"down", Key::Down}, {"space", CharacterKey(' ')},
};

using Finger = PointerEvent::Kind;

} // namespace

Object& Named(Driver& driver, Words& words)
{
    // Makes the right world current before the search, which is not told of any driver.
    driver.Game();
    return FindOnScreen(words.Next());
}

void Tap(Driver& driver, Words& words)
{
    driver.Press(PressPoint(Named(driver, words)), 0);
}

void Hold(Driver& driver, Words& words)
{
    const Vec2 point = PressPoint(Named(driver, words));
    driver.Press(point, words.Number());
}

void Drag(Driver& driver, Words& words)
{
    const Vec2 from = PressPoint(Named(driver, words));
    // Braces are evaluated from left to right, so the first number is x. The numbers are a
    // distance: from (100, 200), "50 -30" ends at (150, 170).
    driver.Drag(from, from + Vec2{static_cast<float>(words.Number()), static_cast<float>(words.Number())});
}

void Stick(Driver& driver, Words& words)
{
    const Vec2 direction{static_cast<float>(words.Number()), static_cast<float>(words.Number())};
    const Ref<Joystick> stick = driver.Game().Get<Scene>().Root().Find<Joystick>(Search::ActiveOnly);
    if (!stick)
        throw CommandError("there is no stick on the screen");
    // "0 0" lifts the thumb. With any other direction it stays down after the command, and the
    // next one only moves it.
    if (direction == Vec2{})
        return driver.Send(PointerEvent{Finger::Up, stick->PointFor({}), Thumb});
    if (!stick->IsPressed())
        driver.Send(PointerEvent{Finger::Down, stick->PointFor({}), Thumb});
    // The frame that `Send` ran may have removed the stick, or something else may have taken the
    // touch.
    if (!stick || !stick->IsPressed())
        throw CommandError("the stick is covered");
    driver.Send(PointerEvent{Finger::Move, stick->PointFor(direction), Thumb});
}

void Type(Driver& driver, Words& words)
{
    Tap(driver, words);
    if (!driver.Game().Get<Input>().typingArea)
        throw CommandError("nothing can be typed there");
    // Control+A and Backspace clear what the field held, so that the new text replaces it.
    driver.Send(KeyEvent{.key = Key::A, .control = true});
    driver.Send(KeyEvent{.key = Key::A, .down = false});
    driver.Send(KeyEvent{Key::Backspace});
    driver.Send(KeyEvent{.key = Key::Backspace, .down = false});
    driver.Send(TextEvent{words.Rest()});
}

void PressKey(Driver& driver, Words& words)
{
    const std::string name = words.Next();
    const auto found = std::ranges::find(Keys, name, &std::pair<std::string_view, Key>::first);
    if (found == std::end(Keys) && name.size() != 1)
        throw CommandError("there is no key \"{}\"", name);
    // `front` is all of the name here, as longer names that are not in the table were refused
    // above.
    const Key key = found != std::end(Keys) ? found->second : CharacterKey(name.front());
    driver.Send(KeyEvent{key});
    driver.RunSeconds(words.AreLeft() ? words.Number() : 0);
    // The key may have ended the game, and then there is nobody to send the release to.
    if (!driver.HasQuit())
        driver.Send(KeyEvent{.key = key, .down = false});
}

} // namespace driver
