#pragma once

#include "engine/app/event.h"
#include "engine/scene/view.h"
#include "game/battle/arena.h"
#include "game/battle/fighter_figure.h"
#include "game/battle/skill_book.h"

namespace engine {
class Body;
}

namespace game {

/// A hit box, as it lies for a fighter who faces left.
struct AttackPoint {
    Vec2 attackPointPosition;
    Vec2 attackPointSize;
    FIELDS(attackPointPosition, attackPointSize)
};

/// Those of his blows and skills.
struct AttackPoints {
    // Each of a base attack's takes in all that is within his tracking range on the side that he faces, so that a hunt
    // never swings in vain.
    AttackPoint sword{{-0.6f, 0.15f}, {1.6f, 1.7f}};
    AttackPoint dragonClaw{{-0.9f, 0.15f}, {2.2f, 1.9f}};
    AttackPoint dragonFlight{{-2.4f, 0.1f}, {5, 1.7f}};

    AttackPoint xCut{{-1, 0.2f}, {2.2f, 1.8f}};
    AttackPoint wide{{}, {4.4f, 3}}; ///< Of clippling, the sky swords, and the soul swords in the town.
    AttackPoint lunge{{-1.2f, 0.1f}, {3, 1.3f}};
    AttackPoint xLunge{{}, {4.8f, 3}};
    AttackPoint roundAttack{{}, {5, 3}};
    AttackPoint boom{{}, {5.2f, 1.8f}};
    AttackPoint sparkStun{{-1.3f, 0.1f}, {2.8f, 1.8f}};
    AttackPoint fireBeam{{0, 0.2f}, {8.4f, 1.6f}};
    AttackPoint lightning{{}, {6, 3.6f}};
    AttackPoint draclaw{{-1.1f, 0.2f}, {2.4f, 2}};
    AttackPoint chain{{}, {6, 3.6f}};
    FIELDS(sword, dragonClaw, dragonFlight, xCut, wide, lunge, xLunge, roundAttack, boom, sparkStun, fireBeam,
           lightning, draclaw, chain)
};

/// What the lasting skills have switched on.
struct FighterBuffs {
    bool isActiveAtkSpeedUp = false; ///< He strikes and runs faster.
    bool isAtkBuff = false;          ///< The sword is blessed.
    bool isShadowAlter = false;
    bool hasDefaultDragonBuff = false;
    bool isAggro = false; ///< All monsters chase him, and none gives up. No skill does this yet.
};

/// A hero's body in a fight: he is steered or hunts by himself, swings his combo, dashes and casts from his slots.
/// What a skill then does is up to whoever listens to `onCast`; whom he meets and how hits land, to the `Arena`.
/// His work is told in three files: fighter.cpp moves him, fighter_attack.cpp strikes, fighter_hunt.cpp plays for him.
/// In a room he is a `NetworkPlayer`, which fills in what is virtual here.
class Fighter : public Character {
public:
    /// The player's own; none between two scenes.
    static Fighter* Local();
    static const FightRules& Rules();
    /// The player's own lures all monsters.
    static bool IsAggro();

    /// Else he is the copy of another member's avatar, which shows what its owner does and strikes nothing.
    bool IsMine() const { return isMine; }
    /// An avatar dashes, lunges and holds his combo a little otherwise than the hero of the stage.
    bool IsInRoom() const { return isInRoom; }

    // The two play modes. A fighter starts under the player's hand, who can also steer him while he hunts.
    void StartAutoMode();
    void StopAutoMode();
    bool IsManualMode() const { return !hunt.IsRunning(); }
    /// In both he can also dash whenever that is ready and he does nothing else.
    void SetAutoMoveSkill(bool isOn);

    /// The attack button.
    void LongTouchAutomaticAttack();
    /// A skill's button.
    void StartLongTouchAutomaticActiveSkill(int slot);

    /// None once it has died or left.
    Character* Target() const;
    void SetTarget(Character* character) { target = character; }
    /// Takes the arena's choice, which may be none.
    void FindTarget();

    void MoveStop();
    /// Where the stick or the keys point, no longer than the keys' (1, 1); nothing while neither is used.
    Vec2 Steering() const { return steering; }
    /// The way he last moved in.
    std::optional<Vec2> SavedDirection() const { return savedDirection; }
    /// Puts him down there, at rest and facing left.
    void StandAt(Vec2 position);

    /// The skill that he plays, or has played last.
    const std::string& SkillCode() const { return skillCode; }
    virtual float AttackSpeed() const;
    /// Seconds from one base attack to the next.
    float BaseAttackTerm() const;

    // For the skills' scripts.

    /// What stands in a box at the fighter, or at `origin`.
    HitRequest Aim(AttackPoint point, int hitMaxCount, std::string_view skillCode, std::optional<Vec2> origin = {});
    /// Aims and strikes at once.
    void ArangeAttack(AttackPoint point, int hitMaxCount, std::string_view skillCode, std::optional<Vec2> origin = {});
    /// The point or direction that all members of a room use for this cast: his `own`, at once. A copy waits for its
    /// owner's, and has none if that has not come in so many seconds.
    virtual Task<std::optional<Vec2>> SharedAim(std::string skillCode, Vec2 own, double patience);
    /// Ends by itself.
    void Dash();
    /// The end of a skill during which he stands still. Scripts call `Cast::LetGo`, which knows the right end.
    void SkillAnimationDone();
    /// The end of one during which he may move.
    void SkillMoveAnimationDone();

