#pragma once

#include "game/battle/monster.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/hud/boss_bar.h"

namespace game {

/// A dungeon of floors: all monsters of a floor share one gauge, and must fall before the time is over.
class FloorArena : public DungeonArena {
public:
    void OnMonsterHurt(Monster& monster, double loss, int hitCount) override;

protected:
    struct Floor {
        BossBarLook bar;
        std::string monsterTemplate = "ExtraMonster001";
        int count = 0;
        MonsterTraits traits;
        float seconds = 0;
    };

    /// The one that the player's record names.
    virtual Floor BeginFloor(bool isRetry) = 0;
    /// The hero has been let go.
    virtual void OnFightBegins() {}
    /// Pays and shows the result.
    virtual void OnFloorCleared() = 0;

    /// An empty gauge wins the floor.
    void SetGauge(double share);

private:
    Task<> Run(bool isRetry) override;
    Routine NotifyMonsterHp();

    RoutineGroup gaugeUpdate{this};
};

} // namespace game
