/*
 * Decides what may be opened and changes the player accordingly, without any view or upload. Both
 * purchases test first and write the opening last, and they answer with an Attempt that carries
 * either a refusal or the result. From that result the caller learns what to show and save. The
 * draw picks from the list of SystemsThatCanRise, which screens also use to tell whether a draw is
 * possible.
 */
#include "game/growth/opening_rules.h"

#include "game/core/rand_util.h"
#include "game/core/weighted_draw.h"
#include "game/data/materials.h"
#include "game/data/tables/tables.h"

namespace game {

bool IsOpened(const PlayerData& player, const TableData::ExOpenInfo& row)
{
    // A missing record reads as not opened; OpenWithMaterials then refuses it by itself.
    const GameData::Opening* opening = player.openingList.Find(row.type, row.index);
    return opening && opening->use;
}

Attempt<GoodsReceipt> OpenWithMaterials(PlayerData& player, const TableData::ExOpenInfo& row)
{
    if (IsOpened(player, row))
        return {AlreadyOpened};
    const Materials materials = Materials::Of(row);
    if (materials.Check(player) == Materials::Refusal::Lacking)
        return {"개방 재료가 부족합니다."};

    // Both records are looked up before the materials are taken, so nothing is spent when there is
    // nothing to mark as opened.
    GameData::Opening* opening = player.openingList.Find(row.type, row.index);
    GameData::Skill* skill = OpensSkill(row) ? player.GetCurrentSkill(row.code) : nullptr;
    if (!opening || (OpensSkill(row) && !skill))
        return {SkillWithoutRecord};
    // Check ruled out only the lack of materials, so Take may still give nothing.
    std::optional<GoodsReceipt> receipt = materials.Take(player);
    if (!receipt)
        return {MaterialsMismatch};

    opening->use = true;
    receipt->lists.insert(Upload::Opening);
    if (skill) {
        skill->own = true;
        // Level 0 becomes 1, while a level already at 5 stays.
        skill->level = std::max(skill->level, 1);
        receipt->lists.insert(Upload::Skill);
    }
    return {.result = *receipt};
}

std::vector<const TableData::SystemOpenInfo*> SystemsThatCanRise(const PlayerData& player, const Tables& tables)
{
    std::vector<const TableData::SystemOpenInfo*> systems;
    // A system without a record is passed over, on which OpenSystem relies.
    for (const TableData::SystemOpenInfo& row : tables.systemOpenInfoData)
        if (const auto* opening = player.systemOpeningList.Find(row.type); opening && opening->level < row.maxl_level)
            systems.push_back(&row);
    return systems;
}

Attempt<const TableData::SystemOpenInfo*> OpenSystem(PlayerData& player, const Tables& tables, GameRandom& random)
{
    const std::vector<const TableData::SystemOpenInfo*> candidates = SystemsThatCanRise(player, tables);
    if (candidates.empty())
        return {"모든 시스템이 최대치에 도달하였습니다."};
    if (player.goods.soulstone < SystemOpeningPrice)
        return {TooFewSoulstones};

    // The roll counts from 1, so it can lie beyond the sum of the rates. It then falls to the last candidate.
    constexpr auto rate = &TableData::SystemOpenInfo::success_rate;
    // The sum covers only the candidates. With rates 50, 30 and 20 a roll of 60.5 passes 50 and is
    // reached at 80, so the second rises. Once the first is at its last level, the sum is 50 and
    // the other two share the draw.
    const float roll = random.Range(0.f, TotalWeight<float>(candidates, rate)) + 1;
    const TableData::SystemOpenInfo* drawn = PickWeighted(candidates, rate, roll, RunningSum::Reaches);
    if (!drawn)
        drawn = candidates.back();

    // Find cannot fail here, as each candidate was chosen by its record.
    GameData::SystemOpening& opening = *player.systemOpeningList.Find(drawn->type);
    opening.use = true;
    ++opening.level;
    player.goods.soulstone -= SystemOpeningPrice;
    return {.result = drawn};
}

} // namespace game
