"""Things that recur among the icons, each drawn around the origin to fill about 90 by 90."""

from palette import BLUE, CORAL, GOLD, INK, TEXT, VIOLET, darker, lighter

from .pen import WHITE, at, box, circle, cord, disc, fade, line, oval, path, shaded, shine, star, twinkle

STEEL = "#cfdcf0"
WOOD = "#9a6a3f"
PAPER = "#fff1d0"
ORANGE = "#ff9a4d"
PINK = "#f7a3c5"
RED = "#e8475a"

BOLT = "M12-44L-28 6H-5L-14 44L28-12H4Z"
FLAME = "M2-44C8-24 32-14 32 12A32 32 0 0 1-32 12C-32 0-26-10-19-17C-17-9-14-6-10-4C-13-20-8-34 2-44Z"
MOON = "M10-41A42 42 0 1 0 41 14A33 33 0 0 1 10-41Z"


def sword(blade=STEEL, guard=GOLD):
    """Points up."""
    return (
        box(-5, 24, 10, 24, 3, WOOD)
        + path("M0-56L11-41V23H-11V-41Z", blade)
        + path("M0-52L-9-40V21H0Z", WHITE + "90", 0)
        + box(-21, 19, 42, 11, 5, guard)
        + disc(0, 49, 6, guard)
    )


def coin(color, emblem):
    return (
        disc(0, 0, 41, shaded(color))
        + disc(0, 0, 30, darker(color, 0.2), 0)
        + emblem
        + shine("M-33-12A35 35 0 0 1-14-32")
    )


def gold_coin():
    return coin(GOLD, line("M-18-13L-9 15L0-10L9 15L18-13", PAPER, 6) + line("M-22 0H22", PAPER, 4))


def crystal(color=VIOLET):
    return (
        path("M-8 40L-36 12L-39-14L-16-6Z", darker(color, 0.15))
        + path("M8 40L37 18L41-4L18 0Z", darker(color, 0.15))
        + path("M0-45L21-20L15 41H-15L-21-20Z", shaded(color))
        + path("M0-41L-18-19L-13 39H0Z", WHITE + "55", 0)
        + shine("M-11-18L-3-28")
    )


def flame(color):
    return path(FLAME, shaded(color)) + at(0, 18, path(FLAME, lighter(color, 0.7), 0), scale=0.5)


def bolt(color=GOLD):
    return path(BOLT, fade(lighter(color, 0.6), color))


def sparkle(x, y, radius, color=WHITE):
    return at(x, y, path(twinkle(radius), color, 0))


def gift(color, ribbon):
    return (
        cord("M0-20C-34-22-22-52 0-22C22-52 34-22 0-20", ribbon, 6)
        + box(-32, -6, 64, 47, 7, shaded(darker(color, 0.1)))
        + box(-39, -20, 78, 20, 6, shaded(color))
        + box(-8, -20, 16, 61, 2, ribbon)
        + shine("M-31-12H-20")
    )


def ticket(color, emblem):
    outline = "M-43-25H43V-9A9 9 0 0 0 43 9V25H-43V9A9 9 0 0 0-43-9Z"
    holes = line("M21-18v5m0 8v10m0 8v5", darker(color, 0.45), 3)
    return at(0, 0, path(outline, shaded(color)), holes, at(-8, 0, emblem), shine("M-36-18H-24"), turn=-18)


def chest():
    return (
        box(-40, -4, 80, 40, 6, shaded(WOOD))
        + path("M-40 0V-12Q-40-34-18-34H18Q40-34 40-12V0Z", shaded(lighter(WOOD, 0.15)))
        + box(-30, -33, 10, 69, 2, GOLD, 3)
        + box(20, -33, 10, 69, 2, GOLD, 3)
        + box(-9, -9, 18, 22, 5, GOLD)
        + disc(0, 1, 3, INK, 0)
    )


def trophy():
    return (
        cord("M-22-28H-38Q-38-2-16 0M22-28H38Q38-2 16 0", GOLD, 5)
        + box(-6, 8, 12, 22, 0, darker(GOLD, 0.15))
        + path("M-25-40H25V-14A25 26 0 0 1-25-14Z", shaded(GOLD))
        + box(-22, 28, 44, 14, 4, WOOD)
        + at(0, -16, path(star(5, 13, 6), PAPER, 0))
    )


def shirt(color=TEXT):
    return (
        path("M-14-36L-44-20L-36 2L-25-2V39H25V-2L36 2L44-20L14-36Z", shaded(color))
        + path("M0-24L9 16L0 28L-9 16Z", CORAL, 3)
        + path("M-14-37L0-25L14-37L18-22L8-16L0-25L-8-16L-18-22Z", WHITE, 3)
    )


def shield(color=BLUE):
    outline = "M0-43Q18-32 37-32C39 6 28 31 0 44C-28 31-39 6-37-32Q-18-32 0-43Z"
    return path(outline, shaded(STEEL)) + at(0, 0, path(outline, shaded(color), 0), scale=0.72)


def book(color, emblem):
    return (
        box(-32, -30, 66, 72, 8, PAPER)
        + path("M-34 34V-32Q-34-42-24-42H34V27H-24Q-34 27-34 34Z", shaded(color))
        + line("M-22-40V26", darker(color, 0.4), 3)
        + at(6, -8, emblem)
    )


def eyes(x, y, gap, height=7):
    return oval(x - gap, y, height * 0.6, height, INK, 0) + oval(x + gap, y, height * 0.6, height, INK, 0)


def ring(radius, color, width):
    return cord(circle(radius), color, width)
