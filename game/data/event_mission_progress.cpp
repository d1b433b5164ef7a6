/*
 * Adds points to one of today's event missions and publishes the change, unless the missions are
 * locked, the player or the table lacks this one, or its goal is already met.
 */
#include "game/data/event_mission_progress.h"

#include "engine/app/numbers.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {

void AddEventQuestTodayProgressPoint(std::string_view missionCode, int64_t points)
{
    DataManager& player = *DataManager::Instance();
    GameData::Quest* mission = player.GetEventQuestTodayInfo(missionCode);
    const TableData::Quest* row = TableManager::Instance()->eventQuestData.GetQuestData(missionCode);
    if (player.IsMenuLock(MenuLock::EVENT2_SEASON_PASS_LOCK) || !mission || !row || mission->progress >= row->goal)
        return;

    // With a goal of 10, 8 and 5 more points stop at 10, and the event carries true. The check
    // above keeps a finished mission from publishing that again.
    mission->progress = std::min<int64_t>(SaturatingAdd(mission->progress, points), row->goal);
    Publish(List::EventQuest, mission->progress == row->goal);
}

} // namespace game
