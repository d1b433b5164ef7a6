#pragma once

#include "game/game.h"

namespace game {

/// Until then the page of skills is locked.
bool OwnsASkill();

} // namespace game
