"""The modern city: street furniture, signs, shops, vehicles and trains. All stand on their origin."""

import random

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from . import motifs as m
from . import outdoors, pen
from .field import WINDOW_LIGHT, band, every, prop
from .pen import WHITE, at, box, disc, fade, glow, line, oval, path, shaded

IRON = "#46548a"
METAL = "#93a2c6"
NEON = "#d4f0ff"
GLASS = "#263a78"
LINE_GREEN = "#3fb56f"
BRIGHT = (CORAL, GOLD, GREEN, BLUE, VIOLET, m.PINK, TEAL)
ARROW = "M0-22L20 0H8V20H-8V0H-20Z"


def sign(text, color, size=34, ink=WHITE):
    """Around its origin."""
    width = size * (1.1 + sum(0.95 if ord(letter) > 255 else 0.55 for letter in text))
    return box(-width / 2, -size * 0.85, width, size * 1.7, 8, color) + pen.lettering(
        0, round(size * 0.36), text, size, ink
    )


def neon_sign(text, color, size=36):
    return glow(0, 0, size * (1.4 + len(text) * 0.6), size * 2, color, 0.55) + sign(text, NIGHT, size, lighter(color))


def signpost(board, height=200):
    return box(-5, -height, 10, height + 2, 3, IRON) + at(0, -height, board)


def railing(y=0, color="#8fa2cc"):
    """Right across."""
    rails = band(y - 53, y - 46, darker(color, 0.15), 2.5) + band(y - 27, y - 20, darker(color, 0.15), 2.5)
    return rails + every(120, box(-6, -62, 12, 66, 4, color, 3), y=y, start=60)


def tiled_wall(color, top=-540):
    """Right across."""
    joints = every(80, line(f"M0 0V{top}", INK + "30", 2)) + "".join(
        band(y, y + 2, INK + "30") for y in range(top, 0, 40)
    )
    return band(top, 0, fade(darker(color, 0.35), color)) + joints


def ceiling(y=-440, light=NEON):
    """Right across."""
    tube = glow(0, 24, 220, 80, light, 0.4) + box(-110, -4, 220, 15, 7, lighter(light), 3)
    return band(-550, y, "#1c2446", 4) + band(y - 60, y - 46, "#39436a", 3) + every(480, tube, y=y, start=240)


def pillar(color, badge=""):
    shaft = box(-42, -560, 84, 556, 4, fade("#8d9bc4", "#a9b6d6"), 5) + box(18, -558, 22, 552, 0, INK + "28", 0)
    number = disc(0, -216, 27, TEXT) + pen.lettering(0, -204, badge, 34, darker(color)) if badge else ""
    return shaft + box(-42, -236, 84, 40, 0, color) + number + box(-50, -28, 100, 34, 6, shaded("#4a5788"), 5)


def office(width, height, color, light=WINDOW_LIGHT):
    dice, left = random.Random(width + height), -width / 2
    svg = box(left, -height, width, height, 4, fade(lighter(color, 0.1), darker(color)))
    for y in range(20 - height, -30, 36):
        for x in range(14, width - 34, 38):
            svg += box(left + x, y, 28, 22, 3, light + dice.choice(("18", "18", "70", "d0")), 0)
    return svg


def shop(name, color, *wares):
    """320 wide. The wares are drawn around their origin, like motifs, and stand on its shelves in turn."""
    shelves = "".join(
        at(-104 + 52 * column, -140 + 62 * row, wares[(column + 2 * row) % len(wares)], scale=0.52)
        for row in range(2)
        for column in range(5)
    )
    awning = "".join(
        path(f"M{x}-212h30v22a15 15 0 0 1-30 0Z", WHITE if x % 60 else color, 3) for x in range(-150, 150, 30)
    )
    return (
        box(-156, -284, 312, 284, 4, darker(color, 0.55))
        + box(-140, -200, 280, 156, 4, fade("#fff0c4", "#e0b070"))
        + line("M-138-114H138M-138-52H138", m.WOOD, 5)
        + shelves
        + awning
        + at(0, -248, sign(name, darker(color, 0.2), 30))
    )


def wheels(*xs, radius=24):
    return "".join(
        disc(x, 4 - radius, radius, "#232b4c", 5) + disc(x, 4 - radius, radius * 0.4, m.STEEL, 0) for x in xs
    )


