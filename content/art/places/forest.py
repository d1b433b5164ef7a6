"""A glade in an enchanted wood, by a pond."""

from palette import CORAL, GOLD, INK, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import grounds, hanok, look, outdoors, pen
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, disc, fade, glow, line, oval, path, shaded


def giant(color):
    trunk = path(
        "M-110 6Q-50-20-52-200Q-50-400-80-560H80Q48-400 52-200Q52-20 116 6Q60 14 30-2Q0 16-36 0Q-70 14-110 6Z",
        shaded(color),
        5,
    )
    return (
        trunk
        + line("M-22-60Q-30-200-20-330M20-130Q14-260 26-420", darker(color), 4)
        + oval(4, -210, 14, 24, darker(color, 0.6))
    )


def glade(its_look, floor, giants, caps, view, *props, heavens=""):
    field, grass = Field(its_look), its_look.season.grass
    moss = grounds.lawn(darker(grass, 0.12), (TEAL, m.PAPER))
    field.floor("f m m n", f=grounds.verge(moss, floor, 110), m=floor, n=grounds.verge(floor, moss, 30))
    stone = oval(0, 4, 44, 19, INK + "38", 0) + oval(0, 0, 44, 19, lighter(grass, 0.13), 0)
    field.lay("stone", pen.centered(92, 50, stone), field.along(-0.5, 1.5) + field.along(-0.72, 1.5, 0.75))
    crown = outdoors.foliage(((-170, -20, 90), (170, -20, 90), (-70, 20, 90), (70, 14, 94)), its_look.season.crowns[0])
    toadstools = put(outdoors.mushroom(caps), -110, y=40) + put(outdoors.mushroom(caps), 96, y=46, scale=0.6)
    trees = put(giant("#5c4648") + at(0, -510, crown), *giants, y=20) + put(toadstools, *giants)
    field.backdrop(
        view,
        outdoors.hills(-4, 16, darker(grass, 0.12), 12),
        band(-4, 4, darker(grass, 0.12)),
        trees,
        *props,
        heavens=heavens
    )
    fern = "".join(
        at(0, 0, path("M0 0Q-20-50 0-100Q20-50 0 0Z", shaded(outdoors.LEAF), 3), turn=turn)
        for turn in (-64, 64, -32, 32, 0)
    )
    field.foreground(
        outdoors.hedge(darker(outdoors.LEAF, 0.3), 26),
        every(240, fern, fern, at(0, 0, outdoors.mushroom(caps), scale=0.8), y=6, start=90),
    )
    return field


def thicket(color):
    return every(180, box(-16, -540, 32, 540, 0, color, 0), box(10, -540, 20, 540, 0, color, 0)) + every(
        120, disc(0, -520, 110, color, 0), disc(0, -500, 120, color, 0)
    )


def secret_garden():
    peeking = glow(0, 0, 40, 26, GOLD, 0.5) + oval(-11, 0, 5, 8, GOLD, 0) + oval(11, 0, 5, 8, GOLD, 0)
    pond = outdoors.water(-90, 0, "#1c4058", "#2a6878", (GOLD, TEAL)) + put(
        outdoors.lily_pad(), -900, -380, -250, 260, 400, 1000, y=-44
    )
    field = glade(
        Look(look.NIGHT, look.SUMMER, look.FIREFLIES),
        grounds.lawn("#2f6458", (TEAL,)),
        (-1200, -600, 640, 1200),
        TEAL,
        band(-540, 0, fade("#0e2434", "#2c7068")) + thicket("#1a4450") + outdoors.woods(-130, 58, "#1c4c48") + pond,
        glow(0, -200, 330, 260, GOLD, 0.45) + put(hanok.pavilion(), 0, y=-62, scale=1.15),
        put(peeking, -360, 380, 930, -930, y=-160),
    )
    field.light(TEAL, -1300, -700, 540, 1100)
    return field


def overgrown_waterworks():
    def column(height):
        ivy = outdoors.foliage(
            [((-16, 16)[i % 2], -height + 36 * i, 36 - 3 * i) for i in range(height // 60 + 1)], "#4f9c58"
        )
        return box(-28, -height, 56, height, 3, shaded("#8a90a0")) + ivy

    aqueduct = every(240, path("M-120-280H120V-60H92V-140a92 92 0 0 0-184 0V-60H-120Z", "#6f7c8c", 3)) + outdoors.hedge(
        "#4a8458", -274
    )
    pipe = (
        cord("M-60 0V-130Q-60-160-30-160H20", "#a86848", 30)
        + box(14, -184, 18, 48, 4, "#a86848")
        + line("M36-160Q70-150 72-30", "#bfe4ffc0", 14)
    )
    return glade(
        Look(look.DAY, look.SUMMER),
        grounds.flagstones("#566860", "#38603c"),
        (-1180, 1180),
        CORAL,
        outdoors.woods(-150, 62, "#3c7058") + aqueduct + outdoors.water(-64, 0, "#2a6878", "#3f8c90", (WHITE,)),
        put(pipe, -80, y=-6) + put(outdoors.lily_pad(), -460, 180, 520, y=-36),
        "".join(
            put(column(height), x, y=24)
            for x, height in ((-840, 250), (-600, 330), (-340, 210), (340, 300), (620, 200), (860, 340))
        ),
    )


def misty_island():
    heron = (
        line("M-4 0V-50M8 0V-50", INK, 3)
        + path("M-26-70Q10-96 44-52Q0-40-26-70Z", WHITE, 3)
        + cord("M-20-72Q-40-90-24-108Q-16-122-30-126", WHITE, 7, 3)
        + path("M-34-131L-62-122L-34-121Z", GOLD, 2)
    )
    banks = "".join(every(480, glow(0, 0, 400, 60, TEXT, 0.55), y=y, start=y) for y in (-220, -140, -60))
    boat = path("M-110-30Q0-10 116-34L84 8H-80Z", shaded(m.WOOD)) + cord("M20-20L80-100", m.WOOD, 4, 2)
    return glade(
        Look(look.SILVER, look.Season(("#5c8c78", "#6aa890"), "#3c5c58"), look.MIST),
        grounds.earth("#48505c"),
        (-1240, 1000),
        VIOLET,
        outdoors.hills(-190, 70, "#8890bc", 5)
        + outdoors.water(-190, 0, "#9aa4d0", "#4c6890", (TEXT,))
        + put(outdoors.willow("#78989c"), -900, -220, -60, 700, y=-180, scale=0.55)
        + banks,
        put(boat, 330, y=-70) + put(heron, -130, 620, y=-20) + put(outdoors.willow("#4f8c70"), -600, y=26, scale=1.25),
        put(outdoors.reeds(), -960, -880, -340, 60, 130, 520, 740, 1300, y=24, scale=1.2),
        heavens=outdoors.sun(260, -370, WHITE),
    )


PLACES = {12: secret_garden, 19: overgrown_waterworks, 25: misty_island}
