#pragma once

#include "game/battle/arena.h"

namespace game {

namespace TableData {
struct StageInfo;
}

/// The time to defeat a boss, in seconds.
constexpr float BossAdventTime = 20;

/// The endless stage: the hero hunts until the boss is summoned. Its death leads on to the next stage; if the time runs
/// out or the player gives up, the hunt goes on where it was.
class StageArena : public Arena {
public:
    /// None in any other scene.
    static StageArena* Current();

    /// Leaves for that stage, or with 0 for the next one, and saves it as the player's.
    void RefreshNextStageInfoApply(int64_t selectStageNo);

    /// From the summons until the boss has died or left.
    bool IsBossPlay() const { return static_cast<bool>(bossMonster); }

    Character* Boss() const override;
    void AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount) override;
    void OnMonsterHurt(Monster& monster, double loss, int hitCount) override;
    void OnMonsterDied(Monster& monster) override;

    const TableData::StageInfo* goingStageInfo = nullptr; ///< None while the scene is entered or left.

private:
    void OnStarted() override;

    Routine InitializeSpawn();
    Routine ChangeStage();
    void MapSpawn();
    void EnterStage();
    void MonsterSpawn();

    Routine BossSpawn();
    void BossDespawn();
    void LoseOnTime();
    void GiveUp();
    void BossDieProcess(Vec2 place);

    Ref<Monster> bossMonster;
    bool wasBossSummoned = false;
    /// Whatever holds the hero still and lets him go again. There is one at a time, so none lets go for another.
    RoutineGroup interlude{this};
};

} // namespace game
