/*
 * Keeps two small records about the signed-in player: the kills counted in the monster book, and
 * the kinds of goods that have dropped but are not saved yet.
 */
#include "game/data/data_manager.h"

#include "engine/base/numbers.h"

namespace game {

DataManager::DataManager() = default;
DataManager::~DataManager() = default;

void DataManager::AddBookCount(int64_t monster)
{
    GameData::Book* entry = GetBookInfo(monster);
    if (!entry)
        return;

    entry->count = SaturatingAdd(entry->count, 1);
    // Level 0 marks a monster without a kill so far. Its first kill lifts it to 1 and raises the
    // event; later kills only count.
    if (entry->level == 0) {
        entry->level = 1;
        bookRegistered();
    }
}

void DataManager::SetDropGoodsType(GoodsType kind, bool isUnsaved)
{
    if (isUnsaved)
        unsavedDrops.insert(kind);
    else
        unsavedDrops.erase(kind);
}

} // namespace game
