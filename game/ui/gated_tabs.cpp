#include "game/ui/gated_tabs.h"

#include "engine/scene/template.h"
#include "game/core/audio_manager.h"

namespace game {

COMPONENT(GatedTabs);

void GatedTabs::OnCreated()
{
    for (int tab = 0; Toggle * toggle : Owner().Get<ToggleGroup>()->Toggles())
        toggle->onClick.Listen(*this, [this, pressed = tab++] { OnPressed(pressed); });
    ShowCurrent();
}

void GatedTabs::OnPressed(int tab)
{
    PlaySound(Sfx::Click);
    if (tab != current && admits && !admits(tab))
        return ShowCurrent();
    Open(tab);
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
    Owner().Get<ToggleGroup>()->Select(current, Notify::Nobody);
    for (int tab = 0; tab < std::ssize(pages); ++tab) {
        if (Object* page = Owner().Parent()->FindNamed(pages[tab]))
            page->SetActive(tab == current);
        else
            LogError("{}: the layout has no page named \"{}\"", Owner().Path(), pages[tab]);
    }
}

} // namespace game
