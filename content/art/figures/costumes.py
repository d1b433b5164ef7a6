"""What is only sold: four sets, of street food, a tiger, an astronaut and a king. Their pets are in pet_costumes.py.

The pieces have the origins of the hats, armours and swords.
"""

from typing import NamedTuple

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from . import armors
from .shapes import THIN, WHITE, Art, box, cord, disc, flame, glow, join, line, oval, patch, path, polygon, shine
from .shapes import sparkle, star, symmetric
from .tones import LEATHER, RED, STEEL

BRASS = "#f2c14e"
CREAM = "#fff1d0"
SEAWEED = "#27463f"
TIGER = "#ff9a3d"
PINK = "#ffb3c4"
ORANGE = "#ff8a3d"
SILK = "#39325c"
ROYAL = "#d8324a"


def stripe(x, y, length, turn=0):
    """A tiger's: it narrows from its place towards the right."""
    return patch(path(f"M0 -5 Q{length / 2} -5 {length} 0 Q{length / 2} 5 0 5 Z", INK)).turned(turn).at(x, y)


def noodle_pot():
    steam = join(line(f"M{x} -66 Q{x - 9} -76 {x} -84 Q{x + 9} -92 {x} -100", WHITE, 4.5, 0.7) for x in (-30, -12))
    sticks = cord("M10 -44 L56 -92", RED, 3) + cord("M18 -42 L70 -82", RED, 3)
    waves = join(line(f"M-40 {y} Q-28 {y - 9} -16 {y} Q-4 {y + 9} 8 {y} Q20 {y - 9} 40 {y}", BRASS) for y in (-54, -45))
    noodles = symmetric("M0 -64 Q40 -64 48 -34 L0 -34", CREAM, width=4, inner=waves)
    egg = oval(-18, -52, 17, 12, WHITE, width=THIN) + disc(-18, -53, 7, ORANGE, width=2)
    onions = join(disc(x, y, 4, GREEN, width=2) for x, y in ((10, -56), (24, -48), (33, -54)))
    handles = cord("M52 -26 Q76 -30 72 -16 Q68 -8 52 -12", "#4a5070", 4).paired()
    pot = symmetric("M0 -38 L55 -38 L52 -4 Q50 4 40 4 L0 1", BRASS, inner=shine("M-42 -24 L-41 -8"))
    drip = cord("M30 -38 Q38 -30 31 -22 Q26 -16 32 -8", CREAM, 3)
    return steam + sticks + noodles + egg + onions + handles + pot + box(-59, -43, 59, -33, 5, BRASS, width=4) + drip


def tiger_hood():
    ears = (disc(0, 0, 17, TIGER) + patch(disc(-1, 1, 9, CREAM))).at(40, -44).paired()
    marks = stripe(-66, -12, 24, 10) + stripe(66, -14, 26, 170) + stripe(66, 10, 18, 175) + stripe(64, 32, 14, 190)
    marks += line("M-20 -44 L4 -44 M-17 -35 L1 -35 M-8 -52 L-8 -28", INK, 4)
    outline = "M-57 22 C-70 -34 -36 -54 0 -54 C44 -54 72 -28 62 32 Q58 54 42 56 Q50 8 30 4 L-44 4 Q-48 24 -57 22 Z"
    fangs = join(polygon([(x - 5, 3), (x + 5, 3), (x, 16)], WHITE, width=2.5) for x in (-38, 20))
    eyes = join(patch(oval(x, -21, 5, 7, INK) + disc(x - 1.5, -24, 2, WHITE)) for x in (-35, 19))
    muzzle = join(oval(x, -5, 14, 10, CREAM, width=THIN) for x in (-20, 4))
    nose = symmetric("M0 -6 L8 -6 L0 4", CORAL, width=2.5).at(-8, -12)
    return ears + fangs + path(outline, TIGER, inner=marks) + eyes + muzzle + nose


