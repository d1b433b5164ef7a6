/*
 * Shows the gear of one kind in a grid and opens a popup for the item clicked. A tab picks the
 * kind, the list fills its cells from the player's items, and a cell passes its click up to the
 * page, which remembers the choice and refreshes the grid. Page and cells point at the player's
 * items instead of copying them, so those must stay at the same place in memory.
 */
#include "engine/widget/list_view.h"
#include "gallery/equipment/item_popup.h"
#include "gallery/pages.h"
#include "gallery/player.h"

namespace gallery {
namespace {

/// A card of the grid. The list shows one item after another on it.
class ItemCell : public Component {
public:
    void Show(Item& shown, bool selected)
    {
        item = &shown;
        Owner().name = item->info->code;
        Owner().Get<game::ItemCard>()->Show(item->AsRecord(selected));
    }

private:
    void OnCreated() override;

    Item* item = nullptr;
};

/// All gear, a tab for each kind.
class EquipmentPage : public Component {
public:
    void Choose(Item& item)
    {
        chosen = &item;
        OpenPage("GalleryItem").Get<ItemPopup>()->Open(item);
        items->Refresh();
    }

    VIEWS(kinds, items)

private:
    void OnCreated() override
    {
        // The index is cast as it is, so the tabs must stand in the order of GearKind: tab 3 shows
        // rings.
        kinds->onChanged.Listen(*this, [this](int index) { ShowKind(static_cast<GearKind>(index)); });
        Service<Player>().onGearChanged.Listen(*this, [this] { items->Refresh(); });
        // The group makes its first selection without telling listeners, so the first list is
        // asked for here.
        ShowKind(GearKind::Weapon);
    }

    void ShowKind(GearKind kind)
    {
        const std::span<Item> gear = Service<Player>().ItemsOf(kind);
        items->Show<ItemCell>(
            gear.size(), [this, gear](ItemCell& cell, int index) { cell.Show(gear[index], &gear[index] == chosen); });
    }

    View<ToggleGroup> kinds;
    View<ListView> items;
    const Item* chosen = nullptr;
};

void ItemCell::OnCreated()
{
    // Reads the item at the time of the click, as the cell may have been given another one since
    // it was created.
    Owner().Get<Button>()->onClick.Listen(*this, [this] { Owner().FindAbove<EquipmentPage>()->Choose(*item); });
}

} // namespace

GALLERY_COMPONENT(ItemCell);
GALLERY_COMPONENT(EquipmentPage);

} // namespace gallery
