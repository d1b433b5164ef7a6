#pragma once

#include "engine/app/input.h"
#include "engine/widget/rect.h"

namespace engine {

/// A widget that takes the presses in its rectangle, one finger at a time. Points are on the screen.
/// After `OnPress` come `OnLeave` and `OnRelease`, once each and in that order, whatever happens to the widget.
/// A subclass that overrides `OnDeactivated` calls this class's too.
class Pressable : public Widget<Component> {
public:
    bool IsPressed() const;

    /// Costs nothing, so it takes hasty taps too (see `Pointers`).
    bool alwaysAnswers = false;
    /// Its own click spends something or leads elsewhere: into or out of a room or a fight, to an advert, out of the
    /// game. So it takes no hasty tap, however long a quick hand clicks on (see `Pointers`). Not for what is free,
    /// closes, or only asks.
    bool needsRest = false;
    FIELDS(alwaysAnswers, needsRest)

protected:
    void OnCreated() override;
    void OnDeactivated() override;

private:
    friend class Pointers;

    virtual void OnPress(Vec2 /*point*/) {}
    virtual void OnMove(Vec2 /*point*/) {}
    virtual void OnLeave() {}
    virtual void OnRelease() {}
    /// After the release, if the finger was lifted over the widget.
    virtual void OnClick() {}

    /// Asked of the pressed widget and then of those above it, once the finger has moved far enough.
    /// The first to agree gets the press for itself, and a press that became a drag gives no click.
    virtual bool TakesDrag(Vec2 /*direction*/) const { return false; }
    virtual void OnDragBegin() {}
    /// Offered in the same order; true if it was used.
    virtual bool OnWheel(float /*notches*/) { return false; }
};

/// Keeps presses from what lies below it.
class Blocker final : public Pressable {
public:
    /// It comes and goes by itself, so a hand that clicks on it means what lies beneath.
    bool isMomentary = false;
    FIELDS(Base<Pressable>(this), isMomentary)
};

/// Hands the fingers of one World to the widgets under them.
///
/// Taps of a finger that soon follow each other near one spot are a run, and mean the widget that answered last. Once
/// something else lies where the last tap fell, as after the first of a double click, the run has lost what it meant,
/// and its taps on anything else are hasty: what they meet may have only just appeared there or been uncovered. A hasty
/// tap does nothing, but can still become a drag. Whoever clicks on is answered again after a while, and at once when
/// his finger has moved a little, but not by what `needsRest`: that waits until the finger has rested and begins a new
/// run. After a hasty tap, this rest counts from when the finger came down, as whoever gets no answer presses longer.
class Pointers : public Mortal {
public:
    Pointers();

    /// The topmost widget, but for the ignored one, that would take a press at this point of the screen.
    Pressable* HitTest(Vec2 point, const Pressable* ignored = nullptr) const;
    /// Ends all presses, without a click.
    void LetGo();
    /// The same for those on what lies in there, for a window that leaves while it can still be seen.
    void LetGoWithin(const Object& window);

    float dragThreshold = 16;
    /// Each finger that comes down, before the widget under it, if there is one, is told.
    Event<Pressable*> onTouch;
    /// Keys and texts, in their order among the presses.
    Event<const InputEvent&> onTyping;

private:
    friend class Pressable;

    struct Press {
        int pointer;
        Ref<Pressable> widget;
        Vec2 start;
        Box area;     ///< As it was pressed: a button that shrinks must not slip from under the finger.
        bool isHasty; ///< The widget doesn't know of it.
        Ticks beganAt;
        bool hasLeft = false;
        bool isDrag = false;
    };

    struct Run {
        void Note(Vec2 tap, bool isAnswered, Ticks at);

        Ref<Pressable> meant; ///< Which answered last; none after a hasty tap.
        bool isLost = false;
        Vec2 point;           ///< Where the last tap fell.
        Ticks restsSince = 0; ///< In real time.
        Ticks answeredAt = 0; ///< When the last one ended that was not hasty.
    };

    void Handle(const PointerEvent& event);
    void Handle(const WheelEvent& event);
    /// A tap here goes on with the finger's run or ends it. What is momentary hides nothing.
    void GoOn(int pointer, Vec2 point, const Pressable* momentary);
    bool IsHasty(int pointer, const Pressable& widget) const;
    void Begin(int pointer, Pressable& widget, Vec2 point, bool isHasty = false);
    void Move(int pointer, Vec2 point);
    void OfferDrag(Press press, Vec2 point);
    void Lift(int pointer, Vec2 point);
    void End(const std::function<bool(const Press&)>& isMeant);
    void EndPressOf(int pointer);
    void EndHidden();
    Press* Find(int pointer);

    std::vector<Press> presses;
    std::map<int, Run> runs; ///< By the finger.
};

/// What the object's components leave of its children's room, in its own space; none if they do not clip.
std::optional<Box> ChildClipOf(const Object& object);

} // namespace engine
