"""AtlasUI: the currencies and rewards, the frames of the item grades, and white glyphs that layouts tint."""

from atlas import Drawing
from palette import BLUE, CORAL, GOLD, GRADES, GREEN, INK, TEAL, VIOLET, darker, lighter

from . import motifs as m
from .pen import (
    WHITE,
    around,
    at,
    box,
    circle,
    cord,
    disc,
    fade,
    faint,
    glow,
    icon,
    line,
    path,
    polar,
    polygon,
    shaded,
    shine,
    star,
)

GOODS_SIZE = 96
GLYPH_SIZE = 48
STAR_SIZE = 24
FRAME_SIZE = 128
FRAME_RIM = 26

GOODS = {
    "gold": m.gold_coin(),
    "dia": path("M-24-32H24L44-8L0 40L-44-8Z", shaded(BLUE))
    + path("M-23-29H0L-16-8H-40ZM0-29L16-8H-16Z", WHITE + "80", 0)
    + path("M-16-8H16L0 36Z", WHITE + "48", 0)
    + path("M16-8H40L0 36Z", INK + "30", 0)
    + m.sparkle(-22, -20, 11),
    "magic_stone": m.crystal(),
    "moon_stone": path(m.MOON, shaded("#e6e2a8"))
    + disc(-22, 6, 6, "#b9b483", 0)
    + disc(-3, 26, 4, "#b9b483", 0)
    + at(24, -16, path(star(4, 17, 7), WHITE, 3)),
    "soul_stone": path(m.FLAME, shaded(TEAL)) + m.eyes(0, 16, 11, 8) + shine("M-23 6Q-23 0-20-4"),
    "link_coin": at(
        0,
        0,
        cord("M-8-13H-27A13 13 0 0 0-27 13H-8A13 13 0 0 0-8-13", GREEN, 8),
        cord("M8-13H27A13 13 0 0 1 27 13H8", lighter(GREEN), 8),
        cord("M-14 0H18", m.STEEL, 7),
        turn=-40,
    ),
    "awaken_coin": path(star(8, 45, 27), shaded(CORAL)) + disc(0, 0, 16, m.PAPER, 3) + disc(0, 0, 7, m.RED, 0),
    "artifact_coin": path("M-10-20L-22-40Q0-32 22-40L10-20Z", shaded("#d9a066"))
    + path("M-11-20C-52 6-44 41-18 41H18C44 41 52 6 11-20Z", shaded("#d9a066"))
    + box(-17, -25, 34, 10, 5, m.RED)
    + at(0, 14, path(star(4, 17, 7), m.PAPER, 0)),
    "artifact2_coin": path("M-38-22L2-41L14-20L38-12L24 12L28 36L-14 40L-18 14Z", shaded("#7fc4b0"))
    + line("M-10-12H12V14H-2V0", "#2f6f68", 5)
    + shine("M-27-20L-8-29"),
    "artifact3_coin": path("M-42-8L-12-30H42V12L14 34H-42Z", "#b04a66")
    + path("M-42-8L-12-30H42L14-8Z", "#f5a0ae")
    + box(-42, -8, 56, 42, 1, shaded("#dd6a80"))
    + m.sparkle(-14, 13, 15, m.PAPER),
    "buff_coin": path(polygon(polar(44, 60 * i) for i in range(6)), shaded(m.ORANGE))
    + at(0, 0, path(m.BOLT, m.PAPER, 5), scale=0.62)
    + shine("M-30-4V-17L-18-24"),
    "raid_coin": at(0, 0, m.sword(), turn=20, scale=0.85)
    + at(0, 4, m.ticket(CORAL, m.sparkle(0, 0, 19)), turn=36, scale=0.85),
    "event_coin": cord("M0 12L-9 4L9-2L0-12", m.STEEL, 4, 3)
    + path("M-28 8L-44-6L-37-13L-20 8ZM28 8L44-6L37-13L20 8Z", lighter(GREEN))
    + box(-28, 8, 56, 35, 4, shaded(GREEN))
    + at(0, 26, path(star(5, 12, 6), m.PAPER, 0))
    + disc(0, -26, 18, shaded(m.PINK))
    + m.eyes(0, -28, 7, 4)
    + line("M-6-19Q0-14 6-19", INK, 3),
    "event2_coin": around(10, disc(0, -32, 12, m.PINK))
    + disc(0, 0, 33, shaded(m.PINK), 0)
    + m.eyes(0, -8, 11)
    + path("M-16 7H16A16 15 0 0 1-16 7Z", WHITE, 3),
    "honor_coin": path("M-30-43H-8L0-28L8-43H30L10-6H-10Z", m.RED)
    + disc(0, 15, 28, shaded(GOLD))
    + at(0, 16, path(star(5, 19, 9), m.PAPER, 3)),
    "chip_coin": disc(0, 0, 41, shaded(m.RED))
    + around(6, box(-7, -39, 14, 13, 1, WHITE, 0))
    + disc(0, 0, 21, WHITE, 3)
    + path(star(2, 14, 10), m.RED, 0),
    "roul_key": path(
        "M-36-22H-14C-26-50 22-50 10-22H26V-4C52-14 52 30 26 20V40H-36V18C-12 28-12-12-36-2Z", shaded("#8fa4e8")
    )
    + disc(5, 11, 8, TEAL, 3),
    "dun_key": at(
        0,
        0,
        path("M-6-12H6V18H21V27H6V33H21V43H6V49H-6Z", shaded(GOLD)),
        at(0, -27, path(circle(22) + circle(8), shaded(GOLD))),
        turn=-135,
    ),
    "mileage": box(-43, -30, 86, 60, 10, shaded(TEAL))
    + line("M-30 15V-14L-16 4L-2-14V15", WHITE, 7)
    + box(13, -16, 20, 15, 3, GOLD, 3)
    + line("M14 14H32", darker(TEAL, 0.5)),
    "skill": m.book(BLUE, at(0, 0, m.bolt(), scale=0.55)),
    "season_pass": m.ticket(GOLD, path("M-18 13L-21-11L-9-1L0-15L9-1L21-11L18 13Z", WHITE, 3)),
    "event_pass": at(
        0,
        0,
        path("M-26-26L-12-42H12L26-26V42L0 31L-26 42Z", shaded(VIOLET)),
        disc(0, -29, 5, INK, 0),
        at(0, 4, path(star(5, 20, 10), WHITE, 3)),
        turn=18,
    ),
    "equip": at(0, 0, m.sword(), turn=45),
    "costume": m.shirt(),
    "gift": m.gift(CORAL, GOLD),
}
GOODS["honor2_coin"] = GOODS["honor_coin"]

