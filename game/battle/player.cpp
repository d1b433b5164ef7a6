#include "game/battle/player.h"

#include "engine/scene/template.h"

namespace game {

COMPONENT(Player);

} // namespace game
