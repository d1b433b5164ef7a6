#pragma once

#include "backend/api/player.h"
#include "backend/database.h"

namespace backend {

/// A whole player outside the database.
struct SavedPlayer {
    Player player;
    std::map<std::string, std::string> lists; ///< MessagePack, by key.
};

SavedPlayer TakeOut(Database& database, int64_t id);

/// The file is one JSON object: the members of `Player`, and "lists".
std::string WritePlayerFile(Database& database, std::string_view nickname);
SavedPlayer ReadPlayerFile(std::string_view json, const std::string& source, Player defaults);

} // namespace backend
