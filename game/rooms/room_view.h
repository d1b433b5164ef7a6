#pragma once

#include "engine/record/msgpack.h"
#include "engine/scene/object.h"
#include "game/rooms/room_types.h"

namespace game {

class RoomClient;

/// Makes its object one that every member of a room has a copy of. Its numbers are set before the object is first
/// activated, but after `OnCreated`.
class RoomView : public Component {
public:
    int ViewId() const { return viewId; }
    /// The actor number of the member who controls it: its own member, or the master if it is the room's.
    int ControllerNumber() const;
    bool IsMine() const;

    /// With `sharesPosition` the controller's position goes out ten times a second, when it has changed.
    bool sharesPosition = false;
    FIELDS(sharesPosition)
    /// On a copy, the latest position that has come: at first the one it was made at. Always finite.
    Vec2 receivedPosition;

    /// For `RoomCall`. Outside a room it does nothing.
    void Send(std::string_view call, To target, int actorNumber, std::vector<std::string> packedArguments);

private:
    friend class RoomClient;

    Ref<RoomClient> client;
    int viewId = 0;
    int ownerNumber = 0; ///< 0 for the room's own.
};

/// Whose calls are obeyed; any other's are dropped.
enum class From { Controller, Anyone };

/// What all calls have in common: their names are known from the start of the program.
class RoomCallBase {
public:
    /// The actor number of the member whose call is being run, as the service has seen it; 0 outside a call.
    static int Sender();
    /// Runs the call of that name on whichever component of `object` has one. Whatever is wrong with it drops it.
    static void Deliver(Object& object, std::string_view name, int sender, bool isFromController,
                        std::span<const std::string> packedArguments);

protected:
    RoomCallBase(std::string_view name, To target, From from);
    ~RoomCallBase() = default;

    void SendPacked(Component& sender, int actorNumber, std::vector<std::string> packedArguments) const;
    /// Throws a `DataError` unless the bytes are a value of that type, in which every number is finite.
    static void Unpack(std::string_view bytes, Value into);

private:
    virtual void Run(Object& object, std::span<const std::string> packedArguments) const = 0;

    std::string_view name;
    To target;
    From from;
};

/// A member function that the copies of a networked object call on each other. It is declared once:
///
///     static inline const RoomCall shock{"StartShock", To::Others, From::Controller, &Avatar::ShowShock};
///     shock.Send(*this, 3.0f);
///
/// The function is only ever reached with the right count and types of arguments, taken by value, and with finite
/// numbers. Whether they are in range it has to see for itself.
template <class T, class... Args>
class RoomCall : RoomCallBase {
public:
    RoomCall(std::string_view name, To target, From from, void (T::*function)(Args...))
        : RoomCallBase(name, target, from), function(function)
    {}

    void Send(T& sender, const Args&... args) const { SendPacked(sender, 0, {ToMessagePack(args)...}); }
    /// For a call that goes `To::Member`.
    void SendTo(int actorNumber, T& sender, const Args&... args) const
    {
        SendPacked(sender, actorNumber, {ToMessagePack(args)...});
    }

private:
    void Run(Object& object, std::span<const std::string> packed) const override
    {
        T* receiver = object.Get<T>();
        if (!receiver || packed.size() != sizeof...(Args))
            return;
        [&](Args... args) {
            [[maybe_unused]] auto next = packed.begin();
            (Unpack(*next++, Value::Of(args)), ...);
            (receiver->*function)(std::move(args)...);
        }(Args{}...);
    }

    void (T::*function)(Args...);
};

} // namespace game
