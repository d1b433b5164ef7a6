#include "game/data/tables/table.h"

#include <bit>
#include <utility>

namespace game {

RowIndex::RowIndex(std::span<const size_t> hashes) : firsts(std::bit_ceil(hashes.size()), End), nexts(hashes.size())
{
    for (int row = static_cast<int>(hashes.size()) - 1; row >= 0; --row)
        nexts[row] = std::exchange(firsts[hashes[row] & (firsts.size() - 1)], row);
}

} // namespace game
