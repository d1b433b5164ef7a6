#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// One look through the menus, by someone who buys what is cheap and works nothing out.
void Spend(ModelPlayer& player);

} // namespace game::pace
