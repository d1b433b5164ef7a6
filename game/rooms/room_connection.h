#pragma once

#include "engine/routine/routine.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_line.h"
#include "game/rooms/room_view.h"

namespace game {

/// The inside of a `RoomClient`: its line, what it knows of its room, and what the service's notices do to both.
/// Any listener or hook may call the client again, so nothing is held across an event.
struct RoomClient::Connection final : RoutineOwner {
    struct Visit {
        RoomKind kind;
        RoomInfo info;
        std::vector<RoomMember> members;
        int localNumber;
        int masterNumber;
        std::map<int, Ref<RoomView>> views;
        int lastSerial = 0;
    };

    explicit Connection(RoomClient& client);

    void Open(bool isOffline);
    /// Ends the line now; the listeners hear of it in the next frame.
    void Close(DisconnectCause cause);
    void Describe();
    void Enter(room_request::Enter wish);
    /// Outside a room it does nothing.
    void AskRoom(const RoomRequest& request);

    Object* Instantiate(std::string_view templateName, Vec2 position, bool isRoomObject);
    void Destroy(int viewId);
    std::vector<int> ViewIdsOf(int ownerNumber) const;

    RoomClient& client;
    ClientState state = ClientState::NeverConnected;
    std::string nickName;
    bool isBackground = false;
    RoomTraffic traffic;
    std::optional<Ticks> eventTime;
    std::optional<RoomLine> line;
    /// It outlasts the line until the listeners have been told, so that its objects still know whose they are.
    std::optional<Visit> visit;

private:
    Routine Serve();
    void RaiseEvents();
    void SharePositions();

    /// The copy is not active yet. None if there is no such template, or if it is not networked.
    Object* MakeCopy(const room_notice::Created& created);
    void DestroyCopy(int viewId);
    void EndVisit();

    void Hear(const room_notice::Welcome&);
    void Hear(const room_notice::Pong&) {}
    void Hear(const room_notice::Farewell& farewell);
    void Hear(const room_notice::RoomList& list);
    void Hear(const room_notice::Joined& joined);
    void Hear(const room_notice::JoinFailed&);
    /// All other notices tell of the room.
    void Hear(const auto& notice);

    void HearInRoom(const room_notice::Left&);
    void HearInRoom(const room_notice::MemberEntered& entered);
    void HearInRoom(const room_notice::MemberChanged& changed);
    void HearInRoom(const room_notice::MemberLeft& left);
    void HearInRoom(const room_notice::MasterSwitched& switched);
    void HearInRoom(const room_notice::AccessChanged& access);
    void HearInRoom(const room_notice::Created& created);
    void HearInRoom(const room_notice::Destroyed& destroyed);
    void HearInRoom(const room_notice::Moved& moved);
    void HearInRoom(const room_notice::Called& called);

    std::optional<DisconnectCause> untoldEnd;
    bool hasAskedWhy = false; ///< The game server, since the service has last let this client in.
};

} // namespace game
