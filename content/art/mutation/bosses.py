"""Two giants on one skeleton. Each rises to its waist from a rift; the origin is where the hero meets its claws."""

import math
from typing import NamedTuple

from atlas import Drawing
from palette import GOLD, INK, darker, lighter

from ..figures.rig import Move, Rig, Skin, acted, cycled
from ..figures.shapes import box, disc, flame, glow, join, line, oval, patch, path, polygon, symmetric

HEAVY = 7  # The outline of large parts, as the camera stands far back here.
BONE = "#e9dcc3"
MAW = "#22060f"
# In art pixels with y up, each from its parent.
BODY, HEAD, JAW, SHOULDER, WRIST = (330, 0), (-45, 385), (0, -40), (215, 360), (55, -300)


class Hide(NamedTuple):
    skin: str
    plate: str
    horn: str
    light: str


MUTANT = Hide("#7c2440", "#38243f", BONE, "#c6ff3d")
GOBLIN = Hide("#2a55b0", "#1b2140", GOLD, "#7df3ff")


def spike(length, width, color, bend=0.15):
    """It grows upwards from the origin."""
    d = f"M{-width} 0 Q{-width * 0.5} {-length * 0.6} {length * bend} {-length} Q{width * 0.7} {-length * 0.45} {width} 0 Z"
    return path(d, color, width=5, inner=patch(polygon([(0, 0), (length * bend, -length), (length, 0)], INK), 0.28))


def vein(d, color):
    return line(d, color, 15, 0.25) + line(d, color, 5)


def shade(d):
    return patch(path(d, INK), 0.35)


def eye(x, y, size, color):
    """Slanted, with a slit."""
    slit = patch(oval(2, -3, 3.5, 16, INK))
    return (glow(0, 0, 56, 40, color, 0.55) + path("M-28 10 L32 -20 Q28 18 -28 10 Z", color, inner=slit)).scaled(size).at(x, y)


def rift(hide):
    corners = [(math.tau * i / 26, 1 if i % 2 else 0.8) for i in range(26)]
    hole = polygon([(340 * r * math.cos(a), 110 * r * math.sin(a)) for a, r in corners], "#090512", paint="flat", width=0)
    return polygon(hole[0].points, hide.light, paint="flat", width=0, opacity=0.55).scaled(1.07) + hole + glow(0, 0, 290, 85, hide.light, 0.5)


def torso(hide, marks):
    belly = join(path(f"M4 {y} L{84 + y * -0.12} {y - 18} L{74 + y * -0.12} {y + 30} L4 {y + 44} Z", darker(hide.skin, 0.22)) for y in (-60, -116, -172))
    chest = path("M4 -350 L190 -372 Q222 -290 170 -232 Q80 -190 4 -222 Z", lighter(hide.skin, 0.06), width=5)
    side = shade("M120 40 Q120 -130 205 -240 L300 -240 L300 40 Z")
    outline = "M0 -450 Q130 -455 235 -395 Q262 -290 190 -190 Q135 -110 142 10 Q80 40 0 40"
    return symmetric(outline, hide.skin, width=HEAVY, inner=(side + belly + chest).paired() + marks + glow(0, 50, 200, 120, hide.light, 0.5))


def arm(hide, extra):
    """The one on the right of the picture, hanging from its shoulder."""
    upper = path("M-50 -20 Q40 -70 100 10 Q150 90 142 170 L62 190 Q-10 130 -50 -20 Z", hide.skin, width=HEAVY, inner=shade("M-60 0 Q30 90 90 200 L-60 200 Z"))
    lower = path("M58 140 Q110 110 158 150 Q170 230 108 312 L8 300 Q14 200 58 140 Z", hide.skin, width=HEAVY, inner=shade("M170 150 Q130 230 70 320 L180 320 Z"))
    spikes = join(spike(length, 22, hide.horn).turned(turn).at(x, y) for length, turn, x, y in ((120, 5, 10, -50), (135, 35, 55, -35), (100, 68, 90, 5)))
    plate = path("M-62 -10 Q-30 -84 50 -66 Q120 -40 126 52 L84 34 L62 62 L24 26 L-10 40 Z", hide.plate, width=HEAVY, inner=line("M-36 -26 Q10 -66 70 -36", "#ffffff", 6, 0.25))
    return upper + spike(90, 20, hide.horn).turned(65).at(140, 165) + lower + extra + spikes + plate


