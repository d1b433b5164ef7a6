#pragma once

#include "engine/widget/text.h"
#include "gallery/gallery.h"

namespace gallery {

struct Blow {
    double damage = 0;
    bool critical = false;
};

/// A blow with so many percent of the attack, give or take a little.
Blow RollBlow(double attack, double percent);

/// Plain digits up to 100,000,000, and "1억2345만" from there.
Text DamageText(double damage);

} // namespace gallery
