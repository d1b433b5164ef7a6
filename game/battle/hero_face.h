#pragma once

#include "engine/scene/object.h"
#include "game/game.h"

namespace game {

/// Where the hero's head and name are, in art pixels of the world. Numbers, labels and bars keep clear of it.
std::optional<Box> HeroFace();

} // namespace game
