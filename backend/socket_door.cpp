/*
 * Lets a client through to a service only once its first message has proved to be a valid token,
 * and cuts it off for good when it breaks the limits, fails to identify itself or takes too long.
 */
#include "backend/socket_door.h"

namespace backend {
namespace {

constexpr double SecondsToShowToken = 10;

} // namespace

SocketDoor::SocketDoor(Peer peer, SocketLimits limits, std::function<UtcTime()> clock, Identify identify, Opener open)
    : peer(std::move(peer)),
      limits(limits),
      clock(std::move(clock)),
      identify(std::move(identify)),
      open(std::move(open))
{}

void SocketDoor::Receive(std::string_view message)
{
    if (isShut)
        return;
    if (!IsWithinLimits(message.size()))
        Shut();
    else if (session)
        session->Receive(message);
    else
        Admit(message);
}

void SocketDoor::Tick(double silentSeconds)
{
    if (session)
        session->Tick(silentSeconds);
    else if (!isShut && silentSeconds > SecondsToShowToken)
        Shut();
}

bool SocketDoor::IsWithinLimits(size_t bytes)
{
    messages.Refill(clock());
    return messages.Spend() && bytes <= limits.mostBytes;
}

void SocketDoor::Admit(std::string_view token)
{
    std::optional<Caller> caller = identify(token);
    if (!caller)
        return Shut();
    // Sent before the service opens, so it arrives ahead of anything the service sends.
    peer.send({});
    session = open(std::move(*caller), peer);
}

void SocketDoor::Shut()
{
    // Never unset: later messages are ignored, and `Tick` does not close again.
    isShut = true;
    session.reset();
    peer.close();
}

} // namespace backend
