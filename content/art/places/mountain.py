"""A path along a ridge, among granite peaks and pines."""

import random

from palette import BLUE, GOLD, INK, TEAL

from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, Field, every, put, strew
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, disc, fade, glow, line, oval, path, shaded


def ridge(its_look, soil, *parts, heavens=""):
    field, trail = Field(its_look), grounds.earth(soil, INK + "30")
    turf = grounds.lawn(its_look.season.grass, (m.PAPER, m.PINK))
    field.floor("f t t n", f=grounds.verge(turf, trail, 90), t=trail, n=grounds.verge(trail, turf, 40))
    grounds.lay_stones(field, soil)
    far = every(720, outdoors.peak(520, 440, "#56609c", "#9aa4d4"), outdoors.peak(460, 350, "#4c5690"), start=-300)
    field.backdrop(far, *parts, heavens=heavens)
    field.foreground(
        every(360, outdoors.rock(), at(0, 0, outdoors.rock(), flip=True, scale=1.4), y=6),
        every(720, outdoors.bush(m.PINK), y=10, start=110),
    )
    return field


def cairn():
    return "".join(
        oval(x, y, size, size * 0.5, shaded(outdoors.ROCK), 3)
        for x, y, size in ((0, -14, 40), (3, -42, 31), (-2, -64, 22), (1, -80, 13))
    )


def fortress_wall():
    def stretch(rise):
        """Of 240, with its floodlight."""
        merlons = "".join(
            box(x, -rise - 44, 68, 46, 3, shaded("#b0a498"), 3) + box(x + 28, -rise - 28, 12, 14, 1, INK, 0)
            for x in (-114, -34, 46)
        )
        return merlons + hanok.masonry(-120, -rise, 240, rise, "#b0a498") + glow(0, -10, 130, 130, GOLD, 0.45)

    def banner(color):
        cloth = path("M4-236H74l-14 20l14 20l-14 20l14 20l-14 20l14 20H4Z", shaded(color), 3)
        return box(-4, -250, 9, 254, 3, shaded(m.WOOD), 3) + cloth + disc(32, -176, 15, GOLD, 3) + disc(0, -254, 8, GOLD, 3)

    gate = (
        at(0, -206, hanok.hall(3, 1), scale=0.85)
        + hanok.masonry(-210, -210, 420, 210, "#b0a498")
        + hanok.archway(130, 160, fade("#3a2f78", "#d88878"))
    )
    field = ridge(
        Look(look.ROSY_DUSK, look.SUMMER),
        "#5c5058",
        outdoors.city(-60, 150, 0.6)
        + every(240, *map(stretch, (180, 180, 150, 120, 90, 60, 60, 60, 90, 120, 150, 180)))
        + gate,
        put(outdoors.pine(), -820, 700, 1280, y=28) + put(cairn(), 340, -1200, y=44),
        put(street.signpost(street.sign("정상 999m", m.WOOD, 24), 120), -480, y=42),
        put(banner(m.RED), -290, 1020, y=26) + put(banner(BLUE), 250, -1080, y=26),
        put(outdoors.bush(GOLD), -640, 480, 880, -1340, y=40),
    )
    slabs = "".join(
        box(x - 52, 14 * (-1) ** (x // 120) - 22, 104, 44, 20, "#86787c", 0) for x in range(-300, 301, 120)
    )
    field.lay("steps", pen.centered(720, 80, pen.faint(0.6, slabs)), field.along(-0.7, 3.6))
    blossoms = put(disc(0, 0, 4, m.PINK, 0), -16, 3, 20, y=-6)
    tuft = pen.faint(0.6, outdoors.foliage(((-22, 0, 13), (0, -5, 17), (22, 0, 12)), look.SUMMER.grass), blossoms)
    field.lay("tuft", pen.centered(90, 60, tuft), field.along(0.1, 4.7, 1.3) + field.along(-1.5, 5.3, -1))
    field.light(LAMPLIGHT, -720, -240, 240, 720)
    return field


def rising_river():
    dice = random.Random(31)

    def fall(half):
        streaks = strew(
            dice, half // 4, (14 - half, -520, half - 14, -100), lambda: line("M0 0v56M-8 10L0 0L8 10", WHITE + "90", 3)
        )
        foam = "".join(disc(x, -84, dice.randint(16, 28), "#e4f6ff", 0) for x in range(-half - 10, half + 20, 26))
        return (
            glow(0, -300, half * 2, 330, TEAL, 0.4)
            + box(-half, -550, 2 * half, 470, 0, fade("#c8f4ff", "#3f9ac8"), 3)
            + streaks
            + foam
        )

    fish = path("M0-34Q24-6 5 20L18 40H-18L-5 20Q-24-6 0-34Z", shaded(m.ORANGE), 3) + disc(-4, -14, 3, INK, 0)
    upturned = at(0, 0, beyond.island(outdoors.LEAF), put(outdoors.pine(), 0, scale=0.5), turn=180)
    return ridge(
        Look(look.POLAR, look.SUMMER, look.RISING_RAIN),
        "#46506c",
        outdoors.woods(-110, 40, "#284c60") + outdoors.water(-90, 0, "#3f9ac8", "#2f6f9c", (WHITE,)),
        fall(150)
        + put(fall(70), -960, 900)
        + put(fish, -60, 900, y=-330)
        + put(fish, 70, -960, y=-220)
        + put(upturned, -520, 480, 1250, y=-390, scale=0.85),
        outdoors.hills(-4, 14, look.SUMMER.grass, 12) + put(outdoors.rock(), -250, 250, -1120, 760, y=10, scale=1.7),
        put(outdoors.pine(), -740, 1120, y=28, scale=0.8) + put(cairn(), 480, y=44),
    )


PLACES = {24: fortress_wall, 31: rising_river}
