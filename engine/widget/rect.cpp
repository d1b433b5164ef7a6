/*
 * Lays rectangles out in two steps. `Invalidate` marks one as dirty and queues it; when the queue
 * runs, in the layout phase or through `LayOutChanges`, `Settle` brings the rectangles above it up
 * to date and then places it. Each is placed in the bounds of the one above, or in the screen if
 * there is none. `PlaceIn` goes on to what lies below only if the rectangle was dirty or got
 * another size. Listeners of `onResized` are called after a round's placing, and what they change
 * goes into the next round.
 */
#include "engine/widget/rect.h"

#include "engine/app/world.h"
#include "engine/draw/screen.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/widget/layout.h"

namespace engine {
namespace {

/// Listeners of `onResized` change rectangles in turn; what has not come to rest by then waits for the next frame.
constexpr int MostRounds = 8;

Insets UnsafeRim()
{
    const Box all = Service<Screen>().Area();
    const Box safe = Service<Screen>().SafeArea();
    return {safe.min.x - all.min.x, safe.min.y - all.min.y, all.max.x - safe.max.x, all.max.y - safe.max.y};
}

} // namespace

COMPONENT(Rect);

/// The rectangles of one World that wait to be laid out.
class LayoutQueue {
public:
    LayoutQueue()
    {
        World::Current().RunAt(Phase::Layout, [this] { Run(); });
    }

    void Run()
    {
        const Screen& screen = Service<Screen>();
        const std::pair now(screen.Area(), screen.SafeArea());
        if (std::exchange(screenAreas, now) != now)
            InvalidateAllRects();

        for (int round = 0; round < MostRounds && !changed.empty(); ++round) {
            // The list is taken out first, as settling and listening may add to it. An entry may
            // be gone by now, or no longer dirty because placing one above has placed it too.
            for (const Ref<Rect>& rect : std::exchange(changed, {}))
                if (rect && rect->dirty)
                    rect->Settle();
            for (const Ref<Rect>& rect : std::exchange(resized, {}))
                if (rect)
                    rect->onResized();
        }
    }

