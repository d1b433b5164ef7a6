#include "game/ui/tooltip.h"

#include "engine/scene/template.h"

namespace game {
namespace {

constexpr Vec2 MinWindowSize{750, 550};
/// For a text that would have to be scrolled in the smallest window.
constexpr Vec2 RoomyWindowSize{1000, 860};
constexpr float SideInset = 50;
constexpr float SideInsetBesideArrows = 99;

} // namespace

COMPONENT(UIPopup_Tooltip);

void UIPopup_Tooltip::OnCreated()
{
    left->onClick.Listen(*this, [this] { ShowPage(messageIndex - 1); });
    right->onClick.Listen(*this, [this] { ShowPage(messageIndex + 1); });
    close->onClick.Listen(*this, [this] { ClosePopup(); });
}

void UIPopup_Tooltip::SetData(TooltipContent data, std::optional<int> page)
{
    title->SetText(std::move(data.title));
    frame->SetSize({std::max(data.windowSize.x, MinWindowSize.x), std::max(data.windowSize.y, MinWindowSize.y)});
    left.SetActive(page.has_value());
    right.SetActive(page.has_value());

    Insets& margin = scroll->Area().Change().margin;
    margin.left = margin.right = page ? SideInsetBesideArrows : SideInset;
    // A text that can't be scrolled keeps to the window, and shrinks if its translation is too long for it.
    scroll->vertical = data.isScroll;
    content->Change().fit = data.isScroll ? Fit::Height : Fit::None;
    pages = std::move(data.pages);
    ShowPage(page.value_or(0));

    if (data.isScroll && data.windowSize == Vec2{}) {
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

void UIPopup_Tooltip::Tick()
{
    // Without taking the key: the scene gets it too, and closes the popup below.
    if (Service<Input>().WentDown(Key::Back))
        ClosePopup();
}

} // namespace game
