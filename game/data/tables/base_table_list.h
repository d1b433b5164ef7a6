#pragma once

#include <algorithm>
#include <map>
#include <vector>

namespace game {

/// Rows with an `id` that arrive one by one, each kept as it is loaded: in order, grouped by id, or the latest of an
/// id. A whole sheet is better off in a `Table`.
template <class Row>
struct BaseTableList {
    std::vector<Row> dataList;
    std::map<int, std::vector<Row>> dataDicList;
    std::map<int, Row> dataDic;

    void LoadTable(const Row& row) { dataList.push_back(row); }
    void LoadTableByDicList(const Row& row) { dataDicList[row.id].push_back(row); }
    void LoadTableByDic(const Row& row) { dataDic.insert_or_assign(row.id, row); }

    const Row* Find(int id) const
    {
        const auto found = std::ranges::find(dataList, id, &Row::id);
        return found == dataList.end() ? nullptr : &*found;
    }

    std::vector<Row> FindAll(int id) const
    {
        std::vector<Row> found;
        std::ranges::copy_if(dataList, std::back_inserter(found), [id](const Row& row) { return row.id == id; });
        return found;
    }

    const std::vector<Row>* FindDicList(int id) const
    {
        return dataDicList.contains(id) ? &dataDicList.at(id) : nullptr;
    }
    const Row* FindDic(int id) const { return dataDic.contains(id) ? &dataDic.at(id) : nullptr; }
};

} // namespace game
