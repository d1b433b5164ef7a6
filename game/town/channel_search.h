#pragma once

#include "game/rooms/room_types.h"
#include "game/rooms/room_visit.h"

namespace game {

struct ChannelSearch {
    ChannelChoiceType channel;             ///< `Single` if none has room.
    std::vector<std::string_view> notices; ///< Source texts that tell the player why it is not the one asked for.
};

/// The channel to join among the lobby's rooms: the one asked for, else the one that the player comes from, else the
/// first listed that has room, else the lowest that nobody has opened.
ChannelSearch FindRoom(std::span<const RoomInfo> rooms, ChannelChoiceType current, ChannelChoiceType choice);

} // namespace game
