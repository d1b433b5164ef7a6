#pragma once

#include "engine/app/event.h"
#include "engine/draw/sprite.h"
#include "engine/scene/tween.h"

namespace engine {

class Layout;

enum class Anchor { Center, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
ENUM_NAMES(Anchor, center, left, right, top, bottom, topLeft, topRight, bottomLeft, bottomRight)

enum class Fit { None, Width, Height, Both };
ENUM_NAMES(Fit, none, width, height, both)

/// Where in a box the anchor lies, from (0, 0) at the lower left to (1, 1).
Vec2 ShareOf(Anchor anchor);
/// A box of this size that keeps to the anchor's side or corner of the room.
Box Anchored(Vec2 size, Anchor anchor, const Box& room);
/// What is left inside the insets; never less than nothing.
Box Inside(const Box& box, const Insets& insets);

/// How a rectangle lies in its parent's. With nothing said, it fills it.
struct Placement {
    Anchor anchor = Anchor::Center;
    std::optional<float> width; ///< Without one it stretches. Where it fits its content, this is the least.
    std::optional<float> height;
    Vec2 at; ///< How far it is moved from where the anchor puts it.
    Insets margin;
    Fit fit = Fit::None;
    std::optional<float> mostWidth; ///< Of a fitted width; the parent's unless given.
    Box part{{0, 0}, {1, 1}};       ///< The share of the parent that it is placed in.
    Vec2 pivot{0.5f, 0.5f};         ///< Where its object's origin is: what it turns and grows around.
    bool safe = false;              ///< Keeps as far from its parent's edges as the safe area does from the screen's.
    bool loose = false;             ///< Takes no place in its parent's row, column or grid.
    FIELDS(anchor, width, height, at, margin, fit, mostWidth, part, pivot, safe, loose)

    bool FitsWidth() const { return fit == Fit::Width || fit == Fit::Both; }
    bool FitsHeight() const { return fit == Fit::Height || fit == Fit::Both; }
};

/// A component with a size of its own, which its rectangle can be fitted to.
class Content {
public:
    virtual float NaturalWidth() const = 0;
    virtual float NaturalHeight(float width) const = 0;

protected:
    ~Content() = default;
};

/// The room that a widget takes, inside the nearest rectangle above it or else the screen. It sets its object's
/// position. Changes take effect late in the frame, hidden or not, and only what they touch is laid out again.
class Rect final : public Component {
public:
    const Placement& Placed() const { return placement; }
    /// For one change: `rect.Change().width = 300`.
    Placement& Change();
    void SetSize(Vec2 size);
    /// Sets `at`, which needs no laying out.
    void MoveTo(Vec2 at);

    /// As it was last laid out.
    Vec2 Size() const { return size; }
    /// Around its object's origin.
    Box Bounds() const { return {-size * placement.pivot, size - size * placement.pivot}; }
    Box OnScreen() const { return Owner().WorldTransform() * Bounds(); }
    Vec2 FromScreen(Vec2 point) const { return Owner().WorldTransform().Inverse() * point; }

    /// For whoever needs its size or place before the frame is over.
    void LayOutNow();
    void Invalidate();
    /// For a `Content` whose natural size may have changed.
    void ContentChanged();

    /// Its own width or else its content's, without the margin.
    float WantedWidth() const;
    float WantedHeight(float width) const;
    /// The width it takes in a room so wide.
    float WidthIn(float room) const;
    void PlaceIn(Box room);

    /// After the laying out that changed its size.
    Event<> onResized;

    FIELDS(Base(&placement))

private:
    friend class LayoutQueue;

    void OnCreated() override;
    void OnActivated() override { Invalidate(); }
    void OnDeactivated() override;
    void OnRearranged() override { Invalidate(); }

    Layout* ParentLayout() const;
    const Content* FindContent() const;
    void Settle();
    void PlaceBelow(const Object& object, const Layout* layout) const;
    void SetOrigin(Vec2 point);

    Placement placement;
    Vec2 size;
    Vec2 origin;
    Ref<Rect> arrangedBy;
    bool dirty = false;
};

/// Tweens its `at`.
RoutineHandle SlideTo(Rect& rect, Vec2 at, double seconds, TweenOptions options = {});

/// Brings every rectangle up to date, as each frame does by itself.
void LayOutChanges();
void InvalidateAllRects();

/// Makes a component a widget: it lives in its object's `Rect`, which is added if the layout gives none.
/// A subclass that overrides `OnCreated` calls this class's too.
template <class Kind>
class Widget : public Kind {
public:
    Rect& Area() const { return *(rect ? rect : rect = &this->Owner().template GetOrAdd<Rect>()); }

protected:
    void OnCreated() override { Area(); }

private:
    mutable Rect* rect = nullptr;
};

} // namespace engine
