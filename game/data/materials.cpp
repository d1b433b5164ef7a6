/*
 * Compares a cost with what the player holds, then takes it. Take runs Check before it touches
 * anything, so a refused cost leaves the player unchanged. After that the gear goes back in one
 * batch, the currencies follow one by one, and a single receipt names them all.
 */
#include "game/data/materials.h"

#include "game/data/gear_kinds.h"

namespace game {

double Material::Held(const PlayerData& player) const
{
    if (IsMoney())
        return GameUtil::GetGoodsNameToValue(player.goods, code);
    const GameData::Gear* gear = IsGear() ? FindGear(player, code) : nullptr;
    return gear ? gear->count : 0;
}

Materials Materials::Of(std::span<const std::string> types, std::span<const std::string> codes,
                        std::span<const double> counts)
{
    // No lines are kept here, so it is the flag alone that makes Check refuse the row.
    if (types.size() != counts.size() || codes.size() != counts.size())
        return {.isBroken = true};

    Materials materials;
    for (size_t i = 0; i < counts.size(); ++i)
        materials.lines.push_back({types[i], codes[i], counts[i]});
    return materials;
}

Materials::Refusal Materials::Check(const PlayerData& player) const
{
    Refusal refusal = isBroken ? Refusal::Mismatch : Refusal::None;
    std::map<std::string_view, double> neededSoFar;
    for (const Material& line : lines) {
        if (!line.IsCost() || line.needed <= 0)
            continue;
        const double held = line.Held(player);
        if (held < line.needed)
            return Refusal::Lacking;
        // Adds up the lines of the same code: with 5 held, two lines of 3 pass one by one, but the
        // second brings the sum to 6. The loop goes on, as a later line may still be Lacking,
        // which outranks Mismatch.
        if (held < (neededSoFar[line.code] += line.needed))
            refusal = Refusal::Mismatch;
    }
    return refusal;
}

std::optional<GoodsReceipt> Materials::Take(PlayerData& player) const
{
    if (!AreHeld(player))
        return std::nullopt;

    std::vector<GameData::GoodsItem> gear;
    for (const Material& line : lines)
        if (line.IsGear())
            gear.push_back(GameUtil::RewardLine(line.type, line.code, line.needed));
    GoodsReceipt receipt = GameUtil::TakeBackGoodsItems(player, gear);

    for (const Material& line : lines)
        if (const Currency* currency = Currency::Priced(line.code); currency && line.IsMoney()) {
            currency->TakeBack(player.goods, line.needed);
            receipt.currencies.insert(currency->code);
        }
    return receipt;
}

} // namespace game
