"""The park on the bank of the Han, under cherry trees, with the city across the water."""

import random

from palette import BLUE, CORAL, GOLD, GREEN, TEAL, TEXT, darker, lighter

from . import motifs as m
from . import outdoors, pen
from .field import BACKDROP_WIDTH, LAMPLIGHT, TILE, WINDOW_LIGHT, Field, Material, bed, both_sides, prop, slabs, strew
from .pen import WHITE, at, box, circle, cord, disc, fade, faint, glow, line, oval, path, shaded

PLAN = """
    dddddddddddddddddddddddd
    ........................
    ........................
    cccccccccccccccccccccccc
    ........................
    ggg..ggggg....ggggg..ggg
    ggg..ggggg....ggggg..ggg
    ggg..................ggg
    ggg..................ggg
    .....ggggg....ggggg.....
    .....ggggg....ggggg.....
    ggg..ggggg....ggggg..ggg
    ggg..................ggg
    cccccccccccccccccccccccc
    ........................
    gggggggggg....gggggggggg
    gggggggggg....gggggggggg
"""
STONE = ("#3a4d70", "#3d5175", "#374a6c", "#405479")
GRASS = "#2f6a5e"
IRON = "#46548a"
FAR_BANK, NEAR_BANK = 360, 512


def petal():
    return oval(0, 0, 4.5, 2.6, m.PINK + "a0", 0)


def paving(dice):
    return slabs(dice, 2, 4, STONE, "#314262", bond=0.5) + strew(dice, dice.randint(0, 3), (8, 8, 192, 192), petal)


def lawn(dice, ends):
    inner = (36, 40, 164, 160) if ends else (12, 16, 188, 190)
    patches = strew(dice, 2, (70, 50, 130, 150), lambda: oval(0, 0, dice.randint(28, 46), 13, lighter(GRASS, 0.035), 0))
    tufts = strew(dice, 6, inner, lambda: line("M-7-7L-4 0M0-11V0M7-7L4 0", dice.choice(("#438872", "#27584f")), 3))
    flowers = strew(dice, dice.randint(1, 4), inner, lambda: disc(0, 0, 3, dice.choice((m.PINK, m.PAPER)), 0))
    return slabs(dice, 2, 4, STONE[:1], "#314262", bond=0.5) + bed(ends, "#66799f", GRASS) + patches + tufts + flowers


def deck(dice):
    def plank(y):
        joint, grain = dice.randint(20, 180), dice.randint(10, 130)
        marks = line(f"M{joint} {y}v21", "#4a3a48", 2) if dice.random() < 0.4 else ""
        return (
            box(0, y, TILE, 21, 0, "#78595a" if y % 48 else "#705358", 0)
            + marks
            + line(f"M{grain} {y + 11}h50", "#8a686460", 2)
        )

    return (
        box(0, 0, TILE, TILE, 0, "#4a3a48", 0)
        + "".join(map(plank, range(0, 190, 24)))
        + box(0, 190, TILE, 10, 0, "#66799f", 0)
    )


def cycle_lane(_):
    edges = line("M0 14H200M0 186H200", TEXT + "60", 5)
    return box(0, 0, TILE, TILE, 0, "#664460", 0) + edges + line("M50 100H150", GOLD + "90", 6)


