/*
 * Pins down the text of chat lines: the rank label before a name, the colour tags that are obeyed,
 * the shortened preview and the limits on what strangers send. The functions take and return plain
 * values, so the tests compare whole strings, with tags included.
 */
#include "game/chat/chat_lines.h"
#include "tests/support/test_world.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

struct ChatLines : testing::Test, TestWorld {};

TEST_F(ChatLines, TheLabelFollowsTheRanks)
{
    // Rank 100 is shown without a week or a score, but 150, beyond the chatRankView of 100, needs
    // both. The last colour step lies between 3000 and 3001.
    const std::pair<ChatRanks, std::string> cases[] = {
        {{}, "#00FF17>[뉴비]"},
        {{.week = 3, .myRank = 5, .hasScore = true}, "#00FF17>[집계중]"},
        {{.day = 10, .myRank = 10}, "#FF2549>[10위]"},
        {{.day = 11, .myRank = 11}, "#C691FF>[11위]"},
        {{.day = 100, .myRank = 100}, "#00FFD5>[100위]"},
        {{.day = 150, .myRank = 150, .hasScore = true}, "#00FF17>[뉴비]"},
        {{.week = 9, .day = 150, .myRank = 150}, "#00FF17>[뉴비]"},
        {{.week = 9, .day = 150, .myRank = 150, .hasScore = true}, "#FAFF5D>[150위]"},
        {{.week = 9, .day = 3000, .myRank = 3000, .hasScore = true}, "#8FA688>[3000위]"},
        {{.week = 9, .day = 3001, .myRank = 3001, .hasScore = true}, "#00FF17>[3001위]"},
    };
    for (auto [ranks, label] : cases) {
        ranks.chatRankView = 100;
        EXPECT_EQ(PlayerLine(ranks, "Ann", "<b>hi</b>"), "<color=" + label + " Ann :</color> hi");
    }
    EXPECT_EQ(RaidLine({.day = 7, .myRank = 7, .chatRankView = 100}, "Ann", "come"),
              "<color=#FF2549>[7] Ann :</color> come");
}

TEST_F(ChatLines, OnlyBalancedColourTagsTakeEffect)
{
    // Nested colours come out as a flat row of runs, so the outer red is closed before b and
    // opened again for c.
    EXPECT_EQ(ChatText("<color=#ff0000>a<color=#00ff00>b</color>c</color>d").Markup(),
              "<color=#ff0000>a</color><color=#00ff00>b</color><color=#ff0000>c</color>d");
    // A closing tag pairs with the nearest open one. The first tag and the red one find no partner
    // and stay as text.
    EXPECT_EQ(ChatText("</color><color=#ff0000>a<color=#00ff00>b</color>").ToString(), "</color><color=#ff0000>ab");

    for (const std::string_view plain : {"<color=#ff0000>open", "shut</color>", "<sprite=AtlasUI/ui_star>", "{0} {",
                                         "<color=#ff000000>unseen</color>", "<color=red>a</color>", "<color=#ff00"})
        EXPECT_EQ(ChatText(plain).Markup(), Raw(plain).Markup());
}

TEST_F(ChatLines, ALongPreviewIsCutAndItsColourClosed)
{
    const auto letters = [](size_t count) { return std::string(count, 'x'); };
    EXPECT_EQ(PreviewOf(letters(60)), letters(60));
    EXPECT_EQ(PreviewOf(letters(61)), letters(57) + "...");
    // The opening tag counts as 15 characters, so the cut after 42 letters falls at 57, as in
    // plain text. With both tags, 46 letters make 69 characters and are kept, while 47 make 70 and
    // are cut.
    EXPECT_EQ(PreviewOf(SystemLine(letters(46))), SystemLine(letters(46)));
    EXPECT_EQ(PreviewOf(SystemLine(letters(47))), SystemLine(letters(42) + "..."));
    EXPECT_EQ(PreviewOf("<color=#00FF17>A :</color> " + letters(43)),
              "<color=#00FF17>A :</color> " + letters(30) + "...");
}

TEST_F(ChatLines, AStrangersLineIsOneLineOfLimitedLength)
{
    // Two line breaks become two spaces, and a byte that is not UTF-8 becomes the replacement
    // character.
    EXPECT_EQ(Tamed("a\n\nb\xff"), "a  b\ufffd");
    EXPECT_EQ(Tamed(std::string(100'000, 'x')).size(), 300);
    EXPECT_EQ(SpokenPartOf("<color=#00FF17>[1] A :</color> hi <color=#ff0000>you</color>"), " hi you");
}

} // namespace
