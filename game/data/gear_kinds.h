#pragma once

#include "game/data/uploads.h"

namespace game {

/// Weapons, armor, hats or orora.
struct GearKind {
    std::string_view mark; ///< What its item codes contain.
    OwnedList<GameData::Gear> PlayerData::* list;
    Upload upload;

    /// None for a code of another thing.
    static const GearKind* Of(std::string_view itemCode);
};

inline constexpr GearKind GearKinds[] = {
    {"w_", &PlayerData::weaponList, Upload::Weapon},
    {"d_", &PlayerData::armorList, Upload::Armor},
    {"h_", &PlayerData::hatList, Upload::Hat},
    {"o_", &PlayerData::ororaList, Upload::Orora},
};

inline const GearKind* GearKind::Of(std::string_view itemCode)
{
    for (const GearKind& kind : GearKinds)
        if (itemCode.find(kind.mark) != itemCode.npos)
            return &kind;
    return nullptr;
}

/// The player's record of an item of any kind, or none.
auto* FindGear(std::derived_from<PlayerData> auto& player, std::string_view itemCode)
{
    const GearKind* kind = GearKind::Of(itemCode);
    return kind ? (player.*kind->list).Find(itemCode) : nullptr;
}

} // namespace game
