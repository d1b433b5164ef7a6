/*
 * Cleans up text by plain scanning; the flag test trims first, so "y" with blanks around it still
 * counts as set.
 */
#include "game/core/plain_text.h"

namespace game::GameUtil {

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view WhiteSpace = " \t\n\v\f\r";
    const size_t first = text.find_first_not_of(WhiteSpace);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(WhiteSpace) + 1 - first);
}

bool IsTrue(std::string_view flag)
{
    flag = Trim(flag);
    return flag == "Y" || flag == "y";
}

std::string StripHTML(std::string_view text)
{
    std::string plain;
    while (true) {
        const size_t open = text.find('<');
        // Without a `<`, `open` is npos and so is this, which ends the loop: a lone `>` stays, as
        // does an unclosed `<`.
        const size_t close = text.find('>', open);
        if (close == text.npos)
            return plain.append(text);
        plain += text.substr(0, open);
        text.remove_prefix(close + 1);
    }
}

} // namespace game::GameUtil
