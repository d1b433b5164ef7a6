#pragma once

#include "engine/asset/assets.h"
#include "engine/record/json.h"
#include "game/game.h"

namespace game {

/// A file of settings in the pack "builtin"; the defaults if there is none.
template <class Settings>
Settings ShippedSettings(const std::string& file, UnknownKeys unknownKeys = UnknownKeys::Refuse)
{
    return FromJson<Settings>(Service<Assets>().Bytes(file).value_or("{}"), file, unknownKeys);
}

} // namespace game
