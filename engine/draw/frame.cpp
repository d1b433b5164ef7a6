#include "engine/draw/frame.h"

namespace engine {

PixelRect Frame::ChangeSince(const Frame& earlier) const
{
    if (rect != earlier.rect)
        return rect;

    // Only what lies between the common beginning and the common end of the two lists can have changed a pixel.
    std::span now(stamps);
    std::span then(earlier.stamps);
    const size_t sameFirst = std::ranges::mismatch(now, then).in1 - now.begin();
    now = now.subspan(sameFirst);
    then = then.subspan(sameFirst);
    const size_t sameLast = std::mismatch(now.rbegin(), now.rend(), then.rbegin(), then.rend()).first - now.rbegin();

    PixelRect change;
    for (const std::span list : {now, then})
        for (const Stamp& stamp : list.first(list.size() - sameLast))
            change = change.With(stamp.area);
    return change;
}

PixelRect AreaOf(const Bitmap& bitmap, const Affine& place)
{
    const Box box = place * Box{{}, {float(bitmap.width), float(bitmap.height)}};
    // Upright bitmaps lie on whole pixels; turned ones fade out over one more.
    const float rim = IsUpright(place) ? 0 : 1;
    const auto whole = [](float edge) { return static_cast<int>(std::lrint(edge)); };
    return {whole(box.min.x - rim), whole(box.min.y - rim), whole(box.max.x + rim), whole(box.max.y + rim)};
}

} // namespace engine
