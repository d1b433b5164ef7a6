/*
 * Passes the events of a connection on to a listener by way of the world's inbox, and keeps two
 * flags so that messages count only while the connection is open and its end is told once.
 */
#include "engine/net/web_socket.h"

#include "engine/app/world.h"

namespace engine {
namespace {

/// Takes a copy of the handler, which may destroy its own socket.
template <class... Args>
void Tell(std::function<void(Args...)> handler, Args... args)
{
    if (handler)
        handler(std::move(args)...);
}

} // namespace

WebSocket::WebSocket(std::string address, SocketListener listener) : listener(std::move(listener))
{
    const World& world = World::Current();
    const SocketListener relay{world.inbox->Relay(*this, &WebSocket::OnOpen),
                               world.inbox->Relay(*this, &WebSocket::OnMessage),
                               world.inbox->Relay(*this, &WebSocket::OnClosed)};
    // Without a network the closing takes the same relay as a real one; `socket` stays null, and
    // Send then drops what it is given.
    if (world.platform.network)
        socket = world.platform.network->Connect(std::move(address), relay);
    else
        relay.onClosed("there is no network");
}

void WebSocket::Send(std::string message)
{
    if (socket)
        socket->Send(std::move(message));
}

void WebSocket::OnOpen()
{
    isOpen = true;
    Tell(listener.onOpen);
}

void WebSocket::OnMessage(std::string message)
{
    if (isOpen)
        Tell(listener.onMessage, std::move(message));
}

void WebSocket::OnClosed(std::string reason)
{
    isOpen = false;
    // A second closing finds `hasEnded` already set and is not told. Both flags change before the
    // handler runs, because it may destroy this socket.
    if (!std::exchange(hasEnded, true))
        Tell(listener.onClosed, std::move(reason));
}

} // namespace engine
