#pragma once

#include "engine/app/clock.h"
#include "engine/net/network.h"

namespace driver {

/// One player's way to the services, on which sockets can be slowed and cut. Requests pass untouched.
class UnsteadyNetwork : public engine::Network {
public:
    std::unique_ptr<Exchange> Send(engine::HttpRequest request, engine::HttpListener listener) override;
    std::unique_ptr<Socket> Connect(std::string address, engine::SocketListener listener) override;

    /// Lets a frame pass, and hands on what has been under way for long enough.
    void Step();
    /// Both ends hear of it at once, and what is under way is lost. Gives how many had `path` in their address.
    int Cut(std::string_view path);

    std::shared_ptr<Network> onward;
    engine::Ticks lag = 0; ///< Each way.

private:
    struct Wire;
    class End;

    std::vector<std::shared_ptr<Wire>> wires;
    engine::Ticks now = 0;
};

} // namespace driver
