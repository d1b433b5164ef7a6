/*
 * Plays the gear part of the player's routine: it crafts, decides what to hold back, then turns
 * surplus copies, stones and pieces into stronger gear. TendGear is the way in and hands the other
 * steps to ModelPlayer. The steps pass nothing to each other except through the player, whose
 * goods, lists and savings they read and change. Gear lists are read as running from weakest to
 * best, so walks from the end meet the best first. `use` marks an item as obtained, `own` marks it
 * as worn.
 */
#include "game/core/constants.h"
#include "game/data/gear_kinds.h"
#include "game/data/items.h"
#include "game/data/materials.h"
#include "game/equipment/crafting_rules.h"
#include "game/equipment/equipment_rules.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/orora_rules.h"
#include "game/gear/ring_rules.h"
#include "game/growth/opening_rules.h"
#include "game/growth/skill_rules.h"
#include "programs/pace/habits.h"

namespace game::pace {
namespace {

using GameData::Gear, GameData::Ring, TableData::ManufactureInfo;

/// Weapons, armor and hats.
constexpr auto Equipment = std::span(GearKinds).first<3>();

/// Of the copies that the stage drops. The rest are synthesized.
constexpr double DismantledShare = 0.2;

/// Awakening stones are made only by someone whose equipment is this far beyond what they take.
constexpr int ItemsAheadToMelt = 6;
// Compared before a craft and not after it, so a craft that starts at 1499 may carry the stock
// past this number.
constexpr int EnoughAwakeningStones = 1500;

// Walks down from the end, so the highest placed item in use is the answer, whatever its level. At
// least one item must have `use` set, for nothing else stops the walk.
Gear& BestOf(OwnedList<Gear>& list)
{
    size_t place = list.size() - 1;
    while (!list[place].use)
        --place;
    return list[place];
}

// The toggle is reached only by an item that is not worn yet, so choosing the same item again
// changes nothing.
void Wear(ModelPlayer& player, const Gear& gear)
{
    if (!gear.own)
        ToggleWorn(player, gear.code);
}

bool IsWanted(ModelPlayer& player, const ManufactureInfo& recipe)
{
    if (recipe.type == CraftingType::Equip)
        return !FindGear(player, recipe.goodsType)->use;
    // The order of the tests matters: the first material is read only for a stone recipe while
    // stones are short. If that material is item 12, the best weapon must be item 18 or higher.
    return recipe.type == CraftingType::AwakenCoin && player.goods.awakenCoin < EnoughAwakeningStones &&
           GameUtil::GetItemNumber(BestOf(player.weaponList).code) >=
               GameUtil::GetItemNumber(recipe.material.front()) + ItemsAheadToMelt;
}

/// Copies are kept for all that is still to come, but stones only for what has its copies.
void PlanSavings(ModelPlayer& player)
{
    player.savings.clear();
    // Needs for the same code are not added up, the largest one counts: if one purchase takes 10
    // copies and another 30, 30 are saved.
    const auto saveFor = [&](const Materials& materials) {
        // A purchase with no gear among its materials passes at once, so its stones are saved from
        // the start.
        const bool hasCopies = std::ranges::all_of(
            materials.lines, [&](const Material& line) { return !line.IsGear() || line.Held(player) >= line.needed; });
        for (const Material& line : materials.lines)
            if (line.IsGear() || hasCopies)
                player.savings[line.code] = std::max<double>(player.savings[line.code], line.needed);
    };
    for (const TableData::ExOpenInfo& row : player.tables.exOpenInfoData)
        if (!IsOpened(player, row))
            saveFor(Materials::Of(row));
    for (const TableData::PetSkillInfo& row : player.tables.petSkillInfoData)
        if (!player.petSkillList.Find(row.code)->use)
            saveFor(PetSkillMaterials(row));
    for (const ManufactureInfo& recipe : player.tables.manufactureInfoData)
        if (IsWanted(player, recipe))
            saveFor(Materials::Of(recipe));
}

void CraftEquipment(ModelPlayer& player)
{
    // Each recipe is judged at its own turn, because a craft earlier in the loop may have met the
    // need of a later one.
    for (const ManufactureInfo& recipe : player.tables.manufactureInfoData)
        if (IsWanted(player, recipe))
            Craft(player, player.tables, recipe, player.random, "");
}

void UseSpareCopies(ModelPlayer& player)
{
    const int dropped = player.tables.stageInfoData.GetStageInfo(player.account.stage)->dropItemGrade;
    for (const GearKind& kind : Equipment) {
        // Grades count from 1 and places from 0.
        const std::string& drop = (player.*kind.list)[dropped - 1].code;
        // Of 20 spare copies, a share of 4 goes to Sample. This comes before the loop below, which
        // would otherwise take those copies for synthesis.
        if (const double spare = player.Spare(drop); spare >= CopiesOfASynthesis)
            Dismantle(player, player.tables, drop, player.Sample(spare * DismantledShare));
        for (const Gear& gear : player.*kind.list)
            if (gear.count >= CopiesOfASynthesis)
                Synthesize(player, player.tables, gear.code,
                           static_cast<int>(player.Spare(gear.code)) / CopiesOfASynthesis);
    }
}

/// Each kind's share of the stones goes to its best item, and from there down. Then the strongest is worn.
void EnhanceEquipment(ModelPlayer& player)
{
    // Split before anything is spent, so 900 spare stones give each kind 300, and what one kind
    // leaves over does not pass to the next.
    const double share = player.Spare("magic_stone") / Equipment.size();
    for (const GearKind& kind : Equipment) {
        OwnedList<Gear>& list = player.*kind.list;
        double magicStones = share;
        const auto enhance = [&](const Gear& gear) {
            const std::optional<UpgradeInfo> price = GetUpgradeInfo(player.tables, gear);
            // An awakening is paid from the common stock of awakening stones, which the kinds use
            // up in turn. Only the other levels draw on the kind's own budget.
            if (!price || price->cost > (price->IsAwakening() ? player.Spare("awaken_coin") : magicStones))
                return false;
            magicStones -= price->IsAwakening() ? 0 : price->cost;
            return Enhance(player, player.tables, gear.code);
        };
        for (size_t place = list.size(); place-- > 0;) {
            while (list[place].use && enhance(list[place]))
                player.Count(QuestType::QUEST_EQUIP_LEVEL_UP);
            // An unfinished item ends the walk, even when it could not be paid for. Weaker items
            // get stones only once all better ones in use are at the last level.
            if (list[place].use && list[place].level < IntDefine::MaxEquipLevel)
                break;
        }
        // Compared by attack at the present level, because a weaker item with many levels can beat
        // a new one with few. Items not in use count as 0.
        Wear(player, *std::ranges::max_element(list, {}, [&](const Gear& gear) {
                 return gear.use ? FindGearInfo(player.tables, gear.code, gear.level)->ownAtk : 0;
             }));
    }
}

/// From the best down. Copies beyond what its levels will take become force stones.
void EnhanceOroras(ModelPlayer& player)
{
    for (size_t place = player.ororaList.size(); place-- > 0;) {
        GameData::Orora& orora = player.ororaList[place];
        // Reckons one copy for each level still to come: with eight copies and five levels to go,
        // three are dismantled.
        Ororas::Dismantle(player, player.tables, orora, orora.count - (IntDefine::MaxOroraLevel - orora.level));
        while (orora.count > 0 && player.Spare(orora.code) > 0 && player.Spare("buff_coin") > 0 &&
               Ororas::Enhance(player, player.tables, orora) == Enhancement::Raised) {
        }
    }
    Wear(player, BestOf(player.ororaList));
}

/// Crafts the best ring that can be paid, if it is sure to beat the weakest that is worn, and puts it in that one's
/// place.
void CraftRing(ModelPlayer& player)
{
    std::vector<Ring*> worn;
    for (Ring& ring : player.ringList)
        if (ring.own)
            worn.push_back(&ring);
    // With a place still free there is nothing to beat and nothing to take off, which the null
    // stands for.
    Ring* weakest = worn.size() < Rings::MostWorn ? nullptr : std::ranges::min(worn, {}, &Ring::code);

    const auto recipes = player.tables.manufactureInfoData.Where(&ManufactureInfo::type, CraftingType::RingEquip);
    for (const ManufactureInfo* recipe : recipes | std::views::reverse) {
        // Recipes come in falling order here, so the first that is no better ends the search. If
        // ring 4 is the weakest, 6 and 5 are tried and 4 stops it. The table must list them by
        // rising index.
        if (weakest && recipe->index <= GameUtil::GetItemNumber(weakest->code))
            return;
        if (const std::optional<Crafted> crafted = Craft(player, player.tables, *recipe, player.random, "")) {
            if (weakest) {
                // The old ring comes off before it is dismantled and before the new one goes on.
                Rings::ToggleWorn(player, *weakest);
                Rings::Dismantle(player, player.tables, *weakest);
            }
            Rings::ToggleWorn(player, *crafted->ring);
            return;
        }
    }
}

void TendRings(ModelPlayer& player)
{
    if (!player.HasPassed(player.tables.commonData.GetRingUnlockStage()))
        return;
    // Crafting goes first, so that a ring just put on gets its enhancement in the same visit. Each
    // worn ring gets one call.
    CraftRing(player);
    for (Ring& ring : player.ringList)
        if (ring.own)
            Rings::Enhance(player, player.tables, ring, player.random);
}

void OpenBundles(ModelPlayer& player)
{
    if (player.goods.artifactCoin > 0)
        Artifacts::OpenBundles(player, player.tables, static_cast<int>(player.goods.artifactCoin), player.random);
}

/// The pieces of a full artifact, and those of the supply raid's, become powder.
void DismantleSparePieces(ModelPlayer& player)
{
    for (GameData::Artifact& artifact : player.artifactList)
        if (Artifacts::IsAtMaximum(player.tables, artifact) || artifact.artifactType == "AddDropSupply")
            Artifacts::Dismantle(player, player.tables, artifact);
}

void EnhanceArtifacts(ModelPlayer& player)
{
    // The comparison leans on the order of the enumerators: any result up to `Failed` leads to
    // another attempt, and one beyond it ends the grade. A failed roll is thus no reason to stop.
    for (GameData::Artifact& artifact : player.artifactList)
        for (int grade = 1; grade <= Artifacts::Grades; ++grade)
            while (Artifacts::Enhance(player, player.tables, artifact, grade, player.random) <= Enhancement::Failed) {
            }
}

} // namespace

void TendGear(ModelPlayer& player)
{
    player.Use(System::Crafting, [&] { CraftEquipment(player); });
    // Must follow the crafting, since IsWanted decides both what is crafted and what is saved for.
    // Planned earlier, the savings would still hold materials for items just made.
    PlanSavings(player);
    player.Follow({{System::Equipment, UseSpareCopies},
                   {System::Equipment, EnhanceEquipment},
                   {System::Orora, EnhanceOroras},
                   {System::Rings, TendRings},
                   {System::Artifacts, OpenBundles},
                   {System::Artifacts, DismantleSparePieces},
                   {System::Artifacts, EnhanceArtifacts}});
}

} // namespace game::pace
