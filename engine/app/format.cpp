/*
 * Turns numbers and texts into display strings, rounding and grouping numbers as decimal text.
 * `FormatList` scans a template and hands each placeholder to `FillIn`, which formats one argument
 * through `FormatValue` and pads it. A number first loses its binary noise; then `WriteNumber`
 * writes it in the shortest form or, if its pattern can be read, lays out its `Digits` by a
 * `NumberPattern`. Failure travels up as `nullopt`: an unreadable pattern falls back to the
 * shortest form, a broken placeholder to the whole unformatted text.
 */
#include "engine/app/format.h"

#include "engine/base/numbers.h"
#include "engine/record/record.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

constexpr int UsualDecimals = 2;
constexpr int MostDigits = 99;
constexpr int MostPadding = 200;
constexpr std::string_view WonSign = "₩";

/// A number written out in full. Rounding these digits makes 2.675 the half that it reads as.
struct Digits {
    bool negative = false;
    std::string whole;
    std::string fraction;
};

// The layout that both kinds of pattern are reduced to. `before` and `after` may point into the
// pattern text, so it must outlive this.
struct NumberPattern {
    size_t leastWhole = 1;
    size_t leastDecimals = 0;
    size_t mostDecimals = 0;
    bool grouped = false;
    std::string_view before;
    std::string_view after;
};

std::optional<int> ReadInt(std::string_view text)
{
    int number = 0;
    return ReadNumber(text, number) ? std::optional(number) : std::nullopt;
}

// Fixed notation, as an exponent would break the split at the point. The longest doubles need some
// 330 characters, so 400 hold any finite number; NaN and infinity must be sorted out before.
Digits DigitsOf(auto number)
{
    std::array<char, 400> buffer;
    char* end;
    if constexpr (std::integral<decltype(number)>)
        end = std::to_chars(buffer.begin(), buffer.end(), number).ptr;
    else
        end = std::to_chars(buffer.begin(), buffer.end(), number, std::chars_format::fixed).ptr;
    const bool negative = buffer[0] == '-';
    const std::string text(buffer.begin() + negative, end);
    const size_t point = text.find('.');
    return {negative, text.substr(0, point), point == text.npos ? "" : text.substr(point + 1)};
}

// Only the first dropped digit decides: 2.675 to two decimals sees the 5 and becomes 2.68. A
// fraction that is too short is filled up with zeros.
void Round(Digits& digits, size_t decimals)
{
    const bool up = digits.fraction.size() > decimals && digits.fraction[decimals] >= '5';
    digits.fraction.resize(decimals, '0');
    if (!up)
        return;
    // The extra 0 in front gives a carry somewhere to stop: 9.99 to one decimal is "099", becomes
    // "100" and splits into "10" and "0".
    std::string all = '0' + digits.whole + digits.fraction;
    auto digit = all.rbegin();
    for (; *digit == '9'; ++digit)
        *digit = '0';
    ++*digit;
    digits.whole = all.substr(0, all.size() - decimals);
    digits.fraction = all.substr(all.size() - decimals);
}

std::string Write(Digits digits, const NumberPattern& pattern)
{
    Round(digits, pattern.mostDecimals);
    auto& [negative, whole, fraction] = digits;
    // Zeros at both ends go first, including the one that `Round` may have put in front, so that
    // the pattern alone decides how many come back.
    whole.erase(0, whole.find_first_not_of('0'));
    fraction.erase(fraction.find_last_not_of('0') + 1);
    // Asked after rounding, so that -0.001 under "F2" is "0.00" without a minus.
    const bool isZero = whole.empty() && fraction.empty();

    if (whole.size() < pattern.leastWhole)
        whole.insert(0, pattern.leastWhole - whole.size(), '0');
    fraction.resize(std::max(fraction.size(), pattern.leastDecimals), '0');
    // Runs from right to left, so an inserted comma never shifts a place still to come: 1234567
    // gets commas at 4 and then 1. The position is signed because it may fall below zero.
    for (int comma = static_cast<int>(whole.size()) - 3; pattern.grouped && comma > 0; comma -= 3)
        whole.insert(comma, ",");
    return fmt::format("{}{}{}{}{}{}", negative && !isZero ? "-" : "", pattern.before, whole,
                       fraction.empty() ? "" : ".", fraction, pattern.after);
}

/// A letter, and perhaps a number of digits.
std::optional<NumberPattern> StandardPattern(std::string_view text)
{
    // `text` must not be empty here; `ReadPattern` sees to that.
    const std::optional<int> given = ReadInt(text.substr(1));
    if (text.size() > 1 && (!given || *given < 0 || *given > MostDigits))
        return std::nullopt;
    const auto count = [&](int usual) { return static_cast<size_t>(given.value_or(usual)); };
    switch (std::toupper(static_cast<unsigned char>(text[0]))) {
    case 'D': return NumberPattern{count(1)};
    case 'F': return NumberPattern{1, count(UsualDecimals), count(UsualDecimals)};
    case 'N': return NumberPattern{1, count(UsualDecimals), count(UsualDecimals), true};
    case 'C': return NumberPattern{1, count(0), count(0), true, WonSign};
    default: return std::nullopt;
    }
}

