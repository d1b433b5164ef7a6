#pragma once

#include "engine/app/world.h"
#include "engine/net/network.h"

using ReplyChange = std::function<void(engine::HttpReply&)>;

/// Changes the next replies to requests whose address contains `part`, after the server has acted. -1 times is always.
void Tamper(engine::World& world, std::string part, ReplyChange change, int times = -1);

/// Merges the JSON into the members of the reply; null takes one away. Throws a `DataError` if it is no JSON.
ReplyChange Patched(std::string_view json);

inline ReplyChange Replaced(std::string body, int status = 200)
{
    return [=](engine::HttpReply& reply) { reply = {status, body}; };
}
