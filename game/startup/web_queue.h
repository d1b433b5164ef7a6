#pragma once

#include "engine/net/network.h"
#include "engine/routine/task.h"
#include "game/game.h"

namespace game {

/// Its routine sends what waits. Whoever stops it brings the queue to a halt, until the next request or
/// `NetRequestRetry`.
constexpr std::string_view WebQueueTag = "web_queue";

/// A request to a host other than the game server.
struct NetRequestUrlData {
    std::string address;           ///< Plain "http" if it names no scheme.
    std::optional<Pairs> sendData; ///< With a form it is a post.
    Pairs headerData;
};

struct NetRequestUrlResult {
    bool isSuccess = false;
    std::string value; ///< The reply's body, or else the reason of the failure.
};

/// One request is out at a time, in the order of asking, and none is repeated. A failure is logged, too.
Task<NetRequestUrlResult> NetRequestUrl(NetRequestUrlData request);

/// Either sends what waits in a queue that has come to a halt, or drops all but the request that is out. Whoever has
/// asked for what is dropped hears of a failure.
void NetRequestRetry(bool allow);

} // namespace game
