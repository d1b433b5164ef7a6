#include "game/raid/raid_battle_manager.h"

#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/battle/battle_messages.h"
#include "game/core/scene_type.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/event_boss_count.h"
#include "game/hud/hud_messages.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_absences.h"
#include "game/raid/raid_result.h"
#include "game/raid/raid_rules.h"
#include "game/raid/raid_standings.h"
#include "game/raid/waiting_room.h"
#include "game/rooms/room_visit.h"
#include "game/skills/skill_slots.h"
#include "game/ui/loading.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using Raid = OnlineRaidBattleManager;

constexpr int CountdownSeconds = 3;
constexpr double ZeroShownSeconds = 1;
constexpr double PanelBeforeMoveSeconds = 1;
constexpr double SettleSeconds = 2;

/// Once the waves have begun, the raid's clock ends every wait. Until then this does, should a member never answer.
constexpr double MostSecondsToBegin = 90;
constexpr std::string_view GiveUp = "give up waiting";

/// From a player's return until he knows what has happened to his connection meanwhile.
constexpr double SecondsUntilNews = 0.5;

struct CurrentRaid {
    Ref<OnlineRaidBattleManager> manager;
};

/// Also those who have only just joined, and have no avatar yet.
bool IsEveryoneSetUp()
{
    return std::ranges::all_of(RoomClient::Main().Members(), [](const RoomMember& member) {
        const NetworkPlayer* avatar = NetworkPlayer::OfActor(member.actorNumber);
        return avatar && avatar->IsInitSetting();
    });
}

void HoldOwnAvatar(bool isHeld)
{
    if (NetworkPlayer* own = NetworkPlayer::Own())
        own->isRealignTime = isHeld;
}

} // namespace

COMPONENT(OnlineRaidBattleManager);

const Raid::Call<int> Raid::gameStateCall{"RPC_SetGameState", To::AllBuffered, From::Controller, &Raid::OnGameState};
const Raid::Call<float> Raid::gameWaitCountCall{"RPC_GameWaitCount", To::All, From::Controller, &Raid::OnGameWaitCount};
const Raid::Call<> Raid::startTimerCall{"RPC_StartOnlineRaidTimer", To::All, From::Controller,
                                        &Raid::StartOnlineRaidTimer};
const Raid::Call<bool, float> Raid::endCall{"RPC_EndOnlineRaid", To::All, From::Controller, &Raid::OnEndOnlineRaid};

OnlineRaidBattleManager* OnlineRaidBattleManager::Instance()
{
    return Service<CurrentRaid>().manager.Get();
}

void OnlineRaidBattleManager::OnActivated()
{
    if (!InitWaveInfo())
        return MultiManager::Instance()->LeaveForStage("방이 존재하지 않습니다.");
    Service<CurrentRaid>().manager = this;
    Subscribe(*this, HudEvent::LeavingRoom, [this] {
        isEndOnlineRaid = true;
        map = nullptr;
        Halt();
    });
}

void OnlineRaidBattleManager::OnDeactivated()
{
    if (!waves.empty() && IsUnderWay())
        Halt();
}

/// The others play on meanwhile, and all clocks have to end together. Whoever has lost the room by now hears of that
/// first, or his clock would bring him a result.
void OnlineRaidBattleManager::OnPaused(bool isPaused)
{
    if (isPaused)
        pausedAt = Time().real;
    else if (isTimerStarted)
        CallLater("pass the missed time", SecondsUntilNews, [this, missed = ToSeconds(Time().real - pausedAt)] {
            if (!isEndOnlineRaid)
                Hud<BossBar>().PassAdventTime(missed);
        });
}

void OnlineRaidBattleManager::SetGameState(MultiGameState state)
{
    if (Enter(state) && IsMaster())
        gameStateCall.Send(*this, static_cast<int>(state));
}

void OnlineRaidBattleManager::OnGameState(int state)
{
    Enter(static_cast<MultiGameState>(state));
}

/// An honest master moves on only when every member is ready for it. So each state is entered only by a member who is:
/// an echo changes nothing, and no master can skip a part of the raid.
bool OnlineRaidBattleManager::Enter(MultiGameState state)
{
    using enum MultiGameState;
    if (waves.empty() || isEndOnlineRaid)
        return false;

    if (state == GameWait && multiGameState == PlayerWaitJoin) {
        multiGameState = state;
        CallLater(std::string(GiveUp), MostSecondsToBegin,
                  [] { MultiManager::Instance()->LeaveForStage(LostRaidText); });
        gameWait.Restart(GameWaitRoutine());
    } else if (state == GameStart && multiGameState == GameWait && hasLoaded) {
        multiGameState = state;
        CancelCalls(GiveUp);
        // Every member starts its own clock, as the master may be gone before its message has gone out.
        StartOnlineRaidTimer();
        if (IsMaster())
            startTimerCall.Send(*this);
        StartRound(1);
    } else if (state == GameFinish && multiGameState == GameStart && HasClearedAllWaves()) {
        EndOnlineRaid(true, Hud<BossBar>().CurrentAdventTimer());
    } else {
        return false;
    }
    return true;
}

