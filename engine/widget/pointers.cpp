/*
 * Finds the widget under a pointer and leads its press from touch to release. Pointer events come
 * in through `Handle`: a touch begins a `Press`, moving may turn it into a drag or hand it to a
 * widget further up, and lifting ends it and may click. `End` removes presses and tells their
 * widgets, also when a window hides or input is interrupted. A `Run` remembers a pointer's last
 * tap, so that quick tapping whose target has gone doesn't set off what appears in its place; such
 * presses are hasty and go without `OnPress` and `OnClick`.
 */
#include "engine/widget/pointers.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/draw/drawable.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

/// How long a finger has to rest before its next tap begins a new run, and a lost run waits between two answers.
constexpr double RestSeconds = 0.5;
/// A hand that only clicks on stays within so many canvas units. One that has moved further means what it now touches.
constexpr float MostSlip = 8;

/// The last one: a layout's own `Button` comes after the `Blocker` of its style.
Pressable* PressableOn(const Object& object)
{
    Pressable* last = nullptr;
    for (const auto& component : object.Components())
        if (auto* widget = dynamic_cast<Pressable*>(component.get()); widget && widget->IsActive())
            last = widget;
    return last;
}

Pressable* HitBelow(const Object& object, const Affine& toScreen, Vec2 point, const Pressable* ignored)
{
    // A transform squeezed flat, as by a scale of 0, has no inverse.
    if (Cross(toScreen.xAxis, toScreen.yAxis) == 0)
        return nullptr;
    const Vec2 local = toScreen.Inverse() * point;
    if (const std::optional<Box> clip = ChildClipOf(object); !clip || clip->Contains(local)) {
        // Later children are tried first, and all of them before the object itself. The clip holds
        // only for the children.
        for (auto child = object.Children().rbegin(); child != object.Children().rend(); ++child) {
            if (!(*child)->IsActive())
                continue;
            // `HitTest` goes through the canvases itself, so a nested one is left out here.
            if (const Canvas* canvas = (*child)->Get<Canvas>(); canvas && canvas->IsActive())
                continue;
            if (Pressable* hit = HitBelow(**child, toScreen * (*child)->LocalTransform(), point, ignored))
                return hit;
        }
    }
    Pressable* const own = PressableOn(object);
    return own && own != ignored && own->Area().Bounds().Contains(local) ? own : nullptr;
}

/// The widget itself, or the nearest above it on the same canvas, for which `agrees` holds.
Pressable* FirstAbove(Pressable& widget, const auto& agrees)
{
    // The object with the canvas is still tried before the climb ends.
    for (Object* object = &widget.Owner(); object; object = object->Get<Canvas>() ? nullptr : object->Parent())
        if (Pressable* candidate = PressableOn(*object); candidate && agrees(*candidate))
            return candidate;
    return nullptr;
}

} // namespace

COMPONENT(Blocker);

std::optional<Box> ChildClipOf(const Object& object)
{
    for (const auto& component : object.Components())
        if (const auto* drawable = dynamic_cast<const Drawable*>(component.get()); drawable && drawable->IsActive())
            if (const std::optional<Box> clip = drawable->ChildClip())
                return clip;
    return std::nullopt;
}

void Pressable::OnCreated()
{
    Widget::OnCreated();
    Service<Pointers>();
}

void Pressable::OnDeactivated()
{
    Service<Pointers>().EndHidden();
}

bool Pressable::IsPressed() const
{
    return std::ranges::any_of(Service<Pointers>().presses,
                               [this](auto& press) { return press.widget.Get() == this && !press.isHasty; });
}

Pointers::Pointers()
{
    Service<Scene>().onHiding.Listen(*this, [this] { EndHidden(); });
    Service<Input>().onInterrupted.Listen(*this, [this] { LetGo(); });
    World::Current().RunAt(Phase::Input, [this] {
        const Overloaded handle{[this](const PointerEvent& pointer) { Handle(pointer); },
                                [this](const WheelEvent& wheel) { Handle(wheel); },
                                [this](const auto& typed) { onTyping(typed); }};
        // Each event has its own guard, so one that fails doesn't keep the rest from being
        // handled.
        for (const InputEvent& event : Service<Input>().Events())
            LogFailureOf([&] { std::visit(handle, event); }, [] { return "answering the player's input"; });
    });
}

