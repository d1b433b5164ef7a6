"""Draws AtlasDice and AtlasRoulette: the die with its board and token, and the wheel with its rim and pointer."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery import motifs as m
from art.scenery.pen import WHITE, around, at, box, centered, circle, disc, fade, faint, glow, icon, line, path, polar
from art.scenery.pen import publish, shaded, shine, star
from command_line import output_folder
from palette import CORAL, DUSK, GOLD, INK, NIGHT, SLATE, TEAL, TEXT, VIOLET, darker, lighter, mix

DIE_SIZE = 200
TOKEN_SIZE = 120
BOARD_WIDTH, BOARD_HEIGHT = 772, 456
WHEEL_SIZE = 720
RIM_SIZE = 800
SLICES = 10

CORNERS = [(-19, -19), (19, 19), (19, -19), (-19, 19)]
MIDDLE = [(0, 0)]
PIPS = [MIDDLE, CORNERS[:2], CORNERS[:2] + MIDDLE, CORNERS, CORNERS + MIDDLE, CORNERS + [(-19, 0), (19, 0)]]
SKYLINE = (70, 120, 90, 150, 60, 110, 135, 80, 100, 160, 75, 125)


def die(pips):
    radius, color = (12, m.RED) if len(pips) == 1 else (7.5, SLATE)
    spots = (disc(x, y - 3, radius, color, 0) for x, y in pips)
    return icon(DIE_SIZE, box(-42, -40, 84, 86, 18, "#a9b6dc", 3), box(-42, -45, 84, 84, 18, fade(WHITE, "#dbe3fa"), 3), *spots)


def token():
    """A pin, in whose head the layout puts the hero's face."""
    pin = path("M0 47Q-38 16-38-9A38 38 0 1 1 38-9Q38 16 0 47Z", shaded(GOLD))
    return icon(TOKEN_SIZE, pin, disc(0, -9, 30, lighter(SLATE, 0.25), 3))


def board():
    """The city at night, in the middle of the cells."""
    left, bottom = -BOARD_WIDTH / 2, BOARD_HEIGHT / 2
    houses, windows = [], []
    for number, height in enumerate(SKYLINE):
        x = left + 16 + 62 * number
        houses.append(box(x, bottom - 4 - height, 56, height, 5, NIGHT, 0))
        windows += [
            box(x + 11 + 20 * (floor % 2), bottom + 10 - height + 15 * floor, 11, 9, 2, GOLD, 0)
            for floor in range(height // 15 - 1)
            if (number + floor) % 3 == 0
        ]
    stars = (m.sparkle(x, y, size) for x, y, size in ((-320, -160, 10), (-60, -190, 7), (90, -170, 6), (330, -60, 8)))
    sky = box(left + 2, 2 - bottom, BOARD_WIDTH - 4, BOARD_HEIGHT - 4, 22, fade(mix(DUSK, VIOLET, 0.12), mix(DUSK, TEAL, 0.35)))
    moon = at(320, -165, path(m.MOON, m.PAPER, 0), scale=0.7)
    return centered(BOARD_WIDTH, BOARD_HEIGHT, sky, glow(-180, 0, 190, 190, TEAL, 0.4), faint(0.6, *stars, moon), *houses, faint(0.5, *windows))


def wheel():
    """The first slice stands at the top."""
    half = 180 / SLICES
    wedge = "M0 0L{:.2f} {:.2f}A49 49 0 0 1 {:.2f} {:.2f}Z".format(*polar(49, -half), *polar(49, half))
    colors = (darker(VIOLET, 0.45), darker(TEAL, 0.55))
    slices = (at(0, 0, path(wedge, fade(colors[i % 2], darker(colors[i % 2], 0.4)), 0), turn=2 * half * i) for i in range(SLICES))
    return icon(WHEEL_SIZE, *slices, around(SLICES, line("M0 0V-49", INK, 1.1), line("M0 0V-49", GOLD, 0.45), start=half))


def rim():
    lamps = around(2 * SLICES, glow(0, -46.3, 3, 3, WHITE, 0.8), disc(0, -46.3, 1.3, m.PAPER, 0.4), start=90 / SLICES)
    ring = path(circle(49.3) + circle(43.4), shaded(GOLD), 0.7)
    hub = disc(0, 0, 11, shaded(GOLD), 0.7) + disc(0, 0, 8, shaded(m.RED), 0.6) + path(star(5, 6, 2.8), m.PAPER, 0)
    return icon(RIM_SIZE, ring, lamps, hub)


def pointer():
    return icon(TOKEN_SIZE, path("M0 46L-27-10A28 28 0 1 1 27-10Z", shaded(CORAL)), disc(0, -21, 11, TEXT, 3), shine("M-20-24Q-19-33-12-38"))


if __name__ == "__main__":
    folder = output_folder() / "atlas"
    dice = {f"die{len(pips)}": die(pips) for pips in PIPS}
    publish(folder, "AtlasDice", {**dice, "token": token(), "board": board()})
    publish(folder, "AtlasRoulette", {"wheel": wheel(), "rim": rim(), "pointer": pointer()})
