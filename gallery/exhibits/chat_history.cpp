/*
 * Connects the chat, asks for a channel's messages until they are there or the patience runs out,
 * and joins them into one text with a line for each. Waiting suspends the task rather than
 * blocking the thread.
 */
#include "gallery/exhibits/chat_history.h"

#include "game/chat/chat.h"
#include "game/chat/chat_wire.h"

namespace gallery {
namespace {

using namespace game;

constexpr double Patience = 3; ///< The chat enters its channels a moment after it has connected.

} // namespace

Task<std::string> ReadChat(std::string channelId, int limit)
{
    ChattingControlManager& chat = *ChattingControlManager::Instance();
    chat.Connect();
    const double end = Time().RealSeconds() + Patience;
    auto messages = co_await chat.GetMessage(channelId, limit);
    // No value means that the channel isn't entered yet, and is asked again every 0.1 s; an empty
    // list is an answer and ends the loop.
    for (; !messages; messages = co_await chat.GetMessage(channelId, limit)) {
        if (Time().RealSeconds() > end)
            throw std::runtime_error(fmt::format("The player is not in a channel \"{}\".", channelId));
        co_await RealSeconds(0.1);
    }

    std::string lines;
    for (const ChatMessage& message : *messages)
        lines += fmt::format("{} s ago, {}: {}\n", message.secondsAgo,
                             message.IsNotice() ? message.senderId : message.senderName, message.content);
    co_return lines.empty() ? "Nobody has spoken there yet." : lines;
}

} // namespace gallery