Pressable* Pointers::HitTest(Vec2 point, const Pressable* ignored) const
{
    LayOutChanges();
    for (const Canvas* canvas : Canvas::TopFirst())
        if (Pressable* hit = HitBelow(canvas->Owner(), canvas->Owner().WorldTransform(), point, ignored))
            return hit;
    return nullptr;
}

void Pointers::LetGo()
{
    End([](const Press&) { return true; });
}

void Pointers::LetGoWithin(const Object& window)
{
    End([&](const Press& press) { return press.widget && press.widget->Owner().IsWithin(window); });
}

void Pointers::Handle(const PointerEvent& event)
{
    switch (event.kind) {
    case PointerEvent::Kind::Down: {
        // A press of this pointer that never saw its release is ended first.
        EndPressOf(event.pointer);
        Pressable* const widget = HitTest(event.position);
        onTouch(widget);
        // Listeners of `onTouch` may have deactivated the widget. One that another pointer already
        // presses takes no second press.
        if (!widget || !widget->IsActive() || widget->IsPressed())
            return;
        const auto* blocker = dynamic_cast<const Blocker*>(widget);
        const Pressable* const momentary = blocker && blocker->isMomentary ? blocker : nullptr;
        GoOn(event.pointer, event.position, momentary);
        if (!momentary)
            return Begin(event.pointer, *widget, event.position, IsHasty(event.pointer, *widget));
        // A momentary blocker swallows the tap, but the run notes what lies beneath as meant. Once
        // the blocker is gone, the next tap there isn't taken for a stray one.
        Run& run = runs[event.pointer];
        if (!run.isLost)
            run.meant = HitTest(event.position, momentary);
        return run.Note(event.position, true, Time().real);
    }
    case PointerEvent::Kind::Move: return Move(event.pointer, event.position);
    case PointerEvent::Kind::Up: return Lift(event.pointer, event.position);
    }
}

void Pointers::Handle(const WheelEvent& event)
{
    if (Pressable* hit = HitTest(event.position))
        FirstAbove(*hit, [&](Pressable& widget) { return widget.OnWheel(event.notches); });
}

void Pointers::Run::Note(Vec2 tap, bool isAnswered, Ticks at)
{
    point = tap;
    restsSince = at;
    if (isAnswered)
        answeredAt = at;
}

void Pointers::GoOn(int pointer, Vec2 point, const Pressable* momentary)
{
    const auto found = runs.find(pointer);
    if (found == runs.end())
        return;
    Run& run = found->second;
    const float slip = Distance(run.point, point);
    // A long enough rest or a clear move to another place ends the run, and the next tap is judged
    // afresh.
    if (slip > 2 * dragThreshold || Time().real - run.restsSince >= ToTicks(RestSeconds))
        return void(runs.erase(found));
    // The old point is tested, not the new one: the run is lost once the widget meant there is no
    // longer on top, and it stays lost.
    run.isLost |= HitTest(run.point, momentary) != run.meant.Get();
    // Setting the last answer back by the whole rest lets a tap at the new place through at once,
    // unless the widget has `needsRest`.
    if (slip > MostSlip)
        run.answeredAt = Time().real - ToTicks(RestSeconds);
}

bool Pointers::IsHasty(int pointer, const Pressable& widget) const
{
    const auto run = runs.find(pointer);
    if (run == runs.end() || !run->second.isLost || widget.alwaysAnswers || run->second.meant.Get() == &widget)
        return false;
    // With the last answer at 0, lost taps at 0.2 and 0.4 seconds are hasty and one at 0.6 is
    // answered. A widget with `needsRest` waits until a pause of 0.5 seconds has ended the run.
    return widget.needsRest || Time().real - run->second.answeredAt < ToTicks(RestSeconds);
}

