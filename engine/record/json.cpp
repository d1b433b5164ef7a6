/*
 * Reads JSON into values that are described by shapes, and writes such values as JSON. The text is
 * checked for its depth and parsed; Read then visits the shape of the target with a Reader, which
 * calls Read again for what lies inside and lengthens `place` on the way, so that an error can
 * name the spot. Rigour is handed down unchanged, and settles whether unknown keys are refused and
 * whether unreadable members and rows may be passed over. Write walks the same shapes and builds a
 * document, which is then printed.
 */
#include "engine/record/json.h"

#include "engine/base/numbers.h"
#include "engine/record/lenient.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

constexpr int DeepestNesting = 100;

/// The parser could tell, but with a callback it takes quadratic time over a list of objects.
bool IsNestedTooDeeply(std::string_view text)
{
    // Only counts brackets outside of strings and does not match their kinds, which is left to the
    // parser. A depth of 100 passes; the next opening bracket ends the loop.
    int depth = 0;
    bool inString = false;
    for (size_t at = 0; at < text.size() && depth <= DeepestNesting; ++at) {
        const char letter = text[at];
        // Skips the letter after a backslash, so that an escaped quote does not seem to end its
        // string.
        if (letter == '\\')
            ++at;
        else if (letter == '"')
            inString = !inString;
        else if (!inString)
            depth += (letter == '[' || letter == '{') - (letter == ']' || letter == '}');
    }
    return depth > DeepestNesting;
}

struct Rigour {
    UnknownKeys unknownKeys;
    // ReadJson names only the first member and so gets true here; ReadJsonStrictly passes false.
    bool isLenient = true; ///< Where the record allows it.
};

void Read(const Json& json, Value into, const std::string& place, Rigour rigour);

struct Reader {
    const Json& json;
    void* into;
    const std::string& place;
    Rigour rigour;

    void Expect(bool holds, std::string_view what) const
    {
        if (!holds)
            throw DataError("{}: expected {}, found {}", place, what, json.type_name());
    }

    template <class T>
    void operator()(const shape::Plain<T>& plain) const
    {
        // Has to come before the test for integral types, because bool is one of them and would be
        // read as a number.
        if constexpr (std::same_as<T, bool>) {
            Expect(json.is_boolean(), "true or false");
        } else if constexpr (std::same_as<T, std::string>) {
            Expect(json.is_string(), "a text");
        } else {
            Expect(json.is_number(), "a number");
            if constexpr (std::integral<T>) {
                // The value is taken out in the type the parser stored it in, so that Saturate
                // sees it whole. 18446744073709551615 is stored as unsigned; taken as int64_t it
                // would already be -1.
                plain.At(into) = json.is_number_float()      ? Saturate<T>(json.get<double>())
                                 : json.is_number_unsigned() ? Saturate<T>(json.get<uint64_t>())
                                                             : Saturate<T>(json.get<int64_t>());
                return;
            }
        }
        plain.At(into) = json.get<T>();
    }

    void operator()(const shape::Word& word) const
    {
        Expect(json.is_string(), "a text");
        if (!word.parse(into, json.get_ref<const std::string&>()))
            throw DataError("{}: \"{}\" means nothing here", place, json.get<std::string>());
    }

    void operator()(const shape::Record& record) const
    {
        const auto read = [&](const Json& member, const Field& field) {
            const auto readValue = [&](Value value) { Read(member, value, place + '/' + field.key, rigour); };
            // When lenient, a member that has a default falls back to it if its value cannot be
            // read. When strict, the error goes straight up.
            rigour.isLenient ? ReadField(field, into, readValue) : readValue(field.In(into));
        };
        // A shorter array fills the first members and leaves the others alone. One with more
        // entries than there are fields falls through, and is refused for not being an object.
        if (json.is_array() && json.size() <= record.fields.size()) {
            for (size_t i = 0; i < json.size(); ++i)
                read(json[i], record.fields[i]);
            return;
        }
        Expect(json.is_object(), "an object");
        for (const auto& [key, member] : json.items()) {
            if (const Field* field = record.Find(key))
                read(member, *field);
            else if (rigour.unknownKeys == UnknownKeys::Refuse)
                throw DataError("{}: unknown key \"{}\"", place, key);
        }
    }

