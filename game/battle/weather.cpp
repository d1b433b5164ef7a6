#include "engine/app/random.h"
#include "engine/app/world.h"
#include "engine/draw/drawable.h"
#include "engine/scene/template.h"
#include "game/game.h"

namespace game {
namespace {

/// The slowest flake has this share of the full speed, so that some seem farther away than others.
constexpr float SlowestPace = 0.55f;
constexpr double SwaySeconds = 4;

/// Rain, snow, petals or mist: flakes that cross an area for ever, and come in again on the other side.
/// A flake's place follows from the time alone, so those out of sight cost next to nothing. Measures are art pixels.
class Weather : public Drawable {
public:
    void Draw(Painter& painter) const override
    {
        const double now = Time().Seconds();
        for (const Flake& flake : flakes) {
            const double travelled = now * flake.pace;
            const auto swing =
                static_cast<float>(std::sin(travelled * 2 * std::numbers::pi / SwaySeconds + flake.start.x));
            const Vec2 way{Wrapped(flake.start.x + velocity.x * travelled, area.Size().x) + sway * swing,
                           Wrapped(flake.start.y + velocity.y * travelled, area.Size().y)};
            painter.Draw(flake.sprite, Affine::Of(area.min + way));
        }
    }

    std::vector<SpriteName> sprites; ///< The flakes take them in turn.
    int count = 0;
    Box area;
    Vec2 velocity;
    float sway = 0; ///< How far a flake swings to either side.
    FIELDS(order, sprites, count, area, velocity, sway)

private:
    struct Flake {
        SpritePtr sprite;
        Vec2 start;
        float pace;
    };

    static float Wrapped(double way, double length)
    {
        return static_cast<float>(way - std::floor(way / length) * length);
    }

    void OnCreated() override
    {
        if (sprites.empty() || area.Size().x <= 0 || area.Size().y <= 0)
            return;
        for (int i = 0; i < count; ++i)
            flakes.push_back({FindSprite(sprites[i % sprites.size()]), EngineRandom().PointIn({{}, area.Size()}),
                              std::lerp(SlowestPace, 1.0f, float(i) / count)});
    }

    std::vector<Flake> flakes;
};

COMPONENT(Weather);

} // namespace
} // namespace game
