/*
 * Covers the game with a dark, silent screen and replaces the hunt by arithmetic once its speed is
 * known. The routine `Sleep` drives it all: `FallAsleep` changes the game's settings, a first loop
 * measures real kills, and an endless second loop pays by the measured rate.
 * `isSimulatorBattleMode` tells the two phases apart: at first `counts` grows by `SleepCount`
 * messages, later by rolled incomes. `NotifyHUD` shows `counts` in both phases. Closing the popup
 * ends the routine, and a guard in it then calls `WakeUp`.
 */
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "engine/widget/slider.h"
#include "game/battle/battle_messages.h"
#include "game/battle/fight_controls.h"
#include "game/battle/stage_arena.h"
#include "game/battle/stage_rewards.h"
#include "game/chat/chat_panel.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/dates.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/rand_util.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/kill_record.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/hud_messages.h"
#include "game/hud/kill_records.h"
#include "game/hud/stage_name.h"
#include "game/hud/ui_control_manager.h"
#include "game/idle/idle_income.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// By the stored setting; any other value is the last.
constexpr std::array MeasuringSeconds{300, 600, 900};
constexpr float MostKillsPerMinute = 1100;
constexpr float MostKillsPerMinuteWithXLunge = 1400;

/// In the order of `IdleIncome::gear`.
constexpr std::array GearKindsDropped{GoodsType::Weapon, GoodsType::Hat, GoodsType::Armor};
/// These must be seen and answered also during sleep.
constexpr std::array PopupsOverSleep{UIType::PopupSystem, UIType::PopupTooltip, UIType::PopupOfflineReward};

int MeasuringTime()
{
    const size_t setting = PrefsUtil::Get(PrefsKey::OfflineKillTime);
    // The smaller value keeps the index inside the array: a setting of 7 reads index 2, which is
    // 900 seconds.
    return MeasuringSeconds[std::min(setting, MeasuringSeconds.size() - 1)];
}

// The ceiling for a measured rate. A skill that is missing or not owned leaves the lower one.
float MaxOneMinuteKillCount()
{
    const GameData::Skill* xlunge = DataManager::Instance()->GetCurrentSkill(SkillCode::XLunge);
    return xlunge && xlunge->own ? MostKillsPerMinuteWithXLunge : MostKillsPerMinute;
}

/// On a clock of twelve hours, with the word for the half of the day.
Text ClockText(DateTime time)
{
    // Less the start of its day, the time is a time of day. Five past midnight becomes 12:05:00 in
    // the morning, and 13:00 becomes 1:00:00 in the afternoon.
    const std::chrono::hh_mm_ss clock(time - std::chrono::floor<std::chrono::days>(time));
    const std::string digits = fmt::format("{}:{:02}:{:02}", std::chrono::make12(clock.hours()).count(),
                                           clock.minutes().count(), clock.seconds().count());
    return std::chrono::is_am(clock.hours()) ? Tr("오전 {0}", digits) : Tr("오후 {0}", digits);
}

/// The screen that saves power. Behind it the hero hunts unseen while his kills a minute are measured; from then on the
/// fight rests, and each second pays what that rate would have brought.
class UIPopup_SleepMode : public UIPop {
public:
    // The stage is required because `StageNo` and the income read `goingStageInfo` without a
    // check.
    bool MayOpen() override { return !IsActive() && StageArena::Current() && StageArena::Current()->goingStageInfo; }

    // Tied to the popup being active, so that closing it is enough to stop the pay and wake the
    // game.
    void Open() override { Start(Sleep(), Step::Frame, EndsOn::Deactivation); }

    VIEWS(timeText, sleepTimeText, goldText, magicStoneText, killText, gearText, stageTxt, stageTimeGauge,
          stageTimeGaugeTxt, oneMinuteKillCountTxt, lockOnSlider, slime, portals, info)

private:
    /// What has come since the screen was opened.
    struct Counts {
        int seconds = 0;
        int kills = 0;
        std::array<int, 3> gear{};
        // The purse at the start. The label shows the difference, so stones gained or spent by
        // other means show in it too.
        double magicStonesBefore = 0;
    };

