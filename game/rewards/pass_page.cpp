/*
 * Shows the steps of three passes on tabs, with a free and a paid reward to each step, and pays
 * what the player presses. The pass on the open tab comes from `PassTracks`, and the rules of a
 * reward from `PassReward`, so the widgets here only ask and draw. A press on a cell climbs to the
 * page, which claims at once or first plays a video. What is paid is announced through the
 * `changed` of its track, and that brings the page to redraw. Progress made in the fight is polled
 * instead.
 */
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/account/analytics.h"
#include "game/account/rewarded_video.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/pass_progress.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/pass_rules.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/item_card.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using enum PassReward::State;

// Both the wait before the first look and the pause between later ones.
constexpr double LookAgainSeconds = 1;
// Videos watched for steps above this one are paid but not logged.
constexpr int LastReportedStep = 10;
// Only names the logged event: step 3 gives "tr_battlepass_ad_9000". The goals shown to the player
// come from `PassProgress`.
constexpr int ReportedPointsPerStep = 3000;

/// One reward of a row.
class PassCell : public Component {
public:
    void Show(const PassReward& shown)
    {
        const DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        // `PassReward` holds a reference and so cannot be assigned; a cell that is used again has
        // to build a new one in place.
        reward.emplace(shown);

        // A step without a table row becomes a blank item, whose empty name then leaves the label
        // empty instead of showing a bare count.
        const GameData::GoodsItem line = shown.Goods(tables).value_or(GameData::GoodsItem{});
        const Text name = GoodsName(line.type, line.code);
        goods->Show(line.type, line.code);
        rewardNameTxt->SetText(name.ToString().empty() ? Text() : Tr("{0} {1}개", name, line.count));

        const PassReward::State state = shown.StateFor(player, tables);
        soldOutView.SetActive(state == Claimed);
        // Asked apart from the state, because a covered reward may be reached or not. An unreached
        // one on the paid side shows both the lock and the cover caption, while a claimed one
        // shows neither.
        receiveLock.SetActive(state != Claimed && !shown.IsReached(player, tables));
        ready.SetActive(state == Claimable);
        payOutTxt.SetActive(state == Covered);
        payOutTxt->SetText(Tr(shown.track.coverCaption));
    }

    VIEWS(goods, rewardNameTxt, soldOutView, receiveLock, ready, payOutTxt)

private:
    void OnCreated() override;

    View<RewardSlot> goods;
    View<Label> rewardNameTxt, payOutTxt;
    View<> soldOutView, receiveLock, ready;
    std::optional<PassReward> reward;
};

/// A step of a pass, which is named "Step" and its number.
class PassItem : public Component {
public:
    void SetItemData(const PassTrack& track, const GameData::PassState& step)
    {
        Owner().name = fmt::format("Step{}", step.index);
        free->Show({track, step.index, PassSide::Free});
        paid->Show({track, step.index, PassSide::Paid});

        const PassProgress progress = PassProgress::Of(*DataManager::Instance(), *TableManager::Instance(), track.key);
        const int64_t goal = progress.GoalOf(step);
        // A step begins where the one before it ends. With 3000 points a step and a goal of 9000,
        // the gauge stays at 0 below 6000 points, and at 7500 it shows 7500 / 9000, about 0.83.
        // The floor of 1 keeps a goal of 0 from dividing by zero.
        const bool isBegun = progress.points >= goal - progress.pointsPerStep;
        gauge->SetValue(isBegun ? static_cast<double>(progress.points) / std::max<int64_t>(goal, 1) : 0);
        goalCountTitle->SetText(Tr(track.goalTitle));
        goalCountTxt->SetText(Tr("{0:n0}", goal));
    }

    VIEWS(free, paid, gauge, goalCountTitle, goalCountTxt)

private:
    View<PassCell> free, paid;
    View<Gauge> gauge;
    View<Label> goalCountTitle, goalCountTxt;
};

/// The side page with a tab for each pass.
class UIElement_Pass : public UIBase {
public:
    void Open() override
    {
        RewardedVideo::Instance()->InitAD();
        // One ended pass is enough to go back to the first tab, whichever was open. The day's pass
        // has no `endLock`, so that tab is sure to be admitted.
        if (std::ranges::any_of(PassTracks, HasEnded))
            tabs->Open(0);
        Refresh();
    }

