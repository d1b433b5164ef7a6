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
    int count = 1;                   ///< In each burst.
    float delay = 0;
    float every = 0; ///< More than 0: it bursts again and again for the effect's `duration`.
    Span life{0.3f};

    Vec2 position;
    Vec2 scatter; ///< The radii of an oval around `position` in which they are born.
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

    // Curves: values at even distances over a particle's life.
    std::vector<float> size;
    std::vector<float> opacity;
    std::vector<Color> color;

    FIELDS(sprites, count, delay, every, life, position, scatter, direction, spread, speed, drag, gravity, rotation,
           spin, aimed, scale, additive, size, opacity, color)
};

/// An effect made of emitters, in the world or on a canvas. It moves with its object, and it always comes to an end.
class Particles : public Drawable {
public:
    /// From the start, also if it is playing. Nothing plays while it is inactive.
    void Play();
    /// Its particles vanish at once, and `finished` is not raised.
    void Stop();
    bool IsPlaying() const { return seat.IsTaken(); }

    void Draw(Painter& painter) const override;

    /// The last particle has gone. A listener may replay, hide or destroy the effect.
    Event<> finished;

    std::vector<Emitter> emitters; ///< Later ones are drawn over earlier ones.
    float duration = 0;            ///< How long repeating emitters go on; it may be changed while playing.
    bool playsOnActivation = true;
    FIELDS(order, emitters, duration, playsOnActivation)

private:
    friend class ParticleStage;

    /// All that is rolled at its birth; the rest follows from its age.
    struct Particle {
        Ticks birth;
        Ticks life;
        Vec2 start;
        Vec2 velocity;
        float rotation;
    };

    /// An emitter at work.
    struct Flock {
        Emitter emitter;
        std::vector<SpritePtr> sprites;
        std::optional<Ticks> nextBurst;
        std::vector<Particle> particles;

        bool IsSpent() const { return !nextBurst && particles.empty(); }
        void Advance(Ticks now, Ticks duration);
        void Burst(Ticks birth);
        void Draw(Painter& painter, const Particle& particle, Ticks now) const;
    };

    void OnActivated() override;
    void OnDeactivated() override;
    void Advance();

    Seat seat;
    std::vector<Flock> flocks;
    Ticks age = 0;
};

} // namespace engine