    void operator()(const shape::List& list) const
    {
        Expect(json.is_array(), "a list");
        // The shape is const, so a copy carries the change. Without leniency ReadRows throws at
        // the first bad row instead of leaving it out.
        shape::List rows = list;
        rows.isLenient &= rigour.isLenient;
        // `i` counts the entries of the source, not the rows kept. In a lenient list of numbers,
        // [1, "x", 3] reports "x" at [1], and 3 then becomes row 1.
        ReadRows(rows, into, json.size(),
                 [&](Value row, size_t i) { Read(json[i], row, fmt::format("{}[{}]", place, i), rigour); });
    }

    void operator()(const shape::Map& map) const
    {
        Expect(json.is_object(), "an object");
        for (const auto& [key, member] : json.items())
            Read(member, map.at(into, key), place + '/' + key, rigour);
    }

    // Read turns null away before it gets here, so null leaves an optional as it was and does not
    // empty it.
    void operator()(const shape::Optional& optional) const { Read(json, optional.at(into), place, rigour); }
};

void Read(const Json& json, Value into, const std::string& place, Rigour rigour)
{
    if (!json.is_null())
        std::visit(Reader{json, into.address, place, rigour}, into.type.shape);
}

// An empty optional is written as null, which Read skips, so it stays empty when read back into a
// fresh value. The keys of a record keep the order of its fields, because Json is the ordered
// kind.
Json Write(Value value)
{
    void* const from = value.address;
    return std::visit(
        Overloaded{
            [&]<class T>(const shape::Plain<T>& plain) { return Json(plain.At(from)); },
            [&](const shape::Word& word) { return Json(word.print(from)); },
            [&](const shape::Record& record) {
                Json json = Json::object();
                for (const Field& field : record.fields)
                    json[field.key] = Write(field.In(from));
                return json;
            },
            [&](const shape::List& list) {
                Json json = Json::array();
                for (size_t i = 0; i < list.size(from); ++i)
                    json.push_back(Write(list.at(from, i)));
                return json;
            },
            [&](const shape::Map& map) {
                Json json = Json::object();
                for (const std::string_view key : map.keys(from))
                    json[std::string(key)] = Write(map.at(from, key));
                return json;
            },
            [&](const shape::Optional& optional) { return optional.has(from) ? Write(optional.at(from)) : Json(); },
        },
        value.type.shape);
}

} // namespace

Json ParseJson(std::string_view text, std::string_view source)
{
    if (IsNestedTooDeeply(text))
        throw DataError("{}: nested too deeply", source);
    try {
        return Json::parse(text);
    } catch (const Json::exception& error) {
        // The library quotes what it read last, which in a settings file may be the player's login.
        std::string_view what = error.what();
        what = what.substr(0, what.find("; last read"));
        throw DataError("{}: {}", source, what.substr(what.find("] ") + 2));
    }
}

void ReadJson(const Json& json, Value into, const std::string& place, UnknownKeys unknownKeys)
{
    Read(json, into, place, {unknownKeys});
}

void ReadJsonText(std::string_view text, Value into, const std::string& source, UnknownKeys unknownKeys)
{
    ReadJson(ParseJson(text, source), into, source, unknownKeys);
}

void ReadJsonStrictly(std::string_view text, Value into, const std::string& source)
{
    Read(ParseJson(text, source), into, source, {UnknownKeys::Refuse, false});
}

std::string WriteJsonText(Value value, int indent)
{
    // Text that is not valid UTF-8 gets replacement characters, where the library's default would
    // be to throw. Other letters beyond ASCII are written as they are.
    return Write(value).dump(indent, ' ', false, Json::error_handler_t::replace);
}

} // namespace engine
