/*
 * Reads small tables into a record that has a field of each supported kind, and compares the
 * outcome as text. Read turns either the rows or the error into a string, so good and bad input
 * are checked in the same way. The cases fix what the reader forgives, such as line ends, column
 * order and empty cells, and the place it names when it refuses.
 */
#include "engine/base/log.h"
#include "engine/record/csv.h"
#include "engine/record/json.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct Loot {
    std::string name;
    // Not zero, so that an empty cell, which keeps the default, can be told from a cell that was
    // read as 0.
    int count = 7;
    float weight = 0;
    bool rare = false;
    std::vector<int> floors;
    FIELDS(name, count, weight, rare, floors)
};

const std::string Heading = "name,count,weight,rare,floors\n";

std::string Read(const std::string& text)
{
    try {
        return ToJson(ReadCsv<Loot>(text, "loot.csv"));
    } catch (const DataError& error) {
        return error.what();
    }
}

TEST(Csv, ReadsWhatPeopleAndSpreadsheetsWrite)
{
    // Begins with a byte order mark and a comment. The "#1" is a name, since its line does not
    // start with it. The count of 1e12 is too large for an int and stops at 2147483647.
    EXPECT_EQ(Read("\xEF\xBB\xBF# Columns, in any order\r\n"
                   "floors,rare,weight,count,name\r\n"
                   "\"2, 5,7\",TRUE,0.5,-3,\"a \"\"big\"\",\nsword\"\r\n"
                   "\r\n"
                   ",,,,#1\n"
                   "4,false,1e2,1e12,"),
              R"([{"name":"a \"big\",\nsword","count":-3,"weight":0.5,"rare":true,"floors":[2,5,7]},)"
              R"({"name":"#1","count":7,"weight":0.0,"rare":false,"floors":[]},)"
              R"({"name":"","count":2147483647,"weight":100.0,"rare":false,"floors":[4]}])");
}

TEST(Csv, CountsRowsWhateverEndsTheLines)
{
    // A lone carriage return ends a line too, the last row needs no line end, and blank lines are
    // not rows.
    for (const auto& [rows, count] : {std::pair{"", 0u}, {"a,,,,", 1}, {"a,,,,\n\n\n", 1}, {"a,,,,\rb,,,,\rc,,,,", 3}})
        EXPECT_EQ(ReadCsv<Loot>(Heading + rows, "loot.csv").size(), count) << rows;
}

TEST(Csv, SaysWhereAndWhyItStops)
{
    const std::pair<std::string, std::string> cases[] = {
        {"", "line 1, column 0: the heading is missing"},
        {"name,cuont", "line 1, column 2: unknown column \"cuont\""},
        {"name,name", "line 1, column 2: a second column \"name\""},
        {"name,count,weight,rare", "line 1, column 4: the column \"floors\" is missing"},
        {Heading + "a,1", "line 2, column 2: the line ends before \"weight\""},
        {Heading + "a,,,,,", "line 2, column 5: the line has more cells than the heading"},
        {Heading + "a,1.5,,,", "line 2, column 2: \"1.5\" is no value for \"count\""},
        {Heading + "a,,nan,,", "line 2, column 3: \"nan\" is no value for \"weight\""},
        {Heading + "a,,,yes,", "line 2, column 4: \"yes\" is no value for \"rare\""},
        {Heading + "a,,,,\"1,,3\"", "line 2, column 5: \"1,,3\" is no value for \"floors\""},
        {Heading + "\"a,,,,", "line 2, column 1: the quote is never closed"},
        {Heading + "\"a\"b,,,,", "line 2, column 1: the cell goes on after its closing quote"},
        {Heading + "\"a\nb\",,,,\r\n# c\n\nd,x,,,", "line 6, column 2: \"x\" is no value for \"count\""},
    };
    for (const auto& [text, complaint] : cases)
        EXPECT_EQ(Read(text), "loot.csv: " + complaint);
}

} // namespace
