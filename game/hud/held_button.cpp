/*
 * Merges finger and key into one held state. Both go through Hold, which raises an event only when
 * the merged state flips.
 */
#include "game/hud/held_button.h"

#include "engine/app/character_key.h"
#include "engine/scene/template.h"

namespace game {

COMPONENT(HeldButton);

bool IsInReach(const Pressable& widget)
{
    // Anything lying over the centre is hit instead, and the comparison fails.
    return Service<Pointers>().HitTest(widget.Area().OnScreen().Center()) == &widget;
}

void HeldButton::OnCreated()
{
    button = &Owner().GetOrAdd<Button>();
    button->alwaysAnswers = true;
    button->onPress.Listen(*this, [this] { Hold(true, isKeyDown); });
    button->onLeave.Listen(*this, [this] { Hold(false, isKeyDown); });
}

void HeldButton::SetKey(char character)
{
    key = CharacterKey(character);
    keyName->SetText(Raw(character == ' ' ? "Space" : std::string(1, std::toupper(character))));
}

void HeldButton::Tick()
{
    const Input& input = Service<Input>();
    if (key && input.WentDown(*key) && !input.typingArea && IsInReach(*button)) {
        Hold(isFingerDown, true);
        onKeyPress();
    }
    // Reach and typing are not asked about here, so a key let go under a window still releases the
    // button.
    if (isKeyDown && !input.IsHeld(*key))
        Hold(isFingerDown, false);
}

void HeldButton::Hold(bool byFinger, bool byKey)
{
    const bool wasHeld = IsHeld();
    isFingerDown = byFinger;
    isKeyDown = byKey;
    // With the finger down, pressing the key as well raises no second onPress, and onRelease waits
    // until both are up.
    if (IsHeld() == wasHeld)
        return;
    if (lineEffect)
        lineEffect.SetActive(IsHeld());
    IsHeld() ? onPress() : onRelease();
}

} // namespace game
