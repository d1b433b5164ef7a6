#pragma once

#include "game/game.h"

namespace game {

/// A cell of numbers. Whatever else stands in it, such as a dash for none, is skipped.
struct NumberList : std::vector<int> {
    using std::vector<int>::vector;

    static std::optional<NumberList> Parse(std::string_view cell);
    std::string ToString() const;
};

/// Row numbers chained by the hash of their key, each chain in stored order.
class RowIndex {
public:
    static constexpr int End = -1;

    RowIndex() = default;
    explicit RowIndex(std::span<const size_t> hashes);

    static size_t Hash(int64_t number) { return number; }
    static size_t Hash(std::string_view text) { return std::hash<std::string_view>()(text); }

    int First(size_t hash) const { return firsts[hash & (firsts.size() - 1)]; }
    int After(int row) const { return nexts[row]; }

private:
    std::vector<int> firsts;
    std::vector<int> nexts;
};

/// Rows in the order of their sheet, indexed by the members `Keys`. Of several rows with one key the first wins.
/// Pointers to rows stay good until the table is given new ones.
template <class R, auto... Keys>
class Table {
    template <auto member>
    using Key = std::conditional_t<std::is_same_v<decltype(R().*member), std::string&&>, std::string_view, int64_t>;

public:
    using Row = R;

    void SetCollection(std::vector<Row> newRows) { Take(std::move(newRows)); }

    /// Spares a short-lived program the tables that it never looks at. Only one thread may use such a table.
    void SetCollectionOnFirstUse(std::function<std::vector<Row>()> read) { unread = std::move(read); }

    const std::vector<Row>& Rows() const
    {
        if (unread) [[unlikely]]
            Take(unread());
        return rows;
    }

    auto begin() const { return Rows().begin(); }
    auto end() const { return Rows().end(); }

    const Row* First() const { return Rows().empty() ? nullptr : &rows.front(); }
    const Row* Last() const { return Rows().empty() ? nullptr : &rows.back(); }

    const Row* Find(Key<Keys>... key) const
    {
        for (int at = FirstCandidate(key...); at != RowIndex::End; at = index.After(at))
            if (HasKey(rows[at], key...))
                return &rows[at];
        return nullptr;
    }

    std::vector<const Row*> FindAll(Key<Keys>... key) const
    {
        std::vector<const Row*> found;
        for (int at = FirstCandidate(key...); at != RowIndex::End; at = index.After(at))
            if (HasKey(rows[at], key...))
                found.push_back(&rows[at]);
        return found;
    }

    /// Looks through all rows, for a question that the key does not answer.
    const Row* FindIf(auto matches) const
    {
        for (const Row& row : Rows())
            if (matches(row))
                return &row;
        return nullptr;
    }

    /// Every row with this value in one column, again by looking through all.
    template <class T, class Owner>
    std::vector<const Row*> Where(T Owner::* column, const auto& value) const
    {
        std::vector<const Row*> found;
        for (const Row& row : Rows())
            if (row.*column == value)
                found.push_back(&row);
        return found;
    }

private:
    static bool HasKey(const Row& row, Key<Keys>... key) { return (true && ... && (row.*Keys == key)); }

    static size_t HashOf(Key<Keys>... key)
    {
        size_t hash = 0;
        ((hash = hash * 31 + RowIndex::Hash(key)), ...);
        return hash;
    }

    int FirstCandidate(Key<Keys>... key) const { return Rows().empty() ? RowIndex::End : index.First(HashOf(key...)); }

    void Take(std::vector<Row> newRows) const
    {
        unread = nullptr;
        rows = std::move(newRows);
        std::vector<size_t> hashes(rows.size());
        for (size_t at = 0; at < rows.size(); ++at)
            hashes[at] = HashOf(rows[at].*Keys...);
        index = RowIndex(hashes);
    }

    mutable std::function<std::vector<Row>()> unread;
    mutable std::vector<Row> rows;
    mutable RowIndex index;
};

} // namespace game
