"""Draws AtlasShop: products, package cards, the grades and crates of the draws, their lights, and the capsule."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery import motifs as m
from art.scenery.goods import GOODS
from art.scenery.pen import WHITE, around, at, aura, box, centered, cord, disc, fade, faint, glow, icon, lettering, line
from art.scenery.pen import mirrored, oval, path, polar, polygon, publish, shaded, shine, star, twinkle
from command_line import output_folder
from palette import BLUE, CORAL, GOLD, GREEN, INK, QUIET, TEAL, TEXT, VIOLET, darker, lighter

PRODUCT_SIZE = 156
GRADE_SIZE = 104
CRATE_SIZE = 280
OPENING_SIZE = 440
CAPSULE_SIZE = 320
CARD_WIDTH, CARD_HEIGHT = 358, 340

GEM = GOODS["dia"]
HAT = (
    oval(0, 22, 46, 14, shaded(darker(TEAL, 0.3)))
    + path("M-27 20L-23-26Q0-38 23-26L27 20Q0 30-27 20Z", shaded(TEAL))
    + path("M-26 6Q0 16 26 6L27 20Q0 30-27 20Z", CORAL, 3)
)
AURA = m.ring(36, VIOLET, 6) + at(0, 0, m.flame(m.PINK), scale=0.58)
PLAY = box(-42, -30, 84, 60, 12, shaded(TEXT)) + path("M-11-16L18 0L-11 16Z", CORAL, 3)
SPARKLES = m.sparkle(-38, -30, 8) + m.sparkle(40, -14, 6) + m.sparkle(28, -40, 4)


def heap(thing, count):
    """The hindmost come first."""
    places = {
        2: ((-17, -6, 0.62), (15, 10, 0.66)),
        3: ((0, -16, 0.58), (-21, 15, 0.55), (21, 15, 0.55)),
        6: ((0, -25, 0.42), (-16, -1, 0.42), (16, -1, 0.42), (-30, 24, 0.42), (30, 24, 0.42), (0, 25, 0.44)),
    }
    return "".join(at(x, y, thing, scale=scale) for x, y, scale in places[count])


def holding(holder):
    return at(0, -20, heap(GEM, 3), scale=0.66) + holder + SPARKLES


def voucher(color, emblem):
    return m.ticket(color, at(0, 0, emblem, scale=0.44)) + SPARKLES


PURSE = path("M-26-6C-50 20-38 43-16 43H16C38 43 50 20 26-6Z", shaded(VIOLET)) + box(-30, -11, 60, 11, 5, GOLD)
CASE = box(-40, -6, 80, 46, 6, shaded(m.WOOD)) + mirrored(box(19, -6, 10, 46, 2, GOLD, 3)) + box(-7, -2, 14, 18, 4, GOLD, 3)
SAFE = box(-38, -10, 76, 54, 8, shaded(m.STEEL)) + at(0, 17, m.ring(12, GOLD, 4), around(3, cord("M0 0V-15", GOLD, 3, 2)))

PRODUCTS = {
    "dia1": heap(GEM, 2),
    "dia2": holding(PURSE),
    "dia3": holding(CASE),
    "dia4": holding(SAFE),
    "dia5": heap(GEM, 6) + SPARKLES,
    "linkstone35": heap(GOODS["link_coin"], 3),
    "linkstone100": heap(GOODS["link_coin"], 6) + SPARKLES,
    "ad_ticket": at(0, 0, PLAY, scale=0.72) + m.ring(39, m.RED, 6) + cord("M-26 26L26-26", m.RED, 6, 3),
    "nick_ticket": box(-42, -26, 84, 60, 9, shaded(TEXT))
    + box(-10, -36, 20, 16, 4, m.STEEL)
    + box(-33, -13, 26, 34, 5, BLUE, 3)
    + line("M3-7H31M3 5H31M3 17H20", QUIET, 5),
    "gold_ticket": voucher(m.ORANGE, GOODS["gold"]),
    "dia_ticket": voucher(TEAL, GEM),
    "attack_ticket": voucher(CORAL, GOODS["equip"]),
    "majang_ticket": voucher(BLUE, m.crystal()),
    "equip_ticket": voucher(GREEN, m.shirt()),
    "raid_ticket": GOODS["raid_coin"],
    "dia_raid_ticket": GOODS["raid_coin"] + at(24, 24, GEM, scale=0.42),
    "pass_ticket": GOODS["season_pass"] + SPARKLES,
    "Goods_Key": GOODS["dun_key"],
    "ico_post_link": GOODS["link_coin"],
    "ico_post_buff": GOODS["buff_coin"],
    "ico_post_event_pass": GOODS["event_pass"] + SPARKLES,
    **{
        f"ico_post_{code}": heap(GOODS[code], 3)
        for code in ("magic_stone", "soul_stone", "moon_stone", "artifact_coin", "artifact3_coin", "chip_coin", "roul_key")
    },
    "bossbox": m.chest(),
}

GRADES = {"D": QUIET, "C": "#d9a066", "B": GREEN, "A": BLUE, "S": VIOLET, "SS": CORAL, "L": GOLD}
OPENING_CRATES = {"normal": (BLUE, m.STEEL), "boss": (CORAL, GOLD), "boss2": (VIOLET, TEAL)}
CRATES = {
    "weapon": (CORAL, GOLD, at(0, 0, m.sword(), turn=30)),
    "armor": (BLUE, m.STEEL, m.shirt()),
    "hat": (GREEN, GOLD, HAT),
    "orora": (VIOLET, TEAL, AURA),
    "bonus": (m.ORANGE, m.PAPER, PLAY),
}


def rays(radius, color, count=12):
    """They are one shape, so that one fill fades them all from their common middle."""
    half = 90 / count
    wedges = (polygon([(0, 0), polar(radius, turn - half), polar(radius, turn + half)]) for turn in range(0, 360, 360 // count))
    return path("".join(wedges), aura(color), 0)


def crate_body(color, trim):
    return (
        oval(0, 41, 42, 5, INK + "60", 0)
        + box(-37, 2, 74, 38, 5, shaded(darker(color, 0.18)), 2)
        + line("M-35 15H35M-35 28H35", darker(color, 0.42), 1)
        + mirrored(box(22, 2, 8, 38, 1, shaded(trim), 1.6), disc(26, 10, 1.2, INK, 0), disc(26, 33, 1.2, INK, 0))
        + at(0, 21, path(star(4, 13, 7), shaded(trim), 1.6), disc(0, 0, 3.6, WHITE, 1.2))
    )


def crate_lid(color, trim):
    return (
        path("M-40 4V-8Q-40-24-24-24H24Q40-24 40-8V4Z", shaded(color), 2)
        + mirrored(path("M22-24H25L30-23V4H22Z", shaded(trim), 1.6))
        + box(-42, -2, 84, 8, 3, shaded(trim), 2)
        + shine("M-16-18H2", 2)
    )


def open_crate(color, trim, inside):
    light = rays(50, lighter(color, 0.5)) + glow(0, -8, 42, 42, lighter(color, 0.3), 0.8)
    crate = at(0, 8, box(-33, -4, 66, 10, 3, m.PAPER, 2), at(0, -22, inside, scale=0.56), crate_body(color, trim), scale=0.88)
    return icon(CRATE_SIZE, light, crate, at(0, 0, SPARKLES, scale=0.85))


def grade(name, color):
    size = 46 if len(name) == 1 else 34
    return icon(GRADE_SIZE, m.shield(color), lettering(0, size * 0.33, name, size, INK))


def package(color, *goods):
    left, top = -CARD_WIDTH / 2, -CARD_HEIGHT / 2
    ground = box(left, top, CARD_WIDTH, CARD_HEIGHT, 16, fade(darker(color, 0.4), darker(color, 0.78)), 0)
    light = rays(168, lighter(color, 0.6)) + glow(0, 0, 160, 160, color, 0.7)
    return centered(CARD_WIDTH, CARD_HEIGHT, ground, light, at(0, 0, *goods, SPARKLES, scale=3))


def fanned(left, middle, right):
    return at(-28, -6, left, turn=-20, scale=0.46) + at(28, -6, right, turn=20, scale=0.46) + at(0, -20, middle, scale=0.5)


def outfit(color, stars):
    """An agent's case, with a star for each rank."""
    rank = "".join(at((i - (stars - 1) / 2) * 17, 26, path(star(5, 8, 4), GOLD, 1.5)) for i in range(stars))
    return package(color, fanned(m.shirt(), m.sword(), HAT), box(-36, 6, 72, 38, 6, shaded(color), 2), shine("M-30 12H-16", 2), rank)


