/*
 * Draws panels with their shadows, gauges and a sweeping streak of light, each from its rectangle
 * and its own fields. `ClampShare` keeps a gauge's value within 0 to 1, and also the part of the
 * bar that is shown. The streak has no state but its starting time: each `Draw` works out from the
 * clock where it is.
 */
#include "engine/widget/graphic.h"

#include "engine/app/format.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr Color ShadowColor = Color::Rgba(0x0b1020b0);
constexpr float ShineWidth = 44;
constexpr float ShineSlant = 0.4f;

} // namespace

COMPONENT(Panel);
COMPONENT(Mask);
COMPONENT(Gauge);
COMPONENT(Shine);

void Panel::Draw(Painter& painter) const
{
    const Box box = Area().Bounds();
    if (shadow > 0) {
        const Vec2 fall{0, shadow};
        // Only the foot of the shadow is drawn, as the panel covers the rest. For a box from 0 to
        // 100 with shadow 6 and radius 10 it reaches from -6 to 20, high enough for whole round
        // corners.
        const Box foot{box.min - fall, {box.max.x, std::min(box.max.y - shadow, box.min.y + 2 * style.radius)}};
        painter.DrawPanel({.color = ShadowColor, .radius = style.radius}, foot);
    }
    painter.DrawPanel(style, box, tint);
}

std::optional<Box> Panel::Bounds() const
{
    return Inside(Area().Bounds(), {.bottom = -shadow});
}

float ClampShare(double share)
{
    return share > 0 ? static_cast<float>(std::min(share, 1.0)) : 0;
}

void Gauge::SetValue(double share)
{
    value = ClampShare(share);
}

void Gauge::Draw(Painter& painter) const
{
    if (track.color.a > 0 || track.outline > 0)
        painter.DrawPanel(track, Area().Bounds());
    if (value <= 0)
        return;

    Box box = Inside(Area().Bounds(), {inset, inset, inset, inset});
    Fill fill{kind, value};
    if (kind == Fill::Kind::FromLeft && box.Size().y > 0) {
        // The bar keeps its round end, and is cut off only once it is shorter than it is high.
        const float length = std::ceil(box.Size().x * value);
        // In a box of 80 by 20, a value of 0.5 gives a bar 40 long, shown whole. At 0.125 the
        // length is 10, so the bar stays 20 long and half of it is shown.
        box.max.x = box.min.x + std::max(length, box.Size().y);
        fill.amount = ClampShare(length / box.Size().y);
    }
    painter.DrawPanel(bar, box, White, fill);
}

std::string Gauge::State() const
{
    return Format("{0:0.#}%", value * 100);
}

void Shine::OnActivated()
{
    Graphic::OnActivated();
    Restart();
}

void Shine::Restart()
{
    startedAt = Time().Seconds();
}

void Shine::Draw(Painter& painter) const
{
    const float share = std::fmod(Time().Seconds() - startedAt, seconds + pause) / seconds;
    // From 1 on, the share lies in the pause. Written this way, the test also stops a share that
    // is no number, as when `seconds` and `pause` are both 0.
    if (strength <= 0 || !(share < 1))
        return;
    const Box box = Area().Bounds();
    const Affine slanted{{1, 0}, {ShineSlant, 1}, {std::lerp(box.min.x, box.max.x, share), box.Center().y}};
    // It is faint at both ends, where it would show outside round corners.
    const float opacity = strength * std::sin(share * std::numbers::pi_v<float>);
    // The slanted streak sticks out at the sides when it is near an edge.
    painter.Clipped(box, [&] {
        painter.Transformed(slanted, opacity,
                            [&] { painter.DrawPanel({}, Box::Around({}, {ShineWidth, box.Size().y})); });
    });
}

} // namespace engine
