#pragma once

#include "engine/widget/label.h"

namespace engine {

/// What the letters of a label cover in its rectangle, without the air above and below them.
Box LettersBox(const Label& label);

} // namespace engine
