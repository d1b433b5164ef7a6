#pragma once

#include "engine/app/ref.h"

#include <functional>
#include <mutex>
#include <vector>

namespace engine {

/// Where other threads leave work for the game's thread. What is posted after the World's end is never run.
class Inbox : public std::enable_shared_from_this<Inbox> {
public:
    void Post(std::function<void()> delivery)
    {
        const std::scoped_lock lock(mutex);
        waiting.push_back(std::move(delivery));
    }

    /// A callback for any thread. Each call reaches `method` on the game's thread, if `receiver` still lives then.
    template <class T, class... Args>
    std::function<void(Args...)> Relay(T& receiver, void (T::*method)(Args...))
    {
        return [inbox = shared_from_this(), receiver = Ref<T>(receiver), method](Args... args) {
            inbox->Post([receiver, method, ... args = std::move(args)]() mutable {
                if (receiver)
                    (*receiver.*method)(std::move(args)...);
            });
        };
    }

    std::vector<std::function<void()>> TakeAll()
    {
        const std::scoped_lock lock(mutex);
        return std::exchange(waiting, {});
    }

private:
    std::mutex mutex;
    std::vector<std::function<void()>> waiting;
};

} // namespace engine
