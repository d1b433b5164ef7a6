"""Draws the pages of the prologue's dialogues, its portal and the arrow that leads there.

A page is drawn as the title's picture is: x is counted from the middle, y from the top of the sky.
"""

import random
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.figures import armors, hero
from art.monsters.bestiary import standing
from art.scenery import motifs as m
from art.scenery import street
from art.scenery.pen import WHITE, around, at, box, centered, fade, faint, glow, line, oval, path, publish, shaded
from art.title import cast, picture
from art.towers import figures, maps
from atlas import Drawing
from command_line import output_folder
from loading import portal
from palette import CORAL, GOLD, INK, TEAL, VIOLET, darker

WIDTH, HEIGHT = 1800, 760
ZOOM = 0.88
TOP = 110  # So much of the sky is cut off.
GROUND = 890
BORROWED = [f"{part}/class20" for part in ("body", "head", "sword")]


def page(name, *parts):
    frame = f'x="3" y="3" width="{WIDTH - 6}" height="{HEIGHT - 6}" rx="30"'
    scene = at(WIDTH / 2, -TOP * ZOOM, *parts, scale=ZOOM)
    clipped = f'<clipPath id="{name}"><rect {frame}/></clipPath><g clip-path="url(#{name})">{scene}</g>'
    return Drawing(WIDTH, HEIGHT, clipped + f'<rect {frame} fill="none" stroke="#4a5788" stroke-width="5"/>', group=name)


def placed(figure, x, size, y=GROUND, turn=0):
    return picture.standing(x, y, 64 * size, at(0, 0, cast.enlarged(figure, size), turn=turn))


def planted(prop, x, size):
    return at(x - prop.pivot[0] * size, 850 - prop.pivot[1] * size, prop.svg, scale=size)


def rays(x, y, color):
    burst = faint(0.16, at(x, y, around(14, path("M0 0L-150-1500H150Z", color, 0))))
    return burst + glow(x, y, 560, 480, color, 0.6)


def riverside():
    dice = random.Random(7)
    return picture.sky(dice) + picture.city(dice) + picture.river(dice) + picture.promenade(dice) + picture.trees()


def veil(color):
    return picture.across(0, picture.HEIGHT, color)


def hall():
    wall = picture.across(0, 740, fade("#2c3560", "#66709a")) + picture.across(610, 740, shaded("#44507c"))
    floor = picture.across(740, picture.HEIGHT, fade("#3a5078", "#222c50"))
    joints = "".join(f"M{x} 740L{x * 1.8} {picture.HEIGHT}" for x in range(-1120, 1121, 160))
    lamps = "".join(glow(x, 150, 260, 200, WHITE, 0.3) + box(x - 130, 130, 260, 22, 11, WHITE) for x in (-700, 0, 700))
    targets = "".join(at(x, 400, maps.bullseye(90)) for x in (-860, 860))
    return wall + picture.across(596, 612, m.ORANGE) + floor + line(joints, INK + "50", 3) + lamps + targets


def clerk():
    """The hero before he has a sword."""
    return hero.standing(sword=armors.hand()).mirrored()


def going_home():
    props = planted(street.lamp(), -80, 1.4) + planted(street.bench(), 420, 1.6)
    return riverside(), props, placed(clerk(), -420, 2, turn=5)


def the_gate():
    x, y = picture.PORTAL
    crowd = (("mushroom", -20, 1.4, 840), ("sprout_slime", -260, 1.7, 880), ("cone_slime", -560, 1.9, 920), ("cat", 820, 1.8, 930))
    fliers = at(-120, 480, cast.monster("bat", 1.6), turn=-12) + at(-480, 580, cast.monster("strap_ghost", 1.5), turn=-16)
    monsters = (placed(standing(kind), *place) for kind, *place in crowd)
    return riverside(), at(x, y, picture.gate(), at(-172, -172, picture.swirl().svg)), fliers, *monsters


def cornered():
    goblin = rays(380, 600, CORAL) + placed(standing("goblin"), 380, 4.6, 930)
    return riverside(), veil("#30081890"), goblin, placed(clerk(), -520, 1.7, 910, turn=-8)


def awakening():
    flung = at(640, 520, cast.monster("goblin", 1.7), turn=50) + at(820, 800, cast.monster("cone_slime", 1.3), turn=80)
    sparks = (m.sparkle(x, y, size, WHITE) for x, y, size in ((-620, 340, 34), (240, 280, 26), (420, 640, 40), (-700, 720, 22)))
    return riverside(), veil(INK + "a0"), rays(-200, 600, GOLD), flung, *sparks, at(-220, 920, cast.agent(3.2))


def recruited():
    sign = at(0, 290, street.sign("포탈 관리국", "#3a62c8", 40), scale=1.7)
    return hall(), sign, placed(hero.standing().mirrored(), -380, 2.2), placed(figures.robot_boss().standing(), 380, 3.6)


def borrowed_gear():
    glory = rays(-100, 580, VIOLET) + placed(hero.standing(*BORROWED).mirrored(), -100, 2.8, 910)
    return hall(), veil(INK + "90"), glory, placed(figures.robot_boss().standing(), 700, 2.2)


def the_exam():
    robot = figures.robot().standing()
    ranks = ((780, 1.2, 60, 150), (845, 1.55, 0, 195), (925, 2, 120, 260))
    robots = (placed(robot, x, size, y) for y, size, first, step in ranks for x in range(first, 1100, step))
    return hall(), *robots, placed(hero.standing(*BORROWED).mirrored(), -560, 2.3, 910, turn=6)


def standing_portal(*parts):
    """Its pivot is its foot."""
    return Drawing(330, 370, at(165, 330, *parts, scale=0.62), pivot=(165, 330))


def drawings():
    pages = (going_home, the_gate, cornered, awakening, recruited, borrowed_gear, the_exam)
    shut = oval(0, -236, 164, 240, shaded("#6676ac"), 7) + oval(0, -236, 126, 200, fade(INK, darker(TEAL, 0.75)), 5)
    return {draw.__name__: page(draw.__name__, *draw()) for draw in pages} | {
        "portal_shut": standing_portal(shut, box(-150, -22, 300, 36, 10, shaded("#6676ac"), 6)),
        "portal_lit": standing_portal(portal(0)),
        "arrow": centered(96, 84, path("M-38-14H2V-34L42 0L2 34V14H-38Z", shaded(GOLD), 5)),
    }


if __name__ == "__main__":
    publish(output_folder() / "atlas", "AtlasStory", drawings())
