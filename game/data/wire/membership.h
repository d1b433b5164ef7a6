#pragma once

#include "game/game.h"

/// What the account platform's library on a phone and its service say to each other.
namespace game {

/// Takes the form {provider, account}. The account is a secret text of the device: whoever knows it is that member.
constexpr std::string_view AccountLoginPath = "/account/login";
/// Takes the form {provider, member_id, access_token}.
constexpr std::string_view AccountLeavePath = "/account/leave";

/// The reply to a login, as JSON.
struct Membership {
    std::string memberId;
    std::string accessToken;
    FIELDS(Keyed(memberId, "member_id"), Keyed(accessToken, "access_token"))
};

} // namespace game
