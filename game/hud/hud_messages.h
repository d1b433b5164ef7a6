#pragma once

#include "game/core/event_bus.h"

namespace game {

enum class HudEvent {
    AutoBossOff, ///< The player turns to the dungeons, or leaves one: no boss is to be summoned behind their back.
    LeavingRun,  ///< The player is about to be taken out of the scene: its run ends, with its clocks and monsters.
    LeavingRoom  ///< The player goes to the stage: the town or the raid lets go of its connection, without a word.
};

enum class PlayerInfoChange { NickName };

} // namespace game

CHANNEL(game::EventBus<game::HudEvent>);
CHANNEL(game::EventBus<game::PlayerInfoChange>);
