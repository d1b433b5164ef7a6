#include "engine/draw/pictures.h"

#include "engine/scene/scene.h"
#include "tests/support/test_world.h"

#include <thread>

using namespace engine;

namespace {

using PicturesTest = WorldTest;

TEST_F(PicturesTest, ANewSceneLetsGoOfAllThatItDoesNotShow)
{
    Pictures& pictures = Service<Pictures>();
    const auto draw = [&](const char* name) {
        return std::weak_ptr(pictures.OfSprite(*FindSprite({"AtlasLogo", name}), 1));
    };
    const auto left = draw("studio");
    const auto kept = draw("icon");
    pictures.EndFrame();
    pictures.EndFrame();
    EXPECT_FALSE(left.expired());

    Service<Assets>().AddFile("Empty.json", "{}");
    Service<Scene>().Load("Empty");
    draw("icon");
    pictures.EndFrame();
    EXPECT_TRUE(left.expired());
    EXPECT_FALSE(kept.expired());
}

TEST_F(PicturesTest, OfSeveralNewPagesAFrameDecodesOneAndTheOthersFollow)
{
    std::map<std::string, SpritePtr> oneOfEachPage;
    for (const std::string& name : SpriteNamesIn("AtlasIcon")) {
        const SpritePtr sprite = FindSprite({"AtlasIcon", name});
        oneOfEachPage[sprite->page] = sprite;
    }
    ASSERT_GT(oneOfEachPage.size(), 1);

    Pictures& pictures = Service<Pictures>();
    pictures.decodesInBackground = true;
    pictures.EndFrame();
    const auto drawnInAFrame = [&] {
        size_t drawn = 0;
        for (const auto& [page, sprite] : oneOfEachPage)
            drawn += !pictures.OfSprite(*sprite, 1)->pixels.empty();
        pictures.EndFrame();
        return drawn;
    };
    EXPECT_EQ(drawnInAFrame(), 1);
    for (int wait = 0; wait < 10'000 && drawnInAFrame() < oneOfEachPage.size(); ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(drawnInAFrame(), oneOfEachPage.size());
}

} // namespace
