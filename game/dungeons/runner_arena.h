#pragma once

#include "engine/routine/task.h"
#include "engine/widget/label.h"
#include "game/dungeons/def_monster.h"
#include "game/dungeons/dungeon_arena.h"

namespace game {

/// What the two defenses share: runners come from the right, and the first that crosses the line ends the run.
class RunnerArena : public DungeonArena {
public:
    std::string runnerTemplate;
    int mostRunners = 0; ///< At one time.
    FIELDS(runnerTemplate, mostRunners)

protected:
    /// For the start of `Run`: clears the field, and opens the HUD's gauge under that name.
    void BeginWaves(Text name);
    /// As soon as there is room for one more.
    Task<> SendRunner(double hp, int order = 0);
    /// From 0 to 1.
    static void SetProgress(double share);
    /// Ends the run with its result, unless it has ended.
    void EndDefense();

    /// `kills` has counted it.
    virtual void OnRunnerKilled(const DefMonster& /*runner*/) {}
    /// Pays and shows the result.
    virtual void OnDefenseEnded(double playTime) = 0;

    void OnCreated() override;
    void Prepare(MapBinding& map) override;

    int64_t kills = 0;

private:
    void OnMonsterDied(Monster& monster) override;
    void OnRunEnded() override;
    Routine ReturnToPool(Ref<Object> runner);

    float goalX = 0;
    double startedAt = 0;
};

} // namespace game
