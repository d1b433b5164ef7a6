/*
 * Sends web requests one after another through a shared queue. `NetRequestUrl` appends a request
 * with its answer, makes sure that the sending routine runs, and waits for the answer. The routine
 * works from the front until the queue is empty, then ends, and the next request starts it again.
 */
#include "game/startup/web_queue.h"

#include "engine/app/utf8.h"
#include "engine/net/http.h"
#include "engine/routine/routine.h"

namespace game {
namespace {

constexpr double NetUrlTimeOut = 30;
/// The translations are as long as a book.
constexpr size_t MostLoggedLetters = 1000;

struct WaitingRequest {
    HttpRequest request;
    Answer<NetRequestUrlResult> answer;
};

/// The first is the one that is out, if any is.
struct WebQueue {
    std::deque<WaitingRequest> requests;
};

RoutineGroup& Sending()
{
    return Tagged(WebQueueTag);
}

HttpRequest RequestFor(NetRequestUrlData data)
{
    if (!data.address.starts_with("http://") && !data.address.starts_with("https://"))
        data.address.insert(0, "http://");
    // The presence of a form decides, not its content: an empty one still makes a post.
    return data.sendData ? FormPost(data.address, *data.sendData, data.headerData)
                         : HttpRequest{.address = data.address, .headers = data.headerData};
}

std::string FailureOf(const HttpReply& reply)
{
    if (!reply.failure)
        return fmt::format("HTTP {}", reply.status);
    return reply.failure == NetFailure::TimedOut ? "NETWORK_TIMEOUT" : reply.reason;
}

Routine NetRequestUrlAccess()
{
    std::deque<WaitingRequest>& requests = Service<WebQueue>().requests;
    while (!requests.empty()) {
        // A copy, so that nothing here refers into the queue while `Fetch` waits and others change
        // it.
        const auto [request, answer] = requests.front();
        HttpReply reply = co_await Fetch(request, {.timeoutSeconds = NetUrlTimeOut});
        const NetRequestUrlResult result{reply.IsOk(), reply.IsOk() ? std::move(reply.body) : FailureOf(reply)};
        if (result.isSuccess)
            LogInfo("NetUrl Get Json Data \n{}", utf8::Cut16(result.value, MostLoggedLetters));
        else
            LogWarning("NetRequestUrl Err {} : {}", request.address, result.value);
        answer(result);
        // The request keeps its place at the front until it is answered. `NetRequestRetry` relies
        // on that to spare the one that is out.
        requests.pop_front();
    }
}

void SendWhatWaits()
{
    Sending().StartUnlessRunning(NetRequestUrlAccess(), {{.step = Step::RealTime}});
}

} // namespace

Task<NetRequestUrlResult> NetRequestUrl(NetRequestUrlData request)
{
    const Answer<NetRequestUrlResult> answer;
    Service<WebQueue>().requests.emplace_back(RequestFor(std::move(request)), answer);
    SendWhatWaits();
    co_return co_await answer;
}

void NetRequestRetry(bool allow)
{
    if (allow)
        return SendWhatWaits();
    std::deque<WaitingRequest>& requests = Service<WebQueue>().requests;
    // With three requests queued and the routine running, the first is spared and two are dropped.
    // If the routine has been stopped, nothing is out and all three go.
    const auto firstToGo = requests.begin() + (Sending().IsRunning() ? 1 : 0);
    const std::vector<WaitingRequest> dropped(firstToGo, requests.end());
    // Taken out of the queue before any is answered, because an asker may react with a new
    // request, which must not be dropped along with the old ones.
    requests.erase(firstToGo, requests.end());
    for (const WaitingRequest& request : dropped)
        request.answer({false, "The request has been dropped"});
}

} // namespace game
