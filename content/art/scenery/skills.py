"""AtlasIcon: a round icon for each skill and a square one for each buff."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter, mix

from . import motifs as m
from .pen import WHITE, around, at, box, cord, disc, fade, glow, icon, line, mirrored, oval, path, shaded, star

SKILL_SIZE = 104
BUFF_SIZE = 60
FROST = "M0 0V-44M-13-38L0-26L13-38"


def cut(color, turn):
    return at(0, 0, path("M0-58Q28 0 0 58Q-14 0 0-58Z", fade(WHITE, color)), turn=turn)


def silhouette(color):
    return path("M-24 40Q-24 8 0 8Q24 8 24 40Z", color) + disc(0, -12, 22, color)


def chevrons(color):
    return "".join(at(x, 0, path("M-16-30H2L22 0L2 30H-16L4 0Z", lighter(color, (x + 26) / 70))) for x in (-26, 0, 26))


def dragon(color):
    return (
        path("M-8-18L-30-46L8-24ZM-22-6L-46-24L-14-20Z", m.PAPER)
        + path("M-34 42Q-42-20 0-26Q14-24 20-13L44-6V7L10 9L36 22L28 31L2 23Q-4 32 2 42Z", shaded(color))
        + path("M-4-14L11-7L-2-3Z", INK, 2)
        + path("M22 9L26 16L30 8Z", WHITE, 2)
    )


# code: the colour of its rim, and its picture
SKILLS = {
    "move": (
        GREEN,
        line("M-46-14H-28M-48 4H-30M-44 22H-32", WHITE, 5)
        + path("M-16-36H14L12-2Q42 2 42 22V32H-24Z", shaded(GREEN))
        + box(-26, 24, 70, 12, 5, WHITE),
    ),
    "xcut": (CORAL, cut(CORAL, 45) + cut(CORAL, -45)),
    "draclaw": (
        m.RED,
        "".join(at(x, x / 3, path("M18-42Q16 10-16 42Q-8-6 18-42Z", fade(WHITE, CORAL))) for x in (-24, 0, 24)),
    ),
    "firebeam": (
        m.ORANGE,
        at(
            0,
            0,
            path("M-52-4L20-17V17L-52 4Z", GOLD),
            at(14, 0, m.flame(m.ORANGE), turn=-90, scale=0.8),
            line("M-44 0H14", WHITE),
            turn=-30,
        ),
    ),
    "chain": (
        BLUE,
        at(
            0,
            0,
            mirrored(cord("M20-12H35A12 12 0 0 1 35 12H20A12 12 0 0 1 20-12", m.STEEL, 7)),
            cord("M-18 0H18", BLUE, 9),
            turn=-45,
        ),
    ),
    "xlunge": (VIOLET, mirrored(at(0, 0, m.sword(lighter(VIOLET)), turn=42, scale=0.92))),
    "clippling": (
        TEAL,
        "".join(
            at(x, 0, path(f"M-10 {-r}A{r} {r} 0 0 1-10 {r}Q{r * 0.7} 0-10 {-r}Z", fade(WHITE, TEAL)))
            for x, r in ((-28, 20), (-10, 31), (12, 42))
        ),
    ),
    "tornado": (
        TEAL,
        "".join(
            oval(x, y, r, 6 + r / 7, lighter(TEAL, r / 55))
            for x, y, r in ((-4, 38, 9), (4, 24, 17), (5, 8, 25), (-1, -9, 33), (0, -27, 41))
        )
        + oval(0, -28, 24, 4, darker(TEAL), 0),
    ),
    "speed": (GOLD, chevrons(GOLD)),
    "soulsword": (BLUE, at(0, -3, path(m.FLAME, shaded(BLUE)), scale=1.1) + at(0, 0, m.sword(WHITE, TEAL), scale=0.75)),
    "shadow_alter": (
        VIOLET,
        at(16, -4, silhouette(darker(VIOLET, 0.25)))
        + at(-13, 2, silhouette(lighter(VIOLET, 0.6)))
        + m.eyes(-16, -9, 8, 6),
    ),
    "linoleum": (BLUE, around(6, line(FROST, INK, 15)) + around(6, line(FROST, lighter(BLUE, 0.7), 7))),
    "spark_stun": (
        GOLD,
        cord("M-40 6A40 17 0 1 0 40-6A40 17 0 1 0-40 6", WHITE, 4)
        + "".join(
            at(x, y, path(star(5, r, r / 2), shaded(GOLD))) for x, y, r in ((-26, -20, 17), (28, -18, 14), (2, 18, 26))
        ),
    ),
    "lunge": (
        BLUE,
        line("M-40-24H0M-30 24H8", BLUE, 6)
        + cord("M32-26Q58 0 32 26", WHITE, 4)
        + at(-6, 0, m.sword(), turn=90, scale=0.85),
    ),
    "big_sword": (
        GOLD,
        path("M-44 22L-22 26L-28 6L0 24L28 6L22 26L44 22L26 42H-26Z", shaded(m.ORANGE))
        + box(-5, -50, 10, 20, 3, m.WOOD)
        + path("M-17-26H17V20L0 42L-17 20Z", shaded(m.STEEL))
        + line("M0-20V22", darker(m.STEEL))
        + box(-28, -34, 56, 12, 5, GOLD),
    ),
    "boom": (CORAL, path(star(9, 49, 28), shaded(CORAL)) + path(star(7, 30, 16), GOLD, 0) + disc(0, 0, 10, WHITE, 0)),
    "roundattack": (
        GREEN,
        around(3, path("M-14-44A46 46 0 0 1 44 14Q30-30-14-22Q0-32-14-44Z", fade(WHITE, GREEN))) + disc(0, 0, 9, WHITE),
    ),
    "sword_bless": (
        GOLD,
        mirrored(path("M8 14Q12-20 48-28Q48-12 38-8Q42 2 30 5Q28 18 8 14Z", shaded(GOLD)))
        + at(0, 2, m.sword(WHITE), scale=0.85),
    ),
    "lightning": (
        BLUE,
        at(0, 12, m.bolt(), scale=0.85)
        + path("M-28-8A14 14 0 0 1-24-35A22 20 0 0 1 14-36A16 15 0 1 1 26-8Z", shaded(lighter(BLUE, 0.5))),
    ),
    "default_dragon": (m.RED, dragon(CORAL)),
}

BETTER = at(28, 24, path("M0-22L19 0H9V19H-9V0H-19Z", GREEN, 5))
BARRED = m.ring(40, m.RED, 7) + cord("M-27-27L27 27", m.RED, 7)

BUFFS = {
    "player_hottime": (m.ORANGE, m.flame(m.ORANGE)),
    "player_goldbuff": (GOLD, m.gold_coin() + BETTER),
    "player_adgoldbuff": (
        GOLD,
        line("M-20-46L-4-30L12-46", TEXT, 5)
        + box(-44, -30, 80, 60, 10, TEXT)
        + box(-35, -21, 62, 42, 5, BLUE, 0)
        + at(24, 22, m.gold_coin(), scale=0.6),
    ),
    "player_attackbuff": (CORAL, at(-4, -4, m.sword(), turn=45) + BETTER),
    "player_majangbuff": (VIOLET, m.crystal() + BETTER),
    "player_equipbuff": (BLUE, m.chest() + BETTER),
    "player_ranking": (GOLD, m.trophy()),
    **{
        f"player_{code}": SKILLS[code]
        for code in ("default_dragon", "linoleum", "shadow_alter", "speed", "sword_bless")
    },
    "boss_jamming": (m.RED, cord("M-44 0H-32L-21-30L-7 32L7-32L21 28L32 0H44", CORAL, 8)),
    "boss_skillBan": (m.RED, at(0, 0, m.book(VIOLET, ""), scale=0.65) + BARRED),
    "boss_electricShock": (m.RED, m.bolt() + mirrored(line("M34-26L44-34M36 2H48M28 28L38 38", WHITE, 6))),
}


def ground(color):
    return fade(mix(color, NIGHT, 0.52), mix(color, NIGHT, 0.86))


def skill_icon(color, picture):
    rim = disc(0, 0, 47, color) + disc(0, 0, 42, ground(color), 2)
    return icon(SKILL_SIZE, rim, glow(0, 0, 40, 40, color, 0.5), at(0, 0, picture, scale=0.72))


def buff_icon(color, picture):
    rim = box(-47, -47, 94, 94, 24, color, 5) + box(-40, -40, 80, 80, 18, ground(color), 0)
    return icon(BUFF_SIZE, rim, at(0, 0, picture, scale=0.74))


def drawings():
    return {
        **{f"skill_{code}": skill_icon(*look) for code, look in SKILLS.items()},
        **{code: buff_icon(*look) for code, look in BUFFS.items()},
    }
