/*
 * Takes a command line apart from the front. All methods share one view of what is left, which is
 * kept trimmed, so that empty means that no word remains. A word that is missing or does not fit
 * raises a `CommandError`, whose text becomes the refusal.
 */
#pragma once

#include "driver/driver.h"

#include <charconv>

namespace driver {

/// What is left of a command's line, taken word by word.
class Words {
public:
    // The line is only viewed and must outlive this object.
    explicit Words(std::string_view line) : rest(Trimmed(line)) {}

    bool AreLeft() const { return !rest.empty(); }

    std::string Next()
    {
        if (rest.empty())
            throw CommandError("something is missing at the end of the line");
        // Only a blank ends a word, and without one the word is all that is left. From "hold  Ok
        // 2" it takes "hold" and leaves "Ok 2".
        const std::string word(rest.substr(0, rest.find(' ')));
        rest = Trimmed(rest.substr(word.size()));
        return word;
    }

    double Number()
    {
        const std::string word = Next();
        if (const std::optional<double> number = ToNumber(word))
            return *number;
        throw CommandError("\"{}\" is not a number", word);
    }

    bool IsOn()
    {
        const std::string word = Next();
        if (word != "on" && word != "off")
            throw CommandError("\"{}\" is neither on nor off", word);
        return word == "on";
    }

    /// The last word, if it is a number and not the only word.
    std::optional<double> TakeTrailingNumber()
    {
        // "Big Button 5" gives 5 and leaves "Big Button". A lone "5" has no blank before it and
        // stays, as does a last word that is no number.
        const size_t blank = rest.rfind(' ');
        const std::optional<double> number = blank == rest.npos ? std::nullopt : ToNumber(rest.substr(blank + 1));
        if (number)
            rest = Trimmed(rest.substr(0, blank));
        return number;
    }

    /// All the rest, without the quotation marks that may stand around it.
    std::string Rest()
    {
        const std::string_view text = std::exchange(rest, {});
        // The size is checked so that a single quotation mark is not taken for both.
        const bool quoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
        return std::string(quoted ? text.substr(1, text.size() - 2) : text);
    }

private:
    // The bound also keeps out infinity, which `from_chars` can read; "nan" fails the comparison
    // as well.
    static constexpr double LargestNumber = 1e12;

    static std::string_view Trimmed(std::string_view text)
    {
        constexpr std::string_view Blanks = " \t\r";
        // For nothing but blanks the search gives `npos`, so the whole text is removed; below,
        // `npos + 1` is 0 and the result is empty.
        text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
        return text.substr(0, text.find_last_not_of(Blanks) + 1);
    }

    static std::optional<double> ToNumber(std::string_view word)
    {
        double number = 0;
        const auto [end, error] = std::from_chars(word.begin(), word.end(), number);
        // The number must fill the word: "5s" stops before the "s" and is refused.
        const bool isNumber = error == std::errc() && end == word.end() && std::abs(number) <= LargestNumber;
        return isNumber ? std::optional(number) : std::nullopt;
    }

    std::string_view rest;
};

} // namespace driver