    void OnCreated() override
    {
        Subscribe<SleepCount>(*this, SleepStatus::Index, [this](SleepCount what) { NotifySleepInfo(what); });
        Subscribe(*this, HudEvent::LeavingRun, [this] { ClosePopup(); });
        info->onClick.Listen(*this, ShowKillToolTip);
        lockOnSlider->onPress.Listen(*this, [this] { ShowTouch(true); });
        lockOnSlider->onRelease.Listen(*this, [this] { NormalState(); });
        // Pulling the slider to its end is how the player wakes the game. Released earlier, it
        // springs back through `NormalState`.
        lockOnSlider->onChanged.Listen(*this, [this](float value) {
            if (value >= 1)
                ClosePopup();
        });
    }

    void Tick() override
    {
        // The arena can go while the popup is open, and `StageNo` would then have nothing to read.
        if (arena.WasDestroyed() || !GameManager::Instance()->IsBattleScene())
            ClosePopup();
    }

    void LateTick() override
    {
        const auto isOpen = [](UIType popup) { return UIManager::Instance()->IsOpenUI(popup); };
        // The chat has toasts and a popup of its own.
        const bool showsPopups = std::ranges::any_of(PopupsOverSleep, isOpen) || Hud<ChatPanel>().IsShowChatPanel();
        // Set again each frame, as popups come and go. With the "sleep" layer alone, a popup that
        // needs an answer would stay unseen.
        if (Service<SleepState>().sleepMode && UIManager::Instance()->IsUICameraActive())
            Service<Screen>().layers =
                showsPopups ? std::vector<Layer>{"sleep", "UIPopup"} : std::vector<Layer>{"sleep"};
    }

    void ShowTouch(bool isTouched)
    {
        slime->Play(isTouched ? "move" : "idle");
        portals->Play(isTouched ? "move" : "idle");
    }

    void NormalState()
    {
        // Without `Notify::Nobody`, setting the value back would call the `onChanged` handler.
        lockOnSlider->SetValue(0, Notify::Nobody);
        ShowTouch(false);
    }

    int StageNo() const { return arena->goingStageInfo->stageNo; }

    /// However it ends, also with the scene, the game wakes up.
    Routine Sleep()
    {
        arena = StageArena::Current();
        FallAsleep();
        // The guard lives in the routine's own frame, so it also runs when the routine is
        // destroyed in the middle of a wait. That is the usual end, as the second loop has no
        // exit.
        const ScopeGuard wakeUp([this] { WakeUp(); });

        const int measuringTime = MeasuringTime();
        int measuredKills = 0;
        // `NotifyHUD` also counts the second, which makes it the step of this loop. Without that
        // call the measuring would not end.
        for (NotifyHUD(); counts.seconds < measuringTime; NotifyHUD()) {
            ShowProgress(measuringTime);
            measuredKills = counts.kills;
            co_await Seconds(1);
        }

        // 453 kills in 300 seconds are 90.6 a minute and round to 91, before the ceiling is
        // applied.
        const float rate = std::min(std::nearbyint(static_cast<float>(measuredKills) / (measuringTime / 60.0f)),
                                    MaxOneMinuteKillCount());
        KeepRecord(rate);
        // `FallAsleep` has cleared the tally, so these are hits of the measuring time. 600 of them
        // in 300 seconds round to 2 a second, a figure that then holds until waking.
        const auto hitsPerSecond = static_cast<int>(
            std::nearbyint(static_cast<float>(Service<StageTally>().attackCount) / (measuringTime + 1)));
        int killsDue = 0; // In sixtieths: what is left of a kill counts in the next second.
        while (true) {
            co_await Seconds(1);
            NotifyHUD();
            // True after the first pass, so the auto mode is switched off once. From here on
            // `NotifySleepInfo` ignores messages, or a kill from the resting fight would be
            // counted beside the rolled ones.
            if (!std::exchange(isSimulatorBattleMode, true))
                Hud<FightControls>().SetAutoMode(false);
            // At a rate of 91, the first second pays 1 kill and keeps 31. The next has 122, pays 2
            // and keeps 2. After a minute exactly 91 are paid.
            killsDue += static_cast<int>(rate);
            GetSimulatorBattleResult(killsDue / 60, hitsPerSecond);
            killsDue %= 60;
        }
    }

