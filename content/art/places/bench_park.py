"""The meadows by the river, with a footpath and a row of benches."""

import random

from palette import BLUE, CORAL, GOLD, INK, TEAL, TEXT, VIOLET, lighter

from ..scenery import grounds, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, WINDOW_LIGHT, Field, band, every, put, scatter
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, circle, cord, disc, glow, line, oval, path, shaded

FAR_BANK, SHORE = -170, -40


def picnic():
    checks = "".join(box(x, -45, 20, 90, 0, WHITE + "50", 0) for x in range(-70, 80, 40))
    checks += "".join(box(-90, y, 180, 18, 0, WHITE + "50", 0) for y in (-27, 9))
    noodles = path("M-15-16H15L11 6H-11Z", m.PAPER, 3) + oval(0, -16, 15, 6, m.ORANGE, 3)
    lunch = box(10, -22, 52, 34, 5, GOLD, 3) + at(-44, 8, noodles) + at(-12, 26, noodles)
    return pen.centered(190, 100, box(-90, -45, 180, 90, 6, "#b85c70", 3), checks, lunch)


def park(its_look, footpath, benches, *parts, heavens=""):
    field, grass = Field(its_look), its_look.season.grass
    lawn = grounds.lawn(grass, (m.PAPER, GOLD))
    field.floor(
        "f p n l", f=grounds.verge(lawn, footpath, 130), p=footpath, n=grounds.verge(footpath, lawn, 110), l=lawn
    )
    far, *near = parts
    field.backdrop(
        far,
        outdoors.hills(SHORE + 20, 26, grass, 9),
        band(-2, 4, grass),
        *near,
        put(street.bench(), *benches, y=40),
        heavens=heavens,
    )
    field.foreground(
        every(360, outdoors.reeds(lighter(grass, 0.15)), outdoors.bush(m.PAPER, lighter(grass, 0.08)), y=8, start=130)
    )
    return field


def moonlight_square():
    def jets(color):
        return glow(60, -70, 150, 40, color, 0.6) + line(
            "".join(f"M{x}-206q-34-6-46 130" for x in range(0, 240, 24)), lighter(color, 0.2), 5
        )

    decks = (
        every(240, box(-14, -216, 28, 120, 3, "#56659c", 3))
        + band(-232, -208, "#7f90c4", 3)
        + band(-140, -128, "#56659c", 3)
    )
    lamps = every(120, line("M0-232v-30", "#7f90c4", 3) + disc(0, -264, 5, WINDOW_LIGHT, 0))
    rainbow = every(240, *map(jets, (CORAL, GOLD, "#7ad36b", TEAL, VIOLET, m.PINK)))
    crescent = (
        glow(0, -80, 150, 130, GOLD, 0.6)
        + box(-44, -16, 88, 18, 5, street.IRON)
        + at(0, -86, path(m.MOON, shaded("#ffc870"), 2.5), scale=1.8)
    )
    field = park(
        Look(look.MOONLIGHT, look.SUMMER, look.RAIN),
        grounds.paving("#4a5c80", 4, 6),
        (-760, -340, 340, 760, 1200),
        outdoors.city(FAR_BANK, 130) + outdoors.water(FAR_BANK, 0) + decks + lamps + rainbow,
        put(crescent, 0, -1200, y=36),
        put(street.lamp(), -550, 550, 1380, y=30, scale=0.9),
        heavens=at(-260, -370, outdoors.moon(0, 0), scale=2.6),
    )
    field.light(LAMPLIGHT, -550, 0, 550, 1380)
    grounds.lay_puddles(field)
    return field


def ferris_wheel():
    cabins = "".join(
        at(*pen.polar(170, 36 * i), box(-19, -4, 38, 34, 10, street.BRIGHT[i % 5], 3), box(-12, 3, 24, 11, 3, WHITE, 0))
        for i in range(10)
    )
    wheel = (
        pen.around(10, line("M0 0V-170", WHITE, 4))
        + cord(circle(170), WHITE, 6, 3)
        + line(circle(110), WHITE, 3)
        + cabins
    )
    return at(0, -230, wheel) + cord("M-80 0L0-230L80 0", CORAL, 11, 3) + disc(0, -230, 18, GOLD)


def duck_boat():
    head = (
        cord("M-40-20V-62", m.PAPER, 20, 3)
        + disc(-42, -72, 19, m.PAPER, 3)
        + path("M-58-76L-80-68L-58-62Z", m.ORANGE, 3)
        + disc(-47, -77, 3, INK, 0)
    )
    return head + box(-12, -58, 52, 36, 10, CORAL, 3) + path("M-62-26H44L68-44Q68 6 30 6H-36Q-62 6-62-26Z", m.PAPER, 3)


