#pragma once

#include "engine/app/event.h"
#include "engine/scene/object.h"
#include "game/rooms/room_types.h"

namespace game {

class RoomView;

/// It is also `Connecting` on its way into a room and out of one.
NAMED_ENUM(ClientState, NeverConnected, Connecting, OnMasterServer, InLobby, InRoom, Disconnected)

/// One connection to the room service. Its events are queued and raised once a frame, never inside the call that
/// caused them, and are held back while the game is paused. Whatever makes no sense in its state is ignored.
/// Its listeners may call anything, but must not destroy it.
class RoomClient : public Mortal {
public:
    /// The one that town and raid share. The raid's lobby makes a second for its room list.
    static RoomClient& Main();

    RoomClient();
    ~RoomClient();

    /// Ends the offline mode. Leads to `onConnectedToMaster` or `onDisconnected`.
    void Connect();
    /// Runs the rooms in this program, without a socket. Leads to `onConnectedToMaster`.
    void GoOffline();
    /// Leads to `onLeftRoom`, if it was in one, and `onDisconnected`.
    void Disconnect();
    ClientState State() const;
    bool IsOffline() const;
    const RoomTraffic& Traffic() const;
    /// The real time at which the event that is being raised has come. A pause may have held it back since.
    /// Outside of events it is now.
    Ticks EventTime() const;

    /// Seen by all at once, also from inside a room.
    void SetNickName(std::string nickName);
    /// Tells the room that the game is in the background or back, and hands the master's role to the first who is
    /// not. The service then keeps one who was the master for 5 seconds, and anyone else for 300.
    /// A pause of the World calls it.
    void SetBackground(bool isBackground);
    /// What waits for the next sending goes out now.
    void Flush();

    void JoinLobby();
    void CreateRoom(std::string name, RoomOptions options);
    void JoinRoom(std::string name);
    void JoinOrCreateRoom(std::string name, RoomOptions options);
    /// Destroys every networked object here, the member's own first. Leads to `onLeftRoom` and, unless `Disconnect` has
    /// been called by then, to `onConnectedToMaster`.
    void LeaveRoom();

    // The room. Outside one there are no members, and the numbers are 0.
    const RoomInfo* CurrentRoom() const;
    /// By rising actor number, this player included.
    std::span<const RoomMember> Members() const;
    const RoomMember* Member(int actorNumber) const;
    int LocalActorNumber() const;
    int MasterActorNumber() const;
    bool IsMasterClient() const { return LocalActorNumber() != 0 && LocalActorNumber() == MasterActorNumber(); }

    // These three take effect when the service has answered.

    /// Only the master of a raid room may.
    void SetRoomAccess(bool isOpen, bool isVisible, int maxPlayers);
    /// The master hands its role on; in a town room any member may also take it.
    void SetMasterClient(int actorNumber);
    /// The master of a raid room puts that member out; its client stays connected.
    void CloseConnection(int actorNumber);

    // Networked objects are copies of a template whose root has a `RoomView`. They outlast changes of scene, and are
    // made inside the call for the one who asks; there is none outside a room. The templates that a room allows
    // are listed in room_rules.cpp.

    /// This member's own, which leaves with it.
    Object* Instantiate(std::string_view templateName, Vec2 position);
    /// The room's own: only the master makes and controls it, whoever that is.
    Object* InstantiateRoomObject(std::string_view templateName, Vec2 position);
    /// For everybody, if this client controls it.
    void Destroy(RoomView& view);
    /// A member's own, or as the master of a raid room anyone's.
    void DestroyPlayerObjects(int actorNumber);
    RoomView* FindView(int viewId) const;

    Event<> onConnectedToMaster;
    Event<DisconnectCause> onDisconnected;
    Event<> onJoinedLobby;
    /// First all rooms, then only those that have changed.
    Event<const std::vector<RoomInfo>&> onRoomListUpdate;
    Event<> onCreatedRoom; ///< For its creator, before `onJoinedRoom`.
    Event<> onJoinedRoom;  ///< The objects that are there follow, and then their buffered calls.
    Event<> onJoinRoomFailed;
    Event<> onLeftRoom;
    Event<const RoomMember&> onPlayerEnteredRoom;
    Event<const RoomMember&> onPlayerLeftRoom; ///< It is no member any more, and its objects are gone.
    Event<const RoomMember&> onMemberChanged;  ///< Its nickname, or whether it is in the background.
    Event<const RoomMember&> onMasterClientSwitched;

private:
    friend class RoomView;
    struct Connection;

    std::unique_ptr<Connection> connection;
};

} // namespace game
