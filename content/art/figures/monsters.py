"""What comes out of the portals: a body, a colour, and something odd it has picked up in the city.

All are drawn at the size of a common monster, standing on the origin; a boss is the same, enlarged.
"""

from typing import NamedTuple

from palette import CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker

from . import monster_moves
from .rig import Rig, Skin
from .shapes import THIN, WHITE, Art, bat_wing, box, cord, disc, join, line, oval, patch, path, polygon, shadow, shine
from .shapes import star, symmetric, wing
from .tones import LEATHER, RED, STEEL

BOSS_SIZE = 2.3
ORANGE, PINK, CREAM, GREY = "#ff9d5c", "#f7a3c3", "#fff0d2", "#a9b3d6"
THROAT = "#6d1f3a"
FOOT = "M9 0 L-13 0 Q-15 -10 -6 -11 L-6 -22 L9 -22 Z"


class Body(NamedTuple):
    outline: str  # Its right half.
    width: int
    height: int
    lift: int = 0  # How far it stands or floats above the ground.
    feet: bool = False


BODIES = {
    "drop": Body("M0 -80 C32 -80 48 -46 50 -16 Q50 2 0 2", 50, 80),
    "ball": Body("M0 -84 C28 -84 46 -62 46 -38 C46 -10 26 0 0 0", 46, 84, 9, True),
    "bean": Body("M0 -72 C26 -72 32 -50 36 -22 Q38 0 0 0", 35, 72, 8, True),
    "cup": Body("M0 -78 L45 -78 L35 -6 Q33 0 0 0", 41, 78, 8, True),
    "loaf": Body("M0 -68 C36 -68 52 -54 52 -24 Q52 0 0 0", 52, 68, 6, True),
    "sheet": Body("M0 -88 C30 -88 42 -64 42 -40 L46 -2 Q36 6 29 -6 Q20 8 11 -3 Q6 -9 0 -9", 42, 88, 20),
    "orb": Body("M0 -72 C22 -72 37 -56 37 -36 C37 -14 20 0 0 0", 37, 72, 30),
    "carriage": Body("M0 -100 Q42 -100 46 -76 L50 -14 Q50 0 36 0 L0 0", 48, 100, 6, True),
}


def sprout():
    leaf = path("M0 0 Q4 -22 30 -18 Q26 4 0 0 Z", "#b6ec6a", width=4, inner=line("M3 -2 L19 -11", darker(GREEN), 2))
    return cord("M0 4 Q-2 -6 1 -14", darker(GREEN, 0.15), 4) + (leaf + leaf.mirrored().scaled(0.75)).at(1, -13)


def traffic_cone():
    stripes = line("M-30 -15 Q0 -9 30 -15 M-30 -33 Q0 -28 30 -33", WHITE, 9)
    cone = symmetric("M0 -52 Q6 -52 7 -48 L23 2 L0 2", "#ff6a3d", inner=stripes)
    return (cone + box(-33, -2, 33, 9, 4, "#e8532c")).turned(14).at(6, 3)


def toadstool():
    spots = patch(
        join(oval(x, y, r, r * 0.8, WHITE) for x, y, r in ((-30, -10, 10), (2, -26, 9), (34, -6, 11), (2, 2, 6)))
    )
    return symmetric("M0 -40 C36 -40 58 -14 58 6 Q56 18 0 15", "#f2709f", inner=spots).turned(6)


def grab_handle():
    strap = box(-6, -44, 6, -22, 2, STEEL, width=3.5)
    return (strap + cord("M0 -26 L19 0 Q0 8 -19 0 Z", GOLD, 6)).turned(8).at(2, 0)


def noodles():
    sticks = cord("M12 0 L38 -42", "#e8bd7c", 3.5) + cord("M20 0 L52 -34", "#e8bd7c", 3.5)
    heap = join(
        disc(
            x,
            y,
            14,
            "#ffd977",
            width=3.5,
            inner=line(f"M{x - 7} {y + 3} Q{x} {y - 10} {x + 7} {y + 3}", "#d99a2b", 2.5),
        )
        for x, y in ((-4, -11), (-26, -3), (24, -3), (0, -1))
    )
    return (
        sticks
        + heap
        + box(-50, -2, 50, 9, 5, WHITE, width=4)
        + cord("M-32 -2 Q-44 4 -40 16 Q-37 22 -42 27", "#ffd977", 3.5)
    )


