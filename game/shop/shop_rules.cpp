/*
 * Decides what a product costs, whether it can still be bought and what a payment or a draw
 * changes. The functions work on the player, tables and products handed to them and keep no state.
 * Numbers that arrive as text are parsed on each use, and text that is no number leads to a
 * refusal or to no limit, depending on the function. PayAndReceive does not check the purse, so a
 * caller asks PriceOf, PayTypeOf and Covers first.
 */
#include "game/shop/shop_rules.h"

#include "game/core/parse_number.h"
#include "game/core/rand_util.h"
#include "game/core/weighted_draw.h"
#include "game/data/items.h"
#include "game/data/materials.h"
#include "game/data/player_data.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

// The first entry also serves products that cost nothing, see PayTypeOf, so the order is not free.
// Real money is left out, which makes Of return null for it.
constexpr PayType PayTypes[] = {
    {"diamond", MoneyType::Diamond, "다이아가 부족합니다."},
    {"gold", MoneyType::Gold, "골드가 부족합니다."},
    {"mileage", MoneyType::Mileage, "마일리지가 부족합니다."},
    {"event2_coin", MoneyType::Event2Coin, "만우절 코인이 부족합니다."},
    {"honor_coin", MoneyType::HonorCoin, "명예코인이 부족합니다."},
};

bool HasReachedLimit(const DBData::Store& product)
{
    // A limit that is no number is never reached here; PriceOf keeps such a product from sale
    // instead. With "3", a count of 2 may go on and 3 may not.
    const std::optional<int> limit = ParseNumber<int>(product.unCnt);
    return IsLimited(product) && limit && product.buyCount >= *limit;
}

} // namespace

const PayType* PayType::Of(std::string_view code)
{
    const PayType* found = std::ranges::find(PayTypes, code, &PayType::code);
    return found == std::end(PayTypes) ? nullptr : found;
}

bool PayType::Covers(const PlayerData& player, int64_t price) const
{
    return Spent().Held(player.goods) >= price;
}

bool IsPackage(const DBData::Store& product)
{
    return product.cat == "package";
}

bool IsLimited(const DBData::Store& product)
{
    // Needs both fields: a type without a count means no limit.
    return !product.unType.empty() && !product.unCnt.empty();
}

bool IsSoldOut(const DBData::Store& product)
{
    // A package follows its status alone, so "ready" is not sold out. Other products are sold out
    // by count or status, but only if limited.
    if (IsPackage(product))
        return product.buyStatus == "false";
    return IsLimited(product) && (HasReachedLimit(product) || product.buyStatus != "true");
}

void CountPurchase(DBData::Store& product)
{
    // Counts before it compares: with a limit of "1" the first purchase marks the package. Others
    // need no mark, since IsSoldOut compares their count itself.
    ++product.buyCount;
    if (IsPackage(product) && HasReachedLimit(product))
        product.MarkBoughtOut();
}

bool DoublesFirstPurchase(const DBData::Store& product)
{
    return std::ranges::count(product.option, "dia_first_2x") > 0;
}

std::optional<int64_t> PriceOf(const DBData::Store& product)
{
    if (IsLimited(product) && !ParseNumber<int>(product.unCnt))
        return std::nullopt;
    return ParseNumber<int64_t>(product.price);
}

const PayType* PayTypeOf(const DBData::Store& product)
{
    // An unreadable price stands in as 1, so it is not taken for free and the product's own pay
    // type is looked up.
    const bool isFree = PriceOf(product).value_or(1) <= 0;
    return isFree ? &PayTypes[0] : PayType::Of(product.payType);
}

GoodsReceipt PayAndReceive(PlayerData& player, const Tables& tables, const PayType& payType, int64_t price,
                           std::span<const GameData::GoodsItem> goods)
{
    payType.Spent().TakeBack(player.goods, price);
    GoodsReceipt receipt = GameUtil::ReceiveGoodsItems(player, tables, goods);
    // Added by hand, as the goods alone need not include the currency that was spent.
    receipt.currencies.insert(payType.Spent().code);
    return receipt;
}

bool Bundle::IsForSale(const Tables& tables) const
{
    const auto isSound = [&](const GameData::GoodsItem& line) {
        return ParseNumber<int64_t>(line.count) && GameUtil::CanReceive(tables, line);
    };
    // The test for empty goods is needed because `all_of` is true of nothing. A price of 0 passes.
    return price >= 0 && PayType::Of(payType) && !goods.empty() && std::ranges::all_of(goods, isSound);
}

DrawProgress DrawProgress::Of(const Tables& tables, int allDraws)
{
    const TableData::DrawLevelData* row = tables.drawLevel.GetLevelOfDraws(allDraws);
    if (!row || allDraws < row->prevExp)
        return {};
    // Returns before the division, as the top level is full and has no way to go.
    if (row == tables.drawLevel.Last())
        return {.level = row->level, .share = 1, .isTop = true};
    // With prevExp 100, sumExp 300 and exp 40, 150 draws give a share of 50 / 200 = 0.25, shown as
    // 10 of 40.
    const float share = static_cast<float>(allDraws - row->prevExp) / static_cast<float>(row->sumExp - row->prevExp);
    return {row->level, share, Saturate<int>(std::nearbyint(share * row->exp)), row->exp};
}

std::vector<DrawnItem> Tally(std::span<const std::string> items)
{
    std::vector<DrawnItem> tally;
    for (const std::string& code : items) {
        const auto counted = std::ranges::find(tally, code, &DrawnItem::code);
        // A new code starts at 0 copies and is raised at once, so a, b, a gives a twice and b
        // once.
        ++(counted == tally.end() ? tally.emplace_back(code) : *counted).copies;
    }
    // Stable, so items with the same number stay in the order in which they were first drawn.
    std::ranges::stable_sort(tally, std::greater(),
                             [](const DrawnItem& item) { return GameUtil::GetItemNumber(item.code); });
    return tally;
}

std::optional<OpenedCapsule> OpenCapsule(PlayerData& player, const Tables& tables,
                                         const TableData::ManufactureInfo& recipe, GameRandom& random)
{
    using Rate = TableData::ManufactureRateInfo;
    const auto rates = tables.manufactureRateInfoData.GetManufactureRateInfosToCode(recipe.goodsType);
    // An empty group is ruled out before Take, so no materials are spent when there is nothing to
    // draw.
    std::optional<GoodsReceipt> receipt = rates.empty() ? std::nullopt : Materials::Of(recipe).Take(player);
    if (!receipt)
        return std::nullopt;

    // Without any weight the first row is given and no random number is used. With weights 1 and
    // 3, a roll of 0 takes the first row and 1 to 3 the second.
    const int total = TotalWeight<int>(rates, &Rate::rateValue);
    const Rate* drawn =
        total > 0 ? PickWeighted(rates, &Rate::rateValue, random.Range(0, total), RunningSum::Exceeds) : rates.front();
    const GameData::GoodsItem reward = GameUtil::RewardLine(drawn->goodsType, drawn->goodsCode, drawn->goodsCount);
    // Adds to the receipt of the materials, so one receipt covers both sides of the exchange.
    GameUtil::ReceiveGoodsItem(player, tables, reward, *receipt);
    return OpenedCapsule{drawn->index, reward, *receipt};
}

} // namespace game
