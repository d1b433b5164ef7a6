#pragma once

#include "engine/widget/button.h"
#include "engine/widget/scroll_view.h"
#include "game/ui/messages.h"
#include "game/ui/ui_base.h"

namespace game {

/// A window that explains a feature, on one page or on several.
class UIPopup_Tooltip : public UIPop {
public:
    /// With a page to start at, it has arrows.
    void SetData(TooltipContent data, std::optional<int> page);
    /// It leaves the popup stack alone.
    void ClosePopup() override { SetActive(false); }

    VIEWS(frame, title, scroll, content, message, left, right, close)

private:
    void OnCreated() override;
    void Tick() override;
    void ShowPage(int page);

    View<Rect> frame;
    View<Label> title;
    View<ScrollView> scroll;
    View<Rect> content;
    View<Label> message;
    View<Button> left;
    View<Button> right;
    View<Button> close;
    std::vector<Text> pages;
    int messageIndex = 0;
};

} // namespace game
