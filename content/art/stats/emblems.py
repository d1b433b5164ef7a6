"""One emblem for each stat, wherever it is raised, and the tiles of the stats that gold buys."""

from palette import BLUE, CORAL, GOLD, GREEN, NIGHT, TEAL, VIOLET, darker, lighter, mix

from ..scenery import hud
from ..scenery import motifs as m
from ..scenery.pen import WHITE, around, at, box, cord, disc, fade, glow, icon, lettering, line, path, shaded, star

TILE_SIZE = 96

BURST = path(star(8, 45, 25), shaded(GOLD)) + path(star(8, 22, 12), WHITE, 0)
ARROW = at(
    0,
    0,
    path("M-30-8Q0-22 30-8V8Q0-6-30 8Z", shaded(m.STEEL)),
    cord("M0 44V-24", BLUE, 7),
    path("M0-54L18-22H-18Z", shaded(lighter(BLUE))),
    turn=45,
)
SPIRIT = m.flame(VIOLET) + m.eyes(0, 16, 9, 6)
TARGET = m.ring(29, GOLD, 7) + around(4, cord("M0-43V-22", WHITE, 5, 3)) + disc(0, 0, 8, CORAL, 3)

EMBLEMS = {
    "atk": at(0, 0, m.sword(), turn=45),
    "basicDmg": "".join(at(0, 0, m.sword(), turn=turn, scale=0.92) for turn in (-40, 40)),
    "skillDmg": m.bolt(TEAL),
    "bossAddDmg": hud.ICONS["boss"],
    "extraAddDmg": path("M-41 22C-44-44 44-44 41 22Q40 34 26 34H-26Q-40 34-41 22Z", shaded(GREEN)) + m.eyes(0, 6, 14, 9),
    "goldRatio": m.gold_coin(),
    "criRate": TARGET,
    "criDmg": BURST,
    "blessRate": ARROW,
    "blessDmg": ARROW,
    "soulRate": SPIRIT,
    "soulDmg": SPIRIT,
}

# In the order of the rows "initStatusUnlock".
GOLD_STATS = {
    "atk": CORAL,
    "criRate": GOLD,
    "criDmg": GOLD,
    "blessRate": BLUE,
    "blessDmg": BLUE,
    "soulRate": VIOLET,
    "soulDmg": VIOLET,
}


def tile(stat, color):
    """A chance wears a percent sign, a damage an arrow."""
    sign = lettering(0, 8, "%", 22, WHITE) if stat.endswith("Rate") else line("M0 9V-8M-7-2L0-9L7-2", WHITE, 4)
    return icon(
        TILE_SIZE,
        box(-47, -47, 94, 94, 20, fade(mix(NIGHT, color, 0.42), mix(NIGHT, color, 0.14))),
        glow(0, 0, 44, 44, color, 0.5),
        at(-2, -2, EMBLEMS[stat], scale=0.78),
        at(30, 30, disc(0, 0, 16, darker(color, 0.45), 3), sign),
    )


def drawings():
    return {f"StatUpgrade_{place}": tile(*stat) for place, stat in enumerate(GOLD_STATS.items())}
