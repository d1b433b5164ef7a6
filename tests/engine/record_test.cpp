/*
 * Checks how records are compared, copied and turned into JSON and MessagePack and back. Named,
 * Beast and Den list their members with FIELDS, and the code under test works from these lists.
 * Packed and Unpacked use the JSON library as the opposite end, so one JSON text can feed both
 * readers. The rest covers wrong, damaged and hostile input, which has to end in a DataError or,
 * for lenient members, in a default.
 */
#include "engine/base/log.h"
#include "engine/record/json.h"
#include "engine/record/msgpack.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <random>

using namespace engine;
using namespace std::literals;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

enum class Mood { Calm, Wild };
ENUM_NAMES(Mood, calm, wild)

struct Named {
    std::string name;
    FIELDS(name)
};

struct Beast : Named {
    int legs = 4;
    int64_t age = 0;
    float speed = 0;
    double weight = 0;
    bool isTame = false;
    Mood mood = Mood::Calm;
    std::optional<Named> keeper;
    // A vector may hold the type that is still being defined. This makes the record recursive,
    // which the tests of depth need.
    std::vector<Beast> young;
    std::map<std::string, int> meals;
    // Left out of FIELDS on purpose, to show that comparing and copying pass over it.
    int unlisted = 0;
    // The members of the base come first. The order matters: it is the order in which they are
    // written and in which a JSON list fills them.
    FIELDS(Base<Named>(this), legs, age, speed, weight, Keyed(isTame, "is_tame"), mood, keeper, young, meals)
};

struct Den {
    std::string address;
    int depth = 2;
    std::string door;
    Beast owner;
    std::vector<Beast> cubs;
    std::vector<int> turns;
    // address is strict and a wrong value for it is an error. LenientRows drops single bad rows,
    // whereas Lenient gives up the whole member.
    FIELDS(address, Lenient(depth), Keyed(Lenient(door, "shut"), "gate"), Lenient(owner), LenientRows(cubs),
           Lenient(turns))
};

Beast Wolf()
{
    // Each listed member differs from its default, so one that is lost on the way cannot go
    // unnoticed.
    return {{"늑대"}, -3, 1LL << 60, 0.1f, 0.1, true, Mood::Wild, Named{"Ann"}, {Beast{{"cub"}}}, {{"hare", 2}}};
}

/// The other end of these tests is the JSON library's own MessagePack, so that reader and writer can't err alike.
std::string Packed(std::string_view json)
{
    std::string bytes;
    Json::to_msgpack(Json::parse(json), bytes);
    return bytes;
}

std::string Unpacked(std::string_view bytes)
{
    // The keys come out in the order in which they were packed, so the tests check that order too.
    return Json::from_msgpack(bytes).dump();
}

std::string Repeated(std::string_view part, int times)
{
    std::string whole;
    while (times-- > 0)
        whole += part;
    return whole;
}

TEST(MemberLists, ComparisonSeesEveryListedMemberAndNoOther)
{
    const std::function<void(Beast&)> changes[] = {
        [](Beast& b) { b.name = "dog"; },    [](Beast& b) { b.mood = Mood::Calm; },
        [](Beast& b) { b.keeper.reset(); },  [](Beast& b) { b.keeper->name = "Bo"; },
        [](Beast& b) { b.young[0].legs++; }, [](Beast& b) { b.young.clear(); },
        [](Beast& b) { b.meals["hare"]++; }, [](Beast& b) { b.meals = {{"deer", 2}}; },
    };
    for (const auto& change : changes) {
        Beast changed = Wolf();
        change(changed);
        EXPECT_FALSE(SameFields(Wolf(), changed)) << ToJson(changed);
    }

    Beast original = Wolf(), copy;
    // The copy keeps its own 0 and still counts as the same, because the member is not listed.
    original.unlisted = 7;
    CopyFields(Value::Of(original), Value::Of(copy));
    EXPECT_TRUE(SameFields(original, copy));
    EXPECT_EQ(copy.unlisted, 0);
}

TEST(Encodings, BothGiveBackWhatTheyWereGiven)
{
    EXPECT_EQ(ToJson(FromMessagePack<Beast>(ToMessagePack(Wolf()))), ToJson(Wolf()));
    EXPECT_TRUE(SameFields(FromJson<Beast>(ToJson(Wolf()), "wolf"), Wolf()));
}

