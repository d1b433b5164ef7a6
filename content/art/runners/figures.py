"""The two runners and the mine cart."""

from palette import BLUE, CORAL, GOLD, INK, TEAL, VIOLET, darker, lighter

from ..figures.rig import Move, Rig, Skin, acted
from ..figures.shapes import box, cord, disc, gem, join, line, oval, patch, path, polygon, shine, sparkle, symmetric
from ..figures.tones import RED, STEEL
from ..monsters import anatomy
from ..monsters.anatomy import Kind, Monster, Trait, paw
from ..monsters.limbs import BALL, PEAR, belly, round_ears
from ..monsters.paint import CREAM, PINK, WOOD

WHEEL_RADIUS, WHEEL_X, SPOKES = 62, 165, 6
ROLLING_FRAMES = 14  # for one spoke's way


def sewer_rat():
    """A sprinter, with a sweatband."""
    coat = "#a8a0c4"
    tail = cord("M-4 0 Q22 10 30 -8 Q36 -26 54 -22", PINK, 5)
    band = line("M-50 -58 Q0 -68 50 -58", RED, 11)
    knot = polygon([(24, -60), (54, -76), (48, -60), (58, -48)], RED, width=3.5)
    rat = Kind(PEAR, coat, (-8, -40), mouth="whiskers", pattern=belly(CREAM) + band, tail=tail, foot_color=PINK)
    return Monster(rat._replace(behind=knot + round_ears(coat, 27, 78, PINK).scaled(1.1), arm=paw(coat)), Trait(eyes="stare"))


def marching_imp():
    """One of an endless army, under a horned helmet."""
    coat = "#f0709c"
    horns = path("M26 8 Q52 4 50 -26 Q40 -10 22 -8 Z", CREAM, width=4).paired()
    helmet = horns + symmetric("M0 -14 Q36 -14 42 18 L0 18", STEEL) + box(-45, 12, 45, 22, 4, GOLD, width=4)
    spear = cord("M0 22 L-8 -56", WOOD, 4) + polygon([(-18, -52), (-11, -82), (1, -54)], STEEL, width=3.5)
    return Monster(Kind(BALL, coat, (-7, -38), "stare", "fang", top=helmet, arm=paw(coat), held=spear))


def runner_rig(monster, gait, taunts):
    """It has only one of the gaits "run" and "walk", which is how the game tells what to play."""
    rig = anatomy.rig({"default": monster.skin(1, "")}, 1)
    animations = {name: rig.animations[name] for name in ("idle", gait)}
    return rig._replace(animations=animations | ({"attack1": rig.animations["attack"]} if taunts else {}))


def tub():
    iron = "#56689c"
    heap = ((-200, -262, 52, BLUE), (196, -260, 56, PINK), (-116, -288, 70, VIOLET), (108, -292, 66, VIOLET))
    heap += ((0, -312, 84, VIOLET), (-56, -256, 46, PINK), (58, -254, 44, TEAL))
    stones = join(gem(0, 0, radius, color).turned(x / 9).at(x, y) for x, y, radius, color in heap)
    glints = sparkle(-150, -340, 18) + sparkle(70, -372, 14) + sparkle(236, -310, 12)

    planks = line("M-300 -188 H300 M-300 -132 H300", darker(WOOD, 0.35), 4)
    straps = join(
        box(x - 17, -250, x + 17, -60, 0, iron, width=4) + join(patch(disc(x, y, 5, STEEL)) for y in (-206, -160))
        for x in (-190, 190)
    )
    sides = polygon([(-280, -240), (280, -240), (240, -72), (-240, -72)], WOOD, inner=planks + straps)
    rim = box(-300, -258, 300, -222, 14, iron) + shine("M-276 -246 H-150", 6)
    chassis = cord("M-292 -76 H292", darker(iron), 12) + box(-256, -92, 256, -58, 10, darker(iron, 0.2))
    crest = disc(0, -156, 50, GOLD) + disc(0, -156, 38, darker(VIOLET, 0.6), width=3) + gem(0, -156, 26, VIOLET)
    return stones + glints + sides + rim + chassis + crest


def wheel():
    spokes = line(f"M0 0 V{14 - WHEEL_RADIUS}", lighter(STEEL, 0.1), 10).around(SPOKES)
    return disc(0, 0, WHEEL_RADIUS, STEEL) + disc(0, 0, WHEEL_RADIUS - 14, "#2a3354", width=3) + spokes + disc(0, 0, 15, CORAL, width=4)


def cart_rig():
    """It rolls to the right."""
    joints = {"shadow": (0, 0), "tub": (0, 0), "rearWheel": (-WHEEL_X, WHEEL_RADIUS), "frontWheel": (WHEEL_X, WHEEL_RADIUS)}
    parts = {"shadow": patch(oval(0, -4, 290, 26, INK), 0.3), "tub": tub(), "rearWheel": wheel(), "frontWheel": wheel()}

    def rolled(share, bump=0):
        turn = Move(turn=-360 / SPOKES * share)
        return {"rearWheel": turn, "frontWheel": turn, "tub": Move(y=bump)}

    keys = [(0, "even", rolled(0)), (ROLLING_FRAMES // 2, "even", rolled(0.5, 4)), (ROLLING_FRAMES, "even", rolled(1))]
    animations = {"idle": acted([(0, "even", {}), (1, "even", {})]), "run": acted(keys)}
    bones = [(name, "", joint, 0) for name, joint in joints.items()]
    return Rig(bones, [(name, name) for name in joints], {"default": Skin(parts)}, animations, ((-310, -30), (310, 420)))


def rigs():
    return {
        "DefenseRunner": runner_rig(sewer_rat(), "run", taunts=True),
        "InfiniteRunner": runner_rig(marching_imp(), "walk", taunts=False),
        "MineCart": cart_rig(),
    }
