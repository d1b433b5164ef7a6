"""A lane of old tiled houses on a hillside."""

import random

from palette import BLUE, CORAL, GOLD, INK

from ..scenery import grounds, hanok, look, outdoors, pen
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, Field, every, put, strew
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, disc, line, path, shaded


def lane(its_look, ground, way, *parts, heavens=""):
    """The `way` runs along the middle of the `ground`."""
    field, earth = Field(its_look), grounds.earth("#54505c")
    field.floor(
        "f u l n",
        f=grounds.verge(earth, ground, 70),
        u=grounds.verge(ground, way, 110),
        l=grounds.verge(way, ground, 90),
        n=grounds.verge(ground, earth, 60),
    )
    field.backdrop(*parts, heavens=heavens)
    field.foreground(hanok.wall(40, "#a08c80"), put(hanok.jar(), -900, -830, 500, 1150, y=10, scale=1.1))
    return field


def alley():
    door = (
        box(-56, -140, 112, 140, 0, shaded(hanok.TIMBER))
        + line("M0-140V0M-56-110H56M-56-30H56", INK, 3)
        + pen.mirrored(disc(14, -70, 7, GOLD, 2))
    )
    lantern = pen.glow(92, -116, 70, 70, m.ORANGE, 0.8) + box(78, -136, 28, 40, 9, pen.fade(m.PAPER, m.ORANGE), 3)
    gate = door + at(0, -140, hanok.roof(130, 52)) + lantern
    cat = (
        path("M-18 0Q-24-30-12-40L-14-60L-2-52H6L18-60L16-40Q28-24 22 0Z", INK, 0)
        + line("M20-4q26 0 20-30", INK, 6)
        + disc(-4, -44, 3, GOLD, 0)
        + disc(8, -44, 3, GOLD, 0)
    )
    wall = (
        hanok.masonry(-1500, -60, 3000, 60, hanok.STONE)
        + hanok.masonry(-1500, -96, 3000, 36, "#a86858", 12)
        + hanok.coping(-96)
    )
    field = lane(
        Look(look.MOONLIGHT, look.SUMMER, look.FIREFLIES),
        grounds.paving("#484e70", 4, 6),
        grounds.flagstones("#62688a"),
        outdoors.hills(-250, 90, "#2c3868", 4)
        + every(240, hanok.house(), y=-240, start=60, scale=0.5)
        + outdoors.woods(-200, 30, "#284858"),
        every(480, hanok.house(4), y=-84, start=240, scale=0.95) + wall + every(960, gate, y=8),
        put(cat, 300, -700, y=-138)
        + put(outdoors.bush(m.PINK), -210, 720, -1180, y=34)
        + put(hanok.jar(), 440, 510, -560, y=38),
        heavens=outdoors.moon(-420, -430),
    )
    petals = pen.around(8, pen.oval(0, -110, 34, 70, "#767ca0", 0))
    field.lay("lotus", grounds.emblem("#62688a", hanok.STONE, petals, radius=220), field.along(-0.8, 9.6))
    field.light(LAMPLIGHT, -870, 90, 1050)
    return field


def village_green():
    def totem(hat):
        face = (
            disc(-10, -150, 8, WHITE, 3)
            + disc(10, -150, 8, WHITE, 3)
            + m.eyes(0, -150, 10, 4)
            + box(-14, -126, 28, 14, 5, WHITE, 3)
        )
        return (
            box(-22, -180, 44, 184, 12, shaded("#c08a58"))
            + face
            + box(-32, -186, 64, 11, 4, hat, 3)
            + box(-16, -212, 32, 28, 5, hat, 3)
            + line("M0-92V-20", m.RED, 7)
        )

    dice = random.Random(15)
    fruit = strew(dice, 12, (-100, -270, 100, -170), lambda: disc(0, 0, 9, m.ORANGE, 2))
    thatched = (
        hanok.colonnade(3, 80, 110, m.PAPER, hanok.TIMBER, hanok.TIMBER)
        + path("M-170-98Q-150-200 0-200Q150-200 170-98Q0-80-170-98Z", shaded("#c8a458"))
        + line("M-90-96Q-80-170-40-194M0-90V-198M90-96Q80-170 40-194", "#8a6c38", 3)
    )
    kite = line("M0 36Q-30 130-130 190", WHITE, 2) + at(
        0, 0, box(-26, -36, 52, 72, 2, WHITE, 3), disc(0, 0, 12, BLUE, 0), box(-24, -34, 48, 12, 0, CORAL, 0), turn=16
    )
    field = lane(
        Look(look.DAY, look.AUTUMN, look.FALLING_LEAVES),
        grounds.lawn("#6a6c48", (GOLD, WHITE)),
        grounds.earth("#7c6a58"),
        put(outdoors.tower_hill(), 120, y=-170, scale=1.1)
        + outdoors.woods(-130, 46, "#7a7048")
        + hanok.wall(60, "#a08c80"),
        put(hanok.house(4), -330, 1150, y=12, scale=1.15) + put(thatched, 520, -1100, y=14),
        put(put(outdoors.bare_tree(), 0) + fruit, -740, 800, y=26)
        + put(totem(INK), 90, y=40)
        + put(totem(m.RED), 170, y=40, scale=0.88),
        put(hanok.jar(), 290, -900, -1330, y=40) + put(kite, 620, -640, y=-400),
    )
    weave = line("".join(f"M-104 {y}H104" for y in range(-24, 25, 12)), "#8a7448", 2)
    pepper = line("M-7 0Q0 4 7-2", "#b0503c", 5)
    peppers = strew(dice, 26, (-86, -22, 86, 22), lambda: at(0, 0, pepper, turn=dice.randint(-40, 40)))
    mat = pen.centered(230, 80, box(-110, -36, 220, 72, 6, "#a08a58", 0), weave, peppers)
    field.lay("mat", mat, field.along(0.4, 7.2, -2.4) + field.along(-1.75, 8.4, 3.1))
    return field


PLACES = {9: alley, 15: village_green}
