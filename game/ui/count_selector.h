#pragma once

#include "engine/scene/view.h"
#include "engine/widget/hold.h"
#include "game/game.h"

namespace game {

/// Chooses how many, from 0 to a most: `"use": "CountSelector"`. Minus and plus repeat while they are held; a layout
/// may hide "Min" and "Max".
class CountSelector : public Component {
public:
    /// Reports the count as any change does, so that one listener draws all that depends on it.
    void Reset(int count, int most);
    int Count() const { return count; }

    Event<int> onChanged;

    bool isUsable = true;     ///< Otherwise its buttons do nothing, in silence.
    bool wrapsAround = false; ///< Minus leads from 0 to the most.
    FIELDS(wrapsAround)
    VIEWS(min, minus, countTxt, plus, max)

private:
    void OnCreated() override;
    void Choose(int64_t wanted);
    void Set(int64_t wanted);

    View<Button> min;
    View<Button> minus;
    View<Label> countTxt;
    View<Button> plus;
    View<Button> max;
    HoldToRepeat hold;
    int count = 0;
    int most = 0;
};

} // namespace game
