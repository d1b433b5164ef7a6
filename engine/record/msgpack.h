#pragma once

#include "engine/record/record.h"

namespace engine {

/// Unknown keys are skipped, members that are missing or nil keep their values, and numbers of any width saturate.
/// Throws a `DataError` that begins with `source`; `into` may then be half filled.
void ReadMessagePack(std::string_view bytes, Value into, std::string_view source);
std::string WriteMessagePack(Value value);

/// The whole value, or a `DataError` that names `source` and the place in it. The bytes may come from anyone.
template <class T>
T FromMessagePack(std::string_view bytes, std::string_view source = "MessagePack")
{
    T value{};
    ReadMessagePack(bytes, Value::Of(value), source);
    return value;
}

/// A record becomes a map keyed by its member names; an empty text becomes nil.
template <class T>
std::string ToMessagePack(const T& value)
{
    return WriteMessagePack(Value::Of(value));
}

/// Whether the bytes are one complete value, no more and no less, of a size and depth that can be read.
bool IsMessagePack(std::string_view bytes);

/// Joins the members of several records, and values that are already packed, into one map.
/// The first value given for a key stays; nil is as good as none.
class MessagePackMap {
public:
    template <class T>
    MessagePackMap& Add(std::string_view key, const T& value)
    {
        return AddPacked(key, ToMessagePack(value));
    }

    template <HasFields T>
    MessagePackMap& AddMembers(const T& record)
    {
        return AddPackedMembers(ToMessagePack(record));
    }

    /// These two throw a `DataError` unless they are given one complete value, or map.
    MessagePackMap& AddPacked(std::string_view key, std::string_view value);
    MessagePackMap& AddPackedMembers(std::string_view map);

    std::string Bytes() const;

private:
    std::map<std::string, std::string> packedValues;
};

} // namespace engine