def car(color):
    body = path("M-130-18V-56Q-128-72-90-76L-58-118H50L88-76Q130-72 132-50V-18Z", shaded(color), 5)
    panes = path("M-72-78L-50-108H-8V-78ZM2-78V-108H44L70-78Z", GLASS, 3)
    lamps = box(-130, -62, 18, 13, 4, m.PAPER, 3) + box(118, -60, 14, 13, 4, CORAL, 3)
    return prop(280, 126, 136, body, panes, lamps, wheels(-76, 78))


def bus(color, destination):
    panes = "".join(box(x, -164, 70, 66, 8, fade("#fff0c4", "#eec078"), 3) for x in range(-158, 200, 80))
    door = box(-240, -164, 68, 138, 5, fade("#fff0c4", "#eec078"), 3) + line("M-206-164V-26", INK, 3)
    body = box(-260, -190, 520, 170, 22, shaded(color), 5) + box(-166, -84, 424, 10, 0, WHITE, 0)
    return prop(
        540,
        226,
        264,
        body,
        panes,
        door,
        at(20, -194, sign(destination, NIGHT, 24, m.ORANGE)),
        wheels(-120, 170, radius=30),
    )


def carriage(stripe=LINE_GREEN, light="#fff0c4"):
    """960 long, so that three fill a backdrop."""

    def window(x, width):
        straps = "".join(f"M{at_x} -216v20m0 0a7 7 0 1 0 .1 0" for at_x in range(x + 30, x + width - 20, 38))
        return box(x, -220, width, 90, 14, fade(light, darker(light, 0.2))) + line(straps, INK + "70", 3)

    doors = "".join(box(x, -238, 76, 236, 4, shaded("#a9b6d6")) + window(x + 15, 46) for x in (-316, -240, 164, 240))
    body = box(-472, -284, 944, 284, 30, fade("#c3cde6", "#7785ae"), 5) + box(-470, -112, 940, 28, 0, stripe, 0)
    return (
        body
        + line("M-440-266H440M-440-254H440", "#8f9cc2", 3)
        + doors
        + window(-446, 104)
        + window(-134, 268)
        + window(342, 104)
    )


def express(stripe, body="#dfe6f8", light="#fff0c4"):
    """A long-nosed train, its nose at the left. It reaches 900 to either side."""
    hull = path("M-900-20Q-900-60-780-110Q-640-230-480-230H820Q900-230 900-150V-20Z", shaded(body), 5)
    panes = "".join(box(x, -186, 84, 54, 16, fade(light, darker(light, 0.2))) for x in range(-440, 780, 110))
    cab = path("M-730-126Q-640-200-530-204V-150Q-640-146-730-126Z", GLASS)
    lamp = glow(-850, -62, 130, 60, light, 0.8) + oval(-838, -62, 22, 9, WHITE, 3)
    return (
        wheels(-640, -560, 0, 80, 680, 760)
        + hull
        + path("M-800-70Q-640-112-480-112H897V-80H-480Q-640-80-800-70Z", stripe, 0)
        + panes
        + cab
        + lamp
    )


def track(y=0):
    """Right across; 110 high."""
    sleepers = every(60, box(-14, -88, 28, 84, 3, "#4a3f54", 3), y=y)
    return band(y - 110, y + 4, "#1e2544") + sleepers + band(y - 76, y - 66, METAL, 3) + band(y - 30, y - 20, METAL, 3)


def clock(radius, rim=GOLD):
    """Around its origin."""
    marks = pen.around(12, line("M0-78V-66", INK, 4))
    face = (
        disc(0, 0, 100, shaded(rim))
        + disc(0, 0, 86, m.PAPER)
        + marks
        + line("M-6-46L0 0L-30-54", INK, 7)
        + disc(0, 0, 7, rim, 3)
    )
    return at(0, 0, face, scale=radius / 100)


def parasol(color):
    canopy = path("M-96-150Q0-236 96-150Z", shaded(color)) + path("M-34-150Q-22-186 0-193Q22-186 34-150Z", WHITE, 3)
    return prop(204, 200, 84, box(-4, -152, 8, 152, 3, METAL, 3), box(-52, -62, 104, 12, 5, WHITE), canopy)


def cone():
    return (
        path("M-20-4L-6-60H6L20-4Z", shaded(m.ORANGE), 3)
        + path("M-14-24L-10-40H10L14-24Z", WHITE, 0)
        + box(-27, -7, 54, 9, 3, m.ORANGE, 3)
    )