def amusement_park():
    balloons = "".join(
        line(f"M0 0L{x} {y}", INK, 2) + oval(x, y - 20, 20, 24, color, 3)
        for x, y, color in ((-30, -150, CORAL), (30, -156, BLUE), (0, -186, GOLD))
    )
    field = park(
        Look(look.DAY),
        grounds.earth("#8a7660"),
        (-1300, 620),
        outdoors.city(FAR_BANK, 90, 0)
        + outdoors.water(FAR_BANK, 0, "#2f6fb0", "#3f9ac8", (WHITE,))
        + put(duck_boat(), -620, 60, 480, y=-86),
        put(ferris_wheel(), -260, y=4),
        outdoors.trees(look.SUMMER, -1080, 1300),
        put(street.parasol(CORAL), -800, 270, y=36)
        + put(street.snack_truck(), 950, y=36, scale=0.85)
        + put(balloons, 760, -500, y=30),
        put(street.sign("치킨", m.RED, 28), 920, y=-160),
    )
    field.lay("picnic", picnic(), field.along(-1.8, 6.2, 2.6))
    return field


def campfire():
    logs = cord("M-40 0L36-20M40 0L-36-20", m.WOOD, 13, 3)
    return glow(0, -50, 190, 150, m.ORANGE, 0.7) + logs + at(0, -62, m.flame(m.ORANGE), scale=1.15)


def camp_site():
    turbine = line("M0 0V-130", TEXT, 5) + at(0, -130, pen.around(3, path("M0 0L-7-20L0-72L5-20Z", TEXT, 0), start=20))
    bulbs = line("M0 0Q120 70 240 0", INK, 3) + "".join(
        glow(x, y, 26, 26, GOLD, 0.8) + disc(x, y, 6, m.PAPER, 2) for x, y in ((50, 29), (120, 41), (190, 29))
    )
    field = park(
        Look(look.DUSK, look.AUTUMN, look.EMBERS),
        grounds.earth("#5a4c4c"),
        (-230, 1330),
        put(turbine, -760, -480, 620, 900, y=-250)
        + outdoors.hills(-190, 120, "#54486c", 3)
        + outdoors.woods(-90, 44, "#3c3c58"),
        every(120, outdoors.reeds("#a8946f"), y=-30) + outdoors.trees(look.AUTUMN, -1250, 1100),
        every(240, bulbs, y=-230) + every(720, box(-4, -236, 8, 250, 3, m.WOOD, 3), start=240),
        "".join(
            put(street.tent(color), x, y=30, scale=1.1)
            for x, color in ((-920, TEAL), (-540, m.ORANGE), (440, "#7ad36b"), (780, CORAL))
        ),
        put(campfire(), 40, -1130, y=44),
        heavens=outdoors.sun(0, -330, "#ffc890"),
    )
    field.light(m.ORANGE, 40, -1130)
    return field


def milky_way_bank():
    dice = random.Random(34)
    clouds = "".join(
        glow(x, -370 + x * x / 9000 - 40, 330, 110, (VIOLET, BLUE, m.PINK)[x // 200 % 3], 0.5)
        for x in range(-1100, 1101, 200)
    )
    stars = scatter(dice, 60, -500, -220, lambda: m.sparkle(0, 0, dice.randint(5, 13)), 20)
    shooting = line("M420-470L640-390", WHITE + "70", 3) + m.sparkle(640, -390, 18, GOLD)
    telescope = cord("M-34 0L0-90L34 0M0-90V0", street.METAL, 5, 3) + at(
        0, -104, box(-56, -14, 104, 28, 5, shaded(TEXT)), box(40, -19, 26, 38, 5, GOLD), turn=-32
    )
    afloat = scatter(dice, 46, -156, -60, lambda: m.sparkle(0, 0, dice.randint(5, 11), m.PAPER), 20)
    return park(
        Look(look.STARLIGHT, look.SUMMER, look.GLITTER),
        grounds.planks("#4c4468"),
        (-420, 620, 1250),
        outdoors.hills(FAR_BANK, 50, "#1b1c48")
        + outdoors.water(FAR_BANK, 0, "#8a6ce0", "#2f3c9c", (TEXT, m.PINK))
        + afloat,
        put(outdoors.reeds(), -1300, -1220, -760, -680, -120, 380, 860, 940, y=0, scale=1.2),
        put(telescope, 130, -1000, y=40),
        heavens=clouds + stars + shooting,
    )


PLACES = {4: moonlight_square, 7: amusement_park, 22: camp_site, 34: milky_way_bank}
