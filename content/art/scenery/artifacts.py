"""The artifacts, which are trophies of mutants and of raids, and their pieces: the same things, each on a shard."""

from palette import BLUE, CORAL, DUSK, GOLD, GREEN, INK, LINE, TEAL, VIOLET, darker, lighter

from . import motifs as m
from .pen import WHITE, around, at, box, centered, cord, disc, fade, faint, glow, icon, line, mirrored, oval, path
from .pen import shaded, shine, star

SIZE = 192
PIECE_SIZE = 96
SHARD = "M-40-30L-6-46L12-36L42-38L46 6L34 20L38 42L-12 46L-24 34L-46 28Z"
HIDE = "M-10-42H10L16-28L38-36L42-22L26-10Q32 6 26 16L42 30L34 42L14 32L0 45L-14 32L-34 42L-42 30L-26 16Q-32 6-26-10L-42-22L-38-36L-16-28Z"


def horn(color, rings):
    return path("M-34 28Q-30-26 34-42Q4-12 10 34Q-12 44-34 28Z", shaded(color)) + line(rings, darker(color, 0.45), 3)


def claw(x, turn):
    return at(x, 0, path("M-9 26Q-16-14 12-42Q4-8 10 26Z", shaded(m.STEEL)), turn=turn)


def cuff(x, y):
    return at(x, y, m.ring(17, m.STEEL, 6), box(-8, -27, 16, 14, 3, GOLD, 3))


# By their index. The last of each category grows on powder, and has no pieces.
BASIC = [
    path(HIDE, shaded("#b9794a"))
    + "".join(oval(x, y, 6, 5, darker(VIOLET, 0.3), 0) for x, y in ((-10, -14), (11, -4), (-8, 8), (8, 20))),
    at(0, 2, horn(m.PAPER, "M-28 8Q-10 18 6 12M-18-12Q-4-4 9-6"), shine("M-22 6Q-16-14 2-26"), scale=0.85),
    path("M-24-28Q-30 16 14 45Q6 6 22-28Z", shaded(WHITE))
    + path("M-34-24Q-36-44-14-40Q0-48 12-40Q34-44 32-24Q16-16 0-24Q-18-16-34-24Z", shaded(m.PINK))
    + m.sparkle(26, 16, 12, GOLD),
    claw(-22, -14) + claw(0, 0) + claw(22, 14) + box(-40, 18, 76, 24, 12, shaded(GREEN)),
    path("M-38 36Q-44-14-14-42Q-8-24 10-32Q12-12 32-14Q26 4 44 12Q26 20 30 38Z", shaded(TEAL))
    + line("M-32 32L-14-34M-32 32L8-26M-32 32L28-10M-32 32L36 13", darker(TEAL, 0.5), 3),
    mirrored(path("M28-18L46-26L36-2L47 6L32 20Z", m.PAPER))
    + path("M0-42Q38-38 36 0Q32 32 0 45Q-32 32-36 0Q-38-38 0-42Z", shaded(VIOLET))
    + line("M-35-12Q0 4 35-12M-31 14Q0 28 31 14M0-42V44")
    + shine("M-25-22Q-20-32-10-34"),
    cord("M-32 34Q22 44 0 6Q-16-22 16-22", CORAL, 13)
    + line("M-14 29L-12 43M0 22L13 28M-9 2L4-4", darker(CORAL, 0.5), 3)
    + path("M10-42L46-26L16 0L19-21Z", shaded(m.PAPER)),
    cord("M-26 30C-52-30 20-52 30-12C36 14 4 22 2 2", "#d9b56a", 17)
    + line("M-41 4L-22 4M-30-26L-16-14M2-41L0-22M32-26L16-16M34 10L20 0", m.WOOD, 3)
    + oval(-26, 33, 15, 8, m.WOOD),
    cord("M-30-32L18-16L-6 24", CORAL, 14)
    + disc(18, -16, 13, shaded(GOLD))
    + "".join(at(-6, 24, path("M-7 0L0 24L7 0Z", m.PAPER, 3), turn=turn) for turn in (70, 15, -50))
    + disc(-6, 24, 10, CORAL),
    disc(0, 0, 40, shaded(WHITE))
    + line("M-38 8L-26 4M30 24L22 16M28-26L20-18", CORAL, 3)
    + disc(-2, 0, 23, shaded(GOLD))
    + oval(-2, 0, 6, 18, INK, 0)
    + disc(-12, -10, 5, WHITE, 0),
    cord("M-22-10Q-24-42 2-36Q24-34 22-18", "#8a93b5", 4) + cuff(-23, 20) + cuff(23, 10),
    glow(0, 0, 50, 50, BLUE)
    + path(star(9, 45, 31), shaded(BLUE))
    + disc(0, 0, 27, lighter(BLUE, 0.6), 0)
    + at(0, 0, m.bolt(), scale=0.62),
    m.crystal("#e06ad0") + m.sparkle(32, -28, 11),
    at(0, 0, horn(m.RED, "M-28 8Q-10 18 6 12"), path("M-18-12L-38-34L-4-26Z", m.RED), flip=True)
    + box(-14, 26, 52, 15, 6, GOLD),
    path("M-30-32L0-44L32-30L38 30L22 42H-26L-38 26Z", shaded("#8a93b5"))
    + at(0, 0, box(-14, -34, 28, 68, 2, GOLD, 3), line("M-7-22H7M0-26V-8M-7-2H7L-7 12H7M0 16V26", m.RED, 3.5), turn=8),
    glow(0, 0, 50, 50, TEAL)
    + path("M0-45L34-18L26 26L0 45L-26 26L-34-18Z", shaded(TEAL))
    + path("M0-22L17-8L12 16L0 24L-12 16L-17-8Z", lighter(TEAL, 0.7), 0)
    + m.sparkle(-14, -20, 12),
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
    path("M-42-6L0-24L42-6V24L0 44L-42 24Z", shaded("#8a93b5"))
    + line("M-42-6L0 12L42-6M0 12V44")
    + glow(0, -18, 36, 32, VIOLET)
    + oval(0, -22, 15, 22, shaded(VIOLET))
    + oval(0, -22, 7, 13, WHITE, 0),
]


def piece(color, thing):
    shard = path(SHARD, fade(darker(color, 0.25), darker(color, 0.6)))
    return icon(PIECE_SIZE, shard, at(0, 0, thing, scale=0.72))


def drawings():
    rays = faint(0.12, around(12, path("M0 0L-11-108H11Z", GOLD, 0)))
    pictures = {"artifact_halo": centered(320, 220, glow(0, 0, 160, 110, VIOLET, 0.5), rays)}
    for prefix, color, things in (("", LINE, BASIC), ("raid_", CORAL, RAID)):
        for number, thing in enumerate(things, 1):
            pictures[f"{prefix}artifact_{number}"] = icon(SIZE, thing)
            if number < len(things):
                pictures[f"{prefix}artifact_pice_{number}"] = piece(color, thing)
    return pictures