    // What is changed here has to be put back in `WakeUp`. The tally and the counts start from
    // zero, since both are shown as the gain of this sleep alone.
    void FallAsleep()
    {
        Service<SleepState>().sleepMode = true;
        Service<StageTally>() = {};
        counts = {.magicStonesBefore = static_cast<double>(DataManager::Instance()->goods.majang)};
        isSimulatorBattleMode = false;
        NormalState();

        AudioManager::Instance()->SetBGMVolume(0);
        AudioManager::Instance()->SetSfxVolume(0);
        GameManager::Instance()->SetGraphicType(GraphicType::Low);
        // With no layers the main camera draws nothing of the world. The old ones are kept for
        // `WakeUp`, and a missing camera is passed over.
        if ((camera = Camera::Main()))
            cameraLayers = std::exchange(camera->layers, std::vector<Layer>{});
        Hud<ChatPanel>().OnSleepMode(Owner().Get<Canvas>()->order);
        Publish(HudEvent::AutoBossOff);
        // The measurement needs a hero who fights without the player's hand.
        Hud<FightControls>().SetAutoMode(true);
    }

    /// The hero goes on hunting.
    void WakeUp()
    {
        // When the world itself goes, there is no game to wake, and the parts used below may be
        // gone already.
        if (World::Current().IsTearingDown())
            return;
        Service<SleepState>().sleepMode = false;
        RestartSleepCountdown();
        AudioManager::Instance()->SetMasterVolume();
        GameManager::Instance()->ApplyStoredGraphicType();
        Service<Screen>().layers.reset();
        Hud<ChatPanel>().OffSleepMode();
        // The camera may have been destroyed during sleep, so the reference is tested again.
        if (camera)
            camera->layers = cameraLayers;
        // Auto mode was switched off when the fight came to rest. If the player wakes the game
        // while it still measures, it is on already.
        if (isSimulatorBattleMode && arena && GameManager::Instance()->IsBattleScene())
            Hud<FightControls>().SetAutoMode(true);

        // What has dropped meanwhile may raise the stats.
        DataManager::Attr().Refresh();
        Publish(UI::TopGoodsRefresh);
        RedDotNotificationManager::Instance()->StartOfflineDisableAndRedDotCheck();
    }

    void NotifySleepInfo(SleepCount what)
    {
        // In the second phase `GetSimulatorBattleResult` does the counting.
        if (isSimulatorBattleMode)
            return;
        if (what == SleepCount::Kill)
            ++counts.kills;
        else
            ++counts.gear[static_cast<size_t>(what) - static_cast<size_t>(SleepCount::Weapon)];
    }

    void NotifyHUD()
    {
        const int seconds = ++counts.seconds;
        const auto pieces = [](auto count) { return Raw(GameUtil::GetCommaFormat(count)) + Tr("개"); };
        const double stones = static_cast<double>(DataManager::Instance()->goods.majang) - counts.magicStonesBefore;

        // A boss who was being fought when the hero fell asleep may open the next stage.
        stageTxt->SetText(Tr("{0} 스테이지", StageNo()));
        timeText->SetText(ClockText(GameUtil::LocalNow()));
        // 3725 seconds are shown as 1 hour, 2 minutes and 5 seconds.
        sleepTimeText->SetText(Tr("{0}시간 {1}분 {2}초", seconds / 3600, seconds / 60 % 60, seconds % 60));
        goldText->SetText(Raw(GameUtil::GetCommaFormat(Service<StageTally>().sleepGetGold) + "G"));
        magicStoneText->SetText(stones == 0 ? Raw("0") : pieces(stones));
        killText->SetText(Raw(GameUtil::GetCommaFormat(counts.kills)) + Tr(" 처치"));
        for (size_t kind = 0; kind < gearText.size(); ++kind)
            gearText[kind]->SetText(pieces(counts.gear[kind]));
    }

