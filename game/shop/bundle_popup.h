#pragma once

#include "engine/widget/text.h"
#include "game/shop/shop_rules.h"

// The popup that lists several goods over one price button.

namespace game {

/// Sells a bundle, which the client grants and saves by itself.
void ShowProductPurchase(Text title, Bundle bundle);
/// Shows what is in a package of the catalogue; its button buys it.
void ShowPackageInfo(const DBData::Store& package);

/// With the picture of its currency.
Text PriceText(std::string_view payType, int64_t price);
/// A price that is no number is shown as it came.
Text PriceText(const DBData::Store& product);

} // namespace game
