#pragma once

#include "engine/app/ref.h"
#include "engine/app/scope_guard.h"
#include "engine/base/log.h"

#include <functional>
#include <vector>

namespace engine {

/// Tells its listeners inside the call, in the order they came. Meanwhile they may raise it again, join, or die.
/// An exception ends one handler alone: whoever raises the event may be halfway through a reward.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    /// The handler is called for as long as `owner` lives.
    void Listen(const Mortal& owner, Handler handler)
    {
        if (listeners.size() == listeners.capacity())
            DropTheDead();
        listeners.push_back({owner, std::make_unique<Handler>(std::move(handler))});
    }

    void Forget(const Mortal& owner)
    {
        for (Listener& listener : listeners)
            if (listener.owner.Get() == &owner)
                listener.owner = nullptr;
    }

    /// Those who join during the call are not told of it.
    void operator()(Args... args)
    {
        ++depth;
        const ScopeGuard leave([this] { --depth; });
        for (size_t i = 0, count = listeners.size(); i < count; ++i)
            if (listeners[i].owner)
                LogFailureOf([&] { (*listeners[i].handler)(args...); },
                             [] { return (std::string("a listener") + ... + (" to " + TypeName(typeid(Args)))); });
    }

private:
    struct Listener {
        Ref<const Mortal> owner;
        std::unique_ptr<Handler> handler; ///< Stays in place while it runs, though the list may grow.
    };

    void DropTheDead()
    {
        if (depth == 0)
            std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
    }

    std::vector<Listener> listeners;
    int depth = 0;
};

} // namespace engine
