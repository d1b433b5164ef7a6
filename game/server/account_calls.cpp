/*
 * Handles the account's calls to the server: login, nickname, deletion, and the small requests for
 * system data and time. Each call awaits `SendPost` and changes local state only where the reply
 * allows it. `SetLogin` is the one place here that writes the token and the ids, for `Login` with
 * new values and for `InitData` with empty ones.
 */
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/core/system_util.h"
#include "game/data/data_manager.h"
#include "game/server/endpoints.h"
#include "game/server/envelope.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/server_errors.h"
#include "game/server/transport.h"

namespace game {
namespace {

constexpr int EndOfDeviceNumbers = 9999;
constexpr size_t LongestToken = 1024;

// `Login` picks the entry by the number of its `Auth`, so the order here must follow that enum.
// `at` throws for a number past the end.
constexpr std::array<std::string_view, 3> AuthCodes{"guest", "google", "apple"};

/// Tells this installation from others; made once.
std::string DeviceId()
{
    if (PrefsUtil::GetString("UUID", "").empty())
        PrefsUtil::SetString(
            "UUID", fmt::format("{}_{}", SystemUtil::GetUUID().Reveal(), RandUtil::Range(0, EndOfDeviceNumbers)));
    return PrefsUtil::GetString("UUID", "");
}

/// The token goes into a header of every request.
void CheckLogin(const DBData::Login& login)
{
    // Space to tilde is printable ASCII; a line break would end the header early. Where `char` is
    // signed, bytes above 127 are negative and fail the first comparison.
    if (login.token.empty() || login.token.size() > LongestToken ||
        std::ranges::any_of(login.token, [](char letter) { return letter < ' ' || letter > '~'; }))
        throw DataError("it has no token that could be used");
}

void SetLogin(Secret token, std::string_view userId, std::string_view userIndex)
{
    Service<Transport>().SetLogin(std::move(token), userIndex);
    PrefsUtil::SetString("UserID", userId);
    PrefsUtil::SetString("UID", userIndex);
}

} // namespace

Task<Reply<DBData::BaseData>> NetworkBehaviour::LoadSystem()
{
    Reply<DBData::BaseData> reply = co_await SendPost({.path = Endpoint::GameInfo, .tag = "load_system"});
    if (reply)
        reply->storeLink = WebLink(reply->storeLink);
    co_return reply;
}

Task<Reply<>> NetworkBehaviour::Login(Auth auth, std::string userId)
{
    const NetworkManager& network = *NetworkManager::Instance();
    const std::string type(AuthCodes.at(static_cast<size_t>(auth)));
    // Written before the server answers, so it also names the type of a login that then fails.
    PrefsUtil::SetString("LoginType", type);
    const Form form{{"userid", userId},
                    {"type", type},
                    {"uuid", DeviceId()},
                    {"fcm", ""},
                    {"accesstoken", network.accessToken.Reveal()},
                    {"nation", network.nation}};

    const auto login = co_await SendPost<DBData::Login>(
        {.path = Endpoint::Login, .form = form, .indicator = Indicator::Never}, CheckLogin);
    // After a failure the token, the ids and the nick stay as they were.
    if (login) {
        SetLogin(Secret(login->token), userId, login->userIdx);
        startGame = login->startGame;
        firstNation = login->geoIp;
        DataManager::Instance()->account.nick = login->nick;
    }
    co_return login.Outcome();
}

Task<Reply<>> NetworkBehaviour::SavedNickName(std::string nick)
{
    const auto reply =
        co_await SendPost({Endpoint::UserProc, Form{{"type", "nick_update"}, {"nickname", nick}}, "save_nick_name"});
    // The local nick follows a good reply only, so a failed rename leaves the old one in place.
    if (reply)
        DataManager::Instance()->account.nick = nick;
    co_return reply.Outcome();
}

Task<Reply<>> NetworkBehaviour::DeleteAccountReq()
{
    // A mobile player is named by his stored id and token, any other by the device's UUID with
    // "-1" as token.
    const bool isMobile = World::Current().platform.facts.IsMobile();
    const Form form{{"userid", isMobile ? PrefsUtil::GetString(StoredLogin::Id) : SystemUtil::GetUUID().Reveal()},
                    {"accesstoken", isMobile ? NetworkManager::Instance()->accessToken.Reveal() : "-1"}};
    const auto reply = co_await SendPost({Endpoint::UserLeave, form, "user_leave_proc"});
    if (!reply)
        co_return reply.Error();
    // The transport lets this pass only where an earlier attempt may have been obeyed.
    const bool hadBeenDone = reply->ecode == ServerCode::NoSuchLogin;
    // A reply that arrived can still carry a refusal. It returns here, before anything local is
    // cleared, so the player stays logged in.
    if (!IsSuccess(*reply) && !hadBeenDone)
        co_return NetworkError{.statusECode = reply->ecode};

    PendingSaves::Instance()->Seal({});
    InitData();
    co_return {};
}

// The "UUID" entry isn't touched, so the next login reports the same device.
void NetworkBehaviour::InitData()
{
    SetLogin({}, "", "");
    for (const std::string_view key : {"LoginType", "UserName"})
        PrefsUtil::SetString(key, "");
}

// Only the outcome is handed on; the reply's content isn't read here.
Task<Reply<>> NetworkBehaviour::LoadTime()
{
    co_return (co_await SendPost({Endpoint::TimeInfo})).Outcome();
}

Task<Reply<>> NetworkBehaviour::TellIfShutOut()
{
    const Form form{{"read", "time"}};
    const Call call{.path = Endpoint::UserInfo, .form = form, .tag = "load_user", .isOptional = true};
    co_return (co_await SendPost(call)).Outcome();
}

// True from a successful `Login` until `InitData` empties the token.
bool NetworkBehaviour::IsLogin() const
{
    return !Service<Transport>().Token().Reveal().empty();
}

} // namespace game
