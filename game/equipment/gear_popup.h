#pragma once

#include "engine/widget/button.h"
#include "game/core/event_bus.h"
#include "game/data/gear_kinds.h"
#include "game/ui/count_selector.h"
#include "game/ui/item_card.h"
#include "game/ui/ui_base.h"

namespace game {

enum class UIType;

/// How the screens know one kind of gear.
struct GearScreens {
    Upload upload;
    List list;
    UIType popup; ///< Its class is a `GearPopup`.
    std::string_view costumeType;
    std::string_view redDot; ///< Orora have none.

    /// By the code of a weapon, armor, hat or orora, or by its `GearKind::mark`.
    static const GearScreens& Of(std::string_view code);
};

/// What the detail popups of all gear share: the head that describes the item, wearing it, and keeping up with its
/// list. Their layouts start from `GearPopup`, and add tabs and panels to its `Workbench`.
class GearPopup : public UIPop {
public:
    /// Takes the very record of the player's list.
    virtual void SetData(std::shared_ptr<GameData::Gear> record);
    void Close() override;

    VIEWS(nameTxt, gradeTxt, card, heldTxt, ownOptionTxt, useOptionTxt, equipBtn, closeBtn)

protected:
    /// Whether the counts that the player has chosen stay. They do when the item changes behind the player's back.
    enum class Choices { Keep, Reset };

    void OnCreated() override;
    /// Fills the head, but for the two effects; an override adds the rest.
    virtual void Show(Choices choices);
    /// The item has just been put on or taken off: the figures have to hear of it, and the server.
    virtual void OnWearToggled() = 0;

    /// Tells the player, if the item can't be dismantled.
    bool IsTooPrecious() const;
    /// Makes the card jump and sparkle.
    void Cheer();
    const GearScreens& Kind() const { return GearScreens::Of(gear->code); }

    std::shared_ptr<GameData::Gear> gear;
    View<Label> nameTxt;
    View<Label> ownOptionTxt; ///< What counts while it is worn.
    View<Label> useOptionTxt; ///< What counts once it has been obtained.

private:
    void ToggleWear();
    void KeepUp();

    View<Label> gradeTxt;
    View<ItemCard> card;
    View<Label> heldTxt;
    View<Button> equipBtn;
    View<Button> closeBtn;
};

/// Tells the player of each press that has raised the item in a detail popup, when it ends.
void TellEnhancements(HoldToRepeat& hold, Component& popup);

/// The views of a `GearExchange`: a panel in which so many copies become something else.
struct GearExchange {
    /// Also lights the arrow and the button if anything is consumed.
    void ShowAmounts(int64_t consumed, int64_t obtained) const;

    View<ItemCard> from;
    View<> arrow;
    View<> lit; ///< The arrow's bright picture.
    View<Label> amountTxt;
    View<Label> obtainedTxt;
    View<CountSelector> selector;
    View<Button> act;
    View<Button> batch;
    VIEWS(from, arrow, lit, amountTxt, obtainedTxt, selector, act, batch)
};

} // namespace game