def hand(hide):
    finger = path("M-19 0 Q-24 40 -17 62 L17 62 Q24 40 19 0 Z", hide.skin, width=5)
    claw = spike(78, 16, hide.horn, -0.22).turned(180).at(0, 56)
    fingers = join((claw + finger).scaled(size).turned(turn).at(x, 28) for x, turn, size in ((-52, 48, 0.8), (50, -34, 0.9), (-20, 14, 1), (18, -10, 1)))
    return fingers + path("M-52 -22 L54 -14 Q80 20 62 48 Q0 30 -62 46 Q-76 10 -52 -22 Z", darker(hide.skin, 0.08), width=HEAVY)


def fangs(y, *teeth):
    """Each is (x, length); a negative length points up."""
    return join(polygon([(x - 10, y), (x + 10, y), (x - 2, y + length)], BONE, width=3.5) for x, length in teeth).paired()


def jaw(hide, tusk):
    throat = symmetric("M0 -40 L84 -40 L76 70 L0 100", MAW, inner=glow(0, 45, 60, 50, hide.light, 0.9))
    chin = symmetric("M0 92 L56 80 L80 10 L100 0 Q106 90 54 128 L22 132 L0 160", darker(hide.skin, 0.12), width=HEAVY)
    return throat + fangs(92, (11, -28), (32, -34)) + spike(tusk, 14, BONE, 0.18).at(60, 88).paired() + chin


def face(hide, color, marks):
    outline = "M0 -118 Q70 -120 100 -70 L128 -40 L108 0 L104 40 L74 58 Q40 34 0 46"
    hollows = (patch(path("M6 -8 L104 -62 L98 -6 L50 14 Z", INK), 0.85) + shade("M60 60 L76 16 L130 -10 L130 60 Z")).paired()
    brow = path("M0 -14 L10 -44 L118 -92 L104 -54 Z", darker(color, 0.25), width=5)
    nose = patch(polygon([(4, 28), (7, 6), (20, 26)], INK)).paired()
    teeth = fangs(38, (11, 30), (31, 28)) + fangs(44, (54, 52))
    return teeth + symmetric(outline, color, width=HEAVY, inner=hollows + nose + marks) + (eye(56, -16, 1.05, hide.light) + brow).paired()


def mutant():
    hide = MUTANT
    horn = path("M60 -100 Q150 -110 168 -170 Q176 -214 140 -258 Q236 -216 226 -140 Q210 -60 100 -50 Z", hide.plate, width=HEAVY, inner=vein("M110 -76 Q210 -110 190 -200", hide.light))
    crest = join(spike(length, 18, hide.plate, 0).turned(turn).at(turn * 1.6, -104) for turn, length in ((-22, 70), (22, 70), (0, 104)))
    third_eye = eye(0, 0, 0.7, hide.light).turned(-62).at(0, -76)
    head = horn.paired() + crest + face(hide, "#cdbfa8", line("M40 -120 L50 -96 L38 -80 M-64 -110 L-56 -86", INK, 4)) + third_eye
    veins = vein("M0 -215 L50 -250 L70 -300 L140 -320 M50 -250 L130 -250 L170 -290 M0 -200 L46 -140 L36 -80 L80 -30", hide.light).paired()
    heart = glow(0, -205, 90, 90, hide.light) + polygon([(0, -255), (34, -205), (0, -150), (-34, -205)], hide.light)
    spines = join(spike(length, 30, hide.plate).turned(turn).at(x, -400) for x, turn, length in ((90, 12, 190), (160, 28, 170))).paired()
    boils = vein("M90 150 L112 200 L76 240 L84 290", hide.light) + eye(84, 92, 0.6, hide.light)
    return hide, spines + torso(hide, veins) + heart, head, arm(hide, boils), 70


def goblin():
    hide = GOBLIN
    mane = join(spike(length, 44, "#d5e8ff", 0.25).at(0, -60).turned(turn) for turn, length in ((125, 125), (100, 145), (74, 150), (48, 150), (18, 130))).paired()
    horn = path("M36 -104 Q84 -160 70 -262 Q146 -176 96 -76 Z", GOLD, width=HEAVY, inner=line("M50 -126 L112 -110 M68 -162 L118 -150 M74 -198 L110 -192", darker(GOLD, 0.45), 5))
    ear = path("M104 -44 L190 -84 Q170 -10 104 14 Z", hide.skin, width=5) + line("M140 -4 Q166 30 140 44 Q116 30 130 4", GOLD, 8)
    paint = vein("M0 -106 L0 -56 M22 -100 L14 -64 M-22 -100 L-14 -64", "#ff5468")
    head = mane.at(0, -14) + (ear + horn).paired() + face(hide, lighter(hide.skin, 0.1), paint)
    runes = vein("M60 -320 L160 -336 L150 -270 L96 -262 L104 -298", hide.light).paired()
    beads = join(disc(168 * math.cos(a), -372 + 190 * math.sin(a), 25, hide.plate) + patch(disc(168 * math.cos(a), -372 + 190 * math.sin(a), 8, hide.light)) for a in (math.pi * i / 10 for i in range(11)))
    belt = box(-150, -40, 150, 14, 12, "#b3283c", width=HEAVY) + polygon([(0, -62), (52, -14), (0, 36), (-52, -14)], GOLD, width=HEAVY)
    fires = join(flame(hide.light).scaled(size).at(x, y) for x, y, size in ((185, -420, 4.6), (110, -430, 3.4))).paired()
    shackle = (box(-66, -28, 66, 28, 8, hide.plate, width=HEAVY) + join(disc(x, 0, 10, GOLD) for x in (-40, 0, 40))).turned(14).at(74, 254)
    return hide, fires + torso(hide, runes) + beads + belt, head, arm(hide, shackle), 118


