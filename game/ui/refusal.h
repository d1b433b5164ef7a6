#pragma once

#include <string_view>

// How a screen turns a press down.

namespace game {

/// How long a button that saves, or opens a popup, takes no second press.
constexpr double ButtonRestSeconds = 0.5;

/// A toast with the translation of this source text, and the sound of an error.
void TellRefusal(std::string_view refusal);

} // namespace game
