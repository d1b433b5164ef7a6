"""What moves in the town or is stepped on, and the badges of the rankings."""

from palette import CORAL, GOLD, NIGHT, TEAL, darker, lighter

from ..scenery import beyond
from ..scenery import motifs as m
from ..scenery.field import prop
from ..scenery.pen import WHITE, around, at, box, centered, circle, cord, disc, fade, glow, icon, lettering, line
from ..scenery.pen import mirrored, oval, path, shaded, shine, squashed, star

MEDAL_SIZE = 112
MACHINES = {1: "#4f9be8", 10: "#e8607a", 50: "#f0a42e"}  # their colours, by their draws
METALS = (GOLD, m.STEEL, "#e39a66")


def vending_machine(color, draws):
    prizes = (m.gold_coin(), m.crystal("#63b7ff"), m.crystal())
    reels = "".join(
        box(x - 17, -166, 34, 58, 6, fade(WHITE, "#c8d2ee"), 3) + at(x, -137, prize, scale=0.33)
        for x, prize in zip((-36, 0, 36), prizes)
    )
    return prop(
        190,
        250,
        78,
        cord("M66-110H80V-160", m.STEEL, 5, 3) + disc(80, -166, 11, shaded(m.RED), 3),
        path("M-68 2V-200Q-68-244 0-244Q68-244 68-200V2Z", shaded(color), 5),
        box(-50, -222, 100, 42, 14, NIGHT, 3) + lettering(0, -190, f"×{draws}", 31, lighter(GOLD)),
        box(-59, -173, 118, 72, 9, GOLD, 3),
        reels,
        box(-72, -92, 144, 26, 8, shaded(lighter(color, 0.3))),
        *(oval(x, -80, 11, 6, button, 2) for x, button in ((-36, TEAL), (0, GOLD), (36, CORAL))),
        box(-42, -50, 84, 32, 8, NIGHT, 3) + oval(-8, -25, 13, 5, GOLD, 2) + oval(12, -27, 13, 5, GOLD, 2),
        shine("M-57-200Q-56-222-38-230"),
    )


def pad(radius, color):
    """A ring of light before a door, with an arrow that points in."""
    ring = glow(0, 0, radius + 24, radius + 24, color, 0.45) + disc(0, 0, radius, color + "30", 0)
    ring += line(circle(radius), lighter(color, 0.3), 8) + line("M-30 26L0-22L30 26", lighter(color, 0.6), 13)
    return centered(2 * radius + 50, radius + 20, squashed(0.4, ring))


def summoning_circle():
    horns = mirrored(path("M26-46Q66-58 62-104Q96-50 52-14Z", CORAL, 0))
    face = horns + disc(0, 6, 62, CORAL, 0) + mirrored(path("M10 6L44-14Q46 22 10 18Z", NIGHT, 0))
    rings = glow(0, 0, 260, 260, CORAL, 0.5) + disc(0, 0, 206, "#2a1838c0", 0) + line(circle(206), CORAL, 9)
    rings += line(circle(156), CORAL + "a0", 4) + around(12, path("M-11-170L0-196L11-170Z", GOLD, 0))
    return centered(524, 264, squashed(0.5, rings, at(0, 10, face, scale=1.1)))


def whirl():
    """It is turned, so its glow is cut round."""
    cut = f'<clipPath id="whirl"><path d="{circle(112)}"/></clipPath>'
    return centered(226, 226, cut, f'<g clip-path="url(#whirl)">{beyond.portal(104, TEAL)}</g>')


def medal(place):
    """The layout writes on it."""
    metal = METALS[place - 1]
    ribbons = mirrored(path("M6 20L20 48L27 37L39 40L26 12Z", shaded(m.RED), 2.5))
    rosette = path(star(14, 43, 37), shaded(darker(metal, 0.1)), 2.5) + disc(0, 0, 33, shaded(metal), 2)
    return icon(MEDAL_SIZE, ribbons, at(0, -4, rosette, shine("M-26-10Q-22-23-10-27", 3)))


def moving_parts():
    return {
        **{f"machine{draws}": vending_machine(color, draws) for draws, color in MACHINES.items()},
        "whirl": whirl(),
        "pad": pad(104, TEAL),
        "small_pad": pad(62, GOLD),
        "summoning_circle": summoning_circle(),
    }
