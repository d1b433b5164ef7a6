#pragma once

#include "game/core/numbered_enum.h"
#include "game/rooms/room_view.h"

namespace game {

/// The steps that the members report to each other. The numbers travel, and waits compare them. `Playing` tells that
/// the wave is over. Nobody reports `Ready`, `SceneChangeReady` or `GameFinish`, which would pass every wait of the
/// others.
NUMBERED_ENUM(OnlineRaidPlayerState, None = 0, Ready = 1, SceneChangeReady = 2, SceneChangeFinish = 3,
              PlayerSpawnFinish = 4, LoadingClear = 5, Playing = 100, Wave_MapLoad = 101, Wave_PlayerSpawn = 102,
              GameFinish = 200)

/// On every avatar: how far its member has come in the raid. A report counts, also for its sender, only when it has
/// come back from the service, so all members see the reports in one order.
class RaidMember : public Component {
public:
    /// That of the player's own avatar, if there is one.
    static RaidMember* Local();
    static RaidMember* OfActor(int actorNumber);
    /// Whether it holds for every avatar of the room. One that has left no longer counts.
    static bool Everyone(const std::function<bool(const RaidMember&)>& holds);

    /// The waiting room's start button. If the raid can't start, a toast says why.
    void SetIsReady();
    bool IsReady() const { return isReady; }

    // These report for the player's own avatar.
    static void SetOnlineRaidPlayerState(OnlineRaidPlayerState state);
    static void SetOnlineRaidPlayerRound(int round);

    OnlineRaidPlayerState State() const { return onlineRaidPlayerState; }
    int Round() const { return onlineRaidPlayerRound; }
    /// That step or a higher one, at any time in its round. The latest report would not do: `Playing` comes last but
    /// is the lowest of a wave's steps, and whoever was away for a whole wave would wait for the others for ever.
    bool HasReached(OnlineRaidPlayerState step) const { return furthestState >= step; }

private:
    void OnGuideQuest();
    void OnIsReady(bool isNowReady);
    void OnState(int state);
    void OnRound(int round);

    static const RoomCall<RaidMember> guideQuestCall;
    static const RoomCall<RaidMember, bool> isReadyCall;
    static const RoomCall<RaidMember, int> stateCall;
    static const RoomCall<RaidMember, int> roundCall;

    bool isReady = false;
    OnlineRaidPlayerState onlineRaidPlayerState = OnlineRaidPlayerState::None;
    OnlineRaidPlayerState furthestState = OnlineRaidPlayerState::None;
    int onlineRaidPlayerRound = 0;
};

} // namespace game
