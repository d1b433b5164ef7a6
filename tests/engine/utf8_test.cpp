/*
 * Checks the UTF-8 helpers with characters of one to four bytes, with broken bytes and with
 * lengths counted in UTF-16 units.
 */
#include "engine/app/utf8.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Utf8, CharactersOfEveryLengthSurviveTheRoundTrip)
{
    EXPECT_EQ(utf8::Decode("aé한😀"), U"aé한😀");
    EXPECT_EQ(utf8::Encode(U"aé한😀"), "aé한😀");
}

TEST(Utf8, EachBrokenByteBecomesOneMark)
{
    // The mark stands for a byte and not for a broken sequence: two of the three bytes of "한" give
    // two marks. The same goes for overlong forms, surrogates and values above U+10FFFF.
    const std::pair<std::string, std::string> cases[]{
        {"a\x80z", "a�z"},       {"\xed\x95", "��"},           {"\xed\x95z", "��z"}, {"\xc0\xaf", "��"},
        {"\xed\xa0\x80", "���"}, {"\xf4\x90\x80\x80", "����"}, {"\xff한", "�한"},
    };
    for (const auto& [broken, repaired] : cases)
        EXPECT_EQ(utf8::Repair(broken), repaired);
}

TEST(Utf8, CountsAndCutsInSixteenBitUnitsWithoutSplittingAPair)
{
    // The emoji takes two units, so the length is 1 + 1 + 2 = 4. A cut at 3 would split it and
    // leaves it out.
    EXPECT_EQ(utf8::Length16("a한😀"), 4);
    EXPECT_EQ(utf8::Cut16("a한😀", 4), "a한😀");
    EXPECT_EQ(utf8::Cut16("a한😀", 3), "a한");
    EXPECT_EQ(utf8::Cut16("a한😀", 0), "");
}

TEST(Utf8, StepsBackOverWholeCharactersAndSingleBrokenBytes)
{
    // The emoji fills bytes 1 to 4, the broken byte is 5 and "한" ends at 9. At 0 there is nothing
    // to step over.
    const std::string text = "a😀\x80한";
    for (const auto [from, to] : {std::pair(9, 6), {6, 5}, {5, 1}, {1, 0}, {0, 0}})
        EXPECT_EQ(utf8::Previous(text, from), to);
}

TEST(Utf8, TellsKoreanFromOtherScriptsWithoutCapitals)
{
    const std::tuple<std::string_view, bool, bool> cases[]{
        {"Lv.3 é Ж (1/3) ー。", false, false},
        {"a한", true, true},
        {"ㅋㅋ", true, true},
        {"漢字", true, false},
        {"かな", true, false},
        {"ไทย", true, false},
        {"", false, false},
    };
    for (const auto& [text, hasLetterWithoutCase, hasHangul] : cases) {
        EXPECT_EQ(utf8::IsContainLanguageKor(text), hasLetterWithoutCase) << text;
        EXPECT_EQ(utf8::IsKorString(text), hasHangul) << text;
    }
}
