/*
 * Carries calls between the copies of a networked object. Each call object enters itself by name
 * in one table when it is constructed. A send goes from the component to the `RoomView` on its
 * object and on to the client's connection; `Deliver` looks the name up in the table and runs the
 * entries it finds. The sender's number is held in a service during a delivery, where the called
 * function can ask for it.
 */
#include "game/rooms/room_view.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/rooms/room_connection.h"

namespace game {
namespace {

/// Several kinds of component may have a call of one name.
std::multimap<std::string_view, const RoomCallBase*>& Calls()
{
    // Made on first use, so it is there for call objects that are constructed as statics, in
    // whatever order that happens.
    static std::multimap<std::string_view, const RoomCallBase*> calls;
    return calls;
}

struct RunningCall {
    int sender = 0;
};

/// A peer's fault, unlike any other exception that a call may end with.
struct BadArgument : DataError {
    BadArgument() : DataError("an argument of a room call is not of its type") {}
};

} // namespace

COMPONENT(RoomView);

int RoomView::ControllerNumber() const
{
    return ownerNumber != 0 || !client ? ownerNumber : client->MasterActorNumber();
}

bool RoomView::IsMine() const
{
    // 0 means that no controller is known, and must not match a local number that is 0 as well.
    return client && ControllerNumber() != 0 && ControllerNumber() == client->LocalActorNumber();
}

void RoomView::Send(std::string_view call, To target, int actorNumber, std::vector<std::string> packedArguments)
{
    if (!client || client->State() != ClientState::InRoom)
        return;
    const room_request::Call request{viewId, std::string(call), target, actorNumber, std::move(packedArguments)};
    if (!IsWithinLimits(request))
        return LogError("the room call {} is too large", call);
    client->connection->AskRoom(request);
    // The sender's own run uses the packed arguments too, so they pass the same checks as on the
    // other copies.
    if (target == To::AllAtOnce)
        RoomCallBase::Deliver(Owner(), call, client->LocalActorNumber(), IsMine(), request.arguments);
}

RoomCallBase::RoomCallBase(std::string_view name, To target, From from) : name(name), target(target), from(from)
{
    Calls().emplace(name, this);
}

int RoomCallBase::Sender()
{
    return Service<RunningCall>().sender;
}

void RoomCallBase::Deliver(Object& object, std::string_view name, int sender, bool isFromController,
                           std::span<const std::string> packedArguments)
{
    int& running = Service<RunningCall>().sender;
    // Deliveries can nest: if member 5, while running a call of member 3, sends one `AllAtOnce`,
    // `Sender()` is 5 inside it and 3 again afterwards, even if it throws.
    const ScopeGuard restore([&running, outer = std::exchange(running, sender)] { running = outer; });

    // A call may destroy the object, so this is asked again before each further entry.
    for (auto [entry, end] = Calls().equal_range(name); entry != end && object.IsAlive(); ++entry) {
        const RoomCallBase& call = *entry->second;
        try {
            if (isFromController || call.from == From::Anyone)
                call.Run(object, packedArguments);
        } catch (const BadArgument&) {
            // Components that share a call's name may take different arguments, so a mismatch with
            // one must not keep the others from running.
            continue;
        } catch (const std::exception& error) {
            LogError("the room call {}: {}", name, error.what());
        }
    }
}

void RoomCallBase::SendPacked(Component& sender, int actorNumber, std::vector<std::string> packedArguments) const
{
    if (RoomView* view = sender.Owner().Get<RoomView>())
        view->Send(name, target, actorNumber, std::move(packedArguments));
}

void RoomCallBase::Unpack(std::string_view bytes, Value into)
{
    try {
        ReadMessagePack(bytes, into, "an argument");
    } catch (const DataError&) {
        throw BadArgument();
    }
    // Reading mends what is missing, too large or not finite. Only a value that needed no mending packs the same again.
    if (WriteMessagePack(into) != bytes)
        throw BadArgument();
}

} // namespace game
