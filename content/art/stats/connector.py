"""Each line of the connector is two pieces of a jigsaw: a colleague, and what knowing them is good for."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, lighter, mix

from ..scenery import motifs as m
from ..scenery.pen import WHITE, at, box, centered, disc, fade, line, mirrored, oval, path, shaded
from .emblems import EMBLEMS

# Both pieces are drawn in their place in the joined picture, so they fit when one lies on the other.
SIZE = (184, 116)
SEAM = "V-10C8-22 24-16 24 0S8 22 0 10V54"
LEFT_PIECE = f"M-74-54H0{SEAM}H-74Q-88 54-88 40V-40Q-88-54-74-54Z"
RIGHT_PIECE = f"M74-54H0{SEAM}H74Q88 54 88 40V-40Q88-54 74-54Z"

SKIN = "#ffd9b8"
DARK_HAIR, BROWN_HAIR, NAVY = "#3a2f4d", "#8a5636", "#34406e"
FRINGE = "M-27-6C-32-44 32-44 27-6Q20-12 14-22Q-6-10-27-6Z"
GLASSES = mirrored(disc(11, -3, 9, WHITE + "50", 3))


def cap(color, badge):
    return path("M-27-16C-28-48 28-48 27-16Z", shaded(color), 3) + box(-32, -20, 64, 8, 4, color, 3) + disc(0, -29, 5, badge, 2)


def colleague(jacket, tie, over, behind=""):
    return (
        behind
        + path("M-31 52Q-31 18 0 18Q31 18 31 52Z", shaded(jacket), 3)
        + path("M-10 19L0 40L10 19Z", WHITE, 2)
        + path("M0 23L5 29L0 45L-5 29Z", tie, 2)
        + oval(0, -6, 26, 26, SKIN, 3)
        + m.eyes(0, -2, 10, 5)
        + line("M-5 9Q0 13 5 9", INK, 2.5)
        + over
    )


# In the order of the rows "initConect": colour, colleague, stat.
LINES = [
    (CORAL, colleague(NAVY, CORAL, path(FRINGE, BROWN_HAIR, 3)), "atk"),
    (
        TEAL,
        colleague(TEXT, TEAL, GLASSES, mirrored(disc(25, -10, 11, m.STEEL, 3), disc(18, -26, 12, m.STEEL, 3))),
        "skillDmg",
    ),
    (
        BLUE,
        colleague(
            "#27407f",
            WHITE,
            path(FRINGE, DARK_HAIR, 3) + box(-27, -23, 54, 10, 3, WHITE, 3) + disc(0, -18, 3, m.RED, 0),
            disc(0, -38, 9, DARK_HAIR, 3),
        ),
        "basicDmg",
    ),
    (
        GOLD,
        colleague(
            m.PINK,
            GOLD,
            path(FRINGE, "#a8433f", 3) + mirrored(disc(26, 8, 4, GOLD, 2)),
            box(-33, -32, 66, 56, 24, "#a8433f", 3),
        ),
        "goldRatio",
    ),
    (
        GREEN,
        colleague(INK, INK, path(FRINGE, DARK_HAIR, 3) + mirrored(path("M0-9H23Q23 5 12 5Q3 5 0-6Z", INK, 2))),
        "criRate",
    ),
    (
        m.ORANGE,
        colleague(m.ORANGE, NAVY, cap(GOLD, GREEN) + mirrored(path("M0 4Q12 2 15 11Q6 13 0 8Z", BROWN_HAIR, 2))),
        "blessRate",
    ),
    (VIOLET, colleague(NAVY, GOLD, cap(NAVY, GOLD) + mirrored(line("M6 5H15", VIOLET, 2))), "soulRate"),
]


def drawings():
    pictures = {}
    for number, (color, person, stat) in enumerate(LINES):
        light = fade(lighter(color, 0.25), mix(color, NIGHT, 0.3))
        dark = fade(mix(color, NIGHT, 0.5), mix(color, NIGHT, 0.72))
        halves = (path(LEFT_PIECE, light) + at(-44, 1, person), path(RIGHT_PIECE, dark) + at(55, 0, EMBLEMS[stat], scale=0.6))
        pictures |= {f"ContentLine_conect{number}_{side}": centered(*SIZE, half) for side, half in enumerate(halves)}
    return pictures
