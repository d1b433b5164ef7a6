"""What leaks through from the other side: portals, crystals and floating rock."""

from palette import darker, lighter

from . import motifs as m
from .outdoors import ROCK
from .pen import WHITE, around, at, circle, disc, fade, glow, line, path, shaded


def portal(radius, color):
    """Around its origin."""
    arms = around(5, line("M0-12Q50-30 52-74", lighter(color, 0.6) + "b0", 7))
    whirl = disc(0, 0, 100, fade(darker(color, 0.7), darker(color, 0.3)), 0) + glow(0, 0, 84, 84, color) + arms
    rim = line(circle(100), color, 12) + line(circle(100), lighter(color, 0.8), 4)
    return at(0, 0, glow(0, 0, 170, 170, color, 0.8), whirl, glow(0, 0, 36, 36, WHITE), rim, scale=radius / 100)


def crystals(color):
    return glow(0, -40, 90, 80, color, 0.5) + at(0, -40, m.crystal(color))


def island(top, color=ROCK):
    """Its surface lies on the origin."""
    underside = path("M-130 0L-96 52L-60 60L-14 128L30 76L70 66L130 0Z", shaded(darker(color)))
    facets = line("M-60 60L-48 16M30 76L18 20M-14 122L-18 60", darker(color, 0.55), 3)
    return (
        underside
        + facets
        + path("M-134 0Q-130-16 0-16Q130-16 134 0Q100 20 60 12Q0 28-50 12Q-100 20-134 0Z", shaded(top))
    )
