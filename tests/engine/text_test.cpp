/*
 * Lays out text and judges it by its measured width and by the pixels it leaves. WidthOf gives the
 * room that a sample string needs, so no test depends on the exact widths of a font. Picture draws
 * a block into a small bitmap, and two layouts count as equal if their pixels are. Count looks for
 * one exact colour within a part of that bitmap.
 */
#include "engine/app/random.h"
#include "engine/draw/raster.h"
#include "tests/support/logged_errors.h"
#include "tests/support/picture_test.h"

using namespace engine;

namespace {

struct TextTest : PictureTest {
    // Markup is off, so a tag is measured as the letters it is written with.
    static float WidthOf(std::string_view text) { return TextBlock(text, {.markup = false}).Size().x; }

    static Bitmap Picture(const TextBlock& text)
    {
        Frame frame{{0, 0, 200, 100}};
        // The painter has its origin in the middle of the frame and y pointing up, so this point
        // is the upper left corner, pixel (0, 0).
        Painter(frame).DrawText(text, {-100, 50});
        return Rasterize(frame);
    }

    static int Count(const Bitmap& picture, Color color, PixelRect within = {0, 0, 200, 100})
    {
        // Smoothed edges have mixed colours and are not counted, so the limits in the tests lie
        // well below the area of a glyph.
        return std::ranges::count(picture.Cropped(within).pixels, ToPixel(color));
    }
};

TEST_F(TextTest, WrapsAsEachScriptAsks)
{
    // The room is given as a string that just fits. Korean breaks at spaces, Japanese also between
    // characters, but "。" may not begin a line: "武器強化" would fit, yet "化" moves down with the mark
    // after it. With no room at all, each line still takes one character, or wrapping would never
    // end.
    const struct {
        std::string text, room, lines;
    } cases[]{
        {"one two three", "one two thr", "one two\nthree"},
        {"one two   three", "one two", "one two\nthree"},
        {"무기를 강화하기", "무기를 강화하", "무기를\n강화하기"},
        {"武器を強化する", "武器を強", "武器を強\n化する"},
        {"武器強化。次", "武器強化", "武器強\n化。次"},
        {"迷子のスライム", "迷子のスラ", "迷子の\nスライム"},
        {"エスプレッソショット", "エスプレッソシ", "エスプレッソ\nショット"},
        {"Wow!!!!!!", "Wow!!!!", "Wow!!!!\n!!"},
        {"1234567", "123", "123\n456\n7"},
        {"ab", "", "a\nb"},
        {"a\r\n\r\nb", "abc", "a\n\nb"},
    };
    for (const auto& [text, room, lines] : cases) {
        const TextBlock wrapped(text, {}, WidthOf(room));
        EXPECT_EQ(wrapped.LineCount(), std::ranges::count(lines, '\n') + 1) << text;
        // Comparing with the same text broken by hand shows where the breaks fell, which the
        // number of lines alone would not.
        EXPECT_TRUE(Picture(wrapped).pixels == Picture({lines, {}}).pixels) << text;
    }
}

TEST_F(TextTest, WhatDoesNotFitEndsInAnEllipsis)
{
    const TextBlock cut("1234567890", {}, WidthOf("123…"), 1);
    EXPECT_TRUE(cut.WasCutOff());
    EXPECT_TRUE(Picture(cut).pixels == Picture({"123…", {}}).pixels);

    // There is no limit to the width here, so it is the third line that is cut off. In the next
    // check the text fills its room exactly and must stay whole.
    EXPECT_TRUE(TextBlock("a\nb\nc", {}, {}, 2).WasCutOff());
    EXPECT_FALSE(TextBlock("123", {}, WidthOf("123"), 1).WasCutOff());
}

TEST_F(TextTest, OnlyWellFormedTagsVanish)
{
    // A closing tag with nothing to close vanishes too. The tags below have an unknown name or
    // colour, no end or no such sprite, and are shown as they were typed.
    EXPECT_EQ(TextBlock("<color=#ff0000>a</color></color>b", {}).Size().x, WidthOf("ab"));
    for (const char* plain :
         {"a<b", "<b>x</b>", "<color=red>", "<color=#ff0000", "<sprite=Test/none>", "<sprite=No/red>"})
        EXPECT_EQ(TextBlock(plain, {}).Size().x, WidthOf(plain)) << plain;
    // Guards the checks above: if WidthOf also dropped tags, they would compare nothing.
    EXPECT_GT(WidthOf("<color=#ff0000>"), 0);
}

TEST_F(TextTest, ColoursNestAndOutlinesAndSpritesShow)
{
    const TextStyle style{.size = 40, .outline = 3, .outlineColor = Color::Rgb(0x808000)};
    const Bitmap picture = Picture({"<color=#ff0000><color=#00ff00>■</color>■</color>■<sprite=Test/blue>", style});
    // At size 40 each square and the sprite take 40 pixels, so each colour is looked for in a
    // strip of its own. Red after green shows that closing the inner tag brings back the outer
    // colour, and white that closing both brings back the style's.
    for (int left = 0; const Color color : {Green, Red, White, Blue}) {
        EXPECT_GT(Count(picture, color, {left, 0, left + 40, 100}), 500) << color.ToString();
        left += 40;
    }
    EXPECT_GT(Count(picture, style.outlineColor), 500);
}

TEST_F(TextTest, ShorterLinesAreAligned)
{
    const Bitmap picture = Picture({"■■■\n■", {.size = 30, .align = Align::Right}});
    // The first line is 3 × 30 = 90 pixels wide. Aligned to the right, the single square below it
    // covers 60 to 90 and leaves 0 to 60 empty. Starting at y = 40 keeps the first line out of the
    // count.
    EXPECT_EQ(Count(picture, White, {0, 40, 60, 100}), 0);
    EXPECT_GT(Count(picture, White, {60, 40, 90, 100}), 300);
}

TEST_F(TextTest, EmojiKeepTheirOwnColours)
{
    // The style asks for red, but the emoji must stay green. A margin is enough, since its exact
    // shade belongs to the font.
    const Color middle = Picture({"🟢", {.size = 40, .color = Red}}).At(24, 26);
    EXPECT_GT(middle.g, middle.r + 30);
}

TEST_F(TextTest, TheCaretStandsBetweenCharacters)
{
    const TextBlock text("a한\nb", {});
    // Offsets are bytes: "a" ends at 1, "한" takes three more and ends at 4, and the line break
    // ends at 5, where the caret is back at the left. An offset beyond the text counts as its end.
    const std::pair<size_t, std::string> cases[]{{0, ""}, {1, "a"}, {4, "a한"}, {5, ""}, {6, "b"}, {99, "b"}};
    for (const auto& [byte, before] : cases)
        EXPECT_EQ(text.CaretX(byte), WidthOf(before)) << byte;
    EXPECT_EQ(TextBlock("", {}).CaretX(0), 0);
}

TEST_F(TextTest, AnyJumbleStaysInsideItsRoom)
{
    const std::string_view pieces[]{"<color=#ff000080>",
                                    "</color>",
                                    "<sprite=Test/red>",
                                    "<",
                                    ">",
                                    "\n",
                                    "\r",
                                    " ",
                                    "word",
                                    "한",
                                    "漢",
                                    "。",
                                    "👩‍👧",
                                    "\xf0\x9f",
                                    "\xff",
                                    {"\0", 1},
                                    "\xf4\x8f\xbf\xbf"};
    // The fixed seed makes each run try the same texts, so a failure can be repeated.
    Random random(7);
    for (int round = 0; round < 40; ++round) {
        std::string text;
        for (int count = random.Range(0, 60); count > 0; --count)
            text += pieces[random.Range(0, int(std::size(pieces)))];
        // Range leaves out its upper bound, or the index above could pass the end of the pieces.
        // The pieces include bytes that are not valid UTF-8 and a zero byte, which needs its
        // length given.
        const TextBlock block(text, {.outline = 2}, 100, 3);
        EXPECT_LE(block.LineCount(), 3);
        // From column 104 on all 96 × 100 pixels must still be black. The four columns after the
        // room of 100 are left to the outline.
        EXPECT_EQ(Count(Picture(block), Black, {104, 0, 200, 100}), 96 * 100) << text;
    }
}

TEST_F(TextTest, AMissingFontIsNamedOnceAndAnotherStandsIn)
{
    const std::filesystem::path regular = "opentype/noto/NotoSansCJK-Regular.ttc";
    std::filesystem::create_directories(folder.path / regular.parent_path());
    // Links the regular font alone, so the bold one is missing. The link reads the old font folder
    // and must be made before the next line replaces it.
    std::filesystem::create_symlink(world.platform.fontFolder / regular, folder.path / regular);
    world.platform.fontFolder = folder.path;

    const LoggedErrors errors;
    EXPECT_TRUE(Picture({"검객", {.bold = true}}).pixels == Picture({"검객", {}}).pixels);
    EXPECT_THAT(errors.lines, testing::ElementsAre(testing::HasSubstr("NotoSansCJK-Bold.ttc")));
}

} // namespace
