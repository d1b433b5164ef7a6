#include "game/chat/chat_client.h"

#include "engine/app/world.h"
#include "engine/record/msgpack.h"

namespace game {
namespace {

constexpr double ReconnectSeconds = 10;
/// A lost connection is made again at once, unless it is younger than this.
constexpr double LeastConnectionSeconds = 1;
constexpr double NickNameRetrySeconds = 1;
constexpr double ChannelRetrySeconds = 0.5;
constexpr int HistoryOfRetry = 10;

constexpr const char* Dialling = "dial";
constexpr const char* Retrying = "retry";

} // namespace

void ChatClient::Connect(std::string id)
{
    projectId = std::move(id);
    Dial();
}

void ChatClient::Dial()
{
    socket.emplace(ChatPath, SocketListener{.onOpen = [this] { Request({ChatVerb::Hello, "", projectId}); },
                                            .onMessage = [this](std::string bytes) { Hear(bytes); },
                                            .onClosed = [this](std::string) { HangUp(); }});
    // A service that never answers counts as one that has refused.
    CallLater(Dialling, ReconnectSeconds, [this] { HangUp(); }, Step::RealTime);
}

void ChatClient::HangUp()
{
    const double wait = std::exchange(isConnected, false)
                            ? std::max(connectedAt + LeastConnectionSeconds - Time().RealSeconds(), 0.0)
                            : ReconnectSeconds;
    socket.reset();
    nickName.clear();
    channels.clear();
    CancelCalls(Retrying);
    CancelCalls(Dialling);
    CallLater(Dialling, wait, [this] { Dial(); }, Step::RealTime);
}

void ChatClient::SetNickName(const std::string& wanted)
{
    if (isConnected && !wanted.empty() && std::exchange(nickName, wanted) != wanted)
        Request({ChatVerb::NickName, "", wanted});
}

void ChatClient::Enter(const std::string& channel, int history)
{
    if (isConnected && IsChatChannelId(channel) && channels.emplace(channel, history).second)
        Request({ChatVerb::Subscribe, channel});
}

void ChatClient::Leave(const std::string& channel)
{
    if (channels.erase(channel))
        Request({ChatVerb::Unsubscribe, channel});
}

bool ChatClient::Send(const std::string& channel, const std::string& line)
{
    if (!channels.contains(channel))
        return false;
    Request({ChatVerb::Line, channel, line});
    return true;
}

void ChatClient::Hear(std::string_view bytes)
{
    ChatNews news;
    try {
        news = FromMessagePack<ChatNews>(bytes);
    } catch (const DataError&) {
        return;
    }
    if (news.messages.size() > MostChatHistory)
        news.messages.resize(MostChatHistory);
    news.error == ChatError::None ? OnAnswer(news) : OnRefusal(news);
}

void ChatClient::OnAnswer(const ChatNews& answer)
{
    if (answer.verb == ChatVerb::Hello && !std::exchange(isConnected, true)) {
        connectedAt = Time().RealSeconds();
        CancelCalls(Dialling);
        return onConnected();
    }

    const auto wanted = channels.find(answer.channel);
    if (wanted == channels.end())
        return;
    if (answer.verb == ChatVerb::Subscribe && wanted->second > 0)
        Request({.verb = ChatVerb::History, .channel = answer.channel, .limit = wanted->second});
    else if (answer.verb == ChatVerb::History && std::exchange(wanted->second, 0) > 0)
        onHistory(answer.messages);
    else if (answer.verb == ChatVerb::Line && !answer.messages.empty())
        onMessageReceived(answer.channel, answer.messages.front());
}

void ChatClient::OnRefusal(const ChatNews& answer)
{
    if (answer.error == ChatError::NotInitialised || answer.verb == ChatVerb::Hello)
        HangUp();
    else if (answer.verb == ChatVerb::Line)
        onLineRefused(answer.error);
    else if (answer.verb == ChatVerb::NickName)
        RequestAgain({ChatVerb::NickName, "", nickName}, NickNameRetrySeconds);
    else if (answer.verb != ChatVerb::Unsubscribe)
        RequestAgain({answer.verb, answer.channel, "", HistoryOfRetry}, ChannelRetrySeconds);
}

void ChatClient::Request(const ChatRequest& request)
{
    socket->Send(ToMessagePack(request));
}

void ChatClient::RequestAgain(ChatRequest request, double seconds)
{
    const auto ifStillWanted = [this, request] {
        if (request.verb == ChatVerb::NickName ? request.text == nickName : channels.contains(request.channel))
            Request(request);
    };
    CallLater(Retrying, seconds, ifStillWanted, Step::RealTime);
}

} // namespace game
