/*
 * Reads and writes described values as MessagePack, and puts together maps from values that are
 * already packed. Incoming bytes are first walked by an Inspector; only what passes is unpacked
 * into objects, which a Reader visits by the shape of the target, calling Read for the parts
 * inside. A Writer walks the same shapes and appends to a string. MessagePackMap keeps its values
 * as bytes, each checked to be one complete value, so that they can be joined behind a map header
 * without being read again.
 */
#include "engine/record/msgpack.h"

#include "engine/base/numbers.h"
#include "engine/record/lenient.h"

#include <msgpack/null_visitor.hpp>
#include <msgpack/object.hpp>
#include <msgpack/pack.hpp>
#include <msgpack/unpack.hpp>

namespace engine {
namespace {

constexpr int DeepestNesting = 64;

/// In all lists and maps together. One byte can stand for a whole record, so the size of the bytes is no limit.
constexpr uint64_t MostEntries = 500'000;

constexpr std::string_view Nil = "\xc0";

using Kind = msgpack::type::object_type;

/// Walks the bytes without making anything, because unpacking allocates whatever a count claims.
struct Inspector : msgpack::null_visitor {
    int depth = 0;
    uint64_t entries = 0;

    // A false answer stops the parse. The claimed size is added before any entry is read, so a few
    // bytes that claim four billion entries fail at once. The sum has 64 bits, so adding a 32-bit
    // size to at most 500,000 cannot wrap.
    bool start_array(uint32_t size) { return ++depth <= DeepestNesting && (entries += size) <= MostEntries; }
    bool start_map(uint32_t size) { return start_array(size); }
    bool end_array() { return --depth >= 0; }
    bool end_map() { return end_array(); }
};

void ExpectOneValue(std::string_view bytes, std::string_view source)
{
    if (!IsMessagePack(bytes))
        throw DataError("{}: not one complete MessagePack value of a sane size", source);
}

/// Its texts point into `bytes`.
msgpack::object_handle Unpack(std::string_view bytes, std::string_view source)
{
    ExpectOneValue(bytes, source);
    // Answering true makes the library refer to a text where it lies instead of copying it, so
    // `bytes` has to outlive the handle.
    return msgpack::unpack(bytes.data(), bytes.size(), [](Kind, size_t, void*) { return true; });
}

// Looks into the union without checking the type; the caller must have made sure that it is a STR.
std::string_view TextOf(const msgpack::object& text)
{
    return {text.via.str.ptr, text.via.str.size};
}

void ForEachMember(const msgpack::object& map, auto&& use)
{
    // Members whose key is no text are passed over in silence. A key that comes twice is handed on
    // twice, in the order of the bytes.
    for (const msgpack::object_kv& member : std::span(map.via.map.ptr, map.via.map.size))
        if (member.key.type == Kind::STR)
            use(TextOf(member.key), member.val);
}

template <class T>
T Fitted(auto number)
{
    if constexpr (std::integral<T>) {
        return Saturate<T>(number);
    } else {
        // The range is narrowed before the cast, because converting a double that is too large for
        // a float is undefined. For a float, 1e300 and infinity both become the largest float, and
        // NaN becomes 0.
        constexpr double Largest = std::numeric_limits<T>::max();
        return std::isnan(number) ? 0 : static_cast<T>(std::clamp<double>(number, -Largest, Largest));
    }
}

/// The way from the source to a value. It is put into words only when something is wrong there.
struct Place {
    // Points to a Place further up the call stack, so a Place must not be kept beyond the call it
    // was made for. Null marks the outermost one, whose key is the source.
    const Place* outer;
    std::string_view key;
    std::optional<size_t> index;

    std::string ToString() const
    {
        if (!outer)
            return std::string(key);
        // From the source "save", the key "units", the index 2 and the key "name" this makes
        // "save/units[2]/name".
        return outer->ToString() + (index ? fmt::format("[{}]", *index) : fmt::format("/{}", key));
    }
};

void Read(const msgpack::object& packed, Value into, const Place& place);

struct Reader {
    const msgpack::object& packed;
    void* into;
    const Place& place;

    [[noreturn]] void Refuse(std::string_view expected) const
    {
        throw DataError("{}: expected {}", place.ToString(), expected);
    }

    void Expect(Kind kind, std::string_view what) const
    {
        if (packed.type != kind)
            Refuse(what);
    }

    void operator()(const shape::Plain<bool>& plain) const
    {
        Expect(Kind::BOOLEAN, "true or false");
        plain.At(into) = packed.via.boolean;
    }

    void operator()(const shape::Plain<std::string>& plain) const
    {
        Expect(Kind::STR, "a text");
        plain.At(into) = TextOf(packed);
    }

    // Takes every plain type but bool and std::string, whose own overloads above are preferred to
    // a template.
    template <class Number>
    void operator()(const shape::Plain<Number>& plain) const
    {
        switch (packed.type) {
        case Kind::POSITIVE_INTEGER: plain.At(into) = Fitted<Number>(packed.via.u64); break;
        case Kind::NEGATIVE_INTEGER: plain.At(into) = Fitted<Number>(packed.via.i64); break;
        // The library widens both kinds of float to a double, so `f64` is right for either.
        case Kind::FLOAT32:
        case Kind::FLOAT64: plain.At(into) = Fitted<Number>(packed.via.f64); break;
        default: Refuse("a number");
        }
    }

    void operator()(const shape::Word& word) const
    {
        if (packed.type != Kind::STR || !word.parse(into, TextOf(packed)))
            Refuse("one of the words that mean something here");
    }

