#pragma once

#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "game/game.h"

namespace game {

/// Whether a finger that came down in its middle would press it. Where it would not, the widget's keys do nothing
/// either.
bool IsInReach(const Pressable& widget);

/// A button of the fight, which is held by a finger or by its key. The key works only while a finger could reach the
/// button: not under a window, and not while text is being typed.
class HeldButton : public Component {
public:
    /// Also writes it on the button, where there is a keyboard.
    void SetKey(char character);
    bool IsHeld() const { return isFingerDown || isKeyDown; }

    /// In turns, however many fingers and keys are down. Hiding the button releases it.
    Event<> onPress;
    Event<> onRelease;
    Event<> onKeyPress;

    VIEWS(keyName, lineEffect)

private:
    void OnCreated() override;
    void Tick() override;
    void OnDeactivated() override { Hold(false, false); }
    void Hold(bool byFinger, bool byKey);

    View<Label> keyName;
    OptionalView<> lineEffect; ///< Shown while it is held.
    Button* button = nullptr;
    std::optional<Key> key;
    bool isFingerDown = false;
    bool isKeyDown = false;
};

} // namespace game
