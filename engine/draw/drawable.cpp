/*
 * Keeps the active drawables and canvases in one shared service and works out from it what is to
 * be drawn, and in which order. Activation enters a component there and deactivation takes it out.
 * A canvas draws by walking down from its own object, while drawables outside canvases are listed
 * for drawing in the world.
 */
#include "engine/draw/drawable.h"

#include "engine/app/world.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"

#include <unordered_map>

namespace engine {
namespace {

struct Shown {
    Roster<Drawable> drawables;
    Roster<Canvas> canvases;
};

// The walk down from an outer canvas leaves these out, since TopFirst lists them on their own and
// they would be drawn twice.
bool StartsOwnScreenCanvas(const Object& object)
{
    const Canvas* canvas = object.Get<Canvas>();
    return canvas && canvas->IsActive() && canvas->IsOnScreen();
}

void DrawTree(const Object& object, Painter& painter);

void DrawChildren(const Object& object, Painter& painter)
{
    // The draw offset stands left of the local transform, so it counts along the parent's axes and
    // is not turned or scaled with the child.
    for (const auto& child : object.Children())
        if (child->IsActive() && !StartsOwnScreenCanvas(*child))
            painter.Transformed(Affine::Of(child->drawOffset) * child->LocalTransform(), child->opacity,
                                [&] { DrawTree(*child, painter); });
}

void DrawTree(const Object& object, Painter& painter)
{
    std::optional<Box> childClip;
    for (const auto& component : object.Components()) {
        const auto* drawable = dynamic_cast<const Drawable*>(component.get());
        // Drawing a canvas means walking its object's tree, so calling it from this walk would
        // never end.
        if (!drawable || !drawable->IsActive() || dynamic_cast<const Canvas*>(drawable))
            continue;
        if (const auto bounds = drawable->Bounds(); !bounds || painter.Sees(*bounds))
            drawable->Draw(painter);
        // Taken even if the drawable itself is out of sight. If several components give a clip,
        // the last one counts.
        if (const auto clip = drawable->ChildClip())
            childClip = clip;
    }
    if (childClip)
        painter.Clipped(*childClip, [&] { DrawChildren(object, painter); });
    else
        DrawChildren(object, painter);
}

/// Compares as the order of the tree does.
std::vector<size_t> PlaceInTree(const Object& object)
{
    // Sibling numbers from the root down, compared as vectors: {0, 2} comes before {0, 2, 1}, and
    // that before {0, 3}, so a parent precedes its children and they precede its next sibling.
    std::vector<size_t> place = object.Parent() ? PlaceInTree(*object.Parent()) : std::vector<size_t>();
    place.push_back(object.SiblingIndex());
    return place;
}

} // namespace

COMPONENT(Canvas);

void Drawable::OnActivated()
{
    Service<Shown>().drawables.Add(*this, seat);
}

void Drawable::OnDeactivated()
{
    Service<Shown>().drawables.Remove(seat);
}

void Canvas::OnActivated()
{
    Drawable::OnActivated();
    Service<Shown>().canvases.Add(*this, canvasSeat);
}

void Canvas::OnDeactivated()
{
    Service<Shown>().canvases.Remove(canvasSeat);
    Drawable::OnDeactivated();
}

void Canvas::Draw(Painter& painter) const
{
    DrawTree(Owner(), painter);
}

bool Canvas::IsOnScreen() const
{
    if (inWorld)
        return false;
    // The search begins at the parent so that the canvas does not find itself. The recursion then
    // lets one canvas in the world, however far up, take all below it off the screen.
    const Canvas* outer = Owner().Parent() ? Owner().Parent()->FindAbove<Canvas>() : nullptr;
    return !outer || outer->IsOnScreen();
}

std::vector<Canvas*> Canvas::TopFirst()
{
    const Screen& screen = Service<Screen>();
    std::vector<Canvas*> canvases;
    Service<Shown>().canvases.ForEach([&](Canvas& canvas) {
        if (canvas.IsOnScreen() && Includes(screen.layers, canvas.Owner().layer))
            canvases.push_back(&canvas);
    });
    // Both comparisons are turned round: higher orders first, then later places in the tree.
    std::ranges::sort(canvases, [](const Canvas* a, const Canvas* b) {
        return a->order != b->order ? a->order > b->order : PlaceInTree(a->Owner()) > PlaceInTree(b->Owner());
    });
    return canvases;
}

std::vector<const Drawable*> DrawablesInWorld()
{
    Shown& shown = Service<Shown>();
    std::unordered_map<const Object*, const Canvas*> canvases;
    shown.canvases.ForEach([&](const Canvas& canvas) { canvases[&canvas.Owner()] = &canvas; });

    // Climbs to the root and allows no canvas on the way but the drawable itself, and that only if
    // it is in the world. What lies below a canvas is left to that canvas to draw.
    const auto isInWorld = [&](const Drawable& drawable) {
        for (const Object* object = &drawable.Owner(); object; object = object->Parent())
            if (const auto found = canvases.find(object); found != canvases.end())
                if (found->second != &drawable || !found->second->inWorld)
                    return false;
        return true;
    };
    std::vector<const Drawable*> drawables;
    shown.drawables.ForEach([&](const Drawable& drawable) {
        if (isInWorld(drawable))
            drawables.push_back(&drawable);
    });
    return drawables;
}

float DrawnOpacity(const Object& object)
{
    return object.Parent() ? object.opacity * DrawnOpacity(*object.Parent()) : object.opacity;
}

} // namespace engine
