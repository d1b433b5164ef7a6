#pragma once

#include "engine/scene/view.h"
#include "engine/widget/toggle.h"

namespace engine {

/// A button that shows the chosen one of a few options, and all of them in its "Menu" when it is clicked.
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
    VIEWS(menu)

private:
    void OnCreated() override;
    void OnDeactivated() override;
    void Open();

    std::vector<Text> options;
    int selected = 0;
    View<Rect> menu;
};

} // namespace engine
