#pragma once

#include "game/data/tables/tables.h"

/// One line for every row that the game may ask for in vain, every code that names nothing, every word that the game
/// doesn't know, every row out of order and every set of odds that does not add up to 100.
std::vector<std::string> FindTableFaults(const game::Tables& tables);
