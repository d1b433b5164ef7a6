/*
 * Decides whom the hero hunts and turns one aimed hit into damage on each target it caught. The
 * scene's arena registers itself as a service on creation, which is how other code reaches it.
 * Strike puts the boss first and passes those that can still be struck to AttackProcess, which may
 * add a delayed hit by the shadow clone.
 */
#include "game/battle/arena.h"

#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/core/constants.h"

namespace game {
namespace {

/// A hurt monster this close is finished off first.
constexpr float FinishingRange = 2;
constexpr double CloneHitDelay = 0.1;

// Both target and code are held by the routine itself, since it outlives the call that started it,
// and the target may be gone or inactive when the delay ends.
Routine StrikeAgain(Ref<Character> target, std::string skillCode, int hitCount)
{
    co_await Seconds(CloneHitDelay);
    if (target && target->IsActive())
        target->Damage(skillCode, hitCount, true);
}

} // namespace

void Arena::OnCreated()
{
    Service<Ref<Arena>>() = *this;
}

Arena* Arena::Current()
{
    return Service<Ref<Arena>>().Get();
}

std::vector<Character*> Arena::Candidates() const
{
    std::vector<Character*> candidates;
    for (const Ref<Monster>& monster : BattleManager::Instance()->monsterArray)
        if (monster)
            candidates.push_back(monster.Get());
    return candidates;
}

Character* Arena::ChooseTarget(Vec2 heroPosition) const
{
    if (Character* boss = Boss(); boss && rules.prefersBoss)
        return boss;

    Character* best = nullptr;
    float bestKey = 0;
    for (Character* candidate : Candidates()) {
        if (!candidate->IsLive())
            continue;
        // In a defense the smallest x wins, so the foremost runner is the leftmost.
        const float key = rules.isDefense ? candidate->Position().x : Distance(heroPosition, candidate->Position());
        if (!rules.isDefense && key <= FinishingRange && candidate->currentHp < candidate->maxHp)
            return candidate;
        // A best one at exactly 0 gives way to any later one.
        if (bestKey == 0 || key < bestKey) {
            best = candidate;
            bestKey = key;
        }
    }
    return best;
}

void Arena::Strike(Fighter& striker, HitRequest request)
{
    std::ranges::stable_partition(request.found, [&](const Ref<Character>& found) { return found.Get() == Boss(); });
    // The count passed on is that of the whole list: with five found and two of them dying, the
    // other three are each told five.
    for (const Ref<Character>& target : request.found)
        // A boss that lost its last hit point while the hero was held still dies of the next hit.
        if (target && (target->IsLive() || target.Get() == Boss()))
            AttackProcess(striker, *target, request.skillCode, static_cast<int>(request.found.size()));
}

void Arena::AttackProcess(Fighter& striker, Character& target, const std::string& skillCode, int hitCount)
{
    striker.onStruck(target);
    if (striker.buffs.isShadowAlter && (rules.cloneRepeatsSkills || skillCode == SkillCode::BaseAttack))
        striker.Start(StrikeAgain(target, skillCode, hitCount));
    target.Damage(skillCode, hitCount, false);
}

} // namespace game
