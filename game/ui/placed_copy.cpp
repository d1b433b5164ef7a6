/*
 * Puts a template's copy where another object lies, and calls back once an object has started and
 * had a moment to be laid out.
 */
#include "game/ui/placed_copy.h"

#include "engine/widget/rect.h"

namespace game {
namespace {

constexpr double StartCallbackDelay = 0.2;

} // namespace

Object* GameUtil::LoadTemplate(const Template* source, const Object* place)
{
    if (!source || !place)
        return nullptr;
    Object& copy = source->Instantiate(place->Parent());
    copy.position = place->position;
    copy.scale = place->scale;
    if (const Rect* taken = place->Get<Rect>()) {
        Placement& placed = copy.GetOrAdd<Rect>().Change();
        // The copy takes over the whole placement, then gets back the sizes and fit that its
        // template sets: a height of 80 without a width, at a place of 120 by 100, gives 120 by
        // 80.
        const Placement own = std::exchange(placed, taken->Placed());
        placed.width = own.width ? own.width : placed.width;
        placed.height = own.height ? own.height : placed.height;
        placed.fit = own.fit == Fit::None ? placed.fit : own.fit;
    }
    return &copy;
}

COMPONENT(ObjectStateWatcher);

void ObjectStateWatcher::AddCallbackStart(std::function<void()> callback)
{
    callbackStart = std::move(callback);
    // Before the start it is only kept, and `OnStarted` begins the delay.
    if (isStart)
        CallSoon();
}

void ObjectStateWatcher::OnStarted()
{
    isStart = true;
    CallSoon();
}

void ObjectStateWatcher::CallSoon()
{
    CallLater("SendCallbackStart", StartCallbackDelay, [this] {
        // A copy, as it may replace itself.
        if (const std::function<void()> callback = callbackStart)
            callback();
    });
}

} // namespace game
