#pragma once

#include "backend/backend.h"
#include "engine/app/platform.h"

#include <functional>

namespace backend {

class Services;

/// Opens the rooms of town and raid to the players who are signed in. What happens in them is the `RoomHub`'s.
void RouteRooms(Services& services, std::function<UtcTime()> clock);

} // namespace backend
