#pragma once

#include "game/data/player_data.h"

namespace game {

/// Of the configuration rows that hold, for each stage, the most kills a minute that the sleep screen has measured.
constexpr std::string_view KillRecordKey = "offline_rewards";

/// 0 if the stage has not been measured.
inline float KillRecordOf(const PlayerData& player, int64_t stageNo)
{
    const DBData::ConfigData* record = player.configList.Find(KillRecordKey, std::to_string(stageNo));
    return record ? record->value1 : 0;
}

} // namespace game