    void operator()(const shape::Record& record) const
    {
        Expect(Kind::MAP, "a map");
        ForEachMember(packed, [&](std::string_view key, const msgpack::object& member) {
            // A key without a field is skipped without an error. A member that has a default falls
            // back to it when its value is unreadable; for others the error goes on to whatever
            // encloses this record.
            if (const Field* field = record.Find(key))
                ReadField(*field, into, [&](Value value) { Read(member, value, {&place, key}); });
        });
    }

    void operator()(const shape::List& list) const
    {
        Expect(Kind::ARRAY, "a list");
        ReadRows(list, into, packed.via.array.size,
                 [&](Value row, size_t i) { Read(packed.via.array.ptr[i], row, {.outer = &place, .index = i}); });
    }

    void operator()(const shape::Map& map) const
    {
        Expect(Kind::MAP, "a map");
        ForEachMember(packed, [&](std::string_view key, const msgpack::object& member) {
            Read(member, map.at(into, key), {&place, key});
        });
    }

    void operator()(const shape::Optional& optional) const { Read(packed, optional.at(into), place); }
};

void Read(const msgpack::object& packed, Value into, const Place& place)
{
    // Nil leaves the value as it was, whatever its shape. The Writer relies on this for empty
    // texts and empty optionals.
    if (packed.type != Kind::NIL)
        std::visit(Reader{packed, into.address, place}, into.type.shape);
}

struct Writer {
    std::string bytes;
    // Holds a reference to this very Writer and calls its `write`. A copied or moved Writer would
    // have a packer that still fills the old one, so only `bytes` is ever moved out.
    msgpack::packer<Writer> packer{*this};

    /// Called by the packer.
    void write(const char* data, size_t size) { bytes.append(data, size); }

    void Key(std::string_view key) { packer.pack_str(key.size()).pack_str_body(key.data(), key.size()); }

    void Plain(bool flag) { flag ? packer.pack_true() : packer.pack_false(); }
    void Plain(std::integral auto number) { packer.pack_int64(number); }
    void Plain(float number) { packer.pack_float(number); }
    void Plain(double number) { packer.pack_double(number); }
    // An empty text goes out as nil, which Read passes over, so it comes back empty only if the
    // target was empty before.
    void Plain(const std::string& text) { text.empty() ? Absent() : Key(text); }
    void Absent() { packer.pack_nil(); }

    void Write(Value value)
    {
        void* const from = value.address;
        std::visit(
            Overloaded{
                [&]<class T>(const shape::Plain<T>& plain) { Plain(plain.At(from)); },
                [&](const shape::Word& word) { Plain(word.print(from)); },
                [&](const shape::Record& record) {
                    // The header promises a number of entries, so exactly that many must follow.
                    // An absent member is therefore written as nil and not left out.
                    packer.pack_map(record.fields.size());
                    for (const Field& field : record.fields) {
                        Key(field.key);
                        Write(field.In(from));
                    }
                },
                [&](const shape::List& list) {
                    packer.pack_array(list.size(from));
                    for (size_t i = 0; i < list.size(from); ++i)
                        Write(list.at(from, i));
                },
                [&](const shape::Map& map) {
                    // The keys are fetched once, so that the count in the header and the entries
                    // behind it come from the same list.
                    const std::vector<std::string_view> keys = map.keys(from);
                    packer.pack_map(keys.size());
                    for (const std::string_view key : keys) {
                        Key(key);
                        Write(map.at(from, key));
                    }
                },
                [&](const shape::Optional& optional) { optional.has(from) ? Write(optional.at(from)) : Absent(); },
            },
            value.type.shape);
    }
};

} // namespace

bool IsMessagePack(std::string_view bytes)
{
    Inspector inspector;
    size_t end = 0;
    // The parse stops behind the first complete value and stores where that was; the comparison
    // refuses bytes that follow it.
    return msgpack::parse(bytes.data(), bytes.size(), end, inspector) && end == bytes.size();
}

void ReadMessagePack(std::string_view bytes, Value into, std::string_view source)
{
    // The unpacked handle is a temporary that lives until the end of this statement, so the
    // objects stay valid for the whole of Read.
    Read(*Unpack(bytes, source), into, {.key = source});
}

std::string WriteMessagePack(Value value)
{
    Writer writer;
    writer.Write(value);
    return std::move(writer.bytes);
}

MessagePackMap& MessagePackMap::AddPacked(std::string_view key, std::string_view value)
{
    // The check comes first because Bytes appends the value as it is, and an incomplete one would
    // garble all that follows it.
    ExpectOneValue(value, key);
    // Nil is not stored, so such a key is missing from the map. With a key that is already there,
    // try_emplace keeps the earlier value.
    if (value != Nil)
        packedValues.try_emplace(std::string(key), value);
    return *this;
}

MessagePackMap& MessagePackMap::AddPackedMembers(std::string_view map)
{
    const msgpack::object_handle members = Unpack(map, "Members");
    if (members->type != Kind::MAP)
        throw DataError("Members: expected a map");
    ForEachMember(*members, [&](std::string_view key, const msgpack::object& member) {
        // Each member gets a Writer of its own, since AddPacked takes the bytes of one value only.
        Writer writer;
        writer.packer.pack(member);
        AddPacked(key, writer.bytes);
    });
    return *this;
}

std::string MessagePackMap::Bytes() const
{
    Writer writer;
    writer.packer.pack_map(packedValues.size());
    for (const auto& [key, value] : packedValues) {
        writer.Key(key);
        // The packer writes to the same string without a buffer of its own, so the value lands
        // right behind its key.
        writer.bytes += value;
    }
    return std::move(writer.bytes);
}

} // namespace engine
