#pragma once

#include "engine/scene/template.h"
#include "engine/widget/image.h"
#include "game/data/wire/menu.h"

namespace game {

namespace GameUtil {

/// Whether the server has shut a feature; if so, `isAlert` also tells the player.
bool IsMenuLock(MenuLock feature, bool isAlert);

/// A copy of the template beside `place`, posed and placed as that is.
Object& LoadTemplate(const Template& source, const Object& place);

/// Fades through the rings that a crafting recipe can give, until it is stopped or the image is gone.
/// Slots 0 to 2 show all six, 3 to 5 those from the fourth, fifth and sixth on. Images of one slot share its turn.
Routine SetFinalRingStartAnimation(Ref<Image> image, int slot);

} // namespace GameUtil

/// Calls back a moment after its object has started, when that has had time to lay itself out.
class ObjectStateWatcher : public Component {
public:
    /// Takes the place of the one before. On an object that has started already, the moment begins now.
    void AddCallbackStart(std::function<void()> callback);

    bool isStart = false;

private:
    void OnStarted() override;
    void CallSoon();

    std::function<void()> callbackStart;
};

} // namespace game
