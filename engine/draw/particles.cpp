/*
 * Plays effects by keeping a few rolled values per particle and working out the rest from its age
 * whenever it is drawn. `Play` opens a phase as a set of flocks and enters the effect in the
 * stage's roster; the stage then advances each playing effect in the world's animation phase.
 * Advancing throws the bursts that are due and drops dead particles, and drawing relies on that: a
 * particle that has outlived its life must be gone before its age is divided by its life. All
 * effects share one random generator, so the order of rolls matters.
 */
#include "engine/draw/particles.h"

#include "engine/app/random.h"
#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/pool.h"

namespace engine {
namespace {

// Turning, scaling and tinting are dear in software, so the same few looks come again and again. Motion stays smooth.
constexpr float LooksInALife = 12;
// This leaves 24 angles in a full turn; a rotation of 40 is drawn at 45.
constexpr float AngleStep = 15;

constexpr uint64_t Seed = 1;
constexpr int OrderBehind = -1;
constexpr Ticks Never = std::numeric_limits<Ticks>::max();

// Blends the two values around `share`, which must lie from 0 to 1. With three values, 0.75 gives
// place 1.5, halfway between the second and the third.
template <class T>
T ValueAt(const std::vector<T>& curve, float share, T plain)
{
    if (curve.empty())
        return plain;
    const float place = share * static_cast<float>(curve.size() - 1);
    const auto before = static_cast<size_t>(place);
    const T from = curve[before];
    const T to = curve[std::min(before + 1, curve.size() - 1)];
    if constexpr (std::same_as<T, float>)
        return std::lerp(from, to, place - std::floor(place));
    else
        return Lerp(from, to, place - std::floor(place));
}

// Takes nothing from `random` when `high` is missing, so giving a span a `high` shifts all later
// rolls.
float Roll(const Emitter::Span& span, Random& random)
{
    return span.high ? random.Range(span.low, *span.high) : span.low;
}

Vec2 Heading(float degrees)
{
    return Affine::Of({}, degrees).xAxis;
}

float AngleOf(Vec2 heading)
{
    return std::atan2(heading.y, heading.x) / Radians(1);
}

// The reel's pictures follow the listed sprites and end at the first missing number: with 1, 2 and
// 4 there, only 1 and 2 are shown.
std::vector<SpritePtr> SpritesOf(const Emitter& emitter)
{
    std::vector<SpritePtr> sprites;
    std::ranges::transform(emitter.sprites, std::back_inserter(sprites), FindSprite);
    if (emitter.reel.name.empty())
        return sprites;
    // The first picture is asked for in any case, so that a misspelt reel is reported.
    for (int number = 1;; ++number) {
        const SpriteName picture{emitter.reel.atlas, emitter.reel.name + std::to_string(number)};
        if (number > 1 && !HasSprite(picture))
            return sprites;
        sprites.push_back(FindSprite(picture));
    }
}

} // namespace

/// The effects that are playing in one World.
class ParticleStage {
public:
    ParticleStage()
    {
        World::Current().RunAt(Phase::Animation, [this] { playing.ForEach([](Particles& one) { one.Advance(); }); });
    }

    // `Advance` can take its own effect off this roster, and a listener can enter one, while
    // `ForEach` is still going through it.
    Roster<Particles> playing;
    Random random{Seed}; ///< Its own, so that a fight goes the same way whether effects are shown or not.
};

/// Draws the emitters that lie behind the figures, which takes a place of its own in the order of drawing.
class Particles::Underlay : public Drawable {
public:
    Underlay() { order = OrderBehind; }

