#pragma once

#include <string_view>

namespace game {

/// 1, -1 or 0 as `first` is above, below or like `second`, number by number. A part that is missing or no number counts
/// as 0. Only as many parts count as `first` has, so "1.2" is like "1.2.7".
int VersionCompare(std::string_view first, std::string_view second);

} // namespace game