def skin(name, hide, body, head, right_arm, tusk):
    parts = {"shadow": rift(hide), "body": body, "head": head, "jaw": jaw(hide, tusk)}
    parts |= {"backArm": right_arm, "backHand": hand(hide), "arm": right_arm.mirrored(), "hand": hand(hide).mirrored()}
    return Skin(parts, group=name)


def skins():
    return {"mutant": skin("mutant", *mutant()), "goblin": skin("goblin", *goblin())}


def breathing(angle):
    swell = math.sin(angle)
    return {
        "body": Move(y=7 * swell),
        "head": Move(y=6 * math.sin(angle - 0.9)),
        "jaw": Move(y=8 + 8 * swell),
        "arm": Move(y=-5 * swell),
        "backArm": Move(y=-5 * swell),
    }


def animations():
    roar = {"head": Move(y=26, turn=-6), "jaw": Move(y=-34)}
    raised = {"body": Move(turn=-7), "arm": Move(turn=-135), "hand": Move(turn=-25), "jaw": Move(y=-16)}
    smash = {"body": Move(x=-50, y=-30, turn=17), "arm": Move(turn=-42, high=1.1), "head": Move(y=-24), "jaw": Move(y=-30)}
    summon = roar | {"body": Move(y=20), "arm": Move(turn=-115), "backArm": Move(turn=115)}
    spew = {"body": Move(x=-20, y=-20, turn=16), "head": Move(x=-130, y=-130, turn=-42), "jaw": Move(y=-44), "arm": Move(turn=-14), "backArm": Move(turn=-10)}
    rest = [(0, "smooth", {})]
    return {
        "idle": cycled(60, breathing, stride=6),
        "attack1": acted(rest + [(7, "slower", roar | {"arm": Move(turn=-55)}), (15, "smooth", {})]),
        "attack2": acted(rest + [(5, "slower", raised), (9, "faster", smash), (17, "even", smash), (24, "smooth", {})]),
        "attack4": acted(rest + [(12, "slower", summon), (36, "even", summon), (48, "smooth", {})]),
        "attack5": acted(rest + [(3, "slower", spew), (23, "even", spew), (28, "smooth", {})]),
    }


def left(point):
    return -point[0], point[1]


def rig():
    bones = [
        ["rift", "", BODY, 0],
        ["body", "rift", (0, 0), 0],
        ["head", "body", HEAD, 8],
        ["jaw", "head", JAW, 0],
        ["backArm", "body", SHOULDER, 0],
        ["backHand", "backArm", WRIST, 0],
        ["arm", "body", left(SHOULDER), 0],
        ["hand", "arm", left(WRIST), 0],
    ]
    slots = [("shadow", "rift")] + [(name, name) for name in ("body", "backArm", "backHand", "arm", "hand", "jaw", "head")]
    return Rig(bones, slots, skins() | {"default": Skin({})}, animations(), ((-480, -220), (1100, 980)))


def bust(parts):
    """From the waist up, facing the viewer."""
    arms = parts["backArm"].at(SHOULDER[0], -SHOULDER[1]).paired()
    return parts["body"] + arms + (parts["jaw"].at(0, -JAW[1]) + parts["head"]).at(0, -HEAD[1])


def portrait(parts, light, size):
    """In a square with round corners."""
    figure = (glow(0, -400, 420, 420, light, 0.45) + bust(parts)).scaled(size / 640).at(size / 2, size * 1.06)
    return Drawing(size, size, box(2, 2, size - 2, size - 2, 22, "#150c24", inner=figure).svg())


def portraits(size):
    drawn = skins()
    return {"portrait1": portrait(drawn["mutant"].slots, "#ff4a5e", size), "portrait2": portrait(drawn["goblin"].slots, GOBLIN.light, size)}
