#include "engine/draw/raster.h"

#include <atomic>
#include <cstring>
#include <ranges>
#include <thread>

// SDL's software renderer would do, but it tints and blends a pixel at a time and turns pictures with ragged edges.
// These loops take four pixels at a time, in vectors that the compiler maps to whatever the processor has.

namespace engine {
namespace {

/// The picture is drawn in bands of so many rows, each of which stays in the processor's cache until it is done.
constexpr int BandHeight = 48;
constexpr Pixel OpaqueBlack = 0xff000000;
constexpr int FixedBits = 24;

/// One thread lays so many pixels in about half a frame. A picture that takes more, as a town full of casting players
/// does, is shared among further ones.
constexpr int64_t PixelsForOneThread = 12'000'000;
constexpr int64_t CostOfResampledPixel = 5;
constexpr unsigned MostThreads = 4;

using Four [[gnu::vector_size(16)]] = Pixel;
using Bytes [[gnu::vector_size(16)]] = uint8_t;
using Words [[gnu::vector_size(16)]] = uint16_t;
using Halves [[gnu::vector_size(16)]] = uint64_t;

/// Multiplies the channels by shares of 256, which stand in pairs as the channels do.
Four Scaled(Four pixels, Four redAndBlue, Four alphaAndGreen)
{
    const Words low = (Words(pixels) & 0xff) * Words(redAndBlue) >> 8;
    const Words high = (Words(pixels) >> 8) * Words(alphaAndGreen) & 0xff00;
    return Four(low | high);
}

Four Sum(Four a, Four b)
{
    return Four(__builtin_elementwise_add_sat(Bytes(a), Bytes(b)));
}

Four Over(Four upper, Four lower)
{
    const Four rest = 256 - (upper >> 24);
    return Sum(upper, Scaled(lower, rest | rest << 16, rest | rest << 16));
}

bool IsClear(Four pixels)
{
    return (Halves(pixels)[0] | Halves(pixels)[1]) == 0;
}

/// `mix` gets four pixels of the source and the four below them.
void MixRow(const Pixel* from, Pixel* to, int count, auto mix)
{
    const auto mixFour = [&](int x, Four mask) {
        Four source;
        Four below;
        std::memcpy(&source, from + x, sizeof source);
        if (IsClear(source))
            return;
        std::memcpy(&below, to + x, sizeof below);
        below = mix(source & mask, below);
        std::memcpy(to + x, &below, sizeof below);
    };
    if (count < 4) {
        for (int x = 0; x < count; ++x)
            to[x] = mix(Four{from[x]}, Four{to[x]})[0];
        return;
    }
    for (int x = 0; x + 4 <= count; x += 4)
        mixFour(x, ~Four{});
    // The last four, with those that are done already taken as clear.
    if (const unsigned rest = count % 4)
        mixFour(count - 4, Four(Four{4, 3, 2, 1} <= rest));
}

/// Lays rows of pixels over others in one shade.
class Blender {
public:
    explicit Blender(const Shade& shade) : plain(shade == Shade{}), additive(shade.additive)
    {
        const float opacity = shade.tint.a / 255.0f;
        const float flash = shade.flash > 0 ? std::min(shade.flash, 1.0f) : 0;
        const auto share = [&](float part) { return static_cast<Pixel>(std::lrint(256 * opacity * part)); };
        const auto channel = [&](uint8_t tint) { return share(tint / 255.0f * (1 - flash)); };
        redAndBlue = channel(shade.tint.r) << 16 | channel(shade.tint.b);
        alphaAndGreen = share(1) << 16 | channel(shade.tint.g);
        white = share(flash);
    }

