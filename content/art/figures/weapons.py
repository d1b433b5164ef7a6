"""Swords. They point up, and the hand holds them at the origin."""

from typing import NamedTuple

from palette import darker, lighter

from .shapes import THIN, Art, bat_wing, box, cord, disc, gem, glow, join, line, oval, patch, path, sparkle, star
from .shapes import symmetric, wing

GUARD_HEIGHT = -15
FIRST_JEWELLED_GRADE = 3
FIRST_GLOWING_GRADE = 6

# 100 long and 10 to each side. One that ends in Z is whole; the others are right halves.
BLADES = {
    "plain": "M0 -100 L10 -84 L10 0 L0 0",
    "blunt": "M0 -100 Q10 -100 10 -90 L8 0 L0 0",
    "cutter": "M-10 0 L-10 -100 L10 -80 L10 0 Z",
    "taper": "M0 -100 L10 -8 L6 0 L0 0",
    "leaf": "M0 -100 C15 -76 11 -50 6 -26 Q5 -10 8 0 L0 0",
    "sabre": "M-7 0 C-14 -40 -10 -76 16 -100 C8 -70 6 -40 8 0 Z",
    "cleaver": "M-6 0 L-12 -10 L-13 -88 Q-12 -100 -4 -100 L8 -100 L6 0 Z",
    "scimitar": "M-5 0 C-6 -30 -22 -66 10 -100 Q6 -84 13 -72 Q2 -40 6 0 Z",
    "saw": "M0 -100 L10 -82 L6 -72 L12 -66 L6 -54 L12 -48 L6 -36 L12 -30 L6 -18 L8 0 L0 0",
    "spade": "M0 -100 L14 -74 L7 -68 L6 0 L0 0",
    "hook": "M-7 0 L-7 -38 C-30 -48 -28 -92 6 -100 C-12 -84 -10 -58 8 -50 L7 0 Z",
    "crystal": "M0 -100 L11 -70 L6 -30 L13 -36 L8 0 L0 0",
    "wave": "M-8 0 Q-15 -14 -8 -28 Q-2 -40 -9 -54 Q-16 -74 2 -100 Q0 -80 8 -66 Q14 -54 7 -40 Q2 -28 9 -16 Q12 -8 8 0 Z",
    "fork": "M0 -40 L3.5 -46 L4 -100 L12 -78 L9 0 L0 0",
    "bolt": "M-6 0 L-12 -36 L-4 -34 L-13 -70 L-4 -66 L-2 -100 L13 -52 L5 -56 L13 -20 L5 -23 L7 0 Z",
    "branches": "M0 -100 L5 -88 L4 -66 L10 -68 L14 -82 L16 -60 L4 -54 L4 -36 L10 -38 L14 -50 L16 -30 L5 -24 L5 0 L0 0",
    "feather": "M-6 0 C-16 -40 -12 -78 6 -100 Q13 -82 7 -68 L14 -70 Q14 -52 7 -44 L14 -45 Q13 -28 6 -20 L11 -20 L6 0 Z",
    "flame": "M0 -100 Q4 -84 9 -78 L11 -84 Q14 -66 8 -54 L14 -60 Q15 -40 8 -30 L14 -34 Q14 -12 6 0 L0 0",
    "great": "M0 -100 L10 -82 L8 -28 Q8 -20 13 -18 L9 -10 L9 0 L0 0",
    "fan": "M0 -100 Q8 -98 14 -86 Q6 -60 6 0 L0 0",
}

# Each reaches 20 to the side.
GUARDS = {
    "collar": lambda color: box(-11, -5, 11, 5, 3, color, width=3.5),
    "bar": lambda color: box(-20, -5, 20, 5, 4, color, width=3.5),
    "disc": lambda color: oval(0, 0, 17, 6.5, color, width=3.5),
    "knobs": lambda color: box(-18, -4, 18, 4, 2, color, width=3.5) + disc(19, 0, 6, color, width=3.5).paired(),
    "horns": lambda color: symmetric("M0 -5 Q14 -3 21 -18 Q24 6 0 6", color, width=3.5),
    "droop": lambda color: symmetric("M0 -8 Q20 -8 22 13 Q14 3 0 4", color, width=3.5),
    "basket": lambda color: cord("M-14 0 C-26 14 -18 32 -2 33", color, 3) + oval(0, 0, 18, 7, color, width=3.5),
    "spikes": lambda color: symmetric("M0 -9 L8 -5 L18 -15 L16 -3 L25 2 L10 5 L0 9", color, width=3.5),
    "ring": lambda color: cord("M0 -20 C22 -20 22 8 0 8 C-22 8 -22 -20 0 -20", color, 4) + GUARDS["collar"](color),
    "sun": lambda color: star(0, -3, 21, color, rays=8, waist=0.6, width=3.5),
    "wings": lambda color: wing(color).scaled(0.55).at(2, 1).paired(),
    "bat": lambda color: bat_wing(color).scaled(0.5).at(2, 4).paired(),
}

