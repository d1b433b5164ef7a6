/*
 * Takes a call through one loop until it has an outcome: the request is built once, then fetched,
 * decoded and judged, and a judgement of none sends it again after a pause. Send wraps that loop
 * and decides whether the player hears of an error. Calls that are not optional share one count of
 * bad replies, so trouble in one uses up repeats of the next until the count is cleared. SetLogin
 * has to come before calls that need the token, since headers and signatures are made from it.
 */
#include "game/server/transport.h"

#include "engine/asset/assets.h"
#include "engine/net/address.h"
#include "engine/net/http.h"
#include "game/core/dates.h"
#include "game/server/endpoints.h"
#include "game/server/envelope.h"
#include "game/server/network_manager.h"
#include "game/server/server_errors.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double TimeOutSeconds = 20;
constexpr int RetriesWithoutReply = 3;
constexpr double RetrySpacingSeconds = 2;

// The count is raised before it is compared, so bad replies one to three have the request sent
// again and the fourth is final.
constexpr int MostFailuresInARow = 3;
constexpr int MostWebPages = 30;
constexpr double ResendSeconds = 1;

constexpr double IndicatorDelay = 1;
constexpr double ShopIndicatorDelay = 0.5;

constexpr int HttpOk = 200;

/// These two pass a payment gateway, which may answer with a web page of its own, and keep it in a cache.
bool IsShopPath(std::string_view path)
{
    return path == Endpoint::Shop || path == Endpoint::Pay;
}

/// An orora draw bears no signature, so the server would take a repeat for another draw.
bool MayArriveTwice(std::string_view path)
{
    return path != Endpoint::DrawOrora;
}

/// Whichever code or status comes back is final, and an error has the words of a save's.
bool IsAskedOnce(const Call& call)
{
    return call.path == Endpoint::Login || call.isGet;
}

/// A deletion whose reply was lost finds nobody when it comes again.
bool HadBeenDone(const Call& call, const HttpReply& reply, const DBData::BaseData& envelope)
{
    return call.path == Endpoint::UserLeave && reply.answersRepeat && envelope.ecode == ServerCode::NoSuchLogin;
}

FetchOptions FetchOptionsFor(const Call& call)
{
    // These repeats are for when no reply comes, and are apart from the resending in Exchange. A
    // form gets up to three, a record or an empty post none.
    return {.timeoutSeconds = TimeOutSeconds,
            .retries = call.form ? RetriesWithoutReply : 0,
            .retrySpacingSeconds = RetrySpacingSeconds,
            .retryOn = MayArriveTwice(call.path) ? RetryOn::AnyFailure : RetryOn::Refusal};
}

// An optional call reports only being shut out, and a retry only an error that ends the game. Once
// the game is ending on an error both stay quiet, while a first attempt is still reported.
bool ConcernsPlayer(const Call& call, const NetworkError& error)
{
    if (call.isOptional)
        return IsShutOut(error) && !IsGameEndingOnError();
    return !call.isRetry || (error.EndsGame() && !IsGameEndingOnError());
}

WireSettings ShippedWireSettings()
{
    return WireSettings::Read(Service<Assets>().Bytes(WireSettings::File).value_or(""));
}

} // namespace

BusyIndicator::BusyIndicator(Indicator when, std::string_view path) : isInFlight(when != Indicator::Never)
{
    if (!isInFlight)
        return;
    NetworkManager::Instance()->isRequestOut = true;
    if (when == Indicator::AtOnce)
        Show();
    else
        CallLater(
            "WaitShowIndicator", IsShopPath(path) ? ShopIndicatorDelay : IndicatorDelay, [this] { Show(); },
            Step::RealTime);
}

BusyIndicator::~BusyIndicator()
{
    if (NetworkManager* network = NetworkManager::Existing(); network && isInFlight)
        network->isRequestOut = false;
    if (UIManager* ui = UIManager::Existing(); ui && isShown)
        ui->CloseIndicator();
}

void BusyIndicator::Show()
{
    // Another call's end may have cleared the flag before a delayed showing comes round. Then
    // nothing is shown, and the destructor has nothing to close.
    isShown = NetworkManager::Instance()->isRequestOut;
    if (isShown)
        UIManager::Instance()->ShowIndicator();
}

Transport::Transport() : settings(ShippedWireSettings()), cipher(settings, "", "") {}

void Transport::SetLogin(Secret newToken, std::string_view userIndex)
{
    token = std::move(newToken);
    cipher = Cipher(settings, token.Reveal(), userIndex);
    // Two runs with one seed must not sign alike, and a request must not shift the game's rolls.
    nonces = GameRandom(std::hash<std::string>()(token.Reveal()));
}

bool Transport::IsRefusal(const DBData::BaseData& envelope)
{
    return HasStatus(envelope, "FAIL");
}

Task<Reply<>> Transport::Send(Call call, Decode decode)
{
    // Exchange takes the call over, so what the error handling needs is copied before the move.
    const Call kind{.path = call.path, .isRetry = call.isRetry, .isOptional = call.isOptional};
    const Reply<> outcome = co_await Exchange(std::move(call), std::move(decode));
    if (!outcome && ConcernsPlayer(kind, outcome.Error()))
        OnErrorHandler(outcome.Error(), kind.path);
    co_return outcome;
}

