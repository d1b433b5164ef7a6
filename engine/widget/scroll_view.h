#pragma once

#include "engine/widget/graphic.h"
#include "engine/widget/pointers.h"

namespace engine {

/// A window on its child "Content", which is dragged, flung and moved by the wheel.
/// Content that is smaller than the window rests where its anchor puts it.
class ScrollView : public Pressable, public Inspectable {
public:
    /// How far the window is from the content's upper left corner: to the right, and down.
    Vec2 Offset() const { return offset; }
    Vec2 MostOffset() const;
    /// As far as the content allows. It ends a fling.
    void ScrollTo(Vec2 offset);

    std::string State() const override;

    Event<> onDragBegin;

    bool horizontal = false;
    bool vertical = true;
    FIELDS(horizontal, vertical)

protected:
    void OnCreated() override;
    void OnDeactivated() override;
    /// The offset, or the size of window or content, has changed.
    virtual void OnViewChanged() {}

    Rect& Sheet() const { return *content; }

private:
    void OnPress(Vec2 point) override;
    void OnMove(Vec2 point) override;
    void OnRelease() override;
    bool TakesDrag(Vec2 direction) const override;
    void OnDragBegin() override;
    bool OnWheel(float notches) override;

    Routine MeasureSpeed();
    Routine Coast();
    void KeepInRange(Vec2 wanted);
    void SetOffset(Vec2 offset);
    Vec2 InRange(Vec2 wanted) const { return Box{{}, MostOffset()}.Nearest(wanted); }
    Vec2 Axes() const { return {horizontal ? 1.0f : 0.0f, vertical ? 1.0f : 0.0f}; }

    Rect* content = nullptr;
    Vec2 offset;
    Vec2 place; ///< Where it goes back to when the window, which had grown over the content's end, is as it was.
    Vec2 speed; ///< Of the offset, a frame.
    Vec2 grabbedAt;
    Vec2 grabbedOffset;
    bool dragging = false;
    RoutineGroup motion{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace engine
