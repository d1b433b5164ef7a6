#pragma once

#include "engine/app/event.h"
#include "engine/routine/routine.h"
#include "game/chat/chat_wire.h"
#include "game/server/service_socket.h"

#include <deque>
#include <set>

namespace game {

/// The connection to the chat service. It mends every failure by waiting and trying again, and does nothing at all
/// while nobody speaks.
class ChatClient final : public RoutineOwner {
public:
    /// From here on it stays connected,
    void Connect(std::string projectId);
    /// until here.
    void Disconnect();

    // These do nothing without a connection, and a new connection knows nothing of them.
    void SetNickName(const std::string& nickName);
    void Enter(const std::string& channel);
    void Leave(const std::string& channel);
    bool IsIn(const std::string& channel) const { return channels.contains(channel); }
    /// False if the channel is not entered.
    bool Send(const std::string& channel, const std::string& line);
    /// The latest lines of a channel that is entered, the newest first; none if they could not be had.
    Task<std::optional<std::vector<ChatMessage>>> GetMessage(std::string channel, int limit);

    Event<> onConnected;
    Event<const std::string& /*channel*/, const ChatMessage&> onMessageReceived;
    Event<ChatError> onLineRefused;

private:
    using History = Answer<std::optional<std::vector<ChatMessage>>>;

    void Dial();
    void DialAgain();
    void Hear(std::string_view bytes);
    void OnAnswer(const ChatNews& answer);
    void OnRefusal(const ChatNews& answer);
    void GiveHistory(std::optional<std::vector<ChatMessage>> messages);
    void Request(const ChatRequest& request);
    void RequestAgain(ChatRequest request, double seconds);

    std::string projectId;
    std::optional<ServiceSocket> socket;
    bool isConnected = false;
    double connectedAt = 0;
    std::string nickName;
    std::set<std::string> channels; ///< Those that are wanted.
    std::deque<History> histories;  ///< They are answered in the order in which they were asked for.
};

} // namespace game
