#pragma once

#include "engine/widget/text.h"
#include "game/shop/shop_rules.h"

// The popup that lists several goods over one price button.

namespace game {

/// Sells a bundle, which the client grants and saves by itself.
void ShowProductPurchase(Text title, Bundle bundle);
/// Shows what is in a package of the catalogue; its button buys it.
void ShowPackageInfo(const DBData::Store& package);

} // namespace game
