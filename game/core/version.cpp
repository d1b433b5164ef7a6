/*
 * Compares dotted versions by cutting one number at a time off the front of both, until two differ
 * or `first` is used up.
 */
#include "game/core/version.h"

#include "game/core/parse_number.h"

namespace game {
namespace {

int64_t TakeNumber(std::string_view& version)
{
    const std::string_view part = version.substr(0, version.find('.'));
    // Drops the part and its dot. The last part has no dot, so the minimum keeps the cut within
    // the view.
    version.remove_prefix(std::min(part.size() + 1, version.size()));
    return ParseNumber<int64_t>(part).value_or(0);
}

} // namespace

int VersionCompare(std::string_view first, std::string_view second)
{
    while (!first.empty()) {
        const int64_t ours = TakeNumber(first);
        const int64_t theirs = TakeNumber(second);
        if (ours != theirs)
            return ours > theirs ? 1 : -1;
    }
    return 0;
}

} // namespace game
