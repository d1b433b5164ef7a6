#pragma once

#include "engine/app/event.h"
#include "engine/app/world.h"
#include "engine/scene/object.h"

namespace engine {

/// Only declared channels compile. Declare one, outside any namespace, with `CHANNEL(game::EventBus<game::UI>);`.
template <class Message>
constexpr bool IsChannel = false;

#define CHANNEL(...)                                                                                                   \
    template <>                                                                                                        \
    inline constexpr bool engine::IsChannel<__VA_ARGS__> = true

/// Delivers inside the call to all who listen for exactly this type in the current World.
template <class Message>
    requires IsChannel<Message>
void Publish(const Message& message)
{
    Service<Event<const Message&>>()(message);
}

/// Listens for as long as `owner` lives, also while it is inactive.
template <class Message>
    requires IsChannel<Message>
void Subscribe(const Mortal& owner, std::invocable<const Message&> auto handler)
{
    Service<Event<const Message&>>().Listen(owner, std::move(handler));
}

template <class Message>
    requires IsChannel<Message>
void Unsubscribe(const Mortal& owner)
{
    Service<Event<const Message&>>().Forget(owner);
}

} // namespace engine
