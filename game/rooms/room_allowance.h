#pragma once

#include "engine/app/platform.h"
#include "game/core/allowance.h"
#include "game/rooms/room_rules.h"

namespace game {

/// How much a player may still ask of the rooms. It grows back with time, and belongs to the player rather than to a
/// connection, so neither sending faster nor connecting anew earns more.
class RoomAllowance {
public:
    enum class Verdict { Allowed, Skipped, TooMuch };

    RoomAllowance();

    /// Adds what has grown back since the last time.
    void Refill(UtcTime now);
    /// Calls and positions beyond the allowance are skipped. Nothing else can be, as the sender counts on it.
    Verdict Spend(const RoomRequest& request, bool isInRaid);
    bool IsWhole() const;

private:
    enum Share { Upheavals, Chores, TownRelays, RaidRelays, ShareCount };

    static Share ShareOf(const RoomRequest& request, bool isInRaid);

    std::array<Allowance, ShareCount> shares;
};

} // namespace game
