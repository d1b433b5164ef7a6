#pragma once

#include "game/data/attempt.h"
#include "game/data/player_data.h"

namespace game {

constexpr int KillsPerBookLevel = 10'000;

inline bool IsRegistered(const GameData::Book& entry)
{
    return entry.level > 0 && entry.count > 0;
}

bool IsAtLastLevel(const Tables& tables, const GameData::Book& entry);
/// The kills that count towards its next level; never fewer than 0.
int LevelCount(const GameData::Book& entry);
/// The diamonds for the kills that its next level lacks.
int InstantBookPrice(const GameData::Book& entry);

Attempt<> RaiseBookByKills(const Tables& tables, GameData::Book& entry);
Attempt<> RaiseBookAtOnce(PlayerData& player, const Tables& tables, GameData::Book& entry);

} // namespace game
