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

struct CacheLimits {
    size_t bytes;   ///< Beyond this, what has gone unused longest is dropped.
    int idleFrames; ///< What has gone unused this long is dropped anyway.
};

/// Keeps what was costly to make. It never drops what the present frame has used.
template <class T>
class Cache {
public:
    explicit Cache(CacheLimits limits) : limits(limits) {}

    size_t BytesHeld() const { return held; }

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

    void Drop(const CacheKey& key)
    {
        if (const auto entry = entries.extract(key))
            held -= entry.mapped().bytes;
    }

    /// Drops all that this frame has not used.
    void MakeRoom() { Sweep(0); }

    void EndFrame()
    {
        // Some room to spare saves sweeping again in the very next frame.
        if (held > limits.bytes)
            Sweep(limits.bytes - limits.bytes / 8);
        else if (frame % FramesBetweenSweeps == 0)
            Sweep(limits.bytes);
        ++frame;
    }

private:
    static constexpr size_t BytesOfUpkeep = 200;
    static constexpr int FramesBetweenSweeps = 30;

    void Sweep(size_t goal)
    {
        std::vector<typename Entries::iterator> idle;
        for (auto entry = entries.begin(); entry != entries.end(); ++entry)
            if (entry->second.lastUsed < frame)
                idle.push_back(entry);
        std::ranges::sort(idle, {}, [](auto entry) { return entry->second.lastUsed; });

        for (const auto entry : idle) {
            if (held <= goal && frame - entry->second.lastUsed < limits.idleFrames)
                break;
            held -= entry->second.bytes;
            entries.erase(entry);
        }
    }

    struct Entry {
        T value;
        size_t bytes;
        int64_t lastUsed;
    };
    using Entries = std::unordered_map<CacheKey, Entry, CacheKeyHash>;

    Entries entries;
    CacheLimits limits;
    size_t held = 0;
    int64_t frame = 0;
};

} // namespace engine
