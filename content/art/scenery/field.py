"""What all maps share: a floor of tiles, a backdrop along its far edge, a strip along its near edge, and weather.

Backdrop and foreground are each one wide drawing that repeats to both sides. Its origin lies in the middle, on the
floor's edge, and as in all drawings y points down: what stands there reaches up into negative numbers.
"""

import json
import math
import random
from collections.abc import Callable
from dataclasses import dataclass, replace

from atlas import Drawing
from palette import INK, TEXT

from .look import Look
from .pen import at, box, define_fills, disc, fade, faint, glow, oval, publish

TILE = 200  # one unit of the world
# In world units. templates/map/StageField.json keeps the camera within these, and the fighters in the lane between.
HALF_WIDTH, FAR_EDGE, NEAR_EDGE = 16.8, 1.2, -2.8
BACKDROP_WIDTH, BACKDROP_HEIGHT = 960, 540  # of each of the three panels that the wide drawing is cut into
SPAN = 3 * BACKDROP_WIDTH
LEFT, RIGHT = -SPAN // 2, SPAN // 2
SEAM_REACH = 320  # No prop reaches farther from its origin.
APRON = 64  # So far the backdrop reaches onto the floor, for the feet of what stands before it.
FOREGROUND_HEIGHT = 130  # Any higher, and it would hide the feet of the nearest fighter.
WINDOW_LIGHT = "#ffd98a"
LAMPLIGHT = "#ffc832"
SNOW_COVER = "#b4c8ec"
CLOUD = ((-130, 0, 260), (-80, -20, 130), (-50, -36, 64))  # left, top and width of its puffs

# Fighters have the order 0, and what stands is sorted among them.
FLOOR_ORDER, LYING_ORDER, LIGHT_ORDER, BACKDROP_ORDER, MIST_ORDER, STANDING_ORDER = -40, -30, -20, -18, -16, 0
WEATHER_ORDER = 1


@dataclass
class Material:
    """A kind of floor: `draw` makes one of its tiles with dice."""

    draw: Callable
    variants: int = 3


