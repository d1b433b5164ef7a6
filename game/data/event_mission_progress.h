#pragma once

#include "game/game.h"

namespace game {

/// Counts towards one of today's event missions, up to its goal, unless the server has shut them.
void AddEventQuestTodayProgressPoint(std::string_view missionCode, int64_t points);

} // namespace game