    void Receive(PassReward reward)
    {
        if (GameUtil::IsMenuLock(reward.track.LockOf(reward.side), true))
            return;
        // Has to come before the claim: `ClaimIfDue` would refuse a reward that waits for a video,
        // and with the text for a goal not reached.
        if (reward.WaitsForVideo(*DataManager::Instance(), *TableManager::Instance()))
            next.Restart(WatchNext(reward));
        else if (Settle([&](PlayerData& player, const Tables& tables) { return reward.ClaimIfDue(player, tables); }))
            ShowPaid(reward.track);
    }

    VIEWS(tabs, goalInfoTxt, passDescTxt, list, allReceiveBtn)

private:
    void OnCreated() override
    {
        for (size_t tab = 0; tab < PassTracks.size(); ++tab) {
            const PassTrack& track = PassTracks[tab];
            // `usual` is copied now, as the row that the layout named. The track can be held by
            // reference, since `PassTracks` lives as long as the program.
            list[tab]->templateOf = [&track, usual = list[tab]->row](int place) {
                return RowOf(DataManager::Instance()->*track.steps, place, usual);
            };
            // Starts with no rows; `Refresh` sets the count. The steps may have become fewer by
            // the time a row is filled, hence the check of the index.
            list[tab]->Show<PassItem>(0, [&track](PassItem& row, int index) {
                if (const auto& steps = DataManager::Instance()->*track.steps; index < std::ssize(steps))
                    row.SetItemData(track, steps[index]);
            });
            // A hidden page or another tab can ignore the news, as opening and changing tabs both
            // refresh.
            Subscribe(*this, track.changed, [this, &track] {
                if (Owner().IsActive() && &track == &Chosen())
                    Refresh();
            });
        }
        // Must keep the order of `PassTracks`, because the number of a tab also picks its track
        // and its list.
        tabs->Order({"DayTab", "SeasonTab", "EventTab"});
        tabs->admits = [](int tab) {
            if (HasEnded(PassTracks[tab]))
                UIManager::Instance()->ShowToast(Tr(PassTracks[tab].ended));
            return !HasEnded(PassTracks[tab]);
        };
        tabs->onChanged.Listen(*this, [this](int) { Refresh(); });
        allReceiveBtn->onClick.Listen(*this, [this] { StartAllReceiveRewards(); });
        CallRepeatedly("follow the fight", LookAgainSeconds, LookAgainSeconds, [this] { FollowTheFight(); });
    }

    /// The first and the last step have a look of their own, wherever they stand.
    static std::string RowOf(const OwnedList<GameData::PassState>& steps, int place, const std::string& usual)
    {
        const int step = place < std::ssize(steps) ? steps[place].index : 0;
        if (step == 1)
            return LayoutOr("PassFirstItem", usual);
        // Counts on steps numbered from 1 without gaps: of 20 steps, the one with index 20 is the
        // last. A pass of a single step takes the first look.
        return step == std::ssize(steps) ? LayoutOr("PassLastItem", usual) : usual;
    }

    static bool HasEnded(const PassTrack& track)
    {
        return track.endLock && DataManager::Instance()->IsMenuLock(*track.endLock);
    }

    const PassTrack& Chosen() const { return PassTracks[tabs->Current()]; }

    /// Also while the page is hidden, as nothing else tells the red dots of hits and drops.
    void FollowTheFight()
    {
        // Until the player's data has arrived there is nothing to judge the dots by.
        if (!GameManager::Instance()->isInitUserData)
            return;
        for (const PassTrack& track : PassTracks)
            RedDotNotificationManager::Instance()->Refresh(track.redDot);
        if (Owner().IsActive())
            Refresh();
    }

