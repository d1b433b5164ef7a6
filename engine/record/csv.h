#pragma once

#include "engine/record/record.h"

namespace engine {

void ReadCsvInto(std::string_view text, Value rows, std::span<const Field> fields, std::string_view source);

/// One record a line. The first line names every member once, in any order; empty lines and those that begin with
/// "# " are skipped. An empty cell leaves its member as it was made, and a list is a cell with commas: "1, 2, 3".
/// Throws a `DataError` that names `source`, the line and the column.
template <HasFields Row>
std::vector<Row> ReadCsv(std::string_view text, std::string_view source)
{
    std::vector<Row> rows;
    ReadCsvInto(text, Value::Of(rows), FieldsOf<Row>(), source);
    return rows;
}

/// The pieces of a list cell, without any spaces; empty pieces are kept.
std::vector<std::string> SplitCommaList(std::string_view cell);

} // namespace engine
