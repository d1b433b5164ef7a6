#pragma once

#include "backend/services.h"

namespace backend {

/// Serves the services on one port, HTTP and WebSocket alike, from a thread of its own. It must end before they do.
class Front {
public:
    /// Port 0 takes any free one. Throws a `std::runtime_error` that says why if it cannot listen.
    /// Calls `prepare` once it has the port, and lets nobody in before that has returned.
    explicit Front(Services& services, uint16_t port = 0, const std::string& interface = "127.0.0.1",
                   const std::function<void()>& prepare = {});
    ~Front();

    /// As in "http://127.0.0.1:7070".
    const std::string& Address() const;

private:
    struct Server;

    std::unique_ptr<Server> server;
};

} // namespace backend
