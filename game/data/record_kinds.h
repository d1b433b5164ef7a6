#pragma once

#include "game/data/uploads.h"
#include "game/data/wire/player_replies.h"

#include <set>

// What the game does with each of the player's lists when it arrives, is missing, is short, or meets a new day.

namespace game {

/// Installs the lists of the whole player, makes those that are missing and fills up those that are short.
/// Those in `kept` stay the player's own. Gives the lists that had to be made or changed.
std::set<Upload> InstallLists(PlayerData& player, const Tables& tables, const DBData::UserInfo& info, bool isNewDay,
                              const std::set<Upload>& kept = {});

/// One list, as it is. If `info` has no records of it, the player's stay, and one who has none gets new ones. Says
/// whether they are new.
bool InstallList(PlayerData& player, const Tables& tables, const DBData::UserInfo& info, Upload list);

/// The lists of passes and events that the server has opened since the player was loaded.
std::set<Upload> MissingLists(const PlayerData& player);

/// Starts the daily records afresh and opens the next day of the attendance board. Gives the lists that have changed.
std::set<Upload> TurnDay(PlayerData& player, const Tables& tables);

/// The lists that come with the whole player.
std::vector<Upload> LoadedLists();

/// By which the server is asked for this list alone; empty if it cannot be.
std::string_view ReadKey(Upload list);
/// By which the log knows that request.
std::string_view RequestTag(Upload list);

/// Replaces the values of the first row of that key, and of that type if `row` has one; or else adds the row.
DBData::ConfigData& MergeConfigRow(PlayerData& player, const DBData::ConfigData& row);

} // namespace game
