#pragma once

#include <string>

/// Any bytes will do for these: what is not UTF-8 reads as replacement marks, one a byte.
namespace engine::utf8 {

constexpr char32_t ReplacementMark = 0xfffd;

/// The character that begins at byte `at`, which is moved past it. `at` must lie inside the text.
char32_t Next(std::string_view text, size_t& at);
/// Where the character before byte `at` begins; 0 at the start.
size_t Previous(std::string_view text, size_t at);

std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);
std::string Repair(std::string_view text);

/// The length in UTF-16 units, as peers count it: most emoji are two.
size_t Length16(std::string_view text);
/// The longest start of the text that has at most so many UTF-16 units and splits no character.
std::string_view Cut16(std::string_view text, size_t mostUnits);

/// Whether it has letters of a script that knows no capitals, such as Korean, Japanese and Chinese.
bool IsContainLanguageKor(std::string_view text);
/// Whether it has Korean letters.
bool IsKorString(std::string_view text);

} // namespace engine::utf8
