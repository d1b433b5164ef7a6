/*
 * Sets a text into the label's rectangle and draws it. BestFit looks for the largest size that
 * fits, and SetIn keeps its result until the style, the room or the translator's revision changes.
 * The layout asks for the natural size, drawing asks for Block, and each kind of question has its
 * own kept result, so they don't push each other out.
 */
#include "engine/widget/label.h"

#include "engine/app/world.h"
#include "engine/base/numbers.h"
#include "engine/scene/template.h"
#include "engine/widget/letters_box.h"

namespace engine {
namespace {

/// A text above the first size may shrink by the second.
constexpr std::pair<float, float> ShrinkRoom[] = {{100, 60}, {80, 40}, {38, 20}, {0, 10}};
constexpr float SmallestShrunkSize = 14;
constexpr float ShrinkStep = 0.92f;
constexpr float AirAbove = 0.2f; ///< Of a line's height, over its letters and under them.
constexpr float AirBelow = 0.15f;
constexpr float Slack = 0.5f; ///< For the rounding in a rectangle that was fitted to the text.

// Sizes of 120, 40 and 15 may go down to 60, 20 and 14. The result can exceed a small size, which
// BestFit then leaves as it is.
float UsualLeastSize(float size)
{
    for (const auto& [above, room] : ShrinkRoom)
        if (size > above)
            return std::max(size - room, SmallestShrunkSize);
    return size;
}

/// How much of the spare room lies before the text.
float ShareBefore(auto alignment)
{
    // Relies on the order of the enumerators: the first gives 0, the second a half, the third 1.
    return static_cast<int>(alignment) / 2.0f;
}

/// Where the lines begin.
Vec2 UpperLeft(const Label& label)
{
    const Box room = Inside(label.Area().Bounds(), label.padding);
    const Vec2 spare = room.Size() - label.Block().Size();
    // The y axis points up, so the text starts below the upper edge. One that is too high sticks
    // out equally at both ends, whatever its alignment.
    return {room.min.x + spare.x * ShareBefore(label.style.align),
            room.max.y - spare.y * (spare.y < 0 ? 0.5f : ShareBefore(label.vertical))};
}

} // namespace

COMPONENT(Label);

Box LettersBox(const Label& label)
{
    const Vec2 corner = UpperLeft(label);
    const Vec2 size = label.Block().Size();
    const float line = size.y / label.Block().LineCount();
    // One line of height 50 loses 10 at the top and 7.5 at the bottom.
    return {{corner.x, corner.y - size.y + line * AirBelow}, {corner.x + size.x, corner.y - line * AirAbove}};
}

void Label::SetText(Text newText)
{
    if (newText == text)
        return;
    text = std::move(newText);
    // What is kept does not record the text, so it has to be dropped here.
    drawn = unbounded = narrowed = std::nullopt;
    Area().ContentChanged();
}

// The reference holds until the same slot is set again or SetText clears it.
const TextBlock& Label::SetIn(Vec2 room, std::optional<Typeset>& kept) const
{
    const int language = Service<Translator>().Revision();
    if (!kept || kept->room != room || kept->language != language || kept->style != style)
        kept = Typeset{style, language, room, BestFit(room)};
    return kept->block;
}

TextBlock Label::BestFit(Vec2 room) const
{
    const std::string said = style.markup ? text.Markup() : text.ToString();
    const float least = std::max(leastSize.value_or(UsualLeastSize(style.size)), 1.0f);
    const std::optional<float> width = std::isinf(room.x) ? std::nullopt : std::optional(room.x + Slack);

    TextStyle tried = style;
    while (true) {
        // Even a room lower than a line gets one line, so the test below also compares the size
        // with the height.
        const std::optional<int> mostLines =
            std::isinf(room.y) ? std::nullopt
                               : std::optional(std::max(Saturate<int>((room.y + Slack) / LineHeight(tried)), 1));
        // A text that wraps and may be as high as it likes has no need to shrink.
        if (tried.size <= least || (wrap && !mostLines))
            return TextBlock(said, tried, width, wrap || said.find('\n') != said.npos ? mostLines : 1);

        // Without wrapping, the text is set at its full width, so that its size shows whether it
        // is too wide.
        TextBlock block(said, tried, wrap ? width : std::nullopt, mostLines);
        if (!block.WasCutOff() && block.Size().x <= room.x + Slack && tried.size <= room.y)
            return block;
        // Goes from 40 to 36, 33 and 30. Rounding down makes each step smaller, and the lower
        // bound ends the loop.
        tried.size = std::max(std::floor(tried.size * ShrinkStep), least);
    }
}

const TextBlock& Label::Block() const
{
    return SetIn(Inside(Area().Bounds(), padding).Size(), drawn);
}

float Label::NaturalWidth() const
{
    return SetIn({INFINITY, INFINITY}, unbounded).Size().x + padding.left + padding.right;
}

float Label::NaturalHeight(float width) const
{
    const Vec2 room{std::max(width - padding.left - padding.right, 0.0f), INFINITY};
    // Without wrapping, the height does not depend on the width.
    const TextBlock& block = wrap ? SetIn(room, narrowed) : SetIn({INFINITY, INFINITY}, unbounded);
    return block.Size().y + padding.bottom + padding.top;
}

std::optional<Box> Label::Bounds() const
{
    // Negative insets widen the box, so that the outline is not clipped.
    const float rim = -style.outline;
    return Inside(Area().Bounds(), {rim, rim, rim, rim});
}

void Label::Draw(Painter& painter) const
{
    const Vec2 room = Inside(Area().Bounds(), padding).Size();
    // Clips only if the text is too wide or the room is lower than the unshrunk size.
    if (Block().Size().x > room.x + Slack || room.y < style.size)
        painter.Clipped(*Bounds(), [&] { painter.DrawText(Block(), UpperLeft(*this)); });
    else
        painter.DrawText(Block(), UpperLeft(*this));
}

} // namespace engine
