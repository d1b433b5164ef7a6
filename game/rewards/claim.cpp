/*
 * Turns a rule's claim into granted goods, a save and a message to the player. Settle takes the
 * guard, runs the rule and hands its claim to Pay, which sends the receipt and the rule's marks as
 * one change. Two routines outlive the call: one holds the guard while the save is under way, the
 * other waits for the save and then congratulates.
 */
#include "game/rewards/claim.h"

#include "game/core/claim_guard.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double MostGuardSeconds = 1;

// The guard is passed by value so that the routine owns a copy; it is held for as long as the
// routine runs, after Settle has returned.
Routine Guard([[maybe_unused]] ClaimGuard guard, Saving saving)
{
    const double end = Time().RealSeconds() + MostGuardSeconds;
    co_await Until([saving, end] { return saving.IsGiven() || Time().RealSeconds() >= end; });
}

Routine Congratulate(Saving saving, Text congratulation)
{
    // A save that doesn't succeed brings no toast.
    if (co_await saving)
        UIManager::Instance()->ShowToast(congratulation);
}

} // namespace

std::optional<Saving> Pay(const Claim& claim)
{
    if (!claim.refusal.empty()) {
        TellRefusal(claim.refusal);
        return std::nullopt;
    }

    const GoodsReceipt receipt =
        GameUtil::ReceiveGoodsItems(*DataManager::Instance(), *TableManager::Instance(), claim.goods);
    Change change = Change::Of(receipt);
    change.Merge(claim.marked);
    const Saving saving = PendingSaves::Instance()->Send(change);
    RedDotNotificationManager::Instance()->Refresh(receipt);
    return saving;
}

bool Settle(const std::function<Claim(PlayerData&, const Tables&)>& rule, std::string_view congratulation)
{
    const ClaimGuard guard = ClaimGuard::Take();
    // Without the guard the rule isn't even run, so its records stay unmarked.
    const std::optional<Saving> saving =
        guard ? Pay(rule(*DataManager::Instance(), *TableManager::Instance())) : std::nullopt;
    if (!saving)
        return false;

    PendingSaves::Instance()->Start(Guard(guard, *saving), Step::RealTime);
    if (!congratulation.empty())
        PendingSaves::Instance()->Start(Congratulate(*saving, Tr(congratulation)));
    return true;
}

} // namespace game
