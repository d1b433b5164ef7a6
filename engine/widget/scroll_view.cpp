/*
 * Scrolls by moving the child "Content" behind a mask. Drag, fling, wheel and `ScrollTo` all end
 * in `SetOffset`, which turns the offset into the content's `at`. During a drag `MeasureSpeed`
 * follows the offset, and on release `Coast` goes on with the speed it found. While `dragging` is
 * set, a change of size doesn't pull the offset back into range.
 */
#include "engine/widget/scroll_view.h"

#include "engine/app/format.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

// All by the frame, so that scrolling feels the same at any speed of the game.
constexpr float SpeedKept = 0.955f;
constexpr float SpeedKeptBeyondEnd = 0.5f;
constexpr float SpeedSmoothing = 0.4f;
constexpr float SpringBack = 0.2f;
constexpr float RestingDistance = 0.3f;
constexpr float GiveBeyondEnd = 0.35f;
constexpr float WheelStep = 120;

} // namespace

COMPONENT(ScrollView);

void ScrollView::OnCreated()
{
    Pressable::OnCreated();
    Owner().GetOrAdd<Mask>();
    const auto& children = Owner().Children();
    const auto written = std::ranges::find(children, "Content", &Object::name);
    const bool isWritten = written != children.end();
    content = &(isWritten ? **written : Object::Create("Content", &Owner())).GetOrAdd<Rect>();
    if (!isWritten)
        content->Change().anchor = Anchor::TopLeft;
    // Otherwise a fitted width would end at the window's, with nothing left to scroll sideways.
    if (horizontal)
        content->Change().mostWidth = INFINITY;

    Area().onResized.Listen(*this, [this] {
        // `SetOffset` overwrites `place`, so it is put back. With content of 1000, a window
        // growing from 400 to 700 cuts an offset of 600 to 300; back at 400, it is 600 again.
        const Vec2 kept = place;
        KeepInRange(kept);
        place = kept;
    });
    content->onResized.Listen(*this, [this] { KeepInRange(offset); });
    Service<Pointers>().onTouch.Listen(*this, [this](const Pressable* touched) {
        // Only the speed goes, not the routine, so content beyond its end still springs back.
        if (touched && touched->Owner().IsWithin(Owner()))
            speed = {};
    });
}

void ScrollView::OnDeactivated()
{
    Pressable::OnDeactivated();
    // The routines end with the deactivation, so nothing else would bring back content that is
    // beyond its end.
    if (InRange(offset) != offset)
        SetOffset(InRange(offset));
}

Vec2 ScrollView::MostOffset() const
{
    const Vec2 excess = content->Size() - Area().Size();
    return {std::max(excess.x, 0.0f), std::max(excess.y, 0.0f)};
}

void ScrollView::ScrollTo(Vec2 wanted)
{
    // The range depends on the content's size, which may still be waiting to be laid out.
    content->LayOutNow();
    motion.Stop();
    speed = {};
    SetOffset(InRange(wanted));
}

std::string ScrollView::State() const
{
    const Vec2 most = MostOffset() * Axes();
    return most == Vec2{} ? "" : Format("scrolled {0:0} of {1:0}", offset.Length(), most.Length());
}

void ScrollView::KeepInRange(Vec2 wanted)
{
    SetOffset(dragging ? offset : InRange(wanted));
}

void ScrollView::SetOffset(Vec2 newOffset)
{
    place = offset = newOffset;
    const Vec2 share = ShareOf(content->Placed().anchor);
    const Vec2 excess = MostOffset();
    // The anchor's own shift is taken out: centred content that is 600 too tall starts 300 too
    // high, so offset 0 gives -300. Only the place is rounded, so slow scrolling adds up.
    content->MoveTo({std::round(excess.x * share.x - offset.x), std::round(offset.y - excess.y * (1 - share.y))});
    OnViewChanged();
}

bool ScrollView::TakesDrag(Vec2 direction) const
{
    return std::abs(direction.x) > std::abs(direction.y) ? horizontal : vertical;
}

void ScrollView::OnPress(Vec2 point)
{
    motion.Stop();
    grabbedAt = Area().FromScreen(point);
    grabbedOffset = offset;
}

void ScrollView::OnDragBegin()
{
    dragging = true;
    motion.Restart(MeasureSpeed());
    onDragBegin();
}

void ScrollView::OnMove(Vec2 point)
{
    if (!dragging)
        return;
    const Vec2 wanted = grabbedOffset + (Area().FromScreen(point) - grabbedAt) * Vec2{-1, 1} * Axes();
    // Pulled 100 beyond the end, the content follows by 35.
    SetOffset(Lerp(InRange(wanted), wanted, GiveBeyondEnd));
}

void ScrollView::OnRelease()
{
    dragging = false;
    motion.Restart(Coast());
}

bool ScrollView::OnWheel(float notches)
{
    // With nothing to scroll, the wheel is left to a widget above.
    if (MostOffset() * Axes() == Vec2{})
        return false;
    ScrollTo(offset + (vertical ? Vec2{0, 1} : Vec2{1, 0}) * (-notches * WheelStep));
    onDragBegin();
    return true;
}

Routine ScrollView::MeasureSpeed()
{
    while (true) {
        const Vec2 before = offset;
        co_await NextFrame();
        // At a steady 10 a frame, the speed goes 4, 6.4, 7.84; a finger that rests before the
        // release lets it fade.
        speed = Lerp(speed, offset - before, SpeedSmoothing);
    }
}

Routine ScrollView::Coast()
{
    while (speed.Length() > RestingDistance || Distance(offset, InRange(offset)) > RestingDistance) {
        co_await NextFrame();
        const Vec2 moved = offset + speed;
        const Vec2 allowed = InRange(moved);
        speed = speed * Vec2{moved.x == allowed.x ? SpeedKept : SpeedKeptBeyondEnd,
                             moved.y == allowed.y ? SpeedKept : SpeedKeptBeyondEnd};
        // Each frame takes back a fifth of what is beyond the end: 50 becomes 40.
        SetOffset(Lerp(moved, allowed, SpringBack));
    }
    SetOffset(InRange(offset));
}

} // namespace engine
