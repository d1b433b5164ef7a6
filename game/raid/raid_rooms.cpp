/*
 * Turns a raid's settings into a room's options and back, keeps the lobby's list of raids, and
 * tells why a room cannot be joined. Options writes the properties that Of reads, so a key changed
 * in one must change in the other.
 */
#include "game/raid/raid_rooms.h"

#include "game/rooms/room_visit.h"

#include <fmt/chrono.h>

namespace game {

RaidRoom RaidRoom::Of(const RoomInfo& room)
{
    const Properties& said = room.properties;
    return {said.Number("Code"), said.Text("RoomName"), said.Number("Level"),
            said.Text("ChatID"), said.Text("PassWD"),   said.Text("Mode") == "single"};
}

RoomOptions RaidRoom::Options(int maxPlayers) const
{
    RoomOptions options{.maxPlayers = isSingle ? 1 : maxPlayers, .isOpen = !isSingle, .isVisible = !isSingle};
    options.properties.values = {{"Code", std::to_string(code)},
                                 {"RoomName", title},
                                 {"Level", std::to_string(level)},
                                 {"ChatID", chatId},
                                 {"PassWD", entryCode},
                                 {"Mode", isSingle ? "single" : "multi"}};
    for (const auto& [key, value] : options.properties.values)
        options.lobbyKeys.push_back(key);
    return options;
}

// Holds the day of the month and the time, so code 7 on the 15th at 09:30:05 gives the prefix and
// 15093005_7.
std::string RaidRoom::NameAt(std::chrono::sys_seconds utc) const
{
    return fmt::format("{}{:%d%H%M%S}_{}", RaidRoomPrefix, fmt::gmtime(utc.time_since_epoch().count()), code);
}

void MergeRaidRooms(std::vector<RoomInfo>& listed, std::span<const RoomInfo> update)
{
    for (const RoomInfo& room : update) {
        if (const auto known = std::ranges::find(listed, room.name, &RoomInfo::name); known != listed.end())
            *known = room;
        else if (room.name.starts_with(RaidRoomPrefix))
            listed.push_back(room);
    }
    // Comes after the merge, as a room that has shut is first overwritten with its new state and
    // then dropped for it.
    std::erase_if(listed, [](const RoomInfo& room) { return !room.isOpen || !room.isVisible || room.maxPlayers == 0; });
}

// The first reason that holds is told, so the order counts: a full room whose game has begun is
// called started, not full.
std::string_view RefusalToJoin(const RoomInfo& room, std::string_view currentRoomName)
{
    if (room.name == currentRoomName)
        return "이미 접속중인 방입니다.";
    if (room.playerCount == 0 || room.maxPlayers == 0 || !room.properties.Has("RoomName"))
        return "방이 존재하지 않습니다.";
    if (!room.isVisible)
        return "방에 입장 할 수 없습니다.";
    if (!room.isOpen)
        return "게임이 이미 시작되었습니다.";
    if (room.playerCount >= room.maxPlayers)
        return "방에 인원이 가득차있어서 입장할 수 없습니다.";
    if (currentRoomName == OfflineRoomName)
        return "싱글모드에서는 방 입장이 불가합니다.";
    return "";
}

} // namespace game
