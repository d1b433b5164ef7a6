#pragma once

#include "engine/draw/drawable.h"
#include "engine/widget/rect.h"

namespace engine {

/// A component that can tell the driver and tests how it stands (engine/widget/inspect.h).
class Inspectable {
public:
    virtual std::string State() const = 0;

protected:
    ~Inspectable() = default;
};

/// A widget that is drawn in its rectangle. Several on one object lie in the order in which they are written.
class Graphic : public Widget<Drawable> {
public:
    std::optional<Box> Bounds() const override { return Area().Bounds(); }
};

/// A box with round corners.
class Panel final : public Graphic {
public:
    void Draw(Painter& painter) const override;
    std::optional<Box> Bounds() const override;

    PanelStyle style;
    Color tint;
    float shadow = 0; ///< How far it falls below the box.
    FIELDS(Base(&style), tint, shadow)
};

/// Its object's children are seen and pressed only inside its rectangle.
class Mask final : public Graphic {
public:
    void Draw(Painter&) const override {}
    std::optional<Box> ChildClip() const override { return Area().Bounds(); }
};

/// A bar or disc that shows a share.
class Gauge final : public Graphic, public Inspectable {
public:
    /// Anything outside 0 to 1 counts as the nearer end.
    void SetValue(double share);
    float Value() const { return value; }

    void Draw(Painter& painter) const override;
    std::string State() const override;

    PanelStyle track{.color = Clear};
    PanelStyle bar;
    float inset = 0; ///< Of the bar in the track.
    Fill::Kind kind = Fill::Kind::FromLeft;
    FIELDS(value, track, bar, inset, kind)

private:
    float value = 1;
};

/// A streak of light that sweeps over its rectangle now and then.
class Shine final : public Graphic {
public:
    void Restart();
    void Draw(Painter& painter) const override;

    float strength = 0.5f; ///< 0 switches it off.
    float seconds = 0.7f;
    float pause = 2;
    FIELDS(strength, seconds, pause)

private:
    void OnActivated() override;

    double startedAt = 0;
};

/// Within 0 to 1; what is no number, as 0 of 0, is 0.
float ClampShare(double share);

} // namespace engine