# Every one of the goods is "ico_post_" and its code; screens and tables know many by a second name too.
SECOND_NAMES = {
    "icon_coin": "gold",
    "gem": "dia",
    "ico_mission_dia": "dia",
    "Group 1": "magic_stone",
    "Group 2": "moon_stone",
    "Group 4": "soul_stone",
    "Goods_RouletteKey": "roul_key",
    "Goods_Key": "dun_key",
    "Goods_Mileage": "mileage",
    "pass_ticket": "season_pass",
    "event_ticket": "event_pass",
    **{f"ico_post_{kind}": f"{kind}_coin" for kind in ("link", "awaken", "buff", "raid", "event", "event2", "honor")},
}


def stroke(d):
    return line(d, WHITE, 14)


def solid(d):
    return path(d, WHITE, 0) + line(d, WHITE, 6)


GLYPHS = {
    "close": stroke("M-28-28L28 28M28-28L-28 28"),
    "check": stroke("M-34 2L-11 26L34-25"),
    "star": at(0, 4, solid(star(5, 45, 22))),
    "lock": line("M-19-8V-19A19 19 0 0 1 19-19V-8", WHITE, 11)
    + path("M-26-8H26Q35-8 35 1V34Q35 43 26 43H-26Q-35 43-35 34V1Q-35-8-26-8ZM-4 17A9 9 0 1 1 4 17V30H-4Z", WHITE, 0),
    **{
        f"arrow_{way}": at(0, 0, solid("M0-28L35 24H-35Z"), turn=90 * quarter)
        for quarter, way in enumerate(("up", "right", "down", "left"))
    },
    "exit": line("M6-38H-38V38H6", WHITE, 11) + line("M-10 0H38M20-20L40 0L20 20", WHITE, 11),
    "menu": stroke("M-33-28H33M-33 0H33M-33 28H33"),
    "plus": stroke("M-32 0H32M0-32V32"),
    "minus": stroke("M-32 0H32"),
    "info": line(circle(41), WHITE, 8) + line("M0-2V22", WHITE, 11) + disc(0, -20, 7, WHITE, 0),
    "warning": line("M0-39L43 37H-43Z", WHITE, 8) + line("M0-11V9", WHITE, 9) + disc(0, 23, 5.5, WHITE, 0),
    "spinner": "".join(faint((i + 1) / 10, at(0, 0, line("M0-24V-41", WHITE, 10), turn=36 * i)) for i in range(10)),
}


def slot_frame(color, emblem=""):
    inner = FRAME_SIZE - 4
    svg = (
        box(2, 2, inner, inner, 18, lighter(color, 0.2))
        + box(8, 8, inner - 12, inner - 12, 12, fade(darker(color, 0.36), darker(color, 0.06)), 0)
        + glow(64, 60, 54, 52, lighter(color, 0.7), 0.5)
        + emblem
        + line("M6 22Q6 6 22 6", lighter(color, 0.7), 3)
    )
    return Drawing(FRAME_SIZE, FRAME_SIZE, svg, border=(FRAME_RIM,) * 4)


def orora_frame(color):
    return slot_frame(color, faint(0.45, line("M64 14L114 64L64 114L14 64Z", lighter(color, 0.7), 3)))


def drawings():
    codes = {f"ico_post_{code}": code for code in GOODS} | SECOND_NAMES
    return {
        **{name: icon(GOODS_SIZE, GOODS[code]) for name, code in codes.items()},
        **{f"ui_{name}": icon(GLYPH_SIZE, glyph) for name, glyph in GLYPHS.items()},
        "grade_star": icon(STAR_SIZE, at(0, 4, path(star(5, 43, 22), GOLD, 10))),
        "grade_star_awakened": icon(STAR_SIZE, at(0, 4, path(star(5, 43, 22), "#d9b8ff", 10))),
        **{f"p_Slot_Frame{grade}": orora_frame(color) for grade, color in GRADES.items()},
        "Slot_Frame0": slot_frame("#3a4260"),
        **{f"Slot_Frame{grade}": slot_frame(color) for grade, color in GRADES.items()},
    }
