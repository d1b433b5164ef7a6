/*
 * Sends the player's token as soon as the socket is made and takes the first message back as
 * admission: that one triggers onOpen and its text is dropped, while later ones reach onMessage.
 */
#include "game/server/service_socket.h"

#include "engine/app/world.h"
#include "game/server/transport.h"

namespace game {

ServiceSocket::ServiceSocket(std::string_view path, SocketListener given)
    : listener(std::move(given)),
      socket(
          World::Current().platform.serviceAddress + std::string(path),
          {.onMessage = [this](std::string message) { OnMessage(std::move(message)); }, .onClosed = listener.onClosed})
{
    socket.Send(Service<Transport>().Token().Reveal());
}

void ServiceSocket::OnMessage(std::string message)
{
    // A copy, as a handler may destroy this socket.
    const SocketListener told = listener;
    // The flag is set before a handler runs, as the socket may be gone afterwards.
    if (std::exchange(isAdmitted, true))
        told.onMessage(std::move(message));
    else if (told.onOpen)
        told.onOpen();
}

} // namespace game
