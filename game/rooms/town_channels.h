#pragma once

#include "game/rooms/room_types.h"
#include "game/rooms/room_visit.h"

// The town's channels among the lobby's rooms.

namespace game {

/// "Town_3", or the offline room's name.
std::string RoomOfChannel(ChannelChoiceType channel);
/// `None` for a room that is not one of the nineteen.
ChannelChoiceType ChannelOfRoom(std::string_view name);

/// No more than a channel holds; 0 for one that nobody has opened.
int ChannelPlayerCount(std::span<const RoomInfo> rooms, ChannelChoiceType channel);
/// A channel that has been closed counts as full.
bool IsChannelFull(std::span<const RoomInfo> rooms, ChannelChoiceType channel);

} // namespace game
