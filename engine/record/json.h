#pragma once

#include "engine/record/record.h"

#include <nlohmann/json_fwd.hpp>

namespace engine {

using Json = nlohmann::ordered_json;

/// In our own files an unknown key is a slip of the pen; a peer may simply be newer than we are.
enum class UnknownKeys { Refuse, Skip };

/// Throws a `DataError` with the line and column where `text` stops being JSON.
Json ParseJson(std::string_view text, std::string_view source);

/// Members that `json` leaves out or gives as null keep their values. A record may also be an array of its first
/// members in order, as in `[3, 4]` for a point. Throws a `DataError` that begins with `place`.
void ReadJson(const Json& json, Value into, const std::string& place, UnknownKeys unknownKeys = UnknownKeys::Refuse);
void ReadJsonText(std::string_view text, Value into, const std::string& source, UnknownKeys unknownKeys);
/// For words that somebody has just typed: what is lenient elsewhere has to be readable, too.
void ReadJsonStrictly(std::string_view text, Value into, const std::string& source);
std::string WriteJsonText(Value value, int indent);

/// Throws a `DataError` that names `source` and the place in it.
template <class T>
T FromJson(std::string_view text, const std::string& source, UnknownKeys unknownKeys = UnknownKeys::Refuse)
{
    T value{};
    ReadJsonText(text, Value::Of(value), source, unknownKeys);
    return value;
}

/// On one line unless an indent is given. This is also how records are printed.
template <class T>
std::string ToJson(const T& value, int indent = -1)
{
    return WriteJsonText(Value::Of(value), indent);
}

} // namespace engine
