#pragma once

#include "engine/widget/label.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/server/change.h"

// What the screens share of the three dungeons that take a key.

namespace game {

struct GoodsReceipt;

/// Its layout starts from "KeyEntry".
class KeyEntryPopup : public EntryPopup {
public:
    VIEWS(BaseViews<EntryPopup>(this), finalOnView, finalOffView, finalCountTxt, finalRewardTxt)

protected:
    bool MayEnter() override { return Spec().IsUnlocked() && HasKeys() && IsOutsideDungeons(); }
    /// The two lines, if the record has a best run. Without one nothing can be swept.
    void ShowBestRun(const DBData::Dungeon& record, Text count, Text reward);

private:
    View<> finalOnView;
    View<> finalOffView;
    View<Label> finalCountTxt;
    View<Label> finalRewardTxt;
};

/// Its layout starts from "KeyResult".
class KeyResultPopup : public ResultPopup {
public:
    VIEWS(BaseViews<ResultPopup>(this), title)

protected:
    /// Title and retry button, as they are for a sweep or for a played run.
    void Announce();
    bool MayRetry() override { return Spec().IsUnlocked() && HasKeys(); }
    /// How long the run took; a sweep takes no time.
    static Text PlayTimeText(double seconds);

    View<Label> title;
};

/// All that follows a payment: the daily quest's point for the two defenses, the red dots and the save.
void SaveKeyPayment(DungeonType type, const GoodsReceipt& receipt);

} // namespace game
