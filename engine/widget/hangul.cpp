/*
 * Turns Latin keys into Korean letters and joins them into syllables. `letters` keeps one letter
 * for each key of the open syllable, and `Type` adds to it only while `Compose` can still make one
 * sign of them all. Otherwise it hands out the finished syllable and begins another. `Pending`
 * relies on this: whatever `letters` holds can be composed, also after `Erase` has dropped the
 * last key.
 */
#include "engine/widget/hangul.h"

#include <optional>

namespace engine {
namespace {

using Letters = std::u32string_view;

constexpr Letters KeysAToZ = U"ㅁㅠㅊㅇㄷㄹㅎㅗㅑㅓㅏㅣㅡㅜㅐㅔㅂㄱㄴㅅㅕㅍㅈㅌㅛㅋ";
constexpr Letters ShiftedAToZ = U"ㅁㅠㅊㅇㄸㄹㅎㅗㅑㅓㅏㅣㅡㅜㅒㅖㅃㄲㄴㅆㅕㅍㅉㅌㅛㅋ";

// In the order by which Unicode numbers the syllables.
constexpr Letters Initials = U"ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ";
constexpr Letters Vowels = U"ㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ";
// The space in front stands for no final consonant, so that place 0 means none.
constexpr Letters Finals = U" ㄱㄲㄳㄴㄵㄶㄷㄹㄺㄻㄼㄽㄾㄿㅀㅁㅂㅄㅅㅆㅇㅈㅊㅋㅌㅍㅎ";

/// Two keys, and the letter they make.
constexpr Letters Pairs[]{U"ㅗㅏㅘ", U"ㅗㅐㅙ", U"ㅗㅣㅚ", U"ㅜㅓㅝ", U"ㅜㅔㅞ", U"ㅜㅣㅟ",
                          U"ㅡㅣㅢ", U"ㄱㅅㄳ", U"ㄴㅈㄵ", U"ㄴㅎㄶ", U"ㄹㄱㄺ", U"ㄹㅁㄻ",
                          U"ㄹㅂㄼ", U"ㄹㅅㄽ", U"ㄹㅌㄾ", U"ㄹㅍㄿ", U"ㄹㅎㅀ", U"ㅂㅅㅄ"};

bool IsVowel(char32_t letter)
{
    return Vowels.find(letter) != Letters::npos;
}

/// The place in `set` of the one letter that these keys make.
std::optional<size_t> PlaceIn(Letters set, Letters keys)
{
    for (const Letters pair : Pairs)
        if (keys == pair.substr(0, 2))
            keys = pair.substr(2);
    // Two keys that form no pair are still two here, and so have no place.
    const size_t place = keys.size() == 1 ? set.find(keys) : Letters::npos;
    return place == Letters::npos ? std::nullopt : std::optional(place);
}

/// None if the letters are more than one sign.
std::optional<char32_t> Compose(Letters letters)
{
    if (letters.size() == 1)
        return letters.front();
    if (const auto vowel = PlaceIn(Vowels, letters))
        return Vowels[*vowel];

    // The vowels end at `tail`. Two consonants alone leave the vowel part empty, which makes the
    // result none.
    const size_t tail = std::min(letters.find_first_not_of(Vowels, 1), letters.size());
    const auto initial = PlaceIn(Initials, letters.substr(0, 1));
    const auto vowel = PlaceIn(Vowels, letters.substr(1, tail - 1));
    const auto last = tail == letters.size() ? 0 : PlaceIn(Finals, letters.substr(tail));
    if (!initial || !vowel || !last)
        return std::nullopt;
    // For ㅎㅏㄴ the places are 18, 0 and 4: (18 * 21 + 0) * 28 + 4 = 10588 signs after 가, which is
    // 한.
    return U'가' + (*initial * Vowels.size() + *vowel) * Finals.size() + *last;
}

} // namespace

std::u32string HangulComposer::Type(char32_t key)
{
    const bool small = key >= 'a' && key <= 'z';
    if (!small && (key < 'A' || key > 'Z'))
        return Finish() + key;

    const char32_t letter = small ? KeysAToZ[key - 'a'] : ShiftedAToZ[key - 'A'];
    std::u32string next{letter};
    if (Compose(letters + letter)) {
        letters += letter;
        return {};
    }
    // A vowel takes the consonant before it into its own syllable.
    if (IsVowel(letter) && !IsVowel(letters.back())) {
        // After ㄱㅏㅂㅅ, the key for ㅏ finishes 갑 and leaves 사 open. As pairs are kept as separate
        // keys, only the ㅅ moves.
        next.insert(next.begin(), letters.back());
        letters.pop_back();
    }
    std::u32string finished = Finish();
    letters = std::move(next);
    return finished;
}

bool HangulComposer::Erase()
{
    if (letters.empty())
        return false;
    letters.pop_back();
    return true;
}

std::u32string HangulComposer::Finish()
{
    std::u32string finished = Pending();
    letters.clear();
    return finished;
}

std::u32string HangulComposer::Pending() const
{
    return letters.empty() ? std::u32string() : std::u32string{*Compose(letters)};
}

} // namespace engine
