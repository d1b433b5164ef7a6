#pragma once

#include "game/core/allowance.h"
#include "game/rooms/room_hub.h"
#include "game/server/service_socket.h"

#include <deque>

namespace game {

/// This game's id at the room service, which the start fills in: `Service<RoomApplication>()`.
struct RoomApplication {
    std::string id;
};

/// A client's way to the rooms: a socket to the service, or in the offline mode a hub of its own. Requests wait here
/// for the next sending, and notices until they are taken. However it ends, the last notice is a `Farewell`.
class RoomLine {
public:
    struct News {
        RoomNotice notice;
        Ticks heardAt;
    };

    RoomLine(bool isOffline, RoomTraffic& traffic);

    bool IsOffline() const { return offline != nullptr; }

    void Queue(const RoomRequest& request);
    /// Sends what waits, as far as the service's limit allows; the rest follows.
    void Flush();
    /// Once a frame. While the game is paused the line falls silent, and has no time-out.
    void Tick(bool isPaused);

    std::optional<News> TakeNotice();

private:
    struct OfflineHub;

    void Receive(std::string_view batch);
    void End(DisconnectCause cause);

    RoomTraffic& traffic;
    std::deque<std::string> batches;
    std::deque<News> notices;
    size_t backlogBytes = 0; ///< Of what has come since `notices` was last empty.
    Allowance sendings;
    int framesSinceSending = 0;
    int framesSinceHearing = 0;
    bool hasHeard = false;
    bool hasEnded = false;

    std::optional<ServiceSocket> socket;
    std::shared_ptr<OfflineHub> offline;
};

} // namespace game