Task<Reply<>> Transport::Exchange(Call call, Decode decode)
{
    const BusyIndicator busy(call.isOptional ? Indicator::Never : call.indicator, call.path);
    int ownFailures = 0;
    int& failures = call.isOptional ? ownFailures : failureRetryCount;
    HttpRequest request = RequestFor(call);
    // Kept unchanged so that each errortime replaces the last one and they don't pile up.
    const std::string address = request.address;

    // The pause runs before each repeat, whether it comes from continue or from a judgement of
    // none. The request was signed before the loop, so repeats bear the same nonce.
    for (int webPages = 0;; co_await RealSeconds(ResendSeconds)) {
        const HttpReply reply = co_await Fetch(request, FetchOptionsFor(call));
        if (reply.failure) {
            LogWarning("No reply to {}: {}", call.Name(), reply.reason);
            co_return NoConnectionError();
        }

        const DBData::BaseData* envelope = nullptr;
        try {
            const std::string bytes = Decompress(reply.body);
            envelope = &decode(bytes);
            replied(call, bytes);
        } catch (const DataError& error) {
            LogWarning("The reply to {}, status {}, cannot be read: {}", call.Name(), reply.status, error.what());
        }

        // A gateway's page is asked past with a changed address, up to 30 times without raising
        // the failure count. The 31st page, or other unreadable content, goes on to
        // JudgeUnreadable.
        if (!envelope && IsShopPath(call.path)) {
            request.address = fmt::format("{}?errortime={}", address, GameUtil::UnixTimeNow());
            if (reply.body.find("html") != reply.body.npos && ++webPages <= MostWebPages)
                continue;
        }
        if (envelope && HadBeenDone(call, reply, *envelope))
            co_return Reply<>();
        if (const auto outcome = envelope ? Judge(call, reply.status, *envelope, failures)
                                          : JudgeUnreadable(call, reply.status, failures))
            co_return *outcome;
    }
}

HttpRequest Transport::RequestFor(Call& call)
{
    Pairs headers;
    if (call.record || (!token.Reveal().empty() && call.path != Endpoint::Login))
        headers = {{"Authorization", token.Reveal()}, {"Version", World::Current().platform.facts.version}};

    std::string address = NetworkManager::Instance()->currentServer + std::string(call.path);
    if (!call.form)
        return {"POST", std::move(address), std::move(headers), call.record.value_or("")};
    if (call.isGet)
        return {"GET", fmt::format("{}?{}", address, EncodeForm(GetParam(*call.form))), std::move(headers)};
    // Signing works on the form itself, so it must come before GetParam turns the form into text.
    // A query has returned by now and goes unsigned.
    if (IsSignedPath(call.path))
        cipher.Sign(*call.form, nonces.Range(Cipher::FirstNonce, Cipher::EndOfNonces));
    return FormPost(std::move(address), GetParam(*call.form), std::move(headers));
}

std::optional<Reply<>> Transport::Judge(const Call& call, int httpStatus, const DBData::BaseData& envelope,
                                        int& failures)
{
    const bool isLogin = call.path == Endpoint::Login;
    if (!call.isGet)
        ApplyEnvelope(envelope, isLogin ? EnvelopeUse::Login : call.form ? EnvelopeUse::Whole : EnvelopeUse::Times);
    if (isLogin && httpStatus != HttpOk)
        return NetworkError{httpStatus};
    // Checked before success, so an outdated game is told so even when the request itself went
    // through.
    if (!isLogin && !IsAppVersionCheck(envelope, World::Current().platform.facts.version))
        return OutdatedVersionError(envelope);

    if (IsSuccess(envelope)) {
        failures = 0;
        return Reply<>();
    }
    // A reply that is neither a success nor a FAIL passes as a success if its status is 200, but
    // leaves the failure count as it was.
    if (!IsRefusal(envelope) && httpStatus == HttpOk)
        return Reply<>();
    if (envelope.ecode.empty())
        return NetworkError{httpStatus};

    if (envelope.ecode == ServerCode::TryAgain && !IsAskedOnce(call) && ++failures <= MostFailuresInARow)
        return std::nullopt;
    const std::string_view path = IsAskedOnce(call) ? Endpoint::ItemProc : call.path;
    if (!IsKnownError(envelope.ecode, path))
        failures = 0;
    return ServerError(envelope, path);
}

std::optional<Reply<>> Transport::JudgeUnreadable(const Call& call, int httpStatus, int& failures)
{
    // Login and queries end here on a bad status. With status 200 and an unreadable body they are
    // sent again like the others.
    if (IsAskedOnce(call) && httpStatus != HttpOk)
        return NetworkError{httpStatus};
    // An orora draw fails the first test, so it is neither repeated nor counted.
    if (MayArriveTwice(call.path) && ++failures <= MostFailuresInARow)
        return std::nullopt;
    failures = 0;
    return UnreadableReplyError();
}

} // namespace game
