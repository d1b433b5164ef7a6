/*
 * Works out which tower floor comes next, what it holds and what clearing it pays, from the tables
 * and the player's dungeon record. The record's maxStage is the floor to play next, not the last
 * one beaten, so Clear reads it through NextFloor before it writes the floor above. Nothing here
 * compares a floor with LastFloor; that is left to the caller.
 */
#include "game/dungeons/tower_rules.h"

namespace game {

int64_t Tower::NextFloor(const PlayerData& player) const
{
    const DBData::Dungeon* record = player.dungeonList.Find(RecordName());
    return std::max<int64_t>(record ? record->maxStage : 1, 1);
}

int64_t Tower::LastFloor() const
{
    return isPrison ? tables.commonData.GetLastPrisonFloor() : tables.commonData.GetLastBuildingFloor();
}

const TableData::TowerData& Tower::Floors() const
{
    if (isPrison)
        return tables.dungeonPrisonInfoData;
    return tables.dungeonBuildingData;
}

TableData::TowerFloor Tower::Floor(int64_t round) const
{
    const TableData::TowerFloor* row = isPrison ? tables.dungeonPrisonInfoData.GetDungeonPrison(round)
                                                : tables.dungeonBuildingData.GetDungeonBuildings(round);
    if (!row)
        row = Floors().Last();
    TableData::TowerFloor floor = row ? *row : TableData::TowerFloor{};
    // A row borrowed from the last floor carries that floor's number, so the number asked for is
    // put back. Clear adds one to it to open the next floor.
    floor.round = static_cast<int>(round);
    return floor;
}

std::optional<std::string> Tower::Promotion(const TableData::TowerFloor& floor) const
{
    const TableData::CommonData& common = tables.commonData;
    const TableData::Common* grade =
        isPrison ? common.GetAuthorityGrade(floor.round + 1) : common.GetJobGrade(floor.round + 1);
    // A repeated title means no promotion.
    if (!grade || grade->title.empty() || grade->title == floor.grade)
        return std::nullopt;
    return grade->title;
}

GoodsReceipt Tower::Clear(PlayerData& player) const
{
    const TableData::TowerFloor floor = Floor(NextFloor(player));
    DBData::Dungeon& record = DungeonRecord(player, RecordName());
    record.stage = record.maxStage = floor.round + 1;

    GoodsReceipt receipt{.lists = {Upload::Dungeon}};
    GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine(floor.goodsType, floor.goodsCode, floor.goodsCount),
                               receipt);
    return receipt;
}

} // namespace game
