#include "programs/pace/rewards.h"

#include "game/core/parse_number.h"

namespace game::pace {
namespace {

// Estimates: the newcomer's missions are done two a stage at first and spread out after that, and an hour of play
// makes this many hits.
constexpr int LastBusyStage = 10;
constexpr int MissionsPerBusyStage = 2;
constexpr int StagesPerLaterMission = 3;
constexpr int HitsADay = 10000;

int StageOfMission(int mission)
{
    const int later = mission - LastBusyStage * MissionsPerBusyStage;
    return later > 0 ? LastBusyStage + later * StagesPerLaterMission : 1 + (mission - 1) / MissionsPerBusyStage;
}

void ClaimPassStep(ModelPlayer& player, std::string_view pass, int step)
{
    if (const TableData::PassInfo* row = player.tables.passInfoData.GetPassInfo(pass, step))
        player.Receive(row->freeGoodsType, row->freeGoodsCode, row->freeGoodsCount);
}

} // namespace

void ClaimStageRewards(ModelPlayer& player, int clearedStage)
{
    const Tables& tables = player.tables;

    int mission = 0;
    for (const TableData::Tutorial& row : tables.tutorialData)
        if (row.type.empty() && StageOfMission(++mission) == clearedStage)
            player.Receive(row.compensation_type, row.compensation_type, row.compensation);

    if (const int goal = tables.commonData.GetPassGoal("season"); clearedStage % goal == 0)
        ClaimPassStep(player, "season", clearedStage / goal);

    for (const TableData::TowerFloor& floor : tables.dungeonBuildingData)
        if (ParseNumber<int>(floor.recommend) == clearedStage)
            player.Receive(floor.goodsType, floor.goodsCode, floor.goodsCount);
}

void ClaimDailyRewards(ModelPlayer& player, int day)
{
    const Tables& tables = player.tables;

    if (const TableData::AttendanceInfo* row = tables.attendanceInfoData.GetAttendance(day))
        player.Receive(row->goods_type, row->goods_code, row->goods_count);

    for (const TableData::Quest& row : tables.questData)
        if (row.questType == "daily_work")
            player.Receive(row.compensationType, row.compensationType, row.compensation);

    for (int step = 1; step <= HitsADay / tables.commonData.GetPassGoal("day"); ++step)
        ClaimPassStep(player, "day", step);
}

} // namespace game::pace