    std::vector<Ref<Rect>> changed;
    std::vector<Ref<Rect>> resized;

private:
    std::pair<Box, Box> screenAreas;
};

void LayOutChanges()
{
    Service<LayoutQueue>().Run();
}

void InvalidateAllRects()
{
    for (Rect* rect : Service<Scene>().Root().FindAll<Rect>())
        rect->Invalidate();
}

RoutineHandle SlideTo(Rect& rect, Vec2 at, double seconds, TweenOptions options)
{
    return TweenValue(
        rect.Owner(), "position", [&rect] { return rect.Placed().at; }, [&rect](Vec2 now) { rect.MoveTo(now); }, at,
        seconds, std::move(options));
}

Vec2 ShareOf(Anchor anchor)
{
    // In the order of `Anchor`, whose number is the index: `Top` is 3 and gives (0.5, 1).
    constexpr Vec2 Shares[]{{0.5f, 0.5f}, {0, 0.5f}, {1, 0.5f}, {0.5f, 1}, {0.5f, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 0}};
    return Shares[static_cast<size_t>(anchor)];
}

Box Anchored(Vec2 size, Anchor anchor, const Box& room)
{
    // A size of 100 by 50 at the top right of a room from (0, 0) to (400, 300) gets its lower left
    // corner at (300, 250).
    const Vec2 corner = room.min + (room.Size() - size) * ShareOf(anchor);
    return {corner, corner + size};
}

Box Inside(const Box& box, const Insets& insets)
{
    const Vec2 min = box.min + Vec2{insets.left, insets.bottom};
    // Insets of 70 and 50 in a width of 100 leave a width of 0, not of -20.
    return {min, {std::max(min.x, box.max.x - insets.right), std::max(min.y, box.max.y - insets.top)}};
}

// A position that the object already had is added to `at`, so the first laying out keeps it as a
// shift.
void Rect::OnCreated()
{
    // A child that was created earlier may have had it laid out already.
    placement.at += Owner().position - origin;
    origin = Owner().position;
    Invalidate();
}

void Rect::OnDeactivated()
{
    if (arrangedBy)
        arrangedBy->Invalidate();
}

Placement& Rect::Change()
{
    // The caller writes to the placement only after this, which is early enough, as the queue
    // reads it when it runs.
    Invalidate();
    return placement;
}

void Rect::SetSize(Vec2 newSize)
{
    Change().width = newSize.x;
    placement.height = newSize.y;
}

void Rect::MoveTo(Vec2 at)
{
    // `PlaceIn` adds `at` last, so shifting the origin by the difference equals a new layout: from
    // 10 to 30, it moves by 20.
    origin += at - std::exchange(placement.at, at);
    Owner().position = origin;
}

void Rect::SetOrigin(Vec2 point)
{
    // An object that somebody else has moved stays there until its place really changes.
    if (std::exchange(origin, point) != point)
        Owner().position = point;
}

Layout* Rect::ParentLayout() const
{
    return Owner().Parent() ? Owner().Parent()->Get<Layout>() : nullptr;
}

void Rect::Invalidate()
{
    if (!std::exchange(dirty, true))
        Service<LayoutQueue>().changed.push_back(this);

    // The parent's layout is told too, and through it the next one up, since a child's size can
    // change theirs. This ends at a parent without a layout.
    Rect* const arranger = ParentLayout() ? Owner().Parent()->Get<Rect>() : nullptr;
    // After a move to another parent, the former layout must be done again without this child.
    if (const Ref<Rect> former = std::exchange(arrangedBy, arranger); former && former != arrangedBy)
        former->Invalidate();
    if (arranger)
        arranger->Invalidate();
}

void Rect::ContentChanged()
{
    // With both sizes given and no fit, the content has no say. One that stretches has a wanted
    // size that only matters under a layout.
    const bool stretches = !placement.width || !placement.height;
    if (placement.fit != Fit::None || (stretches && ParentLayout()))
        Invalidate();
}

void Rect::LayOutNow()
{
    // Inside a hidden window nobody is told when a child is shown or hidden.
    for (Layout* layout : Owner().FindAll<Layout>())
        layout->Area().Invalidate();
    Invalidate();
    LayOutChanges();
}

void Rect::Settle()
{
    // The one above goes first, as its bounds are the room. Placing it may have placed this one
    // too, so `dirty` is looked at only afterwards.
    Rect* const above = Owner().Parent() ? Owner().Parent()->FindAbove<Rect>() : nullptr;
    if (above)
        above->Settle();
    if (dirty)
        PlaceIn(above ? above->Bounds() : Service<Screen>().Area());
}

const Content* Rect::FindContent() const
{
    const Layout* layout = Owner().Get<Layout>();
    return layout ? layout : Owner().Get<Content>();
}

float Rect::WantedWidth() const
{
    const Content* content = placement.width && !placement.FitsWidth() ? nullptr : FindContent();
    const float natural = content ? std::ceil(content->NaturalWidth()) : 0;
    return std::max(std::min(natural, placement.mostWidth.value_or(natural)), placement.width.value_or(0));
}

float Rect::WantedHeight(float width) const
{
    const Content* content = placement.height && !placement.FitsHeight() ? nullptr : FindContent();
    return std::max(content ? std::ceil(content->NaturalHeight(width)) : 0, placement.height.value_or(0));
}

float Rect::WidthIn(float room) const
{
    // In a room of 400, content that wants 520 gets 400; with a `mostWidth` of 600 it gets 520,
    // beyond the room.
    if (placement.FitsWidth())
        return std::min(WantedWidth(), placement.mostWidth.value_or(room));
    return placement.width.value_or(room);
}

void Rect::PlaceIn(Box room)
{
    if (placement.safe)
        room = Inside(room, UnsafeRim());
    // The share is taken inside the safe rim and before the margin: the right half of 800, with
    // margins of 10, is 380 wide.
    room = {room.min + room.Size() * placement.part.min, room.min + room.Size() * placement.part.max};
    room = Inside(room, placement.margin);

    // The width comes first, as the height of the content depends on it.
    const float width = WidthIn(room.Size().x);
    const Vec2 newSize{width, placement.FitsHeight() ? WantedHeight(width) : placement.height.value_or(room.Size().y)};
    SetOrigin(Anchored(newSize, placement.anchor, room).min + newSize * placement.pivot + placement.at);

    const bool resized = std::exchange(size, newSize) != newSize;
    if (resized)
        Service<LayoutQueue>().resized.push_back(this);
    // What lies below depends on this placement and size alone, so if neither has changed it can
    // stay as it is.
    if (!std::exchange(dirty, false) && !resized)
        return;
    const Layout* layout = Owner().Get<Layout>();
    if (layout)
        layout->Arrange();
    PlaceBelow(Owner(), layout);
}

void Rect::PlaceBelow(const Object& object, const Layout* layout) const
{
    for (const auto& child : object.Children()) {
        Rect* const rect = child->Get<Rect>();
        // An object without a rectangle is passed through to its children, for whom the layout
        // doesn't count. Whatever takes a place in the layout is left to `Arrange`.
        if (!rect)
            PlaceBelow(*child, nullptr);
        else if (!layout || !Layout::TakesPlace(*rect))
            rect->PlaceIn(Bounds());
    }
}

} // namespace engine
