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
    RoomSession(std::shared_ptr<RoomHub> hub, const Caller& caller, const Peer& peer)
        : hub(hub),
          connection(*hub, std::to_string(caller.playerId), {peer.append ? peer.append : peer.send, peer.close})
    {}

    void Receive(std::string_view message) override { connection.Receive(message); }
    void Tick(double silentSeconds) override { connection.Tick(silentSeconds); }

private:
    std::shared_ptr<RoomHub> hub;
    RoomHub::Connection connection;
};

} // namespace

void RouteRooms(Services& services, std::function<UtcTime()> clock)
{
    const auto hub = std::make_shared<RoomHub>(RoomHub::Serves::TownsAndRaids, std::move(clock));
    services.RouteSignedIn(std::string(RoomServicePath), Limits, [hub](const Caller& caller, const Peer& peer) {
        return std::make_unique<RoomSession>(hub, caller, peer);
    });
}

} // namespace backend
