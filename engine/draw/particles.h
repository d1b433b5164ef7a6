#pragma once

#include "engine/app/clock.h"
#include "engine/app/event.h"
#include "engine/draw/drawable.h"

namespace engine {

/// Throws bursts of like particles. Measures are art pixels, seconds, and degrees counter-clockwise from the right.
struct Emitter {
    /// Each particle rolls its own value. Without `high` there is nothing to roll.
    struct Span {
        float low = 0;
        std::optional<float> high;
        FIELDS(low, high)
    };

    std::vector<SpriteName> sprites; ///< Shown in turn over a particle's life.
    SpriteName reel;                 ///< Short for the `sprites` of this name with 1, 2, 3... added.
    int rounds = 1;                  ///< How often the sprites are run through in a life.
    int count = 1;                   ///< In each burst.
    float delay = 0;
    float stagger = 0; ///< Each particle of a burst comes so much later than the one before.
    float every = 0;   ///< More than 0: it bursts again and again for the `duration`, or for ever in a loop.
    Span life{0.3f};

    Vec2 position;
    Vec2 scatter;    ///< The radii of an oval around `position` in which they are born.
    Vec2 step;       ///< Each particle of a burst is born so far from the one before.
    Vec2 ring;       ///< The radii of an oval along which a burst stands evenly; their flight is as flat as the oval.
    float orbit = 0; ///< How fast they go around the ring.
    float direction = 90;
    float spread = 360; ///< The fan around `direction` that a burst shares out.
    Span speed;
    float drag = 0; ///< A particle comes to rest after `speed / drag` pixels.
    float gravity = 0;

    Span rotation;
    float spin = 0;
    bool aimed = false; ///< Turned the way it was thrown.
    Vec2 scale{1, 1};
    bool additive = false;
    bool behind = false; ///< On the ground, under all figures, whatever the effect's `order`.

    // Curves: values at even distances over a particle's life.
    std::vector<float> size;
    std::vector<float> opacity;
    std::vector<Color> color;

    FIELDS(sprites, reel, rounds, count, delay, stagger, every, life, position, scatter, step, ring, orbit, direction,
           spread, speed, drag, gravity, rotation, spin, aimed, scale, additive, behind, size, opacity, color)
};

/// One of the things that an effect can show, as an animation is for a skeleton.
struct EffectPhase {
    std::string name;
    std::vector<Emitter> emitters;
    float duration = 0;
    bool loops = false;
    std::string next; ///< Begins after `duration`, while the particles of this one live on.
    FIELDS(name, emitters, duration, loops, next)
};

/// An effect made of emitters, in the world or on a canvas. It moves with its object.
/// Its own `emitters`, `duration` and `loops` are the phase without a name.
class Particles : public Drawable {
public:
    /// From the start, also if it is playing. Nothing plays while it is inactive.
    void Play() { Play(firstPhase); }
    /// In place of all that it shows. A name that it lacks is an error and changes nothing.
    void Play(std::string_view phaseName);
    bool HasPhase(std::string_view phaseName) const;
    /// No more particles are born, so that it fades and finishes, even if it loops.
    void Finish();
    /// Its particles vanish at once, and `finished` is not raised.
    void Stop();
    bool IsPlaying() const { return seat.IsTaken(); }

    void Draw(Painter& painter) const override;

    /// The last particle has gone. A listener may replay, hide or destroy the effect.
    Event<> finished;

    std::vector<Emitter> emitters; ///< Later ones are drawn over earlier ones.
    float duration = 0;            ///< How long repeating emitters go on; it may be changed while playing.
    bool loops = false;            ///< They go on until it is stopped.
    std::vector<EffectPhase> phases;
    std::string firstPhase;
    float timeScale = 1;  ///< 0 freezes it.
    bool flipped = false; ///< Effects are drawn facing left; flipped, they face right.
    bool playsOnActivation = true;
    bool returnsToPool = true; ///< When it has finished, if its own object is out of a pool.
    FIELDS(order, emitters, duration, loops, phases, Keyed(firstPhase, "phase"), timeScale, flipped, playsOnActivation,
           returnsToPool)

private:
    friend class ParticleStage;
    class Underlay;

    /// All that is rolled at its birth; the rest follows from its age.
    struct Particle {
        Ticks birth;
        Ticks life;
        Vec2 start;
        Vec2 velocity;
        float direction;
        float rotation;
    };

    /// An emitter at work.
    struct Flock {
        Emitter emitter;
        std::vector<SpritePtr> sprites;
        std::optional<Ticks> nextBurst;
        std::vector<Particle> particles;

        bool IsSpent() const { return !nextBurst && particles.empty(); }
        void Advance(Ticks now, Ticks end);
        void Burst(Ticks birth);
        void Draw(Painter& painter, const Particle& particle, Ticks now) const;
    };

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    const EffectPhase* FindPhase(std::string_view phaseName) const;
    void Begin(const EffectPhase* begun, Ticks at);
    void Advance();
    void DrawFlocks(Painter& painter, bool behind) const;

    Seat seat;
    std::vector<Flock> flocks;
    Ticks age = 0;
    const EffectPhase* phase = nullptr; ///< None for the one without a name.
    Ticks phaseStart = 0;
};

} // namespace engine