Routine OnlineRaidBattleManager::GameWaitRoutine()
{
    using enum OnlineRaidPlayerState;

    LockOnlineRaidTownPanel();
    co_await CountDown();
    co_await Until(IsEveryoneSetUp);
    Hud<EventBossCount>().HideEventBossCount();
    UIManager::Instance()->ShowingLoadingPanel(true, true);
    co_await Seconds(PanelBeforeMoveSeconds);

    HoldOwnAvatar(true);
    Hud<SkillSlots>().NotifySkillToggleChange(SceneType::OnlineRaidScene);
    SceneMoveManager::Instance()->Move(SceneType::OnlineRaidScene);
    co_await Until([this] { return map.Get() != nullptr; });
    ShowMapOf(waves.front());
    for (NetworkPlayer* avatar : NetworkPlayer::All())
        avatar->CancelContinueBuffSkill();
    co_await EveryoneAt(SceneChangeFinish);

    co_await LineUp(1, PlayerSpawnFinish);
    HoldOwnAvatar(false);
    co_await Seconds(SettleSeconds);

    TellLoadingPanel(UI::UpdateLoadingBarClose);
    Service<RoomVisit>().raidRoomEnter = false;
    startNickNameList = NickNameList(RaidShares());
    hasLoaded = true;
    co_await EveryoneAt(LoadingClear);
    SetGameState(MultiGameState::GameStart);
}

Task<> OnlineRaidBattleManager::CountDown()
{
    Hud<EventBossCount>().Show(CountdownSeconds, false);
    for (int shown = CountdownSeconds; shown > 0;) {
        co_await NextFrame();
        gameWaitTimer += Time().Delta();
        if (const int count = static_cast<int>(CountdownSeconds - gameWaitTimer + 1); count < shown) {
            shown = count;
            Hud<EventBossCount>().Show(count, false);
            if (IsMaster())
                gameWaitCountCall.Send(*this, gameWaitTimer);
        }
    }
    co_await Seconds(ZeroShownSeconds);
}

void OnlineRaidBattleManager::OnGameWaitCount(float timer)
{
    gameWaitTimer = std::clamp<float>(timer, 0, CountdownSeconds);
}

void OnlineRaidBattleManager::StartOnlineRaidTimer()
{
    if (multiGameState != MultiGameState::GameStart || std::exchange(isTimerStarted, true))
        return;
    Hud<BossBar>().StartAdventTimer({multiRaidInfo.raidPlaytime}, *this, [this] { EndOnlineRaid(false, 0); });
    // Whoever was away hears of the start only now.
    Hud<BossBar>().PassAdventTime(ToSeconds(Time().real - RoomClient::Main().EventTime()));
}

/// The master's message goes first, so that the others end with its values, and before they see its monsters die.
void OnlineRaidBattleManager::EndOnlineRaid(bool isWin, float finishTime)
{
    if (IsMaster())
        endCall.Send(*this, isWin, finishTime);
    OnEndOnlineRaid(isWin, finishTime);
}

void OnlineRaidBattleManager::OnEndOnlineRaid(bool isWin, float finishTime)
{
    const RoomClient& client = RoomClient::Main();
    const RoomInfo* room = client.CurrentRoom();
    if (round == 0 || !room || (isWin && !HasClearedAllWaves()) || std::exchange(isEndOnlineRaid, true))
        return;
    if (isWin)
        multiGameState = MultiGameState::GameFinish;

    GameData::MultiRaidClearInfo result{.id = room->name,
                                        .mode = room->properties.Text("Mode"),
                                        .level = Level(),
                                        .clearTime = ClearTime(multiRaidInfo.raidPlaytime, finishTime),
                                        .waveClearCount = std::min(isWin ? round : round - 1, MostWavesRewarded),
                                        .startNickNameList = startNickNameList};
    EnterStandings(result, RaidShares(), client.LocalActorNumber());

    Halt();
    Publish(BattleStateType::Stop);
    RaidAbsences::Instance()->ClosePausePanelAllPlayer();
    ShowOnlineRaidClear(result);
}

void OnlineRaidBattleManager::Halt()
{
    gameWait.Stop();
    waveRoutine.Stop();
    CancelCalls(GiveUp);
    if (isTimerStarted)
        Hud<BossBar>().StopBossAdventTimer();
    Hud<EventBossCount>().HideEventBossCount();
}

} // namespace game
