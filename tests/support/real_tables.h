#pragma once

#include "game/data/tables/tables.h"

/// The shipped tables, with no World. Each is read when a test first looks at it; copy them to change some rows.
const game::Tables& RealTables();

/// Gives them to the `TableManager` of the current World, as the title scene would.
game::Tables& UseRealTables();
