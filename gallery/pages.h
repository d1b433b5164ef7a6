#pragma once

#include "engine/widget/rect.h"
#include "engine/widget/text.h"
#include "engine/widget/tooltip.h"
#include "gallery/gallery.h"

namespace gallery {

/// Until the next touch, or for a few seconds.
void ShowTip(Text text, const Rect& target, Side side);

} // namespace gallery
