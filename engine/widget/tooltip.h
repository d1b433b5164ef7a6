#pragma once

#include "engine/widget/rect.h"

namespace engine {

enum class Side { Left, Right, Above, Below };

/// Moves a tooltip or menu next to a box of the screen: to the side asked for, or to the opposite one if only that
/// has room, and always into the safe area. Fill it first, as this needs its size.
void PlaceBeside(Rect& tip, const Box& target, Side side);

} // namespace engine
