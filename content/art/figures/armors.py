"""Clothes. The trunk stands on the hips at the origin; sleeves, legs and what is worn on the back hang from theirs."""

from typing import NamedTuple

from palette import GOLD, INK, darker, lighter

from .shapes import THIN, WHITE, Art, bat_wing, box, cord, disc, flame, gem, glow, join, line, oval, patch, path
from .shapes import polygon, shine, star, symmetric, wing
from .tones import RED, SKIN

SHOULDER = (24, -54)
COLLAR = (-3, -58)
NAPE = (0, -56)
WRIST = 36
FIRST_JEWELLED_GRADE = 4

# Half the width at the chest, the waist and the hem, and how far down the hem is.
CUTS = {
    "short": (26, 25, 25, 0),
    "jacket": (26, 23, 28, 7),
    "padded": (30, 38, 28, 6),
    "broad": (32, 24, 24, 5),
    "coat": (26, 20, 34, 20),
    "robe": (25, 22, 41, 28),
}


def rows(draw, first, last, step):
    return join(draw(y) for y in range(first, last, step))


def scales(color, accent):
    scale = path("M-7 -8 L7 -8 L7 0 Q0 12 -7 0 Z", color, width=2, stroke=darker(color, 0.55))
    return rows(lambda y: join(scale.at(x + y % 20 * 0.7, y) for x in range(-49, 43, 14)), 30, -60, -10)


# What the trunk shows, from its own colour and a second one.
CLOTHS = {
    "plain": lambda color, accent: line("M0 -40 L0 40", darker(color, 0.45), 2.5),
    "lapels": lambda color, accent: (
        line("M0 -24 L0 40", INK, 2.5)
        + symmetric("M0 -70 L12 -70 L0 -18", WHITE, width=0)
        + path("M11 -68 L20 -54 L14 -50 L17 -44 L0 -16 Z", accent, width=2.5).paired()
    ),
    "vest": lambda color, accent: (
        path("M12 -70 L0 -28 L0 -4 L10 4 L40 -6 L40 -40 Q20 -40 22 -70 Z", accent, width=THIN).paired()
    ),
    "quilt": lambda color, accent: (
        rows(lambda y: line(f"M-44 {y} Q0 {y + 10} 44 {y}", darker(color, 0.5)), -46, 30, 15)
    ),
    "stripes": lambda color, accent: rows(lambda y: line(f"M-44 {y} Q0 {y + 6} 44 {y}", accent, 7), -44, 30, 17),
    "scales": scales,
    "studs": lambda color, accent: (
        rows(lambda y: join(disc(x, y, 3, accent, width=1.5) for x in (-18, -8, 12, 22)), -44, 30, 14)
    ),
    "wrap": lambda color, accent: cord("M-16 -66 L4 -40", accent, 6) + cord("M16 -66 L-14 -24 L-18 40", accent, 6),
    "sash": lambda color, accent: cord("M30 -60 L-30 -6", accent, 9),
    "plate": lambda color, accent: (
        rows(lambda y: symmetric(f"M0 {y - 20} L44 {y - 20} L44 {y - 8} L0 {y + 4}", color, width=2.5), 18, -20, -12)
        + symmetric("M0 -70 L34 -70 L30 -38 Q22 -26 0 -20", accent, width=THIN)
    ),
    "panel": lambda color, accent: symmetric("M0 -70 L13 -70 L11 -20 L19 40 L0 40", accent, width=THIN),
    "chevrons": lambda color, accent: (
        rows(lambda y: line(f"M-40 {y - 22} L0 {y} L40 {y - 22}", accent, 5), -30, 50, 18)
    ),
}

