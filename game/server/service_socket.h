#pragma once

#include "engine/net/web_socket.h"
#include "game/game.h"

namespace game {

/// A connection to a service that only lets in players who are signed in, such as the rooms and the chat.
class ServiceSocket {
public:
    /// The listener hears `onOpen` once the service has accepted the player; it may destroy the socket.
    ServiceSocket(std::string_view path, SocketListener listener);

    void Send(std::string message) { socket.Send(std::move(message)); }
    bool IsOpen() const { return isAdmitted && socket.IsOpen(); }

private:
    void OnMessage(std::string message);

    SocketListener listener;
    WebSocket socket;
    bool isAdmitted = false;
};

} // namespace game
