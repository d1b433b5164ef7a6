#pragma once

#include "backend/database.h"
#include "backend/request.h"
#include "backend/server_time.h"

/// Stands in for the publisher's account platform, which vouches for those who sign in through "google" or "apple".
namespace backend {

/// Takes the form {provider, account}. The account is a secret text of the device: whoever knows it is that member.
constexpr std::string_view AccountLoginPath = "/account/login";

/// The reply, as JSON.
struct Membership {
    std::string memberId;
    std::string accessToken;
    FIELDS(Keyed(memberId, "member_id"), Keyed(accessToken, "access_token"))
};

Response IssueAccessToken(Database& database, const Request& request, ServerTime now);
bool IsAccessTokenGood(Database& database, std::string_view provider, const Membership& claim, ServerTime now);

/// A text that nobody can guess. Only its hash is ever stored.
std::string NewToken();

} // namespace backend
