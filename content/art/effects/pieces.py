"""Small things that particles are made of. The white ones are there to be tinted."""

from palette import BLUE, CORAL, GOLD, INK, SLATE, TEAL, VIOLET, darker, lighter

from ..figures.shapes import THIN, box, disc, flame, gem, glow, join, line, oval, patch, path, polygon, shine, star
from ..figures.shapes import outlined_in, symmetric
from .strokes import ICE, ORANGE, PAPER, PINK, RED, STEEL, WHITE, YELLOW, blade, faded, halo, hoop, neon


def puff():
    lobes = ((-18, 8, 21), (17, 10, 22), (0, -13, 25), (0, 14, 22))
    return patch(
        join(disc(x, y, r, "#c4cbe6") for x, y, r in lobes) + join(disc(x - 2, y - 3, r - 4, WHITE) for x, y, r in lobes)
    )


def beam():
    """A shaft of light that stands on the origin and thins out upwards."""
    shafts = ((88, 380, 0.16), (68, 450, 0.2), (42, 510, 0.28), (16, 550, 0.6))
    return join(
        patch(symmetric(f"M0 {-high} Q{wide} {-high * 0.75} {wide} 0 Q{wide * 0.8} {wide / 4} 0 {wide / 4}", WHITE), opacity)
        for wide, high, opacity in shafts
    )


def sword(steel, guard, length=150, width=13):
    """Its point is at the origin and its hilt above."""
    ridge = patch(box(0, -length, width, 0, 0, darker(steel, 0.18)))
    edge = symmetric(f"M0 0 L{width} {-width * 2.2} L{width} {-length} L0 {-length}", steel, width=THIN, inner=ridge)
    hilt = box(-0.4, -2.8, 0.4, 0, 0.2, darker(guard, 0.4), width=THIN) + disc(0, -3, 0.65, guard, width=THIN)
    return edge + (hilt + box(-2.2, -0.6, 2.2, 0.3, 0.4, guard, width=THIN)).scaled(width).at(0, -length)


def parachute():
    """Its lines meet at the origin."""
    lines = join(line(f"M0 0 L{x} -62", PAPER, 2.5) for x in (-60, -20, 20, 60))
    stripe = patch(path("M-20 -55 Q-22 -105 0 -122 Q22 -105 20 -55 Z", PAPER))
    canopy = "M-60 -60 C-60 -132 60 -132 60 -60 Q40 -74 20 -60 Q0 -74 -20 -60 Q-40 -74 -60 -60 Z"
    return lines + path(canopy, CORAL, width=THIN, inner=stripe)


def snowflake(color=WHITE):
    return line("M0 0 L0 -18 M-6 -15 L0 -10 L6 -15", color, 3).around(6)


def cup():
    steam = line("M-10 -38 Q-20 -50 -10 -60 Q0 -70 -8 -80 M10 -38 Q0 -48 10 -58 Q18 -66 12 -74", PAPER, 5, 0.8)
    handle = hoop(15, 13, INK, 14) + hoop(15, 13, PAPER, 7)
    bowl = symmetric("M0 -24 L34 -24 Q34 22 0 22", PAPER, width=4) + oval(0, -24, 34, 8, "#8a5a36", width=4)
    return steam + oval(0, 24, 46, 8, STEEL, width=4) + handle.at(36, -4) + bowl


def link():
    ring = box(-34, -13, 14, 13, 13, None, width=13) + box(-34, -13, 14, 13, 13, None, width=7, stroke=STEEL)
    return ring + box(2, -5, 54, 5, 5, BLUE, width=THIN)


def hook():
    """It points right."""
    barbs = symmetric("M0 -50 L34 4 L12 -6 L8 22 L0 22", lighter(BLUE, 0.5), width=4)
    return barbs.turned(90)


def pin():
    """The pet's arrow is a drawing pin; it points left."""
    head = path("M0 -17 Q12 -14 13 -7 L30 -8 L33 -13 L40 -13 L40 13 L33 13 L30 8 L13 7 Q12 14 0 17 Z", RED, width=THIN)
    return polygon([(-36, 0), (2, -4), (2, 4)], STEEL, width=2.5) + head + shine("M14 -3 L29 -3", 3)


def rocket():
    """It flies to the left."""
    nose = patch(box(-20, -50, 20, -20, 0, CORAL))
    hull = symmetric("M0 -42 Q17 -22 12 20 L0 20", PAPER, width=THIN, inner=nose)
    fins = symmetric("M0 -4 L24 18 L24 28 L0 18", CORAL, width=THIN)
    return (fins + hull + disc(0, -6, 5, BLUE, width=2)).turned(-90)


def badge(color, emblem):
    return (disc(0, 0, 19, SLATE, width=THIN) + hoop(16, 16, color, 3) + emblem).scaled(1.2)


