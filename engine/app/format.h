#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <variant>
#include <vector>

namespace engine {

/// A float stays a float, so that 0.1f is written as 0.1.
using FormatArgument = std::variant<int64_t, float, double, std::string>;

/// The patterns, shown on 1234.5:
///   ""  1234.5, the shortest form     "D6"  001234, for whole numbers     "C"  ₩1,235
///   "F" 1234.50, or "F1" 1234.5       "N"   1,234.50, or "n0" 1,235
///   "0.00", "#,##0", "x0.#": `0` is a digit, `#` a digit if needed, a comma groups; what stands around them is kept.
/// Halves round away from zero. A text is given back as it is, whatever the pattern.
std::string FormatValue(const FormatArgument& value, std::string_view pattern = "");

/// Fills in "{0}", "{1:0.00}" and "{2,5}" (padded to that width); "{{" and "}}" are braces.
/// If a placeholder is broken or has no argument, the text comes back unformatted.
std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments);

template <class T>
FormatArgument ToFormatArgument(const T& value)
{
    if constexpr (std::integral<T>)
        return static_cast<int64_t>(value);
    else if constexpr (std::floating_point<T>)
        return value;
    else
        return std::string(value);
}

std::string Format(std::string_view text, const auto&... arguments)
{
    return FormatList(text, std::vector<FormatArgument>{ToFormatArgument(arguments)...});
}

} // namespace engine
