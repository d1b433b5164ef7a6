#pragma once

#include "game/data/tables/combat_tables.h"

namespace game {

/// The robots of the training hall, which no table has.
inline TableData::MonsterInfo TrainingRobot(bool isBoss = false)
{
    return {.code = -1,
            .shadow_scale_x = 0.2255291f,
            .shadow_scale_y = 0.0631651f,
            .shadow_x = 0.03442895f,
            .shadow_y = 0.01f,
            .hp_y = isBoss ? 0.785f : 0.36f,
            .skinName = "default",
            .addressablePath = isBoss ? "RobotBoss" : "Robot"};
}

} // namespace game
