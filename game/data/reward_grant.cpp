/*
 * Applies reward lines to the player's records and notes in a `GoodsReceipt` which currencies and
 * lists have changed. A line's type picks its way: currencies go to the purse, gear, costumes and
 * artifact pieces to their lists. Counts travel as text, and one that cannot be read adds nothing.
 * `CanReceive` judges a line by the tables without changing anything, and `TakeBackGoodsItems`
 * undoes currencies and gear only.
 */
#include "game/data/reward_grant.h"

#include "engine/base/numbers.h"
#include "game/core/parse_number.h"
#include "game/data/artifact_pieces.h"
#include "game/data/gear_kinds.h"
#include "game/data/tables/tables.h"

namespace game::GameUtil {
namespace {

using GameData::Artifact;
using GameData::GoodsItem;

/// Link stones are held like gold, but never given in fractions.
bool IsGivenWhole(const Currency& currency)
{
    // Decides throughout whether a count is read and written as `int64_t` or as `double`.
    return currency.IsCounted() || currency.type == MoneyType::LinkCoin;
}

/// Hands the line's count to `change`, if it reads as an amount of this currency.
void ChangeCurrency(const Currency& currency, const GoodsItem& line, GoodsReceipt& receipt, auto change)
{
    // Takes an optional of either number type, so `change` must accept both. A count that did not
    // parse leaves the receipt without this currency.
    const auto changeBy = [&](auto count) {
        if (count) {
            change(*count);
            receipt.currencies.insert(currency.code);
        }
    };
    if (IsGivenWhole(currency))
        changeBy(ParseNumber<int64_t>(line.count));
    else
        changeBy(ParseNumber<double>(line.count));
}

/// Hands the line's item and count to `change`, if there are both. Its list is saved in any case.
void ChangeGear(PlayerData& player, const GoodsItem& line, GoodsReceipt& receipt, auto change)
{
    const GearKind* kind = GearKind::Of(line.code);
    if (!kind)
        return;

    receipt.lists.insert(kind->upload);
    GameData::Gear* gear = FindGear(player, line.code);
    // The count is widened to 64 bits so that callers can add or subtract it without overflow.
    if (const std::optional<int> count = ParseNumber<int>(line.count); gear && count)
        change(*kind, *gear, int64_t{*count});
}

void ReceiveCostume(PlayerData& player, const GoodsItem& line, GoodsReceipt& receipt)
{
    // The line's count is not looked at. A costume that is already owned stays as it is, but its
    // list is still named for saving.
    if (GameData::Costume* costume = player.costumeList.Find(line.code)) {
        costume->use = true;
        receipt.lists.insert(Upload::Costume);
    }
}

/// The first copy of a weapon, armor or hat brings the costume that looks like it.
void ReceiveGear(PlayerData& player, const GoodsItem& line, GoodsReceipt& receipt)
{
    ChangeGear(player, line, receipt, [&](const GearKind& kind, GameData::Gear& gear, int64_t count) {
        // `exchange` gives the former value, so the branch runs for the first copy only. The
        // costume is looked up by the gear's own code.
        if (!std::exchange(gear.use, true)) {
            receipt.listsWithNewGear.insert(kind.upload);
            if (kind.upload != Upload::Orora)
                ReceiveCostume(player, line, receipt);
        }
        // At 2147483647 held, 10 more leave the number where it is instead of wrapping round.
        gear.count = Saturate<int>(gear.count + count);
        receipt.equipAdded = true;
    });
}

void ReceiveArtifactPieces(PlayerData& player, const Tables& tables, const GoodsItem& line, GoodsReceipt& receipt)
{
    const auto* piece = tables.artifactPieceInfoData2.GetArtifactDataInfo(line.code);
    Artifact* artifact = piece ? player.artifactList.Find(piece->index) : nullptr;
    const std::optional<int64_t> count = ParseNumber<int64_t>(line.count);
    if (!artifact || !count)
        return;

    // Grades count from 1 and the array from 0, so grade 3 goes to entry 2. A grade outside the
    // array adds nothing.
    if (piece->artifactGrade >= 1 && piece->artifactGrade <= std::ssize(ArtifactPieces)) {
        int64_t& held = artifact->*ArtifactPieces[piece->artifactGrade - 1];
        held = SaturatingAdd(held, *count);
    }
    receipt.lists.insert(Upload::Artifact);
}

/// Also of a reward in the words of a price, "money" and the currency's code, although the screens can't picture that.
const Currency* CurrencyOf(const GoodsItem& line)
{
    return line.type == "money" ? Currency::Priced(line.code) : Currency::Rewarded(line.type);
}

} // namespace

void ReceiveGoodsItem(PlayerData& player, const Tables& tables, const GoodsItem& line, GoodsReceipt& receipt)
{
    // Currencies are tried first, as several types can name one. The lambda is generic because the
    // count may be whole or fractional.
    if (const Currency* currency = CurrencyOf(line))
        ChangeCurrency(*currency, line, receipt, [&](auto count) { currency->Add(player.goods, count); });
    else if (line.type == "equip")
        ReceiveGear(player, line, receipt);
    else if (line.type == "costume")
        ReceiveCostume(player, line, receipt);
    else if (line.type == "artifact")
        ReceiveArtifactPieces(player, tables, line, receipt);
    else if (!GivesNothing(line))
        LogWarning("A reward has the type {}, which nobody grants", line.type);
}

GoodsReceipt ReceiveGoodsItems(PlayerData& player, const Tables& tables, std::span<const GoodsItem> lines)
{
    // One receipt gathers all lines, so a caller can save each list once. A line that fails does
    // not stop those after it.
    GoodsReceipt receipt;
    for (const GoodsItem& line : lines)
        ReceiveGoodsItem(player, tables, line, receipt);
    return receipt;
}

bool CanReceive(const Tables& tables, const GoodsItem& line)
{
    if (const Currency* currency = CurrencyOf(line))
        return IsGivenWhole(*currency) ? ParseNumber<int64_t>(line.count).has_value()
                                       : ParseNumber<double>(line.count).has_value();
    // The number types must match those that the granting code parses, or a line accepted here
    // would give nothing there.
    if (line.type == "equip")
        return GearKind::Of(line.code) && tables.equipInfoData.Find(line.code) && ParseNumber<int>(line.count);
    if (line.type == "artifact")
        return tables.artifactPieceInfoData2.GetArtifactDataInfo(line.code) && ParseNumber<int64_t>(line.count);
    return line.type == "costume" && tables.costumeData.Find(line.code);
}

bool GivesNothing(const GoodsItem& line)
{
    return line.type.empty() || line.type == "pet";
}

bool IsUnknown(const Tables& tables, const GoodsItem& line)
{
    // The count is replaced by "1", which reads as every number type used here, so that only the
    // type and the code decide.
    return !GivesNothing(line) && !CanReceive(tables, {line.type, line.code, "1"});
}

GoodsItem RewardLine(std::string_view type, std::string_view code, double count)
{
    const Currency* currency = Currency::Rewarded(type);
    // Writes the count in the form in which it will be read again. Gear is read as an `int`:
    // 3,000,000,000 pieces become 2147483647, where the full number would not parse.
    const std::string text = currency && !IsGivenWhole(*currency) ? fmt::to_string(count)
                             : type == "equip"                    ? fmt::to_string(Saturate<int>(count))
                                                                  : fmt::to_string(Saturate<int64_t>(count));
    return {std::string(type), std::string(code), text};
}

GoodsReceipt TakeBackGoodsItems(PlayerData& player, std::span<const GoodsItem> lines)
{
    GoodsReceipt receipt;
    for (const GoodsItem& line : lines) {
        // Only lines with a reward's type are found here, not those in the words of a price.
        // Passes are not taken back.
        if (const Currency* currency = Currency::Rewarded(line.type); currency && !currency->IsPass()) {
            ChangeCurrency(*currency, line, receipt, [&](auto count) { currency->TakeBack(player.goods, count); });
        } else if (line.type == "equip") {
            ChangeGear(player, line, receipt, [](const GearKind&, GameData::Gear& gear, int64_t count) {
                // Five taken from three leave 0. A negative count is treated as 0, so that taking
                // back cannot add; the item stays marked as owned.
                gear.count = std::max<int64_t>(gear.count - std::max<int64_t>(count, 0), 0);
            });
        }
    }
    return receipt;
}

} // namespace game::GameUtil