def space_helmet():
    aerial = cord("M58 4 L70 -44", STEEL, 2.5) + glow(71, -50, 16, 16, CORAL) + disc(71, -50, 7, CORAL, width=THIN)
    cap = box(-80, -60, 80, -20, 0, WHITE, width=4) + box(-14, -60, 8, -20, 0, ORANGE, width=2.5)
    gleam = shine("M-54 6 Q-58 22 -52 38", 6) + sparkle(-44, -6, 8)
    glass = oval(0, 14, 68, 62, BLUE, paint="flat", opacity=0.22, inner=cap + gleam)
    collar = path("M-42 62 Q0 76 42 62 L40 74 Q0 86 -40 74 Z", STEEL, width=4)
    return aerial + glass + collar + box(56, 0, 76, 38, 9, WHITE, width=4) + disc(66, 19, 5, TEAL, width=2)


def winged_crown():
    wings = (oval(0, 0, 17, 26, SILK) + oval(0, 0, 10, 18, None, stroke=GOLD, width=2.5)).turned(16).at(26, -74).paired()
    top = symmetric("M0 -72 C28 -72 40 -50 40 -16 L0 -16", SILK, inner=shine("M-26 -48 Q-22 -60 -10 -63"))
    band = line("M-60 -3 Q0 -15 60 -3", GOLD, 7)
    dome = symmetric("M0 -38 C36 -38 54 -24 55 6 Q28 -4 0 -4", lighter(SILK, 0.1), inner=band)
    dragons = cord("M12 -42 Q20 -54 27 -42 Q34 -30 44 -32", GOLD, 3.5).paired()
    pearl = flame(GOLD).scaled(0.62).at(0, -32) + disc(0, -40, 7, RED, width=2.5)
    return wings + top + dome + dragons + pearl + sparkle(-52, -62, 9, GOLD) + sparkle(58, -44, 6)


class Outfit(NamedTuple):
    trunk: Art
    color: str
    cuff: str
    shoe: str
    back: Art = Art()
    pad: Art = Art()
    cuff_width: int = 10

    def sleeve(self, length=32):
        band = box(-20, length - 8, 20, length + 4, 0, self.cuff, width=2.5)
        outline = f"M0 -8 Q11 -8 11 4 L{self.cuff_width} {length} L0 {length}"
        return symmetric(outline, self.color, width=4, inner=band) + self.pad

    def slots(self):
        leg = box(-10, -6, 10, 38, 6, self.color, width=4) + box(-18, 31, 11, 46, 7, self.shoe, width=4)
        return {
            "back": self.back,
            "farLeg": leg,
            "nearLeg": leg,
            "swordArm": self.sleeve().mirrored(),
            "trunk": self.trunk,
            "tie": Art(),
            "freeArm": armors.hand().at(0, armors.WRIST) + self.sleeve(),
        }

    def on_hanger(self):
        sleeves = self.sleeve(46).turned(-22).at(armors.SHOULDER[0] + 5, armors.SHOULDER[1]).paired()
        return self.back.at(*armors.NAPE) + sleeves + self.trunk


def gimbap():
    rice = join(patch(oval(0, -27, 1.8, 3.4, "#d5dcef")).turned(turn) for turn in range(0, 360, 30))
    fillings = ((-15, -15, GOLD), (1, -15, PINK), (-15, 1, GREEN), (1, 1, ORANGE))
    middle = join(box(x, y, x + 14, y + 14, 4, color, width=2.5) for x, y, color in fillings)
    face = disc(0, 0, 41, SEAWEED) + disc(0, 0, 33, WHITE, width=2.5) + rice + middle
    mat = box(-46, -2, 50, 74, 6, "#d9b56a", inner=join(line(f"M{x} -4 L{x} 80", LEATHER, 2) for x in range(-38, 50, 9)))
    return Outfit(disc(7, -24, 41, darker(SEAWEED)) + face.at(-3, -24), SEAWEED, WHITE, GOLD, mat.turned(-8))


def tiger_pyjamas():
    marks = join(stripe(-40, y, 20, 8) + stripe(40, y, 22, 172) for y in (-44, -26, -8))
    belly = oval(-3, -20, 17, 24, CREAM, width=2.5)
    body = symmetric("M0 -66 Q28 -66 29 -48 Q42 -10 28 6 Q14 12 0 12", TIGER, inner=marks + belly)
    bell = cord("M-20 -60 Q-3 -50 16 -60", RED, 4) + disc(-3, -49, 7, GOLD, width=THIN)
    rings = line("M50 48 L55 60 M62 38 L74 43 M65 23 L77 21", INK, 4.5)
    tail = cord("M16 52 Q74 66 71 22 Q70 8 80 4", TIGER, 11) + rings + disc(81, 4, 8, CREAM, width=THIN)
    return Outfit(body + bell, TIGER, CREAM, CREAM, tail, stripe(-10, 4, 15) + stripe(10, 15, 15, 180))


