/*
 * Runs the chat for the connected players. Open makes a Member for each connection, which enters
 * itself in the service, decodes requests, carries them out in Obey and answers through Tell.
 * Lines from players and from Announce meet in Post, which adds them to the channel's history and
 * sends them to its members. The service holds plain pointers to members, so each must withdraw
 * before it is destroyed.
 */
#include "backend/chat/chat_service.h"

#include "engine/app/utf8.h"
#include "engine/record/msgpack.h"

#include <set>

namespace backend {
namespace {

constexpr std::string_view OperatorId = "operator@gateward";
constexpr size_t MostChannelsOfMember = 8;
constexpr size_t MostNickNameLength = 24;

constexpr double LinesPerSecond = 1;
constexpr int LinesAtOnce = 5;

bool IsSayable(std::string_view text, size_t mostLength)
{
    // The length is counted in UTF-16 units. Text that Repair would change is not valid UTF-8 and
    // is refused, not mended.
    return !text.empty() && utf8::Length16(text) <= mostLength && utf8::Repair(text) == text;
}

} // namespace

class ChatService::Member : public SocketSession {
public:
    Member(ChatService& service, Admission admission, Peer peer)
        : service(service), self(std::move(admission)), peer(std::move(peer))
    {
        // A player has one session at a time. The earlier one must go first: its withdrawal erases
        // the entry under the same player id, and would take the new one with it.
        if (const auto earlier = service.members.find(self.caller.playerId); earlier != service.members.end())
            earlier->second->Dismiss();
        service.members[self.caller.playerId] = this;
    }

    ~Member() override { Withdraw(); }

    void Receive(std::string_view message) override
    {
        // A dismissed session may live on until its owner destroys it, and must not act any more.
        if (hasLeft)
            return;
        ChatRequest request;
        try {
            request = FromMessagePack<ChatRequest>(message);
        } catch (const DataError&) {
            return Dismiss();
        }

        ChatNews answer{.verb = request.verb, .channel = request.channel};
        answer.error = Obey(request, answer.messages);
        // A line that was posted has come back to its sender already.
        if (request.verb != ChatVerb::Line || answer.error != ChatError::None)
            Tell(ToMessagePack(answer));
    }

    void Tell(const std::string& news) const { peer.send(news); }

private:
    ChatError Obey(const ChatRequest& request, std::vector<ChatMessage>& found)
    {
        // A later Hello with another project id takes the permission away again.
        if (request.verb == ChatVerb::Hello)
            isInitialised = request.text == self.projectId;
        if (!isInitialised)
            return ChatError::NotInitialised;

        switch (request.verb) {
        case ChatVerb::Hello: break;
        case ChatVerb::NickName: return Rename(request.text);
        case ChatVerb::Subscribe: return Subscribe(request.channel);
        case ChatVerb::Unsubscribe: Unsubscribe(request.channel); break;
        case ChatVerb::Line: return Say(request.channel, request.text);
        case ChatVerb::History: return Recall(request, found);
        }
        return ChatError::None;
    }

    ChatError Rename(const std::string& nick)
    {
        if (!IsSayable(nick, MostNickNameLength))
            return ChatError::Invalid;
        // Lines already in a history keep the old name, as each message carries its own.
        self.caller.nick = nick;
        return ChatError::None;
    }

    ChatError Subscribe(const std::string& id)
    {
        // Subscribing again succeeds but must not add a second pointer, or each line would arrive
        // twice.
        if (subscribed.contains(id))
            return ChatError::None;
        if (!IsChatChannelId(id) || subscribed.size() >= MostChannelsOfMember)
            return ChatError::Invalid;
        subscribed.insert(id);
        service.channels[id].members.push_back(this);
        return ChatError::None;
    }

    /// The channel of a town or a raid ends with its last member.
    void Unsubscribe(std::string id)
    {
        // The id is a copy on purpose: Withdraw passes an element of this very set, and erasing it
        // would destroy the string that the lines below still use.
        if (!subscribed.erase(id))
            return;
        std::vector<Member*>& others = service.channels[id].members;
        std::erase(others, this);
        if (others.empty() && id != WorldChannelId && id != NoticeChannelId)
            service.channels.erase(id);
    }

