#pragma once

#include "engine/scene/pool.h"
#include "game/battle/fighter.h"
#include "game/skills/buffs.h"

namespace game {

/// Stands beside a fighter and plays the skills that he casts. All that they start ends with him.
class SkillManager : public Component {
public:
    /// Ends the lasting skills with their icons; outside a room also the tornados, and lets him stand. Cooldowns go on.
    void CancelContinueBuffSkill();
    /// The same for one of them alone.
    void CancelBuffSkill(std::string_view code);
    /// Those that go on, by their codes.
    std::vector<std::string_view> ContinuingSkills();
    /// For a copy: what its owner's skill shows on the one whom it has singled out.
    void TargetSkillEffect(const SkillBook::Skill& skill, Character& target);
    /// An effect that faces as he does. He keeps copies only of those that he uses.
    Loan SpawnEffect(std::string_view effect, Vec2 position);

private:
    friend struct Cast;

    void OnCreated() override;
    void OnDeactivated() override;
    void OnDestroyed() override;
    void Play(const SkillBook::Skill& skill);
    RoutineGroup& Group(std::string_view name);

    Fighter* hero = nullptr;
    Ref<Pool> effects;
    std::map<std::string, RoutineGroup, std::less<>> groups; ///< One for each skill, and for what skills set off.
};

/// Gives an effect that loops back when the guard ends.
inline auto Keep(Loan effect)
{
    return ScopeGuard([effect] { effect.GiveBack(); });
}

/// One use of a skill, with all that its script can do.
struct Cast {
    /// A skill's hits, at even distances.
    struct Hits {
        AttackPoint box;
        int targets = 0;
        int count = 1;
        double delay = 0;
        std::optional<Vec2> origin; ///< If they don't move with the hero.
    };

    /// Dropped while earlier hits of the same skill are going on, but for those that have an `origin`.
    void Hit(Hits hits) const;
    void Animate(std::string_view animation, float timeScale) const { hero.figure->Play(animation, timeScale); }
    /// The hero is free again, while the script may go on. Every script calls it once, but for the dash's.
    void LetGo() const;

    /// An effect that faces as he does, and moves with him or stays at a place. It ends by itself, unless it loops.
    /// On the sleep screen there is none, but for one that `Touches` monsters.
    enum Need { Shows, Touches };
    Loan Follow(std::string_view effect, Need need = Shows) const;
    Loan Place(std::string_view effect, Vec2 position, Need need = Shows) const;
    /// Follows, and also turns with him for so long.
    Loan FollowTurning(std::string_view effect, double seconds) const;

    /// Shows the skill's buff, and gives its seconds.
    double ShowBuff() const;
    /// For a routine that goes on after the script has ended.
    RoutineGroup& Group(std::string_view name) const { return manager.Group(name); }

    SkillManager& manager;
    Fighter& hero;
    const SkillBook::Skill& skill;
};

/// What a cast does while the script of the last one still runs.
enum class StartRule { Beside, Ignored, Replaces };

struct SkillScript {
    std::string_view code;
    Routine (*script)(Cast);
    StartRule rule = StartRule::Beside;
    Step step = Step::Frame;
};

/// Those that end with their animation.
std::span<const SkillScript> AttackSkillScripts();
/// The soul swords that stay on one target, or one sky sword that falls on it; nothing for other skills.
Routine ShowOnTarget(Cast cast, Ref<Character> victim);
/// Those that leave something behind for a while.
std::span<const SkillScript> LastingSkillScripts();

/// The group of the tornados that are under way.
constexpr std::string_view Tornados = "tornados";

} // namespace game
