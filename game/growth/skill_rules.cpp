/*
 * Holds the rules for raising, placing and opening skills of the hero and the pet. The price
 * functions give nothing when no further level can be bought; the screens use them for their
 * buttons and the raises for the payment, so the shown and the paid price agree. Changes are made
 * in memory, and the caller sees to the save.
 */
#include "game/growth/skill_rules.h"

#include "game/battle/skill_book.h"
#include "game/core/constants.h"
#include "game/data/tables/tables.h"

namespace game {

std::optional<int> SkillUpgradeCost(const Tables& tables, const GameData::Skill& skill)
{
    const TableData::SkillCostInfo* price = tables.skillCostInfoData.GetSkillCostData(skill.code, skill.level);
    // A missing row, a cost below 1 and the highest level all mean that there is nothing more to
    // buy.
    if (!price || price->cost < 1 || skill.level >= IntDefine::MaxSkillLevel)
        return std::nullopt;
    return price->cost;
}

Attempt<> RaiseSkill(PlayerData& player, const Tables& tables, GameData::Skill& skill)
{
    const std::optional<int> cost = SkillUpgradeCost(tables, skill);
    if (!cost)
        return {"강화레벨이 최대 수치입니다."};
    if (player.goods.soulstone < *cost)
        return {TooFewSoulstones};
    player.goods.soulstone -= *cost;
    ++skill.level;
    return {};
}

void RegisterSkill(PlayerData& player, std::string_view code, int preset, int slot)
{
    for (GameData::Skill& skill : player.skillList) {
        // Each preset has its own field in the skill, which is picked here through a pointer to
        // member. A 0 in it means that the skill is not placed.
        int& held = skill.*SlotInPreset.at(preset);
        // If A is in slot 1 and B in slot 2, registering A in slot 2 sets A to 2 and B to 0. Slot
        // 1 is then empty, since a skill has just one place in a preset.
        if (skill.code == code)
            held = slot;
        else if (held == slot)
            held = 0;
    }
}

void ResetPreset(PlayerData& player, int preset)
{
    for (GameData::Skill& skill : player.skillList)
        skill.*SlotInPreset.at(preset) = 0;
}

Materials PetSkillMaterials(const TableData::PetSkillInfo& row)
{
    // Materials::Of takes parallel lists, so "equip" is repeated for each entry: two pieces give
    // two types.
    const std::vector<std::string> types(row.equip.size(), "equip");
    return Materials::Of(types, row.equip, std::vector<double>(row.equipCount.begin(), row.equipCount.end()));
}

Attempt<GoodsReceipt> OpenPetSkill(PlayerData& player, const TableData::PetSkillInfo& row)
{
    GameData::PetSkill* skill = player.petSkillList.Find(row.code);
    if (!skill || skill->use)
        return {AlreadyOpened};

    const Materials materials = PetSkillMaterials(row);
    // A row that names no materials is refused, or else it would open for nothing.
    if (row.equip.empty() || materials.Check(player) == Materials::Refusal::Lacking)
        return {"펫 개방 재료가 부족합니다."};
    std::optional<GoodsReceipt> receipt = materials.Take(player);
    if (!receipt)
        return {MaterialsMismatch};

    skill->use = true;
    skill->level = 1;
    receipt->lists.insert(Upload::PetSkill);
    return {.result = *receipt};
}

const TableData::PetInfo* PetSkillPrice(const Tables& tables, const GameData::PetSkill& skill)
{
    // The row of the present level carries the price of the step to the next one.
    const TableData::PetInfo* row = tables.petInfoData.Find(skill.code, skill.level);
    return row && row->cost > 0 && Currency::Priced(row->costType) ? row : nullptr;
}

bool CanPay(const PlayerData& player, const TableData::PetInfo& price)
{
    return GameUtil::GetGoodsNameToValue(player.goods, price.costType) >= price.cost;
}

Attempt<> RaisePetSkill(PlayerData& player, const Tables& tables, GameData::PetSkill& skill)
{
    const TableData::PetInfo* price = PetSkillPrice(tables, skill);
    if (!price)
        return {LastLevelReached};
    if (!CanPay(player, *price))
        return {price->costType == "magic_stone" ? "마정석이 부족합니다." : TooFewSoulstones};
    // Paying is adding a negative amount. PetSkillPrice has already made sure that this currency
    // exists.
    Currency::Priced(price->costType)->Add(player.goods, -double{price->cost});
    ++skill.level;
    return {};
}

} // namespace game
