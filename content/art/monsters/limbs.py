"""Bodies and limbs that several kinds share."""

from palette import darker

from ..figures.shapes import THIN, Art, box, disc, line, oval, patch, path
from .anatomy import Body
from .paint import PINK

DROP = Body("M0 -80 C32 -80 48 -46 50 -16 Q50 2 0 2", 50, 80)
BALL = Body("M0 -84 C28 -84 46 -62 46 -38 C46 -10 26 0 0 0", 46, 84, 9, True)
LOAF = Body("M0 -68 C36 -68 52 -54 52 -24 Q52 0 0 0", 52, 68, 6, True)
PEAR = Body("M0 -88 C26 -88 38 -72 40 -54 C56 -24 48 0 0 0", 45, 88, 7, True)


def belly(color):
    return patch(oval(-8, -4, 28, 22, color))


def pointed_ears(color, spread, height, lining=PINK):
    ear = path("M-15 10 Q-8 -14 8 -22 Q20 -4 15 20 Z", color, inner=patch(oval(4, -2, 5, 11, lining)))
    return ear.at(spread, -height).paired()


def round_ears(color, spread, height, lining):
    return disc(spread, -height, 13, color, inner=patch(disc(spread, -height, 6.5, lining))).paired()


def band(top, bottom, color):
    """Across a body, as part of its pattern."""
    return box(-90, top, 90, bottom, 0, color, width=THIN)


def brush(color, tip, rings=Art()):
    """A bushy tail. It grows from the origin straight up, 64 long."""
    end = patch(path("M-20 -42 L-8 -48 L-2 -41 L5 -48 L20 -42 L20 -70 L-20 -70 Z", tip))
    return path("M-4 0 C-24 -24 -16 -50 2 -64 C20 -44 22 -22 4 0 Z", color, inner=rings + end)


def eye_bumps(color, spread, height):
    return disc(spread, -height, 16, color, width=5).paired()


def seams(d, color):
    return line(d, darker(color, 0.32), THIN)
