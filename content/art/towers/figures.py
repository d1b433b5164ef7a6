"""The mimics of the laboratory and the robots of the training hall, made with the monsters' kit."""

from palette import BLUE, CORAL, GOLD, INK, VIOLET, darker, lighter

from ..figures.shapes import THIN, WHITE, box, cord, disc, flame, gem, join, line, patch, path, polygon, symmetric
from ..figures.tones import RED, STEEL
from ..monsters.anatomy import Body, Kind, Monster
from ..monsters.bosses import robot_arm
from ..monsters.limbs import band
from ..monsters.paint import GREY, LEMON, MINT, NAVY, ORANGE, ROSE, SKY, SOOT, WOOD, scattered


def mimic(coat, fittings, treasure):
    """A chest whose lid is its upper jaw. What it pays lies on top."""
    teeth = join(polygon([(x - 6, -34), (x + 6, -34), (x, -22)], WHITE, width=2) for x in range(-38, 40, 15))
    tongue = path("M-22 -18 Q-34 4 -20 8 Q-4 8 -2 -18 Z", ROSE, width=THIN)
    straps = box(33, -90, 43, 4, 0, fittings, width=THIN).paired()
    jaws = band(-34, -14, "#4a1c38") + teeth + box(-54, -40, 54, -33, 0, fittings, width=THIN)
    chest = Body("M0 -76 L26 -76 Q50 -74 50 -44 L48 -4 Q48 0 42 0 L0 0", 48, 76, 8, True)
    return Kind(
        chest, coat, (-6, -56), "stare", "none", pattern=straps + jaws, over=tongue, top=treasure, foot_color=fittings
    )


def mimics():
    """By their names in the table."""
    coin = disc(0, 0, 12, GOLD, width=THIN, inner=line("M0 -5 L0 5", darker(GOLD), 3))
    link = box(-14, -8, 14, 8, 8, None, stroke=INK, width=11) + box(-14, -8, 14, 8, 8, None, stroke=MINT, width=5)
    key = cord("M-6 -14 L30 -14 M18 -14 L18 -4 M28 -14 L28 -4", LEMON, 6) + disc(-16, -14, 14, LEMON, width=4)
    kinds = {
        "goldMimic": mimic(WOOD, GOLD, scattered(coin, (0, -20), (-16, -6), (16, -6))),
        "soulMimic": mimic("#6a4ab8", STEEL, flame(VIOLET).at(0, 2)),
        "linkMimic": mimic("#2f9c7a", STEEL, link.turned(-25).at(-10, -10) + link.turned(25).at(10, -12)),
        "diaMimic": mimic("#cfe8ff", BLUE, gem(0, -17, 20, SKY)),
        "keyMimic": mimic(RED, LEMON, (key + patch(disc(-16, -14, 5, INK))).turned(-18)),
    }
    return {name: Monster(kind) for name, kind in kinds.items()}


def target(x, y, radius):
    rings = disc(x, y, radius, RED, width=THIN) + patch(disc(x, y, radius * 0.64, WHITE))
    return rings + patch(disc(x, y, radius * 0.3, RED))


def robot():
    can = Body("M0 -92 L22 -92 Q38 -92 38 -74 L36 -10 Q36 0 24 0 L0 0", 37, 92, 8, True)
    panel = box(-33, -81, 24, -50, 10, "#a8f4ec", width=THIN) + band(-46, -41, ORANGE) + target(-4, -22, 16)
    aerial = cord("M0 2 L0 -16", GREY, 3) + disc(0, -20, 7, CORAL, width=THIN)
    return Monster(
        Kind(can, STEEL, (-5, -67), mouth="none", spread=13, pattern=panel, top=aerial, arm=robot_arm(ORANGE), foot_color=SOOT)
    )


def robot_boss():
    hull = Body("M0 -96 L30 -96 Q52 -94 54 -68 L42 -8 Q40 0 30 0 L0 0", 50, 96, 8, True)
    hazard = band(-12, 4, GOLD) + join(line(f"M{x} 2 L{x + 8} -12", INK, 5) for x in range(-44, 44, 16))
    panel = box(-38, -86, 28, -56, 9, "#ffe9a8", width=THIN) + hazard + target(-4, -34, 17)
    horn = path("M22 6 Q26 -12 42 -24 Q42 -6 36 8 Z", STEEL, width=4).paired()
    siren = symmetric("M0 -20 Q12 -20 13 4 L0 4", RED, width=4) + box(-17, -2, 17, 5, 3, GREY, width=THIN)
    glove = cord("M0 0 Q16 2 16 12", GREY, 7) + disc(18, 22, 16, RED) + disc(0, -4, 13, lighter(NAVY, 0.4))
    return Monster(
        Kind(hull, lighter(NAVY, 0.2), (-5, -70), "glare", "none", pattern=panel, top=horn + siren, arm=glove, foot_color=SOOT)
    )