def ears(color, spread):
    ear = path("M-15 10 Q-8 -14 8 -22 Q20 -4 15 20 Z", color, inner=patch(oval(4, -2, 5, 11, PINK)))
    return ear.at(spread, 4).paired()


def goblin_horns():
    horn = path(
        "M-9 6 Q-8 -14 6 -28 Q6 -10 10 8 Z", GOLD, inner=line("M-10 -4 L10 -2 M-8 -13 L10 -11", darker(GOLD), 3)
    )
    mane = symmetric("M0 -16 L8 -6 L18 -12 L22 -2 L36 -3 L35 7 L46 14 L36 22 Q26 12 16 16 L8 11 L0 18", "#3b3f8c")
    return mane + horn.turned(14).at(22, 0).paired()


def club():
    studs = join(
        star(x, y, 6, STEEL, rays=3, waist=0.5, width=THIN) for x, y in ((-11, -46), (10, -38), (-7, -27), (3, -54))
    )
    return (symmetric("M0 -60 C20 -60 12 -26 4 0 L4 10 L0 10", LEATHER) + studs).turned(-12).at(-15, 8)


def pantograph():
    return cord("M0 2 L-16 -11 L0 -24 L16 -11 Z M-24 -22 Q0 -30 24 -22", STEEL, 6) + star(
        24, -27, 10, TEAL, rays=4, waist=0.4, width=THIN
    )


def tiger_shorts():
    stripes = join(patch(polygon([(x - 4, -24), (x + 4, -24), (x + 1, -7)], INK)) for x in range(-36, 40, 16))
    return path("M-50 -24 Q0 -12 50 -24 L50 4 L-50 4 Z", GOLD, inner=stripes)


def train_front():
    sign = box(-17, -96, 11, -86, 3, INK, width=0) + line("M-11 -91 L-7 -91 M-2 -91 L5 -91", GOLD, 7)
    lamps = join(disc(x, -18, 7, "#fff3b0") for x in (-35, 30))
    return box(-40, -82, 33, -48, 9, "#8fe3ff") + box(-60, -28, 60, -9, 0, "#35b45f") + lamps + sign


def paw(color):
    return oval(7, 6, 9, 12, color, width=4).mapped(lambda x, y: (x + (y - 6) * 0.4, y))


def belly(color):
    return patch(oval(-8, -4, 28, 22, color))


class Monster(NamedTuple):
    body: str
    color: str
    eyes: str = "dots"
    mouth: str = "smile"
    face_height: float = 0.46  # A share of the body's.
    pattern: Art = Art()
    ears: Art = Art()
    top: Art = Art()  # Loose: it sways, and a blow lifts it off.
    arm: Art = Art()  # The right one; the left is its mirror image.
    held: Art = Art()
    tail: Art = Art()
    foot_color: str | None = None


