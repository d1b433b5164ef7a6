#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace engine {

/// Where other threads leave work for the game's thread. What is posted after the World's end is never run.
class Inbox {
public:
    void Post(std::function<void()> delivery)
    {
        const std::scoped_lock lock(mutex);
        waiting.push_back(std::move(delivery));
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
