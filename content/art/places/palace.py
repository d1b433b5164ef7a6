"""The courtyards of the great palace, under its mountain."""

from palette import CORAL, GOLD, TEXT

from ..scenery import grounds, hanok, look, outdoors, pen
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, WINDOW_LIGHT, Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, box, circle, disc, fade, faint, glow, line, path

FLAGS = "#4c4c6e"
KERB = "#7c7c9f"


def courtyard(its_look, lanterns, *parts, heavens=""):
    field, road = Field(its_look), grounds.paving("#5c5a80", 1, 2, bond=0)
    field.floor(
        " ".join(["fffffffflrffffffff"] * 4),
        f=grounds.flagstones(FLAGS),
        l=grounds.marked(road, box(0, 0, 20, 200, 0, KERB + "b0", 0)),
        r=grounds.marked(road, box(180, 0, 20, 200, 0, KERB + "b0", 0)),
    )
    leaves = pen.around(8, path("M0-50Q-58-110 0-176Q58-110 0-50Z", "#6a6a8e", 0))
    fret = pen.around(16, line("M-30-200V-234H26V-200H-8V-216H8", "#756c7c", 7))
    field.lay(
        "lotus", grounds.emblem("#565479", KERB, leaves, fret, line(circle(30), "#8f826f", 14)), field.along(-0.4, 18)
    )
    field.light(LAMPLIGHT, *lanterns)
    field.backdrop(*parts, put(hanok.stone_lantern(), *lanterns, y=40, scale=0.85), heavens=heavens)
    field.foreground(hanok.balustrade())
    return field


def mountains(color):
    return put(outdoors.peak(560, 440, color), -620) + put(outdoors.peak(520, 380, color), 860)


def front_yard():
    cloister = (
        every(480, hanok.colonnade(4, 120, 130, "#a87858"), y=-22)
        + band(-24, 4, pen.shaded(KERB), 4)
        + hanok.coping(-150)
    )
    return courtyard(
        Look(look.NIGHT, look.AUTUMN, look.FALLING_LEAVES),
        (-1130, -520, 520, 1130),
        mountains("#3a4480") + outdoors.city(-170, 90, 0.3) + cloister,
        glow(0, -220, 470, 280, WINDOW_LIGHT, 0.3)
        + at(0, -50, hanok.hall(), scale=1.12)
        + at(0, 8, hanok.terrace(400)),
        outdoors.trees(look.AUTUMN, -800, 800, 1300) + put(outdoors.pine(), -1300, y=22),
        put(hanok.guardian(), -200, 200, y=36, scale=0.6)
        + put(hanok.rank_stone(), -980, -640, -380, 380, 640, 980, y=46),
        heavens=outdoors.moon(600, -400),
    )


def brazier():
    bowl = pen.cord("M-24 0L0-70L24 0", "#39436a", 6) + path(
        "M-40-92H40Q34-58 0-58Q-34-58-40-92Z", pen.shaded("#39436a")
    )
    return glow(0, -120, 150, 150, m.ORANGE, 0.7) + at(0, -120, m.flame(m.ORANGE)) + bowl


def moonless_gate():
    arches = "".join(
        put(hanok.archway(110, height, fade(CORAL, GOLD)), x) for x, height in ((-190, 120), (0, 140), (190, 120))
    )
    gate = at(0, -166, hanok.hall(), scale=0.92) + hanok.masonry(-380, -180, 760, 180, "#a8a4b8") + arches
    banner = (
        line("M0 0V-290", m.WOOD, 7)
        + path("M4-284H70V-150L37-172L4-150Z", pen.shaded(m.RED))
        + disc(37, -236, 17, GOLD, 3)
    )
    return courtyard(
        Look(look.MOONLESS, look.SUMMER, look.EMBERS),
        (-1200, 1200),
        mountains("#282c58") + hanok.wall(120, "#6c6c90"),
        glow(0, -200, 640, 320, m.ORANGE, 0.4) + gate,
        put(banner, -1050, -900, 830, 980, 1340, y=16)
        + put(hanok.guardian(), -480, 480, y=40)
        + put(brazier(), -690, 690, y=40),
        heavens=at(
            -720,
            -400,
            disc(0, 0, 42, TEXT + "10", 0),
            path("M0-42a42 42 0 0 0 0 84a50 50 0 0 1 0-84Z", "#fff3d0", 0),
            turn=-25,
        ),
    )


def mirror_pavilion():
    piers = "".join(box(x - 9, -62, 18, 62, 2, pen.shaded(hanok.STONE), 3) for x in range(-280, 281, 70))
    upper = at(
        0,
        -62,
        hanok.colonnade(8, 70, 84, ""),
        box(-296, -18, 592, 18, 3, hanok.LACQUER, 3),
        at(0, -80, hanok.roof(390, 100)),
    )
    pavilion = piers + upper + box(-340, -4, 680, 14, 3, pen.shaded(KERB))
    willows = put(outdoors.willow("#6aa890"), -1200, -560, 560, 1200, scale=0.75)
    mirrored = faint(0.4, f'<g transform="scale(1 -.6)">{pavilion}{willows}</g>')
    shard = path("M0-70L34-10L8 60L-30 10Z", fade(TEXT, "#9ab4f0"), 3) + pen.shine("M-12 6L8-34M-2 22L16-10")
    return courtyard(
        Look(look.SILVER, look.SUMMER, look.GLITTER),
        (-900, 900),
        faint(0.35, at(0, -760, mountains("#6a74b0"), turn=180)),
        band(-190, 0, fade("#b8c4f0", "#6a7cc0"))
        + band(-196, -184, KERB, 3)
        + at(0, -176, mirrored)
        + at(0, -190, willows, pavilion),
        band(-16, 6, pen.shaded(KERB), 4) + put(outdoors.lily_pad(), -1100, -700, -420, 470, 760, 1300, y=-44),
        "".join(
            at(x, y, shard, turn=x / 9)
            for x, y in ((-1000, -360), (-780, -290), (760, -380), (1000, -300), (1370, -400))
        ),
    )


PLACES = {3: front_yard, 30: moonless_gate, 33: mirror_pavilion}
