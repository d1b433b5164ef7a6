#pragma once

#include "backend/backend.h"
#include "engine/net/network.h"

#include <filesystem>

namespace backend {

constexpr size_t MostRequestBytes = 4 << 20;
/// What may wait for one client of a socket. It is less than the largest message, which joined ones may become.
constexpr size_t MostUnsentBytes = 768 << 10;

/// A request as the handlers see it, whichever way it came.
struct Request {
    std::string method;
    std::string target; ///< The path and its query.
    std::string origin; ///< How the client reached us, as in "http://127.0.0.1:7070": our links begin with it.
    Pairs headers;
    std::string body;

    std::string_view Path() const { return std::string_view(target).substr(0, target.find('?')); }
    /// Names match in any letter case. Empty if there is none.
    std::string_view Header(std::string_view name) const;
    Pairs Query() const;
    /// The body as a form; none if it has more fields than any form of ours.
    std::optional<Pairs> PostedForm() const;
};

/// The first value of `key`, if there is one.
const std::string* FindField(const Pairs& form, std::string_view key);

struct Response {
    int status = 200;
    std::string contentType;
    std::string body;
    std::filesystem::path file; ///< Is sent in place of the body, without being held in memory.

    static Response NotFound() { return Plain(404, "not found"); }
    static Response Plain(int status, std::string text) { return {status, "text/plain", std::move(text)}; }
};

/// The client's end of a WebSocket, as a service sees it. All calls are harmless once the client has gone, and one that
/// lets too much pile up is dropped.
struct Peer {
    std::function<void(std::string message)> send;
    std::function<void()> close; ///< After what was sent.
    /// Like `send`, for a service whose messages can be joined: those that wait together travel as one. Only a real
    /// socket has it.
    std::function<void(std::string message)> append;
};

/// A player who is signed in to the game server.
struct Caller {
    int64_t playerId = 0;
    std::string nick;
    Pairs query; ///< Of the socket's address.
};

/// A service's side of one WebSocket. It is destroyed when the connection ends.
struct SocketSession {
    virtual ~SocketSession() = default;
    virtual void Receive(std::string_view message) = 0;
    /// Comes a few times a second, with the time since the client's last message.
    virtual void Tick(double /*silentSeconds*/) {}
};

} // namespace backend
