#pragma once

#include "backend/request.h"
#include "engine/app/platform.h"
#include "game/core/allowance.h"

namespace backend {

/// A client that sends more than this loses its connection.
struct SocketLimits {
    size_t mostBytes;         ///< Of one message.
    double messagesPerSecond; ///< In the long run.
    double burst;             ///< How many may come at once after a quiet time.
};

/// Stands before a service's session. The first message has to be the token of a player who is signed in to the game
/// server; it is answered with an empty one, and what follows is the service's. Its other end is `ServiceSocket`.
class SocketDoor : public SocketSession {
public:
    using Identify = std::function<std::optional<Caller>(std::string_view token)>;
    using Opener = std::function<std::unique_ptr<SocketSession>(Caller caller, Peer peer)>;

    SocketDoor(Peer peer, SocketLimits limits, std::function<UtcTime()> clock, Identify identify, Opener open);

    void Receive(std::string_view message) override;
    void Tick(double silentSeconds) override;

private:
    bool IsWithinLimits(size_t bytes);
    void Admit(std::string_view token);
    void Shut();

    Peer peer;
    SocketLimits limits;
    std::function<UtcTime()> clock;
    Identify identify;
    Opener open;

    std::unique_ptr<SocketSession> session;
    game::Allowance messages{limits.messagesPerSecond, limits.burst};
    bool isShut = false;
};

} // namespace backend
