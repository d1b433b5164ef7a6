#pragma once

#include "game/game.h"

namespace game {

/// What is wrong with a nickname, as the key of a text for the player. Client and server go by the same rules.
std::optional<std::string_view> NicknameFault(std::string_view nick);

} // namespace game
