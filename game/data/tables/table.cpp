/*
 * Parses and prints cells of numbers, and builds the hash chains through which Table finds its
 * rows.
 */
#include "game/data/tables/table.h"

#include "engine/record/csv.h"
#include "game/core/parse_number.h"

#include <fmt/ranges.h>

#include <bit>
#include <utility>

namespace game {

std::optional<NumberList> NumberList::Parse(std::string_view cell)
{
    NumberList numbers;
    for (const std::string& piece : SplitCommaList(cell))
        if (const std::optional<int> number = ParseNumber<int>(piece))
            numbers.push_back(*number);
    return numbers;
}

std::string NumberList::ToString() const
{
    return fmt::format("{}", fmt::join(*this, ","));
}

// bit_ceil gives a power of two, which the mask needs, and gives 1 for no rows.
RowIndex::RowIndex(std::span<const size_t> hashes) : firsts(std::bit_ceil(hashes.size()), End), nexts(hashes.size())
{
    // Going backwards puts each row in front of the later ones, so chains ascend and the first
    // duplicate wins.
    for (int row = static_cast<int>(hashes.size()) - 1; row >= 0; --row)
        nexts[row] = std::exchange(firsts[hashes[row] & (firsts.size() - 1)], row);
}

} // namespace game