def space_suit():
    lamps = join(disc(x, -36, 3.5, color, width=1.5) for x, color in ((-12, CORAL), (-3, GOLD), (6, GREEN)))
    console = box(-20, -46, 14, -20, 5, "#4a5a9a", width=THIN) + lamps + line("M-13 -27 L7 -27", TEAL)
    belt = cord("M-40 -8 Q0 0 40 -8", ORANGE, 5)
    body = symmetric("M0 -66 Q31 -66 31 -48 Q34 -16 29 4 Q14 11 0 11", WHITE, inner=belt + console)
    tank = symmetric("M0 -14 Q13 -6 13 12 L13 44 L0 44", STEEL, width=4, inner=box(-20, -20, 20, 4, 0, RED, width=2.5))
    jet = glow(0, 66, 20, 28, TEAL) + flame(TEAL).scaled(0.8, -0.9).at(0, 48) + box(-9, 42, 9, 52, 2, SILK, width=THIN)
    pad = armors.PADS["round"](ORANGE, ORANGE)
    return Outfit(body, WHITE, ORANGE, ORANGE, (jet + tank).at(45, 4).paired(), pad, 11)


def dragon_robe():
    def roundel(radius):
        coil = line("M-7 6 Q-10 -3 0 0 Q10 3 6 -7 M2 -8 L8 -8", ROYAL, 2.8).scaled(radius / 14)
        return star(0, 0, radius, GOLD, rays=12, waist=0.86, width=2.5) + coil

    hem = line("M-44 26 Q0 38 44 26", GOLD, 9) + join(sparkle(x, 12, 5, GOLD) for x in (-24, -3, 18))
    belt = cord("M-40 -12 Q0 -2 40 -12", SILK, 6) + join(box(x, -12, x + 8, -3, 2, TEAL, width=2) for x in (-20, -7, 6))
    inner = hem + belt + roundel(15).at(-3, -35) + cord("M-18 -64 Q-3 -48 14 -64", WHITE, 3)
    robe = symmetric("M0 -66 Q27 -66 27 -50 Q24 -22 44 28 Q22 34 0 34", ROYAL, inner=inner)
    cloud = path("M-20 8 Q-30 -4 -14 -7 Q-10 -22 4 -14 Q18 -18 18 -5 Q32 0 20 8 Z", CREAM, width=THIN)
    heavens = glow(0, 30, 84, 66, GOLD, 0.55) + cloud.at(58, 30) + cloud.scaled(0.85).at(-58, 66)
    return Outfit(robe, ROYAL, GOLD, SILK, heavens, roundel(9).at(1, 2), 17)


def skewer():
    def bite(place):
        color = "#c9552f" if place % 2 == 0 else CREAM
        return (box(-24, -10, 24, 10, 10, color, width=4) + shine("M-16 -4 L-8 -4", 3)).at(0, -32 - 20 * place)

    sauce = line("M-10 -26 L12 -44 L-12 -62 L12 -82 L-12 -100 L8 -118", RED, 5)
    mustard = line("M10 -28 L-8 -46 L10 -64 L-8 -84 L10 -102", GOLD, 2.5)
    stick = symmetric("M0 -148 L4.5 -130 L4.5 22 L0 22", "#e3c08a", width=3.5)
    return stick + join(bite(place) for place in range(5)) + sauce + mustard


