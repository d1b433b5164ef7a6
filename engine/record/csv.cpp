/*
 * Turns comma-separated text into a list of records whose members are described by fields. A
 * scanner cuts the text into cells, the heading settles which field each column fills, and each
 * later line with cells is read into the next row. The cell readers only answer true or false; the
 * functions that hold the scanner turn a false into an error with its line and column. The scanner
 * wants its calls in order: NextLine first, then HasCell before each NextCell.
 */
#include "engine/record/csv.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"

#include <algorithm>

namespace engine {
namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
constexpr std::string_view CommentMark = "# ";

bool IsLineEnd(char letter)
{
    return letter == '\n' || letter == '\r';
}

/// Cuts a text into lines and cells, and knows where it is.
class Scanner {
public:
    Scanner(std::string_view text, std::string_view source) : rest(text), source(source)
    {
        if (rest.starts_with(ByteOrderMark))
            rest.remove_prefix(ByteOrderMark.size());
    }

    /// Moves on to the next line that holds cells; false at the end of the text.
    bool NextLine()
    {
        while (!rest.empty() && (IsLineEnd(rest.front()) || rest.starts_with(CommentMark))) {
            // A comment on the last line may have no line end. The search then finds nothing, and
            // the minimum leaves one letter for the next statement to remove: "# ab" is cut to
            // "b", then to nothing. The line end that the previous row stopped at is also removed
            // here, which keeps `line` right.
            rest.remove_prefix(std::min(rest.find_first_of("\r\n"), rest.size() - 1));
            rest.remove_prefix(rest.starts_with("\r\n") ? 2 : 1);
            ++line;
        }
        column = 0;
        return !rest.empty();
    }

    // The first cell of a line is there even when it is empty, as in ",2". Each further one needs
    // a comma before it, so "1," holds two cells.
    bool HasCell() const { return column == 0 || rest.starts_with(','); }

    /// Valid until the next call.
    std::string_view NextCell()
    {
        // Removes the comma in front of each cell but the first, so HasCell must have been true.
        // It also makes `column` count from 1 for the errors.
        if (column++ > 0)
            rest.remove_prefix(1);
        return rest.starts_with('"') ? QuotedCell() : PlainCell();
    }

    [[noreturn]] void Fail(std::string_view why) const
    {
        throw DataError("{}: line {}, column {}: {}", source, line, column, why);
    }

private:
    static bool IsCellEnd(char letter) { return letter == ',' || IsLineEnd(letter); }

    std::string_view PlainCell()
    {
        size_t length = 0;
        while (length < rest.size() && !IsCellEnd(rest[length]))
            ++length;
        const std::string_view cell = rest.substr(0, length);
        rest.remove_prefix(length);
        return cell;
    }

    std::string_view QuotedCell()
    {
        // Each round starts with `rest` at an opening quote. A quote right behind the closing one
        // stands for a quote in the text, and doubles as the opening of the next piece: "a""b"
        // gives a, then a quote, then b.
        unquoted.clear();
        while (true) {
            const size_t close = rest.find('"', 1);
            if (close == rest.npos)
                Fail("the quote is never closed");
            unquoted += rest.substr(1, close - 1);
            rest.remove_prefix(close + 1);
            if (!rest.starts_with('"'))
                break;
            unquoted += '"';
        }
        // Line ends inside quotes belong to the cell, but later errors need them counted. A quote
        // that is never closed fails before this, with the line its cell began on.
        line += std::ranges::count(unquoted, '\n');
        if (!rest.empty() && !IsCellEnd(rest.front()))
            Fail("the cell goes on after its closing quote");
        return unquoted;
    }

    std::string_view rest;
    std::string_view source;
    std::string unquoted;
    size_t line = 1;
    size_t column = 0;
};

bool ReadCell(std::string_view cell, Value into);

/// Each case answers whether the cell was what its member needs.
struct CellReader {
    std::string_view cell;
    void* into;

    bool operator()(const shape::Plain<std::string>& text) const
    {
        text.At(into) = cell;
        return true;
    }

    /// Spreadsheet programs write the capitals.
    bool operator()(const shape::Plain<bool>& flag) const
    {
        flag.At(into) = cell == "true" || cell == "TRUE";
        return flag.At(into) || cell == "false" || cell == "FALSE";
    }

