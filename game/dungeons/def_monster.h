#pragma once

#include "game/battle/monster.h"

namespace game {

/// A runner of the two defenses. It heads left for the goal whoever hits it; only a chain, a tornado or a hero who
/// draws all monsters turns it aside. It stops when he is held still.
class DefMonster : public Monster {
public:
    /// From where it stands, alive again, for the line at that x. Crossing it is told to `onArrived`.
    void SetOut(double hp, float evasion, float goal, std::function<void()> onArrived);
    /// It stands and jeers, if its skeleton has the animation; else it walks its last steps.
    void Taunt();

    /// A hit that it survives strikes it a second time.
    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;

    int spawnOrder = 0;         ///< The order of the defense's row that has sent it.
    bool shakesOffStuns = true; ///< Else a stun leaves it slow.
    FIELDS(shakesOffStuns, Base<Monster>(this))

private:
    void Tick() override;
    void OnContactEnter(Collider& other) override;
    Routine LinoleumTicks(float period, float markSeconds) override;

    bool IsLured() const;
    Routine Navigate() override;
    Routine Stroll();
    Routine Chase();
    Routine TornadoPull(Ref<Collider> tornado);

    float goalX = 0;
    float defaultSpeed = 0;
    bool isTaunting = false;
    std::function<void()> arrived;
};

} // namespace game
