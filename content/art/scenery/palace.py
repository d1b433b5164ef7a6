"""The courtyard of the old palace on an autumn night, with the throne hall before its mountain."""

import random

from palette import BLUE, GOLD, INK, darker, lighter

from . import motifs as m
from . import outdoors, pen
from .field import BACKDROP_WIDTH, LAMPLIGHT, TILE, WINDOW_LIGHT, Field, Material, bed, both_sides, prop, slabs, strew
from .pen import WHITE, at, box, circle, cord, disc, fade, glow, line, oval, path, shaded

PLAN = """
    ...........rr...........
    ...........rr...........
    mmm..mmmm..rr..mmmm..mmm
    mmm..mmmm..rr..mmmm..mmm
    mmm........rr........mmm
    mmm........rr........mmm
    ......mmm..rr..mmm......
    ...........rr...........
    ...........rr...........
    ......mmm..rr..mmm......
    mmm...mmm..rr..mmm...mmm
    mmm........rr........mmm
    mmm........rr........mmm
    mmm..mmmm..rr..mmmm..mmm
    .....mmmm..rr..mmmm.....
    ...........rr...........
    wwwwwwwwww.rr.wwwwwwwwww
"""
FLAGS = ("#4c4c6e", "#505073", "#484869", "#545375")
JOINT = "#3d3d5d"
STONE = "#9a9cba"
MOSS = "#3d6258"
LACQUER = "#b8474c"
JADE = "#2f9c8a"
ROOF = "#414c7c"
GINKGO = "#f2c14e"
MAPLE = "#ee7560"


def leaves(dice, count, area):
    return strew(
        dice,
        count,
        area,
        lambda: at(0, 0, path("M0 5L-7-3Q0-9 7-3Z", dice.choice((GINKGO, MAPLE)) + "b0", 0), turn=dice.randrange(360)),
    )


def flagstones(dice):
    svg = box(0, 0, TILE, TILE, 0, JOINT, 0)
    for top, bottom in ((0, 66), (66, 134), (134, 200)):
        cut, slant = dice.randint(60, 140), dice.randint(-9, 9)
        for left, right, lean_left, lean_right in ((0, cut, 0, slant), (cut, TILE, slant, 0)):
            color = dice.choice(FLAGS)
            left, right = left + 8, right - 8
            upper = ((left + lean_left, top + 8), (right + lean_right, top + 8))
            outline = pen.polygon((*upper, (right - lean_right, bottom - 8), (left - lean_left, bottom - 8)))
            svg += path(outline, color, 0) + line(outline, color, 12)
    return svg + leaves(dice, dice.randint(0, 2), (10, 10, 190, 190))


def royal_road(dice, ends):
    x = 0 if "W" in ends else TILE - 26
    kerb = box(x, -9, 26, 109, 3, "#7c7c9f", 2) + box(x, 100, 26, 109, 3, "#7c7c9f", 2)
    return slabs(dice, 1, 2, ("#605e84", "#646288"), "#4c4b6e") + kerb


def moss(dice, ends):
    inner = (36, 36, 164, 156)
    tufts = strew(dice, 5, inner, lambda: line("M-6-6L-3 0M1-10V0M7-6L4 0", "#527c68", 3))
    return box(0, 0, TILE, TILE, 0, JOINT, 0) + bed(ends, "#77789c", MOSS) + tufts + leaves(dice, 5, inner)


def pond(dice, ends):
    pad = path("M0 0L20-7A24 13 0 1 0 23 4Z", "#4a9a72", 2)
    lotus = path("M0 0Q-18-2-16-16Q-8-14-6-10Q-6-18 0-24Q6-18 6-10Q8-14 16-16Q18-2 0 0Z", m.PINK, 2)
    water = box(0, 0, TILE, TILE, 0, JOINT, 0) + bed(ends, "#77789c", "#28487a")
    return (
        water
        + strew(dice, 2, (50, 50, 150, 180), lambda: pad)
        + strew(dice, 1, (50, 70, 150, 170), lambda: pad + lotus)
    )


def roof(half_width, height):
    """With its eaves on the origin."""
    ridge = half_width - height * 1.15
    hip = f"M0 {-height}H{ridge}Q{ridge + 30} -28 {half_width} -26"
    half = path(f"{hip}Q{half_width - 24} 2 {ridge} 2H0", fade(lighter(ROOF, 0.12), darker(ROOF)))
    ribs = "".join(f"M{x} {6 - height}Q{x} -24 {x * 1.17:.0f} -4" for x in range(9, int(ridge), 18))
    return pen.mirrored(half, line(ribs, INK + "70", 3), cord(hip, "#b4b9d6", 6, 3))


