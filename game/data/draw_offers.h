#pragma once

#include "game/game.h"

#include <algorithm>
#include <array>

// What the draws cost and give. The screens and the server both go by this.

namespace game {

struct DrawOffer {
    int count;
    int diamonds;
};

constexpr DrawOffer EquipmentOffers[] = {{10, 370}, {30, 1000}, {90, 3000}, {300, 10000}};
constexpr DrawOffer OroraOffers[] = {{10, 1000}, {30, 3000}, {90, 9000}};

/// The items in each of a day's bonus boxes.
constexpr std::array BonusBoxItems{5, 10, 20, 30, 30};
/// After every so many draws of orora, the next one is certain to be legendary.
constexpr int DrawsToBestOrora = 3000;

/// In diamonds, for "weapon", "armor", "hat" or "orora". None if that many are not on offer.
inline std::optional<int> DrawPrice(std::string_view kind, int count)
{
    const auto offers = kind == "orora" ? std::span<const DrawOffer>(OroraOffers) : EquipmentOffers;
    const auto offer = std::ranges::find(offers, count, &DrawOffer::count);
    return offer == offers.end() ? std::nullopt : std::optional(offer->diamonds);
}

} // namespace game
