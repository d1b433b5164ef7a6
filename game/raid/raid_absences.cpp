/*
 * Keeps the list of members whose game is in the background and has them put out of the room if
 * they stay away. Absences come in by two ways, the members' own call and the service's flag, and
 * both end in `List` and `Unlist`. Each change goes through `PauseDataUpdate`, which shows the
 * names and stops the countdown when nobody is left. The countdown runs on every member's side,
 * but only the master sends the removal, which all members then receive in `OnKickPlayer`.
 */
#include "game/raid/raid_absences.h"

#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_battle_manager.h"
#include "game/raid/raid_panel.h"
#include "game/rooms/room_visit.h"

namespace game {
namespace {

constexpr int PauseWaitSeconds = 10;
constexpr double SecondsBetweenRemovals = 1;

} // namespace

COMPONENT(RaidAbsences);

const RoomCall<RaidAbsences, bool, int> RaidAbsences::pauseCall{"RPC_PauseGame", To::All, From::Anyone,
                                                                &RaidAbsences::OnPauseGame};
const RoomCall<RaidAbsences, std::vector<int>> RaidAbsences::kickCall{"RPC_KickPlayer", To::AllAtOnce, From::Controller,
                                                                      &RaidAbsences::OnKickPlayer};

RaidAbsences* RaidAbsences::Instance()
{
    const OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance();
    return raid ? raid->Owner().Get<RaidAbsences>() : nullptr;
}

void RaidAbsences::OnStarted()
{
    RoomClient& client = RoomClient::Main();
    client.onPlayerLeftRoom.Listen(*this, [this](const RoomMember& member) { Unlist(member.actorNumber); });

    // A member who is only just joining can neither hear nor send the call, but the service knows who is away.
    const auto follow = [this](const RoomMember& member) {
        member.isBackground ? List(member.actorNumber) : Unlist(member.actorNumber);
    };
    client.onPlayerEnteredRoom.Listen(*this, follow);
    client.onMemberChanged.Listen(*this, follow);
    // Those who were in the room before this object started raise no event, so they are looked
    // through once.
    std::ranges::for_each(client.Members(), follow);
}

void RaidAbsences::OnDeactivated()
{
    ClosePausePanelAllPlayer();
}

void RaidAbsences::PauseGame(bool isPause)
{
    pauseCall.Send(*this, isPause, RoomClient::Main().LocalActorNumber());
}

/// A member speaks only for itself, whichever number it names.
void RaidAbsences::OnPauseGame(bool isPause, int /*actorNumber*/)
{
    isPause ? List(RoomCallBase::Sender()) : Unlist(RoomCallBase::Sender());
}

void RaidAbsences::List(int actorNumber)
{
    const RoomClient& client = RoomClient::Main();
    // A player who hears of his own absence is back already.
    const bool isAnother = client.Member(actorNumber) && actorNumber != client.LocalActorNumber();
    // The same absence can be reported by the call and by the service, hence the check for
    // duplicates. After the battle nobody is waited for.
    if (Owner().Get<OnlineRaidBattleManager>()->HasEnded() || !isAnother ||
        std::ranges::count(pausePlayerList, actorNumber) > 0)
        return;
    pausePlayerList.push_back(actorNumber);
    PauseDataUpdate();
    pausePanelRoutine.StartUnlessRunning(PausePanelRoutine());
}

void RaidAbsences::Unlist(int actorNumber)
{
    // Both ways report a return too, and the second report finds nothing to erase and changes
    // nothing.
    if (std::erase(pausePlayerList, actorNumber) > 0)
        PauseDataUpdate();
}

void RaidAbsences::ClosePausePanelAllPlayer()
{
    // The list is emptied before the update, which therefore clears the names and stops the
    // countdown.
    if (!std::exchange(pausePlayerList, {}).empty())
        PauseDataUpdate();
}

void RaidAbsences::PauseDataUpdate()
{
    std::vector<std::string> names;
    for (const int actorNumber : pausePlayerList)
        if (const RoomMember* member = RoomClient::Main().Member(actorNumber))
            names.push_back(member->nickName);
    Hud<RaidPanel>().ShowAbsent(names);
    // The next absence starts again from the full ten seconds.
    if (pausePlayerList.empty())
        pausePanelRoutine.Stop();
}

/// It counts down once, however many go away meanwhile. Every member runs it, as any may become the master.
Routine RaidAbsences::PausePanelRoutine()
{
    // Shows 10 down to 1, a second each. If one member leaves at the start and another eight
    // seconds later, the second has only two seconds left.
    for (int count = PauseWaitSeconds; count > 0; --count) {
        Hud<RaidPanel>().SetPauseCount(count);
        co_await Seconds(1);
    }
    Hud<RaidPanel>().SetPauseCount(0);

    // Has no end of its own: it repeats every second until the list is empty and `PauseDataUpdate`
    // stops it. So a removal that was lost is sent again, and a new master carries on where the
    // old one stopped.
    for (RoomClient& client = RoomClient::Main();; co_await Seconds(SecondsBetweenRemovals))
        if (client.IsMasterClient()) {
            kickCall.Send(*this, std::vector(pausePlayerList));
            client.Flush();
        }
}

void RaidAbsences::OnKickPlayer(std::vector<int> actorNumbers)
{
    RoomClient& client = RoomClient::Main();
    for (const int actorNumber : actorNumbers) {
        // The removal is repeated, so it may still name members who have left by now.
        if (!client.Member(actorNumber))
            continue;
        pauseKickPlayerList.insert(actorNumber);
        // The service takes the member's objects away with it, for everybody.
        if (actorNumber == client.LocalActorNumber())
            MultiManager::Instance()->isKick = true;
        else if (client.IsMasterClient())
            client.CloseConnection(actorNumber);
    }
    Publish(MultiRefresh::ReadyPlayerList);
}

} // namespace game
