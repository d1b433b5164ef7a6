/*
 * Covers the small helpers that much of the game leans on: amounts as text, dates, plain text,
 * random numbers, the guest's id and the event bus. Pure functions are checked against tables of
 * exact results. The rest build a World with a chosen clock offset, seed or data folder, and
 * several worlds over one folder stand for repeated starts of the game.
 */
#include "engine/store/files.h"
#include "game/core/amount_text.h"
#include "game/core/dates.h"
#include "game/core/event_bus.h"
#include "game/core/plain_text.h"
#include "game/core/rand_util.h"
#include "game/core/system_util.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using namespace GameUtil;
using namespace std::chrono_literals;
using testing::ElementsAre;

constexpr double Infinity = std::numeric_limits<double>::infinity();

TEST(AmountText, ShowsTheTwoHighestGroups)
{
    // Each letter stands for four more digits: 1000012345 is 10 b, 1 a and 2345, of which the
    // lowest group is dropped. The comma form rounds, so 9999.6 becomes 10,000, while the unit
    // form cuts and also writes a zero second group, as in 1a0. Below zero the comma form keeps
    // its separators at -15,000.
    const struct {
        double value;
        std::string_view comma, unit;
    } cases[] = {
        {0, "0", "0"},
        {-0.4, "0", "0"},
        {2.5, "3", "2"},
        {9999, "9,999", "9999"},
        {9999.6, "10,000", "9999"},
        {10000, "1a", "1a0"},
        {12345.6, "1a2345", "1a2345"},
        {100000000, "1b", "1b0a"},
        {100050000, "1b5a", "1b5a"},
        {1000012345, "10b1a", "10b1a"},
        {1e37, "10i", "10i0h"},
        {2.50005e40, "2j5000i", "2j5000i"},
        {2.50005e44, "2k5000j", "2k5000j"},
        {-500, "-500", "-500"},
        {-15000, "-15,000", "-1a5000"},
        {1e200, "∞", "∞"},
        {Infinity, "∞", "∞"},
        {-Infinity, "-∞", "-∞"},
        {std::nan(""), "0", "0"},
    };
    for (const auto& [value, comma, unit] : cases) {
        EXPECT_EQ(GetCommaFormat(value), comma);
        EXPECT_EQ(GetUnitFormat(value), unit);
    }
}

TEST(AmountText, EachFourDigitsMoreTakeTheNextLetter)
{
    // The last 5 makes the second group 5000.5, so small errors from multiplying again and again
    // cannot tip it to 4999.
    double amount = 2.50005e8;
    for (char letter = 'b'; letter <= 'z'; ++letter, amount *= 1e4)
        EXPECT_EQ(GetUnitFormat(amount), fmt::format("2{}5000{}", letter, char(letter - 1)));
    // Past z there is no letter left.
    EXPECT_EQ(GetUnitFormat(amount), "∞");
}

