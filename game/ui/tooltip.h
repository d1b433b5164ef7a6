#pragma once

#include "engine/widget/button.h"
#include "engine/widget/scroll_view.h"
#include "game/ui/ui_base.h"

namespace game {

/// A window that explains a feature, on one page or on several.
class UIPopup_Tooltip : public UIPop {
public:
    /// Opens at that page. The window is never smaller than its own least size.
    void SetData(Text heading, std::vector<Text> messageArr, int page, Vec2 windowSize, bool isScroll);
    void LeftTooltip() { ShowPage(messageIndex - 1); }
    void RightTooltip() { ShowPage(messageIndex + 1); }
    void ClosePopup() override;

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
    OptionalView<Button> left; ///< An older server's layout has no arrows.
    OptionalView<Button> right;
    View<Button> close;
    std::vector<Text> pages;
    int messageIndex = 0;
};

} // namespace game
