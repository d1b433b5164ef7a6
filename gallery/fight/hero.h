#pragma once

#include "engine/motion/body.h"
#include "gallery/fight/monster.h"
#include "gallery/fight/skills.h"

namespace gallery {

/// Does what the controls ask for, and when they ask for nothing, hunts by himself.
class Hero : public Component {
public:
    Vec2 Position() const { return Owner().position; }
    Vec2 Chest() const;
    /// The point so far in front of his feet.
    Vec2 Ahead(float distance) const { return Position() - Vec2{Facing().x * distance, 0}; }
    /// The scale that makes an effect face the way he does.
    Vec2 Facing() const { return {figure->flipped ? -1.0f : 1.0f, 1}; }

    /// The next step of the combo, as soon as he is free.
    void OrderAttack() { attackOrdered = true; }
    /// False while the skill is cooling down.
    bool OrderSkill(const Skill& skill);
    double CooldownLeft(const Skill& skill) const;

    /// With so many percent of his attack, and whatever his buffs add.
    void Strike(Monster& monster, double percent);

    Vec2 steering; ///< No longer than 1.
    bool keepsAttacking = false;
    bool huntsByHimself = true;
    bool rests = false; ///< From hunting by himself.
    Preset preset = PresetAt(0);

    VIEWS(figure)

private:
    void OnCreated() override;
    void OnStarted() override;

    Routine Live();
    Routine Walk();
    Routine Approach(const Monster& prey);
    Routine Attack();
    Routine Cast(const Skill& skill);
    Routine Perform(std::string_view animation, std::function<void()> atHit);

    const Skill* ChooseSkill() const;
    bool IsInReach(const Monster& prey) const;
    void Face(Vec2 point);
    void FaceNearestMonster();
    void Keep(std::string_view animation);

    View<Skeleton> figure;
    View<Agent> agent;
    View<Body> body;

    bool attackOrdered = false;
    const Skill* orderedSkill = nullptr;
    std::map<const Skill*, double> readyAt;
    double nextOwnSkillAt = 0;
    size_t comboStep = 0;
    double comboEndsAt = 0;
    std::function<void()> onHit;
};

} // namespace gallery
