"""What the great bosses throw, and the marks that warn of it.

A mark is the very ground that is hit: a hero whose feet are outside it is safe. It fills up until the blow falls.
"""

import random

from palette import BLUE, GOLD, INK, VIOLET, darker, lighter

from ..effects.strokes import ORANGE, WHITE, YELLOW, faded, halo, hoop, neon, on_oval, zigzag
from ..figures.shapes import box, disc, flame, glow, join, line, oval, patch, polygon
from .bosses import BONE, GOBLIN, MUTANT, spike

DANGER = "#ff3b4e"
# Radii in art pixels.
SPOT, PATCH, QUAKE, LANE = (140, 90), (260, 180), (400, 250), (650, 130)


def ring(radii):
    return patch(oval(0, 0, *radii, DANGER), 0.2) + hoop(*radii, INK, 13, 0.5) + hoop(*radii, DANGER, 7) + hoop(*radii, WHITE, 2, 0.8)


def lane():
    rx, ry = LANE
    arrows = join(line(f"M{x + 40} -60 L{x - 20} 0 L{x + 40} 60", DANGER, 16, 0.75) for x in range(-540, 600, 180))
    return box(-rx, -ry, rx, ry, 24, DANGER, paint="flat", width=0, opacity=0.2) + box(-rx, -ry, rx, ry, 24, None, stroke=DANGER, width=7) + arrows


def sight(color):
    return halo(84, 54, color, 6) + join(neon([on_oval(60, 38, turn), on_oval(116, 74, turn)], color, 7) for turn in range(0, 360, 90))


def cracks(radii, color):
    dice = random.Random(radii[0])
    return join(neon(zigzag(dice, (0, 0), on_oval(*radii, turn + dice.uniform(-10, 10)), 5, 16), color, 6) for turn in range(0, 360, 40))


def nails(hide):
    return join(spike(length, 22, hide.horn, x / 300).at(x, y) for x, y, length in ((-30, -24, 190), (44, -18, 160), (-76, 8, 120), (84, 14, 110), (4, 24, 230)))


def ball(color):
    return glow(0, 0, 100, 100, color, 0.8) + patch(disc(0, 0, 50, darker(color, 0.8))) + halo(52, 52, color, 7) + patch(oval(0, 0, 9, 32, lighter(color, 0.6)))


def meteor(color):
    rock = polygon([on_oval(54 - 9 * (turn % 80 == 0), 52, turn) for turn in range(0, 360, 40)], "#3a2a3c", inner=neon([(-40, -10), (-8, 4), (6, 34), (14, -2), (40, -20)], color, 5))
    return faded(patch(flame(color)), 0.9).scaled(5, 8).at(0, 66) + rock


def drawings():
    pictures = {
        "spot": ring(SPOT),
        "patch": ring(PATCH),
        "quake": ring(QUAKE),
        "lane": lane(),
        "fill": patch(oval(0, 0, *SPOT, DANGER), 0.42),
        "laneFill": patch(box(-100, -20, 100, 20, 0, DANGER), 0.35),
        "clawSign": join(line(f"M{x + 12} -30 L{x - 12} 30", WHITE, 9, 0.85) for x in (-30, 0, 30)),
        "fallSign": line("M0 -34 L0 26 M-28 2 L0 30 L28 2", WHITE, 10, 0.85),
        "shockSign": patch(polygon([(14, -56), (-32, 8), (-4, 8), (-14, 56), (32, -10), (4, -10)], YELLOW), 0.9),
        "sight": sight(VIOLET),
        "cracks": cracks(PATCH, YELLOW),
        "scorch": cracks(SPOT, ORANGE),
        "rubble": polygon([(-18, -8), (2, -18), (20, -2), (8, 16), (-14, 12)], darker(BONE, 0.55)),
        "bolt": neon(zigzag(random.Random(5), (0, 0), (10, -760), 10, 44), GOLD, 22),
    }
    for suffix, hide, fire in (("", MUTANT, ORANGE), ("2", GOBLIN, BLUE)):
        pictures[f"nails{suffix}"] = nails(hide)
        pictures[f"ball{suffix}"] = ball(hide.light)
        pictures[f"meteor{suffix}"] = meteor(fire)
        pictures[f"fire{suffix}"] = faded(patch(flame(darker(hide.light, 0.15))), 0.85).scaled(4.6, 6).turned(90).at(-110, 0)
    return {name: art.part() for name, art in pictures.items()}
