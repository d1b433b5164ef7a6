#include "engine/asset/assets.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/agent.h"
#include "game/battle/map_binding.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

/// Monsters come back anywhere within this distance of the origin.
constexpr float RespawnRadius = 7.8f;

struct StageMapTest : WorldTest, testing::WithParamInterface<const char*> {
    Object& map = Instantiate(GetParam());
    MapBinding& binding = *map.Get<MapBinding>();
};

TEST_P(StageMapTest, FightersArePlacedWhereTheyCanWalk)
{
    const Box area = binding.randomSpawnArea->Bounds();
    std::vector<Vec2> places{area.min, area.max, {area.min.x, area.max.y}, {area.max.x, area.min.y}};
    for (const View<>& point :
         {binding.firstSpawnPos, binding.secondsSpawnPos, binding.thirdSpawnPos, View<>(binding.arrivalPos)})
        places.push_back(point->WorldPosition());
    for (float degrees = 0; degrees < 360; degrees += 5)
        places.push_back(Affine::Of({}, degrees).xAxis * RespawnRadius);

    for (const Vec2 place : places)
        EXPECT_TRUE(IsWalkable(place)) << place.x << ", " << place.y;
}

TEST_P(StageMapTest, TheCameraNeverLooksPastTheScenery)
{
    binding.Dress(1);
    std::vector<Box> pictures;
    for (const SpriteRenderer* renderer : map.FindAll<SpriteRenderer>()) {
        const Affine toWorld = renderer->Owner().WorldTransform() * Affine::Of({}, 0, Vec2{1, 1} / PixelsPerUnit);
        pictures.push_back(toWorld * FindSprite(renderer->sprite)->Bounds());
    }

    const Box seen = binding.bounding->Bounds();
    for (float y = seen.max.y - 0.01f; y > seen.min.y; y -= 0.98f)
        for (float x = seen.min.x + 0.01f; x < seen.max.x; x += 0.99f)
            ASSERT_TRUE(std::ranges::any_of(pictures, [&](const Box& box) { return box.Contains({x, y}); }))
                << x << ", " << y;
}

INSTANTIATE_TEST_SUITE_P(All, StageMapTest, testing::Values("MapGyeongbokgung", "MapSubway", "MapHangangRiver"));

using EffectsTest = WorldTest;

TEST_F(EffectsTest, EachPhaseFindsItsSpritesAndEndsUnlessItLoops)
{
    const auto play = [&](Particles& effect, const std::string& phase, bool goesOn) {
        effect.Play(phase);
        EXPECT_NE(RunUntil([&] { return !effect.IsPlaying(); }, 4), goesOn) << phase;
    };
    std::vector<std::string> names = Service<Assets>().NamesEndingIn(Template::Suffix);
    std::erase_if(names, [](const std::string& name) { return !name.starts_with("VFX"); });
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        Object& object = Instantiate(name);
        for (Particles* effect : object.FindAll<Particles>()) {
            play(*effect, "", effect->loops);
            for (const EffectPhase& phase : effect->phases)
                if (phase.next.empty())
                    play(*effect, phase.name, phase.loops);
        }
        object.Destroy();
    }
}

} // namespace
