#include "game/startup/web_queue.h"

#include "engine/net/http.h"
#include "engine/routine/routine.h"

namespace game {
namespace {

constexpr double NetUrlTimeOut = 30;

HttpRequest RequestFor(NetRequestUrlData data)
{
    if (!data.address.starts_with("http://") && !data.address.starts_with("https://"))
        data.address.insert(0, "http://");
    return data.sendData ? FormPost(data.address, *data.sendData, data.headerData)
                         : HttpRequest{.address = data.address, .headers = data.headerData};
}

std::string FailureOf(const HttpReply& reply)
{
    if (!reply.failure)
        return fmt::format("HTTP {}", reply.status);
    return reply.failure == NetFailure::TimedOut ? "NETWORK_TIMEOUT" : reply.reason;
}

Routine NetRequestUrlAccess(HttpRequest request, Answer<std::optional<std::string>> answer)
{
    HttpReply reply = co_await Fetch(request, {.timeoutSeconds = NetUrlTimeOut});
    if (!reply.IsOk())
        LogWarning("NetRequestUrl Err {} : {}", request.address, FailureOf(reply));
    answer(reply.IsOk() ? std::optional(std::move(reply.body)) : std::nullopt);
}

} // namespace

Task<std::optional<std::string>> NetRequestUrl(NetRequestUrlData request)
{
    const Answer<std::optional<std::string>> answer;
    Tagged("web_queue")
        .Enqueue(NetRequestUrlAccess(RequestFor(std::move(request)), answer), {{.step = Step::RealTime}});
    co_return co_await answer;
}

} // namespace game
