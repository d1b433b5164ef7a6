#include "engine/draw/text.h"

#include "engine/app/utf8.h"
#include "engine/app/world.h"
#include "engine/draw/fonts.h"

namespace engine {
namespace {

// As shares of the text's size.
constexpr float LineShare = 1.3f;
constexpr float MiddleAboveBaseline = 0.37f;
constexpr float SpriteHeight = 1.15f;

/// A text that was measured must fit into that very width, however the sum was rounded on its way.
constexpr float WidthSlack = 0.01f;
constexpr size_t LongestTag = 100;
constexpr char32_t Ellipsis = U'…';
constexpr char32_t SpriteMark = 0xfffc;

constexpr std::u32string_view NeverFirstInLine =
    U"、。，．・：；？！ー〜）」』】〕〉》…ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.:;?!)]%";
constexpr std::u32string_view NeverLastInLine = U"（「『【〔〈《([";

/// A word that is longer than its line may be cut so many letters before the line is full.
constexpr size_t MostLettersGivenUp = 3;

struct Range {
    char32_t first;
    char32_t last;
};

/// Control characters, joiners, direction marks, variation selectors, skin tones and emoji tags.
constexpr Range Invisible[]{{0, 0x1f},        {0x7f, 0x9f},     {0x200b, 0x200f},   {0x2028, 0x202e},  {0x2060, 0x206f},
                            {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0x1f3fb, 0x1f3ff}, {0xe0000, 0xe01ef}};
/// Japanese, Chinese and emoji are written without spaces. Korean has words.
constexpr Range Wordless[]{{0x2e80, 0x312f}, {0x3190, 0x9fff}, {0xf900, 0xfaff}, {0xff00, 0xff9f}, {0x1f000, 0x3ffff}};
/// Foreign words in Japanese, though, are read as one.
constexpr Range Katakana[]{{0x30a1, 0x30fa}, {0x30fc, 0x30ff}};

bool IsAmong(std::span<const Range> ranges, char32_t character)
{
    return std::ranges::any_of(ranges,
                               [&](Range range) { return character >= range.first && character <= range.last; });
}

/// Whether one can end a line and the other begin the next.
bool MayPart(char32_t before, char32_t after)
{
    return NeverLastInLine.find(before) == NeverLastInLine.npos &&
           NeverFirstInLine.find(after) == NeverFirstInLine.npos;
}

bool MayBreakBetween(char32_t before, char32_t after)
{
    if (before == ' ')
        return true;
    if (IsAmong(Katakana, before) && IsAmong(Katakana, after))
        return false;
    return (IsAmong(Wordless, before) || IsAmong(Wordless, after)) && MayPart(before, after);
}

/// Turns a text into letters with their colours and widths.
class Reader {
public:
    Reader(std::string_view text, const TextStyle& style) : text(text), style(style) {}

    std::vector<Letter> ReadAll()
    {
        letters.reserve(text.size());
        while (at < text.size())
            if (!style.markup || text[at] != '<' || !ReadTag())
                ReadCharacter();
        return std::move(letters);
    }

private:
    void ReadCharacter()
    {
        const size_t start = at;
        char32_t character = utf8::Next(text, at);
        if (character == '\t')
            character = ' ';
        if (character == '\n')
            letters.push_back({character, start});
        else if (!IsAmong(Invisible, character))
            letters.push_back({character, start, colors.empty() ? style.color : colors.back(),
                               fonts.Find(character, style.bold).advance * style.size});
    }

    bool ReadTag()
    {
        const size_t length = text.substr(at, LongestTag).find('>');
        if (length == text.npos || !Obey(text.substr(at + 1, length - 1)))
            return false;
        at += length + 1;
        return true;
    }

    bool Obey(std::string_view tag)
    {
        const std::string_view value = tag.substr(tag.find('=') + 1);
        if (tag == "/color") {
            if (!colors.empty())
                colors.pop_back();
            return true;
        }
        if (const auto color = tag.starts_with("color=") ? Color::Parse(value) : std::nullopt) {
            colors.push_back(*color);
            return true;
        }
        // Players write texts too, so a sprite that does not exist is no error.
        if (const auto name = tag.starts_with("sprite=") ? SpriteName::Parse(value) : std::nullopt;
            name && HasSprite(*name)) {
            const SpritePtr sprite = FindSprite(*name);
            const float width = style.size * SpriteHeight * sprite->size.x / sprite->size.y;
            letters.push_back({SpriteMark, at, White, width, sprite});
            return true;
        }
        return false;
    }

