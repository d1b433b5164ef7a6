#include "engine/widget/label.h"

#include "engine/app/numbers.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

/// A text above the first size may shrink by the second.
constexpr std::pair<float, float> ShrinkRoom[] = {{100, 60}, {80, 40}, {38, 20}, {0, 10}};
constexpr float LeastLegibleSize = 14;
constexpr float ShrinkStep = 0.92f;
constexpr float Slack = 0.5f; ///< For the rounding in a rectangle that was fitted to the text.

float UsualLeastSize(float size)
{
    for (const auto& [above, room] : ShrinkRoom)
        if (size > above)
            return std::max(size - room, LeastLegibleSize);
    return size;
}

/// How much of the spare room lies before the text.
float ShareBefore(auto alignment)
{
    return static_cast<int>(alignment) / 2.0f;
}

} // namespace

COMPONENT(Label);

void Label::SetText(Text newText)
{
    if (newText == text)
        return;
    text = std::move(newText);
    drawn = unbounded = narrowed = std::nullopt;
    Area().ContentChanged();
}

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
        const std::optional<int> mostLines =
            std::isinf(room.y) ? std::nullopt
                               : std::optional(std::max(Saturate<int>((room.y + Slack) / LineHeight(tried)), 1));
        // A text that wraps and may be as high as it likes has no need to shrink.
        if (tried.size <= least || (wrap && !mostLines))
            return TextBlock(said, tried, width, wrap || said.find('\n') != said.npos ? mostLines : 1);

        TextBlock block(said, tried, wrap ? width : std::nullopt, mostLines);
        if (!block.WasCutOff() && block.Size().x <= room.x + Slack && tried.size <= room.y)
            return block;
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
    const TextBlock& block = wrap ? SetIn(room, narrowed) : SetIn({INFINITY, INFINITY}, unbounded);
    return block.Size().y + padding.bottom + padding.top;
}

std::optional<Box> Label::Bounds() const
{
    const float rim = -style.outline;
    return Inside(Area().Bounds(), {rim, rim, rim, rim});
}

void Label::Draw(Painter& painter) const
{
    const Box room = Inside(Area().Bounds(), padding);
    const TextBlock& block = Block();
    const Vec2 spare = room.Size() - block.Size();
    const Vec2 corner{room.min.x + spare.x * ShareBefore(style.align),
                      room.max.y - spare.y * (spare.y < 0 ? 0.5f : ShareBefore(vertical))};
    if (spare.x < -Slack || room.Size().y < style.size)
        painter.Clipped(*Bounds(), [&] { painter.DrawText(block, corner); });
    else
        painter.DrawText(block, corner);
}

} // namespace engine
