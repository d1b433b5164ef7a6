#pragma once

#include "engine/scene/pool.h"
#include "game/core/singletons.h"

namespace game {

namespace TableData {
struct StageInfo;
}

/// The fight of one scene; it lives on the main camera. So far it sets the stage: the map, the hero and the music.
class BattleManager : public BelongSingletons<BattleManager> {
public:
    const TableData::StageInfo* goingStageInfo = nullptr;
    Loan enableMap; ///< The map that is shown.

private:
    void OnStarted() override { Start(InitializeSpawn()); }

    Routine InitializeSpawn();
    void SpawnPlayer();
    void MapSpawn();
    void MapSetup();
    void StageBGMPlay() const;
};

} // namespace game
