#pragma once

#include "game/battle/character.h"

namespace game {

class Fighter;
class Monster;

/// One hit on its way from the hero to what its box has caught.
struct HitRequest {
    std::string skillCode;
    Box box; ///< In the world.
    int hitMaxCount = 0;
    std::vector<Ref<Character>> found; ///< What stood in the box when the hit was aimed, dying ones included.
    bool isFixedPosition = false;      ///< The box does not move with the hero.
};

/// Where the hero's ways differ from scene to scene.
struct FightRules {
    /// His reach is doubled, he turns to whichever runner is foremost, and he strikes at it in passing.
    bool isDefense = false;
    bool stepsWhileHunting = false;  ///< Automatic base attacks carry him forward, as steered ones do everywhere.
    bool cloneRepeatsSkills = false; ///< The shadow clone follows every hit, not only base attacks.
    bool isManualOnly = false;       ///< AUTO falls back to manual play at once.
    bool petAimsAtEdge = false;      ///< The pet shoots at the nearest point of a huge target, not at its middle.
    bool prefersBoss = true;         ///< He hunts the boss wherever it is, and not whoever is nearest.
    bool isTown = false; ///< The attack button works during automatic play, and each skill looks for a target anew.
    std::optional<float> attackSpeed; ///< In place of his own.
    std::optional<float> cameraZoom;  ///< In place of the player's setting.
};

/// The fight of one scene as hero and monsters meet it: whom he can hunt, how his hits land, and what comes of them.
/// Its scene state adds it to the `BattleManager`'s object once the HUD is set up.
class Arena : public Component {
public:
    /// None between two scenes.
    static Arena* Current();

    /// The one whom the hero prefers to all others; none unless it is out and has not begun to die.
    virtual Character* Boss() const { return nullptr; }
    /// The `BattleManager`'s monsters, unless the scene has others.
    virtual std::vector<Character*> Candidates() const;
    /// The boss; in a defense the foremost runner; else the first that is hurt and close by, or the nearest.
    Character* ChooseTarget(Vec2 heroPosition) const;

    /// The boss first, then the living in the order they were found. Each is told how many were found.
    virtual void Strike(Fighter& striker, HitRequest request);
    /// One hit on one target, and the shadow clone's after it.
    virtual void AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount);

    /// The hero has moved, or has begun to hunt.
    virtual void OnHeroStirred() {}
    /// A hit has landed and taken `loss` hit points, or would have if the monster had had so many.
    virtual void OnMonsterHurt(Monster& /*monster*/, double /*loss*/, int /*hitCount*/) {}
    /// It is hidden by now, and stays so unless it is told to `Respawn`.
    virtual void OnMonsterDied(Monster& /*monster*/) {}

    FightRules rules;
    int tornadoCount = 0; ///< How many monsters the latest tornado carries.

protected:
    void OnCreated() override;
};

} // namespace game
