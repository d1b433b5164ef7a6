"""A brick path under an avenue of cherry trees, whose crowns meet overhead."""

import random

from palette import BLUE, CORAL, GOLD, INK, TEAL

from ..scenery import grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import WINDOW_LIGHT, Field, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, disc, fade, glow, line, oval, path, shaded

CROWD = "#2c2450"


def avenue(its_look, brick, trees, view, *props, heavens=""):
    field, season, dice = Field(its_look), its_look.season, random.Random(brick)
    bricks, lawn = grounds.paving(brick, 4, 8), grounds.lawn(season.grass, season.crowns)
    field.floor(
        "f b b n", f=grounds.verge(lawn, bricks, 70, "#8a8098"), b=bricks, n=grounds.verge(bricks, lawn, 80, "#8a8098")
    )
    drift = "".join(
        at(round(dice.triangular(-112, 112)), round(dice.triangular(-28, 28)), dice.choice(season.litter))
        for _ in range(50)
    )
    field.lay(
        "drift",
        pen.centered(240, 70, pen.faint(0.55, drift)),
        field.along(0.62, 3.3, 1) + field.along(-1.95, 4.1, -0.6),
    )
    boughs = [
        outdoors.foliage(((-90, -10, 70), (0, dice.randint(0, 40), 84), (90, -6, 66)), color)
        for color in season.crowns * 2
    ]
    field.backdrop(
        view, outdoors.trees(season, *trees, scale=1.4), every(240, *boughs, y=-520), *props, heavens=heavens
    )
    fence = line("M0-44Q60-16 120-44", "#c8a878", 5) + box(-7, -58, 14, 62, 5, shaded(m.WOOD), 3)
    field.foreground(every(120, fence), every(480, outdoors.bush(season.crowns[1]), y=12, start=180))
    return field


def stone_wall_walk():
    doors = (
        box(-70, -150, 140, 150, 0, shaded(hanok.LACQUER))
        + line("M0-150V0", INK, 4)
        + pen.mirrored(at(18, -70, m.ring(9, GOLD, 3)))
    )
    gate = doors + hanok.colonnade(1, 170, 190, "") + at(0, -186, hanok.roof(190, 70))
    umbrella = at(
        0,
        0,
        cord("M0-60V4q0 14 14 10", m.WOOD, 4, 2),
        path("M-56-52Q0-124 56-52q-19-12-37 0q-19-12-38 0q-18-12-37 0Z", shaded(m.RED), 3),
        turn=32,
    )
    field = avenue(
        Look(look.OVERCAST, look.AUTUMN, look.RAIN),
        "#5c5468",
        (-1180, -600, 600, 1180),
        outdoors.woods(-230, 64, "#8a7858") + hanok.wall(180, "#a09aa4") + gate,
        put(street.lamp(), -320, 320, y=30, scale=0.9)
        + put(street.bench(), -890, 890, y=40)
        + put(umbrella, 770, -200, y=30),
    )
    grounds.lay_puddles(field)
    return field


