"""The pieces of the artifacts: things from the office, each on a shard."""

from palette import BLUE, CORAL, DUSK, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from . import motifs as m
from .pen import WHITE, at, box, cord, disc, fade, icon, line, mirrored, oval, path, shaded, shine

SIZE = 96
SHARD = "M-40-30L-6-46L12-36L42-38L46 6L34 20L38 42L-12 46L-24 34L-46 28Z"


def pencil(color, tip):
    point = path("M-10 24H10L0 48Z", m.PAPER) + path("M-4 39H4L0 48Z", tip, 0)
    return at(0, 0, point, box(-10, -46, 20, 70, 4, shaded(color)), line("M-10-30H10"), turn=45)


def ruled(left, top, width, count):
    return line("".join(f"M{left} {top + 13 * row}h{width}" for row in range(count)), "#8a93b5", 4)


# By their index; the last artifact of each kind has no pieces, and is not here.
BASIC = [
    box(-42, -28, 84, 58, 6, shaded(m.PAPER)) + line("M-40-25L0 6L40-25") + disc(0, 6, 11, GOLD, 3),
    pencil(m.RED, m.RED),
    box(-42, 18, 84, 16, 6, m.STEEL)
    + box(-4, -8, 12, 26, 0, m.STEEL)
    + path("M-40 18L-34-4L36-36Q46-26 38-16L-22 18Z", shaded(BLUE)),
    disc(0, 0, 40, shaded(GOLD)) + m.eyes(0, -10, 14, 6) + line("M-20 14Q0 24 20 14"),
    box(-46, -26, 92, 52, 8, shaded(m.STEEL))
    + "".join(box(x, y, 11, 9, 2, DUSK, 0) for x in range(-36, 36, 15) for y in (-17, -4))
    + box(-22, 10, 44, 8, 2, DUSK, 0),
    m.book(m.WOOD, box(-16, -14, 32, 20, 3, m.PAPER, 3)),
    path("M-8-26H8L20 26L0 46L-20 26Z", shaded(GREEN)) + path("M-15-44H15L8-24H-8Z", GREEN) + m.sparkle(0, 12, 12),
    pencil(GOLD, INK),
    line("M-10-26q-8-9 0-18M10-26q-8-9 0-18", WHITE, 5)
    + path("M-30-12H30L21 42H-21Z", shaded(WHITE))
    + oval(0, -12, 30, 8, m.WOOD)
    + line("M-23 16H23", CORAL, 8),
    disc(-16, -14, 19, shaded(m.PINK))
    + at(18, -16, box(-11, -22, 22, 44, 4, m.ORANGE), turn=18)
    + box(-42, -4, 84, 42, 5, shaded(m.WOOD))
    + box(-14, 11, 28, 10, 5, GOLD, 3),
    cord("M-24-38V4A24 24 0 0 0 24 4V-38", m.RED, 18) + mirrored(box(13, -46, 22, 20, 2, m.STEEL)),
    cord("M12 12L36 36", m.WOOD, 10)
    + disc(-10, -10, 31, GOLD)
    + disc(-10, -10, 22, lighter(BLUE), 3)
    + shine("M-23-13Q-21-22-12-24"),
    mirrored(disc(26, -28, 13, GOLD)) + disc(0, 4, 37, CORAL) + disc(0, 4, 27, WHITE, 0) + line("M0-14V4L14 12"),
    path("M-28-42H28V42L19 34L9 42L0 34L-9 42L-19 34L-28 42Z", WHITE) + ruled(-16, -26, 32, 4),
    cord("M-16-18V-34H16V-18", m.WOOD, 5)
    + box(-42, -20, 84, 58, 9, shaded(VIOLET))
    + line("M-42 4H42")
    + box(-8, -3, 16, 16, 3, GOLD, 3),
]
RAID = [
    cord("M-30-40V44", m.STEEL, 5) + path("M-27-38Q-8-46 6-36T42-36V8Q22 18 6 8T-27 6Z", shaded(TEAL)),
    box(-26, 6, 14, 32, 4, DUSK)
    + path("M-40-12H-20L30-36V34L-20 12H-40Z", shaded(WHITE))
    + oval(30, -1, 11, 36, CORAL),
    path("M-34 24Q-26-34 38-42Q6-14 12 38L0 28L-10 40L-20 26Z", shaded(m.PAPER)) + line("M-22-2L8 10M-8-22L14-12"),
    box(-43, -34, 86, 68, 4, WHITE)
    + box(-35, -26, 70, 44, 2, BLUE, 0)
    + "".join(disc(x, 4, 11, color, 3) for x, color in ((-21, GREEN), (21, m.PINK), (0, m.PAPER))),
]


def piece(color, thing):
    return icon(SIZE, path(SHARD, fade(darker(color, 0.25), darker(color, 0.6))), at(0, 0, thing, scale=0.72))


def drawings():
    return {
        **{f"artifact_pice_{number}": piece(BLUE, thing) for number, thing in enumerate(BASIC, 1)},
        **{f"raid_artifact_pice_{number}": piece(CORAL, thing) for number, thing in enumerate(RAID, 1)},
    }
