#pragma once

#include "game/rooms/room_types.h"

namespace game {

/// What a raid's room says of itself in its properties, all of which the lobby sees.
struct RaidRoom {
    int code = 0; ///< Keeps apart the names of rooms that are made in the same second.
    std::string title;
    int level = 0;
    std::string chatId;
    std::string entryCode; ///< Empty if it has none.
    bool isSingle = false;

    static RaidRoom Of(const RoomInfo& room);
    /// A single player's room is shut and unlisted.
    RoomOptions Options(int maxPlayers) const;
    std::string NameAt(std::chrono::sys_seconds utc) const;
};

/// Works one of the lobby's updates into the list of the raids that still wait for members.
void MergeRaidRooms(std::vector<RoomInfo>& listed, std::span<const RoomInfo> update);

/// The source text of why a player who is in the room of that name, or in none, cannot join; empty if he can.
std::string_view RefusalToJoin(const RoomInfo& room, std::string_view currentRoomName);

} // namespace game
