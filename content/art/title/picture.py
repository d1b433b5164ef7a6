"""The title's picture: an old gate by the river has become a portal, and the agent is there first.

x is counted from the middle of the screen, y from its top.
"""

import random

from palette import BLUE, CORAL, GOLD, INK, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import outdoors
from ..scenery.field import BACKDROP_WIDTH, WINDOW_LIGHT, strew
from ..scenery.motifs import PINK
from ..scenery.pen import WHITE, around, at, box, centered, circle, cord, disc, fade, faint, glow, line, mirrored, oval
from ..scenery.pen import crescent, path, shaded, twinkle
from . import cast

WIDTH, HEIGHT = 2560, 1080
LEFT, RIGHT = -WIDTH // 2, WIDTH // 2
FAR_BANK, NEAR_BANK = 640, 760
PORTAL = (430, 590)
PORTAL_RADIUS = 180
ROOF, STONE, PILLAR = "#39477e", "#7f8fbd", "#c4485a"


def across(top, bottom, fill):
    return box(LEFT, top, WIDTH, bottom - top, 0, fill, 0)


def cloud(width):
    lobes = box(-width / 2, 0, width, 30, 15, "#c9a6e6", 0) + box(-width / 3, -22, width / 2, 44, 22, "#c9a6e6", 0)
    return faint(0.16, lobes)


def sky(dice):
    night = across(0, 381, fade("#0d1230", "#34337a")) + across(380, FAR_BANK, fade("#34337a", "#d9809f"))
    stars = strew(dice, 170, (LEFT, 8, RIGHT, 420), lambda: disc(0, 0, dice.choice((1, 1.4, 2.2)), TEXT + "b0", 0))
    bright = strew(dice, 14, (LEFT, 20, RIGHT, 380), lambda: path(twinkle(dice.randint(7, 13)), TEXT, 0))
    clouds = "".join(at(x, y, cloud(width)) for x, y, width in ((-860, 430, 380), (-250, 420, 300), (930, 300, 340)))
    return night + stars + bright + at(850, 230, outdoors.moon(0, 0), scale=1.5) + clouds


def city(dice):
    def row(*look):
        panels = range(LEFT, RIGHT, BACKDROP_WIDTH)
        return "".join(at(x, 0, outdoors.skyline(dice, FAR_BANK, *look)) for x in panels)

    hill = path("M-560 640Q-340 600-230 540Q-110 480 10 540Q120 600 300 640Z", fade("#4c4c92", "#3a3a7c"), 0)
    return (
        row((70, 170), "#66539b", 0.08)
        + hill
        + at(-110, 514, outdoors.tower(), scale=1.05)
        + row((30, 96), "#2f3470", 0.45)
    )


def river(dice):
    water = across(FAR_BANK, NEAR_BANK, fade("#6d559c", "#27508c")) + across(FAR_BANK - 5, FAR_BANK + 6, "#1b2450")
    lights = "".join(disc(x, FAR_BANK - 1, 2.5, WINDOW_LIGHT, 0) for x in range(LEFT, RIGHT, 30))

    def glint():
        return line(f"M0 0h{dice.randint(16, 70)}", dice.choice((WINDOW_LIGHT, PINK, BLUE)) + "70", 3)

    return water + lights + strew(dice, 170, (LEFT, FAR_BANK + 14, RIGHT, NEAR_BANK - 20), glint)


def promenade(dice):
    rails = cord(f"M{LEFT} {NEAR_BANK - 58}h{WIDTH}M{LEFT} {NEAR_BANK - 28}h{WIDTH}", "#7386b4", 6, 3)
    posts = "".join(box(x, NEAR_BANK - 72, 14, 78, 5, "#8fa2cc", 3) for x in range(LEFT + 30, RIGHT, 140))
    joints = "".join(f"M{x} {NEAR_BANK}L{x * 2.2} {HEIGHT}" for x in range(LEFT, RIGHT, 128))
    joints += "".join(f"M{LEFT} {y}h{WIDTH}" for y in (806, 848, 904, 978))
    return (
        rails
        + posts
        + across(NEAR_BANK, HEIGHT, fade("#41558a", "#1d2650"))
        + line(joints, INK + "38", 3)
        + box(LEFT - 9, NEAR_BANK - 4, WIDTH + 18, 20, 0, fade("#93a6cb", "#5c6e98"))
        + strew(dice, 90, (LEFT, NEAR_BANK + 30, RIGHT, HEIGHT - 120), outdoors.petal)
    )


def roof(half, height):
    """Its eaves curve up at both ends; it rests on y = 0."""
    ridge = half * 0.62
    shape = f"M{-half}-34Q{-half * 0.7} 6 0 4Q{half * 0.7} 6 {half}-34Q{ridge * 1.16}-34 {ridge} {-height}H{-ridge}"
    shape += f"Q{-ridge * 1.16}-34 {-half}-34Z"
    tiles = "".join(
        f"M{ridge * i / 9:.0f} {6 - height}L{half * 0.8 * i / 9:.0f} {-4 - i * i / 6:.0f}" for i in range(-9, 10)
    )
    return (
        path(shape, fade(lighter(ROOF, 0.15), darker(ROOF)), 6)
        + line(tiles, INK + "70", 3)
        + cord(f"M{-half}-34Q{-half * 0.7} 6 0 4Q{half * 0.7} 6 {half}-34", darker(TEAL, 0.15), 8, 4)
        + cord(
            f"M{-ridge - 14} {-height - 14}Q{-ridge} {-height} {-ridge + 40} {-height}H{ridge - 40}"
            f"Q{ridge} {-height} {ridge + 14} {-height - 14}",
            "#aebbe0",
            10,
            5,
        )
    )