# On the right shoulder.
PADS = {
    "none": lambda color, trim: Art(),
    "round": lambda color, trim: (
        path("M-11 6 C-14 -16 18 -18 17 10 Q4 4 -11 6 Z", color, width=3.5) + shine("M-4 -3 Q0 -7 5 -6", 3)
    ),
    "fringe": lambda color, trim: (
        box(-6, -4, 17, 10, 2, trim, width=THIN, inner=line("M2 0 L2 10 M9 0 L9 10", INK, 2))
        + box(-11, -9, 18, 0, 4, trim, width=THIN)
    ),
    "layers": lambda color, trim: PADS["round"](trim, trim).at(3, 10) + PADS["round"](color, trim).scaled(1.15),
    "spike": lambda color, trim: (
        polygon([(0, -8), (22, -25), (15, 0)], trim, width=3.5) + PADS["round"](color, trim).scaled(1.15)
    ),
    "swept": lambda color, trim: (
        path(
            "M-11 6 Q-10 -14 8 -10 Q20 -10 30 -20 Q32 10 4 12 Z",
            color,
            width=3.5,
            inner=line("M-10 7 Q26 16 29 -16", trim, 7),
        )
    ),
    "fur": lambda color, trim: star(2, -1, 17, WHITE, rays=9, waist=0.76, width=3.5),
    "flame": lambda color, trim: flame(trim).scaled(0.8).turned(35).at(6, -2) + PADS["round"](color, trim),
}

# Behind the figure, from the nape.
BACKS = {
    "none": lambda color, trim: Art(),
    "pack": lambda color, trim: box(6, -4, 50, 50, 12, color, inner=line("M20 14 L52 14")),
    "scarf": lambda color, trim: path("M0 -8 Q34 -14 70 0 L58 8 L68 20 Q34 4 0 8 Z", color, width=4),
    "cloak": lambda color, trim: symmetric("M0 -8 Q30 -8 38 20 L48 60 Q24 70 0 66", color),
    "cape": lambda color, trim: (
        symmetric("M0 -8 Q32 -8 38 24 Q44 60 58 82 Q30 94 0 88", color, inner=line("M-60 80 Q0 98 60 80", trim, 12))
    ),
    "rags": lambda color, trim: symmetric("M0 -8 Q34 -8 42 24 L60 84 L42 70 L34 90 L18 74 L0 90", color),
    "wings": lambda color, trim: wing(color).scaled(1.15, 1.3).at(18, 24).paired(),
    "bat": lambda color, trim: bat_wing(color).scaled(1.1, 1.35).at(18, 30).paired(),
    "blades": lambda color, trim: (
        join(symmetric("M0 -74 L9 -52 L0 -20", color, width=3.5).turned(a) for a in (62, 92, 122)).at(0, 20).paired()
    ),
    "sun": lambda color, trim: star(0, 20, 68, trim, rays=12, waist=0.76, width=4) + disc(0, 20, 47, color, width=THIN),
    "seraph": lambda color, trim: (
        glow(0, 20, 84, 66, trim, 0.5)
        + (wing(trim).scaled(1.1).turned(55).at(16, 34) + wing(color).scaled(1.3, 1.5).at(18, 22)).paired()
    ),
}
SPREAD_BACKS = ("wings", "bat", "blades", "seraph")  # So wide that a list picture shows them half folded.


class Armor(NamedTuple):
    cut: str
    tone: str
    cloth: str
    accent: str
    belt: str | None
    pads: str
    back: str = "none"
    back_tone: str = "deep"


SUIT = Armor("jacket", "deep", "lapels", "main", None, "none")
ARMORS = [
    Armor("short", "white", "plain", "main", "black", "none"),
    Armor("short", "white", "vest", "deep", None, "none"),
    Armor("padded", "main", "quilt", "pale", None, "none"),
    Armor("coat", "black", "lapels", "main", None, "none"),
    Armor("short", "main", "stripes", "white", None, "none", "pack", "leather"),
    Armor("jacket", "leather", "sash", "pale", "black", "round"),
    Armor("coat", "pale", "lapels", "main", "leather", "none", "scarf", "main"),
    Armor("broad", "deep", "studs", "steel", "main", "fur"),
    Armor("padded", "deep", "vest", "main", "black", "round", "pack", "black"),
    Armor("robe", "pale", "wrap", "deep", "deep", "none"),
    Armor("jacket", "main", "scales", "pale", "leather", "layers"),
    Armor("jacket", "main", "chevrons", "deep", "leather", "round", "cloak", "black"),
    Armor("coat", "white", "sash", "main", "black", "fringe"),
    Armor("broad", "main", "plate", "steel", "gold", "layers", "scarf", "white"),
    Armor("robe", "deep", "studs", "gold", "gold", "swept"),
    Armor("broad", "steel", "plate", "white", "main", "spike", "cape", "main"),
    Armor("robe", "main", "panel", "white", None, "fur", "cloak", "deep"),
    Armor("coat", "black", "wrap", "main", "main", "spike", "rags", "main"),
    Armor("jacket", "black", "lapels", "pale", None, "fringe", "bat", "main"),
    Armor("broad", "pale", "chevrons", "deep", "gold", "swept", "blades", "main"),
    Armor("robe", "white", "wrap", "main", "main", "round", "wings", "pale"),
    Armor("coat", "main", "scales", "pale", "gold", "flame", "rags", "black"),
    Armor("padded", "black", "plate", "main", "gold", "spike", "bat", "deep"),
    Armor("robe", "main", "panel", "gold", "black", "fur", "sun", "deep"),
    Armor("coat", "black", "chevrons", "main", "main", "flame", "blades", "pale"),
    Armor("broad", "gold", "scales", "white", "deep", "swept", "cape", "white"),
    Armor("robe", "deep", "plate", "main", "gold", "layers", "wings", "gold"),
    Armor("coat", "white", "plate", "gold", "main", "swept", "seraph", "white"),
]


