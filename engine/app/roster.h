#pragma once

#include "engine/app/scope_guard.h"

#include <cstddef>
#include <vector>

namespace engine {

/// A member's seat in one roster. It must be given up before it is freed.
class Seat {
public:
    bool IsTaken() const { return index != None; }

private:
    template <class T>
    friend class Roster;

    static constexpr size_t None = -1;
    size_t index = None;
};

/// Members in the order they joined. Joining and leaving take constant time and are safe during a round.
template <class T>
class Roster {
public:
    void Add(T& member, Seat& seat)
    {
        if (seat.IsTaken())
            return;
        if (entries.size() == entries.capacity())
            CloseGaps();
        seat.index = entries.size();
        entries.push_back({&member, &seat});
    }

    void Remove(Seat& seat)
    {
        if (!seat.IsTaken())
            return;
        entries[std::exchange(seat.index, Seat::None)] = {};
        ++gaps;
    }

    /// Those who join during the round wait for the next.
    void ForEach(auto&& visit)
    {
        CloseGaps();
        ++depth;
        const ScopeGuard leave([this] { --depth; });
        for (size_t i = 0, count = entries.size(); i < count; ++i)
            if (T* member = entries[i].member)
                visit(*member);
    }

    size_t Size() const { return entries.size() - gaps; }

private:
    struct Entry {
        T* member = nullptr;
        Seat* seat = nullptr;
    };

    void CloseGaps()
    {
        if (gaps == 0 || depth > 0)
            return;
        std::erase_if(entries, [](const Entry& entry) { return !entry.member; });
        for (size_t i = 0; i < entries.size(); ++i)
            entries[i].seat->index = i;
        gaps = 0;
    }

    std::vector<Entry> entries;
    size_t gaps = 0;
    int depth = 0;
};

} // namespace engine
