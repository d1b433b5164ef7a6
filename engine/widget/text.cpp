/*
 * Keeps a text as pieces, each a key or verbatim letters, and translates only when `Markup` is
 * called, so a text made earlier follows a new lookup. `ToString` takes that markup and drops the
 * tags.
 */
#include "engine/widget/text.h"

#include "engine/app/world.h"
#include "engine/widget/rect.h"

namespace engine {
namespace {

/// With a space of no width behind it, a bracket begins no tag.
constexpr std::string_view HarmlessBracket = "<\u200b";

std::string Escaped(std::string_view text)
{
    std::string escaped;
    for (const char& byte : text)
        escaped += byte == '<' ? HarmlessBracket : std::string_view(&byte, 1);
    return escaped;
}

/// Of the tag that the text begins with; 0 if there is none.
size_t TagLength(std::string_view text)
{
    // Any other bracket counts as a letter, as does a tag that is never closed: "<b>" stays in the
    // plain text.
    if (!text.starts_with("<color=#") && !text.starts_with("</color>") && !text.starts_with("<sprite="))
        return 0;
    const size_t close = text.find('>');
    return close == text.npos ? 0 : close + 1;
}

} // namespace

void Translator::Use(Lookup newLookup)
{
    lookup = std::move(newLookup);
    ++revision;
    // Any rectangle may be fitted to a text whose length is now different.
    InvalidateAllRects();
}

Text Text::FromKey(std::string_view key, std::vector<Argument> arguments)
{
    Text text;
    text.pieces.push_back({std::string(key), true, std::move(arguments)});
    return text;
}

Text Text::Verbatim(std::string_view letters)
{
    Text text;
    text.pieces.push_back({std::string(letters)});
    return text;
}

std::optional<Text> Text::Parse(std::string_view key)
{
    return Tr(key);
}

bool Text::Piece::operator==(const Piece&) const = default;
bool Text::operator==(const Text&) const = default;

Text& Text::operator+=(const Text& more)
{
    // Goes through a copy, as a text can be added to itself and the list would grow under the
    // loop.
    for (Piece& piece : std::vector(more.pieces))
        pieces.push_back(std::move(piece));
    return *this;
}

Text Text::operator+(const Text& more) const
{
    return Text(*this) += more;
}

std::string Text::Markup() const
{
    std::string said;
    for (const Piece& piece : pieces) {
        std::vector<FormatArgument> arguments;
        for (const Argument& argument : piece.arguments) {
            const Text* inner = std::get_if<Text>(&argument.value);
            // A text within a text is translated here too, however deep it lies.
            arguments.push_back(inner ? inner->Markup() : std::get<FormatArgument>(argument.value));
        }
        const std::string pattern = piece.isKey ? Service<Translator>().Translate(piece.text) : Escaped(piece.text);
        // Without arguments nothing is formatted, so braces in verbatim letters stay as they are.
        said += arguments.empty() ? pattern : FormatList(pattern, arguments);
    }
    return said;
}

std::string Text::ToString() const
{
    const std::string markup = Markup();
    std::string plain;
    for (std::string_view rest = markup; !rest.empty();) {
        const size_t tag = TagLength(rest);
        if (tag == 0)
            plain += rest.front();
        // An escaped bracket is no tag, so its "<" has just been added; the space of no width
        // behind it is skipped along with it.
        rest.remove_prefix(rest.starts_with(HarmlessBracket) ? HarmlessBracket.size() : std::max<size_t>(tag, 1));
    }
    return plain;
}

Text Colored(Text text, Color color)
{
    // The text goes in as an argument, so it keeps its pieces and is translated with the whole.
    return Tr("<color=" + color.ToString() + ">{0}</color>", text);
}

} // namespace engine