TEST(Encodings, BothFitNumbersAndKeepWhatIsMissingOrNull)
{
    // Null leaves the default, but an empty keeper is a keeper without a name. Numbers out of
    // range stop at the nearest limit, so 3000000000 becomes INT32_MAX, and fractions are cut
    // towards zero, so -2.9 becomes -2.
    const std::pair<std::string_view, Beast> cases[] = {
        {R"({"legs": null, "keeper": null, "young": null})", {}},
        {R"({"wings": {"span": [1, {"x": 2}]}, "legs": 2})", {.legs = 2}},
        {R"({"legs": 3000000000, "age": 18446744073709551615})", {.legs = INT32_MAX, .age = INT64_MAX}},
        {R"({"legs": -2.9, "age": -1e300})", {.legs = -2, .age = INT64_MIN}},
        {R"({"speed": 3, "weight": -70000})", {.speed = 3, .weight = -70000}},
        {R"({"keeper": {}})", {.keeper = Named{}}},
    };
    for (const auto& [json, expected] : cases) {
        // JSON has to be told to skip unknown keys; MessagePack skips them without being asked.
        EXPECT_EQ(ToJson(FromJson<Beast>(json, "beast", UnknownKeys::Skip)), ToJson(expected));
        EXPECT_EQ(ToJson(FromMessagePack<Beast>(Packed(json))), ToJson(expected));
    }
}

TEST(Encodings, BothNameThePlaceOfAWrongValue)
{
    // Rows are counted from 0, so young[1] is the second one. A wrong value for the whole record
    // is reported at "den" itself.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"young": [{}, {"legs": "4"}]})", "den/young[1]/legs"},
        {R"({"name": 4})", "den/name"},
        {R"({"is_tame": 1})", "den/is_tame"},
        {R"({"mood": "sad"})", "den/mood"},
        {R"({"young": {}})", "den/young"},
        {R"({"meals": {"hare": true}})", "den/meals/hare"},
        {R"("wolf")", "den: "},
    };
    for (const auto& [json, place] : cases) {
        EXPECT_THAT([&] { FromJson<Beast>(json, "den"); }, ThrowsMessage<DataError>(HasSubstr(place)));
        EXPECT_THAT([&] { FromMessagePack<Beast>(Packed(json), "den"); }, ThrowsMessage<DataError>(HasSubstr(place)));
    }
}

TEST(Encodings, BothDoWithoutWhatIsLenient)
{
    // One bad entry empties all of turns, but costs cubs only that row: of four, the empty record
    // and "cub" remain. An owner that fails halfway loses the name already read as well. "shut"
    // replaces a wrong value only; a null gate leaves the door as it was.
    const std::pair<std::string_view, Den> cases[] = {
        {R"({"depth": "deep", "gate": 1, "turns": [1, "left", 2]})", {.depth = 2, .door = "shut"}},
        {R"({"gate": null, "turns": [1, 2]})", {.turns = {1, 2}}},
        {R"({"owner": {"name": "half read", "legs": "four"}})", {}},
        {R"({"cubs": [{"name": "half read", "legs": "four"}, {}, 7, {"name": "cub"}]})", {.cubs = {{}, {{"cub"}}}}},
        {R"({"cubs": {"name": "cub"}, "address": "hill"})", {.address = "hill"}},
    };
    for (const auto& [json, expected] : cases) {
        EXPECT_EQ(ToJson(FromJson<Den>(json, "den")), ToJson(expected));
        EXPECT_EQ(ToJson(FromMessagePack<Den>(Packed(json))), ToJson(expected));
    }
    EXPECT_THROW(FromMessagePack<Den>(Packed(R"({"address": 7, "depth": 3})")), DataError);
}

