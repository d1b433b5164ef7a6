#pragma once

#include "engine/scene/view.h"
#include "engine/widget/scroll_view.h"
#include "engine/widget/toggle.h"

namespace engine {

/// A button that shows the chosen one of its options, and when it is clicked all of them in the "Content" of its
/// "Menu". A click beside the menu or the back key closes it, and does nothing else.
class DropDown final : public Button {
public:
    /// The first is then chosen.
    void SetOptions(std::vector<Text> options);
    /// Counted from 0.
    int Selected() const { return selected; }
    void Select(int index, Notify notify = Notify::Listeners);

    Event<int> onChanged;

    std::string optionStyle; ///< Of the theme: a `Toggle` with a label.
    FIELDS(Base<Button>(this), options, optionStyle)
    VIEWS(beside, menu, content)

private:
    void OnCreated() override;
    void OnDeactivated() override;
    void Open();
    void SetOpen(bool isOpen) const;
    /// Whether the menu is open, and nothing has come up over it.
    bool IsInReach() const;
    void MakeOptions();

    std::vector<Text> options;
    int selected = 0;
    View<Button> beside;
    View<ScrollView> menu;
    View<Rect> content;
};

} // namespace engine
