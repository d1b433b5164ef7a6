#pragma once

#include "game/data/tables/table.h"

namespace game {

/// A table of tens of thousands of rows with a rising number as their key, of which a player only ever needs a few.
/// `Find` reads just the page that holds its row; going through all rows reads them all. Only one thread may use it.
template <class R, auto key>
class LongTable : public Table<R, key> {
public:
    using Page = Table<R, key>;

    void SetCollection(std::vector<R> rows)
    {
        pages.clear();
        Page::SetCollection(std::move(rows));
    }

    /// Each page stands under the key of its first row.
    void SetPages(std::map<int64_t, Page> unreadPages, std::function<std::vector<R>()> readAll)
    {
        pages = std::move(unreadPages);
        this->SetCollectionOnFirstUse(std::move(readAll));
    }

    const R* Find(int64_t number) const
    {
        if (pages.empty())
            return Page::Find(number);
        const auto after = pages.upper_bound(number);
        return after == pages.begin() ? nullptr : std::prev(after)->second.Find(number);
    }

private:
    std::map<int64_t, Page> pages;
};

} // namespace game
