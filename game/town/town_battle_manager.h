#pragma once

#include "game/core/event_bus.h"
#include "game/rooms/multi_game_state.h"

namespace game {

class TownBossMonster;

/// Whatever the town boss's button shows has changed: the event's state, or the number of members.
enum class TownBossEvent { Changed };

/// The town's boss event: a summons, a countdown, a boss that every member's hits wear down, and a rest.
/// It is the room's own object, so every member runs a copy, and the master's leads.
class TownBattleManager : public Component {
public:
    /// None outside a town room.
    static TownBattleManager* Instance();

    /// The button.
    void BossSummon();

    MultiGameState GameState() const;
    /// None unless one is out.
    TownBossMonster* Boss() const;
    /// The least number of avatars for a summons.
    int BossSummonPlayerMaxCount() const;
    /// Of the rest after a kill.
    float RestSecondsLeft() const;
};

} // namespace game

CHANNEL(game::EventBus<game::TownBossEvent>);
