/*
 * Finds a step's saved record and its table row under the same key, then raises the progress and
 * publishes whether the goal is now met.
 */
#include "game/data/tutorial_progress.h"

#include "engine/app/numbers.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {

void AddTutorialProgressPoint(std::string_view stepCode, int points)
{
    OwnedList<DBData::Tutorial>& steps = DataManager::Instance()->tutorials;
    if (std::ranges::none_of(steps, [](const auto& step) { return step.type.empty() && !step.isAchieve; }))
        return;

    DBData::Tutorial* step = steps.Find("", stepCode);
    const TableData::Tutorial* row = TableManager::Instance()->tutorialData.Find("", stepCode);
    if (!step || !row || step->progress == row->goal)
        return;

    // With progress 8, goal 10 and 5 points, this stores 10 and publishes true.
    step->progress = std::min(SaturatingAdd(step->progress, points), row->goal);
    Publish(List::Tutorial, step->progress == row->goal);
}

} // namespace game