def supplies(color, *goods):
    return package(color, fanned(*(GOODS[code] for code in goods)), at(0, 6, crate_body(color, GOLD), scale=0.95))


def capsule_half(color, turn, *parts):
    return icon(CAPSULE_SIZE, at(0, 0, path("M-40 0A40 40 0 0 1 40 0Z", shaded(color), 2.2), *parts, turn=turn))


def soft(drawing):
    drawing.soft, drawing.group = True, "lights"
    return drawing


if __name__ == "__main__":
    drawings = {
        **{name: icon(PRODUCT_SIZE, glow(0, 0, 50, 50, BLUE, 0.4), at(0, 0, art, scale=0.9)) for name, art in PRODUCTS.items()},
        **{f"StoreGrade_{name}": grade(name, color) for name, color in GRADES.items()},
        **{f"crate_{kind}": open_crate(*look) for kind, look in CRATES.items()},
        **{f"box_{skin}": icon(OPENING_SIZE, crate_body(*look)) for skin, look in OPENING_CRATES.items()},
        **{f"lid_{skin}": icon(OPENING_SIZE, crate_lid(*look)) for skin, look in OPENING_CRATES.items()},
        "package_1": outfit(GREEN, 1),
        "package_2": outfit(BLUE, 2),
        "package_3": outfit(VIOLET, 3),
        "package_week": supplies(TEAL, "dun_key", "raid_coin", "chip_coin"),
        "package_month": supplies(CORAL, "moon_stone", "soul_stone", "link_coin"),
        "capsule_top": capsule_half(TEAL, 0, box(-42, -4, 84, 8, 4, shaded(GOLD), 2), shine("M-30-15A34 34 0 0 1-12-31", 3)),
        "capsule_bottom": capsule_half(VIOLET, 180, at(0, -20, path(star(5, 10, 5), m.PAPER, 0), turn=180)),
        "rays": soft(icon(500, rays(50, WHITE), glow(0, 0, 30, 30, WHITE, 0.8))),
        "halo": soft(icon(260, glow(0, 0, 50, 50, WHITE), faint(0.8, glow(0, 0, 50, 50, WHITE)))),
        "twinkle": icon(48, path(twinkle(48), WHITE, 0)),
    }
    publish(output_folder() / "atlas", "AtlasShop", drawings)
