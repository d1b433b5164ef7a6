#pragma once

#include "game/data/currencies.h"

#include <list>

namespace game {

/// What the purse holds already while the player still waits to see it.
struct UnseenPrize {
    std::string currency; ///< Its code in rewards, if it is one.
    double amount = 0;

    /// Until the guard ends.
    [[nodiscard]] static auto Hide(std::string currency, double amount)
    {
        auto& hidden = Service<std::list<UnseenPrize>>();
        const auto prize = hidden.insert(hidden.end(), {std::move(currency), amount});
        return ScopeGuard([prize] { Service<std::list<UnseenPrize>>().erase(prize); });
    }

    /// The purse as the player may see it.
    static GameData::Goods LeftOutOf(GameData::Goods goods)
    {
        for (const UnseenPrize& unseen : Service<std::list<UnseenPrize>>())
            if (const Currency* currency = Currency::Rewarded(unseen.currency))
                currency->TakeBack(goods, unseen.amount);
        return goods;
    }
};

} // namespace game
