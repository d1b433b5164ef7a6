/*
 * Sends an HTTP request and repeats it after failures that the caller's rule allows. Fetch runs
 * one TryOnce per attempt, which keeps an Attempt alive until a reply or the time-out answers.
 * Network callbacks pass through the World's inbox, while the clock runs on the Attempt's own
 * delayed calls; both end in OnReply.
 */
#include "engine/net/http.h"

#include "engine/app/world.h"
#include "engine/net/address.h"
#include "engine/routine/routine.h"

namespace engine {
namespace {

/// One try of a request. It lives on the game's thread; the network reaches it through the inbox, while it is there.
class Attempt : public RoutineOwner {
public:
    Attempt(const HttpRequest& request, const FetchOptions& options) : options(options)
    {
        const World& world = World::Current();
        const HttpListener listener{world.inbox->Relay(*this, &Attempt::OnProgress),
                                    world.inbox->Relay(*this, &Attempt::OnReply)};
        if (world.platform.network)
            exchange = world.platform.network->Send(request, listener);
        else
            listener.onReply(HttpReply::Failed(NetFailure::Refused, "there is no network"));
        StartClock(NetFailure::TimedOut, "no reply in time");
    }

    HttpReply reply;
    Answer<> ended;

private:
    void StartClock(NetFailure failure, const char* reason)
    {
        const auto timeOut = [=, this] { OnReply(HttpReply::Failed(failure, reason)); };
        // A restart replaces the running time-out, so with progressIsPatience each progress call
        // grants the full timeoutSeconds again.
        CancelCalls("time-out");
        CallLater("time-out", options.timeoutSeconds, timeOut, Step::RealTime);
    }

    void OnProgress(size_t receivedBytes)
    {
        if (options.progressIsPatience)
            StartClock(NetFailure::Broken, "the reply has stopped coming");
        if (options.onProgress)
            options.onProgress(receivedBytes);
    }

    void OnReply(HttpReply given)
    {
        reply = std::move(given);
        ended();
    }

    // Held by reference: the options live in Fetch's frame, which outlasts each Attempt.
    const FetchOptions& options;
    std::unique_ptr<Network::Exchange> exchange;
};

Task<HttpReply> TryOnce(const HttpRequest* request, const FetchOptions* options)
{
    // Leaving this frame, also when the routine is stopped, destroys the Attempt and its exchange,
    // which gives the request up.
    Attempt attempt(*request, *options);
    co_await attempt.ended;
    co_return std::move(attempt.reply);
}

bool MayHaveArrived(NetFailure failure)
{
    return failure == NetFailure::Broken || failure == NetFailure::TimedOut;
}

// BadAddress, Untrusted and TooLarge are retried under no rule.
bool IsWorthRetrying(NetFailure failure, RetryOn rule)
{
    switch (rule) {
    case RetryOn::AnyFailure: return failure == NetFailure::Refused || MayHaveArrived(failure);
    case RetryOn::Refusal: return failure == NetFailure::Refused;
    case RetryOn::BreakOff: return failure == NetFailure::Broken;
    }
}

} // namespace

Task<HttpReply> Fetch(HttpRequest request, FetchOptions options)
{
    bool isRepeat = false;
    // With retries at 2 there are up to three attempts, as the last one runs with retriesLeft at
    // 0.
    for (int retriesLeft = options.retries;; --retriesLeft) {
        HttpReply reply = co_await TryOnce(&request, &options);
        reply.answersRepeat = isRepeat;
        if (!reply.failure || retriesLeft <= 0 || !IsWorthRetrying(*reply.failure, options.retryOn))
            co_return reply;
        // Once set it stays set: a refusal after a time-out does not change that the earlier
        // attempt may have arrived.
        isRepeat |= MayHaveArrived(*reply.failure);
        co_await RealSeconds(options.retrySpacingSeconds);
    }
}

HttpRequest FormPost(std::string address, const Pairs& form, Pairs headers)
{
    headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
    return {"POST", std::move(address), std::move(headers), EncodeForm(form)};
}

} // namespace engine
