"""Makes the localization file, which comes with the program and is offered by the file host, of the sheets in texts/."""

import csv
import json
import sys
from pathlib import Path

from command_line import output_folder

SHEETS = Path(__file__).resolve().parent.parent / "texts"
# Raised together when games that are already out should download the texts anew.
VERSION = "1.0.3"
DATE = "2026-12-27 12:00:00"
LANGUAGES = ("kr", "en", "jp", "cntw")


def unescape(cell):
    return cell.replace("\\r", "\r").replace("\\n", "\n")


def read_sheet(file):
    with file.open(encoding="utf-8", newline="") as stream:
        sheet = csv.reader(stream)
        columns = next(sheet)
        if {*columns, "kr"} != {"key", *LANGUAGES}:
            sys.exit(f"{file.name}: the columns are key, en, jp, cntw and, if need be, kr")
        for cells in sheet:
            if not cells or cells[0].startswith("# "):
                continue
            if columns[-1] == "kr" and len(cells) == len(columns) - 1:
                cells.append("")
            if len(cells) != len(columns):
                sys.exit(f"{file.name}, line {sheet.line_num}: {len(cells)} cells; a text with a comma needs quotes")
            row = dict(zip(columns, map(unescape, cells)))
            row["kr"] = row.get("kr") or row["key"]
            yield row | {"path": f"{sheet.line_num} Line", "file": file.name, "place": "data"}


def read_rows():
    return [row for file in sorted(SHEETS.glob("*.csv")) for row in read_sheet(file)]


def main(out):
    (out / "builtin").mkdir()
    data = {"date": DATE, "version": VERSION, "LocalizedList": read_rows()}
    (out / "builtin" / "LocalizedDataFile.json").write_text(json.dumps(data, ensure_ascii=False), encoding="utf-8")


if __name__ == "__main__":
    main(output_folder())
