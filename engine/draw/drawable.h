#pragma once

#include "engine/draw/painter.h"
#include "engine/scene/object.h"

namespace engine {

/// A component that shows something. Below a `Canvas` it is drawn in the order of the tree. In the world it is drawn
/// by the cameras that see its layer: by `order`, and among equals the one that stands higher up first.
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
};

/// Draws the objects below it in the order of the tree. A canvas inside another one is sorted by itself.
class Canvas : public Drawable {
public:
    void Draw(Painter& painter) const override;

    /// The active canvases on the screen whose layer is shown, the topmost first: the order in which they take presses.
    static std::vector<Canvas*> TopFirst();

    /// On the screen, positions are canvas units from its middle, and all canvases lie over the world.
    /// In the world, as for a fighter's HP bar, children are placed in art pixels and it is sorted like any drawable.
    bool inWorld = false;
    FIELDS(order, inWorld)
};

} // namespace engine