    ChatError Say(const std::string& id, const std::string& text)
    {
        if (!subscribed.contains(id) || id == NoticeChannelId || self.isMuted)
            return ChatError::Forbidden;
        if (!IsSayable(text, MostChatLineLength))
            return ChatError::Invalid;
        // Asked last, so that a line refused for another reason costs nothing of the allowance.
        if (!service.TakeTurnToSpeak(self.caller.playerId))
            return ChatError::TooFast;
        service.Post(id, {std::to_string(self.caller.playerId), self.caller.nick, text});
        return ChatError::None;
    }

    ChatError Recall(const ChatRequest& wanted, std::vector<ChatMessage>& found) const
    {
        if (!subscribed.contains(wanted.channel))
            return ChatError::Forbidden;
        // The history runs from newest to oldest. An empty search text is found in every message.
        for (const auto& [message, time] : service.channels[wanted.channel].history)
            if (message.content.find(wanted.text) != message.content.npos) {
                found.push_back(message);
                found.back().secondsAgo = static_cast<int>((service.clock() - time) / std::chrono::seconds(1));
            }
        // Turned round before the offset is applied, so that the offset counts from the oldest.
        if (wanted.isOldestFirst)
            std::ranges::reverse(found);
        // The size is read anew at each use. Of 10 messages, offset 8 leaves 2, and a limit of 5
        // is then cut to 2. Negative numbers count as 0.
        const auto atMost = [&](int count) { return std::clamp(count, 0, static_cast<int>(found.size())); };
        found.erase(found.begin(), found.begin() + atMost(wanted.offset));
        found.resize(atMost(wanted.limit));
        return ChatError::None;
    }

    void Withdraw()
    {
        // Runs once only. Without this the destructor of a dismissed member would erase the entry
        // of the session that replaced it.
        if (std::exchange(hasLeft, true))
            return;
        while (!subscribed.empty())
            Unsubscribe(*subscribed.begin());
        service.members.erase(self.caller.playerId);
    }

    void Dismiss()
    {
        Withdraw();
        peer.close();
    }

    ChatService& service;
    Admission self;
    Peer peer;
    std::set<std::string> subscribed;
    bool isInitialised = false;
    bool hasLeft = false;
};

std::unique_ptr<SocketSession> ChatService::Open(Admission admission, Peer peer)
{
    // An allowance that is whole again is no different from a new one, so it can be dropped. The
    // others stay, and a player who reconnects does not get a fresh one.
    for (auto& [player, left] : lines)
        left.Refill(clock());
    std::erase_if(lines, [](const auto& entry) { return entry.second.IsWhole(); });
    return std::make_unique<Member>(*this, std::move(admission), std::move(peer));
}

void ChatService::Announce(const std::string& channel, std::string_view text)
{
    // Goes round the checks in Say, so it also reaches the notice channel, where members can't
    // write.
    Post(channel, {.senderId = std::string(OperatorId), .content = std::string(text)});
}

void ChatService::Post(const std::string& id, ChatMessage message)
{
    // Creates the channel if need be, so a line posted before anyone subscribes is there in the
    // history later.
    Channel& channel = channels[id];
    // Packed once for all members, and before the message is moved into the history.
    const std::string news = ToMessagePack(ChatNews{.verb = ChatVerb::Line, .channel = id, .messages = {message}});
    channel.history.push_front({std::move(message), clock()});
    if (channel.history.size() > MostChatHistory)
        channel.history.pop_back();
    for (const Member* member : channel.members)
        member->Tell(news);
}

bool ChatService::TakeTurnToSpeak(int64_t player)
{
    // Made at the player's first line and kept by player id, not by session.
    game::Allowance& left = lines.try_emplace(player, LinesPerSecond, LinesAtOnce).first->second;
    left.Refill(clock());
    return left.Spend();
}

} // namespace backend
