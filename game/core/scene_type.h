#pragma once

#include "game/game.h"

namespace game {

/// The numbers travel between the members of a room. A scene's template bears its name.
NAMED_ENUM(SceneType, None, TitleScene, TownScene, BattleScene, StoryScene, BuildingScene, SupplyScene, DefenseScene,
           MutationScene, MimicScene, ForceScene, InfiniteDefenseScene, OnlineRaidScene, PrisonScene, DamageMeterScene)

} // namespace game