    void Refresh() override
    {
        const DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        const PassTrack& track = Chosen();
        goalInfoTxt->SetText(Tr(track.progressLine, PassProgress::Of(player, tables, track.key).points));
        passDescTxt->SetText(Tr(track.description));

        const int steps = std::ssize(player.*track.steps);
        // The season's list is cut to a length from the table. The clamp holds it to the steps
        // that exist: 40 wanted of 30 gives 30 rows.
        const int listed = track.key == "season" ? tables.commonData.GetSeasonStageListPassUnlock() : steps;
        list[tabs->Current()]->SetCount(std::clamp(listed, 0, steps));

        const bool isAnyDue = RedDotNotificationManager::Instance()->Refresh(track.redDot);
        // With nothing due but a video on offer, the text still invites while the look stays grey,
        // and a press then answers with the cover caption.
        allReceiveBtn->SetText(isAnyDue || IsVideoOffered() ? Tr("모두 받기") : Tr("받을 보상 없음"));
        allReceiveBtn->SetLook(isAnyDue ? "primaryButton" : "greyButton");
    }

    // Can be true only for a track with an empty `notBought`, which is the day's.
    bool IsVideoOffered() const
    {
        const DataManager& player = *DataManager::Instance();
        return std::ranges::any_of(player.*Chosen().steps, [&](const GameData::PassState& step) {
            return PassReward{Chosen(), step.index, PassSide::Paid}.WaitsForVideo(player, *TableManager::Instance());
        });
    }

    void StartAllReceiveRewards()
    {
        // A second press is turned away, since a restart would drop the routine that still waits
        // for its save.
        if (receivingAll.IsRunning())
            return UIManager::Instance()->ShowToast(Tr("전체 수령중입니다."));
        receivingAll.Restart(GetPassAllRewardProc());
    }

    Routine GetPassAllRewardProc()
    {
        // This already marks the rewards as claimed, so whatever it returns has to be paid. If it
        // brings no goods, it has marked nothing, and leaving early loses nothing.
        const Claim all = ClaimWholePass(*DataManager::Instance(), *TableManager::Instance(), Chosen());
        if (all.goods.empty())
            co_return IsVideoOffered() ? TellRefusal(Chosen().coverCaption) : PlaySound(Sfx::Error);
        const Saving saving = *Pay(all);
        ShowPaid(Chosen());
        // Keeps `receivingAll` running until the save is over, though the player has seen the
        // result before.
        co_await saving;
    }

    static void ShowPaid(const PassTrack& track)
    {
        PlaySound(Sfx::Get);
        Publish(track.changed);
    }

    /// The video before may still have to pay, perhaps this very reward. Of all presses meanwhile the last one counts.
    Routine WatchNext(PassReward reward)
    {
        co_await watching.Finished();
        // Asked again after the wait, as the earlier video may have paid this reward or the state
        // may have changed.
        if (reward.WaitsForVideo(*DataManager::Instance(), *TableManager::Instance()))
            watching.Restart(WatchAndPay(reward));
    }

    /// It outlasts the hiding of the page, as what was watched is earned.
    static Routine WatchAndPay(PassReward reward)
    {
        if (!co_await RewardedVideo::Instance()->Watch())
            co_return;
        // The claim is made only now, after the video, and refuses a reward that was claimed in
        // the meantime.
        if (!Pay(reward.ClaimAsEarned(*DataManager::Instance(), *TableManager::Instance())))
            co_return;
        if (reward.index <= LastReportedStep)
            Analytics::Instance()->LogEventAF(fmt::format("tr_battlepass_ad_{}", reward.index * ReportedPointsPerStep));
        ShowPaid(reward.track);
    }

    View<GatedTabs> tabs;
    View<Label> goalInfoTxt, passDescTxt;
    // One list for each track, in the order of `PassTracks`.
    std::array<View<ListView>, 3> list;
    View<Button> allReceiveBtn;
    RoutineGroup receivingAll{this, Step::Frame, EndsOn::Deactivation};
    // Kept apart from `watching`, so that a new press replaces the waiting one without cutting off
    // the video that is running.
    RoutineGroup next{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup watching{this};
};

// Defined down here because it calls into `UIElement_Pass`, which must be complete. `Receive`
// takes a copy, so the row may show another step while a video plays.
void PassCell::OnCreated()
{
    Owner().GetOrAdd<Button>().OnBusyClick(*this, ButtonRestSeconds, [this] {
        if (reward)
            Owner().FindAbove<UIElement_Pass>()->Receive(*reward);
    });
}

} // namespace

COMPONENT(PassCell);
COMPONENT(PassItem);
COMPONENT(UIElement_Pass);

} // namespace game
