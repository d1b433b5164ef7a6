#pragma once

#include "game/core/singletons.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_visit.h"

namespace game {

class TownElementControl;

/// Keeps the player in a room for as long as the town scene runs: a channel, the offline room, or while
/// `RoomVisit::isCreateOrJoinRoom` is set a raid's waiting room. It shows that room's map, makes the player's avatar
/// and, for a room's creator, the room's own object. Whoever leaves a room in the town is connected anew and brought
/// to the lobby; there the raid creates or joins its room itself.
/// The town scene makes it once the HUD is set up, so others ask `Existing()`.
/// Its work is told in two files: town_network_manager.cpp has the connection, town_room_entry.cpp the way into a room.
class TownNetworkManager : public BelongSingletons<TownNetworkManager> {
public:
    static constexpr const char* TownMap = "MapTown";
    static constexpr const char* RaidLobbyMap = "MapOnlineRaidLobby";

    /// None while the raid's waiting room is shown.
    TownElementControl* TownElements() const;

    /// The scene ends: nothing more is told and nothing reconnects. A raid keeps its connection; any other is closed.
    void Terminate();

private:
    // town_network_manager.cpp
    void OnStarted() override;
    void Connect();
    Routine ConnectTimeCheck();
    void OfferOfflineRoom();
    void OnConnectedToMaster();
    void OnLeftRoom();
    void OnDisconnected(DisconnectCause cause);
    Routine Retry();
    void EnterRoom(ChannelChoiceType channel);
    void GiveUp();
    void OnPaused(bool isPaused) override;
    void LeaveRaid(std::string_view notice);

    // town_room_entry.cpp
    void ShowMap();
    void JoinLobby();
    void OnRoomList(std::vector<RoomInfo> rooms);
    void OnJoinRoomFailed();
    void MakeRoomObject();
    void OnJoinedRoom();

    bool isTerminate = false;
    bool awaitsRoomList = false;
    bool hasGivenUp = false;  ///< This visit goes on in the offline room; the next tries the channels again.
    int failConnectCount = 0; ///< Broken connections since the last room.
    std::vector<ChannelChoiceType> refused; ///< Since the last room. The lobby may go on listing them as free.
    std::string shownMap;

    RoutineGroup watchdog{this}; ///< Runs from the first attempt to connect until a room is joined.
    RoutineGroup retry{this};
    RoutineGroup indicator{this};
    RoutineGroup loadingClose{this};
};

} // namespace game
