"""Rows of pictures for what any fight shows. They bring their colours and their motion with them, because tinting and
turning large pictures is dear."""

import math
import random

from palette import BLUE, CORAL, GOLD, TEAL, VIOLET, darker, lighter

from ..figures.shapes import THIN, disc, flame, glow, join, oval, patch, star
from .strokes import ORANGE, PINK, RED, WHITE, YELLOW
from .strokes import blade, crescent, faded, halo, lit, neon, on_oval, shares, swing, swung, zigzag

# How far a hit's flash has spread, how much is left of it, and how plain it is to see.
FLASH = ((0.6, 1, 1), (0.9, 0.9, 1), (1, 0.5, 0.9), (1.08, 0.2, 0.6))


def flashed(draw):
    return [faded(draw(spread, left), opacity) for spread, left, opacity in FLASH]


def thrust(length, color):
    def stroke(part, share):
        wake = join(blade((-20, y), (-length * 0.7, y * 0.6), 9 * share, color, part=part) for y in (-44, 44))
        wave = halo(14, 62, color, 5 * share).at(-length * (0.3 + 0.3 * part[0]), 0)
        return wave + wake + blade((0, 0), (-length, 0), 52 * share, color, part=part)

    return swung(stroke)


def nick(spread, left):
    return blade((62 * spread, -66 * spread), (-62 * spread, 66 * spread), 26 * left, BLUE, bend=-8)


def starburst(spread, left):
    def outline(share):
        radii = [(90 if i % 4 == 0 else 62) * spread if i % 2 == 0 else 30 * left for i in range(16)]
        return [on_oval(radius * share**0.7, radius * share**0.7, 10 + 22.5 * i) for i, radius in enumerate(radii)]

    return lit(outline, GOLD) if left > 0.6 else blade((0, -40 * spread), (0, -96 * spread), 26 * left, GOLD).around(8, 10)


def soul(spread, left):
    spirit = patch(flame(TEAL)).scaled(1.2 + 1.3 * left, 2.6).at(0, 95 - 70 * spread)
    eyes = patch(oval(9 * left + 3, 72 - 70 * spread, 3.5, 7, darker(TEAL, 0.7))).paired()
    return halo(62 * spread, 62 * spread, TEAL, 6 * left) + spirit + eyes


def piercing(spread, left):
    tip = -120 * spread
    head = lit(lambda share: [(tip, 0), (tip + 48, -24 * share), (tip + 36, 0), (tip + 48, 24 * share)], VIOLET)
    return halo(18 * spread, 56 * spread, VIOLET, 7 * left) + blade((tip + 200, 0), (tip + 10, 0), 20 * left, VIOLET) + head


def crosshair(spread, left):
    return halo(34 * spread, 34 * spread, PINK, 6 * left) + neon([(0, -24 * spread), (0, -54 * spread)], PINK, 8 * left).around(4)


def bolt(seed, height, width):
    dice = random.Random(seed)
    trunk = zigzag(dice, (0, 0), (dice.uniform(-30, 30), -height), 9, 22 + width)
    forks = (zigzag(dice, (x, y), (x + side * 56, y + 110), 3, 12) for (x, y), side in ((trunk[3], 1), (trunk[6], -1)))
    return join(neon(fork, BLUE, width * 0.4) for fork in forks) + neon(trunk, BLUE, width)


def crackle(seed):
    dice = random.Random(seed)
    starts = (120 * arc + 40 * seed for arc in range(3))
    return join(neon(zigzag(dice, on_oval(66, 56, at), on_oval(66, 56, at + 65), 4, 13), YELLOW, 5) for at in starts)


def portal(phase, color, deep):
    arms = join(
        crescent(82 * reach, 118 * reach, turn, turn + 125, 0.13, color)
        for reach in (1, 0.72, 0.44)
        for turn in (120 * (arm + phase) + 200 * reach for arm in range(3))
    )
    depth = patch(oval(0, 0, 84, 120, deep), 0.92) + glow(0, 0, 66, 92, color)
    return depth + halo(86, 122, color, 7) + arms


def coin(phase):
    width = max(abs(math.cos(math.pi * phase)), 0.4)
    return oval(0, 0, 18 * width, 18, GOLD, width=THIN) + patch(oval(0, 0, 10 * width, 11, lighter(GOLD, 0.5)))


def blast():
    """It stands on the origin: a flash, a ball of fire, and shreds of smoke that let the field through again."""

    def cloud(reach, size, rise, colors):
        dice = random.Random(3)
        lobes = [(*on_oval(reach, reach * 0.8, 51 * lobe + dice.uniform(-14, 14)), dice.uniform(0.7, 1.2)) for lobe in range(7)]
        lobes += [(-reach * 0.2, -reach * 0.15, 1), (reach * 0.3, reach * 0.2, 0.7)]
        return join(
            patch(disc(x * (1 - 0.14 * i), y * (1 - 0.14 * i) - rise, size * bulk * (1 - 0.24 * i), color))
            for i, color in enumerate(colors)
            for x, y, bulk in lobes
        )

    def flash(radius):
        return join(patch(star(0, -80, radius * size, color, rays=9, waist=0.58)) for size, color in ((1, CORAL), (0.78, GOLD), (0.5, WHITE)))

    return [
        flash(90),
        flash(150),
        cloud(68, 58, 100, (RED, ORANGE, YELLOW)) + patch(disc(0, -100, 40, WHITE)),
        faded(cloud(92, 44, 112, (RED, ORANGE, GOLD)), 0.85),
        faded(cloud(114, 27, 126, ("#8a5a78", CORAL)), 0.8),
        faded(cloud(122, 13, 138, ("#8f86a8",)), 0.6),
    ]


def rows():
    return {
        "slash": swing(190, 140, -60, -255, BLUE),
        "thrust": thrust(270, BLUE),
        "sweep": swing(240, 105, -95, -340, GOLD),
        "dragonSlash": swing(290, 175, -70, -265, ORANGE, 0.3),
        "dragonThrust": thrust(400, ORANGE),
        "nick": flashed(nick),
        "starburst": flashed(starburst),
        "soul": flashed(soul),
        "piercing": flashed(piercing),
        "crosshair": flashed(crosshair),
        "lightning": [bolt(seed, 500, 12) for seed in range(3)],
        "crackle": map(crackle, range(3)),
        "coin": map(coin, shares(4)),
        "blast": blast(),
    }
