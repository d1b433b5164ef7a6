#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

/// Named texts in the order in which they travel: headers, and the fields of a form.
using Pairs = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string method = "GET";
    std::string address;
    Pairs headers;
    std::string body;
    size_t mostReplyBytes = 16 << 20;
};

enum class NetFailure {
    BadAddress,
    Refused,   ///< No connection came about, so the other side has seen nothing of the request.
    Untrusted, ///< The other side could not prove who it is.
    Broken,
    TimedOut,
    TooLarge,
};

/// What the server said, with whatever status; or else why nothing came.
struct HttpReply {
    int status = 0;
    std::string body;
    std::optional<NetFailure> failure;
    std::string reason;         ///< The failure in words, for the log.
    bool answersRepeat = false; ///< The request may have been obeyed before, by an attempt whose reply was lost.

    static HttpReply Failed(NetFailure failure, std::string reason) { return {0, {}, failure, std::move(reason)}; }
    bool IsOk() const { return status >= 200 && status < 300; }
};

struct HttpListener {
    std::function<void(size_t receivedBytes)> onProgress;
    std::function<void(HttpReply reply)> onReply;
};

struct SocketListener {
    std::function<void()> onOpen;
    std::function<void(std::string message)> onMessage;
    std::function<void(std::string reason)> onClosed; ///< Comes last, also if it never opened.
};

/// The way to other machines. Its listeners are called on any thread and it keeps no time:
/// the game goes through `Fetch` and `WebSocket`, which see to both.
class Network {
public:
    /// A request on its way. Dropping it gives the request up.
    struct Exchange {
        virtual ~Exchange() = default;
    };

    /// Dropping it closes the connection, after what was sent.
    struct Socket {
        virtual ~Socket() = default;
        virtual void Send(std::string message) = 0;
    };

    virtual ~Network() = default;

    virtual std::unique_ptr<Exchange> Send(HttpRequest request, HttpListener listener) = 0;
    virtual std::unique_ptr<Socket> Connect(std::string address, SocketListener listener) = 0;
};

/// Real sockets, with TLS for "https" and "wss". Its thread starts with the first request.
std::shared_ptr<Network> MakeRealNetwork();

} // namespace engine
