#include "engine/draw/particles.h"

#include "engine/app/random.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

// Turning, scaling and tinting are dear in software, so the same few looks come again and again. Motion stays smooth.
constexpr float LooksInALife = 12;
constexpr float AngleStep = 15;

constexpr uint64_t Seed = 1;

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

float Roll(const Emitter::Span& span, Random& random)
{
    return span.high ? random.Range(span.low, *span.high) : span.low;
}

} // namespace

/// The effects that are playing in one World.
class ParticleStage {
public:
    ParticleStage()
    {
        World::Current().RunAt(Phase::Animation, [this] { playing.ForEach([](Particles& one) { one.Advance(); }); });
    }

    Roster<Particles> playing;
    Random random{Seed}; ///< Its own, so that a fight goes the same way whether effects are shown or not.
};

COMPONENT(Particles);

void Particles::Play()
{
    Stop();
    if (!IsActive())
        return;
    for (const Emitter& emitter : emitters) {
        Flock& flock = flocks.emplace_back(Flock{.emitter = emitter, .nextBurst = ToTicks(emitter.delay)});
        std::ranges::transform(emitter.sprites, std::back_inserter(flock.sprites), FindSprite);
    }
    age = 0;
    Service<ParticleStage>().playing.Add(*this, seat);
}

void Particles::Stop()
{
    flocks.clear();
    Service<ParticleStage>().playing.Remove(seat);
}

void Particles::Draw(Painter& painter) const
{
    for (const Flock& flock : flocks)
        for (const Particle& particle : flock.particles)
            flock.Draw(painter, particle, age);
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

void Particles::Advance()
{
    age += Time().lastFrame;
    for (Flock& flock : flocks)
        flock.Advance(age, ToTicks(duration));
    if (std::ranges::all_of(flocks, &Flock::IsSpent)) {
        Stop();
        finished();
    }
}

void Particles::Flock::Advance(Ticks now, Ticks duration)
{
    while (nextBurst && *nextBurst <= now) {
        Burst(*nextBurst);
        *nextBurst += std::max(ToTicks(emitter.every), FrameTicks);
        if (emitter.every <= 0 || *nextBurst >= duration)
            nextBurst.reset();
    }
    std::erase_if(particles, [now](const Particle& particle) { return now >= particle.birth + particle.life; });
}

void Particles::Flock::Burst(Ticks birth)
{
    Random& random = Service<ParticleStage>().random;
    for (int i = 0; i < emitter.count; ++i) {
        // Each takes its own slice of the fan: pure chance would leave clumps and holes.
        const float slice = (static_cast<float>(i) + random.Range(0.0f, 1.0f)) / static_cast<float>(emitter.count);
        const float direction = emitter.direction + (slice - 0.5f) * emitter.spread;
        particles.push_back({
            .birth = birth,
            .life = ToTicks(Roll(emitter.life, random)),
            .start = emitter.position + random.PointInCircle(1) * emitter.scatter,
            .velocity = Affine::Of({}, direction).xAxis * Roll(emitter.speed, random),
            .rotation = Roll(emitter.rotation, random) + (emitter.aimed ? direction : 0),
        });
    }
}

void Particles::Flock::Draw(Painter& painter, const Particle& particle, Ticks now) const
{
    if (sprites.empty())
        return;
    const Ticks lived = now - particle.birth;
    const auto seconds = static_cast<float>(ToSeconds(lived));
    const float coasted = emitter.drag > 0 ? (1 - std::exp(-emitter.drag * seconds)) / emitter.drag : seconds;
    const Vec2 place = particle.start + particle.velocity * coasted - Vec2{0, emitter.gravity * seconds * seconds / 2};

    const float share = std::floor(LooksInALife * static_cast<float>(lived) / particle.life) / LooksInALife;
    const float angle = AngleStep * std::round((particle.rotation + emitter.spin * seconds) / AngleStep);
    const Vec2 scale = emitter.scale * ValueAt(emitter.size, share, 1.0f);
    const Color tint = ValueAt(emitter.color, share, White).Faded(ValueAt(emitter.opacity, share, 1.0f));
    painter.Draw(sprites[lived * sprites.size() / particle.life], Affine::Of(place, angle, scale),
                 {.tint = tint, .additive = emitter.additive});
}

} // namespace engine
