"""Draws contact sheets of the monsters into a folder, in colour and in grey. The build doesn't run it."""

import subprocess
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.monsters import bestiary
from command_line import output_folder
from palette import SLATE, TEXT
from tables import rows_of

from monsters import TABLES

COLUMNS, ROWS = 9, 5
CELL, CAPTION = 210, 20
GREY = '<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter>'


def sheet(monsters):
    cells = ""
    for index, (skin, monster) in enumerate(monsters):
        row, column = divmod(index, COLUMNS)
        cells += (
            f'<g transform="translate({column * CELL} {row * (CELL + CAPTION)})">{bestiary.portrait(monster, CELL).svg}'
            f'<text x="{CELL / 2}" y="{CELL + 10}" text-anchor="middle" font-size="14" fill="{TEXT}">{skin}</text></g>'
        )
    return f'<rect width="100%" height="100%" fill="{SLATE}"/>{cells}'


def main(out):
    monsters = list(bestiary.monsters(row["skinName"] for table in TABLES for row in rows_of(table)).items())
    frame = f'<svg xmlns="http://www.w3.org/2000/svg" width="{COLUMNS * CELL}" height="{ROWS * (CELL + CAPTION)}">'
    for number, start in enumerate(range(0, len(monsters), COLUMNS * ROWS), 1):
        cells = sheet(monsters[start : start + COLUMNS * ROWS])
        for name, svg in (("color", cells), ("grey", f'{GREY}<g filter="url(#grey)">{cells}</g>')):
            command = ["rsvg-convert", f"--output={out / f'{name}{number}.png'}"]
            subprocess.run(command, input=f"{frame}{svg}</svg>".encode(), check=True)


if __name__ == "__main__":
    main(output_folder())
