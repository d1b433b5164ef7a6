/*
 * Lists the shop's products and sells them. Buy lets ProductOnSale refuse what can't be sold,
 * works out the goods, and then goes one of three ways by the product's grant: the client credits
 * the goods, they go out by mail, or a benefit is booked at once. In each case the price is
 * recorded through Owe, whose result goes into the receipt. The count kept in the player's
 * purchases feeds back into limits and first-purchase bonuses.
 */
#include "backend/api/shop.h"

#include "backend/api/accounts.h"
#include "backend/api/debts.h"
#include "backend/api/envelope.h"
#include "game/data/currencies.h"
#include "game/data/wire/replies.h"

namespace backend {
namespace {

constexpr size_t FullMailbox = 100;
constexpr std::pair<std::string_view, Period> Periods[] = {
    {"day", Period::Day}, {"week", Period::Week}, {"month", Period::Month}};
/// While either is shut, nothing that a pass is bought for can be claimed.
const std::map<std::string_view, std::array<MenuLock, 2>> PassLocks = {
    {"season", {MenuLock::SEASON_PASS_LOCK, MenuLock::PASS_PAY_STAGE}},
    {"event_season", {MenuLock::EVENT_SEASON_PASS_LOCK, MenuLock::PASS_PAY_EVENT}},
};

std::string PeriodOf(const Product& product, ServerTime now)
{
    const auto* named = std::ranges::find(Periods, product.unType, &std::pair<std::string_view, Period>::first);
    // A type that is not in the table falls under Period::Ever, so its count never starts afresh.
    return StartOf(named == std::end(Periods) ? Period::Ever : named->second, now);
}

/// Those of the running period. A clock that steps back over midnight soon passes it again, so a period that has begun
/// goes on; one that lay further ahead had been wrong.
Purchases PurchasesOf(const Player& player, const Product& product, ServerTime now)
{
    // Something bought on Tuesday at 00:05 still counts if the clock then steps back to Monday
    // 23:55: the stored period is not Monday's, but it matches the one a day ahead.
    if (const auto last = player.purchases.find(product.idx); last != player.purchases.end())
        for (const ServerTime time : {now, now + std::chrono::days(1)})
            if (last->second.period == PeriodOf(product, time))
                return last->second;
    return {PeriodOf(product, now)};
}

/// In the running period. A pass counts as bought for as long as it is in the purse.
int CountBought(const Player& player, const Product& product, ServerTime now)
{
    // Passes ignore the stored count: the answer is 1 while the purse holds the pass and 0 once it
    // is gone.
    if (product.grant == "season" || product.grant == "event_season")
        return (product.grant == "season" ? player.money.seasonPass : player.money.eventPass) != 0;
    return PurchasesOf(player, product, now).count;
}

bool IsSoldOut(const Product& product, int bought)
{
    // A limit needs both a period type and a readable number; without either the product never
    // sells out.
    const std::optional<int> limit = ParseNumber<int>(product.unCnt);
    return !product.unType.empty() && limit && bought >= *limit;
}

bool IsShutPass(const Product& product, const std::optional<DBData::Rock>& locks)
{
    const auto pass = PassLocks.find(product.grant);
    // A pass counts as open when there are no locks or they carry no menu.
    return pass != PassLocks.end() && locks && locks->menu &&
           std::ranges::any_of(pass->second, [&](MenuLock lock) { return locks->menu->IsLocked(lock); });
}

/// None for real money, which buys nothing here. What costs nothing takes any.
const Currency* CurrencyOf(const Product& product)
{
    // A price that can't be read is taken as 1 here, so it does not pass for a free one.
    if (ParseNumber<double>(product.price).value_or(1) <= 0)
        return Currency::Of(MoneyType::Diamond);
    return Currency::Priced(product.payType == "diamond" ? "dia" : product.payType);
}

bool IsGrantKnown(std::string_view grant)
{
    // Each of these but the empty one and "post" has its own branch in BookBenefit, whose last
    // branch takes the rest for buffs. A new name here needs a branch there.
    constexpr std::string_view Others[] = {"", "post", "ad", "season", "event_season", "nick"};
    return IsBuff(grant) || std::ranges::count(Others, grant) > 0;
}

const Product& ProductOnSale(const Call& call)
{
    // An unreadable time gives an empty optional, which sorts before any time and so counts as an
    // outdated catalogue. Without the field the catalogue is taken as current.
    const std::optional<ServerTime> listed = call.Has("refresh_time") ? ParseTime(call.Text("refresh_time")) : call.now;
    const std::vector<Product>& products = call.data.Shop().products;
    const auto product = std::ranges::find(products, call.Text("idx"), &Product::idx);
    // The test for the end of the list must stay ahead of those that look into the product.
    if (listed < call.switches.catalogueChanged || product == products.end() || product->buyStatus != "true" ||
        !CurrencyOf(*product) || IsSoldOut(*product, CountBought(call.player, *product, call.now)) ||
        IsShutPass(*product, call.switches.locks))
        throw Refusal::Outdated();
    if (!IsGrantKnown(product->grant)) {
        LogWarning("Product {} is not for sale: nobody grants \"{}\"", product->idx, product->grant);
        throw Refusal::Ordinary("현재 구현된 기능이 아닙니다.");
    }
    return *product;
}

GoodsList GoodsOf(const Product& product, int boughtBefore)
{
    GoodsList goods = product.item;
    // The bonus is a second copy of the diamond lines: 500 diamonds and one other line become
    // three lines, two of them with 500 diamonds. It copies from the product, since goods grows
    // meanwhile.
    if (boughtBefore == 0 && std::ranges::count(product.option, "dia_first_2x") > 0)
        std::ranges::copy_if(product.item, std::back_inserter(goods), [](auto& line) { return line.type == "dia"; });
    return goods;
}

/// A benefit can't come by mail if the client's next save is lost, so it is booked at once, with the currencies that it
/// brings. Gives what is left to owe.
GoodsList BookBenefit(Call& call, const Product& product, GoodsList goods)
{
    Player& player = call.player;
    if (product.grant == "ad") {
        player.user.adBlock = "Y";
    } else if (product.grant == "season") {
        player.money.seasonPass = 1;
    } else if (product.grant == "event_season") {
        player.money.eventPass = 1;
    } else if (product.grant == "nick") {
        TakeNickname(call, "");
    } else {
        std::string& end = player.buffEnds[product.grant];
        // A buff that still runs is extended: with 3 days left, 30 more end 33 days from now. One
        // that is over or was never bought starts now.
        const ServerTime start = std::max(ParseTime(end).value_or(call.now), call.now);
        end = GameUtil::DateTimeText(start + std::chrono::days(product.days));
        Currency::Of(MoneyType::Mileage)->Add(player.money, int64_t{product.mileage});
    }
    // The predicate does the booking too: currencies go into the purse and leave the list, so they
    // are not owed a second time. A count that can't be read adds nothing, but its line still
    // goes.
    std::erase_if(goods, [&](const DBData::GoodsItem& line) {
        const Currency* currency = Currency::Rewarded(line.type);
        if (currency)
            currency->Add(player.money, ParseNumber<double>(line.count).value_or(0));
        return currency != nullptr;
    });
    return goods;
}

} // namespace

void ListProducts(Call& call, std::initializer_list<std::string_view> tabs)
{
    DBData::StoreInfo catalogue;
    for (const Product& product : call.data.Shop().products) {
        if (std::ranges::count(tabs, product.cat) == 0)
            continue;
        // Only the Store part of the product is copied, so the grant, days and mileage stay on the
        // server.
        DBData::Store& row = catalogue.data.emplace_back(product);
        row.buyCount = CountBought(call.player, product, call.now);
        // Other categories keep their row unchanged and show the limit only through buyCount.
        if (row.cat == "package" && IsSoldOut(product, row.buyCount))
            row.MarkBoughtOut();
        if (IsShutPass(product, call.switches.locks))
            row.buyStatus = "false";
    }
    call.Say(std::move(catalogue));
}

void Buy(Call& call)
{
    if (call.Text("type") != "buy" || call.Text("site") != "ingame")
        throw Refusal::Invalid();
    Player& player = call.player;
    const Product& product = ProductOnSale(call);
    // Taken before anything is booked, because booking a pass changes what CountBought says.
    const int boughtBefore = CountBought(player, product, call.now);
    const GoodsList goods = GoodsOf(product, boughtBefore);
    const auto pay = [&](const GoodsList& owed) {
        // A negative price charges nothing instead of paying the player.
        const double price = std::max(ParseNumber<double>(product.price).value(), 0.0);
        return Owe(player, owed, CurrencyOf(product)->code, price);
    };

    DBData::PaymentInfo receipt{.retType = product.grant, .mileage = std::to_string(product.mileage)};
    if (product.grant.empty()) {
        receipt.item = goods;
        receipt.gpaIdx = pay(goods);
    } else if (product.grant == "post") {
        // Checked before the price is owed, so that a full mailbox leaves no debt behind.
        if (player.mail.size() >= FullMailbox)
            throw Refusal::Ordinary("우편함이 가득 찼습니다.");
        receipt.gpaIdx = pay({});
        player.Send({product.title, "상점에서 구매한 상품입니다.", goods, Letter::ForEver}, call.now);
    } else {
        receipt.item = goods;
        // The receipt names all the goods, but only those that BookBenefit has not put into the
        // purse are owed, apart from the price.
        receipt.gpaIdx = pay({});
        Owe(player, BookBenefit(call, product, goods));
    }
    // The period comes from PurchasesOf and not from the clock, so a clock that has stepped back
    // does not restart the count.
    player.purchases[product.idx] = {PurchasesOf(player, product, call.now).period, boughtBefore + 1};
    call.Say(std::move(receipt));
}

void CountDiamonds(Call& call)
{
    // All diamonds are reported as free ones, and the paid share is a fixed zero.
    call.reply.Add("free_diamond", fmt::format("{:.0f}", call.player.money.diamond));
    call.reply.Add("paid_diamond", std::string("0"));
}

} // namespace backend