def tiger_paw():
    marks = join(stripe(-16, y, 17) + stripe(16, y - 11, 17, 180) for y in (-26, -48, -70))
    leg = symmetric("M0 -96 L17 -96 L10 -14 L0 -14", TIGER, width=4, inner=marks)
    claw = polygon([(-5, -32), (0, -52), (5, -32)], WHITE, width=THIN)
    toe = claw + oval(0, -26, 11, 13, TIGER, width=4)
    turns = (-54, -18, 18, 54)
    palm = join(toe.turned(turn) for turn in turns) + oval(0, 0, 29, 25, TIGER, width=4)
    beans = join(oval(0, -27, 5.5, 6.5, PINK, width=2).turned(turn) for turn in turns) + oval(0, 2, 15, 12, PINK, width=2.5)
    grip = box(-5, -16, 5, 20, 3, SILK, width=3.5)
    return grip + leg + (palm + beans).at(0, -102) + box(-15, -20, 15, -10, 5, RED, width=3.5)


def rocket():
    fins = path("M12 -62 Q36 -48 33 -16 L12 -32 Z", RED, width=4).paired()
    paint = box(-30, -150, 30, -116, 0, RED, width=THIN) + box(-30, -58, 30, -48, 0, BLUE, width=2.5)
    hull = symmetric("M0 -148 C24 -122 22 -70 14 -28 L0 -28", WHITE, inner=paint + shine("M-11 -76 L-9 -64"))
    window = disc(0, -94, 11, STEEL, width=THIN) + disc(0, -94, 6.5, TEAL, width=2)
    exhaust = glow(0, -12, 34, 30, GOLD) + flame(ORANGE).scaled(0.55, -0.8).turned(-24).at(10, -28).paired()
    grip = box(-5, -26, 5, 20, 3, SILK, width=3.5) + box(-13, -31, 13, -21, 3, STEEL, width=3.5)
    return exhaust + fins + hull + window + grip + sparkle(-32, -112, 9) + sparkle(33, -88, 6, GOLD)


def brush():
    ink = path("M-30 -122 Q-14 -110 -6 -122 Q4 -108 12 -122 L30 -116 L30 -170 L-30 -170 Z", VIOLET, width=2.5)
    hair = path("M-11 -84 C-32 -108 -14 -136 12 -160 C8 -134 32 -110 11 -84 Z", WHITE, inner=ink)
    coil = join(line(f"M-8 {y + 4} L8 {y - 4}", GOLD, 3.5) for y in range(-66, -10, 13))
    shaft = box(-7, -80, 7, 20, 4, ROYAL, width=4, inner=coil) + box(-14, -88, 14, -74, 4, GOLD, width=3.5)
    tassel = cord("M0 22 Q10 32 18 26", GOLD, 1.5) + path("M16 24 L34 20 L30 38 Z", TEAL, width=THIN)
    drops = disc(-28, -136, 5, VIOLET, width=2.5) + sparkle(30, -128, 9, GOLD) + sparkle(-27, -92, 6)
    return glow(0, -120, 44, 48, VIOLET, 0.7) + tassel + hair + shaft + disc(0, 21, 7, GOLD, width=3.5) + drops


def numbered(part, *things):
    return {f"costume_{part}{number}": thing for number, thing in enumerate(things, 1)}


HATS = numbered("hat", noodle_pot(), tiger_hood(), space_helmet(), winged_crown())
OUTFITS = numbered("armor", gimbap(), tiger_pyjamas(), space_suit(), dragon_robe())
WEAPONS = numbered("weapon", skewer(), tiger_paw(), rocket(), brush())


def skins():
    return {
        **{code: {"hat": hat, "cowlick": Art()} for code, hat in HATS.items()},
        **{code: outfit.slots() for code, outfit in OUTFITS.items()},
        **{code: {"sword": weapon + armors.hand()} for code, weapon in WEAPONS.items()},
    }


def on_shelf():
    return {
        **{code: hat.turned(-8) for code, hat in HATS.items()},
        **{code: outfit.on_hanger() for code, outfit in OUTFITS.items()},
        **{code: weapon.turned(45) for code, weapon in WEAPONS.items()},
    }


def stand():
    """What the hero stands on while he tries things on."""
    side = path("M-210 0 L-210 14 C-210 62 210 62 210 14 L210 0 Z", "#2a2f66", width=4)
    top = oval(0, 0, 210, 38, "#5a58a8", width=4, inner=glow(0, 0, 190, 36, lighter(VIOLET), 0.7))
    return side + top + oval(0, 0, 186, 29, None, stroke=GOLD, width=2.5)