    void Draw(Painter& painter) const override { Owner().Get<Particles>()->DrawFlocks(painter, true); }
};

COMPONENT(Particles);

void Particles::Play(std::string_view phaseName)
{
    if (!phaseName.empty() && !HasPhase(phaseName))
        return LogError("The effect {} has no phase {}", Owner().name, phaseName);
    Stop();
    if (!IsActive())
        return;
    age = 0;
    // An empty name normally finds no phase, and null stands for the effect's own emitters.
    Begin(FindPhase(phaseName), 0);
    Service<ParticleStage>().playing.Add(*this, seat);
}

bool Particles::HasPhase(std::string_view phaseName) const
{
    return FindPhase(phaseName) != nullptr;
}

// Without a phase there is no `next` to go on to, so `Advance` only waits for the living
// particles.
void Particles::Finish()
{
    phase = nullptr;
    for (Flock& flock : flocks)
        flock.nextBurst.reset();
}

void Particles::Stop()
{
    flocks.clear();
    Service<ParticleStage>().playing.Remove(seat);
}

void Particles::Draw(Painter& painter) const
{
    DrawFlocks(painter, false);
}

void Particles::DrawFlocks(Painter& painter, bool behind) const
{
    if (Owner().opacity <= 0)
        return;
    painter.Transformed(Affine::Of({}, 0, {flipped ? -1.0f : 1.0f, 1}), 1, [&] {
        for (const Flock& flock : flocks)
            if (flock.emitter.behind == behind)
                for (const Particle& particle : flock.particles)
                    flock.Draw(painter, particle, age);
    });
}

// Checked once, so an emitter that turns `behind` later is drawn only if another one already was
// at creation.
void Particles::OnCreated()
{
    const auto anyBehind = [](const std::vector<Emitter>& some) { return std::ranges::any_of(some, &Emitter::behind); };
    if (anyBehind(emitters) || std::ranges::any_of(phases, anyBehind, &EffectPhase::emitters))
        Owner().Add<Underlay>();
}

void Particles::OnActivated()
{
    Drawable::OnActivated();
    if (playsOnActivation)
        Play();
}

void Particles::OnDeactivated()
{
    Stop();
    Drawable::OnDeactivated();
}

// The pointer leads into `phases` and is kept while the phase plays, so that vector must not
// change meanwhile. Of two phases with one name, the first is found.
const EffectPhase* Particles::FindPhase(std::string_view phaseName) const
{
    const auto found = std::ranges::find(phases, phaseName, &EffectPhase::name);
    return found == phases.end() ? nullptr : &*found;
}

// `at` is in the effect's own age. Flocks copy their emitters, so changes to an emitter show only
// from the next beginning. Older flocks with living particles stay in front and are drawn
// underneath.
void Particles::Begin(const EffectPhase* begun, Ticks at)
{
    Finish();
    std::erase_if(flocks, std::mem_fn(&Flock::IsSpent));
    phase = begun;
    phaseStart = at;
    for (const Emitter& emitter : phase ? phase->emitters : emitters)
        flocks.push_back({.emitter = emitter, .sprites = SpritesOf(emitter), .nextBurst = at + ToTicks(emitter.delay)});
}

void Particles::Advance()
{
    age += std::llround(static_cast<double>(Time().lastFrame) * std::max(timeScale, 0.0f));
    const bool goesOn = phase ? phase->loops : loops;
    const Ticks phaseEnd = phaseStart + ToTicks(phase ? phase->duration : duration);
    for (Flock& flock : flocks)
        flock.Advance(age, goesOn ? Never : phaseEnd);

    if (const EffectPhase* next = phase ? FindPhase(phase->next) : nullptr) {
        if (age < phaseEnd)
            return;
        // Begins at the planned end, not at the current age, so that lateness doesn't add up. If
        // the end was 60 and the age is 63, a burst without delay is born at 60 and is already 3
        // ticks old.
        Begin(next, phaseEnd);
        for (Flock& flock : flocks)
            flock.Advance(age, Never);
    } else if (std::ranges::all_of(flocks, &Flock::IsSpent)) {
        // The effect leaves the roster before listeners hear of it, so that they can replay it.
        // They may also destroy it, hence the `Ref`; a replayed effect must not go back to the
        // pool.
        Stop();
        const Ref<Particles> self = this;
        finished();
        if (self && returnsToPool && !IsPlaying())
            Pool::Despawn(Owner());
    }
}

void Particles::Flock::Advance(Ticks now, Ticks end)
{
    // One long frame can owe several bursts, and each gets its own due time as birth. The step is
    // at least `FrameTicks`, or a tiny `every` that rounds to 0 would loop for ever.
    while (nextBurst && *nextBurst <= now) {
        Burst(*nextBurst);
        *nextBurst += std::max(ToTicks(emitter.every), FrameTicks);
        // The end itself is excluded: with `every` 0.5 and a duration of 1, bursts come at 0 and
        // 0.5. The first burst is not held to the end.
        if (emitter.every <= 0 || *nextBurst >= end)
            nextBurst.reset();
    }
    std::erase_if(particles, [now](const Particle& particle) { return now >= particle.birth + particle.life; });
}

void Particles::Flock::Burst(Ticks birth)
{
    Random& random = Service<ParticleStage>().random;
    const bool onRing = emitter.ring.x > 0;
    // A ring of 40 by 20 gives 1 and 0.5, so what is thrown straight up flies half as fast as what
    // is thrown sideways.
    const Vec2 flatness{1, onRing ? emitter.ring.y / emitter.ring.x : 1};
    for (int i = 0; i < emitter.count; ++i) {
        // Each takes its own slice of the fan: pure chance would leave clumps and holes.
        const auto number = static_cast<float>(i);
        // On a ring each stands in the middle of its slice: four over 360 degrees around 90 get
        // -45, 45, 135 and 225.
        const float slice = (number + (onRing ? 0.5f : random.Range(0.0f, 1.0f))) / static_cast<float>(emitter.count);
        const float direction = emitter.direction + (slice - 0.5f) * emitter.spread;
        const Vec2 heading = Heading(direction) * flatness;
        // Braced values are evaluated in order, so life, scatter, speed and rotation are rolled in
        // this sequence.
        particles.push_back({
            .birth = birth + ToTicks(emitter.stagger) * i,
            .life = ToTicks(Roll(emitter.life, random)),
            .start = emitter.position + emitter.step * number + random.PointInCircle(1) * emitter.scatter,
            .velocity = heading * Roll(emitter.speed, random),
            .direction = direction,
            .rotation = Roll(emitter.rotation, random) + (emitter.aimed ? AngleOf(heading) : 0),
        });
    }
}

void Particles::Flock::Draw(Painter& painter, const Particle& particle, Ticks now) const
{
    // Staggered particles are already in the list before their birth.
    if (sprites.empty() || now < particle.birth)
        return;
    const Ticks lived = now - particle.birth;
    const auto seconds = static_cast<float>(ToSeconds(lived));
    // The seconds of full speed that would carry it as far as its slowing flight has. With a drag
    // of 2, one second counts as about 0.43, and the limit is 0.5.
    const float coasted = emitter.drag > 0 ? (1 - std::exp(-emitter.drag * seconds)) / emitter.drag : seconds;
    const Vec2 onRing = Heading(particle.direction + emitter.orbit * seconds) * emitter.ring;
    const Vec2 place =
        particle.start + onRing + particle.velocity * coasted - Vec2{0, emitter.gravity * seconds * seconds / 2};

    // Rounds down to twelfths: 130 ticks of a life of 600 give 2/12. The highest share is 11/12,
    // so a curve's last value is approached but not reached.
    const float share = std::floor(LooksInALife * static_cast<float>(lived) / particle.life) / LooksInALife;
    const float angle = AngleStep * std::round((particle.rotation + emitter.spin * seconds) / AngleStep);
    const Vec2 scale = emitter.scale * ValueAt(emitter.size, share, 1.0f);
    const Color tint = ValueAt(emitter.color, share, White).Faded(ValueAt(emitter.opacity, share, 1.0f));
    // Multiplied before dividing, as whole numbers would otherwise give 0. With 4 sprites, 2
    // rounds and 50 of 80 ticks lived, 400 / 80 is 5, which is the second sprite in the second
    // round.
    const size_t picture = lived * sprites.size() * emitter.rounds / particle.life % sprites.size();
    painter.Draw(sprites[picture], Affine::Of(place, angle, scale), {.tint = tint, .additive = emitter.additive});
}

} // namespace engine
