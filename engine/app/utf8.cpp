/*
 * Converts between UTF-8 bytes and code points and measures text in UTF-16 units. Reading rests on
 * Next, which moves on by at least one byte whatever it meets, so the loops over it end on any
 * input. Bad bytes become replacement marks, and Encode writes the same mark for values that are
 * no characters, so Repair yields valid UTF-8.
 */
#include "engine/app/utf8.h"

#include <array>
#include <bit>
#include <boost/spirit/home/support/char_encoding/unicode/query.hpp>

namespace engine::utf8 {
namespace {

constexpr size_t LongestSequence = 4;
/// By the length of a sequence: the first character that needs so many bytes.
constexpr std::array<char32_t, LongestSequence + 1> FirstOfLength{0, 0, 0x80, 0x800, 0x10000};

bool IsCharacter(char32_t code)
{
    return code < 0xd800 || (code > 0xdfff && code <= 0x10ffff);
}

bool IsContinuation(char byte)
{
    return (byte & 0xc0) == 0x80;
}

size_t UnitsOf(char32_t character)
{
    return character > 0xffff ? 2 : 1;
}

bool IsLetterWithoutCase(char32_t character)
{
    return boost::spirit::ucd::get_category(character) == boost::spirit::ucd::properties::other_letter;
}

bool IsHangul(char32_t character)
{
    return (character >= U'가' && character <= U'힣') || (character >= U'ㄱ' && character <= U'ㆎ');
}

} // namespace

char32_t Next(std::string_view text, size_t& at)
{
    const auto lead = static_cast<unsigned char>(text[at++]);
    // The leading one bits give the length: 0xe2 is 11100010, so 3. ASCII gives 0, a stray
    // continuation byte 1.
    const size_t length = std::countl_one(lead);
    if (length == 0)
        return lead;
    if (length == 1 || length > LongestSequence || at + length - 1 > text.size())
        return ReplacementMark;

    // For E2 82 AC the mask 0x7f >> 3 keeps 2; six bits from each further byte make it 0x82, then
    // 0x20ac.
    char32_t code = lead & 0x7f >> length;
    for (const char byte : text.substr(at, length - 1)) {
        if (!IsContinuation(byte))
            return ReplacementMark;
        code = code << 6 | (byte & 0x3f);
    }
    // Refuses overlong forms, such as C0 80 for zero. As `at` has passed just the lead byte, the
    // next call starts at the byte after it.
    if (code < FirstOfLength[length] || !IsCharacter(code))
        return ReplacementMark;
    at += length - 1;
    return code;
}

size_t Previous(std::string_view text, size_t at)
{
    // A longer sequence counts if reading it ends exactly at `at`; otherwise the step back is one
    // byte.
    for (size_t length = std::min(at, LongestSequence); length > 1; --length) {
        size_t end = at - length;
        Next(text, end);
        if (end == at)
            return at - length;
    }
    return at == 0 ? 0 : at - 1;
}

std::u32string Decode(std::string_view text)
{
    std::u32string characters;
    for (size_t at = 0; at < text.size();)
        characters += Next(text, at);
    return characters;
}

std::string Encode(std::u32string_view characters)
{
    std::string text;
    for (const char32_t given : characters) {
        const char32_t code = IsCharacter(given) ? given : ReplacementMark;
        size_t length = LongestSequence;
        while (code < FirstOfLength[length])
            --length;
        // U+20AC needs three bytes: 0xff00 >> 3 is 0x1fe0, whose low byte 0xe0 joined with 2 gives
        // 0xe2.
        text += static_cast<char>(length == 1 ? code : 0xff00 >> length | code >> 6 * (length - 1));
        while (--length > 0)
            text += static_cast<char>(0x80 | (code >> 6 * (length - 1) & 0x3f));
    }
    return text;
}

std::string Repair(std::string_view text)
{
    return Encode(Decode(text));
}

size_t Length16(std::string_view text)
{
    size_t units = 0;
    for (size_t at = 0; at < text.size();)
        units += UnitsOf(Next(text, at));
    return units;
}

std::string_view Cut16(std::string_view text, size_t mostUnits)
{
    for (size_t at = 0, units = 0; at < text.size();) {
        const size_t start = at;
        units += UnitsOf(Next(text, at));
        if (units > mostUnits)
            return text.substr(0, start);
    }
    return text;
}

bool IsContainLanguageKor(std::string_view text)
{
    return std::ranges::any_of(Decode(text), IsLetterWithoutCase);
}

bool IsKorString(std::string_view text)
{
    return std::ranges::any_of(Decode(text), IsHangul);
}

} // namespace engine::utf8