    void ShowProgress(int measuringTime)
    {
        const float record = KillRecordOf(*DataManager::Instance(), StageNo());
        oneMinuteKillCountTxt->SetText(record > 0 ? Tr("1분당 처치수:측정중(기존{0}마리)", record)
                                                  : Tr("1분당 처치수:측정중"));
        stageTimeGaugeTxt->SetText(Tr("{0}초/{1}초", counts.seconds, measuringTime));
        stageTimeGauge->SetValue(static_cast<float>(counts.seconds) / static_cast<float>(measuringTime));
    }

    /// A rate that beats the stage's record is the new one.
    void KeepRecord(float rate)
    {
        const DataManager& player = *DataManager::Instance();
        const std::string stage = std::to_string(StageNo());
        const DBData::ConfigData* record = player.configList.Find(KillRecordKey, stage);
        // Without a record any rate is saved, even 0. An equal rate is not saved again.
        if (!record || rate > record->value1) {
            InBackground(NetworkManager::API().SaveConfig(
                {.key = std::string(KillRecordKey), .type = stage, .condition1 = player.sTime, .value1 = rate}));
            Hud<StageName>().SetOfflineKillInfo(StageNo());
        }
        // Shows the stage's record, not the rate just measured. If the record is 95 and the rate
        // 91, the label keeps to the 95 while the sleep pays by 91.
        oneMinuteKillCountTxt->SetText(Tr("1분당 처치수:{0}마리", KillRecordOf(player, StageNo())));
        stageTimeGaugeTxt->SetText(Tr("측정완료"));
        stageTimeGauge->SetValue(1);
    }

    /// One second's worth. The scheduler saves it, as it does what a real fight brings.
    void GetSimulatorBattleResult(int kills, int hits)
    {
        DataManager& player = *DataManager::Instance();
        // Ahead of the return, because hits count also in a second that is too short for a whole
        // kill.
        player.passGoal.progress = SaturatingAdd(player.passGoal.progress, hits);
        if (kills < 1)
            return;

        const Tables& tables = *TableManager::Instance();
        const TableData::StageInfo& stage = *arena->goingStageInfo;
        // `counts.kills` goes in before it is raised below, so that the round of the monsters goes
        // on where the last second left it.
        const IdleHunt hunt{IdleHunt::Asleep, static_cast<double>(kills), GoldOfKill(stage, false), counts.kills};
        const IdleIncome income = RollIdleIncome(player, player.attr, tables, stage, hunt, RandUtil::Shared());
        ReceiveIdleIncome(player, tables, income);
        // The gold label reads this tally, so rolled gold joins what the measuring phase has put
        // there.
        Service<StageTally>().sleepGetGold += income.gold;
        counts.kills += kills;
        for (size_t kind = 0; kind < income.gear.size(); ++kind) {
            counts.gear[kind] += income.gear[kind].count;
            if (income.gear[kind].count > 0)
                player.SetDropGoodsType(GearKindsDropped[kind], true);
        }

        // No monster really fell, so the quests have to be told here. Weapons are reported apart,
        // and `front()` is theirs by the order of the gear.
        QuestManager::AddQuestProgressPoint(QuestType::QUEST_MON_KILL, kills);
        QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_MON_KILL, kills);
        QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::QUEST_MON_KILL, kills);
        if (const int weapons = income.gear.front().count; weapons > 0)
            QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::WEAPON_DROP, weapons);
    }

    View<Label> timeText;
    View<Label> sleepTimeText;
    View<Label> goldText;
    View<Label> magicStoneText;
    View<Label> killText;
    std::array<View<Label>, 3> gearText;
    View<Label> stageTxt;
    View<Gauge> stageTimeGauge;
    View<Label> stageTimeGaugeTxt;
    View<Label> oneMinuteKillCountTxt;
    View<Slider> lockOnSlider;
    View<Clips> slime;
    View<Clips> portals;
    View<Button> info;

    // Held over many frames without keeping the arena alive, hence the checks in `Tick` and
    // `WakeUp`.
    Ref<StageArena> arena;
    Ref<Camera> camera;
    LayerMask cameraLayers;
    Counts counts;
    // False while kills are measured, true once they are rolled.
    bool isSimulatorBattleMode = false;
};

} // namespace

COMPONENT(UIPopup_SleepMode);

} // namespace game
