/*
 * Shows the chosen option on a button and, on a click, a list to choose from. `Open` builds the
 * list anew from `options` and `selected`, sizes and scrolls it, then shows it together with
 * `beside`, which takes the clicks that miss the menu. Picking an option, clicking beside, the
 * back key and deactivation all end in `SetOpen(false)`.
 */
#include "engine/widget/drop_down.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "engine/widget/tooltip.h"

namespace engine {
namespace {

/// It fits above or below a button anywhere on the screen, and ends in the middle of an option: there are more.
constexpr float MostMenuHeight = 404;

} // namespace

COMPONENT(DropDown);

void DropDown::OnCreated()
{
    Button::OnCreated();
    SetOptions(options);
    onClick.Listen(*this, [this] { Open(); });
    beside->onClick.Listen(*this, [this] { SetOpen(false); });
    Service<Pointers>().onTyping.Listen(*this, [this](const InputEvent&) {
        // In this order the key is taken only while the menu is in reach, and is otherwise left to
        // others.
        if (IsInReach() && Service<Input>().TakeBackKey())
            SetOpen(false);
    });
}

void DropDown::OnDeactivated()
{
    Button::OnDeactivated();
    SetOpen(false);
}

void DropDown::SetOptions(std::vector<Text> newOptions)
{
    options = std::move(newOptions);
    selected = 0;
    SetOpen(false);
    SetText(options.empty() ? Text() : options.front());
}

void DropDown::Select(int index, Notify notify)
{
    if (index < 0 || index >= std::ssize(options))
        return LogError("{}: there is no option {}", Owner().Path(), index);
    SetText(options[index]);
    // `selected` is already the new index when listeners run. Choosing the same option again tells
    // them nothing.
    if (std::exchange(selected, index) != index && notify == Notify::Listeners)
        onChanged(index);
}

void DropDown::Open()
{
    MakeOptions();
    content->LayOutNow();
    const float height = std::min(content->Size().y, MostMenuHeight);
    menu->Area().Change().height = height;
    // The middle of the chosen option, if all are equally high: index 10 of 20 in 1000 units lies
    // at 525, so a menu 404 high scrolls to 323. The 1 avoids dividing by 0 when there are no
    // options.
    const float chosenAt = content->Size().y * (selected + 0.5f) / std::max<size_t>(options.size(), 1);
    menu->ScrollTo({0, chosenAt - height / 2});

    // Over its own window, but under a box that comes up meanwhile.
    const int order = Owner().FindAbove<Canvas>()->order;
    for (const Object* part : {&beside.Owner(), &menu.Owner()})
        part->Get<Canvas>()->order = order;
    SetOpen(true);
    PlaceBeside(menu->Area(), Area().OnScreen(), Side::Below);
}

void DropDown::SetOpen(bool isOpen) const
{
    beside.SetActive(isOpen);
    menu.SetActive(isOpen);
}

bool DropDown::IsInReach() const
{
    return menu.Owner().IsActive() && Service<Pointers>().HitTest(Area().OnScreen().Center()) == &*beside;
}

void DropDown::MakeOptions()
{
    Object& list = content.Owner();
    while (!list.Children().empty())
        list.Children().back()->Destroy();

    const Template option("Option", fmt::format(R"({{"style": "{}"}})", optionStyle));
    for (int index = 0; index < std::ssize(options); ++index) {
        Toggle& toggle = option.Instantiate(&list).GetOrAdd<Toggle>();
        toggle.SetText(options[index]);
        toggle.SetOn(index == selected);
        toggle.onClick.Listen(*this, [this, index] {
            // Closed first, so that listeners of `onChanged` find the menu shut.
            SetOpen(false);
            Select(index);
        });
    }
}

} // namespace engine