    /// The pixels from `solid.begin` to `solid.end`, as far as the row has them, are opaque.
    void Blend(const Pixel* from, Pixel* to, int count, Bitmap::Run solid = {}) const
    {
        if (plain)
            BlendPlainly(from, to, count, solid);
        else if (additive)
            MixRow(from, to, count, [*this](Four upper, Four lower) { return Sum(Shaded(upper), lower); });
        else
            MixRow(from, to, count, [*this](Four upper, Four lower) { return Over(Shaded(upper), lower); });
    }

private:
    static void BlendPlainly(const Pixel* from, Pixel* to, int count, Bitmap::Run solid)
    {
        const int begin = std::clamp(solid.begin, 0, count);
        const int end = std::clamp(solid.end, begin, count);
        // Blending takes whole fours where it can; for opaque pixels it comes to the same as copying.
        const int before = std::min((begin + 3) / 4 * 4, end);
        const int after = std::max(count - (count - end + 3) / 4 * 4, before);
        const auto over = [](Four upper, Four lower) { return Over(upper, lower); };
        MixRow(from, to, before, over);
        std::copy(from + before, from + after, to + before);
        MixRow(from + after, to + after, count - after, over);
    }

    Four Shaded(Four pixels) const
    {
        const Four tinted = Scaled(pixels, Four{} + redAndBlue, Four{} + alphaAndGreen);
        if (white == 0)
            return tinted;
        const Four grey = (pixels >> 24) * white >> 8;
        return Sum(tinted, grey | grey << 8 | grey << 16);
    }

    bool plain;
    bool additive;
    Pixel redAndBlue;
    Pixel alphaAndGreen;
    Pixel white;
};

/// Reads a scaled or turned bitmap, row by row of the picture.
class Sampler {
public:
    /// Rows are counted from the column `left`, so that a part of one has the very pixels of the whole.
    Sampler(const Bitmap& bitmap, const Affine& place, int left)
        : bitmap(bitmap),
          left(left),
          corner(place.origin),
          back(Affine{place.xAxis, place.yAxis, {}}.Inverse()),
          hardEdges(IsUpright(place))
    {}

    void ReadRow(int begin, int y, Pixel* to, int count) const
    {
        constexpr Vec2 Middle{0.5f, 0.5f};
        const auto fixed = [](float value) { return std::llrint(value * (1 << FixedBits)); };
        const Vec2 start = back * (Vec2{float(left), float(y)} - corner + Middle) - Middle;
        const int64_t uStep = fixed(back.xAxis.x);
        const int64_t vStep = fixed(back.xAxis.y);
        int64_t u = fixed(start.x) + (begin - left) * uStep;
        int64_t v = fixed(start.y) + (begin - left) * vStep;
        for (int x = 0; x < count; ++x, u += uStep, v += vStep)
            to[x] = Between(u, v);
    }

private:
    [[gnu::always_inline]] Pixel Between(int64_t u, int64_t v) const
    {
        const int64_t x = u >> FixedBits;
        const int64_t y = v >> FixedBits;
        Halves rows;
        if (uint64_t(x) < uint64_t(bitmap.width - 1) && uint64_t(y) < uint64_t(bitmap.height - 1)) {
            const Pixel* first = bitmap.Row(y) + x;
            uint64_t upper;
            uint64_t lower;
            std::memcpy(&upper, first, sizeof upper);
            std::memcpy(&lower, first + bitmap.width, sizeof lower);
            rows = Halves{upper, lower};
        } else if (!hardEdges && (x < -1 || y < -1 || x >= bitmap.width || y >= bitmap.height)) {
            return 0;
        } else {
            rows = Halves(Four{AtEdge(x, y), AtEdge(x + 1, y), AtEdge(x, y + 1), AtEdge(x + 1, y + 1)});
        }
        if (IsClear(Four(rows)))
            return 0;
        return Weighted(Bytes(rows), u >> (FixedBits - 8) & 0xff, v >> (FixedBits - 8) & 0xff);
    }

