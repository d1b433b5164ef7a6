#pragma once

#include "engine/net/network.h"

#include <condition_variable>
#include <mutex>

/// A WebSocket without a World. What it hears is handled on the network's own thread.
class BareSocket {
public:
    BareSocket(engine::Network& network, std::string address, std::function<void(const std::string&)> onMessage)
        : socket(network.Connect(std::move(address), {[] {},
                                                      [news = news, onMessage](const std::string& message) {
                                                          const std::scoped_lock lock(news->mutex);
                                                          if (!news->isGone)
                                                              onMessage(message);
                                                          news->changed.notify_all();
                                                      },
                                                      [](const std::string&) {}}))
    {}

    ~BareSocket()
    {
        const std::scoped_lock lock(news->mutex);
        news->isGone = true;
    }

    void Send(std::string message) { socket->Send(std::move(message)); }

    /// Until something that it has heard makes the condition true; false if that takes a minute.
    [[nodiscard]] bool WaitUntil(const std::function<bool()>& holds)
    {
        std::unique_lock lock(news->mutex);
        return news->changed.wait_for(lock, std::chrono::minutes(1), holds);
    }

private:
    struct News {
        std::mutex mutex;
        std::condition_variable changed;
        bool isGone = false;
    };

    std::shared_ptr<News> news = std::make_shared<News>();
    std::unique_ptr<engine::Network::Socket> socket;
};
