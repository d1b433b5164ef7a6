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

/// Fades through the rings that a crafting recipe can give, until it is stopped or the image is gone.
/// Slots 0 to 2 show all six, 3 to 5 those from the fourth, fifth and sixth on. Images of one slot share its turn.
Routine SetFinalRingStartAnimation(Ref<Image> image, int slot);

} // namespace GameUtil
} // namespace game
