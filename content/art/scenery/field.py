"""What all maps share: a floor of tiles, things that lie or stand on it, and a backdrop along its far edge."""

import random
from collections.abc import Callable
from dataclasses import dataclass

from atlas import Drawing
from palette import INK

from .pen import at, box, faint, glow, oval

TILE = 200  # one unit of the world
# In world units; templates/map/StageField.json keeps camera and fighters within them.
LEFT, FAR_EDGE = -12, 8
BACKDROP_WIDTH, BACKDROP_HEIGHT = 960, 540
WINDOW_LIGHT = "#ffd98a"
LAMPLIGHT = "#ffc832"
KERB_GAP = 6

# Fighters have the order 0, and what stands is sorted among them.
FLOOR_ORDER, LYING_ORDER, LIGHT_ORDER, STANDING_ORDER = -40, -30, -20, 0


@dataclass
class Material:
    """A kind of floor. `draw` makes a tile with dice; a bordered one is also told on which sides the material ends."""

    draw: Callable
    variants: int = 1
    bordered: bool = False

    def tile(self, seed, ends):
        dice = random.Random(seed)
        return self.draw(dice, ends) if self.bordered else self.draw(dice)


class Field:
    """Collects the drawings of one map and the objects that show them. Places are in world units."""

    def __init__(self, atlas):
        self.atlas = atlas
        self.drawings = {}
        self.objects = []

    def floor(self, plan, materials):
        """`plan` has a letter for each tile, and `materials` says what the letters stand for."""
        rows = plan.split()
        dice = random.Random(self.atlas)
        for row, letters in enumerate(rows):
            for column, letter in enumerate(letters):
                material = materials[letter]
                ends = _ends(rows, row, column) if material.bordered else ""
                name = f"{material.draw.__name__}{ends}{dice.randrange(material.variants)}"
                if name not in self.drawings:
                    svg = material.tile(name, ends)
                    self.drawings[name] = Drawing(TILE, TILE, svg, pivot=(0, 0))
                self._show(name, (LEFT + column, FAR_EDGE - row), FLOOR_ORDER)

    def backdrop(self, *panels):
        """From left to right. A panel is a function that draws it; one that comes twice is stored once."""
        for number, panel in enumerate(panels):
            self.drawings[panel.__name__] = Drawing(BACKDROP_WIDTH, BACKDROP_HEIGHT, panel(), (0, BACKDROP_HEIGHT))
            self._show(panel.__name__, (LEFT + number * BACKDROP_WIDTH / TILE, FAR_EDGE), FLOOR_ORDER)

    def lay(self, name, drawing, places, order=LYING_ORDER):
        self.drawings[name] = drawing
        for place in places:
            self._show(name, place, order)

    def stand(self, name, drawing, places):
        self.lay(name, drawing, places, STANDING_ORDER)

    def light(self, color, places):
        self.drawings["light"] = Drawing(520, 260, glow(260, 130, 260, 130, color, 0.36))
        for place in places:
            self._show("light", place, LIGHT_ORDER, additive=True)

    def _show(self, name, place, order, **settings):
        renderer = {"sprite": f"{self.atlas}/{name}", "order": order, **settings}
        self.objects.append({"name": name, "position": place, "SpriteRenderer": renderer})


def _ends(rows, row, column):
    def differs(y, x):
        return 0 <= y < len(rows) and 0 <= x < len(rows[y]) and rows[y][x] != rows[row][column]

    sides = {"N": (row - 1, column), "E": (row, column + 1), "S": (row + 1, column), "W": (row, column - 1)}
    return "".join(side for side, neighbour in sides.items() if differs(*neighbour))


def bed(ends, kerb, fill):
    """A tile's share of a rounded patch with a kerb: it runs out of the tile on all sides but its ends."""
    left, top, right, bottom = (KERB_GAP if side in ends else -TILE for side in "WNES")
    width, height = TILE - left - right, TILE - top - bottom
    return (
        box(left, top + 6, width, height - 6, 46, INK + "90", 0)
        + box(left, top, width, height - 8, 46, kerb, 0)
        + box(left + 12, top + 10, width - 24, height - 30, 36, fill, 0)
    )


def slabs(dice, columns, rows, colors, joint, bond=0):
    """A tile of paving. With a `bond` every other row is shifted; slabs cut by the edge have the first colour."""
    width, height = TILE / columns, TILE / rows
    svg = box(0, 0, TILE, TILE, 0, joint, 0)
    for row in range(rows):
        shift = bond * width * (row % 2)
        for column in range(-1, columns):
            x = column * width + shift
            color = dice.choice(colors) if 0 <= x <= TILE - width else colors[0]
            svg += box(x + 1.5, row * height + 1.5, width - 3, height - 3, 5, color, 0)
    return svg


def strew(dice, count, area, draw):
    """Calls `draw` for each of so many random points in (left, top, right, bottom)."""
    left, top, right, bottom = area
    return "".join(at(round(dice.uniform(left, right)), round(dice.uniform(top, bottom)), draw()) for _ in range(count))


def prop(width, height, shadow, *parts):
    """Something that stands on its origin, with a shadow of that radius."""
    below = round(shadow * 0.28) + 4
    ground = faint(0.3, oval(0, 0, shadow, shadow * 0.28, INK, 0))
    return Drawing(width, height + below, at(width / 2, height, ground, *parts), pivot=(width / 2, height))


def both_sides(*places):
    return [(side * x, y) for x, y in places for side in (-1, 1)]
