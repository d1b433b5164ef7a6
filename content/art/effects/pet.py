"""The pet: a small office robot that hovers. Its origin is the middle of its body."""

from math import cos, sin

from palette import CORAL, GOLD, NIGHT, TEAL

from ..figures import pet_costumes
from ..figures.rig import Move, Rig, Skin, blinks, cycled, squash
from ..figures.shapes import THIN, WHITE, box, cord, disc, glow, line, oval, patch, path, shine
from .strokes import PINK, STEEL

BONES = [
    ("body", "", (0, 0), 0),
    ("jet", "body", (2, -30), 0),
    ("aerial", "body", (4, 30), -8),
    ("farArm", "body", (-36, -12), 0),
    ("nearArm", "body", (34, -14), 0),
]
SLOTS = [("jet", "jet"), ("aerial", "aerial"), ("farArm", "farArm"), ("body", "body"), ("face", "body"), ("nearArm", "nearArm")]


def parts():
    def eyes(eye):
        return eye.at(-19, -3) + eye.mirrored().at(5, -3)

    shell = box(-42, -34, 42, 32, 28, WHITE, width=4) + box(-34, -21, 22, 15, 15, NIGHT, width=THIN)
    tie = path("M-7 24 L0 34 L-7 46 L-14 34 Z", CORAL, width=2.5)
    arm = oval(0, 9, 8, 13, STEEL, width=THIN)
    return {
        "jet": glow(0, 12, 20, 26, TEAL) + patch(path("M-10 0 L10 0 Q8 18 0 30 Q-8 18 -10 0 Z", "#d8fffa")),
        "aerial": cord("M0 0 L0 -18", STEEL, 2) + disc(0, -23, 8, GOLD, width=THIN),
        "farArm": arm,
        "nearArm": arm,
        "body": shell + shine("M-24 -27 L-8 -28", 3) + tie,
        "face": {
            "": eyes(patch(oval(0, 0, 5, 9, TEAL))),
            "blink": eyes(line("M-5 2 Q0 -4 5 2", TEAL, 3.5)),
            "keen": eyes(patch(path("M-7 -8 L6 -1 Q6 8 0 8 Q-7 8 -7 -8 Z", PINK))),
        },
    }


def pose(body, arms, phase):
    return {
        "body": body,
        "jet": Move(high=1 + 0.2 * sin(2 * phase)),
        "aerial": Move(turn=10 * sin(phase - 1.2)),
        "farArm": Move(turn=-arms),
        "nearArm": Move(turn=arms),
    }


def hovering(phase):
    return pose(Move(y=7 * sin(phase)), 20 + 10 * cos(phase), phase)


def shooting(phase):
    return pose(Move(x=6 + 8 * sin(phase), turn=-8 * sin(phase)), 85, phase)


def launching(phase):
    return pose(squash(0.08 * sin(phase), y=-4 * sin(phase)), 140, phase)


def spinning(phase):
    return pose(Move(y=8, turn=22 * sin(phase)), 95, phase)


def rig():
    attacks = {"attack1": (9, shooting), "attack2": (6, launching), "attack3": (12, spinning)}
    animations = {name: cycled(*loop, faces=[(0, "keen")]) for name, loop in attacks.items()}
    animations["idle"] = cycled(40, hovering, rounds=2, stride=4, faces=blinks(50))
    wardrobe = {"default": parts(), "NormalPet": parts()} | pet_costumes.skins()
    skins = {name: Skin(slots) for name, slots in wardrobe.items()}
    return Rig(BONES, SLOTS, skins, animations, bounds=((-90, -90), (90, 90)))