    template <std::integral T>
    bool operator()(const shape::Plain<T>& number) const
    {
        if (ReadNumber(cell, number.At(into)))
            return true;
        double wide = 0; // Too large for the member, or written as 1e12.
        // 1e12 is whole and goes on to be saturated; 2.5 differs from its truncation 2 and is
        // refused. NaN is refused as well, since it differs even from itself.
        if (!ReadNumber(cell, wide) || wide != std::trunc(wide))
            return false;
        number.At(into) = Saturate<T>(wide);
        return true;
    }

    template <std::floating_point T>
    bool operator()(const shape::Plain<T>& number) const
    {
        return ReadNumber(cell, number.At(into)) && std::isfinite(number.At(into));
    }

    bool operator()(const shape::Word& word) const { return word.parse(into, cell); }

    bool operator()(const shape::List& list) const
    {
        const std::vector<std::string> pieces = SplitCommaList(cell);
        // The elements have to exist before `list.at` can hand them out. An empty piece, as in
        // "1,,2", is still read as a value, unlike an empty cell, which ReadRow skips.
        list.resize(into, pieces.size());
        for (size_t i = 0; i < pieces.size(); ++i)
            if (!ReadCell(pieces[i], list.at(into, i)))
                return false;
        return true;
    }

    bool operator()(const shape::Optional& optional) const { return ReadCell(cell, optional.at(into)); }
    // Records and maps have no form within a cell, so a column of such a shape fails at its first
    // cell that is not empty.
    bool operator()(const shape::Record&) const { return false; }
    bool operator()(const shape::Map&) const { return false; }
};

bool ReadCell(std::string_view cell, Value into)
{
    return std::visit(CellReader{cell, into.address}, into.type.shape);
}

std::vector<const Field*> ReadHeading(Scanner& scanner, std::span<const Field> fields)
{
    if (!scanner.NextLine())
        scanner.Fail("the heading is missing");

    // Pointers into `fields`, in the order of the columns: the heading "y,x" gives the field y,
    // then x. The checks below leave each field in it exactly once.
    std::vector<const Field*> columns;
    while (scanner.HasCell()) {
        const std::string_view name = scanner.NextCell();
        const auto field = std::ranges::find(fields, name, &Field::key);
        if (field == fields.end())
            scanner.Fail(fmt::format("unknown column \"{}\"", name));
        if (std::ranges::count(columns, &*field) > 0)
            scanner.Fail(fmt::format("a second column \"{}\"", name));
        columns.push_back(&*field);
    }
    for (const Field& field : fields)
        if (std::ranges::count(columns, &field) == 0)
            scanner.Fail(fmt::format("the column \"{}\" is missing", field.key));
    return columns;
}

void ReadRow(Scanner& scanner, std::span<const Field* const> columns, void* row)
{
    for (const Field* field : columns) {
        if (!scanner.HasCell())
            scanner.Fail(fmt::format("the line ends before \"{}\"", field->key));
        const std::string_view cell = scanner.NextCell();
        if (!cell.empty() && !ReadCell(cell, field->In(row)))
            scanner.Fail(fmt::format("\"{}\" is no value for \"{}\"", cell, field->key));
    }
    // A comma at the end of a line opens one more, empty cell, so "1,2," fails here under a
    // heading of two columns.
    if (scanner.HasCell())
        scanner.Fail("the line has more cells than the heading");
}

} // namespace

void ReadCsvInto(std::string_view text, Value rows, std::span<const Field> fields, std::string_view source)
{
    Scanner scanner(text, source);
    const std::vector<const Field*> columns = ReadHeading(scanner, fields);

    // There are never more rows than line ends, so a long list is made once and not moved about.
    const auto& list = std::get<shape::List>(rows.type.shape);
    list.resize(rows.address, std::ranges::count_if(text, IsLineEnd));
    size_t count = 0;
    while (scanner.NextLine())
        ReadRow(scanner, columns, list.at(rows.address, count++).address);
    // Blank lines, comments, both halves of "\r\n" and line ends inside quotes were counted too;
    // the rows made for them are dropped here.
    list.resize(rows.address, count);
}

std::vector<std::string> SplitCommaList(std::string_view cell)
{
    // Starting with one piece means that an empty cell gives one empty piece and not an empty
    // list. Spaces go wherever they stand, so "a b, c" gives "ab" and "c".
    std::vector<std::string> pieces(1);
    for (const char letter : cell) {
        if (letter == ',')
            pieces.emplace_back();
        else if (letter != ' ')
            pieces.back() += letter;
    }
    return pieces;
}

} // namespace engine
