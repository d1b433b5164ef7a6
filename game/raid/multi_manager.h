#pragma once

#include "game/core/singletons.h"
#include "game/raid/raid_rooms.h"
#include "game/rooms/room_client.h"

namespace game {

/// Whatever has broken the connection, the player comes back to his stage without having asked for it.
constexpr std::string_view LostRaidText = "네트워크 연결 상태가 불안정해 스테이지로 이동됐습니다.";
constexpr std::string_view AwayFromRaidText = "오래 자리를 비워 레이드에서 나왔습니다.";

/// The service gives up only those who are away; a connection that breaks is noticed by the client.
constexpr std::string_view LostRaidNotice(DisconnectCause cause)
{
    return cause == DisconnectCause::ServerTimeout ? AwayFromRaidText : LostRaidText;
}

/// The raid's side of the room client: the way into a raid's room and out of it. The town's manager connects, and makes
/// the avatar and the room's object. `RoomVisit::isCreateOrJoinRoom` tells that the player is in a raid.
class MultiManager : public Singletons<MultiManager> {
public:
    /// Both lead through the town, unless the player is in a raid's room, or on the way to one, already.
    void CreateRoom(RaidRoom room);
    void JoinRoom(std::string name);

    /// Every way out of a raid: lifts the boss's debuffs and fades to the player's stage, letting go of the room on the
    /// way. `notice` is the source text of a message box that tells why. Only the first call counts.
    void LeaveForStage(std::string_view notice = "");
    /// The exit button: asks first.
    void ExitOnlineRaid();

    /// The waiting room's start button.
    void SetReady();
    /// Its invitation to the world's chat, of which the room's creator has one.
    void SendChattingMsg();

    /// The player is being removed for absence, so he is not told that the master has sent him away.
    bool isKick = false;

private:
    void OnCreated() override;
    void OnPaused(bool isPaused) override;

    void SetOut(Routine way);
    Routine CreateRoomRoutine(RaidRoom room);
    Routine JoinRoomRoutine(std::string name);
    void ExitRoom();
    void ForgetRaid();

    void OnJoinedRoom();
    Routine HangUpWhenGone(std::function<Component*()> find);
    void OnLeftRoom();
    void OnDisconnected(DisconnectCause cause);

    bool sendChatting = false;
    bool isLeaving = false;
    RoutineGroup entering{this};
    RoutineGroup watching{this};
};

} // namespace game
