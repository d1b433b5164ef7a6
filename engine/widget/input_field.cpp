/*
 * Lets the player edit a line of text while its field has the focus, which a shared Typing service
 * records for one field at a time. Events arrive from Pointers, and presses become places in the
 * text through PlaceAt. Changes of the value or the selection go through Edit, which lets the
 * LineEditor act, sets the line again, scrolls it and tells listeners of a new value. Writing
 * draws from that state and keeps none of its own.
 */
#include "engine/widget/input_field.h"

#include "engine/app/utf8.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr int UsualMostLength = 1000;
constexpr float CaretWidth = 3;
constexpr double BlinkPeriod = 1;
constexpr float SelectionOpacity = 0.35f;

// Kept in one place so that a field that takes the focus can find the one that loses it.
struct Typing {
    Ref<InputField> focused;
};

} // namespace

COMPONENT(InputField);

/// Draws the field on its object.
class InputField::Writing final : public Graphic {
public:
    explicit Writing(const InputField& field) : field(field) {}

    void Draw(Painter& painter) const override
    {
        painter.Clipped(field.Room(), [&] {
            // Drawn first, so that the text lies over the selection.
            if (field.IsFocused())
                DrawMarks(painter);
            painter.DrawText(field.Value().empty() ? Placeholder() : *field.line, {Left(), Span(0, 0).max.y});
        });
    }

private:
    float Left() const { return field.Room().min.x - field.scrolled; }

    // The ends may come in either order, as the anchor can lie behind the caret or before it.
    Box Span(size_t from, size_t to) const
    {
        const float middle = field.Room().Center().y;
        const float half = LineHeight(field.style) / 2;
        return {{Left() + field.line->CaretX(std::min(from, to)), middle - half},
                {Left() + field.line->CaretX(std::max(from, to)), middle + half}};
    }

    TextBlock Placeholder() const
    {
        TextStyle faint = field.style;
        faint.color = field.placeholderColor;
        return TextBlock(field.placeholder.ToString(), faint, field.Room().Size().x, 1);
    }

    void DrawMarks(Painter& painter) const
    {
        const size_t caret = field.editor.Caret();
        const PanelStyle mark{.color = field.caretColor};
        painter.DrawPanel(mark, Span(field.editor.Anchor(), caret), White.Faded(SelectionOpacity));

        // The text being composed ends at the caret. Its length must not exceed the caret's place,
        // as the subtraction is unsigned.
        Box underline = Span(caret - field.editor.ComposingLength(), caret);
        underline.max.y = underline.min.y + CaretWidth;
        painter.DrawPanel(mark, underline);

        // The caret shows in the first half of each second since the last edit, so it stays in
        // sight during steady typing.
        if (std::fmod(Time().RealSeconds() - field.editedAt, BlinkPeriod) < BlinkPeriod / 2)
            painter.DrawPanel(mark, Inside(Span(caret, caret), {.right = -CaretWidth}));
    }

    const InputField& field;
};

void InputField::OnCreated()
{
    Pressable::OnCreated();
    style.markup = false;
    // Fills `line`, which Draw and PlaceAt read without a check, before Writing is added.
    SetValue("", Notify::Nobody);
    Owner().Add(std::make_unique<Writing>(*this));

    Pointers& pointers = Service<Pointers>();
    pointers.onTyping.Listen(*this, [this](const InputEvent& event) { Handle(event); });
    pointers.onTouch.Listen(*this, [this](const Pressable* touched) {
        if (touched != this)
            Unfocus();
    });
}

void InputField::OnDeactivated()
{
    Pressable::OnDeactivated();
    Unfocus();
}

void InputField::SetValue(std::string_view value, Notify notify)
{
    // The copy stays intact even if the view points into the value that the editor replaces.
    Edit([this, copy = std::string(value)] { editor.SetValue(copy); }, notify);
}

bool InputField::IsFocused() const
{
    return Service<Typing>().focused.Get() == this;
}

