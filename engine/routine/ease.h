#pragma once

#include "engine/record/record.h"

namespace engine {

enum class Ease { Linear, InQuad, OutQuad, InOutQuad, OutCubic, InOutSine, InBack, OutBack, OutBounce, OutElastic };
ENUM_NAMES(Ease, linear, inQuad, outQuad, inOutQuad, outCubic, inOutSine, inBack, outBack, outBounce, outElastic)

/// How far a motion has come when `share` of its time has passed: exactly 0 up to its start and 1 from its end on.
float Eased(Ease ease, float share);

} // namespace engine
