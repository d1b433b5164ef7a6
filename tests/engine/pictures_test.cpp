#include "engine/draw/pictures.h"

#include "engine/scene/scene.h"
#include "tests/support/test_world.h"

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

} // namespace
