#pragma once

#include "engine/app/ref.h"
#include "engine/net/network.h"

namespace engine {

/// A connection that carries whole messages both ways, in order, for as long as this lives.
class WebSocket : public Mortal {
public:
    /// The listener is called on the game's thread, from the next frame on; it may destroy the socket.
    WebSocket(std::string address, SocketListener listener);

    /// What is sent before the connection is open waits for it; what is sent after its end is dropped.
    void Send(std::string message);
    bool IsOpen() const { return isOpen; }

private:
    void OnOpen();
    void OnMessage(std::string message);
    void OnClosed(std::string reason);

    SocketListener listener;
    std::unique_ptr<Network::Socket> socket;
    bool isOpen = false;
    bool hasEnded = false;
};

} // namespace engine
