#include "game/town/town_battle_manager.h"

#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/event_boss_count.h"
#include "game/hud/ui_control_manager.h"
#include "game/rooms/room_client.h"
#include "game/town/town_boss_monster.h"
#include "game/ui/screen_helpers.h"

namespace game {
namespace {

using enum MultiGameState;

constexpr float GameWaitTime = 3;
constexpr float FinishWaitTime = 300;
/// From the boss's removal to the rest.
constexpr double FinishDelay = 1;
constexpr double RequestSeconds = 1;

/// None for a number that is no state of this event.
std::optional<MultiGameState> StateOf(int number)
{
    for (const MultiGameState state : {None, GameWait, GameStart, GameFinish})
        if (static_cast<int>(state) == number)
            return state;
    return {};
}

bool IsOwnEcho()
{
    return RoomCallBase::Sender() == RoomClient::Main().LocalActorNumber();
}

} // namespace

COMPONENT(TownBattleManager);

const RoomCall<TownBattleManager, int> TownBattleManager::summonCall{"RPC_BossSummon", To::All, From::Anyone,
                                                                     &TownBattleManager::RPC_BossSummon};
const RoomCall<TownBattleManager, int> TownBattleManager::stateCall{"RPC_SetGameState", To::All, From::Controller,
                                                                    &TownBattleManager::RPC_SetGameState};
const RoomCall<TownBattleManager, float> TownBattleManager::countCall{"RPC_GameWaitCount", To::All, From::Controller,
                                                                      &TownBattleManager::RPC_GameWaitCount};
const RoomCall<TownBattleManager, int> TownBattleManager::requestCall{
    "RPC_InitBattleInfoRequest", To::Owner, From::Anyone, &TownBattleManager::RPC_InitBattleInfoRequest};
const RoomCall<TownBattleManager, int, int, float, float> TownBattleManager::infoCall{
    "RPC_InitBattleInfo", To::Member, From::Anyone, &TownBattleManager::RPC_InitBattleInfo};

TownBattleManager* TownBattleManager::Instance()
{
    TownBattleManager* event = Service<Ref<TownBattleManager>>().Get();
    return event && event->IsActive() ? event : nullptr;
}

void TownBattleManager::OnActivated()
{
    if (!Instance())
        Service<Ref<TownBattleManager>>() = *this;

    RoomClient& client = RoomClient::Main();
    client.onMasterClientSwitched.Listen(*this, [this](const RoomMember&) {
        answered.clear();
        if (IsMine())
            InitAsMaster();
    });
    client.onPlayerLeftRoom.Listen(*this, [this](const RoomMember& member) { answered.erase(member.actorNumber); });
    // From everybody, as the master may know of fewer hits: he may have come while all others were away.
    client.onPlayerEnteredRoom.Listen(*this, [this](const RoomMember& member) {
        if (gameState != None)
            InitBattleInfo(member.actorNumber, MaxScore() - HitsLeft());
    });
}

void TownBattleManager::OnStarted()
{
    Start(RequestInitBattleInfo(), Step::Frame, EndsOn::Deactivation);
}

void TownBattleManager::OnDeactivated()
{
    if (gameState == GameWait)
        Hud<EventBossCount>().HideEventBossCount();
}

bool TownBattleManager::IsMine() const
{
    return Owner().Get<RoomView>()->IsMine();
}

TownBossMonster* TownBattleManager::Boss() const
{
    return bossMonster && bossMonster->IsActive() ? bossMonster.Get() : nullptr;
}

/// Whoever looks away at the end of the countdown comes back to the boss and the hits on it before his own count is
/// over. All see it come between the same two hits, so he needs to tell nobody.
void TownBattleManager::AddBoss(TownBossMonster& boss)
{
    bossMonster = boss;
    if (gameState == GameWait)
        ApplyGameState(GameStart);
}

bool TownBattleManager::MayHaveBoss() const
{
    return !isInitBattleInfo || gameState == GameWait || gameState == GameStart;
}

int TownBattleManager::BossSummonPlayerMaxCount() const
{
    return TableManager::Instance()->commonData.GetTownBossPlayerMaxCount();
}

int TownBattleManager::MaxScore() const
{
    return std::max(TableManager::Instance()->commonData.GetTownBossMaxScore(), 1);
}

float TownBattleManager::RestSecondsLeft() const
{
    return std::max<float>(FinishWaitTime - ToSeconds(Time().real - restBegan), 0);
}

/// A newcomer counts the hits that come after his entry, and is told of those before it.
bool TownBattleManager::AddScore()
{
    if (HitsLeft() == 0 || (isInitBattleInfo && gameState != GameStart))
        return false;
    ++score;
    return true;
}

void TownBattleManager::RequestOwnership()
{
    if (RoomClient& client = RoomClient::Main(); !client.IsMasterClient())
        client.SetMasterClient(client.LocalActorNumber());
}

void TownBattleManager::BossSummon()
{
    if (GameUtil::IsMenuLock(MenuLock::SNOW_LOCK, true))
        return;
    const bool isFree = isInitBattleInfo && gameState == None && !Boss();
    if (isFree && std::ssize(NetworkPlayer::All()) >= BossSummonPlayerMaxCount())
        summonCall.Send(*this, RoomClient::Main().LocalActorNumber());
}

/// The summoner's rest may have ended a little before this copy's.
void TownBattleManager::RPC_BossSummon(int)
{
    const bool isFree = (gameState == None && !Boss()) || gameState == GameFinish;
    if (!isFree)
        return;
    // The box comes only once, or a stranger could keep it on the screen.
    if (GameUtil::IsMenuLock(MenuLock::SNOW_LOCK, !hasToldOfLock)) {
        hasToldOfLock = true;
        return;
    }
    if (IsOwnEcho())
        RequestOwnership();
    gameWaitTimer = 0;
    SetGameState(GameWait);
}

void TownBattleManager::SetGameState(MultiGameState state)
{
    // The others hear of the state before they see what it brings, such as the boss.
    if (IsMine() && state != gameState)
        stateCall.Send(*this, static_cast<int>(state));
    ApplyGameState(state);
}

void TownBattleManager::RPC_SetGameState(int number)
{
    if (const std::optional<MultiGameState> state = StateOf(number); state && !IsOwnEcho())
        ApplyGameState(*state);
}

void TownBattleManager::ApplyGameState(MultiGameState state)
{
    if (state == gameState)
        return;
    if (gameState == GameWait && state == GameStart)
        Hud<EventBossCount>().Show(0, true);
    gameState = state;

    phase.Stop();
    if (state != GameStart) {
        score = 0;
        missedScore.reset();
    }
    if (state == None || state == GameFinish)
        gameWaitTimer = 0;
    // It also begins while this player is away.
    if (state == GameFinish)
        restBegan = RoomClient::Main().EventTime();
    if (state != None)
        phase.Restart(state == GameWait ? CountDown() : state == GameStart ? Fight() : Rest());
}

Routine TownBattleManager::CountDown()
{
    for (int shown = 0; gameWaitTimer < GameWaitTime; gameWaitTimer += Time().Delta()) {
        if (const int count = static_cast<int>(std::ceil(GameWaitTime - gameWaitTimer)); count != shown) {
            Hud<EventBossCount>().Show(count, true);
            if (std::exchange(shown, count) != 0 && IsMine())
                countCall.Send(*this, gameWaitTimer);
        }
        co_await NextFrame();
    }
    co_await NextFrame();
    SetGameState(GameStart);
}

/// For a member who has missed the summons.
void TownBattleManager::RPC_GameWaitCount(float timer)
{
    if (gameState == GameWait || gameState == GameStart || IsOwnEcho())
        return;
    isInitBattleInfo = true;
    gameWaitTimer = std::clamp(timer, 0.0f, GameWaitTime);
    ApplyGameState(GameWait);
}

/// Whoever is master brings the boss, so it also comes if the summoner has gone by then.
Routine TownBattleManager::Fight()
{
    while (HitsLeft() > 0 || Boss()) {
        co_await NextFrame();
        if (HitsLeft() > 0 && !Boss() && IsMine())
            RoomClient::Main().InstantiateRoomObject("TownBoss", TownBossMonster::GetRandAreaPosition());
    }
    co_await Seconds(FinishDelay);
    SetGameState(GameFinish);
}

Routine TownBattleManager::Rest()
{
    do
        co_await NextFrame();
    while (RestSecondsLeft() > 0);
    SetGameState(None);
}

Routine TownBattleManager::RequestInitBattleInfo()
{
    const RoomClient& client = RoomClient::Main();
    for (int asked = 0; !isInitBattleInfo && !IsMine(); co_await Seconds(RequestSeconds))
        if (std::exchange(asked, client.MasterActorNumber()) != client.MasterActorNumber())
            requestCall.Send(*this, client.LocalActorNumber());
    InitAsMaster();
}

/// One who has become master without an answer has only the boss to go by. He must know before others ask him.
void TownBattleManager::InitAsMaster()
{
    if (!std::exchange(isInitBattleInfo, true) && Boss())
        SetGameState(GameStart);
}

/// Once each, or a member could make the master spend all that it may send on answers. The asker knows the hits
/// already: he was told of them on his entry, and has counted since.
void TownBattleManager::RPC_InitBattleInfoRequest(int)
{
    if (IsMine() && answered.insert(RoomCallBase::Sender()).second)
        InitBattleInfo(RoomCallBase::Sender(), 0);
}

void TownBattleManager::InitBattleInfo(int actorNumber, int scoreAtEntry)
{
    infoCall.SendTo(actorNumber, *this, static_cast<int>(gameState), scoreAtEntry, gameWaitTimer,
                    FinishWaitTime - RestSecondsLeft());
}

/// How far the event has come is the master's to tell, and only once; but one who has become the master while all
/// others were away learns it from them. Of the hits anyone may tell, as anyone could make himself the master for it.
/// All count those before the same entry, so the largest number lacks the fewest.
void TownBattleManager::RPC_InitBattleInfo(int number, int scoreAtEntry, float initGameWaitTimer,
                                           float initFinishWaitTimer)
{
    if (missedScore)
        missedScore = std::clamp(scoreAtEntry, *missedScore, MaxScore());
    const std::optional<MultiGameState> state = StateOf(number);
    const bool isFromMaster = RoomCallBase::Sender() == RoomClient::Main().MasterActorNumber();
    const bool knowsNothing = IsMine() ? missedScore && gameState == None : isFromMaster && !isInitBattleInfo;
    if (!state || !knowsNothing)
        return;
    isInitBattleInfo = true;
    gameWaitTimer = std::clamp(initGameWaitTimer, 0.0f, GameWaitTime);
    SetGameState(*state);
    restBegan -= ToTicks(std::clamp(initFinishWaitTimer, 0.0f, FinishWaitTime));
}

} // namespace game