MONSTERS = [
    Monster("drop", GREEN, top=sprout()),
    Monster(
        "ball",
        "#8fb2ee",
        "stare",
        "beak",
        0.62,
        pattern=line("M-50 -36 Q0 -16 50 -36", TEAL, 9) + line("M-50 -28 Q0 -8 50 -28", VIOLET, 7),
        top=cord("M0 3 Q-2 -8 -9 -11 M3 3 Q5 -8 11 -12", "#8fb2ee", 4),
        arm=wing("#c8dafa").scaled(0.62).turned(62),
        foot_color=CORAL,
    ),
    Monster("drop", "#ffc861", "sleepy", "fang", 0.44, top=traffic_cone()),
    Monster("bean", CREAM, face_height=0.44, top=toadstool(), arm=paw(CREAM).scaled(0.8)),
    Monster("sheet", "#cdb2ff", "sleepy", "gape", 0.56, top=grab_handle(), arm=paw("#cdb2ff")),
    Monster(
        "cup",
        WHITE,
        "dots",
        "fang",
        0.58,
        pattern=box(-60, -20, 60, -6, 0, RED, width=THIN),
        top=noodles(),
        foot_color=RED,
    ),
    Monster(
        "loaf",
        GREY,
        "dots",
        "whiskers",
        0.5,
        pattern=belly(WHITE)
        + line("M-14 -70 L-13 -57 M-2 -70 L-2 -55 M10 -70 L9 -57 M54 -38 L40 -36 M54 -24 L42 -24", darker(GREY), 5),
        ears=ears(GREY, 29),
        tail=cord("M-4 0 Q24 2 20 -22 Q18 -36 28 -42", GREY, 10),
        foot_color=WHITE,
    ),
    Monster("orb", CORAL, "one", "fang", 0.52, ears=ears(CORAL, 20).scaled(0.85), arm=bat_wing("#b04a7c").scaled(0.8)),
]
BOSSES = [
    Monster(
        "ball",
        "#f2645f",
        "glare",
        "tusks",
        0.6,
        pattern=tiger_shorts(),
        top=goblin_horns(),
        arm=paw("#f2645f").scaled(1.15),
        held=club(),
    ),
    Monster(
        "carriage",
        STEEL,
        "glare",
        "grille",
        0.6,
        pattern=train_front(),
        top=pantograph(),
        arm=cord("M0 0 Q12 2 12 14", GREY, 12) + disc(12, 19, 10, "#35b45f"),
        foot_color="#59648f",
    ),
]


def eyeball(radius):
    return oval(0, 0, radius, radius * 1.15, WHITE, paint="flat", width=THIN) + pupil(radius * 0.45).at(
        -radius * 0.25, 0
    )


def pupil(radius):
    return patch(oval(0, 0, radius, radius * 1.55, INK) + disc(-radius * 0.3, -radius * 0.65, radius * 0.42, WHITE))


# Where the eyes are from the middle of the face, and one of them.
EYES = {
    "dots": ((-15, 15), pupil(6)),
    "stare": ((-14, 14), eyeball(10)),
    "sleepy": (
        (-15, 15),
        patch(path("M-6 -3 L6 -3 Q6 9 0 9 Q-6 9 -6 -3 Z", INK))
        + line("M-9 -3 L9 -3", INK, 3.5)
        + patch(disc(-2, 2, 1.8, WHITE)),
    ),
    "one": ((0,), eyeball(15).at(0, -5)),
    "glare": ((-15, 15), eyeball(8.5)),
}


def fangs(*places):
    return join(polygon([(x - 3.5, 0), (x + 3.5, 0), (x, 7)], WHITE, paint="flat", width=2) for x in places)


MOUTHS = {
    "smile": line("M-6 0 Q0 7 6 0"),
    "fang": fangs(4).at(0, 3) + line("M-9 1 Q0 5 10 1"),
    "gape": oval(0, 4, 5, 6.5, THROAT, width=2.5),
    "beak": path("M6 -4 Q-4 -10 -18 2 Q-4 9 6 4 Z", ORANGE, width=THIN),
    "whiskers": line("M-9 0 Q-5 6 0 -1 Q5 6 9 0") + line("M28 -5 L40 -8 M28 1 L40 2", INK, 2).paired(),
    "tusks": polygon([(11, 7), (19, 9), (19, -1)], WHITE, width=3.5).paired() + line("M-21 10 Q0 3 21 10", INK, 5),
    "grille": box(-20, 4, 20, 18, 5, WHITE, inner=line("M-20 8 L-13 15 L-7 7 L0 15 L7 7 L13 15 L20 8", INK, 3.5)),
}
ROAR = box(-12, -1, 12, 16, 7, THROAT, width=THIN, inner=patch(disc(0, 19, 9, RED)) + fangs(-6, 6))


