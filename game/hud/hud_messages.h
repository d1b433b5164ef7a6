#pragma once

#include "game/core/event_bus.h"

namespace game {

enum class HudEvent {
    AutoBossOff, ///< The automatic summons is switched off, as by every screen that a boss must not interrupt.
    LeavingRun,  ///< The player is about to be taken out of the scene: its run ends, with its clocks and monsters.
    LeavingRoom  ///< The player goes to the stage: the town or the raid lets go of its connection, without a word.
};

enum class PlayerInfoChange { NickName };

} // namespace game

CHANNEL(game::EventBus<game::HudEvent>);
CHANNEL(game::EventBus<game::PlayerInfoChange>);
