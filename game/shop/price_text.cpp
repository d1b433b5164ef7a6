/*
 * Prices become text by their pay type, with a catalogue price first parsed from its string.
 */
#include "game/shop/price_text.h"

#include "game/core/amount_text.h"
#include "game/core/parse_number.h"
#include "game/data/tables/table_manager.h"
#include "game/shop/shop_rules.h"
#include "game/ui/goods_icons.h"

namespace game {

Text PriceText(std::string_view payType, int64_t price)
{
    const Text digits = Raw(GameUtil::GetSeparatedDigits(price));
    const PayType* paid = PayType::Of(payType);
    // Real money has no PayType and gets the won sign; other unknown types show bare digits.
    if (!paid)
        return payType == RealMoney ? Raw("₩") + digits : digits;
    return Tr(fmt::format("<sprite={}> ", GoodsIcon(*TableManager::Instance(), paid->Spent().code).ToString())) +
           digits;
}

Text PriceText(const DBData::Store& product)
{
    const std::optional<int64_t> price = ParseNumber<int64_t>(product.price);
    // Text that is no whole number skips the currency as well.
    return price ? PriceText(product.payType, *price) : Raw(product.price);
}

} // namespace game
