/*
 * Shows the icon of one currency and how much of it the player holds. The icon is loaded once at
 * the start, the amount is compared in each frame and the text is rewritten only when it changed.
 */
#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/amount_text.h"
#include "game/data/data_manager.h"
#include "game/ui/goods_icons.h"

namespace game {
namespace {

/// A `goodsPill` that watches one currency of the purse.
class HeldAmount : public Component {
public:
    std::string currency; ///< Its code in rewards.
    FIELDS(currency)
    VIEWS(icon, value)

private:
    void OnStarted() override { LoadGoodsImg(*icon, currency); }

    void LateTick() override
    {
        const Currency* watched = Currency::Rewarded(currency);
        // A code that no currency has shows 0.
        const double held = watched ? watched->Held(DataManager::Instance()->goods) : 0;
        // `shown` starts empty, which differs from 0 too, so the first frame writes the text even
        // for an empty purse.
        if (std::exchange(shown, held) != held)
            value->SetText(Raw(GameUtil::GetCommaFormat(held)));
    }

    View<Image> icon;
    View<Label> value;
    std::optional<double> shown;
};

} // namespace

COMPONENT(HeldAmount);

} // namespace game
