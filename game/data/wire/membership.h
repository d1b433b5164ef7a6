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
/// Takes the form {topic, title, body} from the platform's console, and only acknowledges it.
constexpr std::string_view PushTestPath = "/push/test";

/// The reply to a login, as JSON.
struct Membership {
    std::string memberId;
    std::string accessToken;
    FIELDS(Keyed(memberId, "member_id"), Keyed(accessToken, "access_token"))
};

} // namespace game
