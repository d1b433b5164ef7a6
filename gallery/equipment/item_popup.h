/*
 * Declares a popup whose views all describe one item. Open sets the item and fills the views, and
 * the private methods keep working on that same item, so Open must be called first.
 */
#pragma once

#include "engine/widget/hold.h"
#include "engine/widget/toggle.h"
#include "gallery/equipment/gear.h"
#include "game/ui/item_card.h"

namespace gallery {

/// One item, to be worn, enhanced, merged or dismantled.
class ItemPopup : public Component {
public:
    void Open(Item& item);

    VIEWS(itemName, grade, card, wornEffect, ownedEffect, held, crafts, change, gain, price, wear, act)

private:
    // Lets three rows each have a label called value, told apart by the row they belong to.
    struct ValueRow {
        View<Label> value;
        VIEWS(value)
    };

    void OnCreated() override;
    void Refresh();
    void ToggleWorn();
    void Act();

    View<Label> itemName;
    View<Label> grade;
    View<game::ItemCard> card;
    ValueRow wornEffect;
    ValueRow ownedEffect;
    ValueRow held;
    View<ToggleGroup> crafts;
    View<Label> change;
    View<Label> gain;
    View<Label> price;
    View<Button> wear;
    View<Button> act;

    // Not owned, and null until Open. It must outlive its use here.
    Item* item = nullptr;
    HoldToRepeat hold;
};

} // namespace gallery