def trunk(armor, tones):
    chest, waist, hem, low = CUTS[armor.cut]
    color = tones.named(armor.tone)
    inner = CLOTHS[armor.cloth](color, tones.named(armor.accent)).at(COLLAR[0], 0)
    if low > 10 and tones.grade >= FIRST_JEWELLED_GRADE:
        inner += line(f"M-{hem} {low - 2} Q0 {low + 10} {hem} {low - 2}", tones.trim, 8)
    if armor.belt:
        jewelled = tones.grade >= FIRST_JEWELLED_GRADE
        inner += cord("M-40 -12 Q0 -4 40 -12", tones.named(armor.belt), 5)
        inner += gem(-3, -8, 7, tones.main) if jewelled else box(-9, -13, 3, -3, 2, GOLD, width=2.5)
    inner += patch(path(f"M{chest - 6} -70 Q{waist - 8} -20 {hem - 12} 40 L60 40 L60 -70 Z", INK), 0.16)
    outline = f"M0 -66 Q{chest} -66 {chest} -50 Q{waist} -22 {hem} {low} Q{hem / 2} {low + 6} 0 {low + 6}"
    collar = polygon([(0, 0), (11, -8), (15, -2), (8, 7)], WHITE, width=2.5).paired().at(*COLLAR)
    return symmetric(outline, color, inner=inner) + collar


def sleeve(armor, tones, length=32):
    cuff = 13 if armor.cut == "robe" else 9
    outline = f"M0 -8 Q10 -8 10 4 L{cuff} {length} L0 {length}"
    accent = tones.named(armor.accent)
    band = box(-16, length - 8, 16, length + 4, 0, accent, width=2.5)
    return symmetric(outline, tones.named(armor.tone), width=4, inner=band) + PADS[armor.pads](accent, tones.trim)


def hand():
    return disc(0, 0, 8.5, SKIN, width=4)


def leg(armor, tones):
    booted = armor.pads != "none"
    shoe = tones.named(armor.accent) if booted else "#6b4630"
    art = box(-9, -6, 9, 38, 6, lighter(tones.black, 0.1), width=4)
    if booted:
        art += box(-10, 22, 10, 38, 3, shoe, width=4)
    return art + path("M9 33 L10 45 L-16 45 Q-19 33 -6 33 Z", shoe, width=4) + shine("M-11 38 L-6 37", 2.5)


def back(armor, tones):
    return BACKS[armor.back](tones.named(armor.back_tone), tones.trim)


def necktie():
    """The agency insists on it, over plate armour too."""
    stripes = line("M-8 20 L8 13 M-8 30 L8 23", lighter(RED, 0.5), 2.5)
    return symmetric("M0 2 L3 4 L7 28 L0 36", RED, width=THIN, inner=stripes) + oval(0, 2, 5, 4.5, RED, width=THIN)


def on_hanger(armor, tones):
    sleeves = sleeve(armor, tones, length=48).turned(-18).at(SHOULDER[0] + 3, SHOULDER[1]).paired()
    neck = oval(COLLAR[0], -65, 11, 4.5, tones.black, width=THIN)
    behind = back(armor, tones)
    if armor.back in SPREAD_BACKS:
        behind = behind.scaled(0.85, 1.15).at(0, -22)
    return behind.at(*NAPE) + sleeves + trunk(armor, tones) + neck + necktie().at(*COLLAR)
