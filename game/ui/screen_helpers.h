#pragma once

#include "engine/scene/template.h"
#include "engine/widget/image.h"
#include "game/data/wire/menu.h"

namespace game {

/// The name of a layout that older packs lack, or of the one that serves in its place.
std::string LayoutOr(std::string name, std::string usual);

namespace GameUtil {

/// Whether the server has shut a feature; if so, `isAlert` also tells the player.
bool IsMenuLock(MenuLock feature, bool isAlert);

/// Puts a copy of the template beside `place`, on the same spot, at the same scale, and in the same size unless the
/// template has its own. None if either is missing.
Object* LoadTemplate(const Template* source, const Object* place);

/// Fades through the rings that a crafting recipe can give, until it is stopped or the image is gone.
/// Slots 0 to 2 show all six, 3 to 5 those from the fourth, fifth and sixth on. Images of one slot share its turn.
Routine SetFinalRingStartAnimation(Ref<Image> image, int slot);

} // namespace GameUtil

/// Notes how far its object's life has come, and calls back a moment after it has started, when it is laid out.
class ObjectStateWatcher : public Component {
public:
    /// Takes the place of the one before. On an object that has started already, the moment begins now.
    void AddCallbackStart(std::function<void()> callback);

    bool isAwake = false;
    bool isEnable = false; ///< Whether it is shown.
    bool isStart = false;

private:
    void OnCreated() override { isAwake = true; }
    void OnActivated() override { isEnable = true; }
    void OnStarted() override;
    void OnDeactivated() override { isEnable = false; }
    void CallSoon();

    std::function<void()> callbackStart;
};

} // namespace game
