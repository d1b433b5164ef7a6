#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

namespace game {

/// Rows that arrive one by one, each kept as it is loaded: in order, grouped by their member `id`, or the latest of an
/// id. They may be pointers. A whole sheet is better off in a `Table`.
template <class Row, auto id>
struct BaseTableList {
    std::vector<Row> dataList;
    std::map<int, std::vector<Row>> dataDicList;
    std::map<int, Row> dataDic;

    void LoadTable(const Row& row) { dataList.push_back(row); }
    void LoadTableByDicList(const Row& row) { dataDicList[std::invoke(id, row)].push_back(row); }
    void LoadTableByDic(const Row& row) { dataDic.insert_or_assign(std::invoke(id, row), row); }

    const Row* Find(int wanted) const
    {
        const auto found = std::ranges::find(dataList, wanted, id);
        return found == dataList.end() ? nullptr : &*found;
    }

    std::vector<Row> FindAll(int wanted) const
    {
        std::vector<Row> found;
        std::ranges::copy_if(dataList, std::back_inserter(found), [&](int its) { return its == wanted; }, id);
        return found;
    }

    const std::vector<Row>* FindDicList(int wanted) const { return ValueAt(dataDicList, wanted); }
    const Row* FindDic(int wanted) const { return ValueAt(dataDic, wanted); }

private:
    template <class Value>
    static const Value* ValueAt(const std::map<int, Value>& values, int key)
    {
        const auto found = values.find(key);
        return found == values.end() ? nullptr : &found->second;
    }
};

} // namespace game
