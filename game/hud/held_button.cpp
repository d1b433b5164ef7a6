#include "game/hud/held_button.h"

#include "engine/app/character_key.h"
#include "engine/scene/template.h"

namespace game {

COMPONENT(HeldButton);

void HeldButton::OnCreated()
{
    button = &Owner().GetOrAdd<Button>();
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
    if (key && input.WentDown(*key) && IsInReach()) {
        Hold(isFingerDown, true);
        onKeyPress();
    }
    if (isKeyDown && !input.IsHeld(*key))
        Hold(isFingerDown, false);
}

bool HeldButton::IsInReach() const
{
    return !Service<Input>().typingArea && Service<Pointers>().HitTest(button->Area().OnScreen().Center()) == button;
}

void HeldButton::Hold(bool byFinger, bool byKey)
{
    const bool wasHeld = isFingerDown || isKeyDown;
    const bool isHeld = byFinger || byKey;
    isFingerDown = byFinger;
    isKeyDown = byKey;
    if (isHeld == wasHeld)
        return;
    if (lineEffect)
        lineEffect.SetActive(isHeld);
    isHeld ? onPress() : onRelease();
}

} // namespace game
