#pragma once

#include "game/rooms/room_view.h"

#include <set>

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
    bool IsRemoved(int actorNumber) const { return pauseKickPlayerList.contains(actorNumber); }
    /// Nobody is waited for any more.
    void ClosePausePanelAllPlayer();

private:
    void OnStarted() override;
    void OnDeactivated() override;

    void OnPauseGame(bool isPause, int actorNumber);
    void OnKickPlayer(std::vector<int> actorNumbers);
    void List(int actorNumber);
    void Unlist(int actorNumber);
    void PauseDataUpdate();
    Routine PausePanelRoutine();

    static const RoomCall<RaidAbsences, bool, int> pauseCall;
    static const RoomCall<RaidAbsences, std::vector<int>> kickCall;

    std::vector<int> pausePlayerList; ///< Actor numbers, in the order in which they went away.
    std::set<int> pauseKickPlayerList;
    RoutineGroup pausePanelRoutine{this};
};

} // namespace game