// "x0.#" gives the prefix "x", at least one whole digit and at most one decimal. "#.00" asks for
// no whole digit, so 0.5 becomes ".50".
std::optional<NumberPattern> CustomPattern(std::string_view text)
{
    const size_t first = text.find_first_of("0#");
    if (first == text.npos)
        return std::nullopt;
    const size_t end = text.find_last_of("0#") + 1;
    const std::string_view digits = text.substr(first, end - first);
    const std::string_view whole = digits.substr(0, digits.find('.'));
    // Without a point this starts at the very end and is empty; one further, `substr` would throw.
    const std::string_view decimals = digits.substr(std::min(whole.size() + 1, digits.size()));
    return NumberPattern{.leastWhole = static_cast<size_t>(std::ranges::count(whole, '0')),
                         .leastDecimals = decimals.rfind('0') + 1,
                         .mostDecimals = decimals.size(),
                         .grouped = whole.find(',') != whole.npos,
                         .before = text.substr(0, first),
                         .after = text.substr(end)};
}

std::optional<NumberPattern> ReadPattern(std::string_view text)
{
    if (text.empty())
        return std::nullopt;
    // The standard reading must come first: to `CustomPattern`, "F0" would be the letter F before
    // a digit.
    const std::optional<NumberPattern> standard = StandardPattern(text);
    return standard ? standard : CustomPattern(text);
}

/// Without the noise of binary fractions: 15 significant digits of a double, 7 of a float.
template <class Number>
Number Significant(Number number)
{
    if constexpr (std::floating_point<Number>) {
        // A computed 28.499999999999996 becomes 28.5 here, so "F0" later rounds it to 29 and not
        // to 28.
        const std::string digits = fmt::format("{:.{}g}", number, std::same_as<Number, float> ? 7 : 15);
        std::from_chars(digits.data(), digits.data() + digits.size(), number);
    }
    return number;
}

std::string WriteNumber(auto number, std::string_view patternText)
{
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number > 0 ? "∞" : "-∞";
    if (const std::optional<NumberPattern> pattern = ReadPattern(patternText))
        return Write(DigitsOf(number), *pattern);
    // Comparing with 0 also catches negative zero, which would otherwise be written "-0".
    std::string shortest = fmt::to_string(number == 0 ? 0 : number);
    std::ranges::replace(shortest, 'e', 'E');
    return shortest;
}

/// What stands between the braces: index[,width][:pattern].
std::optional<std::string> FillIn(std::string_view placeholder, std::span<const FormatArgument> arguments)
{
    // Cut at the colon before looking for a comma, so that the one in "{0:#,##0}" is not taken for
    // a width.
    const std::string_view head = placeholder.substr(0, placeholder.find(':'));
    const size_t comma = head.find(',');
    const std::optional<int> index = ReadInt(head.substr(0, comma));
    const std::optional<int> width = comma == head.npos ? 0 : ReadInt(head.substr(comma + 1));
    if (!index || *index < 0 || *index >= std::ssize(arguments) || !width || *width < -MostPadding ||
        *width > MostPadding)
        return std::nullopt;
    const std::string text =
        FormatValue(arguments[*index], placeholder.substr(std::min(head.size() + 1, placeholder.size())));
    // A negative width puts the padding behind: 42 in "{0,-5}" is followed by three spaces. Text
    // longer than the width is kept whole.
    const std::string padding(std::max<ptrdiff_t>(std::abs(*width) - std::ssize(text), 0), ' ');
    return *width < 0 ? text + padding : padding + text;
}

} // namespace

std::string FormatValue(const FormatArgument& value, std::string_view pattern)
{
    return std::visit(Overloaded{[](const std::string& text) { return text; },
                                 [&](auto number) { return WriteNumber(Significant(number), pattern); }},
                      value);
}

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments)
{
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const std::string_view rest = text.substr(i);
        if (rest.starts_with("{{") || rest.starts_with("}}")) {
            // Steps onto the second brace, and the loop then steps past it.
            result += text[++i];
        } else if (text[i] != '{' && text[i] != '}') {
            result += text[i];
        } else {
            const size_t close = rest.find('}');
            // `close == 0` is a closing brace that nothing opened; `npos` is an opening one that
            // is never closed.
            const auto filled =
                close == 0 || close == rest.npos ? std::nullopt : FillIn(rest.substr(1, close - 1), arguments);
            if (!filled)
                return std::string(text);
            result += *filled;
            // Lands on the closing brace, which the loop then passes.
            i += close;
        }
    }
    return result;
}

} // namespace engine
