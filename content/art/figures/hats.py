"""Hats. They sit on the hair at the origin, where the head is 100 wide and 32 of it lie above."""

from typing import NamedTuple

from palette import INK, darker

from .shapes import THIN, WHITE, Art, box, cord, disc, flame, gem, glow, join, line, oval, patch, path
from .shapes import shine, sparkle, star, symmetric, wing
from .tones import RED

# 100 high. One that ends in Z is whole; the others are right halves.
CROWNS = {
    "band": "M0 -100 Q30 -100 50 -60 L54 30 Q30 -10 0 -10",
    "dome": "M0 -100 C34 -100 54 -62 55 6 Q28 -4 0 -4",
    "tub": "M0 -100 Q32 -100 40 -90 L51 4 Q26 -2 0 -2",
    "dented": "M0 -86 Q24 -112 38 -90 L50 4 Q26 -2 0 -2",
    "pipe": "M0 -100 Q30 -100 47 -94 Q40 -50 48 2 L0 2",
    "narrow": "M0 -100 Q26 -100 33 -96 L48 2 L0 2",
    "beret": "M-48 4 C-74 -30 -44 -104 10 -100 C70 -96 84 -10 50 10 Q0 -12 -48 4 Z",
    "peaked": "M0 -100 Q50 -100 64 -66 L50 -30 L50 4 Q26 -2 0 -2",
    "cone": "M0 -100 L76 10 Q36 22 0 22",
    "wizard": "M-48 2 Q-28 -50 -8 -90 Q20 -112 56 -72 Q32 -80 24 -68 Q34 -30 48 2 Z",
    "puff": "M0 -100 Q18 -104 26 -88 C66 -100 72 -44 46 -38 L48 2 Q26 -2 0 -2",
    "helmet": "M0 -100 C36 -100 58 -62 57 0 L60 46 Q48 50 44 34 L42 2 Q16 -6 0 10",
    "onion": "M0 -100 C8 -72 54 -66 55 4 Q28 -3 0 -3",
    "tiara": "M0 -100 Q8 -56 18 -44 L30 -68 Q34 -36 48 -28 L50 6 Q26 -4 0 -4",
    "crown": "M0 -100 L14 -52 L30 -92 L37 -48 L56 -80 L48 4 Q26 -2 0 -2",
    "mitre": "M0 -100 Q44 -76 48 -44 L46 2 Q26 -2 0 -2",
}

BRIMS = {
    "none": lambda color: Art(),
    "visor": lambda color: path("M-6 -3 Q-44 -14 -80 4 Q-74 14 -46 8 Q-24 4 -6 -3 Z", color, width=4),
    "cuff": lambda color: path("M-56 -10 Q0 -22 56 -10 Q60 0 56 8 Q0 -4 -56 8 Q-60 0 -56 -10 Z", color, width=4),
    "short": lambda color: symmetric("M0 -10 Q30 -10 51 -4 L66 13 Q30 2 0 3", color, width=4),
    "wide": lambda color: symmetric("M0 -7 Q60 -8 84 3 Q64 12 0 5", color, width=4),
    "curled": lambda color: symmetric("M0 -6 Q58 -2 78 -24 Q84 12 0 6", color, width=4),
}


def pair(art, x, y):
    return art.at(x, y).paired()


def horn(color):
    return path("M-8 6 Q18 4 20 -36 Q42 4 2 22 Z", color, width=4)


def antler(color):
    return cord("M0 0 Q14 -14 14 -42 M10 -16 Q24 -16 30 -30 M13 -26 L2 -36", color, 5)


def halo(tones, top):
    ring = oval(0, top - 20, 38, 9, None, width=12) + oval(0, top - 20, 38, 9, None, width=5.5, stroke=tones.gold)
    return glow(0, top - 20, 54, 22, tones.pale) + ring


