/*
 * Joins two waiting saves into one and builds the log texts for the mutation fights. Lists and
 * flags add up, while a purchase, refresh time or tag is replaced only by a newer one that isn't
 * empty.
 */
#include "game/server/change.h"

#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game {

void Change::Merge(const Change& newer)
{
    lists.insert(newer.lists.begin(), newer.lists.end());
    money |= newer.money;
    // The line break needs text on both sides: "a" and "b" become two lines, "" and "b" just "b".
    log += (log.empty() || newer.log.empty() ? "" : "\n") + newer.log;
    // No two purchases meet here: each begins by sending all that waits.
    if (!newer.payIdx.empty())
        payIdx = newer.payIdx;
    if (!newer.lastRefresh.empty())
        lastRefresh = newer.lastRefresh;
    withAllElse |= newer.withAllElse;
    if (!newer.tag.empty())
        tag = newer.tag;
}

Change MutationClear()
{
    return {.log = "mutation"};
}

Change Mutation2Clear()
{
    const DBData::DailyResetDungeon* plays = DataManager::Instance()->dailyDungeonList.Find("mutation2");
    return {.log = Tr("mutation_티어등급_횟수 ({0}/{1})", plays ? plays->playCount : 0,
                      TableManager::Instance()->commonData.GetMutation2LimitCount())
                       .ToString()};
}

} // namespace game
