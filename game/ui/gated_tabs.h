#pragma once

#include "engine/widget/toggle.h"
#include "game/game.h"

namespace game {

/// Tabs that may turn the player away. It stands beside a `ToggleGroup`, and shows the page of the open tab; the page
/// of a tab that refuses is never shown, not even for a moment.
class GatedTabs : public Component {
public:
    /// Counts the tabs from 0 by their names, whatever their order in the layout. Without it they count as they stand.
    void Order(std::initializer_list<std::string_view> names);

    int Current() const { return current; }
    /// Without asking the gate, and without a click.
    void Open(int tab);

    /// Asked at every press of a tab. It tells the player why it refuses.
    std::function<bool(int tab)> admits;
    bool refusesSilently = false; ///< Else a tab clicks first, as it does when it opens.
    Event<int> onChanged;

    std::vector<std::string> pages; ///< For each tab as it stands, the name of an object below the tabs' parent.
    FIELDS(pages)

private:
    void OnCreated() override;
    void OnPressed(int tab);
    void ShowCurrent();
    int PlaceOf(int tab) const { return places.empty() ? tab : places.at(tab); }
    int TabAt(int place) const;

    std::vector<int> places; ///< In the layout.
    int current = 0;
};

} // namespace game
