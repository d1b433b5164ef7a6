/*
 * Poses figures from their data and holds them to what a player would notice: gear that looks
 * different, blows that land in time, the same picture on a canvas as in the world, and limbs that
 * stay inside the bounds. The tests build figures with Figure, set skins or an animation, and then
 * read the result from Pose or from the stamps that Screen composes. A pose reflects the skins and
 * the animation set before it, so the order of these calls matters.
 */
#include "engine/draw/camera.h"
#include "engine/record/json.h"
#include "engine/skeleton/skeleton.h"
#include "tests/support/test_world.h"

#include <set>

using namespace engine;

namespace {

struct FiguresTest : WorldTest {
    Skeleton& Figure(std::string_view asset)
    {
        Skeleton& figure = Object::Create("Figure").Add<Skeleton>();
        figure.SetData(asset);
        return figure;
    }
};

TEST_F(FiguresTest, EveryPieceOfGearHasAPictureAndChangesTheHero)
{
    Skeleton& hero = Figure("Hero");
    std::set<std::vector<SpritePtr>> outfits;
    // Three kinds of 28 pieces make 84 outfits, with codes from w_item1 to h_item28.
    for (const std::string_view kind : {"w", "d", "h"})
        for (int number = 1; number <= 28; ++number) {
            const std::string code = fmt::format("{}_item{}", kind, number);
            EXPECT_TRUE(HasSprite({"AtlasThumnail", code})) << code;
            hero.SetSkins({code});
            std::vector<SpritePtr> outfit;
            for (const Skeleton::Part& part : hero.Pose())
                outfit.push_back(part.sprite);
            // The insertion fails if an earlier piece already gave the same sprites in the same
            // order, so two pieces that look alike on the hero are caught here.
            EXPECT_TRUE(outfits.insert(outfit).second) << code;
        }
}

TEST_F(FiguresTest, EachStepOfTheComboHitsBeforeTheNextBegins)
{
    const Skeleton& hero = Figure("Hero");
    // An animation without any event gives no time at all, which fails as well.
    for (const std::string_view step : {"attack1s-1", "attack2s-1", "attack3s-1"})
        EXPECT_THAT(hero.FirstEventTime(step), testing::Optional(testing::Lt(0.45f))) << step;
}

TEST_F(FiguresTest, AFigureIsDrawnOnACanvasAsInTheWorld)
{
    const auto drawnAreas = [] {
        std::vector<PixelRect> areas;
        for (const Stamp& stamp : Service<Screen>().Compose().stamps)
            areas.push_back(stamp.area);
        return areas;
    };
    Object::Create("Camera").Add<Camera>();
    const size_t withoutFigure = drawnAreas().size();

    Skeleton& monster = Figure("Monster");
    const auto inTheWorld = drawnAreas();
    // Each part of the pose adds exactly one stamp.
    EXPECT_EQ(inTheWorld.size(), withoutFigure + monster.Pose().size());

    monster.Owner().SetParent(&Object::Create("Canvas").Add<Canvas>().Owner());
    // The areas must agree in number, order and pixels, so moving under a canvas may neither shift
    // nor scale the figure.
    EXPECT_EQ(drawnAreas(), inTheWorld);
}

TEST_F(FiguresTest, NoFigureReachesOutOfItsBounds)
{
    for (const std::string_view asset : {"Hero", "Monster", "Boss"}) {
        Skeleton& figure = Figure(asset);
        const auto data = Load<SkeletonData>(asset);
        Box reach;
        for (const auto& [name, animation] : data->animations) {
            figure.Play(name);
            // Long animations are sampled for their first second only. Frames run before the pose
            // is read, so the first sample is four frames in.
            for (Ticks time = 0; time < std::min(animation.length, TicksPerSecond); time += 4 * FrameTicks) {
                RunFrames(4);
                for (const auto& [skinName, skin] : data->skins) {
                    figure.SetSkins({skinName});
                    for (const Skeleton::Part& part : figure.Pose()) {
                        const Box box = part.place * part.sprite->Bounds();
                        reach = {{std::min(reach.min.x, box.min.x), std::min(reach.min.y, box.min.y)},
                                 {std::max(reach.max.x, box.max.x), std::max(reach.max.y, box.max.y)}};
                    }
                }
            }
        }
        EXPECT_TRUE(figure.Bounds()->Contains(reach.min) && figure.Bounds()->Contains(reach.max))
            << asset << " reaches " << ToJson(reach);
    }
}

} // namespace
