#include "game/dungeons/dungeon_popups.h"

#include "engine/widget/clips.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/sleep_state.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/flow/load_manager.h"
#include "game/flow/mode_spec.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/hud_messages.h"
#include "game/hud/scene_moves.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/day_rollover.h"
#include "game/skills/skill_slots.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

constexpr double SweepButtonPause = 1.5;

/// It outlasts a run, so the popup that greets a player who comes back also closes to the hub.
struct WayIn {
    bool contentMainPopup = false;
};

} // namespace

void ShowDungeon(SceneType scene, bool isFromHub)
{
    if (const DungeonSpec& spec = DungeonOf(scene); spec.Admit()) {
        Service<WayIn>().contentMainPopup = isFromHub;
        ShowPopup(spec.entry);
    }
}

EntryPopup* OpenEntry(SceneType scene)
{
    ShowDungeon(scene, false);
    const UIType entry = DungeonOf(scene).entry;
    return UIManager::Instance()->IsOpenUI(entry) ? UIManager::Instance()->FindComponent<EntryPopup>(entry) : nullptr;
}

void EnterDungeon(SceneType scene)
{
    if (EntryPopup* entry = OpenEntry(scene))
        entry->Enter();
}

void EntryPopup::OnCreated()
{
    enterBtn->onClick.Listen(*this, [this] { Enter(); });
    sweepBtn->OnBusyClick(*this, [this] { return PressSweep(); });
    close->onClick.Listen(*this, [this] { ClosePopup(); });
    SubscribeWhileShown(*this, ResetDungeon::PlayCountRefresh, [this] { Refresh(); });
}

void EntryPopup::OnActivated()
{
    UIPop::OnActivated();
    ++Service<SleepState>().contentPopups;
    Start(FollowTheDay(), Step::RealTime, EndsOn::Deactivation);
}

void EntryPopup::OnDeactivated()
{
    UIPop::OnDeactivated();
    --Service<SleepState>().contentPopups;
}

void EntryPopup::Close()
{
    if (Service<WayIn>().contentMainPopup && !isEntering)
        ShowContent();
}

void EntryPopup::SetEnterable(bool isEnterable)
{
    enterBtn->SetInteractable(isEnterable);
    enterBtn->SetText(isEnterable ? Tr("입장하기") : Tr("입장불가"));
}

void EntryPopup::Enter()
{
    if (!isEntering && !isSweeping && MayEnter())
        Start(MoveIn());
}

Routine EntryPopup::MoveIn()
{
    isEntering = true;
    const ScopeGuard over([this] { isEntering = false; });
    Publish(HudEvent::AutoBossOff);
    OnEntering();
    Hud<SkillSlots>().NotifySkillToggleChange(scene);
    if (ModeOf(scene).loadingDisplay == LoadingDisplay::ShownByEntrance)
        LoadManager::Instance()->ShowSimpleLoadingPanel();
    if (Spec().entryPause > 0)
        co_await Seconds(Spec().entryPause);

    AudioManager::Instance()->PlayDontDestroySceneMove(Sfx::Portal);
    const GameManager& state = *GameManager::Instance();
    if (!state.IsTownScene() && !state.IsBattleScene())
        co_return;
    Publish(state.IsTownScene() ? HudEvent::LeavingRoom : HudEvent::LeavingRun);
    SceneMoveManager::Instance()->Move(scene);
}

Routine EntryPopup::PressSweep()
{
    co_await GetSweep();
    co_await Seconds(SweepButtonPause);
}

Task<bool> EntryPopup::SweepNow(int times)
{
    if (isEntering || isSweeping || !MaySweep(times))
        co_return false;
    isSweeping = true;
    const ScopeGuard over([this] { isSweeping = false; });
    if (!co_await Sweep(times))
        co_return false;
    PlaySound(Sfx::Get);
    Refresh();
    co_return true;
}

void ResultPopup::OnCreated()
{
    exitBtn->onClick.Listen(*this, [this] { Complete(); });
    retryBtn->OnBusyClick(*this, [this] { return PressRetry(1); });
    sweepTenBtn->OnBusyClick(*this, [this] { return PressRetry(manySweeps); });
    SubscribeWhileShown(*this, ResetDungeon::PlayCountRefresh, [this] { NotifyPlayerCountView(); });
}

void ResultPopup::OnActivated()
{
    UIPop::OnActivated();
    Start(FollowTheDay(), Step::RealTime, EndsOn::Deactivation);
}

bool ResultPopup::IsSweep()
{
    return !GameManager::Instance()->IsDungeonPlay();
}

void ResultPopup::Complete()
{
    if (IsSweep())
        return ClosePopup();
    PlaySound(Sfx::Click);
    GoPrevMoveScene(true);
}

Routine ResultPopup::PressRetry(int times)
{
    if (!IsSweep()) {
        if (MayRetry())
            co_await Retry();
    } else if (auto* entry = UIManager::Instance()->FindComponent<EntryPopup>(Spec().entry)) {
        if (!co_await entry->SweepNow(times))
            co_return;
        // It springs up again, or a second result would look like the first.
        Owner().Get<Clips>()->Play("in");
        co_await Seconds(sweepPause);
    }
}

Routine ResultPopup::Retry()
{
    AudioManager::Instance()->PlayDontDestroySceneMove(Sfx::Portal);
    ClosePopup();
    if (DungeonArena* arena = DungeonArena::Current())
        arena->Retry();
    co_return;
}

} // namespace game
