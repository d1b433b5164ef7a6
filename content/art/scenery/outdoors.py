"""The night sky, the skyline and the plants of the maps under the open sky."""

import random

from palette import CORAL, INK, TEXT, darker, lighter, mix

from .field import BACKDROP_HEIGHT, BACKDROP_WIDTH, WINDOW_LIGHT, prop, strew
from .pen import WHITE, box, cord, disc, fade, glow, line, oval, path

BARK = "#6b4a44"
LEAF = "#3f8f6b"


def sky(dice):
    stars = strew(
        dice, 34, (6, 6, BACKDROP_WIDTH - 6, 230), lambda: disc(0, 0, dice.choice((1, 1.4, 2.2)), TEXT + "b0", 0)
    )
    return box(0, 0, BACKDROP_WIDTH, BACKDROP_HEIGHT, 0, fade("#111838", "#6a4f94"), 0) + stars


def moon(x, y):
    craters = "".join(
        disc(x + dx, y + dy, radius, "#ecdcb0", 0) for dx, dy, radius in ((-12, -8, 8), (13, 9, 6), (-4, 19, 4))
    )
    return glow(x, y, 120, 120, "#fff3d0", 0.4) + disc(x, y, 38, "#fff3d0", 0) + craters


def skyline(dice, ground, heights, color, lit):
    """A row of houses across a backdrop panel, with that share of their windows lit."""
    svg, x = "", 0
    while x < BACKDROP_WIDTH:
        columns = dice.randint(3, 6)
        width, height = columns * 14 + 10, dice.randint(*heights)
        width = width if x + width + 50 < BACKDROP_WIDTH else BACKDROP_WIDTH - x
        top, wall = ground - height, mix(color, INK, dice.uniform(0, 0.22))
        if dice.random() < 0.4:
            svg += line(f"M{x + 22} {top}v-30", wall, 3) + disc(x + 22, top - 30, 2.5, CORAL, 0)
        svg += box(x + 12, top - 9, width / 2, 12, 2, wall, 0) + box(x, top, width, height, 2, wall, 0)
        light = dice.choice((WINDOW_LIGHT, WINDOW_LIGHT, "#a8dcff"))
        for y in range(top + 12, ground - 14, 18):
            for column in range((width - 10) // 14):
                if dice.random() < lit:
                    svg += box(x + 8 + column * 14, y, 8, 9, 2, light + dice.choice(("60", "a0", "ff")), 0)
        x += width + dice.choice((0, 4, 10))
    return svg


def foliage(lobes, color):
    """One outline round all lobes, each of them lit from the upper left."""
    outline = "".join(disc(x, y, radius, INK, 9) for x, y, radius in lobes)
    shade = "".join(disc(x, y, radius, mix(color, "#4a3a80", 0.32), 0) for x, y, radius in lobes)
    body = "".join(disc(x - radius * 0.06, y - radius * 0.16, radius * 0.82, color, 0) for x, y, radius in lobes)
    light = "".join(
        line(
            f"M{x - r * 0.62:.0f} {y - r * 0.3:.0f}q{r * 0.1:.0f} {-r * 0.4:.0f} {r * 0.5:.0f} {-r * 0.46:.0f}",
            lighter(color, 0.5),
            6,
        )
        for x, y, r in lobes[:3]
    )
    return outline + shade + body + light


def tree(color):
    dice = random.Random(color)
    trunk = path(
        "M-20 2Q-9-30-11-90L-44-140L-30-146L0-112L28-150L42-142L12-88Q10-30 22 2Q0 10-20 2Z",
        fade(darker(BARK), BARK),
        5,
    )
    lobes = (
        (-88, -196, 50),
        (-34, -250, 56),
        (42, -246, 54),
        (92, -192, 48),
        (40, -176, 46),
        (-30, -178, 48),
        (0, -210, 50),
    )
    blossoms = strew(
        dice, 20, (-76, -256, 90, -172), lambda: disc(0, 0, dice.choice((3, 4, 5)), lighter(color, 0.6), 0)
    )
    fallen = strew(dice, 16, (-110, -20, 110, 24), lambda: oval(0, 0, 5, 3, color + "c0", 0))
    return prop(296, 314, 108, fallen, trunk, foliage(lobes, color), blossoms)


def pine():
    def tier(x, y, size):
        return foliage(
            ((x - size, y + 6, size * 0.7), (x, y - 6, size * 0.9), (x + size, y + 6, size * 0.7)), "#37836c"
        )

    trunk = cord("M0-6C-22-80 34-130 4-250M10-130L-60-160M14-176L66-204", "#8f5545", 17, 5)
    return prop(280, 320, 96, trunk, tier(-66, -170, 38), tier(68, -212, 38), tier(-4, -266, 46))


def bush(blossom):
    dice = random.Random(blossom)
    flowers = strew(dice, 9, (-48, -56, 48, -18), lambda: disc(0, 0, 6, blossom, 0) + disc(0, 0, 2, WHITE, 0))
    return prop(156, 88, 74, foliage(((-40, -26, 28), (0, -42, 38), (42, -25, 27)), LEAF), flowers)
