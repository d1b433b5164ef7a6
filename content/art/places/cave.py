"""The caverns below the deepest tunnels."""

import random

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, disc, fade, glow, line, oval, path, shaded


def spikes(color, heights, outline=0):
    return [
        path(f"M-62 0Q-22 {-height * 0.3:g} -8 {-height}q8-12 16 0Q24 {-height * 0.3:g} 62 0Z", color, outline)
        for height in heights
    ]


def cavern(its_look, stone, depth, veins, *parts, plan="f r r r"):
    """`depth` is the colour of the light at its back, `veins` that of the cracks in its floor."""
    field = Field(its_look)
    rock = grounds.earth(stone, veins)
    far = grounds.verge(grounds.earth(darker(stone, 0.2)), rock, 80)
    field.floor(plan, f=far, r=rock, t=grounds.tracks(rock, lighter(stone, 0.25)))
    grounds.lay_stones(field, stone)
    column = path("M-150 0Q-40-120-44-270Q-40-420-170-540H170Q40-420 44-270Q40-120 150 0Z", darker(stone, 0.4), 0)
    back = (
        band(-540, 0, fade(darker(stone, 0.75), depth))
        + every(576, column, start=288)
        + every(96, *spikes(darker(stone, 0.3), (90, 170, 60, 130, 70)))
    )
    roof = at(0, -470, every(120, *spikes(shaded(stone), (60, 130, 40, 90, 150, 50), 4)), turn=180) + band(
        -540, -466, darker(stone, 0.14)
    )
    field.backdrop(back, *parts, roof)
    field.foreground(every(120, *spikes(shaded(darker(stone, 0.3)), (50, 100, 36, 30, 76, 40, 112, 34), 4), y=6))
    return field


def lost_property():
    dice = random.Random(29)

    def umbrella(color):
        return cord("M0-20V34q0 12 12 8", m.WOOD, 4, 2) + path(
            "M-44-8Q0-70 44-8q-15-10-29 0q-15-10-30 0q-14-10-29 0Z", shaded(color), 3
        )

    def case(color):
        return (
            line("M-14-24v-12h28v12", INK, 5)
            + box(-40, -26, 80, 58, 9, shaded(color))
            + line("M-22-24V30M22-24V30", darker(color), 4)
        )

    bear = (
        pen.mirrored(disc(22, -30, 11, m.WOOD, 3))
        + oval(0, 20, 26, 24, m.WOOD, 3)
        + disc(0, -12, 27, shaded(m.WOOD), 3)
        + m.eyes(0, -16, 10, 4)
        + oval(0, -3, 8, 6, m.PAPER, 0)
    )
    things = (
        umbrella(CORAL),
        umbrella(BLUE),
        case(TEAL),
        case(m.ORANGE),
        case(VIOLET),
        bear,
        m.shirt(),
        m.book(GREEN, ""),
        street.clock(32),
        m.gift(m.PINK, WHITE),
    )

    def shelves():
        boards = "".join(
            box(-170, y, 340, 12, 2, m.WOOD, 3)
            + "".join(at(x, y - 32, dice.choice(things), scale=0.8) for x in range(-120, 121, 80))
            for y in (-220, -120, -20)
        )
        return (
            box(-164, -310, 328, 310, 4, darker(m.WOOD, 0.6))
            + boards
            + pen.mirrored(box(160, -316, 14, 320, 3, m.WOOD, 3))
        )

    def heap():
        return "".join(
            at(56 * i - 28 * row, -170 + 46 * row, dice.choice(things), turn=dice.randint(-40, 40))
            for row in range(4)
            for i in range(row + 1)
        )

    bulb = (
        line("M0-540V-270", INK, 3)
        + glow(0, -250, 150, 150, GOLD, 0.6)
        + disc(0, -256, 13, m.PAPER, 3)
        + path("M-30-262Q0-304 30-262Z", GREEN, 3)
    )
    counter = (
        box(-150, -84, 300, 90, 6, shaded(m.WOOD))
        + box(-164, -98, 328, 18, 6, lighter(m.WOOD))
        + at(0, -40, street.sign("분실물", NIGHT, 30, GOLD))
        + at(90, -136, bear)
    )
    field = cavern(
        Look(look.LAMPLIT),
        "#544c60",
        "#6a5058",
        INK + "40",
        "".join(put(shelves(), x, y=6) for x in (-1120, -380, 380, 1120)) + put(bulb, -750, 0, 750),
        put(counter, 0, y=30) + put(heap(), -750, y=30) + put(heap(), 750, y=30),
    )
    strays = (("umbrella", umbrella(BLUE), 0.1, -2.7), ("case", case(TEAL), -1.1, 3.6), ("bear", bear, -1.8, -1))
    for name, thing, y, start in strays:
        dropped = pen.faint(0.5, pen.squashed(0.6, at(0, 0, thing, turn=60)))
        field.lay(name, pen.centered(130, 80, dropped), field.along(y, 7.3, start))
    field.light(LAMPLIGHT, -750, 0, 750)
    return field


