"""The agent: his head, his bones, and the gear he can wear as skins."""

from palette import INK, darker, lighter

from . import armors, costumes, hats, hero_moves, weapons
from .rig import Rig, Skin
from .shapes import WHITE, Art, disc, join, line, oval, patch, path, shadow
from .tones import RED, SKIN, graded, tones_of_grade

HAIR = "#5b3f72"
BLUSH = "#ff9c94"
EYES = (-28, 3)
AGENCY = tones_of_grade(4)._replace(grade=1, deep="#5669c4", main="#8fa3ff")  # Its plain suit and sword.
HAT_SEAT = (1, -23)  # From the middle of the head.
STORY_ITEM = 28  # What he wears in the opening story.


def up(point):
    return point[0], -point[1]


BONES = [
    ("shadow", "", (0, 0), 0),
    ("body", "", (0, 0), 0),
    ("farLeg", "body", (-11, 46), 0),
    ("nearLeg", "body", (12, 46), 0),
    ("trunk", "body", (0, 44), 0),
    ("back", "trunk", up(armors.NAPE), 0),
    ("tie", "trunk", up(armors.COLLAR), 0),
    ("swordArm", "trunk", (-armors.SHOULDER[0], -armors.SHOULDER[1] - 3), hero_moves.ARM_AT_REST),
    ("sword", "swordArm", (0, -armors.WRIST), hero_moves.BLADE_AT_REST - hero_moves.ARM_AT_REST),
    ("freeArm", "trunk", (armors.SHOULDER[0], -armors.SHOULDER[1] - 3), 14),
    ("neck", "trunk", (0, 64), 0),
    ("head", "neck", (0, 39), 0),
    ("hat", "head", up(HAT_SEAT), -4),
]
SLOTS = [
    ("shadow", "shadow"),
    ("back", "back"),
    ("farLeg", "farLeg"),
    ("nearLeg", "nearLeg"),
    ("swordArm", "swordArm"),
    ("trunk", "trunk"),
    ("tie", "tie"),
    ("sword", "sword"),
    ("freeArm", "freeArm"),
    ("cowlick", "head"),
    ("head", "head"),
    ("face", "head"),
    ("hat", "hat"),
]


def head():
    hair = (
        "M-49 4 C-62 -30 -36 -55 2 -54 C40 -55 60 -28 53 4 Q51 20 42 27 L40 2 L32 10 Q27 -2 27 -16 "
        "Q18 -9 6 -9 Q10 -15 10 -23 Q-4 -10 -22 -10 Q-17 -16 -16 -24 Q-28 -13 -42 -11 Z"
    )
    cheeks = patch(oval(-37, 22, 6, 4.5, BLUSH) + oval(16, 22, 8, 4.5, BLUSH), 0.7)
    under_hair = patch(path(hair, darker(BLUSH, 0.1)), 0.35).at(1, 5)
    face = path("M-46 -20 C-54 22 -34 41 -4 41 C28 41 48 24 46 -20 Z", SKIN, paint="flat", inner=cheeks + under_hair)
    gloss = line("M-38 -28 Q-28 -43 -8 -45", lighter(HAIR, 0.45), 5) + line("M2 -45 L7 -45", lighter(HAIR, 0.45), 5)
    ear = oval(41, 13, 8, 9, SKIN, paint="flat", width=4) + line("M40 10 Q44 12 41 16", darker(BLUSH, 0.15), 2.5)
    return face + path(hair, HAIR, inner=gloss) + ear


def cowlick():
    return path("M0 -48 Q-2 -68 -20 -67 Q8 -82 14 -58 Q22 -66 31 -61 Q22 -57 20 -46 Z", HAIR, width=4)


def faces():
    def both(art):
        return art.at(EYES[0], 9) + art.mirrored().at(EYES[1], 9)

    eye = patch(oval(0, 0, 5.8, 9.5, INK))
    glints = patch(disc(EYES[0] - 1.5, 5, 2.4, WHITE) + disc(EYES[1] - 1.5, 5, 2.4, WHITE))
    smile = line("M-19 26 Q-13 32 -6 26")
    shout = path(
        "M-21 24 L-4 24 Q-5 36 -13 36 Q-20 36 -21 24 Z", "#7a2338", width=2.5, inner=patch(disc(-12, 37, 6, RED))
    )
    frown = both(patch(path("M-6 -7 L6 -2 Q6 9 0 9 Q-7 9 -6 -7 Z", INK)) + line("M-8 -11 L8 -4", INK, 3.5))
    return {
        "": both(eye) + glints + smile,
        "blink": both(line("M-6 2 Q0 7 6 2", INK, 3.5)) + smile,
        "keen": frown + glints.at(0, 4) + line("M-18 29 Q-12 27 -6 28"),
        "shout": frown + glints.at(0, 4) + shout,
        "strain": both(line("M-6 -6 L6 1 L-6 7", INK, 4)) + shout,
    }


def body_skin(armor, tones):
    sleeve, leg = armors.sleeve(armor, tones), armors.leg(armor, tones)
    return {
        "back": armors.back(armor, tones),
        "farLeg": leg,
        "nearLeg": leg,
        "swordArm": sleeve.mirrored(),
        "trunk": armors.trunk(armor, tones),
        "freeArm": armors.hand().at(0, armors.WRIST) + sleeve,
    }


def sword_skin(weapon, tones):
    return {"sword": weapons.sword(weapon, tones) + armors.hand()}


def skins():
    worn = {code: sword_skin(row, tones) for code, row, tones in graded("w", weapons.WEAPONS)}
    worn |= {code: body_skin(row, tones) for code, row, tones in graded("d", armors.ARMORS)}
    worn |= {code: {"hat": hats.hat(row, tones), "cowlick": Art()} for code, row, tones in graded("h", hats.HATS)}
    worn |= costumes.skins()

    worn["default"] = {"shadow": shadow(58), "tie": armors.necktie(), "head": head(), "face": faces()}
    for part, prefix, plain in [
        ("body", "d", body_skin(armors.SUIT, AGENCY)),
        ("head", "h", {"hat": Art(), "cowlick": cowlick()}),
        ("sword", "w", sword_skin(weapons.PLAIN, AGENCY)),
    ]:
        worn["default"] |= plain
        worn[f"{part}/class0"] = plain
        worn[f"{part}/class1"] = worn[f"{prefix}_item1"]
        worn[f"{part}/class20"] = worn[f"{prefix}_item{STORY_ITEM}"]
    return {name: Skin(slots) for name, slots in worn.items()}


def rig():
    return Rig(BONES, SLOTS, skins(), hero_moves.ANIMATIONS, bounds=((-320, -110), (260, 400)))


def standing(*worn, **instead):
    """At rest, in one drawing, with these skins over the plain ones, and other drawings in the slots that are named."""
    wardrobe = skins()
    drawn = {slot: art for name in ("default", *worn) for slot, art in wardrobe[name].slots.items()} | instead
    drawn["face"] = drawn["face"][""]
    bones = {name: rest for name, *rest in BONES}

    def placed(art, bone):
        parent, position, turn = bones[bone]
        art = art.turned(-turn).at(*up(position))
        return placed(art, parent) if parent else art

    return join(placed(drawn[slot], bone) for slot, bone in SLOTS if slot != "shadow")


def portrait():
    """Head and shoulders, facing right, as he looks into the screen from its left corner."""
    suit = armors.on_hanger(armors.SUIT, AGENCY).at(0, 103)
    return (suit + cowlick() + head() + faces()[""]).mirrored()
