"""Auras and rings, which are seen only in lists."""

from typing import NamedTuple

from palette import GOLD, darker, lighter

from .shapes import THIN, WHITE, disc, flame, gem, glow, outlined_in, oval, patch, path, polygon, shine, sparkle, star
from .shapes import symmetric, wing
from .tones import STEEL

# Above the aura's middle; they are repeated around it.
MOTIFS = {
    "motes": lambda color: disc(0, -41, 9, color, width=THIN),
    "rays": lambda color: symmetric("M0 -56 L8 -26 L0 -16", color, width=THIN),
    "petals": lambda color: symmetric("M0 -54 Q24 -36 0 -12", color, width=THIN),
    "whirl": lambda color: path("M-12 -14 Q-20 -50 24 -48 Q0 -38 10 -16 Z", color, width=THIN),
    "flames": lambda color: flame(color).scaled(0.9).at(0, -19),
    "shards": lambda color: gem(0, 0, 9, color).scaled(1, 1.4).at(0, -41),
    "stars": lambda color: star(0, -42, 14, color, width=THIN),
    "bolts": lambda color: (
        polygon([(-5, -16), (-10, -38), (-2, -36), (-1, -58), (11, -30), (3, -32), (5, -16)], color, width=THIN)
    ),
}

CORES = {
    "orb": lambda color: disc(0, 0, 20, color, width=3.5) + shine("M-12 -4 Q-10 -11 -3 -13", 4),
    "flame": lambda color: flame(color).scaled(1.35).at(0, 24),
    "star": lambda color: star(0, 0, 27, color, waist=0.55, width=3.5) + sparkle(0, 0, 10),
    "gem": lambda color: gem(0, 0, 22, color),
}


class Aura(NamedTuple):
    core: str
    motif: str
    count: int
    rings: int = 0


AURAS = [
    Aura("orb", "motes", 6),
    Aura("flame", "petals", 3),
    Aura("star", "shards", 4),
    Aura("gem", "whirl", 5),
    Aura("orb", "rays", 8),
    Aura("flame", "stars", 5),
    Aura("star", "petals", 5),
    Aura("gem", "bolts", 6),
    Aura("orb", "petals", 6),
    Aura("flame", "whirl", 4),
    Aura("star", "motes", 10),
    Aura("gem", "flames", 4),
    Aura("orb", "whirl", 6),
    Aura("flame", "shards", 6, 1),
    Aura("star", "bolts", 5, 1),
    Aura("gem", "stars", 4, 1),
    Aura("orb", "stars", 7, 1),
    Aura("flame", "rays", 12),
    Aura("star", "flames", 5, 1),
    Aura("gem", "petals", 8, 1),
    Aura("orb", "flames", 7, 1),
    Aura("flame", "petals", 4, 2),
    Aura("star", "whirl", 8, 1),
    Aura("gem", "shards", 10, 2),
    Aura("orb", "bolts", 9, 2),
    Aura("flame", "stars", 8, 2),
    Aura("star", "rays", 10, 2),
    Aura("gem", "flames", 9, 2),
]


def aura(row, tones):
    art = glow(0, 0, 64, 64, tones.main, 0.85)
    for radius, color in [(41, tones.pale), (53, tones.trim)][: row.rings]:
        art += disc(0, 0, radius, None, width=3.5, stroke=color)
    art += MOTIFS[row.motif](lighter(tones.main, 0.25)).around(row.count)
    art += glow(0, 0, 38, 38, WHITE, 0.9) + CORES[row.core](lighter(tones.main, 0.75))
    return outlined_in(darker(tones.main, 0.78), art)


# The metal and the setting of each ring, which stands on the top of the band.
RINGS = [
    (STEEL, lambda color: oval(0, 0, 17, 10, color, width=4)),
    ("#d9935a", lambda color: disc(0, -5, 15, color, width=4) + shine("M-8 -7 Q-7 -12 -2 -13", 3.5)),
    (STEEL, lambda color: symmetric("M0 0 Q16 -18 34 -2 Q16 12 0 0", color, width=3.5) + gem(0, -6, 15, color)),
    (GOLD, lambda color: brilliant(color)),
    (GOLD, lambda color: star(0, -10, 31, GOLD, rays=8, waist=0.66, width=4) + gem(0, -10, 15, color)),
    (GOLD, lambda color: wing(WHITE).scaled(0.8).at(10, 2).paired() + brilliant(color) + sparkle(-18, -34, 9)),
]


def brilliant(color):
    facets = patch(symmetric("M0 -30 L7 -30 L11 -16 L0 10", lighter(color, 0.5)))
    facets += patch(symmetric("M0 -30 L30 -30 L30 -16 L0 -16", WHITE), 0.3)
    return symmetric("M0 -28 L15 -28 L25 -16 L0 10", color, width=4, inner=facets)


def ring(metal, setting, tones):
    band = disc(0, 0, 31, None, width=19) + disc(0, 0, 31, None, width=10.5, stroke=metal)
    return band + shine("M-31 4 Q-31 -12 -21 -22", 3.5) + setting(tones.main).at(0, -33)
