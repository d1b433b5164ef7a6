/*
 * Turns requests and notices into bytes and back. `Pack` writes the message's place in its
 * variant, then `Writer` walks the members by their described shapes; `Reader` walks the same
 * shapes in the same order, and `Unpack` repeats this until the batch is used up. No names or
 * types travel, so both ends must agree on the order of the variants and of each `FIELDS` list.
 * Whatever is unsound is thrown by `Refuse` as a `DataError`, which `Unpack` turns into an empty
 * result.
 */
#include "game/rooms/room_wire.h"

#include <bit>
#include <utility>

namespace game {
namespace {

static_assert(std::endian::native == std::endian::little, "Fractions travel as they lie in memory.");

/// Whole numbers travel seven bits a byte, the lowest first; the eighth bit says that more follow.
constexpr int BitsPerByte = 7;
constexpr uint8_t MoreFollow = 0x80;

[[noreturn]] void Refuse(std::string_view reason)
{
    throw DataError("a batch of the rooms: {}", reason);
}

struct Writer {
    std::string bytes;

    // 300 becomes 0xAC 0x02: its low seven bits, 44, with the eighth bit set, and then 300 >> 7,
    // which is 2. The cast to char cuts off the higher bits. 0 still takes one byte.
    void Count(uint64_t count)
    {
        for (; count >= MoreFollow; count >>= BitsPerByte)
            bytes += static_cast<char>(count | MoreFollow);
        bytes += static_cast<char>(count);
    }

    // Apart from the other whole numbers, because `std::make_unsigned_t` does not accept bool.
    void Plain(bool flag) { Count(flag); }
    // Made unsigned at its own width first: -1 in a 32-bit int then takes five bytes, where
    // widening it to 64 bits with its sign would take ten.
    void Plain(std::integral auto number) { Count(static_cast<std::make_unsigned_t<decltype(number)>>(number)); }
    void Plain(std::floating_point auto number) { bytes.append(reinterpret_cast<char*>(&number), sizeof number); }

    void Plain(std::string_view text)
    {
        Count(text.size());
        bytes += text;
    }

    void Write(Value value)
    {
        void* const from = value.address;
        std::visit(Overloaded{
                       [&]<class T>(const shape::Plain<T>& plain) { Plain(plain.At(from)); },
                       [&](const shape::Word& word) { Plain(word.print(from)); },
                       [&](const shape::Record& record) {
                           for (const Field& field : record.fields)
                               Write(field.In(from));
                       },
                       [&](const shape::List& list) {
                           Count(list.size(from));
                           for (size_t i = 0; i < list.size(from); ++i)
                               Write(list.at(from, i));
                       },
                       [&](const shape::Map& map) {
                           const std::vector<std::string_view> keys = map.keys(from);
                           Count(keys.size());
                           for (const std::string_view key : keys) {
                               Plain(key);
                               Write(map.at(from, key));
                           }
                       },
                       [](const shape::Optional&) { Refuse("it has no optional members"); },
                   },
                   value.type.shape);
    }
};

struct Reader {
    std::string_view rest;

    // Gives the next bytes as a view into the batch, without copying, and moves `rest` past them.
    // The size is compared before anything is cut, so a huge claimed length is refused here and
    // not shortened to what is left.
    std::string_view Take(uint64_t size)
    {
        if (size > rest.size())
            Refuse("it ends too early");
        return std::exchange(rest, rest.substr(size)).substr(0, size);
    }

    uint64_t Count()
    {
        uint64_t count = 0;
        // The shifts run from 0 to 63, which makes ten bytes, enough for any 64-bit number. 0xAC
        // 0x02 gives 44 + (2 << 7) = 300. If the tenth byte still says that more follow, the
        // number is refused.
        for (int shift = 0; shift < 64; shift += BitsPerByte) {
            // Held as unsigned, since a plain char with its eighth bit set may be negative and
            // would then pass for a last byte.
            const uint8_t byte = Take(1).front();
            count |= static_cast<uint64_t>(byte & ~MoreFollow) << shift;
            if (byte < MoreFollow)
                return count;
        }
        Refuse("a number has no end");
    }

    std::string_view Text() { return Take(Count()); }

