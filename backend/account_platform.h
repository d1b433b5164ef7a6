#pragma once

#include "backend/database.h"
#include "backend/request.h"
#include "backend/server_time.h"
#include "game/data/wire/membership.h"

/// Stands in for the publisher's account platform, which vouches for those who sign in through "google" or "apple".
namespace backend {

Response IssueAccessToken(Database& database, const Request& request, ServerTime now);
/// The token stays good, because the game server is asked to delete the player only afterwards.
Response LetMemberLeave(Database& database, const Request& request, ServerTime now);
bool IsAccessTokenGood(Database& database, std::string_view provider, const Membership& claim, ServerTime now);

/// A text that nobody can guess. Only its hash is ever stored.
std::string NewToken();

} // namespace backend
