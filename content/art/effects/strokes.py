"""The few strokes of light that effects are drawn with. As in SVG, y points down and angles run clockwise from the right."""

import math
from dataclasses import replace

from palette import lighter

from ..figures.shapes import Art, join, line, patch, polygon

WHITE = "#ffffff"
ORANGE = "#ff9a4d"
RED = "#e8475a"
YELLOW = "#ffe85c"
ICE = "#bfeaff"
PINK = "#ff8fd0"
STEEL = "#cfdcf0"
PAPER = "#fff8e6"

CURVE_POINTS = 32
# How far tail and head have come along a whole swing, how thick its trail is, and how plain to see.
SWING = ((0, 0.6, 0.7, 1), (0.02, 1, 1, 1), (0.25, 1, 0.6, 0.9), (0.6, 1, 0.28, 0.65))


def shares(count):
    """The moments of a loop of so many pictures, from 0 to just before 1."""
    return [frame / count for frame in range(count)]


def on_oval(rx, ry, degrees):
    return rx * math.cos(math.radians(degrees)), ry * math.sin(math.radians(degrees))


def faded(art, opacity):
    return Art(replace(shape, opacity=shape.opacity * opacity, inner=faded(shape.inner, opacity)) for shape in art)


def lit(outline, color, core=WHITE):
    """A halo, a body and a bright core, from a function that gives the outline's points for a share of its thickness."""
    layers = ((1.3, color, 0.3), (1, color, 0.92), (0.66, lighter(color, 0.55), 1), (0.36, core, 1))
    return join(patch(polygon(outline(share), fill), opacity) for share, fill, opacity in layers)


def along(count=CURVE_POINTS):
    """Shares of a stroke's length, each with how much the stroke swells there: most near its head."""
    return [(step / count, math.sin(math.pi * (step / count) ** 1.4)) for step in range(count + 1)]


def crescent(rx, ry, tail, head, thickness, color):
    """Inside an oval from one angle to another; `thickness` is a share of the radii."""

    def outline(share):
        rim = [(on_oval(rx, ry, tail + (head - tail) * at), 1 - thickness * share * swell) for at, swell in along()]
        return [point for point, _ in rim] + [(x * depth, y * depth) for (x, y), depth in rim[::-1]]

    return lit(outline, color)


def blade(start, end, width, color, bend=0, part=(0, 1), core=WHITE):
    """A pointed cut between two points, bowed to one side by `bend`; `part` is the stretch of it that shows."""
    (x0, y0), (x1, y1) = start, end
    length = math.dist(start, end)

    def point(at, aside):
        at = part[0] + (part[1] - part[0]) * at
        aside = (aside + bend * math.sin(math.pi * at)) / length
        return x0 + (x1 - x0) * at - (y1 - y0) * aside, y0 + (y1 - y0) * at + (x1 - x0) * aside

    def outline(share):
        sides = [[point(at, side * swell * share * width / 2) for at, swell in along()] for side in (1, -1)]
        return sides[0] + sides[1][::-1]

    return lit(outline, color, core)


def swung(stroke):
    """The reel of a function that draws the stretch (tail, head) of a stroke at a share of its thickness."""
    return [faded(stroke((tail, head), thickness), opacity) for tail, head, thickness, opacity in SWING]


def swing(rx, ry, start, end, color, thickness=0.35):
    return swung(
        lambda part, share: crescent(rx, ry, *(start + (end - start) * at for at in part), thickness * share, color)
    )


def neon(points, color, width):
    d = "M" + " L".join(f"{x:.1f} {y:.1f}" for x, y in points)
    return line(d, color, width * 2.2, 0.28) + line(d, color, width) + line(d, WHITE, width * 0.42)


def zigzag(dice, start, end, joints, sway):
    (x0, y0), (x1, y1) = start, end
    length = math.dist(start, end)
    points = [start]
    for joint in range(1, joints):
        at, aside = (joint + dice.uniform(-0.35, 0.35)) / joints, dice.uniform(0.3, 1) * sway * (-1) ** joint / length
        points.append((x0 + (x1 - x0) * at - (y1 - y0) * aside, y0 + (y1 - y0) * at + (x1 - x0) * aside))
    return points + [end]


def hoop(rx, ry, color, width, opacity=1):
    points = [on_oval(rx, ry, degrees) for degrees in range(0, 360, 5)]
    return polygon(points, None, stroke=color, width=width, opacity=opacity)


def halo(rx, ry, color, width):
    return hoop(rx, ry, color, width * 2.6, 0.28) + hoop(rx, ry, lighter(color, 0.3), width)
