"""Draws the loading screen: the city at night, and the scenes that take turns in front of it. Also the spinner."""

import random
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.figures import hero
from art.figures.shapes import shadow
from art.monsters.bestiary import standing
from art.scenery import motifs as m
from art.scenery import outdoors
from art.scenery.field import BACKDROP_WIDTH, strew
from art.scenery.pen import WHITE, around, at, box, disc, fade, glow, icon, lettering, line, oval, publish, shaded
from atlas import Drawing
from command_line import output_folder
from palette import CORAL, GOLD, GREEN, INK, TEAL, TEXT, darker, lighter

SCENE_WIDTH, SCENE_HEIGHT, GROUND = 1020, 600, 530
SKY_HEIGHT, CITY_HEIGHT = 500, 380
FIGURE_SIZE = 1.5
SPINNER_SIZE = 112


def stars():
    dice = random.Random(7)
    area = (6, 6, BACKDROP_WIDTH - 6, SKY_HEIGHT - 6)
    dots = strew(dice, 46, area, lambda: disc(0, 0, dice.choice((1.2, 1.6, 2.4)), TEXT + dice.choice(("60", "c0")), 0))
    return Drawing(BACKDROP_WIDTH, SKY_HEIGHT, dots + strew(dice, 3, (20, 20, 940, 400), lambda: m.sparkle(0, 0, 8)))


def city():
    dice = random.Random(4)
    far = outdoors.skyline(dice, CITY_HEIGHT, (170, 340), "#3d3c7a", 0.06)
    return Drawing(BACKDROP_WIDTH, CITY_HEIGHT, far + outdoors.skyline(dice, CITY_HEIGHT, (80, 230), "#272d60", 0.3))


def placed(figure, x, size=FIGURE_SIZE, lift=0, turn=0, faces_right=False):
    """A figure over its shadow. Here the ground is at 0, and the middle of the scene too."""
    figure = (figure.mirrored() if faces_right else figure).scaled(size).turned(turn)
    return (shadow(56 * size).at(x, 0) + figure.at(x, -lift)).svg()


def portal(x):
    swirl = "M-14-140C110-116 92 132-8 118C-88 104-70-54 0-50C46-46 38 46 0 42"
    sparks = ((-160, -130, 16), (150, -190, 12), (170, 40, 18), (-150, 110, 10))
    return glow(x, 0, 250, 56, TEAL, 0.6) + at(
        x,
        -236,
        glow(0, 0, 250, 290, TEAL, 0.55),
        oval(0, 0, 150, 228, shaded(TEAL), 6),
        oval(0, 0, 122, 196, fade(darker(TEAL, 0.75), darker(TEAL, 0.4)), 0),
        line(swirl, lighter(TEAL), 12),
        *(m.sparkle(*spark, lighter(TEAL, 0.7)) for spark in sparks),
    )


def at_the_gate():
    return (
        portal(250),
        placed(standing("bat"), 130, lift=290, turn=-14),
        placed(standing("pigeon"), 330, lift=40, turn=8),
        placed(standing("sprout_slime"), 60),
        placed(hero.standing(), -300, faces_right=True),
    )


def last_train():
    sign = (
        glow(0, -400, 108, 108, GREEN, 0.5),
        box(-9, -340, 18, 340, 4, shaded("#6676ac"), 5),
        disc(0, -400, 68, shaded(GREEN), 5),
        disc(0, -400, 48, WHITE, 0),
        lettering(0, -372, "2", 78, INK),
        box(-74, -312, 148, 52, 12, "#1b2340", 5),
        lettering(0, -274, "23:59", 34, GOLD),
    )
    queue = (placed(standing(kind), x) for kind, x in (("strap_ghost", 30), ("noodle_cup", 210), ("cat", 380)))
    return at(-400, 0, shadow(50).svg(), *sign), *queue, placed(hero.standing("h_item3", "d_item3"), -150)


def the_boss():
    return (
        glow(220, -220, 290, 290, CORAL, 0.45),
        placed(standing("goblin"), 220, size=3.3),
        placed(standing("cone_slime"), 430, size=1.1),
        placed(hero.standing("w_item18", "d_item18", "h_item18"), -280, faces_right=True),
    )


def spinner():
    """A small portal."""
    arms = around(3, line("M0-10C22-12 34 4 27 24", lighter(TEAL, 0.5), 7))
    return icon(
        SPINNER_SIZE, disc(0, 0, 46, TEAL), disc(0, 0, 38, darker(TEAL, 0.65), 0), arms, disc(0, 0, 6, WHITE, 0)
    )


def drawings():
    scenes = {
        scene.__name__: Drawing(SCENE_WIDTH, SCENE_HEIGHT, at(SCENE_WIDTH / 2, GROUND, *scene()))
        for scene in (at_the_gate, last_train, the_boss)
    }
    moon = Drawing(240, 240, outdoors.moon(120, 120))
    return {"stars": stars(), "city": city(), "moon": moon, "spinner": spinner(), **scenes}


if __name__ == "__main__":
    publish(output_folder() / "builtin", "AtlasLoading", drawings())
