/*
 * Looks up a tweeny curve by the enum's value and runs it from 0 to 1.
 */
#include "engine/routine/ease.h"

#include <tweeny/easing.h>

#include <array>

namespace engine {
namespace {

template <auto easing>
float Curve(float share)
{
    return easing.run(share, 0.0f, 1.0f);
}

} // namespace

float Eased(Ease ease, float share)
{
    using tweeny::easing;
    // The order must follow that of `Ease`, whose value is the index: `OutBack` is 7 and finds
    // `backOut`.
    constexpr std::array Curves{
        Curve<easing::linear>,         Curve<easing::quadraticIn>, Curve<easing::quadraticOut>,
        Curve<easing::quadraticInOut>, Curve<easing::cubicOut>,    Curve<easing::sinusoidalInOut>,
        Curve<easing::backIn>,         Curve<easing::backOut>,     Curve<easing::bounceOut>,
        Curve<easing::elasticOut>,
    };
    return share >= 1 ? 1 : share > 0 ? Curves[static_cast<size_t>(ease)](share) : 0;
}

} // namespace engine
