#pragma once

#include "game/game.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace game {

/// One of the player's lists. Its records stay where they are for as long as the server knows them, so an open screen
/// can hold one across a reload.
template <class Record>
class OwnedList {
    using Shared = std::vector<std::shared_ptr<Record>>;

    template <class Seen>
    struct Iterator {
        using value_type = Record;
        using difference_type = ptrdiff_t;

        Shared::const_iterator at;

        Seen& operator*() const { return **at; }
        Seen* operator->() const { return at->get(); }
        Iterator& operator++() { return ++at, *this; }
        Iterator operator++(int) { return {at++}; }
        bool operator==(const Iterator&) const = default;
    };

public:
    OwnedList() = default;

    /// A copy has records of its own.
    OwnedList(const OwnedList& other) { *this = other; }

    OwnedList& operator=(const OwnedList& other)
    {
        const bool isOtherLoaded = other.isLoaded;
        Load(other.ToVector());
        isLoaded = isOtherLoaded;
        return *this;
    }

    /// Until then the list looks empty, but must not be uploaded: that would wipe the server's.
    bool IsLoaded() const { return isLoaded; }

    /// Takes these records in this order, each copied into the one of the same `Id`, or without ids, the same place.
    void Load(std::vector<Record> loaded)
    {
        Shared before = std::exchange(records, {});
        for (Record& record : loaded) {
            std::shared_ptr<Record> kept = TakeMatch(before, record, records.size());
            *kept = std::move(record);
            records.push_back(std::move(kept));
        }
        isLoaded = true;
    }

    Record& Add(Record record)
    {
        isLoaded = true;
        return *records.emplace_back(std::make_shared<Record>(std::move(record)));
    }

    void RemoveIf(std::predicate<const Record&> auto isGone)
    {
        std::erase_if(records, [&](const auto& record) { return isGone(*record); });
    }

    /// The first record whose `Id` is made of these values, or none.
    Record* Find(const auto&... id) { return const_cast<Record*>(std::as_const(*this).Find(id...)); }

    const Record* Find(const auto&... id) const
    {
        for (const Record& record : *this)
            if (record.Id() == std::tie(id...))
                return &record;
        return nullptr;
    }

    /// For whoever keeps one of these records beyond the frame.
    std::shared_ptr<Record> Share(const Record& record)
    {
        const auto found = std::ranges::find(records, &record, &std::shared_ptr<Record>::get);
        return found == records.end() ? nullptr : *found;
    }

    std::vector<Record> ToVector() const { return {begin(), end()}; }

    size_t size() const { return records.size(); }
    bool empty() const { return records.empty(); }
    Record& operator[](size_t place) { return *records[place]; }
    const Record& operator[](size_t place) const { return *records[place]; }
    Iterator<Record> begin() { return {records.begin()}; }
    Iterator<Record> end() { return {records.end()}; }
    Iterator<const Record> begin() const { return {records.begin()}; }
    Iterator<const Record> end() const { return {records.end()}; }

private:
    static std::shared_ptr<Record> TakeMatch(Shared& before, const Record& record, size_t place)
    {
        if constexpr (requires { &Record::Id; }) {
            const auto isMatch = [&](const auto& held) { return held && held->Id() == record.Id(); };
            if (place >= before.size() || !isMatch(before[place]))
                place = std::ranges::find_if(before, isMatch) - before.begin();
        }
        return place < before.size() ? std::move(before[place]) : std::make_shared<Record>();
    }

    Shared records;
    bool isLoaded = false;
};

} // namespace game
