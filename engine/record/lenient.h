#pragma once

#include "engine/base/log.h"
#include "engine/record/record.h"

// How the readers of every encoding pass over what we can do without.

namespace engine {

/// Runs `read`. A `DataError` is logged, and makes it false.
bool IsReadable(auto&& read)
{
    try {
        read();
        return true;
    } catch (const DataError& error) {
        LogWarningOnce("{}; we do without it", error.what());
        return false;
    }
}

/// Has `read(Value)` read one member of a record.
void ReadField(const Field& field, void* record, auto&& read)
{
    const Value member = field.In(record);
    if (!field.giveDefault)
        read(member);
    else if (!IsReadable([&] { read(member); }))
        field.giveDefault(member.address);
}

/// Has `readRow(Value, index)` read each of `count` rows.
void ReadRows(const shape::List& list, void* into, size_t count, auto&& readRow)
{
    if (!list.isLenient) {
        list.resize(into, count);
        for (size_t i = 0; i < count; ++i)
            readRow(list.at(into, i), i);
        return;
    }

    list.resize(into, 0);
    std::optional<DataError> trouble; // With the first bad row. There may be thousands.
    for (size_t i = 0; i < count; ++i) {
        const size_t row = list.size(into);
        list.resize(into, row + 1);
        try {
            readRow(list.at(into, row), i);
        } catch (const DataError& error) {
            list.resize(into, row);
            if (!trouble)
                trouble = error;
        }
    }
    if (trouble)
        LogWarningOnce("{}; {} of {} rows are left out", trouble->what(), count - list.size(into), count);
}

} // namespace engine