void InputField::Focus()
{
    if (!IsActive() || IsFocused())
        return;
    // Must come before the lines below: Unfocus clears both the focused field and the typing area.
    if (const Ref<InputField> other = Service<Typing>().focused)
        other->Unfocus();
    Service<Typing>().focused = this;
    // The typing area is read from the rectangle, which has to be up to date.
    Area().LayOutNow();
    Service<Input>().typingArea = Area().OnScreen();
    if (!focusedLook.empty())
        Look::Named(focusedLook).ApplyTo(Owner());
    Edit([this] { editor.Select(0, Value().size()); });
}

void InputField::Unfocus()
{
    if (!IsFocused())
        return;
    // Cleared before the commit, so that Edit takes the caret as 0 and scrolls the line back to
    // its start.
    Service<Typing>().focused = nullptr;
    Service<Input>().typingArea.reset();
    if (!look.empty())
        Look::Named(look).ApplyTo(Owner());
    Edit([this] { editor.Commit(); });
}

std::string InputField::State() const
{
    return Value();
}

void InputField::Handle(const InputEvent& event)
{
    // Each field listens to the same events.
    if (!IsFocused())
        return;
    const auto* key = std::get_if<KeyEvent>(&event);
    if (!key) {
        Edit([&] { editor.Handle(std::get<TextEvent>(event)); });
    } else if (key->down && key->key == Key::Back) {
        // An empty one has nothing to keep, so the key goes on to what it stands in.
        if (!Value().empty())
            Service<Input>().TakeBackKey();
        Unfocus();
    } else if (key->down && key->key == Key::Enter) {
        editor.Commit();
        onSubmit(std::string(Value()));
    } else {
        Edit([&] { editor.Handle(*key); });
    }
}

void InputField::Edit(const std::function<void()>& change, Notify notify)
{
    const std::string before = Value();
    // Passed on before each change, since the limits are public fields that can change at any
    // time. A negative length counts as 0.
    editor.mostLength = std::max(mostLength.value_or(UsualMostLength), 0);
    editor.digitsOnly = digitsOnly;
    change();
    editedAt = Time().RealSeconds();
    line.emplace(Value(), style);

    // The line scrolls no farther than it must to keep the caret in sight.
    const float room = std::max(Room().Size().x - CaretWidth, 0.0f);
    const float caret = IsFocused() ? line->CaretX(editor.Caret()) : 0;
    // With a room of 100 and a line of 180, a caret at 150 scrolls from 0 to 50; moved to 20, it
    // scrolls back to 20. The third bound leaves no gap at the right after text is deleted.
    scrolled = std::max(std::min({std::max(scrolled, caret - room), caret, line->Size().x - room}), 0.0f);

    if (Value() != before && notify == Notify::Listeners)
        onChanged(std::string(Value()));
}

size_t InputField::PlaceAt(Vec2 point) const
{
    const float x = Area().FromScreen(point).x - Room().min.x + scrolled;
    // Goes by whole characters, never into the middle of one. For a character from 10 to 20, an x
    // of 14 gives the place before it and 16 the place after.
    for (size_t place = 0, next = 0; place < Value().size(); place = next) {
        utf8::Next(Value(), next);
        if (x < (line->CaretX(place) + line->CaretX(next)) / 2)
            return place;
    }
    return Value().size();
}

void InputField::OnPress(Vec2 point)
{
    if (IsFocused())
        Edit([&] { editor.Select(PlaceAt(point), PlaceAt(point)); });
}

void InputField::OnMove(Vec2 point)
{
    if (IsFocused())
        Edit([&] { editor.Select(editor.Anchor(), PlaceAt(point)); });
}

void InputField::OnClick()
{
    // Does nothing in a focused field, so the caret stays where OnPress put it; the first click
    // selects all.
    Focus();
}

bool InputField::TakesDrag(Vec2) const
{
    return IsFocused();
}

} // namespace engine
