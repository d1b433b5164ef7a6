"""What particles are made of. Pieces are small and mostly white, to be tinted, turned and scaled. Reels are rows of
large pictures that bring their colours and their motion with them, because tinting and turning those would be dear."""

import math
import random

from atlas import Drawing
from palette import BLUE, GOLD, TEAL, VIOLET, darker, lighter

from . import motifs as m
from .pen import (
    WHITE,
    at,
    centered,
    circle,
    disc,
    fade,
    faint,
    glow,
    icon,
    line,
    oval,
    path,
    polar,
    polygon,
    star,
    twinkle,
)

ARC_POINTS = 28
FRAMES = 4

# How far tail and head have come along the whole swing, how thick the trail is, and how plain to see.
SWING = ((0, 0.55, 0.7, 1), (0.04, 0.95, 1, 1), (0.4, 1, 0.6, 0.9), (0.72, 1, 0.25, 0.6))


def sliver(rx, ry, tail, head, thickness):
    """The points of a crescent inside an oval, from one angle to another, fullest near its head."""
    outer, inner = [], []
    for step in range(ARC_POINTS + 1):
        share = step / ARC_POINTS
        x, y = polar(1, tail + (head - tail) * share)
        depth = 1 - thickness * math.sin(math.pi * share**1.4)
        outer.append((x * rx, y * ry))
        inner.append((x * rx * depth, y * ry * depth))
    return outer + inner[::-1]


def crescent(rx, ry, tail, head, thickness, fill):
    return path(polygon(sliver(rx, ry, tail, head, thickness)), fill, 0)


def cropped(points, svg):
    """A drawing no larger than the points need, with its pivot at their origin."""
    xs, ys = zip(*points)
    left, top = math.floor(min(xs)) - 1, math.floor(min(ys)) - 1
    width, height = math.ceil(max(xs)) + 1 - left, math.ceil(max(ys)) + 1 - top
    return Drawing(width, height, at(-left, -top, svg), pivot=(-left, -top))


def swing(rx, ry, start, end, color):
    """The trail of a blade, picture by picture."""
    for tail, head, thickness, opacity in SWING:
        arc = (start + (end - start) * tail, start + (end - start) * head)
        layers = ((0.46, color + "60"), (0.35, color + "e0"), (0.24, lighter(color, 0.6)), (0.14, WHITE))
        trail = (crescent(rx, ry, *arc, depth * thickness, fill) for depth, fill in layers)
        yield cropped(sliver(rx, ry, *arc, layers[0][0] * thickness), faint(opacity, *trail))


def lightning(seed):
    dice = random.Random(seed)
    joints = [(80, 590)] + [
        (80 + dice.uniform(2, 40) * (-1) ** (i + seed), 590 - 62 * i + dice.randint(-26, 26)) for i in range(1, 10)
    ]
    forks = "".join(
        f"M{x:.0f} {y}l{side * 20} 34l{-side * 8} 20l{side * 16} 40"
        for (x, y), side in ((joints[3], 1), (joints[6], -1))
    )
    strokes = ((BLUE + "40", 30), (BLUE + "d0", 18), (WHITE, 9))
    svg = ""
    for color, width in strokes:
        left = [(x - width * y / 520, y) for x, y in joints[1:]]
        right = [(x + width * y / 520, y) for x, y in joints[1:]]
        svg += path(polygon(joints[:1] + left + right[::-1]), color, 0) + line(forks, color, width / 2.5)
    return Drawing(160, 610, svg, pivot=(80, 590))


def whirlwind(phase):
    bands = []
    for level in range(8):
        rx = 34 + level * 15
        turn = 360 * phase + level * 137
        band = (
            oval(0, 0, rx, rx * 0.3, TEAL + "38", 0)
            + crescent(rx, rx * 0.3, turn + 180, turn + 350, 0.55, TEAL + "d0")
            + crescent(rx, rx * 0.3, turn, turn + 210, 0.5, lighter(TEAL, 0.85))
        )
        bands.append(at(156 + 12 * math.sin(level * 0.9 + math.tau * phase), 312 - level * 37, band))
    return Drawing(312, 330, "".join(bands), pivot=(156, 316))


def portal(phase):
    arms = (
        crescent(82 * reach, 118 * reach, turn, turn + 125, 0.17, color)
        for reach, color in ((1, TEAL), (0.72, lighter(TEAL, 0.5)), (0.44, WHITE))
        for turn in (120 * (arm + phase) + 200 * reach for arm in range(3))
    )
    rim = oval(0, 0, 96, 132, TEAL + "40", 0) + oval(0, 0, 88, 124, lighter(TEAL, 0.7), 0)
    depth = oval(0, 0, 82, 118, fade(darker(VIOLET, 0.65), darker(TEAL, 0.55)), 0) + glow(0, 0, 66, 92, TEAL)
    return centered(196, 268, rim, depth, *arms)


def spinning_coin(phase):
    width = max(abs(math.cos(math.pi * phase)), 0.4)
    return icon(44, oval(0, 0, 42 * width, 42, GOLD, 8), oval(0, 0, 24 * width, 26, lighter(GOLD, 0.5), 0))


def puff():
    lobes = ((-18, 8, 21), (17, 10, 22), (0, -13, 25), (0, 14, 22))
    shadow = (disc(x, y, radius, "#c4cbe6", 0) for x, y, radius in lobes)
    light = (disc(x - 2, y - 3, radius - 4, WHITE, 0) for x, y, radius in lobes)
    return centered(84, 84, *shadow, *light)


def reels():
    phases = [frame / FRAMES for frame in range(FRAMES)]
    rows = {
        "slash": swing(150, 130, 30, -165, lighter(BLUE, 0.1)),
        "sweep": swing(240, 110, 70, -230, GOLD),
        "lightning": map(lightning, range(3)),
        "whirlwind": map(whirlwind, phases),
        "portal": map(portal, phases),
        "coin": map(spinning_coin, phases),
    }
    return {f"{name}{number}": picture for name, row in rows.items() for number, picture in enumerate(row, 1)}


def pieces():
    return {
        "glow": centered(160, 160, glow(0, 0, 80, 80, WHITE)),
        "ring": centered(160, 160, line(circle(70), WHITE + "40", 16), line(circle(74), WHITE, 7)),
        "spark": centered(64, 14, path("M-32 0L18-6Q32-5 32 0Q32 5 18 6Z", WHITE, 0)),
        "cut": centered(200, 28, path("M-100 0Q0-26 100 0Q0 26-100 0Z", WHITE, 0)),
        "twinkle": centered(48, 48, path(twinkle(24), WHITE, 0)),
        "burst": centered(
            150, 150, path(star(4, 75, 20), WHITE, 0), at(0, 0, path(star(4, 50, 20), WHITE, 0), turn=45)
        ),
        "puff": puff(),
        "beam": Drawing(
            150, 360, path("M10 0H140L130 340A55 18 0 0 1 20 340Z", fade(WHITE + "00", WHITE), 0), pivot=(75, 340)
        ),
        "arrow": centered(44, 48, path("M0-21L19 1H8V21H-8V1H-19Z", WHITE, 3)),
        "gem": icon(48, m.crystal()),
    }
