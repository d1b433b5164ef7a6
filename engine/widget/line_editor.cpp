/*
 * Turns typed text and keys into edits of one line with a caret and a selection. The text changes
 * only in `Insert`, which replaces the selection and what is being composed; erasing is a
 * selection replaced by nothing. Composed text lies right before the caret, `composing` bytes
 * long, and comes from an input method or from `composer`. `Select` commits first, so moving the
 * caret leaves no open text behind.
 */
#include "engine/widget/line_editor.h"

#include "engine/app/utf8.h"
#include "engine/app/world.h"

namespace engine {
namespace {

/// The choice holds for all fields, as it would with an input method.
struct Keyboard {
    bool korean = false;
};

void SwitchScript()
{
    Service<Keyboard>().korean ^= true;
}

} // namespace

void LineEditor::SetValue(std::string_view value)
{
    Select(0, text.size());
    Insert(value);
}

void LineEditor::Commit()
{
    composer.Finish();
    composing = 0;
}

void LineEditor::Select(size_t newAnchor, size_t newCaret)
{
    Commit();
    anchor = std::min(newAnchor, text.size());
    caret = std::min(newCaret, text.size());
}

std::string LineEditor::Acceptable(std::string_view more) const
{
    std::u32string letters = utf8::Decode(more);
    // Line breaks turn into spaces before control characters are dropped, so "a\r\nb" becomes "a
    // b". With `digitsOnly` those spaces go too.
    std::ranges::replace(letters, U'\n', U' ');
    std::erase_if(letters, [&](char32_t c) { return c < ' ' || c == 0x7f || (digitsOnly && (c < '0' || c > '9')); });
    return utf8::Encode(letters);
}

size_t LineEditor::Insert(std::string_view more)
{
    // Composed bytes are replaced along with the selection: with the caret at 5 and 3 bytes
    // composed, erasing starts at 2.
    const size_t from = std::min(anchor, caret) - std::exchange(composing, 0);
    text.erase(from, std::max(anchor, caret) - from);
    const std::string acceptable = Acceptable(more);
    // The room is counted after the erasing, and the inner minimum keeps the subtraction from
    // wrapping when the text is already too long.
    const std::string_view fitting = utf8::Cut16(acceptable, mostLength - std::min(utf8::Length16(text), mostLength));
    text.insert(from, fitting);
    anchor = caret = from + fitting.size();
    return fitting.size();
}

void LineEditor::Compose(std::string_view open)
{
    composing = Insert(open);
}

void LineEditor::ShowSyllable()
{
    Compose(utf8::Encode(composer.Pending()));
    // If the syllable found no room, the composer must forget it too, or it would hold letters
    // that the text lacks.
    if (composing == 0)
        composer.Finish();
}

void LineEditor::Handle(const TextEvent& typed)
{
    if (typed.composing) {
        // An input method that merely says it has nothing open must not take the selection away.
        if (!composer.Pending().empty() && !typed.text.empty())
            Commit();
        // An empty text still counts while something is composed: it takes that away.
        if (composer.Pending().empty() && (composing > 0 || !typed.text.empty()))
            Compose(typed.text);
        return;
    }
    if (typed.text == " " && Service<Input>().IsHeld(Key::Shift)) {
        Commit();
        return SwitchScript();
    }
    if (!Service<Keyboard>().korean || digitsOnly) {
        Insert(typed.text);
        return;
    }
    for (const char32_t key : utf8::Decode(typed.text)) {
        // What the key completes replaces the syllable shown so far; the one still open then goes
        // behind it.
        Insert(utf8::Encode(composer.Type(key)));
        ShowSyllable();
    }
}

void LineEditor::Handle(const KeyEvent& key)
{
    const bool belongsToInputMethod = composing > 0 && composer.Pending().empty();
    if (!key.down || belongsToInputMethod)
        return;
    if (key.control)
        return HandleShortcut(key.key);

    const bool collapses = anchor != caret && !key.shift;
    switch (key.key) {
    // An open syllable is taken back piece by piece before whole characters are erased.
    case Key::Backspace: return composer.Erase() ? ShowSyllable() : Erase(utf8::Previous(text, caret));
    case Key::Delete: return Erase(After(caret));
    case Key::Left: return MoveCaret(collapses ? std::min(anchor, caret) : utf8::Previous(text, caret), key.shift);
    case Key::Right: return MoveCaret(collapses ? std::max(anchor, caret) : After(caret), key.shift);
    case Key::Home: return MoveCaret(0, key.shift);
    case Key::End: return MoveCaret(text.size(), key.shift);
    case Key::Hangul: Commit(); return SwitchScript();
    default: return;
    }
}

void LineEditor::HandleShortcut(Key key)
{
    const Platform& platform = World::Current().platform;
    Commit();
    if (key == Key::A)
        Select(0, text.size());
    if ((key == Key::C || key == Key::X) && anchor != caret)
        platform.writeClipboard(
            text.substr(std::min(anchor, caret), std::max(anchor, caret) - std::min(anchor, caret)));
    if (key == Key::X)
        Insert("");
    if (key == Key::V)
        Insert(platform.readClipboard());
}

void LineEditor::Erase(size_t upTo)
{
    // A selection is erased as it is, and `upTo` matters only without one. At the end of the text,
    // Delete selects nothing and so erases nothing.
    Select(anchor == caret ? upTo : anchor, caret);
    Insert("");
}

void LineEditor::MoveCaret(size_t to, bool selecting)
{
    Select(selecting ? anchor : to, to);
}

size_t LineEditor::After(size_t place) const
{
    if (place < text.size())
        utf8::Next(text, place);
    return place;
}

} // namespace engine
