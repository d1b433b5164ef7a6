#pragma once

#include "engine/app/input.h"
#include "engine/widget/hangul.h"

namespace engine {

/// One line of text with a caret and a selection, and what keys do to it. Places are bytes of the text.
class LineEditor {
public:
    const std::string& Value() const { return text; }
    /// The caret goes to its end.
    void SetValue(std::string_view text);

    void Handle(const KeyEvent& key);
    void Handle(const TextEvent& typed);
    /// Accepts what is being composed as it stands.
    void Commit();
    void Select(size_t anchor, size_t caret);

    size_t Caret() const { return caret; }
    size_t Anchor() const { return anchor; }
    /// The bytes before the caret that are still being composed. They are part of the value already.
    size_t ComposingLength() const { return composing; }

    size_t mostLength = SIZE_MAX; ///< In UTF-16 units.
    bool digitsOnly = false;

private:
    /// Takes the place of the selection and of what was being composed; gives how many bytes there was room for.
    size_t Insert(std::string_view more);
    void Compose(std::string_view open);
    void ShowSyllable();
    void Erase(size_t upTo);
    void MoveCaret(size_t to, bool selecting);
    void HandleShortcut(Key key);
    std::string Acceptable(std::string_view more) const;
    size_t After(size_t place) const;

    std::string text;
    size_t anchor = 0;
    size_t caret = 0;
    size_t composing = 0;
    HangulComposer composer;
};

} // namespace engine
