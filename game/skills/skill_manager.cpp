/*
 * Runs a fighter's skills as routines and lends them effects from a pool of his own. When he
 * casts, Play finds the script by its code, settles by its start rule what becomes of a run that
 * still goes on, and starts it with a Cast as its handle. Through the Cast the script strikes,
 * places effects and frees the hero. Routines are grouped by name, so stopping a group is how a
 * skill is cut short.
 */
#include "game/skills/skill_manager.h"

#include "engine/asset/assets.h"
#include "engine/motion/collider.h"
#include "game/battle/battle_messages.h"
#include "game/battle/effect_object.h"
#include "game/core/constants.h"
#include "game/core/sleep_state.h"
#include "game/data/stats/skill_traits.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

const SkillScript* ScriptOf(std::string_view code)
{
    for (const std::span<const SkillScript> scripts : {AttackSkillScripts(), LastingSkillScripts()})
        if (const auto found = std::ranges::find(scripts, code, &SkillScript::code); found != scripts.end())
            return &*found;
    return nullptr;
}

Routine ActionArangeAttack(Cast cast, Cast::Hits hits)
{
    // Three hits with a delay of 0.2 fall at about 0, 0.2 and 0.4 seconds, and the turn lasts for
    // nearly one more delay, which holds off the next cast's hits.
    for (int hit = 0; hit < hits.count; ++hit) {
        cast.hero.ArangeAttack(hits.box, hits.targets, cast.skill.code, hits.origin);
        // The turn is free a step early, so that hits that come just when it ends are not dropped.
        co_await Seconds(hit + 1 < hits.count ? hits.delay : std::max(hits.delay - PhysicsStep, 0.0));
    }
}

Routine TurnWithHero(Cast cast, Loan effect, double seconds)
{
    for (const double end = Time().Seconds() + seconds; effect && Time().Seconds() < end;) {
        SetFlipX(*effect, cast.hero.figure->IsFlipped());
        co_await NextFrame();
    }
}

} // namespace

COMPONENT(SkillManager);

void SkillManager::OnCreated()
{
    hero = Owner().Get<Fighter>();
    hero->onCast.Listen(*this, [this](const SkillBook::Skill& skill) { Play(skill); });
    Subscribe(*this, PoolDespawn::All, [this] {
        if (effects)
            effects->DespawnAll();
    });
}

void SkillManager::OnDeactivated()
{
    // The routines end before the pool takes its effects back, so that none goes on moving one
    // that was returned.
    for (auto& [name, group] : groups)
        group.Stop();
    if (effects)
        effects->DespawnAll();
    // Or a skill that was cut short would still hold him when he is shown again.
    hero->SkillAnimationDone();
}

void SkillManager::OnDestroyed()
{
    // The pool stands on an object of its own, so it has to be ended by hand.
    if (effects)
        effects->Owner().Destroy();
}

void SkillManager::Play(const SkillBook::Skill& skill)
{
    const SkillScript* script = ScriptOf(skill.code);
    if (!script) {
        LogError("the skill {} has no script", skill.code);
        // With no script nobody would call LetGo, and the hero would stay held.
        return hero->SkillAnimationDone();
    }

    RoutineGroup& group = Group(skill.code);
    if (script->rule == StartRule::Replaces)
        group.Stop();
    // After Replaces the group is idle, so the new run starts; Beside starts in any case, and
    // Ignored only if nothing runs.
    if (script->rule == StartRule::Beside || !group.IsRunning())
        group.StartBeside(script->script({*this, *hero, skill}), {{this, script->step}});
}

void SkillManager::CancelContinueBuffSkill()
{
    for (const SkillScript& script : LastingSkillScripts())
        if (!hero->IsInRoom() || script.code != SkillCode::Tornado)
            CancelBuffSkill(script.code);
    if (!hero->IsInRoom())
        hero->SkillAnimationDone();
}