TEST(AmountText, WholeNumbersStayExact)
{
    // As a double this would round up to 1e18 and read 100d.
    EXPECT_EQ(GetCommaFormat(int64_t{999'999'999'999'999'999}), "99d9999c");
    // The smallest integer has no positive counterpart, so its sign cannot simply be turned round.
    EXPECT_EQ(GetCommaFormat(std::numeric_limits<int64_t>::min()), "-9,223,372,036,854,775,808");
}

TEST(AmountText, TheServerGetsPlainDigitsAndNothingForZero)
{
    EXPECT_EQ(GetThousandCommaText(1234567.8), "1234568");
    EXPECT_EQ(GetThousandCommaText(1e22), "10000000000000000000000");
    EXPECT_EQ(GetThousandCommaText(0.4), "");
    EXPECT_THAT(GetThousandCommaText(Infinity), testing::MatchesRegex("[0-9]+"));
}

TEST(Dates, OnlyTheExactFormIsRead)
{
    // One day and one hour make the 25 hours. A date without a time is read only by
    // GetDateTimeFormat2, as midnight.
    EXPECT_EQ(GetDateTimeFormat("1970-01-02 01:02:03"), DateTime(25h + 2min + 3s));
    EXPECT_EQ(DateTimeText(*GetDateTimeFormat2("2024-02-29")), "2024-02-29 00:00:00");
    // Among the refused are a month of one digit, 29 February outside a leap year, hour 24 and a
    // space at the end.
    for (const char* text : {"", "2026-01-05", "2026-1-5 12:00:00", "2026-01-05T12:00:00", "2026-02-29 12:00:00",
                             "2026-01-05 24:00:00", "2026-01-05 12:00:00 "})
        EXPECT_FALSE(GetDateTimeFormat(text)) << text;
}

TEST(Dates, ARingIdIsTheLocalTimeWithoutTrailingZeros)
{
    // Noon in UTC is 21:00 at this offset. The 50 milliseconds added below are .05 of a second and
    // append only 05, so ids differ in length.
    World world({.facts = {.utcOffsetMinutes = 9 * 60}});
    EXPECT_EQ(GetUUID(), "20260105210000");
    world.platform.utcAtStart += 50ms;
    EXPECT_EQ(GetUUID(), "2026010521000005");
    EXPECT_EQ(UnixTimeNow(), 1767614400);
}

TEST(Dates, TheUtcOffsetCountsWholeHours)
{
    // Cuts towards zero: 345 minutes are 5.75 hours and give 5, -210 give -3, and -30 give 0
    // without a sign.
    for (const auto& [minutes, hours] : {std::pair(540, "9"), {-300, "-5"}, {345, "5"}, {-210, "-3"}, {-30, "0"}}) {
        World world({.facts = {.utcOffsetMinutes = minutes}});
        EXPECT_EQ(SystemUtil::GetCurrentUtcOffset(), hours);
    }
}

TEST(PlainText, FlagsAndTags)
{
    EXPECT_TRUE(IsTrue(" y "));
    for (const char* flag : {"", " ", "N", "YES"})
        EXPECT_FALSE(IsTrue(flag)) << flag;

    EXPECT_EQ(StripHTML("<color=red>hi</color>"), "hi");
    // A tag reaches from the first < to the next >, even across a line break, so the second >
    // stays. A < that is never closed is kept as text.
    EXPECT_EQ(StripHTML("a<<b\n>>c < d"), "a>c < d");
}

TEST(GameRandom, WholeNumbersAreFairEvenInAHugeRange)
{
    // A plain remainder would put half of all draws into the lowest third.
    GameRandom random(1);
    int low = 0;
    int lowUnsigned = 0;
    for (int i = 0; i < 3000; ++i) {
        // The range spans three times 2^30 values, more than an int can count, and its lowest
        // third ends at -2^30. Of 3000 draws about 1000 should fall there.
        low += random.Range(INT_MIN, 1 << 30) < -(1 << 30);
        lowUnsigned += random.Range(0u, 3u << 30) < 1u << 30;
    }
    EXPECT_NEAR(low, 1000, 100);
    EXPECT_NEAR(lowUnsigned, 1000, 100);
}

TEST(GameRandom, NoChanceNeverSucceedsAndAFullOneAlways)
{
    GameRandom random(1);
    for (int i = 0; i < 1000; ++i) {
        EXPECT_FALSE(random.IsConnectSuccess(0));
        EXPECT_TRUE(random.IsConnectSuccess(100));
    }
}

TEST(GameRandom, AnEmptyRangeIsAnError)
{
    LoggedErrors errors;
    // Equal limits hold no whole number, since the upper one is excluded. The lower limit comes
    // back and the error is logged, once for each of the two calls.
    EXPECT_EQ(GameRandom(1).Range(5, 5), 5);
    EXPECT_EQ(GameRandom(1).Range(2.0f, 1.0f), 2.0f);
    EXPECT_EQ(errors.lines.size(), 2u);
}

TEST(GameRandom, PlacingMonstersDoesNotShiftTheRolls)
{
    World world({.seed = 7});
    // Draws from a source of its own, so the next roll is still the first one that seed 7 gives.
    MapRandomPosition();
    EXPECT_EQ(RandUtil::Range(0.0, 1.0), GameRandom(7).Range(0.0, 1.0));
}

TEST(SystemUtil, AGuestKeepsAnIdThatNoOtherInstallationHas)
{
    const TemporaryFolder home, other;
    // Builds a whole world over the folder and lets it go again, like one start of the game.
    const auto idAt = [](const TemporaryFolder& folder) {
        const World world({.dataFolder = folder.path});
        return SystemUtil::GetUUID().Reveal();
    };
    const std::string id = idAt(home);
    EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
    EXPECT_EQ(idAt(home), id);
    EXPECT_NE(idAt(other), id);

    const LoggedErrors errors;
    const std::string zeros(100, '\0');
    // The id lies in both files, and a start has to restore the damaged one from the other. The
    // first file comes round again because it can then be saved only by the second, which was
    // itself damaged and restored in between.
    for (const char* file : {"plain-settings.json", "guest-id", "plain-settings.json"}) {
        std::string wrongLetter = ReadFile(home.path / file).value();
        char& letter = wrongLetter.at(wrongLetter.find(id));
        // Still a well-formed id, only a wrong one, so checking the form alone would not notice
        // it.
        letter = letter == '0' ? '1' : '0';
        for (const std::string& damaged : {std::string("{"), wrongLetter, zeros}) {
            ASSERT_TRUE(WriteFileAtomically(home.path / file, damaged));
            EXPECT_EQ(idAt(home), id) << file << " is " << damaged;
        }
    }

    std::set<std::string> newIds;
    for (const TemporaryFolder* folder : {&home, &other}) {
        // With both files ruined there is nothing to restore, and each folder has to get a fresh
        // id.
        for (const char* file : {"plain-settings.json", "guest-id"})
            ASSERT_TRUE(WriteFileAtomically(folder->path / file, zeros));
        newIds.insert(idAt(*folder));
    }
    EXPECT_EQ(newIds.size(), 2u) << "what is damaged alike leads to one account";
}

TEST(EventBus, AListenerHearsOneEventOfOneChannelWhileItLives)
{
    World world({});
    std::vector<int> heard;
    {
        // Lives only to the end of the inner block, so stage 13 finds nobody to hear it. The list
        // of what was heard lies outside and outlives it.
        struct Listener : Mortal {
        } listener;
        Subscribe(listener, List::Stage, [&] { heard.push_back(0); });
        Subscribe<int>(listener, List::Stage, [&](int stage) { heard.push_back(stage); });
        Publish(List::Stage, 12);
        Publish(List::Ring, 3);
        // A bool is not taken for an int: the type has to match exactly. The Publish without a
        // value reaches only the first listener, which adds the 0.
        Publish(List::Stage, true);
        Publish(List::Stage);
    }
    Publish(List::Stage, 13);
    EXPECT_THAT(heard, ElementsAre(12, 0));
}

} // namespace
} // namespace game
