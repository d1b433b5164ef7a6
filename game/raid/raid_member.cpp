/*
 * Carries each member's progress through the raid on that member's avatar, from the start button
 * to the steps and rounds of the waves. A press on the button is checked locally and then sent;
 * when it comes back, OnIsReady moves the raid on to GameWait. Steps and rounds are sent through
 * the player's own avatar and stored on its copies, where Everyone can test them across the room.
 */
#include "game/raid/raid_member.h"

#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/data/quest_manager.h"
#include "game/raid/raid_battle_manager.h"
#include "game/rooms/room_client.h"
#include "game/ui/refusal.h"

namespace game {
namespace {

constexpr size_t LeastMembersOfAPublicRaid = 2;

RaidMember* MemberOf(const NetworkPlayer* avatar)
{
    return avatar ? avatar->Owner().Get<RaidMember>() : nullptr;
}

// Has a meaning only while a call is being handled, as it asks for that call's sender.
bool IsCallOfMaster()
{
    return RoomCallBase::Sender() == RoomClient::Main().MasterActorNumber();
}

} // namespace

COMPONENT(RaidMember);

const RoomCall<RaidMember> RaidMember::guideQuestCall{"RPC_GuideQuestFirstOnlineRaidPlay", To::All, From::Controller,
                                                      &RaidMember::OnGuideQuest};
const RoomCall<RaidMember, bool> RaidMember::isReadyCall{"RPC_SetIsReady", To::AllBuffered, From::Controller,
                                                         &RaidMember::OnIsReady};
const RoomCall<RaidMember, int> RaidMember::stateCall{"RPC_SetOnlineRaidPlayerState", To::AllBuffered, From::Controller,
                                                      &RaidMember::OnState};
const RoomCall<RaidMember, int> RaidMember::roundCall{"RPC_SetOnlineRaidPlayerRound", To::AllBuffered, From::Controller,
                                                      &RaidMember::OnRound};

RaidMember* RaidMember::Local()
{
    return MemberOf(NetworkPlayer::Own());
}

RaidMember* RaidMember::OfActor(int actorNumber)
{
    return MemberOf(NetworkPlayer::OfActor(actorNumber));
}

// Every avatar must bear a RaidMember, since the pointer is followed untested. With no avatars at
// all the answer is true.
bool RaidMember::Everyone(const std::function<bool(const RaidMember&)>& holds)
{
    return std::ranges::all_of(NetworkPlayer::All(),
                               [&](const NetworkPlayer* avatar) { return holds(*MemberOf(avatar)); });
}

void RaidMember::SetIsReady()
{
    const OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance();
    if (isReady || (raid && raid->IsUnderWay()))
        return;

    RoomClient& client = RoomClient::Main();
    const RoomInfo* room = client.CurrentRoom();
    const std::vector<NetworkPlayer*> avatars = NetworkPlayer::All();
    if (!raid || !room || !std::ranges::all_of(avatars, &NetworkPlayer::IsInitSetting))
        return TellRefusal("플레이어 세팅중입니다. 잠시 후 다시 시도해주세요.");
    if (!client.IsMasterClient())
        return TellRefusal("방장만 시작할수 있습니다.");
    // A hidden room may start with a single player.
    if (room->isVisible && avatars.size() < LeastMembersOfAPublicRaid)
        return TellRefusal("최소 2명 이상의 플레이어가 필요합니다.");

    // Set before the call comes back, so a second press meanwhile does nothing. OnIsReady clears
    // it again if the sender is no longer the master.
    isReady = true;
    guideQuestCall.Send(*this);
    client.SetRoomAccess(false, room->isVisible, room->maxPlayers);
    isReadyCall.Send(*this, true);
    client.Flush();
}

void RaidMember::OnGuideQuest()
{
    if (OnlineRaidBattleManager::Instance() && IsCallOfMaster())
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_ONLINE_RAID_ONE_CHALLENGE, 1);
}

void RaidMember::OnIsReady(bool isNowReady)
{
    // Only the master starts. One who pressed before he heard that he had lost the role must not set out alone.
    isReady = isNowReady && IsCallOfMaster();
    if (OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance(); raid && isReady)
        raid->SetGameState(MultiGameState::GameWait);
}

void RaidMember::SetOnlineRaidPlayerState(OnlineRaidPlayerState state)
{
    if (RaidMember* own = Local())
        stateCall.Send(*own, static_cast<int>(state));
}

void RaidMember::SetOnlineRaidPlayerRound(int round)
{
    if (RaidMember* own = Local())
        roundCall.Send(*own, round);
}

// Steps and rounds are only ever compared, so no number can do harm here.

void RaidMember::OnState(int state)
{
    onlineRaidPlayerState = static_cast<OnlineRaidPlayerState>(state);
    // After Wave_PlayerSpawn (102) a report of Playing (100) lowers the state to 100, but this
    // stays at 102, so a wait for 102 still passes.
    furthestState = std::max(furthestState, onlineRaidPlayerState);
}

void RaidMember::OnRound(int round)
{
    onlineRaidPlayerRound = round;
    // Starts the new round from the latest step: with Playing reported last, 102 falls back to
    // 100. Otherwise the old round's steps would pass the new round's waits, so a round has to be
    // reported before its steps.
    furthestState = onlineRaidPlayerState;
}

} // namespace game
