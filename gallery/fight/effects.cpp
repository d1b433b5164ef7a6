/*
 * Brings effects, damage numbers and coins onto the field and sees that they go back to the pool.
 * Spawn serves all three. Effects and numbers start a GiveBackWhen on one of their own components,
 * which returns the loan when the particles or the clip have ended; a coin returns when the hero
 * touches it. The numbers on their way up are also kept in a shared list, by which ShowDamage
 * finds a free place for the next.
 */
#include "gallery/fight/effects.h"

#include "engine/app/random.h"
#include "engine/asset/assets.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/widget/clips.h"
#include "engine/widget/label.h"
#include "gallery/fight/hunt.h"
#include "gallery/player.h"
#include "game/core/audio_manager.h"

namespace gallery {
namespace {

constexpr Vec2 RoomOfNumber{1, 0.22f};

constexpr Box CoinScatter{{-0.7f, -0.3f}, {0.7f, 0.3f}};
constexpr float CoinHop = 0.55f;
constexpr double CoinHopSeconds = 0.4;
constexpr float CoinLeastRest = 0.15f;
constexpr float CoinMostRest = 0.45f;
constexpr float CoinAcceleration = 22;
constexpr double CoinFrameSeconds = 0.08;
constexpr int CoinFrames = 4;

class Coin : public Component {
public:
    void Drop(double worth)
    {
        gold = worth;
        // Both routines end when the coin is deactivated, so one that comes out of the pool again
        // starts without leftovers of its last flight.
        Start(Fly(), Step::Frame, EndsOn::Deactivation);
        Start(Spin(), Step::Frame, EndsOn::Deactivation);
    }

    VIEWS(face)

private:
    Routine Fly()
    {
        Collider& collider = *Owner().Get<Collider>();
        // While it hops and rests the coin touches nothing, so a hero who stands in the midst of
        // it cannot earn it at once.
        collider.SetEnabled(false);
        const Vec2 from = Owner().position;
        const Vec2 to = from + EngineRandom().PointIn(CoinScatter);
        // The sine adds an arc to the straight way: 0 at the start, 0.55 halfway, 0 at the end.
        co_await Animate(CoinHopSeconds, Ease::Linear, [=, this](float share) {
            Owner().position = Lerp(from, to, share) + Vec2{0, CoinHop * std::sin(Radians(180 * share))};
        });
        // The rest differs from coin to coin, so they do not set off together.
        co_await Seconds(EngineRandom().Range(CoinLeastRest, CoinMostRest));

        collider.SetEnabled(true);
        // Has no end of its own: contact with the hero despawns the coin. The speed grows by 22 a
        // second, so it is 11 after half a second, and the goal is read anew each frame because
        // the hero moves.
        for (float speed = 0;; speed += CoinAcceleration * Time().Delta()) {
            const Vec2 goal = Hunt::Instance()->hero->Chest();
            Owner().position = MoveTowards(Owner().position, goal, speed * Time().Delta());
            co_await NextFrame();
        }
    }

    Routine Spin()
    {
        for (int frame = EngineRandom().Range(0, CoinFrames);; ++frame) {
            face->sprite.name = fmt::format("coin{}", frame % CoinFrames + 1);
            co_await Seconds(CoinFrameSeconds);
        }
    }

    void OnContactEnter(Collider& other) override
    {
        if (!other.Owner().Get<Hero>())
            return;
        Service<Player>().Earn(&Purse::gold, gold);
        game::PlaySound(game::Sfx::Get);
        Pool::Despawn(Owner());
    }

    View<SpriteRenderer> face;
    double gold = 0;
};

struct Numbers {
    std::vector<Loan> rising;
};

// Takes both by value, since the routine outlives the call that starts it.
Routine GiveBackWhen(Loan loan, Until over)
{
    co_await over;
    loan.GiveBack();
}

} // namespace

GALLERY_COMPONENT(Coin);

Loan Spawn(std::string_view name, Vec2 at)
{
    Pool& pool = *Hunt::Instance()->pool;
    // If the template cannot be loaded, nothing is stocked, which is why PlayEffect allows for an
    // empty loan.
    if (!pool.Stocks(name))
        if (auto source = Load<Template>(name))
            pool.Stock(std::move(source));
    return pool.Spawn(name, at);
}

Loan PlayEffect(std::string_view name, Vec2 at, Vec2 scale)
{
    const Loan effect = Spawn(name, at);
    if (Particles* particles = effect ? effect->Find<Particles>() : nullptr) {
        effect->scale = scale;
        particles->Start(GiveBackWhen(effect, Until([particles] { return !particles->IsPlaying(); })));
    }
    return effect;
}

void ShowDamage(const Blow& blow, Vec2 at)
{
    // All rise at one speed, so one that starts clear of the others stays so.
    std::vector<Loan>& rising = Service<Numbers>().rising;
    // Loans that were given back have to go first, as the check below follows each one to its
    // object.
    std::erase_if(rising, [](const Loan& number) { return !number; });
    const auto isInTheWay = [&](const Loan& other) {
        return Box::Around(at, RoomOfNumber * 2).Contains(other->DrawnTransform().origin);
    };
    // A number is in the way within 1 sideways and 0.22 up or down. The new one moves up by 0.11
    // at a time until none is.
    while (std::ranges::any_of(rising, isInTheWay))
        at.y += RoomOfNumber.y / 2;

    // A copy of the loan, not a reference into the vector, which may move its elements when it
    // grows.
    const Loan number = rising.emplace_back(Spawn(blow.critical ? "GalleryCritical" : "GalleryDamage", at));
    number->Find<Label>()->SetText(DamageText(blow.damage));
    Clips& clips = *number->Get<Clips>();
    clips.Start(GiveBackWhen(number, clips.Play("rise").Finished()));
}

void ScatterCoins(Vec2 at, int count, double goldEach)
{
    for (int i = 0; i < count; ++i)
        Spawn("GalleryCoin", at)->Get<Coin>()->Drop(goldEach);
}

} // namespace gallery
