#pragma once

#include "engine/routine/waits.h"
#include "game/data/reward_grant.h"
#include "game/server/reply.h"

namespace game {

/// Names what has changed in the player's records: `{.lists = {Upload::Skill}, .money = true}`.
/// The records themselves are read when the save goes out.
struct Change {
    std::set<Upload> lists;
    bool money = false;
    std::string log;          ///< For the server's records: what the save is for, a line for each deed.
    std::string payIdx;       ///< The purchase whose goods these are.
    std::string lastRefresh;  ///< The server's time at which the daily lists were renewed.
    bool withAllElse = false; ///< Whatever else has changed since it was last saved goes along, announced or not.
    std::string tag;          ///< See `Call`.

    static Change Of(const GoodsReceipt& receipt) { return {.lists = receipt.lists, .money = receipt.GoodsChanged()}; }

    bool IsEmpty() const { return lists.empty() && !money && payIdx.empty() && lastRefresh.empty() && !withAllElse; }
    /// Makes one save of the two. It has room for one tag, the newest.
    void Merge(const Change& newer);
};

/// Each name is the log text of the save that pays for that dungeon.
NAMED_ENUM(DungeonType, Building, Supply, Defense, InfiniteDefense)

/// The log texts for the saves that end a fight with the mutation boss, in its first and second stage.
Change MutationClear();
Change Mutation2Clear();

/// How the first attempt at a save has ended. Await it or drop it.
using Saving = Answer<Reply<>>;

} // namespace game
