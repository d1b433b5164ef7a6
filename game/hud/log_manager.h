#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

/// What a line of the log tells of. The sleep screen counts all but `Other`, by these numbers.
enum class LogKind { Other, Gold, Weapon, Hat, Armor };

/// Adds a line to the log at the left of the HUD. During hot time a line of gold says so.
void ShowLog(Text message, LogKind kind = LogKind::Other);

} // namespace game
