#pragma once

#include "engine/app/event.h"
#include "engine/routine/routine.h"
#include "game/chat/chat_wire.h"
#include "game/server/service_socket.h"

namespace game {

/// The connection to the chat service. It mends every failure by waiting and trying again, and does nothing at all
/// while nobody speaks.
class ChatClient final : public RoutineOwner {
public:
    /// From here on it stays connected.
    void Connect(std::string projectId);

    // These do nothing without a connection, and a new connection knows nothing of them.
    void SetNickName(const std::string& nickName);
    /// With a history, that many of the channel's latest lines follow in `onHistory`.
    void Enter(const std::string& channel, int history = 0);
    void Leave(const std::string& channel);
    /// False if the channel is not entered.
    bool Send(const std::string& channel, const std::string& line);

    Event<> onConnected;
    Event<const std::string& /*channel*/, const ChatMessage&> onMessageReceived;
    /// The newest first.
    Event<const std::vector<ChatMessage>&> onHistory;
    Event<ChatError> onLineRefused;

private:
    void Dial();
    void HangUp();
    void Hear(std::string_view bytes);
    void OnAnswer(const ChatNews& answer);
    void OnRefusal(const ChatNews& answer);
    void Request(const ChatRequest& request);
    void RequestAgain(ChatRequest request, double seconds);

    std::string projectId;
    std::optional<ServiceSocket> socket;
    bool isConnected = false;
    double connectedAt = 0;
    std::string nickName;
    std::map<std::string, int> channels; ///< Those that are wanted, each with the length of its history.
};

} // namespace game
