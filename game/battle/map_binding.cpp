#include "game/battle/map_binding.h"

#include "engine/scene/template.h"

namespace game {

COMPONENT(MapBinding);

} // namespace game
