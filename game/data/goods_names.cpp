/*
 * Finds the name of a reward: equipment, costumes and artifacts by their code in their own tables,
 * and anything else by its type among the currencies.
 */
#include "game/data/goods_names.h"

#include "game/data/currencies.h"
#include "game/data/tables/tables.h"

namespace game {

std::string_view GameUtil::GetGoodsName(const Tables& tables, std::string_view type, std::string_view code)
{
    // A code without a row gives an empty name. The result is a view and not a copy, so the text
    // behind it must outlive it.
    const auto nameIn = [](const auto* row, auto column) { return row ? std::string_view(row->*column) : ""; };
    if (type == "equip")
        return nameIn(tables.equipInfoData.GetEquipInfo(code), &TableData::EquipInfo::name);
    if (type == "costume")
        return nameIn(tables.costumeData.GetCostumeDataInfo(code), &TableData::CostumeData::name);
    if (type == "artifact")
        return nameIn(tables.artifactPieceInfoData2.GetArtifactDataInfo(code),
                      &TableData::ArtifactPieceInfo::artifactName);
    // The code plays no part here, as a currency is known by its type alone.
    return GetGoodsTypeName(type);
}

} // namespace game
