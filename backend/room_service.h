#pragma once

#include "backend/backend.h"
#include "engine/app/platform.h"

#include <functional>

namespace backend {

class Services;

/// Opens the rooms of town and raid to the players who are signed in. What happens in them is the `RoomHub`'s.
/// A client that names no application counts as one of `ownApplicationId`.
void RouteRooms(Services& services, std::function<UtcTime()> clock, std::function<std::string()> ownApplicationId);

} // namespace backend
