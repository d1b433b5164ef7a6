#pragma once

#include "engine/scene/view.h"
#include "engine/widget/hold.h"
#include "game/data/attempt.h"
#include "game/data/wire/menu.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_base.h"

// What the screens of this folder share.

namespace game {

/// The right half of a `valueRow`.
struct ValueRow {
    void Show(Text text) const { value->SetText(std::move(text)); }

    View<Label> value;
    VIEWS(value)
};

/// A button that shows its price, and buys again and again while it is held. It has a layout of its name.
class PriceButton : public Component {
public:
    /// `buy` makes one purchase, or gives its refusal. That, or the server's lock, is told and ends the hold.
    void OnHold(HoldClock clock, MenuLock lock, std::function<Attempt<>()> buy);
    /// No more purchases until the next press.
    void Block() { hold.Block(); }

    /// It is grey, and still answers, unless the price can be paid.
    void Show(Text price, bool canPay);
    /// With the picture of a currency, by its code in rewards.
    void Show(std::string_view currency, Text price, bool canPay);

    /// A press that bought something has ended.
    Event<> onBought;

    std::string look = "primaryButton";
    FIELDS(look)
    VIEWS(cost)

private:
    View<Label> cost;
    HoldToRepeat hold;
};

/// Follows every purchase, so that no dot points to what is now too dear.
void RefreshOpeningDots();

} // namespace game
