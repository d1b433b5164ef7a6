#include "game/ui/tooltip.h"

#include "engine/scene/template.h"

namespace game {
namespace {

constexpr Vec2 MinWindowSize{750, 550};
/// For a text that would have to be scrolled in the smallest window.
constexpr Vec2 RoomyWindowSize{1000, 860};

} // namespace

COMPONENT(UIPopup_Tooltip);

void UIPopup_Tooltip::OnCreated()
{
    close->onClick.Listen(*this, [this] { ClosePopup(); });
}

void UIPopup_Tooltip::SetData(Text heading, Text body, Vec2 windowSize, bool isScroll)
{
    title->SetText(std::move(heading));
    message->SetText(std::move(body));
    frame->SetSize({std::max(windowSize.x, MinWindowSize.x), std::max(windowSize.y, MinWindowSize.y)});
    // A text that can't be scrolled keeps to the window, and shrinks if its translation is too long for it.
    scroll->vertical = isScroll;
    content->Change().fit = isScroll ? Fit::Height : Fit::None;
    scroll->ScrollTo({});

    if (isScroll && windowSize == Vec2{}) {
        LayOutChanges();
        if (scroll->MostOffset().y > 0)
            frame->SetSize(RoomyWindowSize);
    }
}

void UIPopup_Tooltip::Tick()
{
    // Without taking the key: the scene gets it too, and closes the popup below.
    if (Service<Input>().WentDown(Key::Back))
        ClosePopup();
}

} // namespace game