    /// Of a square of four pixels, given row by row; the shares are of 256.
    static Pixel Weighted(Bytes square, uint16_t rightShare, uint16_t lowerShare)
    {
        const auto upper =
            Words(__builtin_shufflevector(square, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
        const auto lower = Words(
            __builtin_shufflevector(square, Bytes{}, 8, 24, 9, 25, 10, 26, 11, 27, 12, 28, 13, 29, 14, 30, 15, 31));
        const Words pair = ((upper << 8) + (lower - upper) * lowerShare) >> 8;
        const Words right = __builtin_shufflevector(pair, pair, 4, 5, 6, 7, 4, 5, 6, 7);
        const auto one = Bytes((pair << 8) + (right - pair) * rightShare);
        return std::bit_cast<Pixel>(__builtin_shufflevector(one, one, 1, 3, 5, 7));
    }

    Pixel AtEdge(int64_t x, int64_t y) const
    {
        const int64_t nearestX = std::clamp<int64_t>(x, 0, bitmap.width - 1);
        const int64_t nearestY = std::clamp<int64_t>(y, 0, bitmap.height - 1);
        return hardEdges || (x == nearestX && y == nearestY) ? bitmap.Row(nearestY)[nearestX] : 0;
    }

    const Bitmap& bitmap;
    int left;
    Vec2 corner;
    Affine back;
    bool hardEdges; ///< So that upright pieces join without a seam.
};

/// Whether each pixel of a bitmap comes to lie on just one of the picture, in whatever order.
bool IsMirroring(const Affine& place)
{
    const Vec2 corner = place.origin;
    return IsUpright(place) && std::abs(place.xAxis.x) == 1 && std::abs(place.yAxis.y) == 1 &&
           corner == Vec2{std::round(corner.x), std::round(corner.y)};
}

/// A part of a stamp that is seen; without a stamp, of the black behind all.
struct Piece {
    const Stamp* stamp;
    PixelRect area;
};

void Lay(const Piece& piece, RasterTarget target, Pixel* spareRow)
{
    const PixelRect& area = piece.area;
    const int count = area.Width();
    const auto below = [&](int y) { return target.pixels + y * target.stride + area.left; };
    if (!piece.stamp) {
        for (int y = area.top; y < area.bottom; ++y)
            std::fill_n(below(y), count, OpaqueBlack);
        return;
    }
    const Stamp& stamp = *piece.stamp;
    const Bitmap& bitmap = *stamp.bitmap;
    const Blender blender(stamp.shade);

    if (stamp.place == Affine{.origin = stamp.place.origin}) {
        const PixelRect whole = AreaOf(bitmap, stamp.place);
        const int skipped = area.left - whole.left;
        for (int y = area.top; y < area.bottom; ++y) {
            const auto [begin, end] = bitmap.solid[y - whole.top];
            blender.Blend(bitmap.Row(y - whole.top) + skipped, below(y), count, {begin - skipped, end - skipped});
        }
        return;
    }

    if (IsMirroring(stamp.place)) {
        const PixelRect whole = AreaOf(bitmap, stamp.place);
        for (int y = area.top; y < area.bottom; ++y) {
            const Pixel* row = bitmap.Row(stamp.place.yAxis.y < 0 ? whole.bottom - 1 - y : y - whole.top);
            if (stamp.place.xAxis.x < 0)
                std::reverse_copy(row + whole.right - area.right, row + whole.right - area.left, spareRow);
            else
                std::copy_n(row + area.left - whole.left, count, spareRow);
            blender.Blend(spareRow, below(y), count);
        }
        return;
    }

    const Sampler sampler(bitmap, stamp.place, stamp.area.left);
    // The middle of every panel is one column, drawn wide.
    const bool isColumn = bitmap.width == 1 && IsUpright(stamp.place);
    for (int y = area.top; y < area.bottom; ++y) {
        const Pixel before = spareRow[0];
        sampler.ReadRow(area.left, y, spareRow, isColumn ? 1 : count);
        if (isColumn && (y == area.top || spareRow[0] != before))
            std::fill_n(spareRow, count, spareRow[0]);
        blender.Blend(spareRow, below(y), count, {0, isColumn && spareRow[0] >= OpaqueBlack ? count : 0});
    }
}

/// Whether nothing that lies under the stamp shows, from the top of the band to its bottom.
bool HidesColumns(const Stamp& stamp, const PixelRect& band)
{
    return stamp.area.top <= band.top && stamp.area.bottom >= band.bottom && stamp.bitmap->opaque &&
           IsUpright(stamp.place) && stamp.shade.tint.a == 255 && !stamp.shade.additive;
}

/// What the cover leaves of the gaps, each as high as the band.
std::vector<PixelRect> Without(const PixelRect& cover, std::span<const PixelRect> gaps)
{
    std::vector<PixelRect> rest;
    for (const PixelRect& gap : gaps) {
        if (cover.left > gap.left)
            rest.push_back({gap.left, gap.top, std::min(gap.right, cover.left), gap.bottom});
        if (cover.right < gap.right)
            rest.push_back({std::max(gap.left, cover.right), gap.top, gap.right, gap.bottom});
    }
    return rest;
}

/// From the topmost to the lowest, without the columns that a stamp above hides: a page leaves only its margins.
std::vector<Piece> SeenPieces(std::span<const Stamp* const> stamps, const PixelRect& band)
{
    std::vector<Piece> pieces;
    pieces.reserve(stamps.size() + 1);
    std::vector<PixelRect> open{band};
    const auto addWhereOpen = [&](const Stamp* stamp, const PixelRect& whole) {
        for (const PixelRect& gap : open)
            if (const PixelRect area = whole.Within(gap); !area.IsEmpty())
                pieces.push_back({stamp, area});
    };
    for (const Stamp* stamp : stamps | std::views::reverse) {
        addWhereOpen(stamp, stamp->area);
        if (HidesColumns(*stamp, band))
            open = Without(stamp->area, open);
    }
    addWhereOpen(nullptr, band);
    return pieces;
}

int64_t CostOf(const Piece& piece)
{
    const bool isResampled = piece.stamp && piece.stamp->bitmap->width > 1 && !IsMirroring(piece.stamp->place);
    return int64_t{piece.area.Width()} * piece.area.Height() * (isResampled ? CostOfResampledPixel : 1);
}

int ThreadsFor(int64_t cost)
{
    static const int64_t most = std::clamp(std::thread::hardware_concurrency(), 1u, MostThreads);
    return static_cast<int>(std::min(1 + cost / PixelsForOneThread, most));
}

} // namespace

void Rasterize(const Frame& frame, const PixelRect& part, RasterTarget target)
{
    if (part.IsEmpty())
        return;
    const auto bandOf = [&](int y) { return (y - part.top) / BandHeight; };
    std::vector<std::vector<const Stamp*>> stampsByBand(bandOf(part.bottom - 1) + 1);
    for (const Stamp& stamp : frame.stamps)
        if (const PixelRect area = stamp.area.Within(part); !area.IsEmpty())
            for (int band = bandOf(area.top); band <= bandOf(area.bottom - 1); ++band)
                stampsByBand[band].push_back(&stamp);

    std::vector<std::vector<Piece>> bands;
    int64_t cost = 0;
    for (int top = part.top; const auto& stamps : stampsByBand) {
        bands.push_back(SeenPieces(stamps, part.Within({part.left, top, part.right, top + BandHeight})));
        for (const Piece& piece : bands.back())
            cost += CostOf(piece);
        top += BandHeight;
    }

    const int threads = ThreadsFor(cost);
    std::vector<Pixel> spareRows(threads * part.Width());
    std::atomic<int> nextBand = 0;
    const auto drawBands = [&](int thread) {
        for (int band = nextBand++; band < std::ssize(bands); band = nextBand++)
            for (const Piece& piece : bands[band] | std::views::reverse)
                Lay(piece, target, &spareRows[thread * part.Width()]);
    };
    std::vector<std::jthread> others;
    for (int thread = 1; thread < threads; ++thread)
        others.emplace_back(drawBands, thread);
    drawBands(0);
}

Bitmap Rasterize(const Frame& frame)
{
    Bitmap picture(frame.rect.Width(), frame.rect.Height());
    Rasterize(frame, frame.rect, {picture.pixels.data(), picture.width});
    return picture;
}

Bitmap Warp(const Bitmap& bitmap, const Affine& place)
{
    const PixelRect area = AreaOf(bitmap, place);
    Bitmap copy(area.Width(), area.Height());
    copy.left = area.left;
    copy.top = area.top;
    const Sampler sampler(bitmap, place, area.left);
    for (int y = 0; y < copy.height; ++y)
        sampler.ReadRow(area.left, area.top + y, copy.Row(y), copy.width);
    return copy;
}

} // namespace engine