TEST(JsonFiles, MayShortenARecordToAListButNotMisspellAKey)
{
    // The list is read in the order of FIELDS, here name and then legs.
    EXPECT_TRUE(SameFields(FromJson<Beast>(R"(["hen", 2])", "farm"), Beast{{"hen"}, 2}));
    EXPECT_THAT([] { FromJson<Beast>(R"({"lgs": 2})", "farm"); }, ThrowsMessage<DataError>(HasSubstr("\"lgs\"")));
    EXPECT_THAT([] { FromJson<Beast>("{\n,}", "farm"); }, ThrowsMessage<DataError>(HasSubstr("line 2")));
    EXPECT_THROW(FromJson<Beast>(Repeated("[", 100'000), "farm"), DataError);
    EXPECT_THROW(ParseJson(Repeated("[", 200) + Repeated("]", 200), "farm"), DataError);
    // The brackets stand inside a text and must not count as depth. The escaped quote before them
    // does not end that text.
    EXPECT_NO_THROW(ParseJson(R"(["\")" + Repeated("[", 200) + R"("])", "farm"));
}

TEST(MessagePack, ARecordIsAMapInWhichAnEmptyTextIsNil)
{
    // Defaults are written as well. Only the empty text turns into nil; empty lists and maps stay
    // what they are.
    EXPECT_EQ(Unpacked(ToMessagePack(Beast{.speed = 0.5, .weight = 1.5})),
              R"({"name":null,"legs":4,"age":0,"speed":0.5,"weight":1.5,"is_tame":false,"mood":"calm",)"
              R"("keeper":null,"young":[],"meals":{}})");
}

TEST(MessagePack, NumbersThatAreNotFiniteSaturate)
{
    EXPECT_EQ(FromMessagePack<double>(ToMessagePack(-HUGE_VAL)), std::numeric_limits<double>::lowest());
    // 1e300 is finite as a double but too large for a float, so it stops at the largest float.
    EXPECT_EQ(FromMessagePack<float>(ToMessagePack(1e300)), std::numeric_limits<float>::max());
    EXPECT_EQ(FromMessagePack<double>(ToMessagePack(NAN)), 0);
}

TEST(MessagePack, HostileBytesAreRefused)
{
    // The last entry needs the s suffix: it contains zero bytes, and a plain literal would end at
    // the first of them.
    const std::string hostile[] = {
        "",
        "\xc1",                                                           // no such type
        "\x80\x80",                                                       // two values
        "\xdd\xff\xff\xff\xff",                                           // four billion entries
        "\xdf\xff\xff\xff\xff",                                           //
        "\xdb\xff\xff\xff\xff",                                           // four billion letters
        "\xc9\xff\xff\xff\xff\x01",                                       // an extension whose size overflows
        Repeated("\x81\xa5young\x91", 100'000) + "\x80",                  // complete, but too deep
        "\x81\xa5young\xdd\x00\x10\x00\x00"s + Repeated("\xc0", 1 << 20), // a million records in as many bytes
    };
    for (const std::string& bytes : hostile) {
        EXPECT_FALSE(IsMessagePack(bytes)) << testing::PrintToString(bytes.substr(0, 12));
        EXPECT_THROW(FromMessagePack<Beast>(bytes), DataError);
    }
}

TEST(MessagePack, DamagedBytesGiveARecordOrADataError)
{
    const std::string whole = ToMessagePack(Wolf());
    // Stops one byte short of the whole, so each of these texts is cut off.
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_THROW(FromMessagePack<Beast>(whole.substr(0, size)), DataError);

    // A fixed seed, so that each run damages the same bytes.
    std::mt19937 random(1);
    int refused = 0;
    for (int round = 0; round < 2000; ++round) {
        std::string damaged = whole;
        damaged[random() % damaged.size()] = static_cast<char>(random());
        try {
            // Any other exception passes the catch and fails the test. Some damage only changes a
            // value, so not every round has to be refused.
            FromMessagePack<Beast>(damaged);
        } catch (const DataError&) {
            ++refused;
        }
    }
    EXPECT_GT(refused, 0);
}

TEST(MessagePack, AMapJoinsRecordsAndPackedValuesAndKeepsTheFirstOfAKey)
{
    MessagePackMap map;
    // The empty name of the first record is not added, or "Ann" could not be the first of its key.
    // "Bo" and the later 6 legs come too late.
    map.AddMembers(Named{}).AddMembers(Named{"Ann"}).Add("name", "Bo"s).Add("legs", 2);
    map.AddPacked("young", Packed("[{}]")).AddPackedMembers(Packed(R"({"legs": 6, "meals": {"hare": 0.5}})"));
    EXPECT_EQ(Unpacked(map.Bytes()), R"({"legs":2,"meals":{"hare":0.5},"name":"Ann","young":[{}]})");

    // The bytes announce two entries and hold one, so they are refused when added and not only
    // when the map is read.
    EXPECT_THROW(map.AddPacked("cut", "\x92\x01"), DataError);
    EXPECT_THROW(map.AddPackedMembers(Packed("[]")), DataError);
}

} // namespace