def island_concert():
    speaker = (
        box(-40, -150, 80, 150, 8, shaded("#2a3354"))
        + disc(0, -48, 27, "#4a5788")
        + disc(0, -48, 9, INK, 0)
        + disc(0, -112, 15, "#4a5788")
    )
    shell = "".join(
        hanok.archway(width, width * 0.56, color)
        for width, color in ((560, "#e8e0f0"), (480, "#8a6cc0"), (380, "#6a54a8"), (280, "#4c4090"))
    )
    beams = pen.mirrored(path("M150-230L-70 0H90Z", m.PAPER + "38", 0))
    microphone = cord("M0 0V-96L-14-110M-20 0H20", street.METAL, 4, 2) + disc(-18, -114, 9, street.METAL, 3)
    stage = at(0, -36, shell, beams, microphone, put(speaker, -250, 250)) + box(-320, -38, 640, 46, 6, shaded(m.WOOD))

    def note(color):
        return cord("M12 0V-46L44-54V-10", color, 5, 3) + oval(2, 0, 13, 10, color, 3) + oval(34, -8, 13, 10, color, 3)

    def fan(color):
        """Seen from behind, waving a light stick."""
        stick = glow(30, -98, 34, 34, color, 0.8) + cord("M26-76L33-112", color, 7, 2)
        return stick + line("M14-34L26-74", CROWD, 11) + oval(0, 0, 28, 44, CROWD, 0) + disc(0, -58, 20, CROWD, 0)

    def picnic(color):
        checks = line("M-70-30L-88 30M-24-30L-30 30M24-30L30 30M70-30L88 30M-112-10H112M-120 12H120", WHITE + "70", 9)
        return pen.centered(270, 84, pen.faint(0.6, path("M-110-36H110L130 36H-130Z", color, 3), checks))

    lights = (TEAL, GOLD, m.PINK, BLUE)
    crowd = "".join(
        at(x, 22 + x % 3 * 6, fan(lights[x % 4]), flip=x > 0) for x in (-470, -401, -335, -268, 265, 331, 402, 468)
    )
    field = avenue(
        Look(look.ROSY_DUSK, look.SPRING, look.PETALS),
        "#6c5468",
        (-1240, -720, 720, 1240),
        outdoors.city(-130, 110, 0.15) + outdoors.water(-130, 0, "#b078a8", "#5a6cb0") + street.railing() + stage,
        "".join(
            at(x, y, note(color), turn=x / 14)
            for x, y, color in ((-400, -220, GOLD), (-330, -330, TEAL), (340, -300, CORAL), (430, -180, BLUE))
        ),
        hanok.festoon(-400, *lights) + crowd,
        put(street.snack_truck(), -980, y=36, scale=0.8) + put(street.tent(TEAL), 980, y=36, scale=0.9),
    )
    field.lay("picnic", picnic(CORAL), field.along(-0.2, 7.2, -2.9))
    field.lay("other_picnic", picnic(BLUE), field.along(-1.3, 7.2, 1.9))
    field.light(TEAL, -170)
    field.light(m.PINK, 170)
    return field


def lantern_night():
    panes = "".join(f"M{x} 0V-130" for x in range(-270, 271, 30)) + "M-290-66H290"
    glass = fade("#fff0c4", "#8ad0a8")
    wings = path("M-290 0V-130L-230-186H230L290-130V0Z", glass) + line(panes + "M-290-130H290", WHITE, 4)
    nave = path("M-90 0V-210L0-290L90-210V0Z", glass) + line(
        "M-45 0V-248M0-130V-286M45 0V-248M-90-210H90M-90-130H90", WHITE, 4
    )
    frond = path("M0 0Q26-34 58-6Q28-14 0 0Z", hanok.JADE, 0)
    fronds = "".join(at(0, -86, frond, turn=turn) for turn in (-50, -12, 26))
    palms = pen.faint(0.7, put(line("M0-4V-86", hanok.JADE, 7) + pen.mirrored(fronds), -225, -140, 140, 225, scale=0.9))
    door = hanok.archway(64, 104, shaded(hanok.JADE))
    glasshouse = glow(0, -130, 480, 280, WINDOW_LIGHT, 0.55) + wings + palms + nave + door
    lanterns = (-960, -420, 380, 920)
    field = avenue(
        Look(look.STARLIGHT, look.SPRING, look.PETALS),
        "#544868",
        (-1200, -680, 680, 1200),
        outdoors.woods(-170, 56, "#282c58")
        + put(hanok.hall(3, 1), -940, 940, y=-70)
        + hanok.wall(60, "#77789c")
        + glasshouse,
        hanok.festoon(-360, CORAL, GOLD, BLUE) + put(hanok.silk_lantern(), *lanterns, y=40, scale=0.85),
    )
    field.light(m.ORANGE, 0, *lanterns)
    for name, color, y, start in (("rose", m.PINK, -0.3, -1.8), ("amber", GOLD, -1.4, 1.8)):
        petals = pen.around(8, line("M0-40Q44-96 0-150Q-44-96 0-40", color, 7)) + disc(0, 0, 22, color, 0)
        field.lay(name, pen.centered(320, 140, pen.faint(0.4, pen.squashed(0.42, petals))), field.along(y, 7.2, start))
        field.pools(color, field.along(y, 7.2, start))
    return field


PLACES = {6: stone_wall_walk, 13: island_concert, 21: lantern_night}
