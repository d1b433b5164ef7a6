/*
 * Puts the game's real maps and effects into a test world and checks that fighters stand on
 * walkable ground, the camera sees scenery everywhere, nothing hides a fighter, and pictures are
 * neither missing nor kept too long. The checks on places go through `ForEachPlace`, which dresses
 * a new map for each stage in the tables and destroys it afterwards. They therefore cover new
 * content without being changed, and the trace names the place that failed.
 */
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/pictures.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/agent.h"
#include "game/battle/map_binding.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

Box WorldBounds(const SpriteRenderer& renderer)
{
    // The transforms apply from right to left: pixels are first scaled to world units, then placed
    // by the owner. `Bounds()` has to hold a value here.
    return renderer.Owner().WorldTransform() * Affine::Of({}, 0, Vec2{1, 1} / PixelsPerUnit) * *renderer.Bounds();
}

struct StageMapTest : WorldTest {
    /// Calls `check` for every place, on a map of its own.
    static void ForEachPlace(const std::function<void(Object& map, const MapBinding& binding)>& check)
    {
        for (const auto* place : RealTables().mapInfoData.Where(&TableData::MapInfo::type, "stage")) {
            SCOPED_TRACE(place->code);
            Object& map = Instantiate(place->addressablePath);
            map.Get<MapBinding>()->Dress(place->code);
            check(map, *map.Get<MapBinding>());
            // The map is removed before the next one is made, since `IsWalkable` takes just a
            // position and does not say which map is meant.
            map.Destroy();
        }
    }

    size_t BytesOfPicturesAfterAFrame()
    {
        // The count is taken after a whole frame, stepped and composed, so that it reflects what
        // drawing this frame needs.
        world.Step();
        world.Get<Screen>().Compose();
        return world.Get<Pictures>().BytesHeld();
    }
};

TEST_F(StageMapTest, FightersArePlacedWhereTheyCanWalk)
{
    ForEachPlace([](Object&, const MapBinding& binding) {
        constexpr Vec2 Boss{-4, 0};
        constexpr Vec2 HeroBeforeBoss{2, 0};
        const Box area = binding.randomSpawnArea->Bounds();
        for (const Vec2 place :
             {area.min, area.max, Vec2{}, Boss, HeroBeforeBoss, binding.firstSpawnPos->WorldPosition(),
              binding.secondsSpawnPos->WorldPosition(), binding.thirdSpawnPos->WorldPosition()})
            EXPECT_TRUE(IsWalkable(place)) << place.x << ", " << place.y;
    });
}

// Being a function without a result lets it use `ASSERT_TRUE`, which stops at the first gap in
// this map. The caller goes on, destroys the map and tries the next one.
void ExpectSceneryInAllThatTheCameraSees(Object& map, const MapBinding& binding)
{
    std::vector<Box> pictures;
    for (const SpriteRenderer* renderer : map.FindAll<SpriteRenderer>())
        pictures.push_back(WorldBounds(*renderer));

    const Box seen = binding.bounding->Bounds();
    // The rows and the first column lie slightly inside the edges, where rounding could otherwise
    // put a point outside both the area and the pictures. For an area 10 high, the lowest row is
    // 0.01 above its bottom.
    for (const float share : {0.001f, 0.2f, 0.4f, 0.6f, 0.8f, 0.999f})
        for (float x = seen.min.x + 0.01f, y = std::lerp(seen.min.y, seen.max.y, share); x < seen.max.x; x += 0.987f)
            ASSERT_TRUE(std::ranges::any_of(pictures, [&](const Box& box) { return box.Contains({x, y}); }))
                << x << ", " << y;
}

TEST_F(StageMapTest, TheCameraNeverLooksPastTheScenery)
{
    ForEachPlace(ExpectSceneryInAllThatTheCameraSees);
}

TEST_F(StageMapTest, TheCameraNeverLooksPastADungeonsScenery)
{
    // Maps are found by name here and not through the stage table, so dungeons are covered too.
    // Those without a binding, or still without sprites, are passed over, because a map with no
    // pictures would fail at the first point.
    for (const std::string& name : Service<Assets>().NamesEndingIn(Template::Suffix)) {
        if (!name.starts_with("Map"))
            continue;
        SCOPED_TRACE(name);
        Object& map = Instantiate(name);
        // A stage's map is bare until it is dressed.
        if (const auto* binding = map.Get<MapBinding>(); binding && map.Find<SpriteRenderer>())
            ExpectSceneryInAllThatTheCameraSees(map, *binding);
        map.Destroy();
    }
}

