/*
 * Keeps account of goods that a player has been given but that no upload has shown yet. Owe opens
 * a debt, and uploads then strike out its goods list by list, by name or by the growth of amounts,
 * until nothing is left of it. AcceptPurse does this for the currencies and also corrects the
 * money, while MailDebts turns whatever remains into a letter. All state lies in the player's
 * record.
 */
#include "backend/api/debts.h"

#include "backend/api/call.h"
#include "game/data/currencies.h"

namespace backend {
namespace {

using DBData::GoodsItem;

constexpr std::string_view Purse = "money";
constexpr size_t MostDebts = 200;

/// In the order in which the client tries them.
constexpr std::pair<std::string_view, std::string_view> EquipmentLists[] = {
    {"w_", "weapon"}, {"d_", "armor"}, {"h_", "hat"}, {"o_", "orora"}};

// A count that is no number is worth 0, so it neither adds to a sum nor asks for any gain.
double AmountOf(const GoodsItem& line)
{
    return ParseNumber<double>(line.count).value_or(0);
}

/// Adds up the lines of the same thing, and drops those that would never be uploaded.
GoodsList Merged(const GoodsList& goods)
{
    GoodsList merged;
    for (const GoodsItem& line : goods) {
        // Type and code must both match: counts of "3" and "2" become one line of "5". The sum is
        // written without decimals or an exponent.
        const auto same = std::ranges::find_if(
            merged, [&](const GoodsItem& other) { return other.type == line.type && other.code == line.code; });
        if (same != merged.end())
            same->count = fmt::format("{:.0f}", AmountOf(*same) + AmountOf(line));
        else if (!ListOf(line).empty())
            merged.push_back(line);
    }
    return merged;
}

/// False if the list had passed the debt over before.
bool PassOver(Debt& debt, std::string_view list)
{
    if (std::ranges::count(debt.passedOverBy, list) > 0)
        return false;
    debt.passedOverBy.emplace_back(list);
    return true;
}

/// Uses the gains up if they are enough. Costumes and artifacts are not looked into, and so count as there.
bool Cover(const Debt& debt, std::string_view list, std::map<std::string, double>& gains)
{
    // The work is done on a copy, so a debt that is covered only in part uses up nothing. With a
    // gain of 100, a debt of 60 leaves 40; a second debt of 60 would come to -20, fails, and the
    // 40 remain for the next one. An item without a gain starts at 0.
    std::map<std::string, double> left = gains;
    for (const GoodsItem& line : debt.goods) {
        // Currencies are looked up by type, equipment by its code.
        const bool isCounted = list == Purse || line.type == "equip";
        if (isCounted && ListOf(line) == list && (left[list == Purse ? line.type : line.code] -= AmountOf(line)) < 0)
            return false;
    }
    gains = std::move(left);
    return true;
}

bool Holds(const Debt& debt, std::string_view list)
{
    return std::ranges::count(debt.goods, list, ListOf) > 0;
}

} // namespace

std::string_view ListOf(const GoodsItem& line)
{
    if (line.type == "costume" || line.type == "artifact")
        return line.type;
    if (line.type != "equip")
        return Currency::Rewarded(line.type) ? Purse : "";
    // The mark may stand anywhere in the code, so if two of them occur, the earlier entry wins.
    for (const auto& [mark, list] : EquipmentLists)
        if (line.code.find(mark) != line.code.npos)
            return list;
    return "";
}

std::string Owe(Player& player, const GoodsList& goods, std::string_view priceType, double price)
{
    // Both refusals come before the record is changed, so a refused purchase takes no money and
    // leaves no debt.
    if (player.debts.size() >= MostDebts)
        throw Refusal::Ordinary("저장이 끝난 뒤 다시 시도해 주세요.");
    if (const Currency* currency = Currency::Rewarded(priceType)) {
        if (price > 0 && currency->Held(player.money) < price)
            throw Refusal::Ordinary("재화가 부족합니다.");
        currency->Add(player.money, -price);
    }
    // The id is returned even if no goods are left after merging. No debt is stored then, and
    // settling that id later finds nothing and does no harm.
    const Debt debt{player.NewId(), Merged(goods), std::string(priceType), price};
    if (!debt.goods.empty())
        player.debts.push_back(debt);
    return debt.id;
}

void SettleNamed(Player& player, std::string_view id)
{
    std::erase_if(player.debts, [&](const Debt& debt) { return debt.id == id; });
}

bool IsOwed(const Player& player, std::string_view list)
{
    return std::ranges::any_of(player.debts, [&](const Debt& debt) { return Holds(debt, list); });
}

// The gains are a copy that the debts use up in their order, so the older ones are served first.
// PassOver is asked only if they do not suffice: at the first such upload it notes the list and
// the debt stays, at the second it returns false and the goods are struck out. Goods of the same
// debt that belong in other lists wait for their own uploads.
void SettleList(Player& player, std::string_view list, std::map<std::string, double> gains)
{
    for (Debt& debt : player.debts)
        if (Holds(debt, list) && (Cover(debt, list, gains) || !PassOver(debt, list)))
            std::erase_if(debt.goods, [&](const GoodsItem& line) { return ListOf(line) == list; });
    std::erase_if(player.debts, [](const Debt& debt) { return debt.goods.empty(); });
}

void AcceptPurse(Player& player, const DBData::Goods& uploaded)
{
    const DBData::Goods before = std::exchange(player.money, uploaded);
    const auto gainOf = [&](const Currency& currency) { return currency.Held(player.money) - currency.Held(before); };

    std::map<std::string, double> gains;
    for (const Debt& debt : player.debts)
        for (const GoodsItem& line : debt.goods)
            if (const Currency* currency = Currency::Rewarded(line.type))
                gains[line.type] = gainOf(*currency);
    SettleList(player, Purse, std::move(gains));

    // Runs over the debts still open after settling. If a purse of 1000 paid 300, the server holds
    // 700; an upload of 1000 shows a gain of 300, so the price is taken again. The gain is worked
    // out anew for each debt, so a second one of 300 then finds a gain of 0 and takes nothing.
    for (const Debt& debt : player.debts)
        if (const Currency* paid = Currency::Rewarded(debt.priceType); paid && gainOf(*paid) >= debt.price)
            paid->Add(player.money, -debt.price);
}

void MailDebts(Player& player, ServerTime now)
{
    GoodsList goods;
    // The exchange leaves the player without debts, so the same goods are not mailed twice. All
    // debts share one letter, in which equal items are added up.
    for (const Debt& debt : std::exchange(player.debts, {}))
        goods.insert(goods.end(), debt.goods.begin(), debt.goods.end());
    if (!goods.empty())
        player.Send(
            {"받지 못한 아이템", "접속이 끊겨 받지 못한 아이템을 보내 드립니다.", Merged(goods), Letter::ForEver}, now);
}

} // namespace backend
