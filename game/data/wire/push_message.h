#pragma once

#include "game/game.h"

/// What a phone's push service and the one among the local services say to each other.
namespace game {

/// Answers with the token, as plain text.
constexpr std::string_view PushTokenPath = "/push/token";
/// A socket on which a phone hears the messages to one topic, each a `PushMessage` as JSON. The query names the topic.
constexpr std::string_view PushSocketPath = "/push/messages";
constexpr std::string_view PushTopicKey = "topic";
/// Takes the form {topic, title, body} from the platform's console.
constexpr std::string_view PushTestPath = "/push/test";
constexpr std::string_view PushTestTopic = "QA";

struct Notification {
    std::string title, body;
    FIELDS(title, body)
};

struct PushMessage {
    std::string from; ///< The topic.
    std::optional<Notification> notification;
    FIELDS(from, notification)
};

} // namespace game