def unlisted_station():
    board = (
        pen.mirrored(box(100, -200, 12, 204, 3, street.METAL))
        + box(-160, -270, 320, 80, 40, VIOLET)
        + box(-148, -260, 296, 60, 30, TEXT, 0)
        + pen.lettering(0, -214, "? ? ? 역", 42, NIGHT)
    )
    tunnel = hanok.archway(330, 300, shaded("#66739c")) + hanok.archway(270, 270, fade("#04060e", "#1c3858"))
    clusters = (
        (-1330, TEAL, 2),
        (-620, VIOLET, 2.8),
        (-480, TEAL, 1.4),
        (440, TEAL, 2.4),
        (590, BLUE, 1.5),
        (1300, VIOLET, 1.8),
    )
    field = cavern(
        Look(weather=look.SPARKS),
        "#3a4670",
        "#2a7890",
        TEAL + "40",
        put(tunnel, -960, 960, y=-40) + at(0, 4, pen.squashed(0.55, street.track())),
        pen.faint(0.5, glow(0, -170, 640, 240, TEAL, 0.7), put(street.carriage(VIOLET, "#b8fff4"), 0, y=-20)),
        put(street.signpost(street.clock(44, TEAL), 220), 290, y=40),
        "".join(put(beyond.crystals(color), x, y=30, scale=size) for x, color, size in clusters),
        put(board, 0, y=30) + put(street.seats(), 0, y=44, scale=0.9) + put(street.route_map(), -300, y=40, scale=0.7),
    )
    studs = "".join(disc(x, 0, 6, darker(GOLD, 0.3), 0) for x in range(-468, 480, 24))
    edge = box(-480, -16, 960, 32, 0, GOLD, 0) + studs
    field.lay("platform_edge", pen.centered(960, 32, pen.faint(0.45, edge)), field.along(0.55, 4.8))
    tiles = "".join(
        box(x * 84 + y * 42, y * 50 - 22, 78, 44, 5, "#66739c", 0)
        for x, y in ((-2, 0), (-1, 0), (0, 0), (1, 0), (-1, -1), (0, -1), (1, -1), (-2, 1), (0, 1))
    )
    patches = field.along(-0.2, 6.1, -2.4) + field.along(-1.6, 7.3, 1.7)
    field.lay("tiles", pen.centered(420, 160, pen.faint(0.4, tiles)), patches)
    field.light(TEAL, -560, 0, 480, 1350)
    return field


def abyss_express():
    lava = band(-70, 0, fade(GOLD, m.RED)) + every(240, glow(0, -70, 220, 130, m.ORANGE, 0.6))
    trestle = every(160, cord("M-80-110L80-10M80-110L-80-10M-80-110V0", "#39304c", 7, 3)) + band(
        -122, -106, "#39304c", 3
    )
    speed = line("M980-300h220M1020-240h300M990-180h180", m.ORANGE + "90", 6)
    signal = street.signpost(
        box(-24, -50, 48, 96, 20, NIGHT)
        + glow(0, -22, 70, 70, CORAL)
        + disc(0, -22, 14, CORAL, 0)
        + disc(0, 18, 14, "#285048", 0),
        190,
    )
    return cavern(
        Look(look.CRIMSON, weather=look.EMBERS),
        "#443c58",
        "#a84838",
        m.ORANGE + "70",
        lava + trestle + put(street.express(CORAL, "#4a4468", GOLD), 180, y=-122, scale=0.85) + speed,
        outdoors.hills(-2, 18, "#38324c", 12)
        + put(signal, -720, 1200, y=36)
        + put(street.sign("심연행 급행", NIGHT, 26, CORAL), 200, y=-166),
        put(outdoors.rock("#544c68"), -1100, -300, 640, y=34),
        plan="f r t r",
    )


PLACES = {29: lost_property, 32: unlisted_station, 38: abyss_express}
