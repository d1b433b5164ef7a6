#pragma once

#include "game/rooms/room_wire.h"

// What a member may ask for. The service enforces it, and the client keeps to it.

namespace game {

/// In a town any member can take the master's role, so the role gives no power over the room or its members there.
enum class RoomKind { Town, Raid, Offline };

/// None if no room may have this name.
std::optional<RoomKind> KindOfRoom(std::string_view name);

/// The room as it is opened, or none if the options are out of bounds. A town's channel is the same whoever opens it.
std::optional<RoomOptions> AcceptedOptions(std::string_view name, RoomOptions asked);

/// Each member numbers the objects that it makes within a range of its own, so it need not ask for an id.
constexpr int ViewIdsPerMember = 10'000;
constexpr int LastActorNumber = 200'000;

/// How many copies of a template one member, or the room itself, may have. It is 0 for what is not networked there.
int MostCopies(RoomKind kind, std::string_view templateName, bool isRoomObject);
constexpr size_t MostObjectsInRoom = 400;

/// False for what is not finite, or so far out that sums with it might overflow.
bool IsWithinWorld(Vec2 position);
size_t ArgumentBytes(const room_request::Call& call);
bool IsWithinLimits(const room_request::Call& call);

/// Valid UTF-8 of a limited length, without markup or control characters.
std::string PlainNickName(std::string_view nickName);

} // namespace game
