#pragma once

#include "backend/services.h"

namespace backend {

constexpr const char* DirectAddress = "http://services.test";

/// A network without sockets, on which every address leads to `services`. A request takes effect inside the call and
/// is answered at the start of the next frame; delays run on the asking World's clock. Worlds on one thread may share
/// it, and `services` must outlive them.
std::shared_ptr<Network> MakeDirectNetwork(Services& services);

/// A clock for `ServiceOptions` that follows the World that has come furthest, and never runs backwards.
std::function<UtcTime()> ClockOfWorlds();

} // namespace backend
