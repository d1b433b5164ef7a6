/*
 * Pins down how values turn into text by number patterns and how placeholders in a text are
 * filled.
 */
#include "engine/app/format.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Format, NumbersFollowTheirPattern)
{
    // Halves round away from zero, judged by the short decimal form: 0.285 * 100 is slightly below
    // 28.5 in binary and still gives 29. A result of zero loses its minus sign.
    const std::tuple<FormatArgument, const char*, const char*> cases[]{
        {900.0f, "", "900"},
        {0.1f, "", "0.1"},
        {9999.5, "", "9999.5"},
        {0.2 * 3, "", "0.6"},
        {1.0 / 3, "", "0.333333333333333"},
        {1.0f / 3, "", "0.3333333"},
        {0.285 * 100, "0", "29"},
        {-0.0, "", "0"},
        {int64_t{7}, "D2", "07"},
        {int64_t{-123}, "D2", "-123"},
        {2.5, "0", "3"},
        {-2.5, "0", "-3"},
        {-0.004, "0.00", "0.00"},
        {2.675, "0.00", "2.68"},
        {0.35f, "0.0", "0.4"},
        {999.996, "#,##0.00", "1,000.00"},
        {1.5, " 0.00", " 1.50"},
        {1.5, "0.##", "1.5"},
        {int64_t{0}, "#,##0", "0"},
        {int64_t{0}, "#,###", ""},
        {INT64_MIN, "n0", "-9,223,372,036,854,775,808"},
        {12.0, "F", "12.00"},
        {int64_t{11000}, "C", "₩11,000"},
        {std::numeric_limits<double>::quiet_NaN(), "0.0", "NaN"},
        {"1a200", "n0", "1a200"},
    };
    for (const auto& [value, pattern, expected] : cases)
        EXPECT_EQ(FormatValue(value, pattern), expected) << pattern;
}

TEST(Format, PlaceholdersAreFilledOnceAndInAnyOrder)
{
    // An argument that looks like a placeholder is not filled again.
    EXPECT_EQ(Format("{1}:{0:D2} {{{1}}} [{0,3}|{0,-3}]", 5, "{0}"), "{0}:05 {{0}} [  5|5  ]");
}

TEST(Format, ABadPlaceholderLeavesTheTextUnformatted)
{
    // With one argument given, a single bad placeholder keeps even a valid {0} unfilled.
    for (const char* text : {"{0} {1}", "{0} {", "{0} }", "{}", "{x}", "{-1}", "{0,99999999}", "{99999999999}"})
        EXPECT_EQ(Format(text, 1), text);
}
