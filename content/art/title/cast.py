"""The hero and the monsters, posed and enlarged for the title."""

from atlas import Drawing
from palette import INK, darker, lighter

from ..figures import armors, hero, weapons
from ..figures.shapes import WHITE, box, cord, glow, join, line, path, shadow, shine
from ..monsters import bestiary, paint
from ..scenery.pen import at, centered

OUTLINE_GROWTH = 0.62
SLEEVE = 15
TROUSERS = lighter(hero.AGENCY.black, 0.1)


def enlarged(art, size):
    return paint.enlarged(art, size, OUTLINE_GROWTH).svg()


def leg(hip, knee, heel):
    """Its sole lies flat on the ground, on a shadow of its own."""
    shoe = path("M9 -12 L10 0 L-17 0 Q-20 -12 -6 -12 Z", "#6b4630", width=4) + shine("M-12 -7 L-7 -8", 2.5)
    trousers = cord(f"M{hip} -46 Q{knee} -32 {heel} -16", TROUSERS, 14)
    return glow(heel - 4, 1, 26, 6, INK, 1) + trousers + shoe.at(heel, 0)


def jacket():
    """The sleeves have their outline behind the trunk and their cloth before it, so no seam cuts them off."""
    cloth = lighter(hero.AGENCY.deep, 0.08)
    sleeves = {
        "M-20 -53 Q-29 -52 -34 -42 Q-39 -32 -49 -34": cloth,
        "M20 -53 Q29 -52 35 -41 Q39 -34 38 -27": darker(cloth, 0.12),
    }
    outlines = join(cord(bend, color, SLEEVE) for bend, color in sleeves.items())
    bare = join(line(bend, color, SLEEVE) for bend, color in sleeves.items())
    cuffs = box(-59, -44, -50, -25, 3, WHITE, width=3.5) + box(28, -27, 47, -18, 3, WHITE, width=3.5)
    return outlines + armors.trunk(armors.SUIT, hero.AGENCY) + bare + cuffs


def on_guard():
    """The skeleton's stiff limbs would show at this size, so the title draws his arms and legs in one piece."""
    sword = (weapons.sword(weapons.PLAIN, hero.AGENCY) + armors.hand()).turned(-30).at(-65, -36)
    tie = armors.necktie().turned(-24).at(*armors.COLLAR)
    head = (hero.cowlick() + hero.head() + hero.faces()["keen"]).turned(3).at(0, -103)
    upper = jacket() + armors.hand().at(37, -12) + tie + sword + head
    return shadow(64) + leg(-11, -25, -25) + leg(12, 20, 28) + upper.turned(-4).at(0, -42)


def agent(size):
    return enlarged(on_guard().mirrored(), size)


def photo():
    return Drawing(200, 224, at(100, 116, enlarged(hero.portrait(), 1.42)))


def monster(kind, size):
    return enlarged(bestiary.standing(kind), size)


def flier(kind, size, turn):
    return centered(300, 260, at(0, 70, at(0, 0, monster(kind, size), turn=turn)))