class Field:
    """Collects the drawings of one map and the objects that show them. Places are in world units."""

    def __init__(self, look=Look(), half_width=HALF_WIDTH, far_edge=FAR_EDGE, near_edge=NEAR_EDGE):
        self.look, self.half_width, self.far_edge, self.near_edge = look, half_width, far_edge, near_edge
        self.drawings = {}
        self.shown = []

    def floor(self, plan, **materials):
        """`plan` has a word for each row from far to near, and a letter for each tile. Words repeat to both sides."""
        dice, columns = random.Random(plan), math.ceil(self.half_width)
        for row, letters in enumerate(plan.split()):
            for column in range(-columns, columns):
                letter = letters[(column + len(letters) // 2) % len(letters)]
                name = f"tile_{letter}{dice.randrange(materials[letter].variants)}"
                if name not in self.drawings:
                    self._add(name, Drawing(TILE, TILE, self._tile(materials[letter], name), pivot=(0, 0)))
                self._show(name, (column, self.far_edge - row), FLOOR_ORDER)

    def backdrop(self, *parts, heavens=""):
        """From far to near. `heavens` shine by themselves, as the moon does: the hour leaves their colours alone."""
        shadow = band(0, APRON, fade(INK + "70", INK + "00"))
        svg = sky(self.look.hour) + heavens + shadow + self.look.hour.shone_on("".join(parts))
        self._strip("backdrop", svg, BACKDROP_HEIGHT, APRON, self.far_edge, BACKDROP_ORDER, soft=True)

    def foreground(self, *parts):
        svg = self.look.hour.shone_on("".join(parts))
        self._strip("foreground", svg, FOREGROUND_HEIGHT, 2, self.near_edge, STANDING_ORDER)

    def lay(self, name, drawing, places):
        """Flat on the floor, where snow half covers it."""
        self._add(name, replace(drawing, svg=faint(0.35, drawing.svg)) if self.look.season.snow else drawing)
        for place in places:
            self._show(name, place, LYING_ORDER)

    def stand(self, name, drawing, places, order=STANDING_ORDER):
        """Fighters pass before and behind it, so it has no business where they fight. A lower order is always behind."""
        self._add(name, drawing)
        for place in places:
            self._show(name, place, order)

    def light(self, color, *xs):
        """Pools of light before the lamps that stand at these places of the backdrop."""
        self.pools(color, [place for x in xs for place in self.along(self.far_edge - 0.42, SPAN / TILE, x / TILE)])

    def pools(self, color, places):
        name = f"light_{color[1:]}"
        self.drawings[name] = Drawing(480, 170, glow(240, 85, 240, 85, color, 0.3))
        for place in places:
            self._show(name, place, LIGHT_ORDER, additive=True)

    def along(self, y, step, start=0):
        """Places in a row across the whole field."""
        most = math.ceil(self.half_width / step) + 1
        xs = (round(start + step * i, 2) for i in range(-most, most + 1))
        return [(x, y) for x in xs if abs(x) < self.half_width + 1]

    def write(self, folder, name):
        """Writes the template NAME and its atlas."""
        atlas, weather = f"Atlas{name}", self.look.weather
        objects = [
            {"name": sprite, "position": place, "SpriteRenderer": {"sprite": f"{atlas}/{sprite}", **settings}}
            for sprite, place, settings in self.shown
        ]
        flakes = weather.drawings() if weather else {}
        if weather:
            settings = {"count": weather.count, "velocity": weather.velocity, "sway": weather.sway}
            settings |= {"sprites": [f"{atlas}/{flake}" for flake in flakes], "area": self._weather_area()}
            settings["order"] = MIST_ORDER if weather.hugs_ground else WEATHER_ORDER
            objects.append({"name": "Weather", "Weather": settings})
        publish(folder, atlas, self.drawings | flakes)
        (folder / f"{name}.json").write_text(json.dumps({"children": objects}))

    def picture(self, width):
        """An SVG file of the field's middle in its whole height, without fighters."""
        top, bottom = -self.far_edge * TILE - BACKDROP_HEIGHT, -self.near_edge * TILE
        svg = ""
        for name, (x, y), _ in sorted(self.shown, key=lambda shown: (shown[2]["order"], -shown[1][1])):
            drawing = self.drawings[name]
            left, up = x * TILE - drawing.origin[0], -y * TILE - drawing.origin[1]
            if left < width / 2 and left + drawing.width > -width / 2:
                svg += at(left, up, f'<svg width="{drawing.width}" height="{drawing.height}">{drawing.svg}</svg>')
        if weather := self.look.weather:
            dice, ((left, low), (right, high)) = random.Random(1), self._weather_area()
            svg += strew(dice, weather.count, (left, -high, right, -low), lambda: dice.choice(weather.flakes))
        return (
            f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{-width / 2:g} {top:g} {width} {bottom - top:g}">'
            f"<defs>{define_fills(svg)}</defs>{svg}</svg>"
        )

    def _weather_area(self):
        """Flakes leave it out of sight."""
        width, height = self.look.weather.size
        right, top = self.half_width * TILE + width, self.far_edge * TILE + BACKDROP_HEIGHT + height
        top = top - BACKDROP_HEIGHT * 0.7 if self.look.weather.hugs_ground else top
        return (-right, self.near_edge * TILE - height / 2), (right, top)

    def _tile(self, material, seed):
        dice, season, inside = random.Random(seed), self.look.season, (12, 12, TILE - 12, TILE - 12)
        svg = material.draw(dice)
        if season.snow:
            svg += box(0, 0, TILE, TILE, 0, SNOW_COVER + "80", 0)
            svg += strew(dice, 2, (56, 20, 144, 180), lambda: oval(0, 0, dice.randint(26, 54), 9, TEXT + "28", 0))
        if season.litter:
            svg += faint(0.6, strew(dice, dice.randint(1, 4), inside, lambda: dice.choice(season.litter)))
        return svg

    def _strip(self, name, svg, above, below, y, order, soft=False):
        middle = BACKDROP_WIDTH / 2
        for panel in (-1, 0, 1):
            cut = at(middle - panel * BACKDROP_WIDTH, above, svg)
            self.drawings[f"{name}{panel + 1}"] = Drawing(
                BACKDROP_WIDTH, above + below, cut, (middle, above), soft=soft
            )
        most = math.ceil((self.half_width * TILE - middle) / BACKDROP_WIDTH)
        for panel in range(-most, most + 1):
            self._show(f"{name}{(panel + 1) % 3}", (panel * BACKDROP_WIDTH / TILE, y), order)

    def _add(self, name, drawing):
        self.drawings[name] = replace(drawing, svg=self.look.hour.shone_on(drawing.svg))

    def _show(self, name, place, order, **settings):
        self.shown.append((name, place, {"order": order, **settings}))


def sky(hour):
    dice = random.Random(hour.zenith)
    svg = band(-BACKDROP_HEIGHT, 0, hour.horizon) + band(-BACKDROP_HEIGHT, -190, fade(hour.zenith, hour.horizon))
    svg += scatter(dice, hour.stars, -534, -250, lambda: disc(0, 0, dice.choice((1, 1.4, 2.2)), TEXT + "b0", 0))
    if hour.clouds:
        puffs = "".join(box(x, y, width, 34, 17, hour.clouds, 0) for x, y, width in CLOUD)
        for x in range(LEFT + 220, RIGHT - 200, 400):
            svg += at(x, dice.randint(-470, -330), faint(0.55, puffs), scale=dice.uniform(0.6, 1.2), flip=x % 3 == 0)
    return svg


def band(top, bottom, fill, outline=0):
    """Right across a backdrop or foreground."""
    return box(LEFT - 20, top, SPAN + 40, bottom - top, 0, fill, outline)


def put(thing, *xs, y=0, scale=1, flip=False):
    """A prop, or a piece of SVG, at each of these places. What crosses the seam comes back beyond it."""
    beyond = (x - math.copysign(SPAN, x) for x in xs if abs(x) > RIGHT - SEAM_REACH)
    return "".join(at(x, y, _as_svg(thing), scale=scale, flip=flip) for x in (*xs, *beyond))


def every(step, *things, y=0, start=0, scale=1):
    """The things in turn, right across. The row has no seam if one turn of them goes evenly into `SPAN`."""
    most = RIGHT // step + 1
    return "".join(
        at(start + i * step, y, _as_svg(things[i % len(things)]), scale=scale) for i in range(-most, most + 1)
    )


def _as_svg(thing):
    return at(-thing.origin[0], -thing.origin[1], thing.svg) if isinstance(thing, Drawing) else thing


def scatter(dice, count, top, bottom, draw, margin=8):
    """Right across, but for a margin that keeps things off the seam."""
    return strew(dice, count, (LEFT + margin, top, RIGHT - margin, bottom), draw)


def strew(dice, count, area, draw):
    """Calls `draw` for each of so many random points in (left, top, right, bottom)."""
    left, top, right, bottom = area
    return "".join(at(round(dice.uniform(left, right)), round(dice.uniform(top, bottom)), draw()) for _ in range(count))


def prop(width, height, shadow, *parts):
    """Something that stands on its origin, with a shadow of that radius."""
    below = round(shadow * 0.28) + 4
    ground = faint(0.3, oval(0, 0, shadow, shadow * 0.28, INK, 0))
    return Drawing(width, height + below, at(width / 2, height, ground, *parts), pivot=(width / 2, height))
