"""The large pictures of the skills. Each skill has a shape and a colour of its own."""

import math
import random

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from ..figures.shapes import bat_wing, box, disc, glow, join, line, outlined_in, oval, patch, path, polygon, star, wing
from .pieces import snowflake, sword
from .reels import bolt, portal
from .strokes import ICE, ORANGE, PAPER, RED, STEEL, WHITE, YELLOW
from .strokes import blade, crescent, faded, halo, hoop, neon, on_oval, shares, swung, zigzag

BEAM_LENGTH = 600
FIRE = ((1.25, RED, 0.45), (1, ORANGE, 0.85), (0.66, YELLOW, 0.9), (0.3, WHITE, 1))


def claws(part, share):
    marks = (((-40, -150), (-230, 90)), ((50, -170), (-170, 150)), ((120, -130), (-70, 160)))
    return join(blade(*ends, 50 * share, RED, bend=46, part=part, core="#4a0f2a") for ends in marks).at(55, 0)


def static(seed):
    dice = random.Random(seed)
    arcs = (zigzag(dice, (0, 0), (-reach, y + dice.uniform(-25, 25)), 7, 28) for reach, y in ((400, -130), (460, 0), (400, 140)))
    return join(neon(arc, YELLOW, 13) + patch(star(*arc[-1], 26, WHITE, rays=4, waist=0.3)) for arc in arcs)


def whirlwind(phase):
    def band(level):
        rx, turn = 40 + level * 16, 360 * phase + level * 137
        art = patch(oval(0, 0, rx, rx * 0.3, TEAL), 0.16) + faded(crescent(rx, rx * 0.3, turn + 180, turn + 350, 0.3, TEAL), 0.55)
        art += crescent(rx, rx * 0.3, turn, turn + 200, 0.3, TEAL)
        return art.at(12 * math.sin(level * 0.9 + math.tau * phase), -level * 42)

    return join(map(band, range(8)))


def fire_beam(phase):
    """It runs left from the origin, out of a point, and swells before it ends."""

    def girth(at):
        mouth, tip = min(3 * at, 1), max(3 * at - 2, 0)
        waves = 74 + 11 * math.sin(math.tau * (6 * at - phase))
        return waves * math.sin(math.pi / 2 * mouth) ** 0.7 * (1 + 0.9 * tip**2) * max(1 - tip**3, 0) ** 0.5

    rim = [(-BEAM_LENGTH * at, girth(at)) for at in shares(120) + [1]]
    outline = rim + [(x, -y) for x, y in rim[::-1]]
    return join(patch(polygon(outline, color).scaled(1, share), opacity) for share, color, opacity in FIRE)


def frost():
    """The ground of the chill, with icicles along its rim."""

    def icicles(degrees):
        spikes = ((-13, 24, 8), (12, 30, 8), (0, 46, 11))
        crystal = join(polygon([(x - w, 0), (x * 1.5, -h), (x + w, 0), (x, 6)], ICE, width=2, stroke=BLUE) for x, h, w in spikes)
        return crystal.at(*on_oval(390, 205, degrees))

    pattern = faded(snowflake(ICE).scaled(17, 9), 0.35)
    return patch(oval(0, 0, 390, 205, ICE), 0.16) + pattern + halo(390, 205, BLUE, 5) + join(map(icicles, range(10, 370, 20)))


def seal():
    rays = faded(polygon([(-12, -150), (0, -235), (12, -150)], GOLD, width=0).around(12).scaled(1, 0.5), 0.85)
    return glow(0, 0, 200, 100, GOLD, 0.35) + halo(140, 70, GOLD, 6) + hoop(205, 102, GOLD, 3) + rays


def wings(beat):
    feathers = outlined_in(darker(VIOLET, 0.4), wing(lighter(VIOLET, 0.65)))
    return (feathers.scaled(2.8).turned(38 + beat / 2) + feathers.scaled(4.4).turned(beat)).at(14, 0).paired()


def dragon(phase):
    """The company dragon wears a tie. He flies to the left; the origin is at his chest."""
    beat = math.cos(math.tau * phase)
    spine = [(at * 270, 26 * at**0.5 * math.sin(math.tau * (at * 1.1 - phase)), 36 * (1 - at) ** 0.7 + 2) for at in shares(24)]
    belly = patch(polygon([(x, y + r * 0.35) for x, y, r in spine] + [(x, y + r) for x, y, r in spine[::-1]], PAPER))
    body = polygon([(x, y - r) for x, y, r in spine] + [(x, y + r) for x, y, r in spine[::-1]], CORAL, inner=belly)
    crest = join(polygon([(x - 13, y - r + 5), (x + 9, y - r - 20), (x + 13, y - r + 7)], GOLD, width=3) for x, y, r in spine[2::4])
    flap = bat_wing(GOLD).scaled(2.5, (3.2, 2, -1.8, 1.4)[int(4 * phase)])
    horn = path("M-14 -40 Q6 -78 44 -84 Q22 -62 14 -32 Z", PAPER, width=4)
    jaw = path("M0 10 L-78 34 Q-78 48 -60 48 Q0 48 20 24 Z", PAPER, width=4)
    maw = patch(polygon([(-86, 0), (-70, 34), (0, 20), (0, 0)], "#7a2338"))
    skull = path("M28 0 C32 -56 -36 -58 -50 -26 L-88 -24 Q-106 -20 -98 6 L-34 10 Q-20 34 8 32 Q26 24 28 0 Z", CORAL)
    fangs = join(polygon([(x, 7), (x + 6, 21), (x + 12, 8)], WHITE, width=2.5) for x in (-88, -64))
    eye = oval(-24, -18, 11, 12, WHITE, width=3) + patch(oval(-27, -16, 5, 8, INK)) + line("M-40 -26 L-10 -35", INK, 5)
    head = horn.at(-18, -2) + maw + jaw + fangs + skull + horn.at(4, 6) + eye + patch(disc(-87, -12, 3.5, INK))
    tie = path("M0 0 L12 -2 L26 40 L18 56 L4 44 Z", BLUE, width=3).turned(-35 + 10 * beat).at(10, 30)
    return crest + body + flap.at(56, -8) + tie + head.at(-8, -8 + 3 * beat)


def rows():
    return {
        "cross": swung(lambda part, share: blade((170, -165), (-170, 165), 58 * share, CORAL, bend=14, part=part)),
        "claws": swung(claws),
        "static": map(static, range(3)),
        "whirlwind": map(whirlwind, shares(4)),
        "thunderbolt": [bolt(seed, 700, 30) for seed in (4, 5, 6)],
        "firePortal": [portal(phase, ORANGE, darker(RED, 0.35)) for phase in shares(3)],
        "fireBeam": map(fire_beam, shares(3)),
        "wings": map(wings, (14, -8, -20, -8)),
        "dragon": map(dragon, shares(4)),
    }


def drawings():
    return {
        "windBlade": crescent(80, 115, -85, 85, 0.45, TEAL).at(-50, 0),
        "spear": blade((-560, 0), (110, 0), 70, BLUE),
        "shockWave": halo(30, 125, BLUE, 7),
        "tableArcA": crescent(490, 280, 100, -10, 0.2, GREEN),
        "tableArcB": crescent(490, 280, 10, -100, 0.2, GREEN),
        "clockMark": patch(box(-26, -7, 26, 7, 5, lighter(GREEN, 0.5))),
        "frost": frost(),
        "seal": seal(),
        "greatSword": glow(0, -200, 80, 240, GOLD, 0.5) + sword(STEEL, GOLD, 350, 36),
    }
