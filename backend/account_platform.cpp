/*
 * Issues access tokens and checks them against a table that holds one row for each token. Issuing
 * derives a member id from provider and account, draws a fresh token and stores its hash with
 * provider, member and expiry. Checking looks for a row in which all of these fit and the expiry
 * still lies ahead. Leaving runs that same check and changes nothing in the table.
 */
#include "backend/account_platform.h"

#include "engine/asset/digest.h"
#include "engine/record/json.h"

#include <unistd.h>

namespace backend {
namespace {

constexpr std::chrono::days TokenLife(30);
constexpr size_t TokenBytes = 24;
constexpr size_t MemberIdDigits = 24;

} // namespace

Response IssueAccessToken(Database& database, const Request& request, ServerTime now)
{
    const Pairs form = request.PostedForm().value_or(Pairs());
    const std::string* provider = FindField(form, "provider");
    const std::string* account = FindField(form, "account");
    if (!provider || (*provider != "google" && *provider != "apple") || !account || account->empty())
        return Response::Plain(400, "a provider and an account are needed");

    // The id is the first 24 digits of a hash over a text such as "google:x1", so an account gets
    // the same id each time, while the token is new.
    const Membership member{Sha256Hex(*provider + ':' + *account).substr(0, MemberIdDigits), NewToken()};
    // Rows go at the very bound at which the check stops accepting them. Times are compared as
    // texts, so they must sort in time order.
    database.Run("DELETE FROM access_tokens WHERE expires <= ?", {GameUtil::DateTimeText(now)});
    database.Run("INSERT INTO access_tokens VALUES (?, ?, ?, ?)",
                 {Sha256Hex(member.accessToken), *provider, member.memberId, GameUtil::DateTimeText(now + TokenLife)});
    return {200, "application/json", ToJson(member)};
}

Response LetMemberLeave(Database& database, const Request& request, ServerTime now)
{
    const Pairs form = request.PostedForm().value_or(Pairs());
    const auto field = [&](std::string_view key) { return FindField(form, key) ? *FindField(form, key) : ""; };
    return IsAccessTokenGood(database, field("provider"), {field("member_id"), field("access_token")}, now)
               ? Response::Plain(200, "left")
               : Response::Plain(401, "not signed in");
}

bool IsAccessTokenGood(Database& database, std::string_view provider, const Membership& claim, ServerTime now)
{
    return database
        .Row<int>("SELECT 1 FROM access_tokens WHERE token_hash = ? AND provider = ? AND member = ? AND expires > ?",
                  {Sha256Hex(claim.accessToken), provider, claim.memberId, GameUtil::DateTimeText(now)})
        .has_value();
}

std::string NewToken()
{
    std::string bytes(TokenBytes, '\0');
    if (getentropy(bytes.data(), bytes.size()) != 0)
        throw std::runtime_error("the system gives no random bytes");
    return ToHex(bytes);
}

} // namespace backend
