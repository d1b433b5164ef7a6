#pragma once

#include "engine/net/network.h"
#include "engine/routine/task.h"
#include "game/game.h"

namespace game {

/// A request to a host other than the game server.
struct NetRequestUrlData {
    std::string address;           ///< Plain "http" if it names no scheme.
    std::optional<Pairs> sendData; ///< With a form it is a post.
    Pairs headerData;
};

/// Gives the reply's body, or none after a failure, which is logged. One request is out at a time, in the order of
/// asking, and none is repeated.
Task<std::optional<std::string>> NetRequestUrl(NetRequestUrlData request);

} // namespace game
