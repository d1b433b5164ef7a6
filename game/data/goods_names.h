#pragma once

#include "game/game.h"

namespace game {

struct Tables;

namespace GameUtil {

/// The source text of a reward's name; empty if it has none.
std::string_view GetGoodsName(const Tables& tables, std::string_view type, std::string_view code);

} // namespace GameUtil
} // namespace game
