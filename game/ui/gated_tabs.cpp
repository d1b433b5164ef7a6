/*
 * Opens tabs through a gate and keeps the toggles and pages in step with `current`. A tab's number
 * and its place in the layout may differ; PlaceOf and TabAt convert between them.
 */
#include "game/ui/gated_tabs.h"

#include "engine/scene/template.h"
#include "game/core/audio_manager.h"

namespace game {

COMPONENT(GatedTabs);

void GatedTabs::OnCreated()
{
    for (int place = 0; Toggle * toggle : Owner().Get<ToggleGroup>()->Toggles())
        toggle->onClick.Listen(*this, [this, pressed = place++] { OnPressed(TabAt(pressed)); });
    ShowCurrent();
}

void GatedTabs::Order(std::initializer_list<std::string_view> names)
{
    const std::vector<Toggle*> toggles = Owner().Get<ToggleGroup>()->Toggles();
    for (const std::string_view name : names) {
        const auto found =
            std::ranges::find(toggles, name, [](const Toggle* each) -> std::string_view { return each->Owner().name; });
        if (found == toggles.end())
            LogError("{}: the layout has no tab named \"{}\"", Owner().Path(), name);
        // For a layout of B, A and the order A, B this gives {1, 0}, so pressing the first toggle
        // opens tab 1. A missing name takes its own number as place.
        places.push_back(found == toggles.end() ? std::ssize(places) : found - toggles.begin());
    }
    current = TabAt(0);
}

int GatedTabs::TabAt(int place) const
{
    const auto found = std::ranges::find(places, place);
    return found == places.end() ? place : found - places.begin();
}

void GatedTabs::OnPressed(int tab)
{
    // The open tab is not put to the gate again.
    const bool isAdmitted = tab == current || !admits || admits(tab);
    if (isAdmitted || !refusesSilently)
        PlaySound(Sfx::Click);
    if (isAdmitted)
        Open(tab);
    else
        ShowCurrent();
}

void GatedTabs::Open(int tab)
{
    if (std::exchange(current, tab) == tab)
        return;
    ShowCurrent();
    onChanged(tab);
}

void GatedTabs::ShowCurrent()
{
    // Selecting without notice keeps this from reporting a change of its own.
    Owner().Get<ToggleGroup>()->Select(PlaceOf(current), Notify::Nobody);
    for (int place = 0; place < std::ssize(pages); ++place) {
        if (Object* page = Owner().Parent()->FindNamed(pages[place]))
            page->SetActive(place == PlaceOf(current));
        else
            LogError("{}: the layout has no page named \"{}\"", Owner().Path(), pages[place]);
    }
}

} // namespace game
