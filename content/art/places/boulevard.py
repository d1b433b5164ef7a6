"""A wide street between shop fronts and office blocks, closed to traffic for the fight."""

from palette import BLUE, CORAL, GOLD, INK, NIGHT, TEAL, TEXT, VIOLET

from ..scenery import grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, box, cord, disc, fade, glow, line, oval, path, shaded
from ..scenery.street import IRON, METAL

PAINT = TEXT + "38"


def station_exit(name, number):
    steps = line("".join(f"M-84 {y}H84" for y in range(-14, -90, -16)), INK + "80", 3)
    canopy = path("M-124-150Q0-226 124-150V-134H-124Z", "#8fd0f0c0") + pen.mirrored(box(96, -136, 16, 138, 3, METAL))
    post = (
        box(140, -230, 52, 232, 8, shaded("#2a3354"))
        + disc(166, -194, 20, GOLD, 0)
        + pen.lettering(166, -184, number, 26, NIGHT)
    )
    return (
        box(-96, -134, 192, 134, 0, fade("#fff0c4", "#39436a"))
        + steps
        + canopy
        + post
        + at(0, -160, street.sign(name, street.LINE_GREEN, 26))
    )


def traffic_light():
    lights = (
        glow(-92, -300, 50, 50, CORAL)
        + disc(-92, -300, 12, CORAL, 0)
        + disc(-60, -300, 12, "#5a5030", 0)
        + disc(-28, -300, 12, "#285048", 0)
    )
    return cord("M20 0V-280Q20-300 0-300", IRON, 9, 3) + box(-114, -320, 108, 40, 14, NIGHT) + lights


def road(its_look, tarmac, *parts):
    field, asphalt = Field(its_look), grounds.asphalt(tarmac)
    pavement = grounds.paving("#566080", 4, 6)
    zebra = "".join(box(6, y, 188, 24, 3, PAINT, 0) for y in (13, 63, 113, 163))
    field.floor(
        "f aaaaaaaazaaaaa ddddddddzddddd n",
        f=grounds.verge(pavement, asphalt, 90, "#8d9bc4"),
        a=grounds.marked(asphalt, grounds.stripe(180, 5, GOLD + "60"), grounds.stripe(192, 5, GOLD + "60")),
        d=grounds.marked(asphalt, box(50, 130, 100, 6, 2, PAINT, 0)),
        z=grounds.marked(asphalt, zebra),
        n=grounds.verge(asphalt, pavement, 110, "#8d9bc4"),
    )
    manhole = pen.squashed(
        0.5,
        disc(0, 0, 50, "#2a3050", 0),
        line(pen.circle(38), "#4a5478", 5),
        line("M-24-12H24M-24 12H24", "#4a5478", 6),
    )
    field.lay("manhole", pen.centered(104, 54, manhole), field.along(-1.1, 6.6, -2.5))
    field.backdrop(*parts)
    field.foreground(
        every(240, box(-11, -70, 22, 74, 10, shaded(IRON), 3) + box(-11, -54, 22, 9, 0, GOLD, 0)),
        every(960, street.planter(), y=14, start=360),
    )
    return field


def last_bus():
    towers = (
        (250, 520, "#33406c"),
        (210, 380, "#3c4a7c"),
        (290, 460, "#2b3560"),
        (210, 560, "#414c80"),
        (250, 330, "#33406c"),
    )
    lobby = band(-100, 0, "#1c2446", 4) + every(120, box(-50, -84, 100, 84, 3, fade("#a8dcff", "#4a6a9c"), 3))
    field = road(
        Look(look.MOONLIGHT, weather=look.RAIN),
        "#2c3452",
        outdoors.city(-180, 230) + every(288, *(street.office(*tower, street.NEON) for tower in towers)) + lobby,
        put(street.neon_sign("야근중", CORAL), 290, y=-300)
        + put(street.neon_sign("24시", TEAL), -580, y=-330)
        + put(street.neon_sign("커피", GOLD), 1150, y=-240),
        put(station_exit("강남역", "11"), -330, y=24) + outdoors.trees(look.SUMMER, -780, 1310, scale=0.85),
        put(street.bus("#3a72d8", "막차"), 420, y=50)
        + put(street.car(m.ORANGE), 960, -1100, y=50)
        + put(traffic_light(), 80, y=40),
    )
    field.light(street.NEON, -330, 420)
    grounds.lay_puddles(field)
    return field


def busking_street():
    def club(name, color, wall, height):
        windows = "".join(box(x, 40 - height, 60, 56, 5, fade(color, NIGHT), 3) for x in (-130, -30, 70))
        graffiti = cord("M-130-40q14-70 30-20t26-14t30 6t28-20", color, 9, 3) + at(
            -20, -100, path(pen.star(5, 18, 8), GOLD, 3)
        )
        front = (
            hanok.masonry(-176, -height, 352, height, wall)
            + windows
            + graffiti
            + box(50, -130, 84, 130, 6, fade(color, m.PAPER))
        )
        return front + at(0, -186, street.neon_sign(name, color))

    clubs = (
        ("LIVE", m.PINK, "#6a4058", 360),
        ("노래방", TEAL, "#3c4470", 330),
        ("떡볶이", GOLD, "#7a4a48", 390),
        ("CLUB", VIOLET, "#33305c", 330),
    )
    guitar = at(
        0,
        -34,
        cord("M0-20V-104", m.WOOD, 8, 3),
        path("M0-44C30-44 16-16 30 0C44 40-44 40-30 0C-16-16-30-44 0-44Z", shaded(CORAL)),
        disc(0, -6, 9, INK, 0),
        turn=12,
    )
    amplifier = box(-44, -76, 88, 78, 7, "#2a3354") + disc(0, -32, 22, "#4a5788", 3) + line("M-30-64H30", GOLD, 4)
    drums = (
        pen.mirrored(line("M64 0V-104", METAL, 4), oval(64, -106, 30, 6, GOLD, 3))
        + disc(0, -42, 44, BLUE)
        + disc(0, -42, 33, m.PAPER, 3)
    )
    field = road(
        Look(look.NEON, weather=look.CONFETTI),
        "#40385c",
        outdoors.city(-280, 150) + every(360, *(club(*front) for front in clubs)),
        put(station_exit("홍대입구", "9"), -600, y=34, scale=0.85),
        put(guitar, 190, 1080, y=44) + put(amplifier, 290, 1180, -1100, y=44) + put(drums, 560, y=44),
    )
    field.light(m.PINK, 0, -1440)
    field.light(TEAL, 400, -1040)
    return field


PLACES = {8: last_bus, 11: busking_street}
