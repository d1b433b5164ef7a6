/*
 * Decides from the player's records and the tables whether a reward, an upgrade or an opening is
 * waiting. The checks only read, so they need no order of calls and can be repeated freely. Those
 * over rows or records stop at the first that qualifies. The three passes share
 * `HasClaimableStep`, and the quests are told apart by `QuestKinds`.
 */
#include "game/data/red_dot_checks.h"

#include "engine/base/numbers.h"
#include "game/data/materials.h"
#include "game/data/pass_progress.h"
#include "game/data/tables/tables.h"
#include "game/data/upgrade_cost.h"

namespace game {
namespace {

// Exactly this many is enough, as the check compares with `>=`.
constexpr double SystemOpeningSoulstones = 300'000;

/// Openings take no other currencies.
constexpr std::string_view OpeningCurrencies[] = {"gold", "dia", "magic_stone", "soul_stone", "mileage", "moon_stone"};

// Ties a quest type to the table of its goals and the list of its progress. Two types share one
// table, so rows must also be filtered by type.
struct QuestKind {
    std::string_view type;
    TableData::QuestData Tables::* table;
    OwnedList<GameData::Quest> PlayerData::* list;
};

constexpr QuestKind QuestKinds[] = {
    {"work", &Tables::questData, &PlayerData::questList},
    {"daily_work", &Tables::questData, &PlayerData::questTodayList},
    {"daily_event", &Tables::eventQuestData, &PlayerData::eventQuestTodayList},
};

bool IsFitForAnOpening(const Material& line)
{
    // Money must be in one of the currencies above; for an item it is enough that the line has a
    // type.
    return line.IsMoney() ? std::ranges::count(OpeningCurrencies, line.code) > 0 : !line.type.empty();
}

/// An opening that costs nothing is not pointed to.
bool HasMaterials(const PlayerData& player, const TableData::ExOpenInfo& row)
{
    const Materials materials = Materials::Of(row);
    // `all_of` is true for a row without any lines, so it takes the `any_of` to turn such a row
    // down.
    return materials.AreHeld(player) && std::ranges::all_of(materials.lines, IsFitForAnOpening) &&
           std::ranges::any_of(materials.lines, &Material::IsCost);
}

bool HasClaimableStep(const OwnedList<GameData::PassState>& steps, const PassProgress& pass)
{
    return std::ranges::any_of(steps, [&](const GameData::PassState& step) {
        // With the free reward taken and the paid one not, a step is done while the pass is
        // unpaid, and waits again once it is paid.
        const bool isClaimed = step.isFreeReceive && (step.isPayReceive || !pass.isPaid);
        return !isClaimed && pass.HasReached(step);
    });
}

} // namespace

bool GetOpeningRedDotCheck(const PlayerData& player, const Tables& tables, std::string_view type)
{
    const auto canBeOpened = [&](const TableData::ExOpenInfo* row) {
        const GameData::Opening* opening = player.openingList.Find(type, row->index);
        // A row without a record counts as not yet opened.
        return !(opening && opening->use) && HasMaterials(player, *row);
    };
    return player.openingList.IsLoaded() &&
           std::ranges::any_of(tables.exOpenInfoData.GetOpeningList(type), canBeOpened);
}

bool GetOpeningSystemRedDotCheck(const PlayerData& player, const Tables& tables)
{
    const auto canRise = [&](const TableData::SystemOpenInfo& row) {
        // Without a record the level is 0. At the highest level there is nothing left to raise.
        const GameData::SystemOpening* opening = player.systemOpeningList.Find(row.type);
        return (opening ? opening->level : 0) < row.maxl_level;
    };
    return player.systemOpeningList.IsLoaded() && player.goods.soulstone >= SystemOpeningSoulstones &&
           player.account.maxStage > tables.commonData.GetSystemOpeningUnlockStage() &&
           std::ranges::any_of(tables.systemOpenInfoData, canRise);
}

bool GetUpgradeGoldRedDotCheck(const PlayerData& player, const Tables& tables, int addLevel)
{
    return std::ranges::any_of(player.statusList, [&](const GameData::Status& stat) {
        // A cost of 0 stands for nothing to buy. Without the test for it, any amount of gold would
        // cover it.
        const double cost = IsWorthUpgrading(tables, stat) ? GetUpgradeCost(tables, stat, addLevel) : 0;
        return cost > 0 && player.goods.gold >= cost;
    });
}

bool GetQuestRedDotCheck(const PlayerData& player, const Tables& tables, std::string_view questType)
{
    const QuestKind* kind = std::ranges::find(QuestKinds, questType, &QuestKind::type);
    if (kind == std::end(QuestKinds))
        return false;

    return std::ranges::any_of(tables.*kind->table, [&](const TableData::Quest& row) {
        const GameData::Quest* quest = (player.*kind->list).Find(row.code);
        // With 200 in `achieve` and a goal of 100, a reward waits from a progress of 300. A goal
        // below 1 counts as 1, or a quest without progress would always be ready. The saturating
        // sum cannot wrap round to a negative number.
        return row.questType == questType && quest &&
               quest->progress >= SaturatingAdd<int64_t>(quest->achieve, std::max(row.goal, 1));
    });
}

bool GetDayPassRedDotCheck(const PlayerData& player, const Tables& tables)
{
    return HasClaimableStep(player.dayPassStates, PassProgress::Of(player, tables, "day"));
}

bool GetSeasonPassRedDotCheck(const PlayerData& player, const Tables& tables)
{
    // While the server has the pass shut, steps that are still held from before show nothing.
    return !player.IsMenuLock(MenuLock::SEASON_PASS_LOCK) &&
           HasClaimableStep(player.seasonPassStates, PassProgress::Of(player, tables, "season"));
}

bool GetEventPassRedDotCheck(const PlayerData& player, const Tables& tables)
{
    return !player.IsMenuLock(MenuLock::EVENT_SEASON_PASS_LOCK) &&
           HasClaimableStep(player.eventPassStates, PassProgress::Of(player, tables, "event"));
}

bool GetContentKeyRedDotCheck(const PlayerData& player, const Tables& tables)
{
    const TableData::Common* unlock = tables.commonData.GetStageUnLock("content");
    // Without the row the dungeons count as closed.
    return unlock && player.account.maxStage > Saturate<int64_t>(unlock->value1) && player.goods.key > 0;
}

} // namespace game
