#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

/// All that a cached thing was made from, as numbers; those not needed stay 0.
using CacheKey = std::array<int32_t, 10>;

struct CacheKeyHash {
    size_t operator()(const CacheKey& key) const
    {
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(key.data()), sizeof key});
    }
};

/// Keeps what was costly to make. Over its budget it drops what has gone unused longest, but only between frames.
template <class T>
class Cache {
public:
    /// What was used in the last `framesOfGrace` frames stays, whatever the budget says.
    Cache(size_t budget, int framesOfGrace) : budget(budget), framesOfGrace(framesOfGrace) {}

    const T* Find(const CacheKey& key)
    {
        const auto found = entries.find(key);
        if (found == entries.end())
            return nullptr;
        found->second.lastUsed = frame;
        return &found->second.value;
    }

    const T& Add(const CacheKey& key, T value, size_t bytes)
    {
        const auto [place, isNew] = entries.try_emplace(key, std::move(value), bytes + BytesOfUpkeep, frame);
        held += isNew ? place->second.bytes : 0;
        return place->second.value;
    }

    void EndFrame()
    {
        ++frame;
        if (held <= budget)
            return;
        std::vector<typename Entries::iterator> idle;
        for (auto entry = entries.begin(); entry != entries.end(); ++entry)
            if (frame - entry->second.lastUsed > framesOfGrace)
                idle.push_back(entry);
        std::ranges::sort(idle, {}, [](auto entry) { return entry->second.lastUsed; });

        // Making some room to spare saves sorting again in the very next frame.
        for (const auto entry : idle) {
            if (held <= budget - budget / 8)
                break;
            held -= entry->second.bytes;
            entries.erase(entry);
        }
    }

private:
    static constexpr size_t BytesOfUpkeep = 200;

    struct Entry {
        T value;
        size_t bytes;
        int64_t lastUsed;
    };
    using Entries = std::unordered_map<CacheKey, Entry, CacheKeyHash>;

    Entries entries;
    size_t budget;
    int framesOfGrace;
    size_t held = 0;
    int64_t frame = 0;
};

} // namespace engine
