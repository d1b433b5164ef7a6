/*
 * Checks how long Pictures holds the pictures of sprites, which sprites share one, and how
 * decoding is spread over frames. The tests stand in for the drawing code: they ask OfSprite for
 * pictures and close each frame with EndFrame, the point at which unused pictures may be let go.
 */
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
        // A weak pointer, so that the test itself does not keep the picture alive.
        return std::weak_ptr(pictures.OfSprite(*FindSprite({"AtlasLogo", name}), 1));
    };
    const auto left = draw("studio");
    const auto kept = draw("icon");
    pictures.EndFrame();
    pictures.EndFrame();
    EXPECT_FALSE(left.expired());

    Service<Assets>().AddFile("Empty.json", "{}");
    Service<Scene>().Load("Empty");
    // Drawn in the new scene before its first frame ends, which is what saves this picture;
    // "studio" is not drawn again and goes.
    draw("icon");
    pictures.EndFrame();
    EXPECT_TRUE(left.expired());
    EXPECT_FALSE(kept.expired());
}

TEST_F(PicturesTest, SpritesThatLookTheSameAreHeldOnce)
{
    Pictures& pictures = Service<Pictures>();
    const auto draw = [&](const char* name) { return pictures.OfSprite(*FindSprite({"AtlasUI", name}), 1); };
    EXPECT_EQ(draw("icon_coin"), draw("ico_post_gold"));
    EXPECT_NE(draw("icon_coin"), draw("gem"));

    Service<Assets>().AddFile("TwoPages.atlas.json",
                              R"({"sprites": {"a": {"size": [4, 4]}, "b": {"size": [4, 4], "page": 1}}})");
    // The two differ in nothing but their page, so the page has to count in the id.
    EXPECT_NE(FindSprite({"TwoPages", "a"})->id, FindSprite({"TwoPages", "b"})->id);
}

/// Draws a sprite of each page of an atlas of several, and tells how many of them are seen.
size_t PagesSeenInAFrame(Pictures& pictures)
{
    std::map<std::string, SpritePtr> oneOfEachPage;
    for (const std::string& name : SpriteNamesIn("AtlasIcon")) {
        const SpritePtr sprite = FindSprite({"AtlasIcon", name});
        // A later sprite of the same page replaces the earlier one, which leaves one for each
        // page.
        oneOfEachPage[sprite->page] = sprite;
    }
    // A picture without pixels stands for a page that is not decoded yet.
    const size_t seen = std::ranges::count_if(
        oneOfEachPage, [&](const auto& entry) { return !pictures.OfSprite(*entry.second, 1)->pixels.empty(); });
    pictures.EndFrame();
    return seen;
}

TEST_F(PicturesTest, OfSeveralNewPagesAFrameDecodesOneAndTheOthersFollow)
{
    Pictures pictures;
    const size_t pages = PagesSeenInAFrame(pictures);
    ASSERT_GT(pages, 1);

    Pictures& playing = Service<Pictures>();
    playing.decodesInBackground = true;
    playing.EndFrame();
    EXPECT_EQ(PagesSeenInAFrame(playing), 1);
    // Each try is a frame of its own, and the limit keeps a decoder that never finishes from
    // hanging the test.
    for (int wait = 0; wait < 10'000 && PagesSeenInAFrame(playing) < pages; ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(PagesSeenInAFrame(playing), pages);
}

TEST_F(PicturesTest, WhatWasPreparedIsHeldUntilAnotherAtlasOrSceneComes)
{
    Service<Assets>().AddFile("Empty.json", "{}");
    const std::pair<std::function<void(Pictures&)>, bool> cases[] = {
        {[](Pictures&) {}, true},
        {[](Pictures& pictures) { pictures.Prepare("AtlasLogo"); }, false},
        {[](Pictures&) { Service<Scene>().Load("Empty"); }, false},
    };
    for (const auto& [whatComes, isHeld] : cases) {
        Pictures pictures;
        pictures.decodesInBackground = true;
        pictures.Prepare("AtlasIcon");
        whatComes(pictures);
        pictures.EndFrame();
        // A frame decodes only one new page in the background, so seeing more at once proves that
        // the prepared ones were still held.
        EXPECT_EQ(PagesSeenInAFrame(pictures) > 1, isHeld);
    }
}

} // namespace
