/*
 * Reports only the tab that goes on, not the one that goes off, and lights a tab silently, so Show
 * never calls `choose`.
 */
#include "game/growth/preset_tabs.h"

namespace game {

void PresetTabs::OnChosen(Component& listener, std::function<void(int)> choose) const
{
    for (size_t i = 0; i < preset.size(); ++i)
        preset[i]->onChanged.Listen(listener, [i, choose](bool isOn) {
            if (isOn)
                choose(i);
        });
}

void PresetTabs::Show(int shown) const
{
    for (int i = 0; i < std::ssize(preset); ++i)
        preset[i]->SetOn(i == shown, Notify::Nobody);
}

} // namespace game
