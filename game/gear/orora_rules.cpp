/*
 * Decides whether an orora can gain a level, carries that out, and turns copies into force stones.
 * Enhance relies on Obstacle for its checks and changes nothing until they have passed.
 */
#include "game/gear/orora_rules.h"

#include "game/core/constants.h"
#include "game/data/tables/tables.h"

namespace game::Ororas {

using GameData::Orora;

std::optional<Enhancement> Obstacle(const PlayerData& player, const Tables& tables, const Orora& orora)
{
    const TableData::OroraInfo* row = tables.ororaInfoData.GetOrora(orora.code, orora.level);
    if (!row || row->upgradeCost < 1 || orora.level >= IntDefine::MaxOroraLevel)
        return Enhancement::AtMaximum;
    // A materialCount of 3 with two copies held is Lacking; with three, Enhance takes one and
    // leaves two.
    if (player.goods.buffCoin < row->upgradeCost || orora.count < std::max<double>(row->materialCount, 1))
        return Enhancement::Lacking;
    return std::nullopt;
}

Enhancement Enhance(PlayerData& player, const Tables& tables, Orora& orora)
{
    if (const std::optional<Enhancement> obstacle = Obstacle(player, tables, orora))
        return *obstacle;
    // The price belongs to the present level, so it is read before the level goes up. Obstacle has
    // already found this row.
    player.goods.buffCoin -= tables.ororaInfoData.GetOrora(orora.code, orora.level)->upgradeCost;
    --orora.count;
    ++orora.level;
    return Enhancement::Raised;
}

double DismantleYield(const Tables& tables, const Orora& orora, int copies)
{
    const TableData::EquipInfo* item = tables.equipInfoData.GetEquipInfo(orora.code);
    return item ? static_cast<double>(item->dismantle) * copies : 0;
}

bool Dismantle(PlayerData& player, const Tables& tables, Orora& orora, int copies)
{
    if (copies < 1 || copies > orora.count || !tables.equipInfoData.GetEquipInfo(orora.code))
        return false;
    // The count may reach 0; the record itself stays.
    orora.count -= copies;
    player.CalculateMoney(MoneyType::BuffCoin, DismantleYield(tables, orora, copies));
    return true;
}

} // namespace game::Ororas
