#pragma once

#include "engine/scene/object.h"
#include "game/game.h"

namespace game {

/// Beside the `OnlineRaidBattleManager`: a member in the background would hold up everybody, so it is waited for only
/// a while, and then put out of the room. It notices by itself who leaves.
class RaidAbsences : public Component {
public:
    /// None outside a raid room, and for a moment after joining one.
    static RaidAbsences* Instance();

    /// Tells the room that this player's game has gone to the background, or is back.
    void PauseGame(bool isPause);
    /// Whether that member, who may be this player, has been put out for being away.
    bool IsRemoved(int actorNumber) const;
};

} // namespace game
