#pragma once

#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <vector>

/// The usual few, or those that the environment names: RAID_SEEDS=100-199.
inline std::vector<int> SeedsFrom(const char* variable)
{
    int first = 1, last = 3;
    if (const char* range = std::getenv(variable); range && std::sscanf(range, "%d-%d", &first, &last) == 1)
        last = first;
    std::vector<int> seeds(last - first + 1);
    std::iota(seeds.begin(), seeds.end(), first);
    return seeds;
}
