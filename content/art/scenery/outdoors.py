"""What stands under the open sky: the moon, skylines, hills, water and plants."""

import random

from palette import BLUE, CORAL, INK, TEAL, TEXT, darker, lighter, mix

from .field import BACKDROP_WIDTH, LEFT, RIGHT, SPAN, WINDOW_LIGHT, band, every, prop, put, scatter, strew
from .motifs import PINK
from .pen import WHITE, at, box, cord, disc, fade, glow, line, oval, path, polygon, shaded

BARK = "#6b4a44"
LEAF = "#3f8f6b"
ROCK = "#6c7098"


def moon(x, y):
    craters = "".join(
        disc(x + dx, y + dy, radius, "#ecdcb0", 0) for dx, dy, radius in ((-12, -8, 8), (13, 9, 6), (-4, 19, 4))
    )
    return glow(x, y, 120, 120, "#fff3d0", 0.4) + disc(x, y, 38, "#fff3d0", 0) + craters


def sun(x, y, color="#fff0c0"):
    return glow(x, y, 330, 220, color, 0.7) + disc(x, y, 58, lighter(color), 0)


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


def city(ground, tallest=170, lit=0.4):
    """Two rows of houses right across a backdrop."""
    dice = random.Random(ground + tallest)
    rows = (((tallest // 2, tallest + 30), "#434180", lit / 5), ((tallest // 3, tallest - 16), "#2b3268", lit))
    houses = "".join(at(x, 0, skyline(dice, ground, *row)) for row in rows for x in range(LEFT, RIGHT, BACKDROP_WIDTH))
    return band(ground - 12, 0, "#2b3268") + houses


def tower():
    return (
        glow(0, -100, 90, 90, TEAL, 0.45)
        + path("M-12 0L-6-84H6L12 0Z", fade(TEXT, TEAL), 0)
        + line("M0-110V-142", TEXT, 4)
        + disc(0, -143, 4, CORAL, 0)
        + path("M-13-80L-23-92V-104L-10-116H10L23-104V-92L13-80Z", TEXT, 0)
        + box(-23, -102, 46, 8, 0, darker(TEAL), 0)
        + box(-28, -8, 56, 14, 3, WINDOW_LIGHT, 0)
    )


def tower_hill():
    hill = path("M-460 0Q-280-30-150-95Q0-160 150-95Q280-30 460 0Z", fade("#3f7880", "#2c4a70"), 0)
    return hill + at(0, -122, tower())


def hills(ground, height, color, count=6):
    """Rolling, right across a backdrop and down to its foot."""
    dice, step = random.Random(color), SPAN / count
    waves = "".join(f"q{step / 2:g} {-2 * height * dice.uniform(0.45, 1):.0f} {step:g} 0" for _ in range(count))
    return path(f"M{LEFT} {ground}{waves}V0H{LEFT}Z", color, 0)


def peak(width, height, color, cap=""):
    def shape(*points):
        return polygon((x * width, -y * height) for x, y in points)

    svg = path(
        shape((-1, 0), (-0.56, 0.5), (-0.42, 0.46), (-0.14, 0.92), (0, 1), (0.3, 0.62), (0.44, 0.68), (1, 0)), color, 0
    )
    if cap:
        svg += path(
            shape((-0.27, 0.7), (-0.14, 0.92), (0, 1), (0.24, 0.7), (0.1, 0.76), (0, 0.64), (-0.12, 0.77)), cap, 0
        )
    return svg + path(
        shape((0, 1), (0.3, 0.62), (0.44, 0.68), (1, 0), (0.1, 0), (0.2, 0.3), (0.02, 0.56)), INK + "30", 0
    )


def woods(ground, size, color):
    """Treetops in the distance."""
    dice = random.Random(size)
    crowns = [disc(0, -dice.randint(0, size), size * dice.uniform(0.8, 1.2), color, 0) for _ in range(12)]
    return every(60 if size < 60 else 120, *crowns, y=ground) + band(ground - size // 2, 0, color)


def water(top, bottom, far="#263a78", near="#2f6f9c", lights=(WINDOW_LIGHT, WINDOW_LIGHT, PINK, BLUE)):
    dice = random.Random(top)

    def reflection():
        color, width = dice.choice(lights), dice.randint(12, 28)
        dashes = ((dice.randint(-6, 6) - width + 2 * i, 10 * i, 2 * (width - 2 * i)) for i in range(4))
        return "".join(line(f"M{x} {y}h{length}", f"{color}{150 - 3 * y:02x}", 3) for x, y, length in dashes)

    ripples = scatter(
        dice, 50, (top + bottom) // 2, bottom - 8, lambda: line("M0 0q10-5 20 0t20 0", "#8fc8f050", 3), 44
    )
    return (
        band(top, bottom, fade(far, near))
        + scatter(dice, 40 if lights else 0, top + 10, top + 28, reflection, 40)
        + ripples
    )


def rock(color=ROCK):
    outline = "M-62 4L-54-38L-22-66L24-60L54-30L64 4Z"
    return (
        path(outline, shaded(color))
        + path("M22-57L52-29L61 2H8L20-26Z", INK + "30", 0)
        + line("M-44-36L-20-56", lighter(color), 4)
    )


def petal():
    return oval(0, 0, 4.5, 2.6, PINK + "a0", 0)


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


def trees(season, *xs, y=22, scale=1):
    """The season's two kinds in turn."""
    return "".join(put(tree(season.crowns[i % 2]), x, y=y, scale=scale, flip=i % 3 == 1) for i, x in enumerate(xs))


def pine(color="#37836c"):
    def tier(x, y, size):
        return foliage(((x - size, y + 6, size * 0.7), (x, y - 6, size * 0.9), (x + size, y + 6, size * 0.7)), color)

    trunk = cord("M0-6C-22-80 34-130 4-250M10-130L-60-160M14-176L66-204", "#8f5545", 17, 5)
    return prop(280, 320, 96, trunk, tier(-66, -170, 38), tier(68, -212, 38), tier(-4, -266, 46))


def bare_tree(color=BARK, snow=False):
    twigs = "M0-110L-56-180L-64-250M-56-180L-112-204M0-130L44-200L34-272M44-200L100-232M0-80L62-122L98-126"
    caps = line("M-108-210L-70-193M58-215L98-238M24-105L62-130L96-134", WHITE, 7) if snow else ""
    return prop(250, 290, 60, cord(twigs, color, 9), path("M-18 2Q-8-50-9-124H9Q8-50 20 2Z", color), caps)


def willow(color):
    dice = random.Random(color)
    strands = "".join(
        f"M{x * 0.7:.0f}-236Q{x * 1.15:.0f}-200 {x * 1.1:.0f} {dice.randint(-110, -50)}" for x in range(-100, 101, 20)
    )
    crown = foliage(((-58, -232, 42), (0, -258, 50), (58, -232, 42)), color)
    return prop(260, 320, 96, cord("M0-4Q-16-110 4-220", BARK, 24), cord(strands, darker(color, 0.12), 10, 3), crown)


def bush(blossom, color=LEAF):
    dice = random.Random(blossom)
    flowers = strew(dice, 9, (-48, -56, 48, -18), lambda: disc(0, 0, 6, blossom, 0) + disc(0, 0, 2, WHITE, 0))
    return prop(156, 88, 74, foliage(((-40, -26, 28), (0, -42, 38), (42, -25, 27)), color), flowers)


def hedge(color, y=0):
    """Right across."""
    return every(180, foliage(((-60, -18, 38), (0, -28, 44), (60, -16, 36)), color), y=y)


def reeds(color="#6f9a6a", plume="#e8d8b0"):
    tips = ((-34, -74), (-14, -100), (8, -84), (30, -96), (44, -62))
    stalks = line("".join(f"M{x / 3:.0f} 0Q{x / 3:.0f} {y / 2:.0f} {x} {y}" for x, y in tips), color, 4)
    return stalks + "".join(at(x, y, oval(0, -4, 5, 16, plume, 0), turn=x * 0.8) for x, y in tips)


def lily_pad(flower=True):
    lotus = path("M0 0Q-18-2-16-16Q-8-14-6-10Q-6-18 0-24Q6-18 6-10Q8-14 16-16Q18-2 0 0Z", PINK, 2)
    return path("M0 0L26-7A30 13 0 1 0 29 4Z", "#4a9a72", 2) + (lotus if flower else "")


def mushroom(color):
    spots = disc(-20, -66, 7, WHITE, 0) + disc(12, -74, 5, WHITE, 0) + disc(26, -56, 5, WHITE, 0)
    cap = path("M-48-46Q-44-90 0-90Q44-90 48-46Q0-36-48-46Z", shaded(color))
    return glow(0, -56, 84, 70, color, 0.5) + path("M-15 2Q-8-24-10-46H10Q8-24 15 2Z", "#efe4d0") + cap + spots
