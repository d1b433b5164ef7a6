#pragma once

#include "game/data/records.h"

// The raids whose reward the server may not have on record yet. They are kept on the device, as the game can end or
// lose its connection at any moment before that.

namespace game {

void RememberRaid(const GameData::MultiRaidClearInfo& result);
void ForgetRaid(std::string_view id);

/// Those whose reward the player who has just arrived is to ask for again. Each is named on a few arrivals at most, so
/// that one which ends the game cannot do so for ever.
std::vector<GameData::MultiRaidClearInfo> RaidsToAskForAgain();

} // namespace game
