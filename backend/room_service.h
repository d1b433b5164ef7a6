#pragma once

#include "backend/backend.h"

namespace backend {

class Services;

/// Opens the rooms of town and raid to the players who are signed in. What happens in them is the `RoomHub`'s.
void RouteRooms(Services& services);

} // namespace backend
