/*
 * Opening a capsule is split between a recipe row and the tab above it. The row takes the claim
 * guard, checks the lock and the price, opens the capsule and sends the change; it then hands the
 * reward to the tab, which plays the overlay. The reward is settled before the animation begins,
 * so cutting the animation short changes only what is seen.
 */
#include "engine/scene/template.h"
#include "engine/widget/clips.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/event_bus.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/crafting_rules.h"
#include "game/equipment/recipe_row.h"
#include "game/server/pending_saves.h"
#include "game/shop/shop_rules.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"

namespace game {
namespace {

constexpr double RattleSeconds = 0.7;

/// The capsules' tab of the workshop, with the overlay on which one opens.
class UICapsule : public Component {
public:
    void Open(const GameData::GoodsItem& reward)
    {
        prize->Show(reward);
        prizeName->SetText(GoodsName(reward.type, reward.code));
        opening.Restart(CoCapsuleOpen());
    }

    VIEWS(overlay, capsule, revealed, prize, prizeName, capsuleResultBtn)

private:
    void OnCreated() override
    {
        capsuleResultBtn->onClick.Listen(*this, [this] { HideOverlay(); });
    }

    // Leaving the tab ends an opening halfway, so the overlay is not still there on the next
    // visit.
    void OnDeactivated() override { HideOverlay(); }

    void HideOverlay()
    {
        // Stopped first, or the routine would go on after its wait and play the opening on a
        // hidden overlay.
        opening.Stop();
        overlay.SetActive(false);
    }

    Routine CoCapsuleOpen()
    {
        // It is still active from the previous opening and would give the new prize away during
        // the rattle.
        revealed.SetActive(false);
        overlay.SetActive(true);
        capsule->Play("rattle");
        co_await Seconds(RattleSeconds);
        capsule->Play("open");
        revealed.SetActive(true);
    }

    View<> overlay;
    View<Clips> capsule;
    View<> revealed;
    View<RewardSlot> prize;
    View<Label> prizeName;
    View<Button> capsuleResultBtn;
    RoutineGroup opening{this};
};

class CapsuleItem : public RecipeRow {
    Routine Crafting(TableData::ManufactureInfo pressed) override
    {
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard || GameUtil::IsMenuLock(MenuLock::LOCK_CAPSULE, true))
            co_return;
        DataManager& player = *DataManager::Instance();
        // A price that is not valid becomes the same empty result as a capsule that does not open,
        // so both end in Refuse.
        const auto opened = IsPriceValid(player, pressed)
                                ? OpenCapsule(player, *TableManager::Instance(), pressed, RandUtil::Shared())
                                : std::nullopt;
        if (!opened)
            co_return Refuse(pressed);

        Change change = Change::Of(opened->receipt);
        change.log = fmt::format("Capsule : Code : {}", opened->rateIndex);
        // The save is awaited only at the end, so the overlay need not wait for it. The guard
        // lives in this routine and is therefore held until the save is through.
        const Saving saving = PendingSaves::Instance()->Send(change);

        Owner().FindAbove<UICapsule>()->Open(opened->reward);
        PlaySound(Sfx::Open);
        RedDotNotificationManager::Instance()->Refresh(opened->receipt);
        Publish(List::Crafting);
        co_await saving;
    }
};

} // namespace

COMPONENT(UICapsule);
COMPONENT(CapsuleItem);

} // namespace game
