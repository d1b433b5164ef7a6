#pragma once

#include "game/game.h"

namespace game {

/// The numbers travel between the members of a room.
enum class SceneType {
    None,
    TitleScene,
    TownScene,
    BattleScene,
    StoryScene,
    BuildingScene,
    SupplyScene,
    DefenseScene,
    MutationScene,
    MimicScene,
    ForceScene,
    InfiniteDefenseScene,
    OnlineRaidScene,
    PrisonScene,
    DamageMeterScene,
};
// A scene's template bears the same name.
ENUM_NAMES(SceneType, None, TitleScene, TownScene, BattleScene, StoryScene, BuildingScene, SupplyScene, DefenseScene,
           MutationScene, MimicScene, ForceScene, InfiniteDefenseScene, OnlineRaidScene, PrisonScene, DamageMeterScene)

} // namespace game
