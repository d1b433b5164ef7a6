#pragma once

#include "game/data/records.h"
#include "game/data/wire/purse.h"

namespace game {

/// Each is named as its member of `GameData::Goods`, which says what it really is: `Roulette` are inhibitor pieces.
// clang-format off
enum class MoneyType {
    Gold, Diamond, Majang, Roulette, BuffCoin, Key, Skill, Moonstone, Soulstone, Mileage, LinkCoin, EventCoin,
    Event2Coin, HonorCoin, Honor2Coin, ArtifactCoin, Artifact2Coin, Artifact3Coin, AwakenCoin, ChipCoin, RaidCoin,
    None = 999,
};
// clang-format on

/// The parts of a player that can be loaded again on their own.
enum class GoodsType { Money, Skill, Collection, Armor, Hat, Weapon, Status, Adrand };
ENUM_NAMES(GoodsType, money, skill, collection, armor, hat, weapon, status, adrand)

/// One amount of the purse. Amounts saturate, and have no other bounds: whoever spends checks first.
struct Currency {
    std::string_view code; ///< In rewards.
    std::string_view name; ///< Its source text; the passes have none.
    MoneyType type;
    std::variant<double GameData::Goods::*, int64_t GameData::Goods::*> member;

    /// By the code of a reward, or none.
    static const Currency* Rewarded(std::string_view code);
    /// By the code of a price, or none. It is the same code but for the artifact coin, which is "artifact" here.
    static const Currency* Priced(std::string_view code);
    static const Currency* Of(MoneyType type);

    bool IsCounted() const { return std::holds_alternative<int64_t GameData::Goods::*>(member); }
    bool IsPass() const { return type == MoneyType::None; }

    double Held(const GameData::Goods& goods) const;
    void Add(GameData::Goods& goods, int64_t amount) const;
    /// A currency that is counted drops the fraction.
    void Add(GameData::Goods& goods, double amount) const;

    /// Never into debt, and never to the player's gain.
    void TakeBack(GameData::Goods& goods, auto amount) const
    {
        Add(goods, -std::max<decltype(amount)>(amount, 0));
        if (Held(goods) < 0)
            std::visit([&](auto held) { goods.*held = 0; }, member);
    }
};

namespace GameUtil {

/// The source text of a reward's name; empty if it has none.
std::string_view GetGoodsTypeName(std::string_view code);
/// How much the purse holds; 0 of what is no currency.
double GetGoodsNameToValue(const GameData::Goods& goods, std::string_view priceCode);

} // namespace GameUtil
} // namespace game