void SkillManager::CancelBuffSkill(std::string_view code)
{
    // Has to be read before the group is stopped. The other lasting scripts let the hero go before
    // their first wait, but the tornado's does so at its very end, so while it runs he is still
    // held.
    const bool isStillCast = code == SkillCode::Tornado && Group(code).IsRunning();
    Group(code).Stop();
    // Tornados fly in their own group, since they outlast the cast that set them off.
    if (code == SkillCode::Tornado)
        Group(Tornados).Stop();
    if (isStillCast)
        hero->SkillAnimationDone();
    // Told whether or not the skill was running, so an end may come without a beginning.
    if (hero == Fighter::Local())
        Publish(Buff::Ended, BuffCodeOf(code));
}

std::vector<std::string_view> SkillManager::ContinuingSkills()
{
    std::vector<std::string_view> codes;
    for (const SkillScript& script : LastingSkillScripts())
        if (Group(script.code).IsRunning() || (script.code == SkillCode::Tornado && Group(Tornados).IsRunning()))
            codes.push_back(script.code);
    return codes;
}

void SkillManager::TargetSkillEffect(const SkillBook::Skill& skill, Character& target)
{
    Group("target effects").StartBeside(ShowOnTarget({*this, *hero, skill}, target));
}

RoutineGroup& SkillManager::Group(std::string_view name)
{
    // Made on first use and then kept. A map does not move its entries, so a reference stays good
    // while a running script adds further groups.
    return groups.try_emplace(std::string(name), this).first->second;
}

Loan SkillManager::SpawnEffect(std::string_view effect, Vec2 position)
{
    if (!effects) {
        effects = Object::Create("SkillEffects").Add<Pool>();
        if (hero->IsInRoom())
            effects->Owner().SurviveSceneLoads();
    }
    if (!effects->Stocks(effect))
        if (const auto source = Load<Template>(effect))
            effects->Stock(source);
    const Loan loan = effects->Spawn(effect, position);
    if (!loan)
        return {};
    SetFlipX(*loan, hero->figure->IsFlipped());
    // A copy's effects are only seen; their colliders stay off.
    if (Collider* touch = loan->Get<Collider>())
        touch->SetEnabled(hero->IsMine());
    return loan;
}

void Cast::Hit(Hits hits) const
{
    // A group apart from the script's, so that replacing the script does not stop hits that are
    // under way.
    RoutineGroup& turn = Group("hits of " + skill.code);
    if (hits.origin || !turn.IsRunning())
        turn.StartBeside(ActionArangeAttack(*this, hits), {{&manager, Step::Physics}});
}

void Cast::LetGo() const
{
    if (TraitsOf(skill.code).hold == SkillHold::Walks)
        hero.SkillMoveAnimationDone();
    else
        hero.SkillAnimationDone();
}

Loan Cast::Place(std::string_view effect, Vec2 position, Need need) const
{
    return need == Shows && Service<SleepState>().sleepMode ? Loan() : manager.SpawnEffect(effect, position);
}

Loan Cast::Follow(std::string_view effect, Need need) const
{
    const Loan loan = Place(effect, hero.Position(), need);
    if (loan)
        loan->SetParent(&hero.Owner(), Object::Keep::WorldPose);
    return loan;
}

Loan Cast::FollowTurning(std::string_view effect, double seconds) const
{
    const Loan loan = Follow(effect);
    // An empty loan does no harm, as the routine then ends at once.
    Group("turning").StartBeside(TurnWithHero(*this, loan, seconds));
    return loan;
}

double Cast::ShowBuff() const
{
    const std::string code = BuffCodeOf(skill.code);
    if (&hero == Fighter::Local())
        Publish(Buff::Began, code);
    const TableData::BuffInfo* buff = TableManager::Instance()->buffInfoData.Find(code);
    // The table's time goes before the skill's own, which serves where the buff has no row. A copy
    // gets its seconds too, since scripts time themselves by them.
    return buff ? buff->duration : skill.keepSkillTime;
}

} // namespace game
