#pragma once

#include "game/battle/fighter.h"

namespace game {

class SkillManager;
struct WornLook;

/// Floats beside a fighter, counts his attacks, and after so many of them fires each skill that the player has opened.
class Pet : public Component {
public:
    /// How near one of its skills is to being fired.
    struct Charge {
        const TableData::PetSkillInfo* skill = nullptr;
        bool isOpen = false;
        int hitCount = 0;

        bool operator==(const Charge&) const = default;
    };

    /// From where it shoots, and in what circle it looks for targets: both from its own place, when it faces left.
    struct Aim {
        Vec2 skillSpawnPosition{-0.15f, 0};
        Vec2 findPosition;
        float findRadius = 0;
        FIELDS(skillSpawnPosition, findPosition, findRadius)
    };

    /// From now on it follows him, and uses the effects of his skills' pool.
    void SetPlayer(Fighter& fighter);
    /// Hidden, it counts nothing, and its shots vanish.
    void ShowPet(bool isShowing) { Owner().SetActive(isShowing); }
    /// Fires "arrow", "laser" or "missile", whatever the player has opened or counted. A copy's shots strike nobody.
    void StartSkill(std::string_view code);
    /// Reads the player's records again, as it does on `List::PetSkill`.
    void UpdateSkillOpen();
    void ClearAllHit() { arrow.hitCount = laser.hitCount = missile.hitCount = 0; }

    Charge arrow;
    Charge laser;
    Charge missile;

    float petMoveSpeed = 5; ///< The share of the way to its place that it goes in a second.
    Aim arrowAim{.findRadius = 4};
    Aim laserAim{.findRadius = 3}; ///< As far as its picture reaches.
    Aim missileAim{.findRadius = 4.5f};
    Vec2 attackPointSize{8, 4}; ///< About the hero, where it aims at a monster's edge.
    float arrowMoveSpeed = 5;
    double laserRotationTime = 0.4;
    int missileMaxCount = 10;
    float missileMoveSpeed = 10;
    float missileTurnSpeed = 20; ///< By so many degrees a second grows how far it can turn in a frame.
    double missileWaitTime = 0.05;
    float missileRandomAngleMin = 50;
    float missileRandomAngleMax = 90;
    FIELDS(petMoveSpeed, arrowAim, laserAim, missileAim, attackPointSize, arrowMoveSpeed, laserRotationTime,
           missileMaxCount, missileMoveSpeed, missileTurnSpeed, missileWaitTime, missileRandomAngleMin,
           missileRandomAngleMax)
    VIEWS(model)

private:
    void LateTick() override;
    Vec2 FollowGoal() const;
    void AddHitCount();

    enum class Order { AsFound, NearestFirst };
    std::vector<Ref<Character>> GetFindTargets(const Aim& aim, Order order) const;
    Character* ArrowTarget() const;
    Vec2 GetTargetPosition(const Character& target) const;
    Vec2 Muzzle(const Aim& aim) const;
    void Land(std::string_view skillCode, Vec2 point, Ref<Character> target) const;
    Loan Spawn(std::string_view shot, const Aim& aim) const;
    void StartAttackAni(std::string_view animation);
    void EndAttackAni(std::string_view animation);

    Routine SkillArrow();
    Routine SkillLaser();
    Routine SkillMissile();
    Routine GuidedMissile(Ref<Character> target);

    View<Skeleton> model;
    Ref<Fighter> player;
    Ref<SkillManager> playerSkills;
    std::vector<Ref<Character>> playerTargetList; ///< Whom his latest hit has struck.
    RoutineGroup shots{this, Step::Frame, EndsOn::Deactivation};
};

/// Stands beside a fighter who may have a pet, which ends with him.
class PetKeeper : public Component {
public:
    /// Nothing if he has one, or if the player has not opened it. It is tried at his start and on `List::PetSkill`.
    /// The player's own is `GameManager::pet`.
    void CreatePet();
    void RemovePet();

    // For a copy, whose pet counts nothing and fires when its owner tells.
    void ShowPetOf(const WornLook& look);
    void StartSkill(std::string_view code);

private:
    void OnStarted() override;
    void OnActivated() override { ShowPet(true); }
    void OnDeactivated() override { ShowPet(false); }
    void OnDestroyed() override { RemovePet(); }
    void ShowPet(bool isShowing);
    void MakePet();

    Ref<Pet> pet;
};

} // namespace game
