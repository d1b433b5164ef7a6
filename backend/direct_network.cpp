/*
 * Answers requests and opens sockets by calling Services directly, in the same process. Send
 * parses the address, has Services handle the request inside the call, and hands the reply to the
 * listener at once or after the delay that the outcome names. A socket wraps the session that
 * Services opens, and holds back what it says until the listener has heard that the connection is
 * open.
 */
#include "backend/direct_network.h"

#include "engine/app/world.h"
#include "engine/net/address.h"
#include "engine/routine/routine.h"
#include "engine/store/files.h"

namespace backend {
namespace {

Request ToRequest(HttpRequest sent, const Address& address)
{
    return {std::move(sent.method), address.target, "http://" + address.authority, std::move(sent.headers),
            std::move(sent.body)};
}

// A request that did not arrive counts as refused, and one that arrived but got no response as a
// broken connection. A file is loaded before the size is checked, so the limit holds for it too; a
// body of exactly mostBytes passes.
HttpReply ToReply(Outcome outcome, size_t mostBytes)
{
    if (!outcome.hasArrived)
        return HttpReply::Failed(NetFailure::Refused, "connection refused");
    if (!outcome.response)
        return HttpReply::Failed(NetFailure::Broken, "connection lost");
    if (!outcome.response->file.empty())
        outcome.response->body = ReadFile(outcome.response->file).value_or("");
    if (outcome.response->body.size() > mostBytes)
        return HttpReply::Failed(NetFailure::TooLarge, "reply too large");
    return {outcome.response->status, std::move(outcome.response->body)};
}

struct DelayedReply : Network::Exchange, RoutineOwner {};

class DirectSocket : public Network::Socket {
public:
    DirectSocket(Services& services, const std::optional<Address>& address, const SocketListener& listener)
    {
        // What the service says while it opens has to follow the news that the connection is open.
        const auto early = std::make_shared<std::optional<std::vector<std::function<void()>>>>(std::in_place);
        // A message sent inside OpenSocket lands in the list, onOpen follows, and then the list is
        // played and the message reaches onMessage. Once the list is gone, news goes straight
        // through.
        const auto tell = [early](std::function<void()> news) { *early ? (*early)->push_back(news) : news(); };
        // The weak pointer keeps the session from holding itself through its own peer. The session
        // is destroyed later, through the inbox, because it may be the one that is calling close
        // right now.
        const auto hangUp = [listener, session = std::weak_ptr(session), inbox = World::Current().inbox] {
            listener.onClosed("closed by the service");
            inbox->Post([session] {
                if (const auto open = session.lock())
                    open->reset();
            });
        };
        const Peer peer{[=](std::string message) { tell([=] { listener.onMessage(message); }); },
                        [=] { tell(hangUp); }};

        if (address)
            *session = services.OpenSocket(ToRequest({}, *address), peer);
        *session ? listener.onOpen() : listener.onClosed("connection refused");
        const auto waiting = *std::exchange(*early, std::nullopt);
        for (const auto& news : waiting)
            news();
    }

    void Send(std::string message) override
    {
        if (*session)
            (*session)->Receive(message);
    }

private:
    using Session = std::unique_ptr<SocketSession>;

    const std::shared_ptr<Session> session = std::make_shared<Session>();
};

class DirectNetwork : public Network {
public:
    explicit DirectNetwork(Services& services) : services(services) {}

    std::unique_ptr<Exchange> Send(HttpRequest request, HttpListener listener) override
    {
        const std::optional<Address> address = Address::Parse(request.address);
        if (!address) {
            listener.onReply(HttpReply::Failed(NetFailure::BadAddress, "not a web address"));
            return nullptr;
        }
        // Read before the request is moved away.
        const size_t mostBytes = request.mostReplyBytes;
        Outcome outcome = services.Handle(ToRequest(std::move(request), *address));
        const double delay = outcome.delaySeconds;
        auto deliver = [listener, reply = ToReply(std::move(outcome), mostBytes)]() mutable {
            listener.onReply(std::move(reply));
        };
        if (delay <= 0) {
            deliver();
            // The reply has been delivered, so there is no exchange left to hold.
            return nullptr;
        }
        auto delayed = std::make_unique<DelayedReply>();
        delayed->CallLater("reply", delay, std::move(deliver), Step::RealTime);
        return delayed;
    }

    std::unique_ptr<Socket> Connect(std::string address, SocketListener listener) override
    {
        return std::make_unique<DirectSocket>(services, Address::Parse(address), listener);
    }

private:
    Services& services;
};

} // namespace

std::shared_ptr<Network> MakeDirectNetwork(Services& services)
{
    return std::make_shared<DirectNetwork>(services);
}

std::function<UtcTime()> ClockOfWorlds()
{
    // Copies of the clock share latest. After a World at 100 seconds has been asked, one at 90
    // still gives 100, and without a World the last value stands.
    return [latest = std::make_shared<UtcTime>(Platform().utcAtStart)] {
        if (World::Exists())
            *latest = std::max(*latest, World::Current().UtcNow());
        return *latest;
    };
}

} // namespace backend