def riverscape(seed, behind="", before="", tallest=190):
    dice = random.Random(seed)

    def reflection():
        color, width = dice.choice((WINDOW_LIGHT, WINDOW_LIGHT, m.PINK, BLUE)), dice.randint(10, 26)
        dashes = (
            line(f"M{dice.randint(-6, 6) - width + 2 * i} {11 * i}h{2 * (width - 2 * i)}", color, 3) for i in range(5)
        )
        return "".join(faint(0.6 - 0.1 * i, dash) for i, dash in enumerate(dashes))

    city = outdoors.skyline(dice, FAR_BANK, (tallest // 2, tallest + 30), "#434180", 0.08)
    city += outdoors.skyline(dice, FAR_BANK, (tallest // 3, tallest - 16), "#2b3268", 0.42)
    water = (
        box(0, FAR_BANK, BACKDROP_WIDTH, NEAR_BANK - FAR_BANK, 0, fade("#263a78", "#2f6f9c"), 0)
        + box(0, FAR_BANK - 6, BACKDROP_WIDTH, 12, 0, "#1b2450", 0)
        + "".join(disc(x, FAR_BANK - 3, 2.5, WINDOW_LIGHT, 0) for x in range(15, BACKDROP_WIDTH, 30))
        + strew(dice, 16, (36, FAR_BANK + 12, 924, FAR_BANK + 34), reflection)
        + strew(dice, 22, (30, FAR_BANK + 70, 900, NEAR_BANK - 12), lambda: line("M0 0q10-5 20 0t20 0", "#8fc8f050", 3))
    )
    posts = "".join(box(x - 6, NEAR_BANK - 62, 12, 68, 4, "#8fa2cc", 3) for x in range(60, BACKDROP_WIDTH, 120))
    railing = cord(f"M-9 {NEAR_BANK - 50}h980M-9 {NEAR_BANK - 24}h980", "#7386b4", 5, 2.5) + posts
    quay = box(-9, NEAR_BANK, 980, 40, 0, fade("#93a6cb", "#5c6e98"))
    return outdoors.sky(dice) + behind + city + water + before + railing + quay


def city_view():
    return riverscape(1)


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


def tower_view():
    hill = path("M20 330Q200 290 330 215Q480 140 630 215Q760 290 940 330Z", fade("#36607a", "#263866"), 0)
    ferry = (
        box(-48, -40, 100, 28, 6, TEXT, 3)
        + "".join(box(x, -33, 12, 12, 3, GOLD, 0) for x in range(-39, 44, 18))
        + box(6, -56, 18, 16, 2, CORAL, 3)
        + path("M-84-16H76L64 8H-62Z", shaded(CORAL), 3)
        + line("M-70 16H60M-40 26H34", WINDOW_LIGHT + "70", 3)
    )
    return riverscape(
        2, outdoors.moon(800, 170) + at(0, 50, hill) + at(480, 240, tower()), at(220, 424, ferry), tallest=64
    )


def bridge_span(color):
    hangers = "".join(f"M{x} 0V{-88 * (1 - (x / 110 - 1) ** 2):.0f}" for x in range(22, 220, 22))
    jets = "".join(f"M{x} 14q-14 8-18 62" for x in range(44, 206, 15))
    arch = line("M4 0Q110-176 216 0", color + "50", 18) + line("M4 0Q110-176 216 0", lighter(color), 7)
    return glow(110, 84, 106, 20, color, 0.7) + line(jets, color + "90", 3) + line(hangers, TEXT + "90", 2) + arch


def bridge_view():
    spans = "".join(at(150 + 220 * i, 304, bridge_span(color)) for i, color in enumerate((CORAL, GOLD, TEAL)))
    piers = "".join(box(138 + 220 * i, 308, 24, 80, 3, "#56659c", 0) for i in range(4))
    road = path("M0 326Q70 324 140 298H820Q890 324 960 326V334Q890 338 820 316H140Q70 338 0 334Z", "#7f90c4", 0)
    return riverscape(3, before=at(0, 30, spans, piers, road, line("M140 314H820", WINDOW_LIGHT, 4)))


def blossom_mosaic():
    leaf = path("M0-40C-76-90-56-176-20-192L0-170L20-192C56-176 76-90 0-40Z", "#7a6494", 0)
    rings = disc(0, 0, 330, "#66799f", 0) + disc(0, 0, 316, "#34466a", 0) + disc(0, 0, 232, "#46598a", 0)
    stones = pen.around(24, box(-29, -304, 58, 60, 8, "#4b5f88", 0))
    return pen.centered(664, 336, pen.squashed(0.5, rings, stones, pen.around(5, leaf), disc(0, 0, 28, "#b59a78", 0)))


def bicycle_sign():
    wheels = pen.mirrored(at(38, 14, line(circle(22), TEXT, 6)))
    return pen.centered(
        140,
        64,
        faint(0.45, pen.squashed(0.7, wheels, line("M-38 14L-16-20H24L0 14ZM38 14L20-34H34M-24-28H-8", TEXT, 6))),
    )


def picnic():
    checks = "".join(box(x, -45, 20, 90, 0, WHITE + "50", 0) for x in range(-70, 80, 40))
    checks += "".join(box(-90, y, 180, 18, 0, WHITE + "50", 0) for y in (-27, 9))
    noodles = path("M-15-16H15L11 6H-11Z", m.PAPER, 3) + oval(0, -16, 15, 6, m.ORANGE, 3)
    lunch = box(10, -22, 52, 34, 5, GOLD, 3) + at(-44, 8, noodles) + at(-12, 26, noodles)
    return pen.centered(190, 100, box(-90, -45, 180, 90, 6, "#b85c70", 3), checks, lunch)


def lamp():
    head = path("M-21-270H21L14-228H-14Z", fade(WHITE, WINDOW_LIGHT)) + path("M-29-268Q0-304 29-268Z", IRON)
    post = box(-5, -230, 10, 220, 3, IRON) + path("M-15 2L-10-42H10L15 2Z", shaded(IRON))
    return prop(160, 330, 34, glow(0, -250, 80, 80, WINDOW_LIGHT, 0.7), post, head)


def bench():
    frame = pen.mirrored(box(58, -84, 10, 86, 3, IRON))
    planks = "".join(box(-80, y, 160, 16, 5, shaded("#b9814f")) for y in (-88, -69)) + box(
        -86, -44, 172, 20, 6, shaded("#cf9860")
    )
    return prop(190, 94, 92, frame, planks)


def tent(color):
    return prop(
        250,
        146,
        122,
        path("M-110 4C-100-90-50-138 0-138C50-138 100-90 110 4Z", shaded(color), 5),
        line("M0-136Q-62-90-70 2M0-136Q62-90 70 2", darker(color), 4),
        path("M-42 4Q-34-66 0-90Q34-66 42 4Z", fade(m.ORANGE, m.PAPER)),
    )


def snack_truck():
    awning = "".join(path(f"M{x}-196h30v30a15 15 0 0 1-30 0Z", WHITE if x % 60 else CORAL) for x in range(-150, 60, 30))
    cups = "".join(box(x, -108, 22, 22, 4, color, 3) for x, color in ((-118, CORAL), (-84, GREEN), (-6, m.ORANGE)))
    return prop(
        380,
        220,
        186,
        path("M-170-24V-190Q-170-212-148-212H80V-160H124Q150-150 172-92V-24Z", shaded("#4fb8b0"), 5),
        path("M92-144H120Q138-134 150-96H92Z", "#263a78"),
        box(-138, -170, 186, 84, 4, fade(GOLD, m.PAPER)),
        cups,
        awning,
        box(-150, -88, 210, 13, 5, m.WOOD),
        pen.mirrored(disc(104, -20, 28, "#232b4c", 5), disc(104, -20, 11, m.STEEL, 0)),
        disc(162, -64, 8, m.PAPER, 3),
    )


def build():
    field = Field("AtlasRiverside")
    field.floor(
        PLAN,
        {
            ".": Material(paving, 4),
            "g": Material(lawn, bordered=True),
            "d": Material(deck, 3),
            "c": Material(cycle_lane),
        },
    )
    field.backdrop(city_view, bridge_view, tower_view, city_view, bridge_view)
    field.lay("mosaic", blossom_mosaic(), [(0, 0)])
    field.lay("bicycle", bicycle_sign(), [(x, y) for x in (-9, -3, 3, 9) for y in (4.72, -5.28)])
    field.lay("picnic", picnic(), [(-4.8, -1.9), (5.2, 2.1), (10.1, -3.8), (-5.6, -7.7), (3.4, -3.1)])

    lamps = both_sides(
        (2.3, 0.8), (1.75, -4.2), (7.8, -0.6), (1.7, 6.75), (5, 6.75), (8.8, 6.75), (7.6, 3.2), (6.5, -6.8)
    )
    field.light(LAMPLIGHT, lamps)
    field.stand("lamp", lamp(), lamps)
    cherries = [(-4, 1.5), (3.9, 1.35), (-6.2, 2.1), (6.4, 1.6), (-3.5, -3.4), (-6.3, -2.6), (4.8, -2.5)]
    cherries += both_sides(
        (10.2, 1.9), (11.2, 0.1), (11.1, -4.3), (10.9, 5.8), (3.2, 7.75), (6.4, 7.75), (3.6, -8.6), (8.6, -8.3)
    )
    field.stand("cherry", outdoors.tree(m.PINK), cherries)
    field.stand(
        "bush",
        outdoors.bush(m.PINK),
        both_sides((2.7, 2.4), (2.7, -1.6), (9.6, -0.6), (2.6, -7.6), (7.2, -8.5), (11.3, 2.5)),
    )
    field.stand("bench", bench(), both_sides((4.4, 7.8), (7.8, 7.8), (5.4, 0.8), (4.4, -4.3), (10.4, -6.8)))
    field.stand("tent", tent(m.ORANGE), [(-10, -3.7), (5.5, -8.4), (10.1, 0.4), (-10.6, -8.2)])
    field.stand("truck", snack_truck(), [(-10.7, -2.2), (10.7, -2.2)])
    return field
