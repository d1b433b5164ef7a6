#pragma once

#include "engine/record/record.h"
#include "game/game.h"

// What the game and the chat service say to each other: one record a message, as MessagePack.

namespace game {

constexpr std::string_view ChatPath = "/chat";
constexpr size_t MostChatLineLength = 300; ///< In UTF-16 units, with its tags.
constexpr int MostChatHistory = 50;

/// `Hello` comes first, with the project id as its text. A `Line` goes to all in its channel, the sender too.
NAMED_ENUM(ChatVerb, Hello, NickName, Subscribe, Unsubscribe, Line, History)
NAMED_ENUM(ChatError, None, NotInitialised, Invalid, Forbidden, TooFast)

struct ChatRequest {
    ChatVerb verb = ChatVerb::Hello;
    std::string channel;
    std::string text; ///< Of a history, what its lines have to contain.
    int limit = 0;
    int offset = 0; ///< So many lines are passed over first.
    bool isOldestFirst = false;
    FIELDS(verb, channel, text, limit, offset, isOldestFirst)
};

struct ChatMessage {
    std::string senderId; ///< A player's number, or an operator's address.
    std::string senderName;
    std::string content;
    int secondsAgo = -1; ///< In a history, when it was said; negative if the service doesn't tell.
    FIELDS(senderId, senderName, content, secondsAgo)

    bool IsNotice() const { return senderId.find('@') != senderId.npos; }
};

/// The answer to a request, or somebody's line.
struct ChatNews {
    ChatVerb verb = ChatVerb::Hello;
    std::string channel;
    ChatError error = ChatError::None;
    std::vector<ChatMessage> messages;
    FIELDS(verb, channel, error, LenientRows(messages))
};

constexpr bool IsChatChannelId(std::string_view id)
{
    constexpr size_t MostLetters = 32;
    return !id.empty() && id.size() <= MostLetters &&
           id.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-") == id.npos;
}

} // namespace game
