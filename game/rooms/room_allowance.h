#pragma once

#include "engine/app/platform.h"
#include "game/core/allowance.h"
#include "game/rooms/room_rules.h"

namespace game {

/// How much a player may still ask of the rooms, beside calls and positions. It grows back with time, and belongs to
/// the player rather than to a connection, so neither sending faster nor connecting anew earns more.
class RoomAllowance {
public:
    /// Adds what has grown back since the last time.
    void Refill(UtcTime now);
    /// False if it is too much.
    bool Spend(const RoomRequest& request, bool isInRaid);
    bool IsWhole() const { return upheavals.IsWhole() && chores.IsWhole(); }

private:
    Allowance upheavals{5, 50};  ///< What costs the service or the others much, as a list, a join or a new avatar does.
    Allowance chores{100, 1000}; ///< Pings, removals, and the making of a raid's monsters.
};

/// The bytes that a member may have relayed, when the room has so many places. All shares together fit into what the
/// service lets wait for a client, so no flood can cut the others off.
Allowance ShareOfRelays(int places);
/// What a request takes of that: nothing unless it is a call or a position.
size_t RelayedBytes(const RoomRequest& request);

} // namespace game
