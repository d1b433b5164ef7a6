#pragma once

#include "engine/scene/template.h"
#include "engine/widget/image.h"
#include "game/data/wire/menu.h"

namespace game {

namespace GameUtil {

/// Whether the server has shut a feature; if so, `isAlert` also tells the player.
bool IsMenuLock(MenuLock feature, bool isAlert);

/// Fades through the rings that a crafting recipe can give, until it is stopped or the image is gone.
/// Slots 0 to 2 show all six, 3 to 5 those from the fourth, fifth and sixth on. Images of one slot share its turn.
Routine SetFinalRingStartAnimation(Ref<Image> image, int slot);

} // namespace GameUtil

} // namespace game
