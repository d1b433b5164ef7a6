#pragma once

#include "game/game.h"

namespace game {

/// Whoever is told that the server cannot be reached is also told which one was tried.
inline Text WithServerAddress(const Text& complaint)
{
    return complaint + Raw("\n") + Tr("서버 주소: {0}", World::Current().platform.serviceAddress);
}

} // namespace game