def faces(monster):
    places, eye = EYES[monster.eyes]

    def each(art):
        return join((art.mirrored() if x > 0 else art).at(x, 0) for x in places)

    eyes = join(eye.at(x, 0) for x in places)
    brows = each(line("M-10 -15 L9 -7", INK, 6 if monster.eyes == "glare" else 4))
    scowl = brows if monster.eyes == "glare" else Art()
    mouth = MOUTHS[monster.mouth].at(0, 13)
    roar = mouth if monster.mouth == "beak" else ROAR.at(0, 12)
    gasp = mouth if monster.mouth == "beak" else MOUTHS["gape"].at(0, 13)
    cheeks = Art() if scowl else patch(oval(26, 11, 6, 4, "#ff6f86"), 0.45).paired()
    looks = {
        "": eyes + scowl + mouth,
        "blink": each(line("M-7 1 Q0 6 7 1", INK, 4)) + scowl + mouth,
        "fierce": eyes + brows + roar,
        "hurt": each(line("M-7 -7 L6 0 L-7 6", INK, 4.5)) + gasp,
        "out": each(line("M-6 -6 L6 6 M-6 6 L6 -6", INK, 4.5)) + gasp,
    }
    return {look: cheeks + art for look, art in looks.items()}


# The slots from back to front. Each has a bone of its name.
PARENTS = {"shadow": "", "tail": "body", "farFoot": "root", "nearFoot": "root", "farArm": "body", "body": "root"}
PARENTS |= {"face": "body", "top": "body", "nearArm": "body"}


def parts(monster):
    """For each slot its drawing and where it is joined to its parent."""
    body, color = BODIES[monster.body], monster.color
    width, height = body.width, body.height
    shade = patch(
        path(f"M{width * 0.5} {-height} Q{width * 1.15} -4 {-width} -10 L{-width} 20 L80 20 L80 {-height} Z", INK), 0.14
    )
    gloss = shine(
        f"M{-width * 0.68} {-height * 0.64} Q{-width * 0.56} {-height * 0.84} {-width * 0.24} {-height * 0.88}", 6
    )
    trunk = symmetric(body.outline, color, width=5, inner=monster.pattern + shade + gloss)
    foot = path(FOOT, monster.foot_color or darker(color, 0.18), width=4) if body.feet else Art()
    return {
        "shadow": (shadow(width * 1.3), (0, 0)),
        "tail": (monster.tail, (width - 4, -16)),
        "farFoot": (foot, (-width * 0.42, 0)),
        "nearFoot": (foot, (width * 0.42, 0)),
        "farArm": (monster.held + monster.arm.mirrored(), (6 - width, -height * 0.46)),
        "body": (monster.ears.at(0, -height - 3) + trunk, (0, -body.lift)),
        "face": (faces(monster), (-width * 0.14, -height * monster.face_height)),
        "top": (monster.top, (0, -height)),
        "nearArm": (monster.arm, (width - 8, -height * 0.46)),
    }


def skin(monster, size):
    def enlarged(drawn):
        return (
            {look: art.scaled(size) for look, art in drawn.items()} if isinstance(drawn, dict) else drawn.scaled(size)
        )

    drawn = parts(monster)
    joints = {slot: (round(x * size, 1), round(-y * size, 1)) for slot, (_, (x, y)) in drawn.items()}
    return Skin({slot: enlarged(art) for slot, (art, _) in drawn.items()}, joints)


def rig(kinds, size):
    joined = sorted(PARENTS.items(), key=lambda entry: entry[1] == "body")
    bones = [("root", "", (0, 0), 0)] + [(bone, parent, (0, 0), 0) for bone, parent in joined]
    skins = {name: skin(monster, size) for name, monster in kinds.items()}
    skins["default"] = next(iter(skins.values()))
    bounds = ((-170 * size, -40 * size), (210 * size, 230 * size))
    return Rig(bones, [(slot, slot) for slot in PARENTS], skins, monster_moves.animations(size, PARENTS), bounds)


def standing(monster):
    drawn = parts(monster)
    _, body_place = drawn["body"]

    def placed(slot):
        art, place = drawn[slot]
        art = (art[""] if slot == "face" else art).at(*place)
        return art.at(*body_place) if PARENTS[slot] == "body" else art

    return join(placed(slot) for slot in PARENTS if slot != "shadow")


def named(prefix, kinds):
    return {f"{prefix}{number}": monster for number, monster in enumerate(kinds, 1)}
