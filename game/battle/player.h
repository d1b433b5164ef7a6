#pragma once

#include "game/battle/character.h"

namespace game {

/// The player's own hero, on the stage and in the dungeons.
class Player : public Character {};

} // namespace game
