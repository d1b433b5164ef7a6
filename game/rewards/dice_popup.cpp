/*
 * Shows the dice board and plays out each roll. A tap draws the pips and settles them through
 * RollDie, and only then does Play tumble the die and walk the token. The walk counts its own cell
 * from the one read before the roll, while the rolls left and the lap's reward come from the
 * stored board, which is already at the end of the move. Taps on the start and close buttons have
 * no effect until the walk is over.
 */
#include "engine/app/random.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/board_rules.h"
#include "game/server/day_rollover.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

using TableData::DiceEventInfo;

constexpr int Faces = 6;
constexpr double RollSeconds = 1.355;
constexpr int TumblesOfARoll = 11;
constexpr double TumbleSeconds = 0.09;
constexpr double StepSeconds = 0.5;
constexpr double PauseAfterStep = 0.5;
constexpr double RewardSeconds = 1;

void Show(RewardSlot& slot, const DiceEventInfo* row)
{
    // Without a row the slot gets an empty item, so it doesn't keep the prize it showed before.
    slot.Show(row ? GameUtil::RewardLine(row->goodsType, row->goodsCode, row->goodsCount) : GameData::GoodsItem{});
}

/// A roll is paid and saved when it is made; the die and the walk only show it, and hiding the popup ends them.
class UIPopup_DiceGame : public UIPop {
public:
    void Open() override
    {
        // A walk still running would go on moving the token after it has been put on its stored
        // cell.
        playing.Stop();
        for (int cell = 0; cell < DiceCells; ++cell)
            Show(*node[cell], DiceBoard::RewardOfCell(*TableManager::Instance(), cell));
        actor->MoveTo(PlaceOf(Board().cell));
        die.Owner().Get<Clips>()->Play("rest");
        rewardView.SetActive(false);
        ShowPlayCount();
    }

    VIEWS(node, actor, die, txtPlayCount, btnStart, rewardView, rewardItem, txtCompleteCount, close)

private:
    void OnCreated() override
    {
        btnStart->onClick.Listen(*this, [this] { OnClickPlayDice(); });
        close->onClick.Listen(*this, [this] {
            if (IsIdle())
                ClosePopup();
        });
        rewardView->onClick.Listen(*this, [this] { rewardView.SetActive(false); });
        Subscribe(*this, ResetDungeon::PlayCountRefresh, [this] { ShowPlayCount(); });
    }

    void OnActivated() override
    {
        UIPop::OnActivated();
        Start(FollowTheDay(), Step::RealTime, EndsOn::Deactivation);
    }

    static DiceBoard Board() { return DiceBoard::Of(*DataManager::Instance()); }
    Vec2 PlaceOf(int cell) const { return node[cell].Owner().Get<Rect>()->Placed().at; }
    void ShowFace(int pips) const { die->SetSprite({"AtlasDice", fmt::format("die{}", pips)}); }

    void ShowPlayCount()
    {
        const int left = Board().rollsLeft;
        txtPlayCount->SetText(
            Raw(fmt::format("{}/{}", left, TableManager::Instance()->commonData.GetDiceGameLimitCount())));
        btnStart->SetInteractable(left > 0);
    }

    /// Tells the player who has to wait for the die.
    bool IsIdle() const
    {
        // While the die tumbles the player is told to wait; during the walk that follows, a tap is
        // ignored without a word.
        if (isRolling)
            TellRefusal("주사위가 돌아가는 중입니다.");
        return !playing.IsRunning();
    }

    void OnClickPlayDice()
    {
        if (!IsIdle())
            return;
        // Read before Settle, because RollDie moves the stored cell and the walk has to start from
        // the old one.
        const int from = Board().cell;
        // The upper bound is left out of the range, so this gives 1 to 6.
        const int pips = EngineRandom().Range(1, Faces + 1);
        if (Settle([pips](PlayerData& player, const Tables& tables) { return RollDie(player, tables, pips); }))
            playing.Restart(Play(from, pips));
    }

    Routine Play(int cell, int pips)
    {
        co_await Roll(pips);
        // The roll was taken off when it was paid; the label and the button follow here, once the
        // die has landed.
        ShowPlayCount();

        const Tables& tables = *TableManager::Instance();
        // From cell 18 with 3 pips the token steps on 19, 0 and 1: the lap's reward shows at 0 and
        // the cell's at 1. When the last step ends on 0, both show, the cell's first.
        while (pips-- > 0) {
            cell = (cell + 1) % DiceCells;
            co_await StepTo(PlaceOf(cell));
            if (pips == 0)
                co_await ShowReward(DiceBoard::RewardOfCell(tables, cell), {});
            // The stored laps already include this one, and no other roll from this popup can
            // raise them while the walk runs.
            if (cell == 0)
                co_await ShowReward(Board().RewardOfLap(tables), Tr("{0}회 완주", Board().laps));
            co_await Seconds(PauseAfterStep);
        }
    }

    Task<> Roll(int pips)
    {
        isRolling = true;
        // The flag must also fall when the routine is stopped halfway, or IsIdle would keep
        // telling the player to wait.
        const ScopeGuard ended([this] { isRolling = false; });
        die.Owner().Get<Clips>()->Play("play");
        for (int left = TumblesOfARoll; left > 0; --left) {
            // The faces count down and wrap: a roll of 3 shows 3, 2, 1, 6, 5, 4, 3, 2, 1, 6, 5 and
            // then lands on 3. No face comes twice in a row, so each tumble is seen as a change.
            ShowFace((pips + left) % Faces + 1);
            PlaySound(Sfx::Click);
            co_await Seconds(TumbleSeconds);
        }
        ShowFace(pips);
        // Eleven tumbles take 0.99 seconds, which leaves 0.365 for the face that was rolled.
        co_await Seconds(RollSeconds - TumblesOfARoll * TumbleSeconds);
    }

    Task<> StepTo(Vec2 end)
    {
        actor.Owner().Get<Clips>()->Play("hop");
        // The start is captured once; taken anew in each frame, the share would apply to a
        // distance that keeps shrinking.
        co_await Animate(StepSeconds, Ease::Linear, [this, start = actor->Placed().at, end](float share) {
            actor->MoveTo(start + (end - start) * share);
        });
        PlaySound(Sfx::ItemEquip);
    }

    /// Until its time is over or the player taps it away.
    Task<> ShowReward(const DiceEventInfo* row, Text caption)
    {
        Show(*rewardItem, row);
        txtCompleteCount->SetText(caption);
        rewardView.SetActive(true);
        PlaySound(Sfx::Get);
        const double end = Time().Seconds() + RewardSeconds;
        // The tap handler only hides the view, and this wait notices it by the view's active flag.
        co_await Until([this, end] { return Time().Seconds() >= end || !rewardView.Owner().IsActiveSelf(); });
        rewardView.SetActive(false);
    }

    // The index of a slot is its cell, so their order is the path of the token.
    std::array<View<RewardSlot>, DiceCells> node;
    View<Rect> actor;
    View<Image> die;
    View<Label> txtPlayCount, txtCompleteCount;
    View<Button> btnStart, rewardView, close;
    View<RewardSlot> rewardItem;
    bool isRolling = false;
    RoutineGroup playing{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(UIPopup_DiceGame);

} // namespace game
