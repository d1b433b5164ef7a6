#pragma once

#include "game/rooms/multi_game_state.h"
#include "game/rooms/room_view.h"

#include <set>

namespace game {

class TownBossMonster;

/// The town's boss event: a summons, a countdown, a boss that every member's hits wear down, and a rest.
/// It is the room's own object, so every member runs a copy, and the master's leads.
class TownBattleManager : public Component {
public:
    /// None outside a town room.
    static TownBattleManager* Instance();

    /// The button.
    void BossSummon();

    MultiGameState GameState() const { return gameState; }
    /// None unless one is out.
    TownBossMonster* Boss() const;
    /// The least number of avatars for a summons.
    int BossSummonPlayerMaxCount() const;
    /// Of the rest after a kill.
    float RestSecondsLeft() const;

    // For the boss.

    void AddBoss(TownBossMonster& boss);
    /// False if this copy knows that no event is running.
    bool MayHaveBoss() const;
    int MaxScore() const;
    /// How many more hits kill it.
    int HitsLeft() const { return std::max(MaxScore() - missedScore.value_or(0) - score, 0); }
    /// Counts a member's hit, unless the event takes none now.
    bool AddScore();
    /// Whatever this copy had counted.
    void OnBossFallen() { score = MaxScore(); }
    /// Makes this player the room's master.
    static void RequestOwnership();

private:
    void OnStarted() override;
    void OnActivated() override;
    void OnDeactivated() override;

    bool IsMine() const;
    void SetGameState(MultiGameState state);
    void ApplyGameState(MultiGameState state);
    Routine CountDown();
    Routine Fight();
    Routine Rest();
    Routine RequestInitBattleInfo();
    void InitAsMaster();
    void InitBattleInfo(int actorNumber, int scoreAtEntry);

    void RPC_BossSummon(int actorNumber);
    void RPC_SetGameState(int state);
    void RPC_GameWaitCount(float timer);
    void RPC_InitBattleInfoRequest(int actorNumber);
    void RPC_InitBattleInfo(int state, int scoreAtEntry, float initGameWaitTimer, float initFinishWaitTimer);

    static const RoomCall<TownBattleManager, int> summonCall, stateCall, requestCall;
    static const RoomCall<TownBattleManager, float> countCall;
    static const RoomCall<TownBattleManager, int, int, float, float> infoCall;

    MultiGameState gameState = MultiGameState::None;
    int score = 0; ///< The hits on the boss that were counted here.
    /// Those before this player's entry, as far as he has been told. None for a boss that he has seen come.
    std::optional<int> missedScore = 0;
    float gameWaitTimer = 0; ///< How much of the countdown is over.
    Ticks restBegan = 0;
    bool isInitBattleInfo = false; ///< This copy knows how far the event has come.
    bool hasToldOfLock = false;
    std::set<int> answered; ///< The members who have asked since the master last changed.
    Ref<TownBossMonster> bossMonster;

    RoutineGroup phase{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace game
