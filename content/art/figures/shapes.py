"""Outlined shapes that know their extent. As in SVG, y points down.

Moving and scaling changes the points and leaves the outline as wide as it was, so one drawing serves at any size.
"""

import math
import re
import zlib
from dataclasses import dataclass, replace

from atlas import Drawing
from palette import INK, darker, lighter

OUTLINE = 4.5
THIN = 3
WHITE = "#f7fbff"
POINTS_OF = {"M": 1, "L": 1, "Q": 2, "C": 3, "Z": 0}
ROUNDNESS = 0.5523  # How far a curve's handles reach to make a quarter circle.


@dataclass(frozen=True)
class Shape:
    commands: str
    points: tuple
    fill: str | None = None
    paint: str = "lit"  # A key of GRADIENTS, or "flat".
    width: float = OUTLINE
    stroke: str = INK
    opacity: float = 1
    inner: tuple = ()  # Shows only inside, under the outline.

    def mapped(self, move):
        return replace(self, points=tuple(move(x, y) for x, y in self.points), inner=Art(self.inner).mapped(move))

    def segments(self):
        start = 0
        for command in self.commands:
            yield command, start, start + POINTS_OF[command]
            start += POINTS_OF[command]

    def samples(self):
        for command, start, end in self.segments():
            if command in "QC":
                yield from (on_curve(self.points[start - 1 : end], step / 12) for step in range(13))
            else:
                yield from self.points[start:end]

    def svg(self):
        d = "".join(c + " ".join(f"{x:.2f} {y:.2f}" for x, y in self.points[a:b]) for c, a, b in self.segments())
        definition, fill = paint_of(self.paint, self.fill)
        svg = f'{definition}<path d="{d}" fill="{fill}" fill-opacity="{self.opacity}" fill-rule="evenodd"/>'
        if self.inner:
            clip = f"clip{zlib.crc32(d.encode())}"
            svg += f'<clipPath id="{clip}"><path d="{d}"/></clipPath><g clip-path="url(#{clip})">{self.inner.svg()}</g>'
        if self.width:
            svg += (
                f'<path d="{d}" fill="none" stroke="{self.stroke}" stroke-width="{self.width}" '
                f'stroke-opacity="{self.opacity}" stroke-linejoin="round" stroke-linecap="round"/>'
            )
        return svg


class Art(tuple):
    """Shapes from back to front; `a + b` lays b over a."""

    def __add__(self, other):
        return Art((*self, *other))

    def mapped(self, move):
        return Art(shape.mapped(move) for shape in self)

    def at(self, right, down):
        return self.mapped(lambda x, y: (x + right, y + down))

    def scaled(self, wide, high=None):
        return self.mapped(lambda x, y: (x * wide, y * (high or wide)))

    def turned(self, degrees_clockwise):
        cos, sin = math.cos(math.radians(degrees_clockwise)), math.sin(math.radians(degrees_clockwise))
        return self.mapped(lambda x, y: (x * cos - y * sin, x * sin + y * cos))

    def mirrored(self):
        return self.scaled(-1, 1)

    def paired(self):
        return self.mirrored() + self

    def around(self, count, first=0):
        return join(self.turned(first + 360 * i / count) for i in range(count))

    def extent(self):
        """Left, top, right and bottom, outlines included."""
        dots = [(x, y, shape.width / 2) for shape in self for x, y in shape.samples()]
        left, top = min(x - r for x, _, r in dots), min(y - r for _, y, r in dots)
        return left, top, max(x + r for x, _, r in dots), max(y + r for _, y, r in dots)

    def svg(self):
        return "".join(shape.svg() for shape in self)

    def part(self):
        """Cut to its extent, with the pivot at the origin."""
        left, top, right, bottom = self.extent()
        x, y = math.ceil(1 - left), math.ceil(1 - top)
        return Drawing(x + math.ceil(right + 1), y + math.ceil(bottom + 1), self.at(x, y).svg(), (x, y))

    def picture(self, size, filled=0.92):
        """In the middle of a square, of which it fills that share."""
        left, top, right, bottom = self.extent()
        zoom = (size * filled - OUTLINE) / (max(right - left, bottom - top) - OUTLINE)
        centred = self.at(-(left + right) / 2, -(top + bottom) / 2)
        return Drawing(size, size, centred.scaled(zoom).at(size / 2, size / 2).svg())


GRADIENTS = {
    "lit": lambda color: (
        "linearGradient",
        'x1=".3" y1="0" x2=".6" y2="1"',
        [(0, lighter(color, 0.16), 1), (0.5, color, 1), (1, darker(color, 0.14), 1)],
    ),
    "glow": lambda color: ("radialGradient", "", [(0, color, 1), (0.5, color, 0.75), (0.8, color, 0.2), (1, color, 0)]),
}


def paint_of(paint, color):
    """The definition that a fill needs, and its value."""
    if not color or paint == "flat":
        return "", color or "none"
    tag, direction, stops = GRADIENTS[paint](color)
    name = paint + color[1:]
    body = "".join(f'<stop offset="{at}" stop-color="{tone}" stop-opacity="{alpha}"/>' for at, tone, alpha in stops)
    return f'<{tag} id="{name}" {direction}>{body}</{tag}>', f"url(#{name})"


