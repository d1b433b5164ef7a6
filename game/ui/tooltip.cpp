#include "game/ui/tooltip.h"

#include "engine/scene/template.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr Vec2 MinWindowSize{750, 550};
/// For a text that would have to be scrolled in the smallest window.
constexpr Vec2 RoomyWindowSize{1000, 860};
constexpr float SideMargin = 50;
constexpr float SideMarginBesideArrows = 99;

} // namespace

COMPONENT(UIPopup_Tooltip);

void UIPopup_Tooltip::OnCreated()
{
    left->onClick.Listen(*this, [this] { LeftTooltip(); });
    right->onClick.Listen(*this, [this] { RightTooltip(); });
    close->onClick.Listen(*this, [this] { ClosePopup(); });
}

void UIPopup_Tooltip::SetData(Text heading, std::vector<Text> messageArr, int page, Vec2 windowSize, bool isScroll)
{
    title->SetText(std::move(heading));
    pages = std::move(messageArr);
    const bool hasArrows = pages.size() > 1;
    left.SetActive(hasArrows);
    right.SetActive(hasArrows);
    Insets& margin = scroll->Area().Change().margin;
    margin.left = margin.right = hasArrows ? SideMarginBesideArrows : SideMargin;
    frame->SetSize({std::max(windowSize.x, MinWindowSize.x), std::max(windowSize.y, MinWindowSize.y)});
    // A text that can't be scrolled keeps to the window, and shrinks if its translation is too long for it.
    scroll->vertical = isScroll;
    content->Change().fit = isScroll ? Fit::Height : Fit::None;
    ShowPage(page);

    if (isScroll && windowSize == Vec2{}) {
        LayOutChanges();
        if (scroll->MostOffset().y > 0)
            frame->SetSize(RoomyWindowSize);
    }
}

void UIPopup_Tooltip::ShowPage(int page)
{
    const int last = static_cast<int>(pages.size()) - 1;
    messageIndex = std::max(std::min(page, last), 0);
    message->SetText(pages.empty() ? Text() : pages[messageIndex]);
    scroll->ScrollTo({});
    left->SetInteractable(messageIndex > 0);
    right->SetInteractable(messageIndex < last);
}

void UIPopup_Tooltip::ClosePopup()
{
    UIManager::Instance()->CloseUI(UIType::PopupTooltip);
}

void UIPopup_Tooltip::Tick()
{
    // Without taking the key: the scene gets it too, and closes the popup below. If this one is stacked, that is all.
    if (Service<Input>().WentDown(Key::Back) && !UIManager::Instance()->IsStacked(UIType::PopupTooltip))
        ClosePopup();
}

} // namespace game