def storey(half, height):
    pillars = "".join(box(half * i / 3 - 9, -height, 18, height, 2, shaded(PILLAR)) for i in range(-3, 4))
    return box(-half, -height, 2 * half, height, 0, fade("#f59a4a", WINDOW_LIGHT)) + pillars


def lantern():
    return glow(0, 48, 70, 70, GOLD, 0.6) + line("M0 0V26") + box(-18, 24, 36, 48, 14, fade(WINDOW_LIGHT, CORAL))


def gate():
    """Around the middle of its portal."""
    wall = "M-310 226L-280-216H280L310 226Z"
    courses = "".join(f"M{-281 - 3.7 * i} {55 * i - 216}h{562 + 7.4 * i}" for i in range(1, 8))
    courses += "".join(f"M{x + 52 * (i % 2)} {55 * i - 216}v55" for i in range(8) for x in range(-236, 220, 104))
    arch = disc(0, 0, PORTAL_RADIUS + 38, fade("#a9c4dc", "#7fb0c4"), 6)
    arch += around(20, line(f"M0 {-PORTAL_RADIUS}v-38", INK, 4), start=9)
    arch += around(20, at(0, -PORTAL_RADIUS - 20, path(twinkle(9), lighter(TEAL, 0.8), 0)))
    depth = disc(0, 0, PORTAL_RADIUS, fade(darker(VIOLET, 0.65), darker(TEAL, 0.6)), 6)
    return (
        glow(0, -40, 640, 560, TEAL, 0.42)
        + at(0, -354, storey(168, 48), at(0, -44, roof(280, 70)))
        + at(0, -232, storey(228, 66), at(0, -60, roof(360, 64)))
        + mirrored(at(326, -308, lantern()))
        + path(wall, fade(STONE, darker(STONE, 0.4)), 6)
        + line(courses, INK + "60", 3)
        + box(-296, -238, 592, 28, 6, shaded(STONE), 5)
        + glow(0, 0, 310, 300, TEAL, 0.9)
        + arch
        + depth
        + glow(0, 0, 170, 170, TEAL)
        + line(circle(PORTAL_RADIUS - 7), lighter(TEAL, 0.7), 8)
        + box(-210, 192, 420, 24, 6, shaded("#8fbfd4"), 5)
        + box(-250, 214, 500, 26, 6, shaded("#7aa6c4"), 5)
    )


def swirl():
    arms = (
        crescent(168 * reach, 168 * reach, turn, turn + 130, 0.16, color)
        for reach, color in ((1, TEAL), (0.76, lighter(TEAL, 0.4)), (0.53, lighter(TEAL, 0.7)), (0.3, WHITE))
        for turn in (120 * arm + 220 * reach for arm in range(3))
    )
    return centered(344, 344, *arms, glow(0, 0, 44, 44, WHITE))


def standing(x, y, width, figure):
    return glow(x, y, width, width * 0.26, "#080c1a", 0.75) + at(x, y, figure)


def meeting():
    return (
        glow(PORTAL[0] - 60, 860, 620, 110, TEAL, 0.5)
        + standing(800, 866, 170, cast.monster("goblin", 2.5))
        + standing(60, 828, 84, cast.monster("mushroom", 1.25))
        + standing(-130, 842, 96, cast.monster("sprout_slime", 1.5))
        + standing(600, 926, 110, cast.monster("cone_slime", 1.65))
        + glow(-640, 900, 380, 90, GOLD, 0.25)
        + at(-650, 912, cast.agent(2.25))
    )


def trees():
    cherry = outdoors.tree(PINK)

    def planted(x, y, size):
        return at(x - cherry.pivot[0] * size, y - cherry.pivot[1] * size, cherry.svg, scale=size)

    return planted(-1060, 850, 1.75) + planted(-1240, 930, 2) + planted(1250, 880, 1.9)


def backdrop():
    dice = random.Random(7)
    dusk = across(880, HEIGHT, fade(INK + "00", INK + "e0"))
    scene = sky(dice) + city(dice) + river(dice) + promenade(dice) + dusk + trees() + at(*PORTAL, gate()) + meeting()
    return centered(WIDTH, HEIGHT, at(0, -HEIGHT / 2, scene))


def band():
    """Lies behind a line of text."""
    return centered(900, 80, glow(0, 0, 450, 40, INK, 0.9))


def copy_icon():
    return centered(36, 36, line("M-4-8V-14H14V6H8", TEXT, 3), line("M-14-6H4V14H-14Z", TEXT, 3))
