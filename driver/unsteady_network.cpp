/*
 * Stands between a player's sockets and the network behind them. Each socket has a `Wire`, kept in
 * `wires`, and the game holds an `End` of it. What either side sends passes through `Wire::Carry`,
 * which delivers it at once or queues it until `Step` has moved the time on far enough.
 */
#include "driver/unsteady_network.h"

#include <deque>

namespace driver {

using namespace engine;

struct UnsteadyNetwork::Wire {
    /// What happens at the other end, in order.
    void Carry(std::function<void()> arrival)
    {
        if (isCut)
            return;
        // Even without lag, news waits behind what is still queued, so that nothing is overtaken.
        if (network.lag == 0 && underWay.empty())
            arrival();
        else
            underWay.emplace_back(network.now, std::move(arrival));
    }

    void HandOn()
    {
        // With a lag of 5, what was sent at 10 arrives at 15. The lag is read now, so a change
        // also affects what is already under way.
        while (!underWay.empty() && underWay.front().first + network.lag <= network.now) {
            // Taken off the queue before it runs, as it may cut this wire and so clear the queue.
            const auto arrival = std::move(underWay.front().second);
            underWay.pop_front();
            arrival();
        }
    }

    void Cut()
    {
        isCut = true;
        underWay.clear();
        socket.reset();
    }

    UnsteadyNetwork& network;
    std::string address;
    // The game's own handlers, which `UnsteadyNetwork::Cut` calls past the queue.
    SocketListener listener;
    std::unique_ptr<Socket> socket;
    std::deque<std::pair<Ticks, std::function<void()>>> underWay;
    bool isCut = false;
};

class UnsteadyNetwork::End : public Socket {
public:
    explicit End(std::shared_ptr<Wire> wire) : wire(std::move(wire)) {}

    ~End() override
    {
        // Closing is queued like a message, so what was sent before still arrives first. A plain
        // reference will do, as the queue is part of the wire.
        wire->Carry([&wire = *wire] { wire.Cut(); });
    }

    void Send(std::string message) override
    {
        wire->Carry([&wire = *wire, message = std::move(message)] { wire.socket->Send(message); });
    }

private:
    std::shared_ptr<Wire> wire;
};

std::unique_ptr<Network::Exchange> UnsteadyNetwork::Send(HttpRequest request, HttpListener listener)
{
    return onward->Send(std::move(request), std::move(listener));
}

std::unique_ptr<Network::Socket> UnsteadyNetwork::Connect(std::string address, SocketListener listener)
{
    const std::shared_ptr<Wire> wire = wires.emplace_back(std::make_shared<Wire>(*this, address, listener));
    // The handlers hold the wire weakly: it owns the socket they are given to, and would otherwise
    // keep itself alive. News for a wire that is gone is dropped.
    const auto carried = [weak = std::weak_ptr(wire)](auto handler) {
        return [weak, handler](auto... news) {
            if (const auto living = weak.lock())
                living->Carry([=] { handler(news...); });
        };
    };
    wire->socket = onward->Connect(std::move(address),
                                   {carried(listener.onOpen), carried(listener.onMessage), carried(listener.onClosed)});
    return std::make_unique<End>(wire);
}

void UnsteadyNetwork::Step()
{
    now += FrameTicks;
    for (const auto& wire : wires)
        wire->HandOn();
    // Only after the loop, as a wire may be cut by an arrival it is just handing on.
    std::erase_if(wires, [](const auto& wire) { return wire->isCut; });
}

int UnsteadyNetwork::Cut(std::string_view path)
{
    int count = 0;
    for (const auto& wire : wires) {
        if (!wire->isCut && wire->address.find(path) != std::string::npos) {
            wire->Cut();
            wire->listener.onClosed("the line was cut");
            ++count;
        }
    }
    return count;
}

} // namespace driver
