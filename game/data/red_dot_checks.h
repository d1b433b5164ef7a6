#pragma once

#include "game/data/player_data.h"

// Whether something waits for the player behind a button. A list that is not loaded has nothing waiting.

namespace game {

/// An opening of this type, "skill" or "potential", has all its materials at hand.
bool GetOpeningRedDotCheck(const PlayerData& player, const Tables& tables, std::string_view type);

/// An attempt at a system opening can be paid for, and can still raise something.
bool GetOpeningSystemRedDotCheck(const PlayerData& player, const Tables& tables);

/// Some stat can be raised by so many levels with the gold at hand.
bool GetUpgradeGoldRedDotCheck(const PlayerData& player, const Tables& tables, int addLevel);

/// A quest of this type, "work", "daily_work" or "daily_event", has a reward to claim.
bool GetQuestRedDotCheck(const PlayerData& player, const Tables& tables, std::string_view questType);

// A step of the pass has a reward to claim.
bool GetDayPassRedDotCheck(const PlayerData& player, const Tables& tables);
bool GetSeasonPassRedDotCheck(const PlayerData& player, const Tables& tables);
bool GetEventPassRedDotCheck(const PlayerData& player, const Tables& tables);

/// The dungeons are open, and there is a key.
bool GetContentKeyRedDotCheck(const PlayerData& player, const Tables& tables);

} // namespace game
