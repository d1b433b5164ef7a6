#pragma once

#include "engine/widget/rect.h"
#include "engine/widget/text.h"
#include "engine/widget/tooltip.h"
#include "gallery/gallery.h"

namespace gallery {

/// Shows the layout of this name over the fight, or gives the copy that is open already. The back key closes the
/// newest page; closing any also closes those that were opened after it.
Object& OpenPage(std::string_view layout);

/// A line across the screen, for a moment.
void Announce(Text message);

/// Until the next touch, or for a few seconds.
void ShowTip(Text text, const Rect& target, Side side);

} // namespace gallery