    std::string_view text;
    const TextStyle& style;
    Fonts& fonts = Service<Fonts>();
    size_t at = 0;
    std::vector<Color> colors;
    std::vector<Letter> letters;
};

struct LineEnd {
    size_t length;
    size_t skipped; ///< The line feed or the spaces at which the line was broken.
};

/// For a word that is longer than its line, which is full before the letter `end`.
size_t WhereToCutWord(std::span<const Letter> letters, size_t end)
{
    for (size_t cut = end; cut > 0 && cut + MostLettersGivenUp >= end; --cut)
        if (MayPart(letters[cut - 1].character, letters[cut].character))
            return cut;
    return end;
}

LineEnd EndOfFirstLine(std::span<const Letter> letters, float width)
{
    float x = 0;
    size_t lastChance = 0;
    for (size_t i = 0; i < letters.size(); ++i) {
        const char32_t character = letters[i].character;
        if (character == '\n')
            return {i, 1};
        x += letters[i].advance;
        if (i == 0 || character == ' ')
            continue;
        if (MayBreakBetween(letters[i - 1].character, character))
            lastChance = i;
        if (x > width) {
            const size_t next = lastChance > 0 ? lastChance : WhereToCutWord(letters, i);
            size_t length = next;
            while (length > 0 && letters[length - 1].character == ' ')
                --length;
            return {length, next - length};
        }
    }
    return {letters.size(), 0};
}

/// As much of the first line as leaves room for an ellipsis, and that.
std::vector<Letter> Shortened(std::span<const Letter> letters, float width, const TextStyle& style)
{
    Letter ellipsis{Ellipsis, 0, style.color, Service<Fonts>().Find(Ellipsis, style.bold).advance * style.size};
    std::vector<Letter> line;
    float x = ellipsis.advance;
    for (const Letter& letter : letters) {
        ellipsis.byte = letter.byte;
        x += letter.advance;
        if (letter.character == '\n' || x > width)
            break;
        line.push_back(letter);
        ellipsis.color = letter.color;
    }
    line.push_back(ellipsis);
    return line;
}

} // namespace

TextBlock::TextBlock(std::string_view text, const TextStyle& style, std::optional<float> width,
                     std::optional<int> mostLines)
    : style(style)
{
    const std::vector<Letter> all = Reader(text, style).ReadAll();
    const float room = width.value_or(INFINITY) + WidthSlack;
    letters.reserve(all.size() + 1);

    std::span<const Letter> rest = all;
    for (bool more = true; more;) {
        const auto [length, skipped] = EndOfFirstLine(rest, room);
        const bool isLast = mostLines && lineCount + 1 >= *mostLines;
        cutOff = isLast && length + skipped < rest.size();
        more = !isLast && length < rest.size();
        if (cutOff)
            AddLine(Shortened(rest, room, style), text.size());
        else
            AddLine(rest.first(length), length < rest.size() ? rest[length].byte - (skipped == 0) : text.size());
        rest = rest.subspan(length + skipped);
    }
    size.y = lineCount * LineHeight(style);
    AlignLines();
}

void TextBlock::AddLine(std::span<const Letter> line, size_t endByte)
{
    const float baseline = -(lineCount++ + 0.5f) * LineHeight(style) - MiddleAboveBaseline * style.size;
    float x = 0;
    const auto add = [&](Letter letter) {
        letter.x = x;
        letter.pen = {x, baseline};
        x += letters.emplace_back(std::move(letter)).advance;
    };
    std::ranges::for_each(line, add);
    add({'\n', endByte});
    size.x = std::max(size.x, x);
}

void TextBlock::AlignLines()
{
    const float share = style.align == Align::Left ? 0 : style.align == Align::Center ? 0.5f : 1;
    float indent = 0;
    for (auto letter = letters.rbegin(); letter != letters.rend(); ++letter) {
        if (letter->character == '\n')
            indent = (size.x - letter->x) * share;
        letter->pen.x += indent;
    }
}

float TextBlock::CaretX(size_t byte) const
{
    const auto letter = std::ranges::lower_bound(letters, byte, {}, &Letter::byte);
    return letter == letters.end() ? letters.back().x : letter->x;
}

float LineHeight(const TextStyle& style)
{
    return style.size * LineShare * style.lineSpacing;
}

Box SpriteBox(const Letter& letter, float textSize)
{
    return Box::Around(letter.pen + Vec2{letter.advance / 2, MiddleAboveBaseline * textSize},
                       {letter.advance, SpriteHeight * textSize});
}

} // namespace engine