def colonnade(left, bays, width, top, height):
    """Lit lattice doors between red posts, under a painted beam."""
    svg = box(left, top, bays * width, height, 0, fade(m.ORANGE, WINDOW_LIGHT), 0)
    lattice = "".join(f"M{x} {top}v{height}" for x in range(left, left + bays * width, 10))
    lattice += "".join(f"M{left} {y}h{bays * width}" for y in range(top, top + height, 16))
    svg += line(lattice, "#7a3a40a0", 2)
    svg += "".join(box(left + bay * width - 8, top, 16, height, 2, shaded(LACQUER), 3) for bay in range(bays + 1))
    ornaments = "".join(
        disc(x, top + 13, 5, GOLD if x % 40 else m.PINK, 0) for x in range(left, left + bays * width + 1, 20)
    )
    return svg + box(left - 16, top, bays * width + 32, 24, 3, JADE, 3) + ornaments


def palace_wall(seed, sky_things=""):
    dice = random.Random(seed)
    peak = dice.randint(110, 150)
    mountain = path(f"M0 250Q120 240 240 190T470 {peak}T720 200T960 250V400H0Z", fade("#33407a", "#3c3c78"), 0)
    ribs = line("".join(f"M{x} 330v44" for x in range(10, BACKDROP_WIDTH, 20)), INK + "70", 3)
    tiles = (
        box(-9, 326, 980, 52, 0, fade(lighter(ROOF, 0.12), darker(ROOF))) + ribs + cord("M-9 326h980", "#b4b9d6", 6, 3)
    )
    gallery = (
        colonnade(0, 8, 120, 376, 130)
        + box(0, 376, BACKDROP_WIDTH, 130, 0, fade(INK + "90", INK + "40"), 0)
        + box(-9, 504, 980, 45, 0, shaded("#7c7c9f"))
    )
    city = outdoors.skyline(dice, 340, (40, 130), "#2b3268", 0.3)
    return outdoors.sky(dice) + sky_things + mountain + city + gallery + tiles


def gallery_view():
    return palace_wall(1)


def moon_view():
    return palace_wall(2, outdoors.moon(180, 110))


def hall_view():
    upper = colonnade(-200, 5, 80, 150, 70) + at(0, 154, roof(310, 84))
    lower = colonnade(-300, 5, 120, 284, 170) + at(0, 288, roof(420, 72))
    plaque = (
        box(-44, 166, 88, 36, 4, GOLD, 3) + box(-38, 172, 76, 24, 2, INK, 0) + line("M-24 184h8m12 0h8m12 0h8", GOLD, 9)
    )
    balusters = "".join(box(x, 424, 14, 40, 6, STONE, 3) for x in range(130, 430, 48))
    terrace = pen.mirrored(box(120, 436, 316, 9, 3, STONE, 3), balusters) + box(
        -440, 458, 880, 90, 4, shaded("#8586a8")
    )
    steps = "".join(
        box(-120 - 14 * step, 452 + 22 * step, 240 + 28 * step, 24, 3, shaded(STONE), 3) for step in range(4)
    )
    return palace_wall(3) + at(
        480,
        0,
        glow(0, 300, 470, 280, WINDOW_LIGHT, 0.3),
        upper,
        plaque,
        lower,
        terrace,
        line("M-438 500H438", INK + "50", 3),
        steps,
    )


def lotus_stone():
    leaf = path("M0-50Q-58-110 0-176Q58-110 0-50Z", "#7c7c9f", 0)
    rings = disc(0, 0, 280, INK + "80", 0) + disc(0, 0, 275, "#7c7c9f", 0) + disc(0, 0, 256, "#565479", 0)
    fret = pen.around(16, line("M-30-204V-238H26V-204H-8V-220H8", "#8a7c80", 7))
    return pen.centered(564, 312, pen.squashed(0.55, rings, fret, pen.around(8, leaf), line(circle(30), "#a8946f", 14)))


