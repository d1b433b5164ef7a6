/*
 * Decides what each pass reward is worth, whether it can be had, and marks it when it is claimed.
 * The differences between the passes lie in the `PassTracks` table, so the functions have no
 * branch for a single pass. `StateFor` is the base on which the other questions and `ClaimIfDue`
 * rest. A claim changes the player's marks at once and returns the goods, which the caller then
 * has to pay out.
 */
#include "game/rewards/pass_rules.h"

#include "game/data/pass_progress.h"
#include "game/data/tables/tables.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

using enum MenuLock;
using GameData::PassState;

// A pointer to the member lets the question and the claim go through the same flag.
bool PassState::* MarkOf(PassSide side)
{
    return side == PassSide::Free ? &PassState::isFreeReceive : &PassState::isPayReceive;
}

} // namespace

// The page uses the place in this array as the number of the tab. The day's entry leaves out
// `endLock` and `notBought`: it cannot end, and a video opens its paid side.
const std::array<PassTrack, 3> PassTracks = {{
    {.key = "day",
     .steps = &PlayerData::dayPassStates,
     .upload = Upload::DayPass,
     .changed = List::PassInDay,
     .redDot = RedDotKey::DayPass,
     .freeLock = PASS_FREE_TODAY,
     .paidLock = PASS_PAY_TODAY,
     .belowGoal = "타격횟수가 부족합니다.",
     .progressLine = "타격횟수 {0:n0}번 달성",
     .description = "일일패스는 매일 초기화됩니다.",
     .goalTitle = "타격횟수",
     .coverCaption = "광고보고 획득하기"},
    {.key = "season",
     .steps = &PlayerData::seasonPassStates,
     .upload = Upload::SeasonPass,
     .changed = List::PassInSeason,
     .redDot = RedDotKey::SeasonPass,
     .freeLock = PASS_FREE_STAGE,
     .paidLock = PASS_PAY_STAGE,
     .endLock = SEASON_PASS_LOCK,
     .ended = "시즌이 종료되었습니다",
     .belowGoal = "목표 스테이지 클리어 후 보상 획득이 가능합니다.",
     .notBought = "성장 패스권 구매 후 수령이 가능한 상품입니다.",
     .progressLine = "스테이지 {0:n0}층 도달",
     .description = "특정 스테이지 도달 시 마다 보상획득이 가능합니다.",
     .goalTitle = "도달스테이지",
     .coverCaption = "패스권 필요"},
    {.key = "event",
     .steps = &PlayerData::eventPassStates,
     .upload = Upload::EventPass,
     .changed = List::PassInEvent,
     .redDot = RedDotKey::EventPass,
     .freeLock = PASS_FREE_EVENT,
     .paidLock = PASS_PAY_EVENT,
     .endLock = EVENT_SEASON_PASS_LOCK,
     .ended = "이벤트가 종료되었습니다",
     .belowGoal = "만우절 박스가 부족합니다.",
     .notBought = "이벤트 패스권 구매 후 수령이 가능한 상품입니다.",
     .progressLine = "만우절 박스 {0:n0}개 획득",
     .description = "몬스터 처치시 만우절 박스를 획득할 수 있습니다\n(이 이벤트는 2023년4월13일까지 진행됩니다)",
     .goalTitle = "획득갯수",
     .coverCaption = "패스권 필요"},
}};

PassReward::State PassReward::StateFor(const PlayerData& player, const Tables& tables) const
{
    const PassState* step = (player.*track.steps).Find(index);
    // The mark comes first, so a claimed reward stays claimed whatever happens to the points or
    // the purchase.
    if (step && step->*MarkOf(side))
        return State::Claimed;
    if (side == PassSide::Paid && !PassProgress::Of(player, tables, track.key).isPaid)
        return State::Covered;
    // A step the player has no record of is not reached, and so ends up as `BelowGoal`.
    return IsReached(player, tables) ? State::Claimable : State::BelowGoal;
}

bool PassReward::IsReached(const PlayerData& player, const Tables& tables) const
{
    const PassState* step = (player.*track.steps).Find(index);
    return step && PassProgress::Of(player, tables, track.key).HasReached(*step);
}

bool PassReward::WaitsForVideo(const PlayerData& player, const Tables& tables) const
{
    // A reached, unclaimed paid reward of the day's pass gives true while the pass is not bought;
    // the same in the season's pass gives false, as its `notBought` has a text.
    return track.notBought.empty() && StateFor(player, tables) == State::Covered && IsReached(player, tables);
}

std::optional<GameData::GoodsItem> PassReward::Goods(const Tables& tables) const
{
    const TableData::PassInfo* row = tables.passInfoData.GetPassInfo(track.key, index);
    if (!row)
        return std::nullopt;
    return side == PassSide::Free ? GameUtil::RewardLine(row->freeGoodsType, row->freeGoodsCode, row->freeGoodsCount)
                                  : GameUtil::RewardLine(row->payGoodsType, row->payGoodsCode, row->payGoodsCount);
}

Claim PassReward::ClaimIfDue(PlayerData& player, const Tables& tables) const
{
    const State state = StateFor(player, tables);
    if (state == State::Covered && !track.notBought.empty())
        return Claim::Refused(track.notBought);
    // A covered reward that a video would open is also refused here, so callers ask
    // `WaitsForVideo` before. A claimed one passes on to `ClaimAsEarned`, which has the fitting
    // refusal.
    if (state == State::Covered || state == State::BelowGoal)
        return Claim::Refused(track.belowGoal);
    return ClaimAsEarned(player, tables);
}

Claim PassReward::ClaimAsEarned(PlayerData& player, const Tables& tables) const
{
    PassState* step = (player.*track.steps).Find(index);
    const std::optional<GameData::GoodsItem> goods = Goods(tables);
    // Checked before the mark is set, so that a reward without a table row is not used up for
    // nothing.
    if (!step || !goods)
        return Claim::Refused(NothingToClaim);
    // Reads and sets the mark in one step: the second claim of the same reward finds it set and is
    // refused.
    if (std::exchange(step->*MarkOf(side), true))
        return Claim::Refused(AlreadyClaimed);
    return {{*goods}, {{track.upload}}};
}

Claim ClaimWholePass(PlayerData& player, const Tables& tables, const PassTrack& track)
{
    // All the rewards lie in the same list of steps, so one upload covers them.
    Claim all{.marked = {{track.upload}}};
    for (const PassState& step : player.*track.steps) {
        for (const PassSide side : {PassSide::Free, PassSide::Paid}) {
            if (player.IsMenuLock(track.LockOf(side)))
                continue;
            // Refusals are passed over in silence. Rewards that wait for a video are among them,
            // so they stay unclaimed.
            const Claim one = PassReward{track, step.index, side}.ClaimIfDue(player, tables);
            all.goods.insert(all.goods.end(), one.goods.begin(), one.goods.end());
        }
    }
    return all;
}

} // namespace game