    void Plain(std::string& text) { text = Text(); }

    template <std::integral T>
    void Plain(T& number)
    {
        // Undoes the writer's change to unsigned: 4294967295 is -1 again in a 32-bit int. For a
        // bool, anything but 0 is true.
        number = static_cast<T>(Count());
    }

    void Plain(std::floating_point auto& number)
    {
        // Copied byte by byte, as the number may lie at any offset in the batch. `Take` has
        // already thrown if too few bytes are left.
        Take(sizeof number).copy(reinterpret_cast<char*>(&number), sizeof number);
        if (!std::isfinite(number))
            Refuse("a number is not finite");
    }

    void Read(Value value)
    {
        void* const into = value.address;
        std::visit(Overloaded{
                       [&]<class T>(const shape::Plain<T>& plain) { Plain(plain.At(into)); },
                       [&](const shape::Word& word) {
                           if (!word.parse(into, Text()))
                               Refuse("a word is unknown");
                       },
                       [&](const shape::Record& record) {
                           for (const Field& field : record.fields)
                               Read(field.In(into));
                       },
                       [&](const shape::List& list) {
                           // It grows with what is really there, whatever its count claims.
                           for (uint64_t i = 0, count = Count(); i < count; ++i) {
                               list.resize(into, i + 1);
                               Read(list.at(into, i));
                           }
                       },
                       [&](const shape::Map& map) {
                           // The key is read while the arguments of `map.at` are worked out, and
                           // so before its value, which is the order they were written in.
                           for (uint64_t left = Count(); left > 0; --left)
                               Read(map.at(into, Text()));
                       },
                       [](const shape::Optional&) { Refuse("it has no optional members"); },
                   },
                   value.type.shape);
    }
};

template <class Variant>
std::string Pack(const Variant& message)
{
    Writer writer;
    // A message's number is its place in the variant, so a new type put anywhere but at the end
    // renumbers those after it. With 13 requests and 16 notices it fits in one byte.
    writer.Count(message.index());
    std::visit(
        [&]<class T>(const T& members) {
            // A type without members has no `FIELDS` to walk. A `Ping` is therefore the single
            // byte 1.
            if constexpr (!std::is_empty_v<T>)
                writer.Write(Value::Of(members));
        },
        message);
    // A member of a local is not moved on return by itself; without this the bytes would be
    // copied.
    return std::move(writer.bytes);
}

// Finds the type for a number known only at run time by trying each place in turn. For 2 it passes
// 0 and 1, then makes the third type in `message` and reads its members into it. A number past the
// last type ends in the refusal.
template <class Variant, size_t Index = 0>
void ReadAs(uint64_t index, Reader& reader, Variant& message)
{
    if constexpr (Index == std::variant_size_v<Variant>) {
        Refuse("there is no such message");
    } else if (index != Index) {
        ReadAs<Variant, Index + 1>(index, reader, message);
    } else {
        [[maybe_unused]] auto& members = message.template emplace<Index>();
        if constexpr (!std::is_empty_v<std::variant_alternative_t<Index, Variant>>)
            reader.Read(Value::Of(members));
    }
}

template <class Variant>
std::optional<std::vector<Variant>> Unpack(std::string_view batch)
{
    try {
        std::vector<Variant> messages;
        // An empty batch gives an empty list, not none. The arguments may be evaluated in any
        // order, as only `Count` moves the reader before `ReadAs` runs.
        for (Reader reader{batch}; !reader.rest.empty();)
            ReadAs(reader.Count(), reader, messages.emplace_back());
        return messages;
    } catch (const DataError&) {
        // The messages read before the bad one are dropped with it, so a batch counts whole or not
        // at all.
        return std::nullopt;
    }
}

} // namespace

std::string PackRequest(const RoomRequest& request)
{
    return Pack(request);
}

std::string PackNotice(const RoomNotice& notice)
{
    return Pack(notice);
}

std::optional<std::vector<RoomRequest>> UnpackRequests(std::string_view batch)
{
    return Unpack<RoomRequest>(batch);
}

std::optional<std::vector<RoomNotice>> UnpackNotices(std::string_view batch)
{
    return Unpack<RoomNotice>(batch);
}

} // namespace game
