"""Draws AtlasOpening: the systems and potentials that can be opened, and the gate out of which a system comes."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery import motifs as m
from art.scenery.pen import WHITE, around, at, box, circle, cord, disc, fade, glow, icon, lettering, line, mirrored, oval
from art.scenery.pen import path, polar, polygon, publish, shaded, star
from art.scenery.skills import SKILL_SIZE, cut, ground
from command_line import output_folder
from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, SLATE, TEAL, TEXT, VIOLET, darker, lighter

SYSTEM_SIZE = 200
GATE_SIZE = 400
SWIRL_SIZE = 264


def chance(picture):
    """A rate has the picture of its damage, with a per cent sign."""
    return at(-8, -8, picture, scale=0.85) + disc(26, 26, 21, TEXT) + lettering(26, 36, "%", 28, INK)


def rising(picture):
    return at(-8, -8, picture, scale=0.85) + at(27, 24, path("M0-22L20 0H9V20H-9V0H-20Z", shaded(GREEN)))


def slime(color):
    return path("M-38 28Q-44-8-16-24Q0-44 16-24Q44-8 38 28Q0 38-38 28Z", shaded(color)) + m.eyes(0, 4, 13)


BURST = path(star(8, 48, 24), shaded(m.ORANGE)) + path(star(8, 26, 13), m.PAPER, 0)
PIERCED = m.shield() + at(0, 0, cord("M0 54V-34", m.PAPER, 6), path("M0-62L14-32H-14Z", WHITE), turn=50)
SOUL = m.flame(VIOLET) + m.eyes(0, 14, 8, 6)
BOSS = (
    mirrored(path("M14-22Q40-24 36-50Q52-22 30-4Z", m.PAPER))
    + oval(0, 6, 37, 35, shaded(m.RED))
    + mirrored(path("M7 2L26-9L23 8Z", GOLD, 3))
    + path("M-17 20H17L12 30L6 23L0 30L-6 23L-12 30Z", WHITE, 3)
)
CROWD = at(-22, -16, slime(BLUE), scale=0.65) + at(24, -12, slime(m.PINK), scale=0.6) + at(0, 14, slime(GREEN), scale=0.85)
WATCH = box(-9, -50, 18, 14, 3, CORAL) + disc(0, 4, 41, shaded(CORAL)) + disc(0, 4, 31, TEXT, 3) + line("M0-18V4L15 13", INK, 6)
WING = path("M8 0Q22-34 54-36Q54-16 42-12Q44 2 30 4Q26 18 8 16Z", shaded(TEXT))
MEDAL = mirrored(path("M2 8L24 4L32 46L19 38L10 48Z", CORAL)) + at(0, -12, path(star(12, 37, 30), shaded(GOLD)))

SYSTEMS = {
    "atk": (CORAL, rising(at(0, 0, m.sword(), turn=45))),
    "criRate": (m.ORANGE, chance(BURST)),
    "criDmg": (m.ORANGE, rising(BURST)),
    "blessRate": (BLUE, chance(PIERCED)),
    "blessDmg": (BLUE, rising(PIERCED)),
    "soulRate": (VIOLET, chance(SOUL)),
    "soulDmg": (VIOLET, rising(SOUL)),
    "acheiveGold": (GOLD, rising(m.gold_coin())),
    "bossAddDmg": (m.RED, BOSS),
    "extraAddDmg": (GREEN, CROWD),
}

POTENTIALS = {
    "add_boss_dmg": (m.RED, at(-4, 0, BOSS, scale=0.9) + at(22, 14, m.sword(), turn=25, scale=0.7)),
    "add_hit_count": (TEAL, "".join(at(x, 0, cut(TEAL, 25), scale=0.8) for x in (-28, 0, 28))),
    "add_atk_speed": (CORAL, WATCH),
    "add_atk": (GOLD, mirrored(WING) + at(0, 0, m.sword(), scale=0.9)),
    "add_atk_dmg": (BLUE, mirrored(at(0, 0, m.sword(), turn=40, scale=0.95))),
    "add_skill_dmg": (VIOLET, MEDAL + at(0, -12, path(star(5, 19, 9), m.PAPER, 0))),
}


def emblem(size, corners, color, picture):
    """On a plate with so many corners."""

    def plate(radius):
        return polygon(polar(radius, 360 * (corner + 0.5) / corners) for corner in range(corners))

    rim = path(plate(48), shaded(color), 3) + path(plate(42), ground(color), 2)
    return icon(size, rim, glow(0, 0, 40, 40, color, 0.5), at(0, 0, picture, scale=0.62))


def gate():
    return icon(
        GATE_SIZE,
        glow(0, 0, 50, 50, TEAL, 0.9),
        disc(0, 0, 41, fade(lighter(SLATE, 0.2), SLATE), 1.5),
        around(10, box(-3, -44, 6, 10, 2, shaded(GOLD), 1.2)),
        around(10, disc(0, -37, 1.2, TEAL, 0), start=18),
        disc(0, 0, 33, fade(darker(TEAL, 0.65), NIGHT), 1.5),
        glow(0, 0, 32, 32, TEAL, 0.6),
        line(circle(32), TEAL, 1),
    )


def swirl():
    arms = around(5, line("M0-5Q16-10 12-27", TEAL + "90", 2.5), line("M3-13Q6-22-2-27", WHITE + "50", 1.2))
    return icon(SWIRL_SIZE, at(0, 0, arms, glow(0, 0, 14, 14, WHITE), scale=1.5))


if __name__ == "__main__":
    drawings = {
        **{f"SystemOpen_{stat}": emblem(SYSTEM_SIZE, 6, *look) for stat, look in SYSTEMS.items()},
        **{f"potential_{code}": emblem(SKILL_SIZE, 8, *look) for code, look in POTENTIALS.items()},
        "gate": gate(),
        "swirl": swirl(),
    }
    publish(output_folder() / "atlas", "AtlasOpening", drawings)