TEST_F(StageMapTest, NothingStandsBeforeAFighter)
{
    ForEachPlace([](Object& map, const MapBinding&) {
        for (const SpriteRenderer* renderer : map.FindAll<SpriteRenderer>()) {
            // Whoever can stand behind a prop at its upper edge would be hidden by it.
            const Vec2 behind{renderer->Owner().WorldPosition().x, WorldBounds(*renderer).max.y};
            const bool covers = IsWalkable(behind) || IsWalkable(renderer->Owner().WorldPosition());
            // An order of 0 or more is taken to be drawn over fighters, so such a prop must have
            // unwalkable ground both at its position and at its upper edge. One with order -1 may
            // stand anywhere.
            EXPECT_FALSE(renderer->order >= 0 && covers) << renderer->Owner().name;
        }
    });
}

TEST_F(StageMapTest, OnlyThePlaceOnScreenIsHeldAsPictures)
{
    Object::Create("Camera").Add<Camera>();
    Object& river = Instantiate("MapHangangRiver");
    river.Get<MapBinding>()->Dress(1);
    const size_t onePlace = BytesOfPicturesAfterAFrame();
    const size_t objects = river.FindAll<SpriteRenderer>().size();
    ASSERT_GT(onePlace, 0);

    // Another place of the same map, then another map while the first waits in its pool.
    river.Get<MapBinding>()->Dress(28);
    // Places need different amounts, hence the 30 percent of room; keeping both places would come
    // to about twice the first. The equal number of renderers shows that dressing again reuses
    // them instead of adding more.
    EXPECT_LT(BytesOfPicturesAfterAFrame(), onePlace * 1.3);
    EXPECT_EQ(river.FindAll<SpriteRenderer>().size(), objects);
    river.SetActive(false);
    Instantiate("MapSubway").Get<MapBinding>()->Dress(2);
    EXPECT_LT(BytesOfPicturesAfterAFrame(), onePlace * 1.3);
}

TEST_F(StageMapTest, APlaceThatWasPreparedOnOtherThreadsLooksTheSame)
{
    Object::Create("Camera").Add<Camera>();
    MapBinding& subway = *Instantiate("MapSubway").Get<MapBinding>();
    subway.Dress(2);
    const Bitmap expected = world.Get<Screen>().TakePicture();
    // Dressing another place in between makes the second `Dress(2)` change the map again instead
    // of finding it as it was.
    subway.Dress(20);

    world.Get<Pictures>().decodesInBackground = true;
    MapBinding::Prepare(2);
    subway.Dress(2);
    // Compared inside `EXPECT_TRUE` so that a failure does not print all the pixels.
    EXPECT_TRUE(world.Get<Screen>().TakePicture().pixels == expected.pixels);
}

TEST_F(StageMapTest, EveryPlaceHasItsPicturesForTheStageList)
{
    for (const auto* place : RealTables().mapInfoData.Where(&TableData::MapInfo::type, "stage"))
        for (const std::string kind : {"bg_stage_header_", "bg_map_thumb_"})
            EXPECT_TRUE(HasSprite({"AtlasStageList", kind + std::to_string(place->code)})) << kind << place->code;
}

using EffectsTest = WorldTest;

TEST_F(EffectsTest, EachPhaseFindsItsSpritesAndEndsUnlessItLoops)
{
    const auto play = [&](Particles& effect, const std::string& phase, bool goesOn) {
        effect.Play(phase);
        // `RunUntil` tells whether the effect ended within 4 seconds, which must be the opposite
        // of `goesOn`: a looping effect that stops fails just as one that should end and does not.
        EXPECT_NE(RunUntil([&] { return !effect.IsPlaying(); }, 4), goesOn) << phase;
    };
    std::vector<std::string> names = Service<Assets>().NamesEndingIn(Template::Suffix);
    std::erase_if(names, [](const std::string& name) { return !name.starts_with("VFX"); });
    // With no names left the loop below would check nothing and still pass.
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        Object& object = Instantiate(name);
        for (Particles* effect : object.FindAll<Particles>()) {
            play(*effect, "", effect->loops);
            // A phase that names a next one hands over to it, so its own `loops` does not tell
            // whether playing ends.
            for (const EffectPhase& phase : effect->phases)
                if (phase.next.empty())
                    play(*effect, phase.name, phase.loops);
        }
        object.Destroy();
    }
}

} // namespace
