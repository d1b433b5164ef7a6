#pragma once

#include "game/battle/shared_monster.h"
#include "game/data/tables/raid_tables.h"

namespace game {

/// A monster of the co-operative raid, which strolls about its wave's hunting ground. Its template is named in
/// MultiRaidMonInfoData. It counts itself with the `OnlineRaidBattleManager`, and tells that of the hit points it
/// loses. `BattleStateType::Stop` kills it.
class NetworkMonster : public SharedMonster {
protected:
    void OnCreated() override;
    void OnActivated() override;

    /// Anywhere on the hunting ground.
    virtual Vec2 GetRandomNavGal() const;
    /// On the master.
    virtual void OnGoalReached() {}
    void OnFallen() override;

    /// An empty one if the table has none of its name.
    const TableData::MultiRaidMonInfo& Row() const;

    bool isMoveStop = false;

private:
    Routine Navigate() override;
    void OnSharedHit(int attacker, std::string_view skillCode, MonsterHit hit) override;
    void ChooseGoal();
    void SetNavGoal(Vec2 goal) { navGoal = OnTheMap(goal); }

    static const RoomCall<NetworkMonster, Vec2> goalCall;

    std::optional<Vec2> navGoal; ///< All know it, so that a new master carries on.
};

/// It marches straight to its wave's end line, takes time off the raid's clock as it gets there, and is gone.
class NetworkDefMonster : public NetworkMonster {
public:
    void ReductionTime();

private:
    Vec2 GetRandomNavGal() const override;
    void OnGoalReached() override { Fall(); }
};

} // namespace game