# What stands behind the crown and what lies on it, from the tones and the height of its top.
BEHIND = {
    "knot": lambda t, top: path("M48 -2 Q66 -22 82 -16 Q74 -2 56 0 Q76 6 78 24 Q56 20 48 -2 Z", t.white, width=4),
    "bobble": lambda t, top: star(0, top - 9, 15, t.white, rays=9, waist=0.8, width=4),
    "stalk": lambda t, top: cord(f"M8 {top} L12 {top - 9}", t.deep, 4),
    "ears": lambda t, top: (
        pair(
            path("M-16 8 Q-8 -18 10 -26 Q22 -6 16 18 Z", t.main, inner=patch(oval(5, -4, 6, 12, "#ffb3c4"))),
            32,
            top + 8,
        )
    ),
    "bunny": lambda t, top: (
        pair(oval(0, -24, 12, 30, t.white, inner=patch(oval(0, -22, 5, 19, t.main))).turned(14), 19, top + 8)
    ),
    "feather": lambda t, top: wing(t.white).turned(-22).scaled(1.05).at(30, -16),
    "horns": lambda t, top: pair(horn(t.white), 44, top + 12),
    "great horns": lambda t, top: pair(horn(t.trim).scaled(1.2, 1.5), 40, top + 14),
    "antlers": lambda t, top: pair(antler(t.trim).scaled(1.2), 28, top + 14),
    "wings": lambda t, top: pair(wing(t.white).turned(-18).scaled(0.85), 48, -8),
    "plume": lambda t, top: (
        path("M-12 8 C-22 -36 50 -44 66 22 Q52 8 46 10 Q46 22 40 28 Q24 0 -12 8 Z", t.main).at(0, top)
    ),
    "tassel": lambda t, top: (
        cord(f"M0 {top} L0 {top - 24} M-9 {top - 22} Q0 {top - 6} 9 {top - 22}", t.trim, 3)
        + path("M0 0 Q30 -8 36 26 Q16 22 0 6 Z", RED, width=3.5).at(2, top - 4)
    ),
    "flames": lambda t, top: (
        join(flame(t.main).scaled(size).at(x, top + 26) for x, size in ((-32, 1.1), (32, 1.1), (0, 1.6)))
    ),
    "rays": lambda t, top: (
        join(symmetric("M0 -84 L8 -60 L0 -30", t.pale, width=3.5).turned(a) for a in range(-75, 76, 25)).at(0, 4)
    ),
    "ribbons": lambda t, top: (
        pair(path("M0 0 Q22 -4 30 -26 Q38 4 16 12 Q26 22 24 40 Q4 28 0 0 Z", t.pale, width=4), 48, -8)
    ),
    "halo": halo,
}
IN_FRONT = {
    "badge": lambda t, top: star(-10, top * 0.52, 12, t.gold, width=THIN),
    "dot": lambda t, top: disc(-10, top * 0.55, 7, RED, width=2.5),
    "jewel": lambda t, top: gem(-4, -16, 10, t.main) + pair(disc(0, 0, 4, t.pale, width=2.5), 30, -11).at(-2, 0),
    "lamp": lambda t, top: disc(-22, -22, 13, t.steel, width=3.5) + disc(-23, -22, 7, "#fff3b0", width=2),
    "goggles": lambda t, top: (
        pair(disc(0, 0, 14, t.trim, width=3.5) + disc(0, 0, 8.5, "#8fe3ff", width=2.5), 16, -17).at(-10, 0)
    ),
    "phones": lambda t, top: box(42, 2, 64, 42, 10, t.main) + box(-62, 2, -48, 38, 7, t.main),
    "beads": lambda t, top: (
        join(disc(x, y, 4, t.gold, width=2.5) for x, y in ((52, 12), (54, 21), (54, 30), (52, 39), (48, 47)))
    ),
    "flower": lambda t, top: (
        (oval(0, -10, 7, 9, t.pale, width=THIN).around(5) + disc(0, 0, 5, t.gold, width=THIN)).at(34, -14)
    ),
    "crescent": lambda t, top: symmetric("M0 -26 Q26 -28 30 -66 C48 -24 24 -8 0 -8", t.gold, width=3.5).at(-4, 0),
    "stars": lambda t, top: sparkle(-8, top * 0.36, 10, t.gold) + sparkle(10, top * 0.62, 7, WHITE),
}