void Pointers::Begin(int pointer, Pressable& widget, Vec2 point, bool isHasty)
{
    // The press is listed before `OnPress` runs, so the handler finds it and may end it. Its area
    // is the one at the touch, and leaving is judged by that even if the widget moves.
    presses.push_back({pointer, widget, point, widget.Area().OnScreen(), isHasty, Time().real});
    if (!isHasty)
        widget.OnPress(point);
}

void Pointers::Move(int pointer, Vec2 point)
{
    // Each handler may end the press, so it is looked up again after each.
    if (Press* press = Find(pointer); press && !press->isDrag && Distance(press->start, point) > dragThreshold)
        OfferDrag(*press, point);
    if (const Press* press = Find(pointer); press && press->isHasty)
        return;
    // `hasLeft` makes `OnLeave` come once for each press, here or at the end.
    if (Press* press = Find(pointer); press && !press->area.Contains(point) && !std::exchange(press->hasLeft, true))
        press->widget->OnLeave();
    if (Press* press = Find(pointer))
        press->widget->OnMove(point);
}

// The press is passed by value because the entry in the list may go while handlers run. Until some
// widget takes the drag, each further move offers it again.
void Pointers::OfferDrag(Press press, Vec2 point)
{
    Pressable* const taker =
        FirstAbove(*press.widget, [&](Pressable& widget) { return widget.TakesDrag(point - press.start); });
    if (!taker)
        return;
    Find(press.pointer)->isDrag = true; // What ends now was no tap.
    // The first widget is let go before the taker gets a press of its own, which starts at the
    // original point so that no distance is lost.
    if (press.isHasty || taker != press.widget.Get()) {
        EndPressOf(press.pointer);
        if (taker->IsActive() && !taker->IsPressed())
            Begin(press.pointer, *taker, press.start);
    }
    // `OnPress` may have ended the new press, so it is looked up once more.
    if (Press* drag = Find(press.pointer)) {
        drag->isDrag = true;
        taker->OnDragBegin();
    }
}

void Pointers::Lift(int pointer, Vec2 point)
{
    const Press* press = Find(pointer);
    if (!press)
        return;
    const Ref<Pressable> clicked = press->isDrag || press->isHasty ? nullptr : press->widget;
    EndPressOf(pointer);
    // The click comes after the release and only if the widget is still on top at this point. A
    // widget that its own release handler hides gets no click.
    if (clicked && HitTest(point) == clicked.Get())
        clicked->OnClick();
}

void Pointers::End(const std::function<bool(const Press&)>& isMeant)
{
    // The search starts over each time, as the handlers below may add or remove presses.
    for (auto found = presses.begin(); (found = std::ranges::find_if(presses, isMeant)) != presses.end();) {
        // Destroyed widgets are freed at the end of the frame, so this one gets its release even if leaving kills it.
        const Press press = *found;
        Pressable* const widget = press.widget.Get();
        // Erased before the handlers run, so the widget no longer counts as pressed in them and a
        // nested `End` can't release it twice.
        presses.erase(found);
        if (!press.isDrag) {
            Run& run = runs[press.pointer];
            run.meant = press.isHasty ? nullptr : press.widget;
            // After an answered press the rest counts from its end, after a hasty one from its
            // beginning. Drags leave the run as it was.
            run.Note(press.start, !press.isHasty, press.isHasty ? press.beganAt : Time().real);
        }
        if (!widget || press.isHasty)
            continue;
        const auto describe = [&] { return "letting go of " + widget->Owner().Path(); };
        if (!press.hasLeft)
            LogFailureOf([&] { widget->OnLeave(); }, describe);
        LogFailureOf([&] { widget->OnRelease(); }, describe);
    }
}

void Pointers::EndPressOf(int pointer)
{
    End([&](const Press& press) { return press.pointer == pointer; });
}

void Pointers::EndHidden()
{
    End([](const Press& press) { return !press.widget || !press.widget->IsActive(); });
}

Pointers::Press* Pointers::Find(int pointer)
{
    const auto found = std::ranges::find(presses, pointer, &Press::pointer);
    // A press whose widget is gone counts as none, so callers can use the widget without asking.
    return found == presses.end() || !found->widget ? nullptr : &*found;
}

} // namespace engine
