#include "engine/motion/agent.h"
#include "engine/motion/body.h"
#include "game/core/audio_manager.h"
#include "game/skills/skill_manager.h"

// The skills that leave something behind. Each undoes itself when its routine ends, by its time or by being stopped.
// What the frost, the dragon and the tornado do to a monster is the monster's business: it knows them by their tags.

namespace game {
namespace {

constexpr double SpeedFadeSeconds = 1; ///< The haste is over so long before its icon and its effect.
constexpr float TornadoSpeed = 115 * PhysicsStep;
constexpr float TornadoReachBeyondField = 1;

/// Raises a flag of the fighter's for as long as the guard lives.
auto Raise(bool& flag)
{
    flag = true;
    return ScopeGuard([&flag] { flag = false; });
}

/// Plays a sound until the guard ends.
auto Sounding(std::string_view id)
{
    PlaySound(id);
    return ScopeGuard([id] {
        if (AudioManager* audio = AudioManager::Existing())
            audio->Stop(id);
    });
}

Routine SpeedBuff(Cast cast)
{
    const double duration = cast.ShowBuff();
    const auto effect = Keep(cast.FollowTurning("VFXSpeedUp", duration));
    cast.LetGo();
    {
        const auto haste = Raise(cast.hero.buffs.isActiveAtkSpeedUp);
        const auto sound = Sounding("소드부스터On");
        co_await Seconds(duration - SpeedFadeSeconds);
    }
    PlaySound("소드부스터OFF");
    co_await Seconds(SpeedFadeSeconds);
}

Routine Linoleum(Cast cast)
{
    const auto frost = Keep(cast.Follow("SkillLinoleum", Cast::Touches));
    const auto sound = Sounding("매직부스터");
    cast.LetGo();
    co_await Seconds(cast.ShowBuff());
}

Routine SwordBless(Cast cast)
{
    cast.ShowBuff();
    const auto effect = Keep(cast.Follow("VFXSwordBless"));
    const auto blessing = Raise(cast.hero.buffs.isAtkBuff);
    PlaySound("소드코어");
    cast.LetGo();
    co_await Seconds(cast.skill.keepSkillTime);
}

Routine ShadowAlter(Cast cast)
{
    cast.ShowBuff();
    PlaySound("헬퍼");
    cast.Follow("VFXShadowClone");
    cast.hero.figure->ShowShadowClone(true);
    const ScopeGuard hide([&] { cast.hero.figure->ShowShadowClone(false); });
    const auto helper = Raise(cast.hero.buffs.isShadowAlter);
    cast.LetGo();
    co_await Seconds(cast.skill.keepSkillTime);
}

Routine DefaultDragon(Cast cast)
{
    const auto dragon = Keep(cast.Follow("SkillDragon", Cast::Touches));
    const auto upgrade = Raise(cast.hero.buffs.hasDefaultDragonBuff);
    cast.LetGo();
    co_await Seconds(cast.ShowBuff());
}

Vec2 TornadoDirection(const Fighter& hero)
{
    if (hero.IsManualMode() || hero.IsInRoom())
        return hero.Steering() != Vec2{} ? hero.Steering() : hero.figure->Facing();
    return {hero.SavedDirection() && hero.SavedDirection()->x > 0 ? 1.0f : -1.0f, 0};
}

/// Straight on, until its time is up or it has left the field.
Routine MoveTornado(Cast cast)
{
    const Loan tornado = cast.Place("SkillTornado", cast.hero.Position(), Cast::Touches);
    if (!tornado)
        co_return;
    const auto kept = Keep(tornado);
    const auto sound = Sounding("토네이도휘두르기");
    const double end = Time().Seconds() + cast.skill.keepSkillTime;

    tornado->Get<Body>()->velocity = {};
    const std::optional<Vec2> direction =
        co_await cast.hero.SharedAim(cast.skill.code, TornadoDirection(cast.hero), cast.skill.keepSkillTime);
    if (tornado && direction)
        tornado->Get<Body>()->velocity = *direction * TornadoSpeed;

    co_await Until([&] {
        return !tornado || Time().Seconds() >= end ||
               Distance(tornado->WorldPosition(), NearestWalkable(tornado->WorldPosition())) > TornadoReachBeyondField;
    });
}

Routine Tornado(Cast cast)
{
    if (Arena* arena = Arena::Current())
        arena->tornadoCount = 0;
    cast.Animate(HeroAnimation::Attack1, 3);
    co_await Seconds(0.13);
    cast.Animate(HeroAnimation::Attack3, 3);
    co_await Seconds(0.1);
    cast.Group(Tornados).StartBeside(MoveTornado(cast));
    co_await Seconds(0.3);
    cast.LetGo();
}

constexpr SkillScript Scripts[] = {
    {SkillCode::Speed, SpeedBuff, StartRule::Replaces},
    {SkillCode::Linoleum, Linoleum, StartRule::Replaces},
    {SkillCode::SwordBless, SwordBless, StartRule::Replaces},
    {SkillCode::ShadowAlter, ShadowAlter, StartRule::Replaces},
    {SkillCode::DefaultDragon, DefaultDragon, StartRule::Replaces},
    {SkillCode::Tornado, Tornado, StartRule::Replaces, Step::Physics},
};

} // namespace

std::span<const SkillScript> LastingSkillScripts()
{
    return Scripts;
}

} // namespace game
