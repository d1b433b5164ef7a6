/*
 * Acts out the life of a pooled monster as routines of one group, doing, so that it does one thing
 * at a time. Appear sets up each new life and starts Live, which loops over strolling, chasing and
 * snapping. TakeHit breaks into whatever runs and puts Die in its place, or Reel, which leads back
 * to Live. Contact events only set touchesHero, which the routines read.
 */
#include "gallery/fight/monster.h"

#include "engine/app/random.h"
#include "gallery/fight/effects.h"
#include "gallery/fight/hunt.h"
#include "game/core/audio_manager.h"

namespace gallery {
namespace {

constexpr double GrowSeconds = 0.25;
constexpr float StrollDistance = 2.2f;
constexpr float LeastRest = 0.6f;
constexpr float MostRest = 2.4f;
constexpr double LongestWalk = 3;
constexpr double SecondsBetweenSnaps = 0.9;

constexpr double KnockSeconds = 0.12;
constexpr double ReelSeconds = 0.2;
constexpr double FlashSeconds = 0.16;
constexpr Vec2 NumberOverBar{0, 0.16f};

} // namespace

GALLERY_COMPONENT(Monster);

void Monster::OnCreated()
{
    agent = Owner().Get<Agent>();
    collider = Owner().Get<Collider>();
}

void Monster::Appear(const game::TableData::MonsterInfo& newKind, double newHp)
{
    kind = &newKind;
    hp = fullHp = newHp;

    figure->SetSkins({kind->skinName});
    // From here on, undoes what the last life may have left: a broken-off flash, a hidden
    // overhead, and the agent and collider that Die switched off.
    figure->flash = 0;
    figure.Owner().scale = {};
    ScaleTo(figure.Owner(), {1, 1}, GrowSeconds, {Ease::OutBack});
    overhead->position = {kind->hp_x, kind->hp_y};
    overhead.SetActive(true);
    bar->SetValue(1);
    agent->SetEnabled(true);
    collider->SetEnabled(true);
    doing.Restart(Live());
}

void Monster::OnContactEnter(Collider& other)
{
    if (other.Owner().Get<Hero>())
        touchesHero = true;
}

void Monster::OnContactExit(Collider& other)
{
    if (other.Owner().Get<Hero>())
        touchesHero = false;
}

Routine Monster::Live()
{
    const Hunt& hunt = *Hunt::Instance();
    while (true) {
        if (touchesHero) {
            co_await Snap();
        } else if (chases) {
            co_await WalkTo(hunt.hero->Position());
        } else {
            co_await WalkTo(hunt.ground.Nearest(Position() + EngineRandom().PointInCircle(StrollDistance)));
            co_await Seconds(EngineRandom().Range(LeastRest, MostRest));
        }
    }
}

Routine Monster::WalkTo(Vec2 goal)
{
    Face(goal);
    figure->Play("walk", Repeat::Loop);
    agent->SetDestination(NearestWalkable(goal));
    // Runs as well when a blow ends this routine halfway; otherwise the agent would go on steering
    // against the knock.
    const ScopeGuard halt([this] { agent->Stop(); });

    // Others may be standing on the goal.
    const double givesUpAt = Time().Seconds() + LongestWalk;
    // Gives the agent a frame with its new destination before it is asked about arrival, and keeps
    // Live from looping without a pause.
    co_await NextFrame();
    co_await Until([&] { return agent->HasArrived() || touchesHero || Time().Seconds() >= givesUpAt; });
    figure->Play("idle", Repeat::Loop);
}

// Only for show: the snap takes nothing from the hero.
Routine Monster::Snap()
{
    Face(Hunt::Instance()->hero->Position());
    figure->Play("attack");
    figure->Queue("idle", Repeat::Loop);
    co_await Seconds(figure->LengthOf("attack") + SecondsBetweenSnaps);
}

void Monster::TakeHit(const Blow& blow, Vec2 from)
{
    // A second hit during the death animation would otherwise restart Die and could bury the
    // monster twice.
    if (IsDead())
        return;
    hp -= blow.damage;
    bar->SetValue(HpShare());
    ShowDamage(blow, overhead->WorldPosition() + NumberOverBar);
    PlayEffect(blow.critical ? "VFXCriticalAura" : "VFXSwordAura", Chest());
    game::PlaySound(blow.critical ? "기본공격치명타격음" : "기본공격타격음");

    Face(from);
    flashing.Restart(Flash());
    // IsDead now takes this blow into account. Struck from (1, 0) while at (3, 0), a survivor with
    // the default knock is pushed by (0.22, 0).
    doing.Restart(IsDead() ? Die() : Reel((Position() - from).Normalized() * knock));
}

Routine Monster::Flash()
{
    co_await Animate(FlashSeconds, Ease::InQuad, [this](float share) { figure->flash = 1 - share; });
}

Routine Monster::Reel(Vec2 push)
{
    figure->Play("hit");
    const Vec2 from = Position();
    const Vec2 to = NearestWalkable(from + push);
    co_await Animate(KnockSeconds, Ease::OutQuad, [=, this](float share) { Owner().position = Lerp(from, to, share); });
    co_await Seconds(ReelSeconds);
    // Does not return, as Live has no end; the next Restart of doing ends both.
    co_await Live();
}

Routine Monster::Die()
{
    collider->SetEnabled(false);
    agent->SetEnabled(false);
    overhead.SetActive(false);
    figure->Play("die");
    co_await Seconds(figure->LengthOf("die") / 2);

    PlayEffect(deathEffect, Owner().position);
    game::PlaySound("몬스터데스");
    // Has to come before the despawn, because Bury still reads the position and compares the
    // monster with the boss on loan.
    Hunt::Instance()->Bury(*this);
    co_await Seconds(figure->LengthOf("die") / 2);
    Pool::Despawn(Owner());
}

std::vector<Monster*> MonstersAround(Vec2 center, float radius, size_t most)
{
    std::vector<Monster*> monsters;
    // Every collider found here needs a Monster on its object, as the sort reads each one's
    // position.
    for (const Collider* body : OverlapCircle(center, radius, "monster"))
        monsters.push_back(body->Owner().Get<Monster>());
    std::ranges::stable_sort(monsters, {}, [&](const Monster* one) { return Distance(one->Position(), center); });
    // Only shortens: five found with a limit of four lose the farthest, and two stay two.
    monsters.resize(std::min(monsters.size(), most));
    return monsters;
}

} // namespace gallery