def stone_lantern():
    return prop(
        160,
        210,
        52,
        glow(0, -124, 80, 80, WINDOW_LIGHT, 0.6),
        box(-13, -92, 26, 80, 4, shaded(STONE)),
        path("M-38 4L-28-20H28L38 4Z", shaded(STONE)),
        box(-27, -150, 54, 52, 4, STONE),
        box(-15, -141, 30, 34, 8, fade(WHITE, GOLD), 3),
        box(-36, -102, 72, 15, 6, shaded(STONE)),
        disc(0, -184, 9, STONE),
        path("M-52-156Q-22-156-12-178H12Q22-156 52-156Q46-142 30-144H-30Q-46-142-52-156Z", shaded(STONE)),
    )


def silk_lantern():
    shade = (
        box(-22, 0, 44, 34, 7, fade(m.RED, m.ORANGE))
        + box(-22, 32, 44, 26, 7, fade(lighter(BLUE), "#3a62c8"))
        + line("M0 60V76", GOLD)
    )
    pole = cord("M0 0V-246Q0-262 18-262H44V-244", m.WOOD, 7)
    return prop(220, 280, 28, glow(44, -212, 64, 64, m.ORANGE, 0.65), pole, at(44, -242, shade))


def rank_stone():
    return prop(
        76,
        78,
        36,
        path("M-17-6V-60L-9-70H9L17-60V-6Z", shaded(STONE)),
        line("M-7-58H7M-5-47h10v8h-10ZM-10-33h8v8h-8ZM2-33h8v8h-8Z", "#55567a", 2.5),
        box(-27, -10, 54, 15, 4, darker(STONE, 0.15)),
    )


def guardian():
    mane = at(0, -138, pen.around(10, disc(0, -40, 15, darker(STONE, 0.18))))
    face = (
        disc(0, -138, 38, shaded(STONE))
        + m.eyes(0, -146, 15, 8)
        + path("M-20-126Q0-104 20-126Z", WHITE, 3)
        + oval(0, -132, 7, 5, INK, 0)
    )
    body = path("M-44-40Q-48-112 0-112Q48-112 44-40Z", shaded(STONE)) + pen.mirrored(box(8, -84, 24, 46, 11, STONE))
    return prop(
        160, 200, 76, body, mane, face, disc(0, -86, 9, GOLD, 3), box(-58, -42, 116, 46, 6, shaded("#77789c"), 5)
    )


def build():
    field = Field("AtlasPalace")
    materials = {
        ".": Material(flagstones, 5),
        "r": Material(royal_road, bordered=True),
        "m": Material(moss, bordered=True),
        "w": Material(pond, 4, bordered=True),
    }
    field.floor(PLAN, materials)
    field.backdrop(gallery_view, moon_view, hall_view, gallery_view, gallery_view)
    field.lay("lotus", lotus_stone(), [(0, 0)])

    lanterns = both_sides((2.5, 1.2), (2.5, -3.3), (2.5, 6.2), (8, 0), (7.9, -6.4), (8, 4))
    field.light(LAMPLIGHT, lanterns)
    field.stand("stone_lantern", stone_lantern(), lanterns)
    field.stand("silk_lantern", silk_lantern(), both_sides((1.4, -7.7), (5.2, 7.6), (9.2, 7.6), (10.6, 0.3)))
    field.stand("rank_stone", rank_stone(), both_sides(*((1.45, y) for y in (5, 3.6, 2.2, -1.8, -4.6, -6))))
    field.stand("guardian", guardian(), both_sides((1.6, 7.75)))
    field.stand(
        "ginkgo",
        outdoors.tree(GINKGO),
        [(-4.1, 1.35), (4.2, -2.5), (6.1, 4.6), (-10.2, 2.6), (11.1, 4.8), (-6.2, -6.4), (10.1, -5.4), (-11.1, -3.2)],
    )
    field.stand(
        "maple", outdoors.tree(MAPLE), [(4.3, 1.35), (-5.2, -2.5), (-6.2, 4.6), (10.2, 2.6), (5.9, -6.4), (-10.1, -5.4)]
    )
    field.stand(
        "pine", outdoors.pine(), [(-11.1, 4.8), (11.1, -3.2), (-3.8, -6.5), (3.9, 4.5), (-11.4, 2.3), (11.4, -5.6)]
    )
    field.stand(
        "bush",
        outdoors.bush(GINKGO),
        [*both_sides((5.4, 1.4), (9.7, -2.6), (9.7, 5.4)), (-3.7, -1.7), (5.4, -1.7), (-4, 4.5), (3.8, -5.7)],
    )
    return field
