"""Makes the town's two sparring partners with the monsters' kit: the Black Rabbit and the straw target."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from command_line import output_folder
from palette import CORAL, GOLD, VIOLET, darker, lighter

from art.figures.shapes import THIN, WHITE, box, cord, disc, join, oval, patch, path, polygon, star
from art.figures.tones import RED
from art.monsters import anatomy
from art.monsters.anatomy import Body, Kind, Monster, paw
from art.monsters.limbs import PEAR, band, belly, seams
from art.monsters.paint import CREAM, NAVY, ROSE, STRAW, WOOD
from art.monsters.props import necktie

RABBIT_SIZE = 2.5
TARGET_SIZE = 1.35
NIGHT_FUR = "#3a3560"


def black_rabbit():
    """The moon's rabbit on the night shift: one ear down, a director's tie, and the mallet for the rice cakes."""
    lining = patch(oval(0, -26, 5, 21, ROSE))
    upright = oval(0, -28, 12, 33, NIGHT_FUR, inner=lining + band(-62, -50, WHITE))
    stump = oval(0, -16, 12, 22, NIGHT_FUR, inner=lining.at(0, 8))
    flap = oval(15, 0, 22, 10, NIGHT_FUR, inner=patch(oval(36, 0, 10, 12, WHITE))).turned(28).at(-4, -32)
    ears = upright.turned(-12).at(-15, 12) + (stump + flap).turned(14).at(16, 12)
    moon = patch(path("M-2 -84 Q-15 -82 -13 -74 Q-8 -67 1 -72 Q-9 -74 -2 -84 Z", GOLD))
    hide = belly(lighter(NIGHT_FUR, 0.3)) + moon + patch(oval(-6, -41, 19, 12, "#d9d4f5"))
    hoops = join(box(x, -70, x + 5, -34, 0, GOLD, width=2) for x in (-21, 16))
    head = box(-28, -66, 28, -38, 9, WOOD, inner=hoops + star(0, -52, 8, CREAM, width=2))
    mallet = (cord("M0 10 L0 -40", STRAW, 5) + head).turned(-34)
    return Kind(
        PEAR,
        NIGHT_FUR,
        (-6, -56),
        "wild",
        "teeth",
        pattern=hide,
        behind=ears.at(0, -88),
        over=necktie(CORAL).scaled(0.8).at(-6, -27),
        arm=paw(NIGHT_FUR).scaled(1.1),
        held=mallet,
        tail=disc(8, 0, 13, WHITE),
        foot_color=lighter(VIOLET, 0.6),
    )


def straw_target():
    """A sack on a post, in a hard hat, with a bull's-eye on its chest."""
    sack = Body("M0 -92 Q30 -92 32 -66 Q33 -54 28 -48 Q38 -24 30 -4 Q16 2 0 2", 33, 92, 26)
    rings = disc(-3, -23, 18, RED, width=THIN) + patch(disc(-3, -23, 12, WHITE)) + patch(disc(-3, -23, 6, RED))
    stitches = seams("M17 -84 L25 -76 M17 -77 L24 -84 M20 -18 L28 -16 M20 -11 L27 -9", STRAW)
    skirt = join(polygon([(x - 7, -4), (x + 7, -4), (x * 1.25, 13)], GOLD, width=THIN) for x in range(-22, 23, 11))
    post = box(-6, -4, 6, 22, 2, WOOD, width=4) + box(-30, 18, 30, 28, 4, darker(WOOD), width=4)
    hat = path("M-27 10 Q-26 -14 0 -14 Q26 -14 27 10 Z", GOLD, width=4) + box(-35, 6, 32, 13, 3, GOLD, width=THIN)
    arm = box(0, -5, 28, 5, 3, WOOD, width=THIN) + disc(30, 0, 9, NAVY, width=THIN)
    hide = band(-51, -45, WOOD) + rings + stitches
    return Kind(sack, STRAW, (-4, -67), mouth="wavy", spread=11, pattern=hide, behind=post + skirt, top=hat, arm=arm)


def main(out):
    figures = {"TownBoss": (black_rabbit(), RABBIT_SIZE), "PracticeTarget": (straw_target(), TARGET_SIZE)}
    for name, (kind, size) in figures.items():
        anatomy.rig({"default": Monster(kind).skin(size, name)}, size).write(out / "skeleton", name)


if __name__ == "__main__":
    main(output_folder())
