/*
 * Tests a nickname's length and then its letters, and returns the text for the first rule that it
 * breaks.
 */
#include "game/data/nickname.h"

#include "engine/app/utf8.h"

namespace game {
namespace {

constexpr size_t ShortestNickname = 2;
constexpr size_t LongestNickname = 12;
// Both ends of a range belong to it, so a single letter is paired with itself. Spaces and
// punctuation are in none of them and are refused.
constexpr std::pair<char32_t, char32_t> NicknameLetters[] = {
    {U'0', U'9'},   {U'A', U'Z'},   {U'a', U'z'},   {U'가', U'힣'}, {U'ㅣ', U'ㅣ'}, {U'ぁ', U'ゔ'},
    {U'ァ', U'ヴ'}, {U'ー', U'ー'}, {U'々', U'〆'}, {U'〤', U'〤'}, {U'一', U'龥'}};

bool IsAllowed(char32_t letter)
{
    return std::ranges::any_of(NicknameLetters,
                               [&](auto range) { return letter >= range.first && letter <= range.second; });
}

} // namespace

std::optional<std::string_view> NicknameFault(std::string_view nick)
{
    if (const size_t length = utf8::Length16(nick); length < ShortestNickname || length > LongestNickname)
        return "최소 2글자 이상 최대 12글자까지 가능합니다.";
    if (!std::ranges::all_of(utf8::Decode(nick), IsAllowed))
        return "사용할 수 없는 문자가 있습니다.";
    return std::nullopt;
}

} // namespace game
