#pragma once

#include "game/battle/map_binding.h"
#include "game/data/tables/raid_tables.h"
#include "game/raid/raid_member.h"
#include "game/rooms/multi_game_state.h"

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
    std::string desc;
};

/// Takes a raid room from its waiting room to the result. It is the room's own object, "OnlineRaidBattleManager".
/// Every member runs the same routines on its copy, and only the master's copy sends, so the role can move at any step.
class OnlineRaidBattleManager : public Component {
public:
    /// None outside a raid room, and for a moment after joining one.
    static OnlineRaidBattleManager* Instance();

    MultiGameState GameState() const { return multiGameState; }
    /// From the countdown on.
    bool IsUnderWay() const { return multiGameState > MultiGameState::PlayerWaitJoin; }
    /// The state only ever moves forward.
    void SetGameState(MultiGameState state);

    int Level() const { return multiRaidInfo.index; }
    const TableData::MultiRaidInfo& MultiRaidInfo() const { return multiRaidInfo; }
    /// None before the first wave, and once the raid's scene is left. A monster that comes then is nobody's business.
    const OnlineRaidWaveInfo* CurWaveInfo() const;

    /// Every raid monster calls this once, when its copy is made.
    void AddMonsterCount() { ++monsterTotalCount; }
    /// What a hit has really taken off a monster. Call it after the attacker has been credited.
    void DamageTotalMonsterHp(double damage);

private:
    MultiGameState multiGameState = MultiGameState::PlayerWaitJoin;
    TableData::MultiRaidInfo multiRaidInfo;
    int monsterTotalCount = 0;
};

} // namespace game
