/*
 * Turns the member lists that `FIELDS` writes down into field descriptions, and compares and
 * copies values through such descriptions. `SplitNames` cuts the macro's text into entries, and
 * `FieldList::Add` pairs each with its address to get a key and an offset. `AreEqual` and
 * `CopyFields` walk two values in step, calling themselves for members, rows and entries until
 * they reach plain values or words. Both go by the shape of their first argument alone, so the two
 * values must be of one type.
 */
#include "engine/record/record.h"

#include <algorithm>

namespace engine {

const Field* shape::Record::Find(std::string_view key) const
{
    const auto field = std::ranges::find(fields, key, &Field::key);
    return field == fields.end() ? nullptr : &*field;
}

// "a, Lenient(b, 1), c" gives "a", "Lenient(b, 1)" and "c": the comma inside the parentheses is
// met at depth 1 and does not split. The parts point into `names`, which must outlive them.
std::vector<std::string_view> SplitNames(std::string_view names)
{
    std::vector<std::string_view> parts;
    size_t start = 0;
    int depth = 0;
    for (size_t i = 0; i < names.size(); ++i) {
        depth += (names[i] == '(') - (names[i] == ')');
        if (names[i] == ' ' && i == start) {
            ++start;
        } else if (names[i] == ',' && depth == 0) {
            parts.push_back(names.substr(start, i - start));
            start = i + 1;
        }
    }
    if (start < names.size())
        parts.push_back(names.substr(start));
    return parts;
}

namespace {

/// Of an entry such as "member" or "Lenient(member, 1)".
std::string_view MemberName(std::string_view entry)
{
    // Without a parenthesis `find` gives `npos`, and adding 1 wraps it to 0, so a bare name loses
    // nothing.
    entry.remove_prefix(entry.find('(') + 1);
    return entry.substr(0, entry.find_first_of(",)"));
}

} // namespace

void FieldList::Add(std::string_view names, std::initializer_list<FieldEntry> entries)
{
    const std::vector<std::string_view> memberNames = SplitNames(names);
    auto name = memberNames.begin();
    for (const FieldEntry& entry : entries) {
        const ptrdiff_t offset = static_cast<const char*>(entry.address) - static_cast<const char*>(record);
        // Offsets of inherited fields count from the base; adding the base's own offset makes them
        // count from the whole record. A base at 16 moves a field from 8 to 24.
        for (const Field& inherited : entry.inherited)
            fields.emplace_back(inherited).offset += offset;
        if (entry.type)
            fields.push_back({std::string(entry.key.empty() ? MemberName(*name) : entry.key), entry.type, offset,
                              entry.giveDefault});
        // An entry for a base uses up a name as well, which keeps names and entries in step.
        ++name;
    }
}

std::optional<int> detail::EnumValue(std::string_view names, std::string_view name)
{
    const std::vector<std::string_view> all = SplitNames(names);
    const auto found = std::ranges::find(all, name);
    return found == all.end() ? std::nullopt : std::optional<int>(found - all.begin());
}

std::string detail::EnumName(std::string_view names, int value)
{
    return std::string(SplitNames(names).at(value));
}

bool AreEqual(Value first, Value second)
{
    void* const a = first.address;
    void* const b = second.address;
    return std::visit(
        Overloaded{
            [&]<class T>(const shape::Plain<T>& plain) { return plain.At(a) == plain.At(b); },
            [&](const shape::Word& word) { return word.print(a) == word.print(b); },
            [&](const shape::Record& record) {
                return std::ranges::all_of(record.fields, [&](const Field& f) { return AreEqual(f.In(a), f.In(b)); });
            },
            [&](const shape::List& list) {
                bool equal = list.size(a) == list.size(b);
                for (size_t i = 0; equal && i < list.size(a); ++i)
                    equal = AreEqual(list.at(a, i), list.at(b, i));
                return equal;
            },
            [&](const shape::Map& map) {
                const auto keys = map.keys(a);
                // The keys are compared first, as `at` would add a missing one to the second map.
                return keys == map.keys(b) &&
                       std::ranges::all_of(keys, [&](auto key) { return AreEqual(map.at(a, key), map.at(b, key)); });
            },
            [&](const shape::Optional& optional) {
                // `at` is asked only when both hold something, since it would fill an empty one.
                return optional.has(a) == optional.has(b) &&
                       (!optional.has(a) || AreEqual(optional.at(a), optional.at(b)));
            },
        },
        first.type.shape);
}

void CopyFields(Value source, Value target)
{
    void* const from = source.address;
    void* const to = target.address;
    std::visit(Overloaded{
                   [&]<class T>(const shape::Plain<T>& plain) { plain.At(to) = plain.At(from); },
                   [&](const shape::Word& word) { word.copy(from, to); },
                   [&](const shape::Record& record) {
                       for (const Field& field : record.fields)
                           CopyFields(field.In(from), field.In(to));
                   },
                   [&](const shape::List& list) {
                       list.resize(to, list.size(from));
                       for (size_t i = 0; i < list.size(from); ++i)
                           CopyFields(list.at(from, i), list.at(to, i));
                   },
                   [&](const shape::Map& map) {
                       // Keys that only the target has would stay, hence the need for a fresh
                       // target.
                       for (const std::string_view key : map.keys(from))
                           CopyFields(map.at(from, key), map.at(to, key));
                   },
                   [&](const shape::Optional& optional) {
                       if (optional.has(from))
                           CopyFields(optional.at(from), optional.at(to));
                   },
               },
               source.type.shape);
}

} // namespace engine
