"""AtlasMainUI: the icons of the HUD's buttons and of its menu."""

from palette import BLUE, CORAL, DUSK, GOLD, GREEN, INK, QUIET, TEAL, TEXT, VIOLET, darker, lighter

from . import motifs as m
from .pen import (
    WHITE,
    around,
    at,
    box,
    circle,
    cord,
    disc,
    glow,
    icon,
    line,
    mirrored,
    oval,
    path,
    polar,
    polygon,
    shaded,
    shine,
)

SIZE = 72
ATTACK_SIZE = 132

COG = polygon(
    polar(radius, 45 * tooth + offset)
    for tooth in range(8)
    for radius, offset in ((32, -15), (43, -9), (43, 9), (32, 15))
)

ICONS = {
    "boss": mirrored(path("M12-26Q30-28 34-45Q50-22 30-6Z", m.PAPER))
    + path("M-34 4A34 34 0 0 1 34 4Q34 20 22 25V41H-22V25Q-34 20-34 4Z", shaded(CORAL))
    + mirrored(path("M6 6L25-4Q27 14 14 14Q7 14 6 6Z", INK, 0), line("M8 30V40")),
    "auto": around(2, cord("M-33-6A33 33 0 0 1 18-27", TEAL, 9), path("M30-42L38-10L6-15Z", TEAL))
    + path("M-8-13L14 0L-8 13Z", WHITE),
    "chat": path("M-26-35H26Q43-35 43-18V6Q43 23 26 23H-2L-24 41V23Q-43 23-43 6V-18Q-43-35-26-35Z", shaded(TEXT))
    + "".join(disc(x, -6, 6, DUSK, 0) for x in (-20, 0, 20)),
    "sleep": path(m.MOON, shaded(GOLD)) + cord("M18-34H38L18-12H38", TEXT, 5, 3),
    "stats": box(-40, 12, 22, 29, 4, shaded(BLUE))
    + box(-12, -6, 22, 47, 4, shaded(TEAL))
    + path("M17 41V-16H6L28-43L48-16H39V41Z", shaded(GREEN)),
    "skill": m.book(VIOLET, at(0, 0, m.bolt(), scale=0.55)),
    "equipment": m.shield() + at(0, 0, m.sword(), turn=40, scale=0.85),
    "stage": path("M-43-18L-15-26L15-18L43-26V33L15 41L-15 33L-43 41Z", shaded(GREEN))
    + path("M-15-24L15-16V39L-15 31Z", m.PAPER + "a0", 0)
    + path("M0 18C-34-18-18-44 0-44C18-44 34-18 0 18Z", shaded(CORAL))
    + disc(0, -23, 7, WHITE, 3),
    "dungeon": path("M-40 41V-4A40 40 0 0 1 40-4V41Z", shaded(QUIET))
    + "".join(at(0, -4, line("M0-39V-26", INK, 3), turn=turn) for turn in range(-90, 91, 36))
    + path("M-24 41V-2A24 24 0 0 1 24-2V41Z", darker(TEAL, 0.55))
    + glow(0, 12, 23, 30, TEAL)
    + line("M0 12a4 4 0 0 1 8 0a9 10 0 0 1-18 0a13 15 0 0 1 22-11", WHITE, 3),
    "town": box(-29, -4, 58, 44, 3, shaded(m.PAPER))
    + path("M-22-34H22Q28-14 46-14Q42 2 26 2H-26Q-42 2-46-14Q-28-14-22-34Z", shaded("#6578b8"))
    + box(-27, -40, 54, 10, 5, QUIET)
    + box(-11, 13, 22, 27, 3, CORAL),
    "shop": box(-34, -10, 68, 50, 4, shaded(m.PAPER))
    + box(-24, 11, 24, 17, 2, BLUE, 3)
    + box(8, 11, 17, 29, 2, m.WOOD, 3)
    + "".join(
        path(f"M{x * 0.8} -38h17.6L{x + 22}-10a11 11 0 0 1-22 0Z", WHITE if x % 44 else CORAL)
        for x in range(-44, 44, 22)
    ),
    "quest": box(-33, -36, 66, 79, 8, shaded(m.WOOD))
    + box(-24, -27, 48, 61, 3, m.PAPER, 0)
    + box(-15, -44, 30, 17, 5, m.STEEL)
    + line("M-14 4L-3 16L16-10", darker(GREEN), 9),
    "pass": m.ticket(GOLD, m.sparkle(0, 0, 20)),
    "mail": box(-42, -30, 84, 62, 8, shaded(TEXT)) + line("M-39-26L0 7L39-26") + disc(0, 6, 10, CORAL, 3),
    "ranking": m.trophy(),
    "book": path("M0-24Q-20-38-45-30V32Q-20 26 0 38Q20 26 45 32V-30Q20-38 0-24Z", shaded(m.PAPER))
    + line("M0-24V36M11-12L34-16M11 2L34-2M11 16L26 13", m.WOOD, 3)
    + path("M-37 13C-38-20-8-18-9 15Z", GREEN, 3)
    + m.eyes(-23, 3, 5, 4),
    "pet": path("M0-2C16-2 20 12 30 22C38 40 16 42 0 36C-16 42-38 40-30 22C-20 12-16-2 0-2Z", shaded(m.ORANGE))
    + mirrored(oval(14, -26, 11, 15, lighter(m.ORANGE)), at(35, -4, oval(0, 0, 9, 13, lighter(m.ORANGE)), turn=20)),
    "opening": cord("M-6-4V-22A17 17 0 0 0-40-22V-14", m.STEEL, 8)
    + box(-20, -6, 60, 48, 9, shaded(GOLD))
    + disc(10, 13, 7, INK, 0)
    + line("M10 14V29", INK, 6)
    + m.sparkle(28, -28, 15),
    "crafting": path("M-44 4H40V16Q20 18 18 28L30 42H-24L-12 28Q-14 20-26 18Q-40 16-44 4Z", shaded(QUIET))
    + at(2, -24, box(-4, -5, 46, 10, 4, m.WOOD), box(-22, -17, 24, 34, 5, shaded(m.STEEL)), turn=-20)
    + m.sparkle(-34, -14, 10, GOLD),
    "costume": m.shirt(m.PINK) + m.sparkle(30, 26, 14, GOLD),
    "attendance": box(-38, -33, 76, 74, 9, shaded(TEXT))
    + path("M-38-10V-24Q-38-33-29-33H29Q38-33 38-24V-10Z", CORAL)
    + mirrored(cord("M19-41V-27", m.STEEL, 6, 3))
    + line("M-15 15L-4 26L17 3", darker(GREEN), 9),
    "roulette": disc(0, 3, 41, GOLD)
    + at(0, 3, around(4, path("M0 0V-33A33 33 0 0 1 23-23Z", CORAL, 2), path("M0 0L23-23A33 33 0 0 1 33 0Z", TEXT, 2)))
    + disc(0, 3, 8, GOLD, 3)
    + path("M-10-45H10L0-25Z", TEAL),
    "dice": at(
        0,
        0,
        box(-34, -34, 68, 68, 14, shaded(TEXT)),
        around(4, disc(17, 17, 6.5, DUSK, 0)),
        disc(0, 0, 7.5, CORAL, 0),
        turn=14,
    ),
    "event_quest": m.gift(CORAL, GOLD),
    "event": box(-24, 8, 16, 32, 5, QUIET)
    + path("M-42-14H-18L22-36V32L-18 12H-42Z", shaded(m.ORANGE))
    + line("M-18-13V11")
    + cord("M34-14Q42-2 34 10", GOLD, 5, 3),
    "damage_meter": disc(0, 0, 41, shaded(CORAL)) + disc(0, 0, 27, TEXT, 0) + disc(0, 0, 14, CORAL, 0)
    + at(12, -12, m.sword(), turn=225, scale=0.7),
    "chat_block": disc(0, 0, 36, TEXT, 0)
    + "".join(disc(x, 0, 6, DUSK, 0) for x in (-18, 0, 18))
    + cord(circle(36) + "M-25-25L25 25", CORAL, 8, 3),
    "save": path("M-24 30A20 20 0 0 1-28-9A28 28 0 0 1 26-14A22 22 0 0 1 24 30Z", shaded(BLUE))
    + path("M-8 40V16H-20L0-8L20 16H8V40Z", WHITE),
    "settings": path(COG + circle(14), shaded(QUIET)) + shine("M-22-9A24 24 0 0 1-9-22"),
}


def drawings():
    return {
        "attack": icon(ATTACK_SIZE, at(0, 0, m.sword(), turn=45)),
        **{name: icon(SIZE, svg) for name, svg in ICONS.items()},
    }