def lamp():
    head = path("M-21-270H21L14-228H-14Z", fade(WHITE, WINDOW_LIGHT)) + path("M-29-268Q0-304 29-268Z", IRON)
    post = box(-5, -230, 10, 220, 3, IRON) + path("M-15 2L-10-42H10L15 2Z", shaded(IRON))
    return prop(160, 330, 34, glow(0, -250, 80, 80, WINDOW_LIGHT, 0.7), post, head)


def bench():
    frame = pen.mirrored(box(58, -84, 10, 86, 3, IRON))
    planks = "".join(box(-80, y, 160, 16, 5, shaded("#b9814f")) for y in (-88, -69)) + box(
        -86, -44, 172, 20, 6, shaded("#cf9860")
    )
    return prop(190, 94, 92, frame, planks)


def tent(color):
    return prop(
        250,
        146,
        122,
        path("M-110 4C-100-90-50-138 0-138C50-138 100-90 110 4Z", shaded(color), 5),
        line("M0-136Q-62-90-70 2M0-136Q62-90 70 2", darker(color), 4),
        path("M-42 4Q-34-66 0-90Q34-66 42 4Z", fade(m.ORANGE, m.PAPER)),
    )


def snack_truck():
    awning = "".join(path(f"M{x}-196h30v30a15 15 0 0 1-30 0Z", WHITE if x % 60 else CORAL) for x in range(-150, 60, 30))
    cups = "".join(box(x, -108, 22, 22, 4, color, 3) for x, color in ((-118, CORAL), (-84, GREEN), (-6, m.ORANGE)))
    return prop(
        380,
        220,
        186,
        path("M-170-24V-190Q-170-212-148-212H80V-160H124Q150-150 172-92V-24Z", shaded("#4fb8b0"), 5),
        path("M92-144H120Q138-134 150-96H92Z", "#263a78"),
        box(-138, -170, 186, 84, 4, fade(GOLD, m.PAPER)),
        cups,
        awning,
        box(-150, -88, 210, 13, 5, m.WOOD),
        pen.mirrored(disc(104, -20, 28, "#232b4c", 5), disc(104, -20, 11, m.STEEL, 0)),
        disc(162, -64, 8, m.PAPER, 3),
    )


def seats():
    shells = "".join(
        box(x, -92, 54, 52, 14, shaded(m.ORANGE)) + box(x - 2, -48, 58, 20, 8, lighter(m.ORANGE, 0.2))
        for x in (-89, -27, 35)
    )
    return prop(210, 98, 102, pen.mirrored(box(58, -30, 10, 32, 3, METAL)), box(-92, -34, 184, 11, 4, METAL), shells)


def vending_machine(color):
    tins = (CORAL, GOLD, GREEN, BLUE, VIOLET)
    shelves = "".join(
        box(-42 + 22 * column, -196 + 38 * row, 14, 26, 4, tins[(column + 2 * row) % len(tins)], 2)
        for row in range(3)
        for column in range(4)
    )
    return prop(
        170,
        232,
        82,
        box(-64, -226, 128, 230, 12, shaded(color), 5),
        box(-52, -208, 104, 124, 6, fade(WHITE, NEON)),
        shelves,
        box(-44, -42, 88, 26, 5, NIGHT, 3),
        box(20, -72, 28, 18, 3, TEAL, 3),
        line("M-44-63H0", WHITE + "b0", 6),
    )


def route_map():
    routes = line("M-70-112L-20-162H70", m.ORANGE, 5) + line("M-60-176L10-106H68", BLUE, 5)
    loop = line("M-34-168H34a26 26 0 0 1 0 52H-34a26 26 0 0 1 0-52", LINE_GREEN, 7) + disc(-22, -168, 7, CORAL, 2)
    return prop(
        210,
        212,
        96,
        pen.mirrored(box(66, -90, 12, 92, 3, METAL)),
        box(-96, -206, 192, 128, 12, METAL, 5),
        box(-86, -196, 172, 108, 6, TEXT, 0),
        routes,
        loop,
    )


def planter():
    leaves = outdoors.foliage(((-28, -62, 24), (0, -84, 32), (30, -62, 23)), outdoors.LEAF)
    return prop(
        130, 124, 62, leaves, path("M-46-46H46L38 4H-38Z", shaded(METAL)), box(-52, -52, 104, 15, 5, lighter(METAL))
    )


def wet_floor_sign():
    return prop(
        90, 96, 42, path("M-32 2L-20-90H20L32 2H18L15-14H-15L-18 2Z", shaded(GOLD)), line("M0-68V-48M0-34v.1", INK, 8)
    )
