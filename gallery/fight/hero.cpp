/*
 * Drives the hero by one endless routine, Live, which picks an action, waits until it is over and
 * picks again. The player's orders go before his own hunting: first a skill, then an attack, then
 * steering, and only then the nearest monster. Attack and Cast both go through Perform, which
 * plays the animation and runs their effect when the figure reports a hit. Orders that come in
 * meanwhile wait in members for the next round.
 */
#include "gallery/fight/hero.h"

#include "gallery/fight/effects.h"
#include "gallery/player.h"
#include "game/core/audio_manager.h"

namespace gallery {
namespace {

struct ComboStep {
    std::string_view animation;
    std::string_view effect;
    std::string_view sound;
    double percent;
};

constexpr ComboStep Combo[] = {
    {"attack1s-1", "GallerySlash1", "베기", 100},
    {"attack2s-1", "GallerySlash2", "찌르기", 100},
    {"attack3s-1", "GallerySlash3", "소드크래시휘두르기", 150},
};
constexpr double ComboPatience = 0.8; ///< After so long without a swing it starts over.

constexpr Vec2 ChestOverFeet{0, 0.45f};
constexpr float SightRadius = 30;
// How far he reaches to each side, so IsInReach doubles it for the size of the box. It has to stay
// wider than StandOff: at 0.7 beside the prey he is within 0.95.
constexpr Vec2 Reach{0.95f, 0.35f};
constexpr float StandOff = 0.7f;
constexpr float SwingRadius = 0.6f;
constexpr size_t MostHitBySwing = 4;
constexpr float TurnRadius = 1.8f;
constexpr double SecondsBetweenOwnSkills = 2.5;

constexpr float HastyTimeScale = 1.5f;
constexpr double BlessedFactor = 1.2;

const Monster* NearestMonster(Vec2 point, float radius)
{
    const std::vector<Monster*> found = MonstersAround(point, radius, 1);
    return found.empty() ? nullptr : found.front();
}

} // namespace

GALLERY_COMPONENT(Hero);

void Hero::OnCreated()
{
    agent = Owner().Get<Agent>();
    body = Owner().Get<Body>();
    // Outside Perform onHit is empty, so a stray event does nothing.
    figure->onEvent.Listen(*this, [this](std::string_view, std::string_view event) {
        if (event == "hit" && onHit)
            onHit();
    });
    figure->SetSkins({"body/class0", "head/class0", "sword/class0", "w_item14", "d_item4"});
}

void Hero::OnStarted()
{
    nextOwnSkillAt = Time().Seconds() + SecondsBetweenOwnSkills;
    Start(Live());
}

Routine Hero::Live()
{
    while (true) {
        // Looked up afresh in each round, so that no monster is held on to after it may be gone.
        const Monster* prey = huntsByHimself && !rests ? NearestMonster(Position(), SightRadius) : nullptr;
        if (orderedSkill) {
            // The order is cleared before the cast begins, so one given during the cast is kept
            // for the next round.
            co_await Cast(*std::exchange(orderedSkill, nullptr));
        } else if (std::exchange(attackOrdered, false) || keepsAttacking) {
            co_await Attack();
        } else if (steering != Vec2{}) {
            co_await Walk();
        } else if (!prey) {
            Keep("idle");
            // Each branch has to wait for something; without this the loop would never let the
            // frame end.
            co_await NextFrame();
        } else if (!IsInReach(*prey)) {
            co_await Approach(*prey);
        } else if (const Skill* skill = ChooseSkill()) {
            co_await Cast(*skill);
        } else {
            co_await Attack();
        }
    }
}

/// For one frame, as is the next.
Routine Hero::Walk()
{
    Keep("run");
    Face(Position() + steering);
    body->velocity = steering * agent->speed;
    // Halts him after the frame and also if the routine is ended meanwhile, so he does not slide
    // on once the steering stops.
    const ScopeGuard halt([this] { body->velocity = {}; });
    co_await NextFrame();
}

Routine Hero::Approach(const Monster& prey)
{
    Keep("run");
    // Turning comes first, as Facing() then decides on which side of the prey he stops.
    Face(prey.Position());
    // Beside it, as swords are swung sideways.
    agent->SetDestination(NearestWalkable(prey.Position() + Vec2{Facing().x * StandOff, 0}));
    const ScopeGuard halt([this] { agent->Stop(); });
    co_await NextFrame();
}

Routine Hero::Attack()
{
    // The steps go 0, 1, 2, 0 while the swings follow each other in time, and start at 0 after a
    // longer pause.
    comboStep = Time().Seconds() > comboEndsAt ? 0 : (comboStep + 1) % std::size(Combo);
    const ComboStep& step = Combo[comboStep];

    FaceNearestMonster();
    game::PlaySound(step.sound);
    // The function may capture locals by reference, since Perform drops it before Attack goes on.
    co_await Perform(step.animation, [&] {
        PlayEffect(step.effect, Position(), Facing());
        for (Monster* monster : MonstersAround(Ahead(SwingRadius), SwingRadius, MostHitBySwing))
            Strike(*monster, step.percent);
    });
    // Counted from the end of the swing, so a long animation does not use up the patience.
    comboEndsAt = Time().Seconds() + ComboPatience;
}

Routine Hero::Cast(const Skill& skill)
{
    // The cooldown runs from the start of the cast. An ordered skill also puts off the next one he
    // chooses himself.
    readyAt[&skill] = Time().Seconds() + skill.Info().skillCoolTime;
    nextOwnSkillAt = Time().Seconds() + SecondsBetweenOwnSkills;
    Service<Player>().Count(Deed::Cast);

    // While he is steered, he casts in the direction he is going.
    if (steering == Vec2{})
        FaceNearestMonster();
    game::PlaySound(skill.sound);
    co_await Perform(skill.animation, [&] { skill.act(*this, skill); });
}

Routine Hero::Perform(std::string_view animation, std::function<void()> atHit)
{
    // Set before the animation starts, so that an early hit is not missed. It stays until the end,
    // so an animation with several hits strikes at each.
    onHit = std::move(atHit);
    figure->timeScale = Service<Player>().HasBuff("player_speed") ? HastyTimeScale : 1;
    const ScopeGuard done([this] {
        onHit = nullptr;
        figure->timeScale = 1;
    });
    figure->Play(animation);
    // At 1.5 times the speed, an animation of 0.9 s is over after 0.6 s.
    co_await Seconds(figure->LengthOf(animation) / figure->timeScale);
}

bool Hero::OrderSkill(const Skill& skill)
{
    if (CooldownLeft(skill) > 0)
        return false;
    // A newer order replaces one that is still waiting. The cooldown starts only with the cast
    // itself.
    orderedSkill = &skill;
    return true;
}

double Hero::CooldownLeft(const Skill& skill) const
{
    const auto found = readyAt.find(&skill);
    // A skill that was never cast is ready. Skills are told apart by address, so they must not
    // move in memory.
    return found == readyAt.end() ? 0 : std::max(found->second - Time().Seconds(), 0.0);
}

void Hero::Strike(Monster& monster, double percent)
{
    const Player& player = Service<Player>();
    const double attack = Player::Attack * (player.HasBuff("player_sword_bless") ? BlessedFactor : 1);
    monster.TakeHit(RollBlow(attack, percent), Position());
}

Vec2 Hero::Chest() const
{
    return Position() + ChestOverFeet;
}

/// Of those that are ready, the last of the preset: the strong ones stand there.
const Skill* Hero::ChooseSkill() const
{
    // There is no break, so the last match wins. The exact comparison with 0 works because
    // CooldownLeft cuts off at 0.0. Skills of subtype "M" are left to orders.
    const Skill* chosen = nullptr;
    if (Time().Seconds() >= nextOwnSkillAt)
        for (const Skill* skill : preset)
            if (CooldownLeft(*skill) == 0 && skill->Info().skillSubType != "M")
                chosen = skill;
    return chosen;
}

bool Hero::IsInReach(const Monster& prey) const
{
    return Box::Around(Position(), Reach * 2).Contains(prey.Position());
}

void Hero::Face(Vec2 point)
{
    // A point straight above or below leaves him facing as he was.
    if (point.x != Position().x)
        figure->flipped = point.x > Position().x;
}

void Hero::FaceNearestMonster()
{
    if (const Monster* nearest = NearestMonster(Position(), TurnRadius))
        Face(nearest->Position());
}

void Hero::Keep(std::string_view animation)
{
    // Called every frame while he runs or idles; playing it anew each time would hold the
    // animation at its beginning.
    if (figure->Playing() != animation)
        figure->Play(animation, Repeat::Loop);
}

} // namespace gallery