def on_curve(points, share):
    while len(points) > 1:
        points = [(ax + (bx - ax) * share, ay + (by - ay) * share) for (ax, ay), (bx, by) in zip(points, points[1:])]
    return points[0]


def join(arts):
    return sum(arts, Art())


def parse(d):
    numbers = [float(number) for number in re.findall(r"-?[\d.]+", d)]
    return "".join(re.findall("[MLQCZ]", d)), tuple(zip(numbers[::2], numbers[1::2]))


def path(d, fill, **style):
    """`d` has the absolute commands M, L, Q, C and Z, each written out."""
    return Art([Shape(*parse(d), fill, **style)])


def symmetric(right_half, fill, **style):
    """From the half that begins and ends on the middle line."""
    commands, points = parse(right_half)
    way_back = tuple((-x, y) for x, y in points[-2::-1])
    return Art([Shape(commands + commands[:0:-1] + "Z", points + way_back, fill, **style)])


def polygon(points, fill, **style):
    return Art([Shape("M" + "L" * (len(points) - 1) + "Z", tuple(points), fill, **style)])


def oval(x, y, rx, ry, fill, **style):
    k = ROUNDNESS
    commands, points = parse(f"M0 -1 C{k} -1 1 -{k} 1 0 C1 {k} {k} 1 0 1 C-{k} 1 -1 {k} -1 0 C-1 -{k} -{k} -1 0 -1 Z")
    return Art([Shape(commands, tuple((x + px * rx, y + py * ry) for px, py in points), fill, **style)])


def disc(x, y, radius, fill, **style):
    return oval(x, y, radius, radius, fill, **style)


def box(left, top, right, bottom, radius, fill, **style):
    x0, y0, x1, y1 = left + radius, top + radius, right - radius, bottom - radius
    d = (
        f"M{x0} {top} L{x1} {top} Q{right} {top} {right} {y0} L{right} {y1} Q{right} {bottom} {x1} {bottom} "
        f"L{x0} {bottom} Q{left} {bottom} {left} {y1} L{left} {y0} Q{left} {top} {x0} {top} Z"
    )
    return path(d, fill, **style)


def star(x, y, radius, fill, rays=5, waist=0.5, **style):
    corners = [(math.pi * i / rays, radius * (waist if i % 2 else 1)) for i in range(2 * rays)]
    return polygon([(x + math.sin(angle) * r, y - math.cos(angle) * r) for angle, r in corners], fill, **style)


def line(d, color=INK, width=THIN, opacity=1):
    return path(d, None, stroke=color, width=width, opacity=opacity)


def cord(d, color, width):
    return line(d, INK, width + 2 * THIN + 1) + line(d, color, width)


def patch(art, opacity=1):
    """The same shapes in plain colour without outline."""
    return Art(replace(shape, paint="flat", width=0, opacity=opacity) for shape in art)


def outlined_in(color, art):
    return Art(replace(shape, stroke=color) if shape.stroke == INK else shape for shape in art)


def shine(d, width=4.5):
    return line(d, "#ffffff", width, 0.6)


def glow(x, y, rx, ry, color, opacity=0.6):
    return oval(x, y, rx, ry, color, paint="glow", width=0, opacity=opacity)


def sparkle(x, y, radius, color=WHITE):
    return patch(star(x, y, radius, color, rays=4, waist=0.3))


def gem(x, y, radius, color):
    facet = patch(polygon([(0, -2), (0, 0), (-2, 0)], "#ffffff"), 0.55)
    return star(0, 0, 1.2, color, rays=2, waist=0.8, width=THIN, inner=facet).scaled(radius).at(x, y)


def wing(color):
    """Feathered; it grows from the origin up and to the right, 50 long."""
    d = "M0 4 Q2 -24 50 -36 Q52 -22 38 -16 Q46 -14 44 -10 Q38 -2 28 -3 Q32 2 28 5 Q14 12 0 4 Z"
    return path(d, color, width=3.5, inner=line("M38 -16 L22 -11 M28 -3 L15 -2", darker(color), 2.5))


def bat_wing(color):
    """As `wing`, of skin."""
    d = "M0 4 Q6 -30 30 -38 Q50 -28 54 -4 Q44 -14 37 0 Q28 -10 21 6 Q12 -2 0 4 Z"
    return path(d, color, width=3.5, inner=line("M30 -36 L37 0 M30 -36 L21 6", darker(color), 2.5))


def flame(color):
    """It stands on the origin, 40 high."""
    d = "M0 0 C-16 0 -17 -14 -11 -25 Q-9 -19 -5 -18 Q-8 -32 4 -41 Q4 -30 11 -23 C18 -12 15 0 0 0 Z"
    return path(d, color, width=THIN, inner=patch(path(d, lighter(color, 0.75))).scaled(0.55))


def shadow(radius):
    return glow(0, 0, radius, radius * 0.3, "#080c1a", 0.6)
