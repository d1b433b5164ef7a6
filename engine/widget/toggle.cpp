/*
 * Turns a click or a call into a new state, look and report for a toggle. Switching one on inside
 * a group is handed to the group, which settles the flags of the toggles concerned, then their
 * looks, and tells listeners last. The group stores no index: what is selected is read from the
 * children's flags, so their order under the object gives the numbers.
 */
#include "engine/widget/toggle.h"

#include "engine/base/log.h"
#include "engine/scene/template.h"

namespace engine {

COMPONENT(Toggle);
COMPONENT(ToggleGroup);

void Toggle::OnCreated()
{
    Button::OnCreated();
    // In a group a click can only ask for on, so clicking the current tab changes nothing. Alone,
    // it flips the state.
    onClick.Listen(*this, [this] { SetOn(Group() || !on); });
    if (!page.empty())
        FindPage();
    Show();
}

void Toggle::FindPage()
{
    for (const Object* scope = Owner().Parent(); scope && !pageObject; scope = scope->Parent())
        pageObject = scope->FindNamed(page);
    if (!pageObject)
        LogError("{}: the layout has no page named \"{}\"", Owner().Path(), page);
}

ToggleGroup* Toggle::Group() const
{
    return Owner().Parent() ? Owner().Parent()->Get<ToggleGroup>() : nullptr;
}

void Toggle::SetOn(bool now, Notify notify)
{
    if (now == on)
        return;
    // Switching off does not pass through the group, so code that does it to the current toggle
    // leaves nothing selected.
    if (ToggleGroup* group = Group(); group && now)
        return group->Choose(*this, notify);
    on = now;
    Show();
    if (notify == Notify::Listeners)
        onChanged(now);
}

void Toggle::Show()
{
    if (const std::string& look = on ? onLook : offLook; !look.empty())
        SetLook(look);
    for (const auto& child : Owner().Children())
        if (child->name == "On" || child->name == "Off")
            child->SetActive((child->name == "On") == on);
    if (pageObject)
        pageObject->SetActive(on);
}

std::string Toggle::State() const
{
    const std::string shut = Button::State();
    return (on ? "on" : "off") + (shut.empty() ? "" : ", " + shut);
}

void ToggleGroup::OnCreated()
{
    // Also settles a layout that has several on: the first of them stays.
    if (!Toggles().empty())
        Select(Selected().value_or(0), Notify::Nobody);
}

std::vector<Toggle*> ToggleGroup::Toggles() const
{
    std::vector<Toggle*> toggles;
    for (const auto& child : Owner().Children())
        if (Toggle* toggle = child->Get<Toggle>())
            toggles.push_back(toggle);
    return toggles;
}

std::optional<int> ToggleGroup::Selected() const
{
    const std::vector<Toggle*> toggles = Toggles();
    const auto found = std::ranges::find_if(toggles, &Toggle::IsOn);
    return found == toggles.end() ? std::nullopt : std::optional<int>(found - toggles.begin());
}

void ToggleGroup::Select(int index, Notify notify)
{
    const std::vector<Toggle*> toggles = Toggles();
    if (index < 0 || index >= std::ssize(toggles))
        return LogError("{}: there is no toggle {}", Owner().Path(), index);
    Choose(*toggles[index], notify);
}

void ToggleGroup::Choose(Toggle& chosen, Notify notify)
{
    std::vector<Toggle*> changed = Toggles();
    // What remains is on and has to go off. With toggle 0 on and 2 chosen, the list becomes 0, 2,
    // so the one going off is reported first.
    std::erase_if(changed, [&](const Toggle* toggle) { return toggle == &chosen || !toggle->on; });
    if (!chosen.on)
        changed.push_back(&chosen);
    for (Toggle* toggle : changed)
        toggle->on = toggle == &chosen;
    for (Toggle* toggle : changed)
        toggle->Show();
    // A choice made inside a handler still takes effect but goes unreported, which keeps handlers
    // from setting each other off without end.
    if (changed.empty() || notify == Notify::Nobody || reporting)
        return;

    reporting = true;
    const ScopeGuard done([this] { reporting = false; });
    for (Toggle* toggle : changed)
        toggle->onChanged(toggle->on);
    // Read again, since a toggle's handler may have chosen another one meanwhile.
    if (const std::optional<int> index = Selected())
        onChanged(*index);
}

std::string ToggleGroup::State() const
{
    const std::optional<int> index = Selected();
    return index ? Toggles()[*index]->Owner().name : "";
}

} // namespace engine
