#pragma once

#include "engine/app/geometry.h"
#include "game/rooms/room_types.h"

// What travels between the room service and its clients. A batch is any number of requests, or of notices, one after
// the other: each is the byte of its place in the variant and then its members in order. Batches can be joined.

namespace game {

constexpr std::string_view RoomServicePath = "/rooms";
/// In the query of the socket's address, where a service that doesn't know of it passes it over.
constexpr std::string_view RoomApplicationKey = "app";

/// The service lets a client send twice as many batches as it ever means to.
constexpr int RoomBatchesPerSecond = 20;
constexpr size_t MostRoomBatchBytes = 16 << 10;

/// From a client to the service.
namespace room_request {

/// Comes first. Only players of the same version meet.
struct Hello {
    std::string gameVersion;
    FIELDS(gameVersion)
};

struct Ping {};

struct Describe {
    std::string nickName;
    bool isBackground = false;
    FIELDS(nickName, isBackground)
};

struct JoinLobby {};

struct Enter {
    std::string name;
    bool mayJoin = false;
    bool mayCreate = false;
    RoomOptions options;
    FIELDS(name, mayJoin, mayCreate, options)
};

struct Leave {};

struct SetAccess {
    bool isOpen = false;
    bool isVisible = false;
    int maxPlayers = 0;
    FIELDS(isOpen, isVisible, maxPlayers)
};

struct SetMaster {
    int actorNumber = 0;
    FIELDS(actorNumber)
};

struct PutOut {
    int actorNumber = 0;
    FIELDS(actorNumber)
};

struct Create {
    int viewId = 0;
    bool isRoomObject = false;
    std::string templateName;
    Vec2 position;
    FIELDS(viewId, isRoomObject, templateName, position)
};

struct Destroy {
    int viewId = 0;
    FIELDS(viewId)
};

struct Move {
    int viewId = 0;
    Vec2 position;
    FIELDS(viewId, position)
};

struct Call {
    int viewId = 0;
    std::string name;
    To target = To::Others;
    int actorNumber = 0; ///< For `To::Member`.
    std::vector<std::string> arguments;
    FIELDS(viewId, name, target, actorNumber, arguments)
};

} // namespace room_request

/// From the service to a client.
namespace room_notice {

struct Welcome {};

struct Pong {};

/// The service is about to hang up.
struct Farewell {
    DisconnectCause cause = DisconnectCause::Other;
    FIELDS(cause)
};

struct RoomList {
    bool isFirst = false;
    std::vector<RoomInfo> rooms;
    FIELDS(isFirst, rooms)
};

struct Joined {
    bool isCreator = false;
    RoomInfo room;
    std::vector<RoomMember> members;
    int localNumber = 0;
    int masterNumber = 0;
    FIELDS(isCreator, room, members, localNumber, masterNumber)
};

struct JoinFailed {};

struct Left {};

struct MemberEntered {
    RoomMember member;
    FIELDS(member)
};

struct MemberChanged {
    RoomMember member;
    FIELDS(member)
};

/// Its objects go with it.
struct MemberLeft {
    int actorNumber = 0;
    int masterNumber = 0; ///< From now on.
    FIELDS(actorNumber, masterNumber)
};

struct MasterSwitched {
    int masterNumber = 0;
    FIELDS(masterNumber)
};

struct Created {
    int viewId = 0;
    int ownerNumber = 0; ///< 0 for the room's own.
    std::string templateName;
    Vec2 position;
    FIELDS(viewId, ownerNumber, templateName, position)
};

using AccessChanged = room_request::SetAccess;
using Destroyed = room_request::Destroy;
using Moved = room_request::Move;

struct Called {
    int viewId = 0;
    std::string name;
    int sender = 0;
    bool isFromController = false; ///< When the service got it.
    std::vector<std::string> arguments;
    FIELDS(viewId, name, sender, isFromController, arguments)
};

} // namespace room_notice

using RoomRequest = std::variant<room_request::Hello, room_request::Ping, room_request::Describe,
                                 room_request::JoinLobby, room_request::Enter, room_request::Leave,
                                 room_request::SetAccess, room_request::SetMaster, room_request::PutOut,
                                 room_request::Create, room_request::Destroy, room_request::Move, room_request::Call>;

using RoomNotice = std::variant<room_notice::Welcome, room_notice::Pong, room_notice::Farewell, room_notice::RoomList,
                                room_notice::Joined, room_notice::JoinFailed, room_notice::Left,
                                room_notice::MemberEntered, room_notice::MemberChanged, room_notice::MemberLeft,
                                room_notice::MasterSwitched, room_notice::AccessChanged, room_notice::Created,
                                room_notice::Destroyed, room_notice::Moved, room_notice::Called>;

std::string PackRequest(const RoomRequest& request);
std::string PackNotice(const RoomNotice& notice);

/// The bytes may come from anyone. These give none unless the whole batch is sound and all its numbers are finite.
std::optional<std::vector<RoomRequest>> UnpackRequests(std::string_view batch);
std::optional<std::vector<RoomNotice>> UnpackNotices(std::string_view batch);

} // namespace game
