#pragma once

#include "engine/widget/button.h"
#include "game/data/tables/gear_tables.h"
#include "game/ui/item_card.h"

namespace game {

/// A row of the crafting popup, whose layout starts from `RecipeRow`: the recipe's texts, materials and odds.
/// A `ListView` of such rows is filled by `"CraftingAdapter": {"type": "coinCraft"}`, which also hears
/// `List::Crafting`.
class RecipeRow : public Component {
public:
    /// An override adds the picture of the result.
    virtual void SetItemData(const TableData::ManufactureInfo& shown);

    VIEWS(titleTxt, descTxt, result, material, odds, craftingBtn)

protected:
    void OnCreated() override;
    /// The craft button has been pressed, with or without the materials.
    virtual Routine Crafting(TableData::ManufactureInfo pressed) = 0;
    /// Tells the player why nothing has come of that recipe.
    static void Refuse(const TableData::ManufactureInfo& pressed);

    View<RewardSlot> result;

private:
    View<Label> titleTxt;
    View<Label> descTxt;
    std::vector<View<MaterialSlot>> material;
    View<Button> odds;
    View<Button> craftingBtn;
    TableData::ManufactureInfo recipe;
};

} // namespace game
