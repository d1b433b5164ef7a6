#pragma once

#include "game/game.h"

namespace game::GameUtil {

/// Without the white space at both ends.
std::string_view Trim(std::string_view text);

/// A server flag is set when it reads "Y", in either case and with any white space around it.
bool IsTrue(std::string_view flag);

/// Without everything from a `<` to the next `>`, so that chat cannot carry colours or pictures.
std::string StripHTML(std::string_view text);

} // namespace game::GameUtil
