/*
 * Holds one socket to the chat service and keeps it alive. Dial opens it and says Hello, and the
 * first good answer to that sets isConnected, which SetNickName and Enter need. What arrives
 * passes through Hear to OnAnswer or OnRefusal. Nickname, channels and awaited histories last no
 * longer than one connection, so the owner has to set them up again after onConnected.
 */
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
                                            .onClosed = [this](std::string) { DialAgain(); }});
    // A service that never answers counts as one that has refused.
    CallLater(Dialling, ReconnectSeconds, [this] { DialAgain(); }, Step::RealTime);
}

void ChatClient::DialAgain()
{
    // Worked out before Disconnect, which clears isConnected. A connection made at 100.0 and lost
    // at 100.3 waits 0.7 seconds, one lost at 105 waits none, and one whose Hello was never
    // answered waits the full 10.
    const double wait =
        isConnected ? std::max(connectedAt + LeastConnectionSeconds - Time().RealSeconds(), 0.0) : ReconnectSeconds;
    Disconnect();
    // Disconnect cancels the calls named Dialling, so this one has to come after it.
    CallLater(Dialling, wait, [this] { Dial(); }, Step::RealTime);
}

void ChatClient::Disconnect()
{
    isConnected = false;
    socket.reset();
    nickName.clear();
    channels.clear();
    CancelCalls(Retrying);
    CancelCalls(Dialling);
    // The queue is emptied before anyone is answered, so what an answer sets going can't change
    // the list being walked.
    for (const History& history : std::exchange(histories, {}))
        history({});
}

void ChatClient::SetNickName(const std::string& wanted)
{
    if (isConnected && !wanted.empty() && std::exchange(nickName, wanted) != wanted)
        Request({ChatVerb::NickName, "", wanted});
}

void ChatClient::Enter(const std::string& channel)
{
    if (isConnected && IsChatChannelId(channel) && channels.insert(channel).second)
        Request({ChatVerb::Subscribe, channel});
}

void ChatClient::Leave(const std::string& channel)
{
    // The channels are cleared together with the socket, so one that can be erased here means
    // there is a socket to send through.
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

Task<std::optional<std::vector<ChatMessage>>> ChatClient::GetMessage(std::string channel, int limit)
{
    if (!IsIn(channel))
        co_return std::nullopt;
    // An answer doesn't say which request it belongs to. The place in this queue is the only link,
    // and is taken before the request goes out.
    const History history = histories.emplace_back();
    Request({.verb = ChatVerb::History, .channel = channel, .limit = limit});
    co_return co_await history;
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
    // Only the first answer to Hello counts; a later one falls through and is dropped.
    if (answer.verb == ChatVerb::Hello && !std::exchange(isConnected, true)) {
        connectedAt = Time().RealSeconds();
        CancelCalls(Dialling);
        return onConnected();
    }

    if (answer.verb == ChatVerb::History)
        GiveHistory(answer.messages);
    else if (answer.verb == ChatVerb::Line && IsIn(answer.channel) && !answer.messages.empty())
        onMessageReceived(answer.channel, answer.messages.front());
}

void ChatClient::GiveHistory(std::optional<std::vector<ChatMessage>> messages)
{
    if (histories.empty())
        return;
    const History asked = histories.front();
    histories.pop_front();
    asked(std::move(messages));
}

// A refused nickname is sent again as it is now, since the answer doesn't carry the text. A
// refused Unsubscribe is let go.
void ChatClient::OnRefusal(const ChatNews& answer)
{
    if (answer.error == ChatError::NotInitialised || answer.verb == ChatVerb::Hello)
        DialAgain();
    else if (answer.verb == ChatVerb::Line)
        onLineRefused(answer.error);
    else if (answer.verb == ChatVerb::History)
        GiveHistory({});
    else if (answer.verb == ChatVerb::NickName)
        RequestAgain({ChatVerb::NickName, "", nickName}, NickNameRetrySeconds);
    else if (answer.verb == ChatVerb::Subscribe)
        RequestAgain({ChatVerb::Subscribe, answer.channel}, ChannelRetrySeconds);
}

void ChatClient::Request(const ChatRequest& request)
{
    socket->Send(ToMessagePack(request));
}

void ChatClient::RequestAgain(ChatRequest request, double seconds)
{
    // Checked when the delay is over, not now: a channel left within that time is not subscribed
    // again, and a nickname that has since changed is not sent in its old form.
    const auto ifStillWanted = [this, request] {
        if (request.verb == ChatVerb::NickName ? request.text == nickName : channels.contains(request.channel))
            Request(request);
    };
    CallLater(Retrying, seconds, ifStillWanted, Step::RealTime);
}

} // namespace game
