"""Makes the localization file, which comes with the program and is offered by the file host, of the sheets in texts/.

With --add it enters what the game says and no sheet has in the one that is named, and gives every text that lacks a
language a marked stand-in, such as "[en]확인". The test of texts names the stand-ins until they are translated.
"""

import csv
import json
import sys
from argparse import ArgumentParser, RawDescriptionHelpFormatter
from pathlib import Path

from text_keys import escape, missing_from, unescape

SHEETS = Path(__file__).resolve().parent.parent / "texts"
# Raised together when games that are already out should download the texts anew.
VERSION = "1.0.5"
DATE = "2026-12-30 12:00:00"
LANGUAGES = ("kr", "en", "jp", "cntw")


def is_text(cells):
    return cells and not cells[0].startswith("# ")


def read_sheet(file):
    with file.open(encoding="utf-8", newline="") as stream:
        sheet = csv.reader(stream)
        columns = next(sheet)
        if {*columns, "kr"} != {"key", *LANGUAGES}:
            sys.exit(f"{file.name}: the columns are key, en, jp, cntw and, if need be, kr")
        for cells in filter(is_text, sheet):
            if columns[-1] == "kr" and len(cells) == len(columns) - 1:
                cells.append("")
            if len(cells) != len(columns):
                sys.exit(f"{file.name}, line {sheet.line_num}: {len(cells)} cells; a text with a comma needs quotes")
            row = dict(zip(columns, map(unescape, cells)))
            row["kr"] = row.get("kr") or row["key"]
            yield row | {"path": f"{sheet.line_num} Line", "file": file.name, "place": "data"}


def read_rows():
    return [row for file in sorted(SHEETS.glob("*.csv")) for row in read_sheet(file)]


def add_missing(sheet):
    """Enters the texts that no sheet has in this one, and fills the gaps of all sheets."""
    if not (SHEETS / f"{sheet}.csv").exists():
        sys.exit(f"there is no sheet {sheet}.csv")
    missing = dict.fromkeys(escape(key) for _, key in missing_from({row["key"] for row in read_rows()}))
    for file in SHEETS.glob("*.csv"):
        with file.open(encoding="utf-8", newline="") as stream:
            columns, *rows = csv.reader(stream)
        if file.stem == sheet:
            rows += [[key if column == "key" else "" for column in columns] for key in missing]
        for cells in filter(is_text, rows):
            for place, column in enumerate(columns):
                if column in LANGUAGES[1:] and not cells[place]:
                    cells[place] = f"[{column}]{cells[0]}"
        with file.open("w", encoding="utf-8", newline="") as stream:
            csv.writer(stream, lineterminator="\n").writerows([columns, *rows])


def main(out):
    (out / "builtin").mkdir()
    data = {"date": DATE, "version": VERSION, "LocalizedList": read_rows()}
    (out / "builtin" / "LocalizedDataFile.json").write_text(json.dumps(data, ensure_ascii=False), encoding="utf-8")


if __name__ == "__main__":
    parser = ArgumentParser(description=__doc__, formatter_class=RawDescriptionHelpFormatter)
    task = parser.add_mutually_exclusive_group(required=True)
    task.add_argument("folder", type=Path, nargs="?")
    task.add_argument("--add", metavar="SHEET")
    given = parser.parse_args()
    add_missing(given.add) if given.add else main(given.folder)
