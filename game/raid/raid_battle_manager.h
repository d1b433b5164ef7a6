#pragma once

#include "game/battle/map_binding.h"
#include "game/data/tables/raid_tables.h"
#include "game/raid/raid_member.h"
#include "game/rooms/multi_game_state.h"

#include <set>

namespace game {

/// One wave of the raid's level, as the tables and the map describe it.
struct OnlineRaidWaveInfo {
    int waveNumber = 0; ///< The index of its row.
    bool isDefense = false;
    int map = 0; ///< Which stretch of the map it is played on, from 1.
    /// That stretch's places. There is one from the first wave on, for as long as the raid's scene lasts.
    const OnlineRaidMapInfo* onlineRaidMapInfo = nullptr;
    std::vector<std::string> monList; ///< Templates.
    double monHp = 0;
    int monsterCount = 0;
    bool isStartPosition = false;
    float reduction = 0; ///< The seconds that a defense monster takes off the clock if it gets through.
    std::string desc;    ///< Announces it.
};

/// Takes a raid room from its waiting room to the result. It is the room's own object, "OnlineRaidBattleManager".
/// Every member runs the same routines on its copy, and only the master's copy sends, so the role can move at any step.
/// raid_battle_manager.cpp leads into the raid and out of it; raid_waves.cpp plays its waves.
class OnlineRaidBattleManager : public Component {
public:
    /// None outside a raid room, and for a moment after joining one.
    static OnlineRaidBattleManager* Instance();

    MultiGameState GameState() const { return multiGameState; }
    /// From the countdown on.
    bool IsUnderWay() const { return multiGameState > MultiGameState::PlayerWaitJoin; }
    /// Won or lost; the state tells only of a win.
    bool HasEnded() const { return isEndOnlineRaid; }
    /// The state only ever moves forward.
    void SetGameState(MultiGameState state);

    int Level() const { return multiRaidInfo.index; }
    const TableData::MultiRaidInfo& MultiRaidInfo() const { return multiRaidInfo; }
    /// From 1; 0 before the first wave.
    int Round() const { return round; }
    /// None before the first wave, and once the raid's scene is left. A monster that comes then falls at once.
    const OnlineRaidWaveInfo* CurWaveInfo() const;

    /// The raid's scene hands over its map when it is ready.
    void SetMapInfo(MapBinding& shownMap);

    /// Every raid monster calls this once, when its copy is made.
    void AddMonsterCount() { ++monsterTotalCount; }
    /// What all its monsters together have lost in the running wave.
    double TotalDamage() const { return maxMonsterHp - currMonsterHp; }
    /// What a hit has really taken off a monster.
    void DamageTotalMonsterHp(double damage);
    /// On the master: a defense monster gets through, and takes its time off every member's clock.
    void ReductionTime(int viewId);

private:
    template <class... Args>
    using Call = RoomCall<OnlineRaidBattleManager, Args...>;

    // raid_battle_manager.cpp
    void OnActivated() override;
    void OnDeactivated() override;
    void OnPaused(bool isPaused) override;
    bool IsMaster() const { return Owner().Get<RoomView>()->IsMine(); }
    void OnGameState(int state);
    bool Enter(MultiGameState state);
    bool HasClearedAllWaves() const { return wavesCleared == std::ssize(waves); }
    Routine GameWaitRoutine();
    Task<> CountDown();
    void OnGameWaitCount(float timer);
    void StartOnlineRaidTimer();
    void EndOnlineRaid(bool isWin, float finishTime);
    void OnEndOnlineRaid(bool isWin, float finishTime);
    void Halt();

    // raid_waves.cpp
    bool InitWaveInfo();
    // These two report for this member, and are over when all members have reported the same.
    static Until EveryoneAt(OnlineRaidPlayerState step);
    static Until EveryoneInRound(int number);
    void StartRound(int next);
    void OnStartRound(int next);
    Routine WaveRoutine(OnlineRaidWaveInfo wave);
    Task<> SpawnMonsters(OnlineRaidWaveInfo wave);
    void ShowMapOf(const OnlineRaidWaveInfo& wave) const;
    Task<> LineUp(int forRound, OnlineRaidPlayerState step);
    void OnWavePlayerSpawn(int forRound);
    void OnReductionTime(int viewId, float seconds);

    static const Call<int> gameStateCall;
    static const Call<float> gameWaitCountCall;
    static const Call<> startTimerCall;
    static const Call<bool, float> endCall;
    static const Call<int> startRoundCall;
    static const Call<int> wavePlayerSpawnCall;
    static const Call<int, float> reductionCall;

    TableData::MultiRaidInfo multiRaidInfo;
    std::vector<OnlineRaidWaveInfo> waves; ///< Without any, this copy does nothing.
    Ref<MapBinding> map;

    MultiGameState multiGameState = MultiGameState::PlayerWaitJoin;
    float gameWaitTimer = 0;
    bool hasLoaded = false; ///< This member is ready for the first wave.
    std::string startNickNameList;
    bool isTimerStarted = false;
    Ticks pausedAt = 0;
    bool isEndOnlineRaid = false;

    int round = 0;
    int wavesCleared = 0; ///< As this member has seen for itself, whatever the others say.
    bool arePlayersPlaced = false;
    int monsterTotalCount = 0;
    double maxMonsterHp = 0;
    double currMonsterHp = 0;
    std::set<int> gotThrough; ///< The views of the monsters that have taken their time.

    RoutineGroup gameWait{this};
    RoutineGroup waveRoutine{this};
};

} // namespace game
