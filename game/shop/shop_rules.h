#pragma once

#include "game/data/currencies.h"
#include "game/data/reward_grant.h"
#include "game/data/wire/shop.h"

// The rules of products, bundles, draw levels and capsules. None of this needs a World.

namespace game::TableData {
struct ManufactureInfo;
}

namespace game {

class GameRandom;

/// A currency in which the shop takes payment.
struct PayType {
    std::string_view code;
    MoneyType money;
    std::string_view shortage; ///< The source text for a player who lacks it.

    /// None for real money, and for what is no pay type.
    static const PayType* Of(std::string_view code);

    const Currency& Spent() const { return *Currency::Of(money); }
    bool Covers(const PlayerData& player, int64_t price) const;
};

constexpr std::string_view RealMoney = "money";

bool IsPackage(const DBData::Store& product);
bool IsLimited(const DBData::Store& product);
bool IsSoldOut(const DBData::Store& product);
/// As the server does: the last one that may be bought marks the product as sold out.
void CountPurchase(DBData::Store& product);
/// Its first purchase brings twice the diamonds.
bool DoublesFirstPurchase(const DBData::Store& product);
/// None if its price or its limit is no number, and then it is not for sale.
std::optional<int64_t> PriceOf(const DBData::Store& product);

/// What costs nothing takes any. None for real money, and for what is no pay type.
const PayType* PayTypeOf(const DBData::Store& product);

/// Takes the price, as far as the purse holds it, and gives the goods. The receipt names both.
GoodsReceipt PayAndReceive(PlayerData& player, const Tables& tables, const PayType& payType, int64_t price,
                           std::span<const GameData::GoodsItem> goods);

/// Goods that are sold without asking the server.
struct Bundle {
    int64_t price = 0;
    std::string payType;
    std::vector<GameData::GoodsItem> goods;

    /// It has a price in one of the pay types, and goods that can all be granted, each with a whole count.
    bool IsForSale(const Tables& tables) const;
};

/// How far a number of equipment draws has come within its level.
struct DrawProgress {
    int level = 1;
    float share = 0;    ///< Of the way to the next level.
    int draws = 0;      ///< The same share of the span.
    int span = 0;       ///< What players are told, which need not be the true number.
    bool isTop = false; ///< The last level, which is full from its first draw.

    static DrawProgress Of(const Tables& tables, int allDraws);
};

struct DrawnItem {
    std::string code;
    int copies = 0;

    bool operator==(const DrawnItem&) const = default;
};

/// Each item once, the best first.
std::vector<DrawnItem> Tally(std::span<const std::string> items);

struct OpenedCapsule {
    int rateIndex = 0; ///< Of the row that was drawn.
    GameData::GoodsItem reward;
    GoodsReceipt receipt; ///< Of the materials and of the reward.
};

/// Takes the materials and gives one reward of the recipe's group, drawn by weight. None, and then nothing has changed,
/// if materials are lacking or the group is empty.
std::optional<OpenedCapsule> OpenCapsule(PlayerData& player, const Tables& tables,
                                         const TableData::ManufactureInfo& recipe, GameRandom& random);

} // namespace game
