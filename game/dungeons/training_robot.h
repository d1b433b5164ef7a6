#pragma once

#include "game/data/tables/combat_tables.h"

namespace game {

/// The robots of the training hall, which no table has.
inline TableData::MonsterInfo TrainingRobot(bool isBoss = false)
{
    return {.code = -1,
            .hp_y = isBoss ? 0.785f : 0.36f,
            .skinName = "default",
            .addressablePath = isBoss ? "RobotBoss" : "Robot"};
}

} // namespace game
