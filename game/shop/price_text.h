#pragma once

#include "engine/widget/text.h"
#include "game/data/wire/shop.h"

namespace game {

/// With the picture of its currency.
Text PriceText(std::string_view payType, int64_t price);
/// A price that is no number is shown as it came.
Text PriceText(const DBData::Store& product);

} // namespace game
