#pragma once

#include "programs/pace/model_player.h"

// One look through the menus, by someone who buys what is cheap and works little out.
namespace game::pace {

/// Costumes, the shop's products, the draws and the capsules.
void GoShopping(ModelPlayer& player);

/// What is worth the way once a day: the bonus boxes and the town's vending machines.
void RunErrands(ModelPlayer& player);

/// Equipment, crafting, orora, rings and artifacts.
void TendGear(ModelPlayer& player);

/// Gold stats, the book, openings, skills, the pet, jobs, titles, the connector, cores and the inhibitor.
void Grow(ModelPlayer& player);

} // namespace game::pace
