#pragma once

#include "backend/api/server_data.h"
#include "backend/request.h"

namespace backend {

/// The community's page at `game::CommunityPath`, in the language whose name follows there. It lists what the game's
/// help leaves to it: the odds of the raid's rewards and of the workshop, and what the vending machines pay.
Response ServeCommunity(ServerData& data, std::string_view path);

} // namespace backend