# On a blade of the size above.
MARKS = {
    "none": lambda color: Art(),
    "groove": lambda color: line("M0 -8 L0 -72", color, 4),
    "core": lambda color: patch(symmetric("M0 -84 L4.5 -64 L3 0 L0 0", color)),
    "notches": lambda color: join(line(f"M-12 {y - 8} L12 {y + 8}", color, 2.5) for y in (-22, -44, -66)),
    "runes": lambda color: join(patch(symmetric("M0 -7 L3.5 0 L0 7", color)).at(0, y) for y in (-24, -44, -64)),
    "hole": lambda color: oval(1, -86, 3, 5, color, width=THIN),
}


class Weapon(NamedTuple):
    blade: str
    length: int
    breadth: int
    tone: str
    mark: str
    guard: str
    reach: int


PLAIN = Weapon("plain", 88, 10, "steel", "none", "bar", 18)
WEAPONS = [
    Weapon("blunt", 84, 9, "leather", "none", "disc", 17),
    Weapon("cutter", 70, 13, "steel", "notches", "collar", 27),
    Weapon("taper", 72, 13, "main", "none", "knobs", 19),
    Weapon("plain", 94, 10, "white", "groove", "bar", 25),
    Weapon("cleaver", 76, 17, "steel", "hole", "collar", 20),
    Weapon("leaf", 88, 16, "main", "groove", "droop", 21),
    Weapon("sabre", 100, 12, "steel", "none", "basket", 20),
    Weapon("spade", 100, 14, "pale", "core", "horns", 23),
    Weapon("scimitar", 96, 15, "pale", "none", "knobs", 20),
    Weapon("saw", 98, 15, "deep", "groove", "bar", 26),
    Weapon("hook", 100, 12, "steel", "none", "disc", 21),
    Weapon("feather", 106, 15, "main", "groove", "horns", 27),
    Weapon("taper", 116, 9, "white", "none", "ring", 26),
    Weapon("crystal", 104, 17, "main", "core", "spikes", 25),
    Weapon("fan", 102, 17, "steel", "runes", "droop", 29),
    Weapon("great", 112, 17, "white", "core", "wings", 28),
    Weapon("wave", 110, 14, "pale", "none", "horns", 30),
    Weapon("fork", 110, 17, "main", "none", "knobs", 28),
    Weapon("scimitar", 112, 19, "black", "runes", "bat", 28),
    Weapon("bolt", 120, 18, "gold", "none", "spikes", 30),
    Weapon("hook", 116, 15, "main", "none", "sun", 25),
    Weapon("saw", 118, 19, "pale", "runes", "droop", 33),
    Weapon("flame", 120, 18, "main", "core", "horns", 33),
    Weapon("great", 124, 22, "black", "core", "bat", 35),
    Weapon("branches", 124, 17, "gold", "none", "ring", 28),
    Weapon("feather", 126, 20, "white", "runes", "sun", 30),
    Weapon("fork", 126, 22, "main", "none", "spikes", 37),
    Weapon("crystal", 132, 23, "pale", "core", "wings", 39),
]


def blade(weapon, tones):
    color, outline = tones.named(weapon.tone), BLADES[weapon.blade]
    far_side = patch(box(0, -110, 30, 10, 0, darker(color, 0.6)), 0.25)
    mark = MARKS[weapon.mark](lighter(color, 0.7) if weapon.tone in ("main", "deep") else tones.main)
    shape = (path if outline.endswith("Z") else symmetric)(outline, color, width=4, inner=far_side + mark)
    return shape.scaled(weapon.breadth / 10, weapon.length / 100).at(0, GUARD_HEIGHT)


def hilt(weapon, tones):
    wrapping = join(line(f"M-6 {y + 2} L6 {y - 2}", darker(tones.leather, 0.5), 2) for y in (-4, 3, 10))
    art = box(-5, GUARD_HEIGHT, 5, 17, 3, tones.leather, width=3.5, inner=wrapping)
    art += disc(0, 19, 6.5, tones.trim, width=3.5)
    guard = GUARDS[weapon.guard](tones.trim).scaled(weapon.reach / 20, max(weapon.reach / 25, 1))
    if tones.grade >= FIRST_JEWELLED_GRADE:
        guard += gem(0, -2, 3 + tones.grade, tones.main)
    return art + guard.at(0, GUARD_HEIGHT)


def sword(weapon, tones):
    art = blade(weapon, tones) + hilt(weapon, tones)
    if tones.grade < FIRST_GLOWING_GRADE:
        return art
    side, tip = weapon.breadth + 12, GUARD_HEIGHT - weapon.length
    halo = glow(0, tip * 0.6, side * 1.5, weapon.length * 0.58, tones.main, 0.7)
    return halo + art + sparkle(-side, tip * 0.85, 9) + sparkle(side + 4, tip * 0.5, 6)
