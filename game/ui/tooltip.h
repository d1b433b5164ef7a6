#pragma once

#include "engine/widget/button.h"
#include "engine/widget/scroll_view.h"
#include "game/ui/ui_base.h"

namespace game {

/// A window that explains a feature.
class UIPopup_Tooltip : public UIPop {
public:
    /// The window is never smaller than its own least size.
    void SetData(Text heading, Text body, Vec2 windowSize, bool isScroll);
    /// It leaves the popup stack alone.
    void ClosePopup() override { SetActive(false); }

    VIEWS(frame, title, scroll, content, message, close)

private:
    void OnCreated() override;
    void Tick() override;

    View<Rect> frame;
    View<Label> title;
    View<ScrollView> scroll;
    View<Rect> content;
    View<Label> message;
    View<Button> close;
};

} // namespace game
