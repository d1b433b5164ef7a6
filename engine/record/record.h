#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

/// Names a struct's members once; its encodings, its comparison and its copy are all made from this list.
/// An entry is a member, `Keyed(member, "wire_name")`, or `Base<Parent>(this)` for all members of a base.
/// A value that cannot be read spoils the whole record, unless `Lenient(member)` or `LenientRows(list)` names it.
#define FIELDS(...)                                                                                                    \
    void ListFields(auto& fieldList)                                                                                   \
    {                                                                                                                  \
        fieldList.Add(#__VA_ARGS__, {__VA_ARGS__});                                                                    \
    }

/// Lets files give the values of an enum by name. The values count up from 0 and are listed in that order.
#define ENUM_NAMES(Enum, ...)                                                                                          \
    constexpr std::string_view EnumNames(Enum)                                                                         \
    {                                                                                                                  \
        return #__VA_ARGS__;                                                                                           \
    }

/// Declares an enum class together with its names.
#define NAMED_ENUM(Enum, ...)                                                                                          \
    enum class Enum { __VA_ARGS__ };                                                                                   \
    ENUM_NAMES(Enum, __VA_ARGS__)

namespace engine {

struct Type;

/// Types refer to each other through functions, so that a record may hold a list of its own kind.
using TypeGetter = const Type& (*)();

template <class T>
const Type& TypeOf();

/// A value of any described type, seen from outside.
struct Value {
    const Type& type;
    void* address;

    template <class T>
    static Value Of(const T& value)
    {
        return {TypeOf<T>(), const_cast<T*>(&value)};
    }
};

struct Field {
    std::string key;
    TypeGetter type;
    ptrdiff_t offset;
    std::function<void(void* member)> giveDefault; ///< Only lenient members have one.

    Value In(void* record) const { return {type(), static_cast<char*>(record) + offset}; }
};

/// What a value can be made of. Each encoding is one function a shape.
namespace shape {

template <class T>
struct Plain {
    static T& At(void* address) { return *static_cast<T*>(address); }
};

/// Written as one text: an enum with names, or a type with `static optional<T> Parse(string_view)` and `ToString()`.
struct Word {
    bool (*parse)(void* word, std::string_view text);
    std::string (*print)(void* word);
    void (*copy)(void* from, void* to);
};

struct Record {
    std::vector<Field> fields;

    const Field* Find(std::string_view key) const;
};

struct List {
    size_t (*size)(void* list);
    void (*resize)(void* list, size_t size);
    Value (*at)(void* list, size_t index);
    bool isLenient = false; ///< Rows that cannot be read are left out.
};

struct Map {
    std::vector<std::string_view> (*keys)(void* map);
    Value (*at)(void* map, std::string_view key); ///< Adds the key if it is new.
};

/// A `std::optional` or `std::shared_ptr`.
struct Optional {
    bool (*has)(void* optional);
    Value (*at)(void* optional); ///< Makes the value if there is none.
};

} // namespace shape

/// The run-time description of a type.
struct Type {
    std::variant<shape::Plain<bool>, shape::Plain<int32_t>, shape::Plain<int64_t>, shape::Plain<float>,
                 shape::Plain<double>, shape::Plain<std::string>, shape::Word, shape::Record, shape::List, shape::Map,
                 shape::Optional>
        shape;
};

/// One entry of a member list.
struct FieldEntry {
    TypeGetter type;
    const void* address;
    std::string_view key;
    std::function<void(void* member)> giveDefault;
    std::vector<Field> inherited; ///< Instead of a type, if the entry stands for a base.

    template <class T>
        requires(!std::same_as<std::remove_const_t<T>, FieldEntry>)
    FieldEntry(T& member) : type(&TypeOf<std::remove_const_t<T>>), address(&member)
    {}
    FieldEntry(const void* base, std::vector<Field> inherited)
        : type(nullptr), address(base), inherited(std::move(inherited))
    {}
};

/// A member that files or peers know by another name.
inline FieldEntry Keyed(FieldEntry entry, std::string_view key)
{
    entry.key = key;
    return entry;
}

/// A member that we can do without. If it cannot be read, that is logged and it becomes `instead`.
template <class T>
FieldEntry Lenient(T& member, std::type_identity_t<T> instead)
{
    FieldEntry entry(member);
    entry.giveDefault = [instead = std::move(instead)](void* broken) { *static_cast<T*>(broken) = instead; };
    return entry;
}

/// It keeps the value that it is made with.
template <class T>
FieldEntry Lenient(T& member)
{
    return Lenient(member, member);
}

/// Splits the text of a macro's arguments at its outermost commas.
std::vector<std::string_view> SplitNames(std::string_view names);

/// Collects the member list of a sample record.
struct FieldList {
    const void* record;
    std::vector<Field> fields;

    void Add(std::string_view names, std::initializer_list<FieldEntry> entries);
};

template <class T>
concept HasFields = requires(T record, FieldList list) { record.ListFields(list); };

/// Asks the record itself, as a parent may be abstract.
template <class Parent>
FieldEntry Base(Parent* record)
{
    FieldList inherited{record};
    record->ListFields(inherited);
    return {record, std::move(inherited.fields)};
}

namespace detail {

template <class T, template <class...> class Template>
constexpr bool IsA = false;
template <template <class...> class Template, class... Args>
constexpr bool IsA<Template<Args...>, Template> = true;

std::optional<int> EnumValue(std::string_view names, std::string_view name);
std::string EnumName(std::string_view names, int value);

template <class T>
std::optional<T> ParseWord(std::string_view text)
{
    if constexpr (std::is_enum_v<T>) {
        const std::optional<int> value = EnumValue(EnumNames(T{}), text);
        return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
    } else {
        return T::Parse(text);
    }
}

template <class T>
std::string PrintWord(const T& word)
{
    if constexpr (std::is_enum_v<T>)
        return EnumName(EnumNames(T{}), static_cast<int>(word));
    else
        return word.ToString();
}

template <class T>
T& Filled(std::optional<T>& held)
{
    return held ? *held : held.emplace();
}

template <class T>
T& Filled(std::shared_ptr<T>& held)
{
    return *(held ? held : held = std::make_shared<T>());
}

template <class T>
auto Describe()
{
    using Self = shape::Plain<T>;
    if constexpr (std::is_enum_v<T> || requires { T::Parse(""); }) {
        return shape::Word{[](void* word, std::string_view text) {
                               const std::optional<T> parsed = ParseWord<T>(text);
                               if (parsed)
                                   Self::At(word) = *parsed;
                               return parsed.has_value();
                           },
                           [](void* word) { return PrintWord(Self::At(word)); },
                           [](void* from, void* to) { Self::At(to) = Self::At(from); }};
    } else if constexpr (HasFields<T>) {
        T sample{};
        FieldList list{&sample};
        sample.ListFields(list);
        return shape::Record{std::move(list.fields)};
    } else if constexpr (IsA<T, std::vector>) {
        return shape::List{[](void* list) { return Self::At(list).size(); },
                           [](void* list, size_t size) { Self::At(list).resize(size); },
                           [](void* list, size_t index) { return Value::Of(Self::At(list)[index]); }};
    } else if constexpr (IsA<T, std::map>) {
        return shape::Map{[](void* map) {
                              std::vector<std::string_view> keys;
                              for (const auto& entry : Self::At(map))
                                  keys.push_back(entry.first);
                              return keys;
                          },
                          [](void* map, std::string_view key) { return Value::Of(Self::At(map)[std::string(key)]); }};
    } else if constexpr (IsA<T, std::optional> || IsA<T, std::shared_ptr>) {
        return shape::Optional{[](void* optional) { return static_cast<bool>(Self::At(optional)); },
                               [](void* optional) { return Value::Of(Filled(Self::At(optional))); }};
    } else {
        return Self{};
    }
}

} // namespace detail

template <class T>
const Type& TypeOf()
{
    static const Type type{detail::Describe<T>()};
    return type;
}

/// A lenient list, of which only the rows that cannot be read are left out. Not for one whose places have a meaning.
template <class T>
FieldEntry LenientRows(std::vector<T>& list)
{
    FieldEntry entry = Lenient(list);
    entry.type = []() -> const Type& {
        static const Type type = [] {
            shape::List rows = detail::Describe<std::vector<T>>();
            rows.isLenient = true;
            return Type{rows};
        }();
        return type;
    };
    return entry;
}

/// Of an enum with `ENUM_NAMES`.
template <class Enum>
    requires std::is_enum_v<Enum>
std::string NameOf(Enum value)
{
    return detail::PrintWord(value);
}

template <class Enum>
    requires std::is_enum_v<Enum>
std::optional<Enum> FromName(std::string_view name)
{
    return detail::ParseWord<Enum>(name);
}

/// The members of a record type, bases first.
template <HasFields T>
std::span<const Field> FieldsOf()
{
    return std::get<shape::Record>(TypeOf<T>().shape).fields;
}

bool AreEqual(Value a, Value b);

/// Copies the listed members, deeply, into a value that is still as it was made.
void CopyFields(Value from, Value to);

/// Compares the listed members, deeply.
template <class T>
bool SameFields(const T& a, const T& b)
{
    return AreEqual(Value::Of(a), Value::Of(b));
}

/// Lets several lambdas visit a variant as one.
template <class... Cases>
struct Overloaded : Cases... {
    using Cases::operator()...;
};

} // namespace engine
