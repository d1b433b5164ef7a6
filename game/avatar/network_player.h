#pragma once

#include "game/battle/player.h"
#include "game/rooms/room_view.h"

namespace game {

/// A member's hero in a room: `RoomClient::Main().Instantiate(NetworkPlayer::TemplateName, position)`. The own one is
/// `Fighter::Local()`, and the HUD steers it as it does the hero of the stage. The others are copies, which replay what
/// their owners tell and strike nothing.
///
/// It sees to its own set-up: it tells the room its name and look, also those who come later, and takes the camera of
/// every scene that it lives to see. Whoever shows a map bounds that camera. `MultiRefresh::ReadyPlayerList` is
/// published whenever one comes, goes or changes its look.
class NetworkPlayer : public Player {
public:
    static constexpr std::string_view TemplateName = "NetworkPlayer";

    /// None outside a room.
    static NetworkPlayer* Own();
    /// One for each member who has one, in the order they came.
    static std::vector<NetworkPlayer*> All();
    static NetworkPlayer* OfActor(int actorNumber);
    static NetworkPlayer* OfUser(std::string_view userId);

    int ActorNumber() const { return ownerNumber; }
    /// Its member's nickname in the room. It is plain text, to be shown `Raw`.
    std::string NickName() const;
    /// Its owner has reported that it is set up.
    bool IsInitSetting() const;

    /// Plain text, for ten seconds.
    void ShowSpeechBubble(std::string_view text);
    /// Like `StandAt`, but a copy also stays there until its owner tells another position.
    void PlaceAt(Vec2 position);
    /// Ends its lasting skills on this client.
    void CancelContinueBuffSkill();

    float AttackSpeed() const override;
    Task<std::optional<Vec2>> SharedAim(std::string skillCode, Vec2 own, double patience) override;
    void StartShock(double duration) override;
    void EndShock() override;

    // A copy's, as its owner tells them.
    void SetAttackSpeed(float speed);
    void SetFlipX(bool isFlipped);
    /// Its pet is seen to shoot and to hit. Of an older game's pet only the hits on a `HitableObject` are told.
    bool ShowsPetSkills() const { return petSkillsReplayedUntil > 0; }

    double totalDamage = 0; ///< Its share in a raid.

private:
    struct Calls;

    void OnActivated() override;
    void OnStarted() override;
    void PhysicsTick() override;
    void LateTick() override;
    void OnDeactivated() override;

    // network_player_calls.cpp
    void TellWhatHeDoes();
    void TellFacing();
    void EnableFlipX() { SetFlipX(true); }
    void DisableFlipX() { SetFlipX(false); }
    void StartMoveAnimation() { figure->ShowDash(); }
    void ReceiveBaseAttack(int baseAttackCount, std::optional<Vec2> direction, std::vector<int> baseAttackTypes,
                           bool isManualPlay);
    void ReceiveSkill(std::string skillCode);
    void ReceiveTargetSkillEffect(std::string skillCode, std::vector<int> targetViewIds);
    void ReceivePetSkill(std::string code);
    void ReceiveTornadoDirection(std::optional<Vec2> direction);
    void ReceiveLungePoint(std::string skillCode, Vec2 point);
    void ReceiveShock(float duration);

    RoomView* view = nullptr;
    bool toldFlipX = false;

    // The own one's.
    Ref<Object> takenCamera;
    std::optional<Box> takenBounds;

    // A copy's.
    float attackSpeed = 1;
    std::map<std::string, Vec2, std::less<>> agreed; ///< By skill, until its script takes it.
    double followsAgainAt = 0;
    // These run ahead of the game time while calls come thick and fast.
    std::map<std::string, double> skillsReplayedUntil;
    double targetEffectsReplayedUntil = 0;
    double petSkillsReplayedUntil = 0;
};

} // namespace game
