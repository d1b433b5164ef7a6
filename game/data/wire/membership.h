#pragma once

#include "game/game.h"

/// What the stand-ins on a phone and those among the local services say to each other.
namespace game {

/// Takes the form {provider, account}. The account is a secret text of the device: whoever knows it is that member.
constexpr std::string_view AccountLoginPath = "/account/login";
/// Takes the form {provider, member_id, access_token}.
constexpr std::string_view AccountLeavePath = "/account/leave";
/// Answers with the token, as plain text.
constexpr std::string_view PushTokenPath = "/push/token";
/// A socket on which a phone hears the messages to the topic that the query names, each a `PushMessage` as JSON.
constexpr std::string_view PushSocketPath = "/push/messages";
constexpr std::string_view PushTopicQuery = "?topic=";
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

/// The reply to a login, as JSON.
struct Membership {
    std::string memberId;
    std::string accessToken;
    FIELDS(Keyed(memberId, "member_id"), Keyed(accessToken, "access_token"))
};

} // namespace game
