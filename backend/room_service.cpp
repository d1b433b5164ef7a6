/*
 * Admits signed-in players to one `RoomHub`, which all sessions of the route share and keep alive;
 * each session hands messages and ticks to its own connection.
 */
#include "backend/room_service.h"

#include "backend/services.h"
#include "game/rooms/room_hub.h"

namespace backend {
namespace {

/// The burst is what piles up while a client's network stalls for as long as it waits before it gives up.
constexpr SocketLimits Limits{
    .mostBytes = MostRoomBatchBytes, .messagesPerSecond = 2 * RoomBatchesPerSecond, .burst = 20 * RoomBatchesPerSecond};

class RoomSession : public SocketSession {
public:
    // Prefers `append`, so that waiting messages can be joined, and falls back to `send` where the
    // peer has none.
    RoomSession(std::shared_ptr<RoomHub> hub, const Caller& caller, const Peer& peer, std::string applicationId)
        : hub(hub),
          connection(*hub, std::to_string(caller.playerId), {peer.append ? peer.append : peer.send, peer.close},
                     std::move(applicationId))
    {}

    void Receive(std::string_view message) override { connection.Receive(message); }
    void Tick(double silentSeconds) override { connection.Tick(silentSeconds); }

private:
    // Declared before `connection`, which refers to it: members are destroyed in reverse, so the
    // hub outlasts the connection.
    std::shared_ptr<RoomHub> hub;
    RoomHub::Connection connection;
};

} // namespace

void RouteRooms(Services& services, std::function<UtcTime()> clock, std::function<std::string()> ownApplicationId)
{
    const auto hub = std::make_shared<RoomHub>(RoomHub::Serves::TownsAndRaids, std::move(clock));
    services.RouteSignedIn(std::string(RoomServicePath), Limits, [=](const Caller& caller, const Peer& peer) {
        // An absent and an empty name alike get the own id, asked for anew at each opening.
        const std::string* named = FindField(caller.query, RoomApplicationKey);
        return std::make_unique<RoomSession>(hub, caller, peer, named && !named->empty() ? *named : ownApplicationId());
    });
}

} // namespace backend
