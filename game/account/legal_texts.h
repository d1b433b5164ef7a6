#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

/// Each paragraph is translated by itself.
namespace game {

/// The terms of service have three pages; any other is empty.
Text TermsString(size_t page);
Text PrivacyString();

} // namespace game
