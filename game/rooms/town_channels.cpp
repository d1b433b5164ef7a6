/*
 * Ties the town's channels to room names and reads their state from the lobby's list.
 * `RoomOfChannel` alone makes the names, and the other lookups compare with what it gives.
 */
#include "game/rooms/town_channels.h"

namespace game {
namespace {

const RoomInfo* Listed(std::span<const RoomInfo> rooms, ChannelChoiceType channel)
{
    const auto found = std::ranges::find(rooms, RoomOfChannel(channel), &RoomInfo::name);
    return found == rooms.end() ? nullptr : &*found;
}

} // namespace

std::string RoomOfChannel(ChannelChoiceType channel)
{
    if (channel == ChannelChoiceType::Single)
        return std::string(OfflineRoomName);
    return fmt::format("{}{}", TownRoomPrefix, static_cast<int>(channel));
}

ChannelChoiceType ChannelOfRoom(std::string_view name)
{
    // Whole names are compared and no number is parsed, so "Town_03" and "Town_20" both give
    // `None`.
    for (int number = 1; number <= TownChannelCount; ++number)
        if (RoomOfChannel(ChannelChoiceType{number}) == name)
            return ChannelChoiceType{number};
    return ChannelChoiceType::None;
}

int ChannelPlayerCount(std::span<const RoomInfo> rooms, ChannelChoiceType channel)
{
    const RoomInfo* room = Listed(rooms, channel);
    return room ? std::clamp(room->playerCount, 0, TownChannelPlayerCount) : 0;
}

bool IsChannelFull(std::span<const RoomInfo> rooms, ChannelChoiceType channel)
{
    const RoomInfo* room = Listed(rooms, channel);
    // A limit of 0 is full even with nobody inside, as 0 >= 0. An unlisted channel is not full.
    return room && (!room->isOpen || room->playerCount >= std::min(room->maxPlayers, TownChannelPlayerCount));
}

} // namespace game
