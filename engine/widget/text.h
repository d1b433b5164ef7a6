#pragma once

#include "engine/app/format.h"
#include "engine/draw/color.h"

#include <functional>

namespace engine {

/// Turns keys into the player's language. Until the game has filled it, a key stands for itself.
class Translator {
public:
    using Lookup = std::function<std::string(std::string_view key)>;

    /// Every label follows.
    void Use(Lookup lookup);

    std::string Translate(std::string_view key) const { return lookup ? lookup(key) : std::string(key); }
    int Revision() const { return revision; }

private:
    Lookup lookup;
    int revision = 0;
};

/// What a label says, kept as keys and arguments so that it can be said again in another language.
/// Made with `Tr` and `Raw`, joined with +. In a layout file a text is a key.
class Text {
public:
    struct Argument;

    static Text FromKey(std::string_view key, std::vector<Argument> arguments);
    static Text Verbatim(std::string_view text);

    /// In the current language, with its tags, for drawing.
    std::string Markup() const;
    /// In the current language, as the player reads it: without tags.
    std::string ToString() const;
    static std::optional<Text> Parse(std::string_view key);

    bool operator==(const Text& other) const;
    Text& operator+=(const Text& more);
    Text operator+(const Text& more) const;

private:
    struct Piece {
        std::string text;
        bool isKey = false;
        std::vector<Argument> arguments;

        bool operator==(const Piece&) const;
    };

    std::vector<Piece> pieces;
};

/// A number, a text, or a string, which counts as `Raw`.
struct Text::Argument {
    Argument(Text text) : value(std::move(text)) {}
    Argument(std::convertible_to<std::string_view> auto const& raw) : value(Verbatim(raw)) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    Argument(Number number) : value(ToFormatArgument(number))
    {}

    bool operator==(const Argument&) const = default;

    std::variant<FormatArgument, Text> value;
};

/// Translated, and then formatted (engine/app/format.h): `Tr("{0:n0}점", score)`. The key may hold tags.
Text Tr(std::string_view key, const auto&... arguments)
{
    return Text::FromKey(key, {Text::Argument(arguments)...});
}

/// Shown letter by letter, never translated, whatever tags it holds: names, chat, finished numbers.
inline Text Raw(std::string_view text)
{
    return Text::Verbatim(text);
}

Text Colored(Text text, Color color);

} // namespace engine
