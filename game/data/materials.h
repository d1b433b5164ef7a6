#pragma once

#include "game/data/reward_grant.h"

namespace game {

/// One line of what an opening or a recipe costs.
struct Material {
    std::string type;  ///< "equip" for copies of an item, "money" for a currency. Any other line costs nothing.
    std::string code;  ///< The item's, or the currency's code in prices.
    double needed = 0; ///< Only currencies that are not counted in whole pieces are spent to the last fraction.

    bool IsGear() const { return type == "equip"; }
    bool IsMoney() const { return type == "money"; }
    bool IsCost() const { return IsGear() || IsMoney(); }

    /// 0 of what the player has no record of.
    double Held(const PlayerData& player) const;
};

/// All that an opening or a recipe costs. It is taken whole or not at all.
struct Materials {
    enum class Refusal {
        None,
        Lacking, ///< The player holds less than one of the lines asks for.
        Mismatch ///< Each line is covered, but not those of the same goods together; or the row is broken.
    };

    /// From the three parallel lists of a table's row.
    static Materials Of(const auto& row) { return Of(row.materialType, row.material, row.materialCount); }
    static Materials Of(std::span<const std::string> types, std::span<const std::string> codes,
                        std::span<const double> counts);

    Refusal Check(const PlayerData& player) const;
    bool AreHeld(const PlayerData& player) const { return Check(player) == Refusal::None; }

    /// None, with nothing changed, unless all are held. Grant what they buy onto the same receipt, for a single save.
    [[nodiscard]] std::optional<GoodsReceipt> Take(PlayerData& player) const;

    std::vector<Material> lines;
    bool isBroken = false; ///< The row's lists differ in length.
};

} // namespace game