    // What bosses do to him. Each start takes the place of the one before.
    virtual void StartShock(double duration);
    virtual void EndShock();
    void StartJamming(double duration);
    void EndJamming();
    void SetSkillBan(bool isBanned);

    SkillBook skillBook;
    FighterBuffs buffs;
    /// He neither hunts nor strikes: a stage changes, a boss arrives, or a result is shown.
    bool isRealignTime = false;
    View<FighterFigure> figure;

    Event<const SkillBook::Skill&>
        onCast;          ///< Its cooldown has begun; the listener plays it, and tells when it is done.
    Event<> onAttacked;  ///< Once for each base attack and each cast.
    Event<Box> onAimed;  ///< A hit box has been laid down there in the world, whether it catches something or not.
    Event<> onHitBegins; ///< A hit box has caught something, which is struck next.
    Event<Character&> onStruck;
    Event<int, std::optional<Vec2>> onSwing;          ///< The combo's hit, and the way he steps with it.
    Event<std::string_view, Character&> onSingledOut; ///< That skill comes down on this one target.
    Event<std::string_view> onPetSkill;               ///< His pet is about to fire it.

    float trackingRange = 1;       ///< At this distance from his target he stops and strikes.
    Vec2 petPosition{0.85f, 1.2f}; ///< When he faces left. It is clear of the shadow clone's face.
    AttackPoints attackPoints;
    FIELDS(trackingRange, petPosition, attackPoints)
    VIEWS(figure)

protected:
    void OnCreated() override;
    void PhysicsTick() override;

    /// What his player does with stick or keys.
    virtual Vec2 ReadSteering() = 0;
    void BecomeLocal();

    // For a copy.

    /// One physics step towards where its owner is.
    void FollowOwner(Vec2 position);
    void ReplayBaseAttack(int comboHit, std::optional<Vec2> step, bool isDragon);
    /// Holds him as the skill demands, and tells `onCast`.
    void SetSkillType(const SkillBook::Skill& skill);

    bool isMine = true;
    bool isInRoom = false;

private:
    static constexpr float DashSpeedFactor = 4.998f;

    // fighter.cpp
    void Steer();
    void ComeToRest();
    float RunSpeedFactor() const;
    Vec2 VelocityAt(Vec2 direction, float speedFactor) const;
    Routine Push(float speedFactor, int steps);
    Routine DashMovement();
    void MoveSkillAnimationDone();
    void AniStateChange(bool isWalk);
    void StartInfiniteAnimation(std::string_view animation);
    void BecomeIdle();
    void ResetCombo();
    void Stir() const;
    void ShowDebuffs();

    // fighter_attack.cpp
    void BaseAttack(bool isManualPlay);
    void Swing(int comboHit, bool isDragon);
    Routine LandBaseAttack(HitRequest request);
    void Land(HitRequest request);
    std::optional<Vec2> StepOfAttack(bool isManualPlay) const;
    void StepForward(std::optional<Vec2> direction);
    Routine StartAttackMove();
    void AttackAnimationDone();
    void StartSkill(int slot);

    // fighter_hunt.cpp
    bool IsAutoTarget() const { return Target() && !isRealignTime; }
    float Reach() const;
    Routine AutomaticHuntRoutine();
    Routine Seek();
    Routine Engage();
    void AutomaticPlay();
    void ValidBaseAttack();
    bool HasDashSkill();
    Routine AutoMoveSkill();
    void TargetTracking();
    Routine AutoAttackSkill();
    void CastWhatIsReady();

    Body* body = nullptr;
    Ref<Character> target;
    Vec2 steering;
    std::optional<Vec2> savedDirection;
    std::string skillCode;

    bool isAttackSkillRunning = false;     ///< One during which he stands still.
    bool isAttackMoveSkillRunning = false; ///< One that only holds back his automatic base attacks.
    bool isMoveSkillRunning = false;       ///< The dash.
    bool isJamming = false;
    bool isSkillBan = false;

    int baseAttackCount = 0;         ///< The next hit of the combo.
    bool hasBaseAttack = false;      ///< One is on its way and has not landed.
    bool isPlayerAttackDone = false; ///< The swing has come to the moment of its hit.
    int attackCancelCount = 0;       ///< How often in a row the hunt has found the last one still on its way.

    // Each of these holds something back until that game time.
    double attackMoveEndsAt = 0;
    double nextDashTryAt = 0;
    double nextDefenseSearchAt = 0;
    double nextPassingAttackAt = 0;

    RoutineGroup hunt{this, Step::Physics, EndsOn::Deactivation};
    RoutineGroup autoMove{this, Step::Physics, EndsOn::Deactivation};
    RoutineGroup atkMove{this, Step::Physics};
    RoutineGroup dashSkill{this, Step::Physics};
};

} // namespace game
