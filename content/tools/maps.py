"""Makes the scenery of every place that stages are played in, and its pictures for the list of stages.

With a second argument it also writes a contact sheet of all places into that PNG file.
"""

import base64
import csv
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

CONTENT = Path(__file__).resolve().parent.parent
sys.path.append(str(CONTENT))

from art.figures import likeness
from art.places import MAPS
from atlas import Drawing, render, rendered, write_atlas
from command_line import paths

VIEW_WIDTH, VIEW_HEIGHT = 2400, 1340
# Each picture's size, and the part of the view that it shows: left, top, width, height.
HEADER = (720, 120), (0, 130, 2400, 400)
THUMBNAIL = (200, 120), (600, 40, 1200, 720)
COMPARED = (100, 100), (240, 0, 1920, 900)
PLACES_AT_ONCE = 3  # Each renders its pages side by side; a few places together keep the cores busy in between.
SHEET_COLUMNS, SHEET_CELL = 4, (480, 268)


def stage_maps():
    with open(CONTENT / "tables" / "MapInfoData.csv", encoding="utf-8") as sheet:
        return {int(row["code"]): row["addressablePath"] for row in csv.DictReader(sheet) if row["type"] == "stage"}


def make(folder, code, map_name):
    """Gives a view of the place as a PNG file."""
    if code not in MAPS.get(map_name, {}):
        sys.exit(f"art/places has no place {code} on {map_name}")
    field = MAPS[map_name][code]()
    field.write(folder, f"Place{code}")
    return rendered(field.picture(VIEW_WIDTH), 0.6)


def embedded(png, width, height):
    return f'<image width="{width}" height="{height}" href="data:image/png;base64,{base64.b64encode(png).decode()}"/>'


def cut(view, size, part):
    """It is scaled down at once, because the renderer refuses an SVG file that holds many whole views."""
    frame = f'width="{size[0]}" height="{size[1]}" viewBox="{" ".join(map(str, part))}" preserveAspectRatio="none"'
    png = rendered(f'<svg xmlns="http://www.w3.org/2000/svg" {frame}>{embedded(view, VIEW_WIDTH, VIEW_HEIGHT)}</svg>')
    return Drawing(*size, embedded(png, *size), soft=True)


def cut_all(views, prefix, size, part):
    with ThreadPoolExecutor() as pool:
        return dict(pool.map(lambda code: (f"{prefix}{code}", cut(views[code], size, part)), views))


def write_contact_sheet(views, file):
    width, height = SHEET_CELL
    cells = "".join(
        f'<svg x="{i % SHEET_COLUMNS * width}" y="{i // SHEET_COLUMNS * height}">'
        f"{cut(view, (width - 4, height - 4), (0, 0, VIEW_WIDTH, VIEW_HEIGHT)).svg}</svg>"
        for i, view in enumerate(views)
    )
    size = f'width="{SHEET_COLUMNS * width}" height="{-(-len(views) // SHEET_COLUMNS) * height}"'
    render(f'<svg xmlns="http://www.w3.org/2000/svg" {size}>{cells}</svg>', 1, file)


def main(out, contact_sheet=None):
    maps = stage_maps()
    with ThreadPoolExecutor(PLACES_AT_ONCE) as pool:
        views = dict(zip(maps, pool.map(lambda entry: make(out / "map", *entry), maps.items())))
    if contact_sheet:
        write_contact_sheet(views.values(), contact_sheet)
    likeness.require_unlike(cut_all(views, "place ", *COMPARED))

    pictures = cut_all(views, "bg_stage_header_", *HEADER) | cut_all(views, "bg_map_thumb_", *THUMBNAIL)
    write_atlas(out / "atlas", "AtlasStageList", pictures)


if __name__ == "__main__":
    main(*paths("folder", "[sheet]"))
