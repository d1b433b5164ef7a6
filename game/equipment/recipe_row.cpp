/*
 * Draws one recipe of the crafting popup and passes a press on to the derived row. SetItemData
 * keeps its own copy of the recipe, which the button and the odds tooltip read when pressed.
 */
#include "game/equipment/recipe_row.h"

#include "game/data/attempt.h"
#include "game/data/data_manager.h"
#include "game/data/materials.h"
#include "game/equipment/crafting_rules.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {

void RecipeRow::OnCreated()
{
    craftingBtn->OnBusyClick(*this, ButtonRestSeconds, [this] { Start(Crafting(recipe)); });
    odds->onClick.Listen(*this, [this] {
        UIManager::Instance()->ShowTooltip(Tr("{0} 확률표", Tr(recipe.title)), Tr(recipe.toolTip), {}, true);
    });
}

void RecipeRow::Refuse(const TableData::ManufactureInfo& pressed)
{
    // The price is checked anew: if the materials suffice, the cause lies elsewhere and the
    // mismatch is told instead.
    const bool hasMaterials = IsPriceValid(*DataManager::Instance(), pressed);
    TellRefusal(hasMaterials ? MaterialsMismatch : "제작 재료가 부족합니다.");
}

void RecipeRow::SetItemData(const TableData::ManufactureInfo& shown)
{
    recipe = shown;
    Owner().name = fmt::format("Recipe{}", recipe.index);
    titleTxt->SetText(Tr(recipe.title));
    descTxt->SetText(Tr(recipe.desc));
    ShowMaterials(material, Materials::Of(recipe));
    odds.SetActive(!recipe.toolTip.empty());
    const PlayerData& player = *DataManager::Instance();
    // A recipe that can be paid for is grey too if it would make a spare copy. Grey or not, a
    // press starts Crafting.
    const bool isWorthwhile = IsPriceValid(player, recipe) && !MakesSpareCopy(player, recipe);
    craftingBtn->SetLook(isWorthwhile ? "buyButton" : "greyButton");
}

} // namespace game
