"""Renders vector drawings into atlases, at one and at two times their size."""

import functools
import hashlib
import json
import os
import subprocess
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass
from pathlib import Path

from cache import cached

PAGE_SIZE = 512  # A page is decoded whole for any one sprite on it, so small ones spare memory and hitches.
GAP = 2
# With a palette a page takes a quarter of the room and decodes faster. For small files it isn't worth the build's time.
TO_PALETTE = ["pngquant", "--speed=9", "--nofs"]
LEAST_BYTES_FOR_PALETTE = 48_000
# By zoom, how true to the page its palette must be, of 100. The fine grain of the large size forgives more.
FIDELITY = {1: 96, 2: 90}
FIDELITY_OF_PORTRAITS = {1: 96, 2: 60}  # They have no wide gradients that could turn into bands.
TOO_MANY_COLORS = 99  # The tool's status when a palette would show.
LEAST_AREA_TO_COMPARE = 100_000  # It isn't worth the build's time to render each smaller drawing by itself.


@dataclass
class Drawing:
    """SVG elements in a box of art pixels. As in SVG, y points down, also for the pivot, which is the middle if none."""

    width: int
    height: int
    svg: str
    pivot: tuple[float, float] | None = None
    border: tuple[int, int, int, int] = (0, 0, 0, 0)  # left, bottom, right, top: kept in size when sliced
    group: str = ""  # Drawings of different groups never share a page.
    soft: bool = False  # It may blur on a large screen: a page of only such drawings is not made at twice the size.

    @property
    def origin(self):
        return self.pivot or (self.width / 2, self.height / 2)


def arrange(drawings, page_size):
    """Fills pages shelf by shelf. Gives for each page the corner of every drawing on it."""
    pages, x, y, shelf_height, group = [{}], 0, 0, 0, ""
    for name, drawing in sorted(drawings.items(), key=lambda entry: (entry[1].group, -entry[1].height)):
        if x > 0 and x + drawing.width > page_size:
            x, y, shelf_height = 0, y + shelf_height + GAP, 0
        if pages[-1] and (y + drawing.height > page_size or drawing.group != group):
            pages.append({})
            x, y, shelf_height = 0, 0, 0
        pages[-1][name], group = (x, y), drawing.group
        x += drawing.width + GAP
        shelf_height = max(shelf_height, drawing.height)
    return pages


def page_svg(corners, drawings, definitions):
    width = max(x + drawings[name].width for name, (x, _) in corners.items())
    height = max(y + drawings[name].height for name, (_, y) in corners.items())
    body = "".join(
        f'<svg x="{x}" y="{y}" width="{drawings[name].width}" height="{drawings[name].height}">{drawings[name].svg}</svg>'
        for name, (x, y) in corners.items()
    )
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}"><defs>{definitions}</defs>{body}</svg>'


@functools.cache
def renderer_version():
    return subprocess.run(["rsvg-convert", "--version"], capture_output=True, text=True, check=True).stdout


def rendered(svg, zoom=1):
    """The bytes of a PNG file."""

    def convert():
        command = ["rsvg-convert", f"--zoom={zoom}"]
        return subprocess.run(command, input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout

    return cached("art", f"{renderer_version()} {zoom} {svg}", convert)


def look(drawing, definitions):
    """The same for drawings that can share a picture. Only large ones are compared by their pixels."""
    content = drawing.svg
    if drawing.width * drawing.height >= LEAST_AREA_TO_COMPARE:
        content = rendered(page_svg({"": (0, 0)}, {"": drawing}, definitions), 1 if drawing.soft else 2)
    return drawing.group, drawing.soft, drawing.width, drawing.height, content


def find_alike(drawings, definitions):
    """The names of each picture, under the first of them."""
    names = {}
    with ThreadPoolExecutor(os.cpu_count()) as pool:
        looks = pool.map(lambda drawing: look(drawing, definitions), drawings.values())
        for name, its_look in zip(drawings, looks):
            names.setdefault(its_look, []).append(name)
    return {alike[0]: alike for alike in names.values()}


def with_palette(png, fidelity):
    """The same picture in 256 colours, unless it needs more."""
    command = [*TO_PALETTE, f"--quality={fidelity}-100", "-"]

    def convert():
        done = subprocess.run(command, input=png, stdout=subprocess.PIPE, env=os.environ | {"OMP_NUM_THREADS": "1"})
        if done.returncode == TOO_MANY_COLORS:
            return png
        done.check_returncode()
        return min(done.stdout, png, key=len)

    if len(png) < LEAST_BYTES_FOR_PALETTE:
        return png
    return cached("palettes", f"{command} {hashlib.sha256(png).hexdigest()}", convert)


def render(svg, zoom, file):
    Path(file).write_bytes(rendered(svg, zoom))


def write_atlas(folder: Path, atlas: str, drawings: dict[str, Drawing], definitions="", page_size=PAGE_SIZE, fidelity=FIDELITY):
    """Writes ATLAS.atlas.json and its pages ATLAS-0@1x.png, ATLAS-0@2x.png and so on."""
    folder.mkdir(parents=True, exist_ok=True)
    alike = find_alike(drawings, definitions)
    sprites, jobs = {}, []
    for page, corners in enumerate(arrange({name: drawings[name] for name in alike}, page_size)):
        svg = page_svg(corners, drawings, definitions)
        zooms = (1,) if all(drawings[name].soft for name in corners) else (1, 2)
        jobs += [(svg, zoom, folder / f"{atlas}-{page}@{zoom}x.png") for zoom in zooms]
        for name, corner in ((name, corner) for first, corner in corners.items() for name in alike[first]):
            drawing = drawings[name]
            pivot_x, pivot_y = drawing.origin
            sprites[name] = {
                "page": page,
                "corner": corner,
                "size": [drawing.width, drawing.height],
                "pivot": [pivot_x, drawing.height - pivot_y],
                "border": drawing.border,
            }

    def write_page(svg, zoom, file):
        file.write_bytes(with_palette(rendered(svg, zoom), fidelity[zoom]))

    with ThreadPoolExecutor(os.cpu_count()) as pool:
        list(pool.map(lambda job: write_page(*job), jobs))
    (folder / f"{atlas}.atlas.json").write_text(json.dumps({"sprites": sprites}, ensure_ascii=False), encoding="utf-8")
