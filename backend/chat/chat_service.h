#pragma once

#include "backend/socket_door.h"
#include "game/chat/chat_wire.h"

#include <deque>

namespace backend {

constexpr std::string_view WorldChannelId = "world";
/// Only operators write here.
constexpr std::string_view NoticeChannelId = "notice";

/// Hands each line to the members of its channel, and keeps the latest ones in memory. It outlasts its sessions.
class ChatService {
public:
    static constexpr SocketLimits Limits{.mostBytes = 2048, .messagesPerSecond = 10, .burst = 60};

    struct Admission {
        Caller caller;
        bool isMuted = false;  ///< The player may only read.
        std::string projectId; ///< What the client's greeting has to name.
    };

    explicit ChatService(std::function<UtcTime()> clock) : clock(std::move(clock)) {}

    /// A player has one connection: an earlier one is closed.
    std::unique_ptr<SocketSession> Open(Admission admission, Peer peer);
    /// An operator's line.
    void Announce(const std::string& channel, std::string_view text);

private:
    class Member;

    struct Said {
        ChatMessage message;
        UtcTime time;
    };

    struct Channel {
        std::vector<Member*> members;
        std::deque<Said> history; ///< The newest first.
    };

    void Post(const std::string& channel, ChatMessage message);
    bool TakeTurnToSpeak(int64_t player);

    std::function<UtcTime()> clock;
    std::map<std::string, Channel> channels;
    std::map<int64_t, Member*> members;
    /// The lines that each player may still say. They outlast a connection, so a new one gains nothing.
    std::map<int64_t, game::Allowance> lines;
};

} // namespace backend
