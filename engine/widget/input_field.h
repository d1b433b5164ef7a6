#pragma once

#include "engine/widget/line_editor.h"
#include "engine/widget/toggle.h"

namespace engine {

/// A line that the player types into. The Hangul key or Shift+Space switches to Korean where the system cannot.
class InputField final : public Pressable, public Inspectable {
public:
    const std::string& Value() const { return editor.Value(); }
    /// Cut to the length that is allowed.
    void SetValue(std::string_view value, Notify notify = Notify::Listeners);

    /// Selects all, so that typing replaces it. Hiding, the back key and a press elsewhere take the focus away. The key
    /// is used up by that only if something has been typed.
    void Focus();
    void Unfocus();
    bool IsFocused() const;

    std::string State() const override;

    Event<const std::string&> onChanged;
    /// Enter was pressed. The field keeps the focus.
    Event<const std::string&> onSubmit;

    Text placeholder;
    std::optional<int> mostLength; ///< In UTF-16 units.
    bool digitsOnly = false;
    TextStyle style;
    Color placeholderColor;
    Color caretColor;
    float padding = 0; ///< At its left and right.
    std::string look;  ///< Styles of the theme.
    std::string focusedLook;
    FIELDS(placeholder, mostLength, digitsOnly, Base(&style), placeholderColor, caretColor, padding, look, focusedLook)

private:
    class Writing;

    void OnCreated() override;
    void OnDeactivated() override;
    void OnPress(Vec2 point) override;
    void OnMove(Vec2 point) override;
    void OnClick() override;
    bool TakesDrag(Vec2 direction) const override;

    void Handle(const InputEvent& event);
    void Edit(const std::function<void()>& change, Notify notify = Notify::Listeners);
    Box Room() const { return Inside(Area().Bounds(), {padding, 0, padding, 0}); }
    size_t PlaceAt(Vec2 point) const;

    LineEditor editor;
    std::optional<TextBlock> line;
    float scrolled = 0;
    double editedAt = 0;
};

} // namespace engine
