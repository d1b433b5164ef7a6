#pragma once

#include "game/core/singletons.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_visit.h"

namespace game {

class MapBinding;

/// Keeps the player in a room for as long as the town scene runs: a channel, the offline room, or while
/// `RoomVisit::isCreateOrJoinRoom` is set a raid's waiting room. It shows that room's map, makes the player's avatar
/// and, for a room's creator, the room's own object. Whoever leaves a room in the town is connected anew and brought to
/// the lobby; there the raid creates or joins its room itself.
/// Ask `Existing()`: there is none outside the town.
class TownNetworkManager : public BelongSingletons<TownNetworkManager> {
public:
    bool IsJoinLobby() const { return RoomClient::Main().State() == ClientState::InLobby; }
    /// The town's map, or in raid mode the waiting room's.
    MapBinding* ShownMap() const;

    /// With `isTerminate` nothing is told and nothing reconnects.
    void Disconnect(bool isTerminate);
    /// The scene ends: the connection is no longer looked after.
    void Terminate();
};

} // namespace game