class Hat(NamedTuple):
    crown: str
    height: int
    tone: str
    ribbon: str | None
    brim: str
    brim_tone: str | None
    ornaments: tuple = ()


HATS = [
    Hat("band", 17, "white", None, "none", None, ("knot", "dot")),
    Hat("dome", 40, "main", None, "visor", "deep"),
    Hat("dome", 46, "deep", None, "cuff", "pale", ("bobble",)),
    Hat("tub", 40, "pale", "deep", "short", "pale"),
    Hat("cone", 52, "pale", None, "none", None),
    Hat("beret", 42, "leather", None, "none", None, ("stalk", "badge")),
    Hat("dome", 52, "gold", None, "visor", "gold", ("lamp",)),
    Hat("dented", 48, "main", "black", "curled", "deep"),
    Hat("puff", 62, "white", "main", "none", None),
    Hat("dome", 38, "deep", "black", "none", None, ("ears", "phones")),
    Hat("helmet", 42, "deep", "leather", "none", None, ("goggles",)),
    Hat("onion", 52, "main", None, "curled", "deep", ("feather",)),
    Hat("peaked", 46, "white", "deep", "visor", "black", ("badge",)),
    Hat("narrow", 56, "black", "main", "wide", "black", ("beads",)),
    Hat("dome", 42, "main", None, "cuff", "steel", ("horns",)),
    Hat("helmet", 44, "steel", "gold", "none", None, ("plume",)),
    Hat("pipe", 62, "black", "main", "short", "black", ("bunny",)),
    Hat("wizard", 84, "main", "gold", "wide", "deep", ("stars",)),
    Hat("onion", 58, "black", "main", "cuff", "gold", ("tassel",)),
    Hat("helmet", 44, "pale", "main", "none", None, ("wings", "jewel")),
    Hat("tiara", 48, "steel", "main", "none", None, ("jewel", "flower")),
    Hat("helmet", 44, "deep", "gold", "short", "main", ("crescent",)),
    Hat("crown", 46, "black", "main", "none", None, ("flames", "jewel")),
    Hat("helmet", 46, "black", "main", "none", None, ("great horns", "jewel")),
    Hat("mitre", 70, "deep", None, "cuff", "gold", ("stars", "ribbons", "jewel")),
    Hat("tiara", 50, "main", "gold", "none", None, ("antlers", "jewel", "beads")),
    Hat("crown", 50, "gold", "deep", "none", None, ("rays", "jewel")),
    Hat("crown", 52, "gold", "main", "cuff", "white", ("wings", "halo", "jewel")),
]


def crown(row, tones):
    color, outline, squash = tones.named(row.tone), CROWNS[row.crown], row.height / 100
    inner = patch(path("M22 -110 Q46 -50 34 60 L90 60 L90 -110 Z", INK), 0.15)
    if row.ribbon:
        inner += cord("M-60 -4 Q0 -16 60 -4", tones.named(row.ribbon), 10).scaled(1, 1 / squash)
    if row.crown == "cone":
        inner += join(line(f"M0 -100 L{x} 30", darker(color, 0.35), 2) for x in range(-60, 61, 24))
    inner += shine("M-38 -44 Q-32 -74 -14 -84")
    return (path if outline.endswith("Z") else symmetric)(outline, color, inner=inner).scaled(1, squash)


def hat(row, tones):
    def ornaments(kinds):
        return join(kinds[name](tones, -row.height) for name in row.ornaments if name in kinds)

    brim = BRIMS[row.brim](tones.named(row.brim_tone or row.tone))
    return ornaments(BEHIND) + crown(row, tones) + brim + ornaments(IN_FRONT)


def on_shelf(row, tones):
    """Seen from a little below, so that its lining shows."""
    lining = oval(0, 4, 49, 13, darker(tones.named(row.tone), 0.6))
    return (lining + hat(row, tones)).scaled(1, 1.15).turned(-10)
