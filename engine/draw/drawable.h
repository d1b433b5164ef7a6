#pragma once

#include "engine/draw/painter.h"
#include "engine/scene/object.h"

namespace engine {

/// A component that shows something. Below a `Canvas` it is drawn in the order of the tree. In the world it is drawn
/// by the cameras that see its layer: by `order`, and among equals the one that stands higher up first, then the one
/// that was shown earlier. Each stands where its own object does, so a figure has its origin at its feet, its shadow
/// has a lower order than all figures, and its HP bar a higher one.
/// A subclass that overrides `OnActivated` or `OnDeactivated` calls this class's too.
class Drawable : public Component {
public:
    /// In art pixels around the object's origin, in the world as on a canvas.
    virtual void Draw(Painter& painter) const = 0;

    /// All it draws lies in here; what is out of sight is skipped.
    virtual std::optional<Box> Bounds() const { return std::nullopt; }
    /// On a canvas, its object's children show only inside this.
    virtual std::optional<Box> ChildClip() const { return std::nullopt; }

    int order = 0;
    FIELDS(order)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Seat seat;
};

/// Draws the objects below it in the order of the tree. On the screen, a canvas inside another one is sorted by
/// itself, and among canvases of one order the later in the tree lies on top.
class Canvas : public Drawable {
public:
    void Draw(Painter& painter) const override;

    /// The active canvases on the screen whose layer is shown, the topmost first: the order in which they take presses.
    static std::vector<Canvas*> TopFirst();

    /// Neither in the world nor inside a canvas that is.
    bool IsOnScreen() const;

    /// On the screen, positions are canvas units from its middle, and all canvases lie over the world.
    /// In the world, as for a fighter's HP bar, children are placed in art pixels and it is sorted like any drawable.
    bool inWorld = false;
    FIELDS(order, inWorld)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Seat canvasSeat;
};

/// The active drawables that lie on no canvas, and the outermost canvases in the world, in the order they were shown.
std::vector<const Drawable*> DrawablesInWorld();

/// The object's opacity times that of all its parents.
float DrawnOpacity(const Object& object);

} // namespace engine