def padlock():
    shackle = line("M-10 0 L-10 -12 Q0 -28 10 -12 L10 0", INK, 11) + line("M-10 0 L-10 -12 Q0 -28 10 -12 L10 0", STEEL, 5)
    return shackle + box(-18, -5, 18, 22, 5, VIOLET, width=THIN) + line("M0 5 L0 12", INK, 6)


def ghost():
    body = "M-18 16 C-24 -30 24 -30 18 8 Q16 26 4 30 Q8 20 0 18 Q-10 24 -18 16 Z"
    return patch(path(body, WHITE), 0.8) + line("M-11 -5 L-4 -5 M4 -5 L11 -5", INK, 3)


def drawings():
    arrow = symmetric("M0 -21 L19 1 L8 1 L8 21 L0 21", WHITE, width=THIN, paint="flat")
    paper = box(-17, -22, 17, 22, 2, PAPER, width=2.5) + line("M-9 -11 L9 -11 M-9 -1 L9 -1 M-9 9 L2 9", BLUE, 2.5)
    blessed = sword(lighter(YELLOW, 0.6), GOLD, 80, 10)
    soul = outlined_in(darker(BLUE, 0.45), sword(WHITE, TEAL, 120, 15))
    feather = path("M-30 0 Q0 -20 30 0 Q0 16 -30 0 Z", lighter(VIOLET, 0.6), width=2, stroke=VIOLET)
    return {
        "glow": glow(0, 0, 79, 79, WHITE, 0.85),
        "ring": hoop(70, 70, WHITE, 16, 0.25) + hoop(74, 74, WHITE, 7),
        "groundRing": halo(150, 66, WHITE, 6),
        "ripple": patch(path("M-8 -58 Q36 0 -8 58 Q6 0 -8 -58 Z", WHITE)),
        "spark": patch(path("M-32 0 L18 -6 Q32 -5 32 0 Q32 5 18 6 Z", WHITE)),
        "streak": patch(path("M-80 0 Q-50 -9 80 0 Q-50 9 -80 0 Z", WHITE)),
        "twinkle": patch(star(0, 0, 24, WHITE, rays=4, waist=0.28)),
        "dot": glow(0, 0, 14, 14, WHITE, 0.6) + patch(disc(0, 0, 6, WHITE)),
        "burst": patch(star(0, 0, 75, WHITE, rays=4, waist=0.27) + star(0, 0, 50, WHITE, rays=4, waist=0.4).turned(45)),
        "puff": puff(),
        "smallPuff": faded(puff(), 0.45).scaled(0.5),
        "beam": beam(),
        "arrow": arrow,
        "chevron": patch(path("M-22 0 L2 -24 L22 -24 L-2 0 L22 24 L2 24 Z", GOLD), 0.9),
        "gem": gem(0, 0, 18, VIOLET),
        "star": star(0, 0, 19, YELLOW, width=THIN),
        "paper": paper,
        "feather": feather + line("M-30 0 L18 -1", VIOLET, 2),
        "snowflake": snowflake(),
        "flame": patch(flame(ORANGE)).scaled(2.2),
        "wisp": faded(patch(flame(BLUE)), 0.85).scaled(1.6),
        "ghost": ghost(),
        "cup": cup(),
        "link": link(),
        "hook": hook(),
        "blessedSword": glow(0, -55, 34, 72, GOLD, 0.7) + outlined_in(darker(ORANGE, 0.3), blessed).scaled(1, -1).at(0, -110),
        "soulSword": blade((130, 0), (-100, 0), 40, BLUE) + soul.turned(90).at(-80, 0),
        "skySword": sword(STEEL, GOLD).at(0, 14),
        "parachute": parachute(),
        "pin": pin(),
        "rocket": rocket(),
        "laser": patch(box(0, -14, 120, 14, 0, PINK), 0.35) + patch(box(0, -7, 120, 7, 0, RED) + box(0, -2.5, 120, 2.5, 0, WHITE)),
        "bead": glow(0, 0, 30, 30, TEAL, 0.8) + patch(disc(0, 0, 11, WHITE)),
        "markXlunge": badge(VIOLET, patch(path("M-10 -9 L0 -2 L10 -9 L10 1 L0 11 L-10 1 Z", lighter(VIOLET, 0.4)))),
        "markDraclaw": badge(RED, line("M-3 -9 L-10 5 M4 -9 L-4 9 M10 -5 L3 9", lighter(RED, 0.4), 3.5)),
        "markLinoleum": badge(BLUE, snowflake(ICE).scaled(0.62)),
        "padlock": padlock(),
        "noise": neon([(-50, 0), (-32, 0), (-22, -16), (-8, 16), (6, -16), (20, 14), (30, 0), (50, 0)], CORAL, 6),
    }
