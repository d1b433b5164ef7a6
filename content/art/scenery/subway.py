"""A station of the green line after the last passenger has fled: a wide platform between two tracks."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from . import motifs as m
from . import outdoors, pen
from .field import BACKDROP_WIDTH, TILE, Field, Material, both_sides, prop, slabs, strew
from .pen import WHITE, at, box, circle, cord, disc, fade, faint, glow, line, oval, path, shaded

PLAN = """
    eeeeeeeeeeeeeeeeeeeeeeee
    ........................
    ........................
    llllllllllllllllllllllll
    ........................
    ..xxxxx..........xxxxx..
    ..xxxxx..xxxxxx..xxxxx..
    .........xxxxxx.........
    .........xxxxxx.........
    ..xxxxx..xxxxxx..xxxxx..
    ..xxxxx..........xxxxx..
    ........................
    llllllllllllllllllllllll
    ........................
    ........................
    EEEEEEEEEEEEEEEEEEEEEEEE
    tttttttttttttttttttttttt
"""
GRANITE = ("#465273", "#4a5678", "#434f70")
LINE_GREEN = "#3fb56f"
METAL = "#93a2c6"
NEON = "#d4f0ff"
WARNING = "#c9a040"


def granite(dice):
    grains = strew(dice, 22, (5, 5, 195, 195), lambda: disc(0, 0, 1.6, dice.choice((WHITE + "18", INK + "28")), 0))
    return slabs(dice, 2, 3, GRANITE, "#394463") + grains


def inlay(_, ends):
    diamonds = "".join(path(f"M{x} {y}l50-33l50 33l-50 34Z", "#3b5570", 0) for x in (0, 100) for y in (33, 100, 167))
    sides = {"N": "M0 0H200", "E": "M200 0V200", "S": "M0 200H200", "W": "M0 0V200"}
    border = "".join(sides[side] for side in ends)
    return box(0, 0, TILE, TILE, 0, "#344a66", 0) + diamonds + line(border, "#6f7da3", 24)


def guide_line(dice):
    return (
        granite(dice) + box(0, 82, TILE, 36, 0, darker(LINE_GREEN, 0.3), 0) + line("M92 91l12 9l-12 9", WHITE + "90", 5)
    )


def warning_strip(y):
    studs = "".join(disc(x, y + dy, 4, lighter(WARNING, 0.3), 0) for x in range(10, TILE, 20) for dy in (11, 27, 43))
    return box(0, y, TILE, 54, 0, WARNING, 0) + studs + line(f"M0 {y}v54M100 {y}v54M200 {y}v54", darker(WARNING), 2)


def far_edge(dice):
    return granite(dice) + box(0, 0, TILE, 60, 0, fade(INK + "90", INK + "00"), 0) + warning_strip(70)


def near_edge(dice):
    return granite(dice) + warning_strip(100) + box(0, 178, TILE, 22, 0, METAL, 0)


def track(dice):
    gravel = strew(dice, 40, (4, 50, 196, 196), lambda: oval(0, 0, 4, 3, "#323a5c", 0))
    sleepers = "".join(box(x, 66, 30, 124, 3, "#4a3f54", 3) for x in (10, 77, 143))
    wall = box(0, 0, TILE, 46, 0, fade("#39436a", INK), 0)
    return (
        box(0, 0, TILE, TILE, 0, "#1e2544", 0) + gravel + sleepers + cord("M-9 92H209M-9 162H209", METAL, 7, 3) + wall
    )


def station_sign():
    return (
        box(-150, -34, 300, 68, 34, LINE_GREEN)
        + box(-141, -26, 282, 52, 26, TEXT, 0)
        + disc(-113, 0, 20, LINE_GREEN, 0)
        + pen.lettering(-113, 10, "2", 28, WHITE)
        + pen.lettering(-44, 12, "시청", 34, NIGHT)
        + pen.lettering(62, 9, "City Hall", 24, NIGHT)
    )


def departure_board():
    return (
        box(-150, -34, 300, 68, 8, NIGHT)
        + pen.lettering(-60, 11, "성수행", 30, GREEN)
        + pen.lettering(72, 11, "00:13", 30, m.ORANGE)
    )


def carriage(passenger):
    def window(x, width):
        straps = "".join(
            line(f"M{sx} 300v20m0 0a7 7 0 1 0 .1 0", "#8a7a66", 3) for sx in range(x + 30, x + width - 20, 38)
        )
        return box(x, 296, width, 96, 14, fade("#fff0c4", "#eec078")) + straps

    doors = "".join(box(x, 276, 76, 260, 4, shaded("#a9b6d6")) + window(x + 15, 46) for x in (164, 240, 644, 720))
    body = box(8, 222, 944, 330, 30, fade("#c3cde6", "#7785ae"), 5) + box(10, 412, 940, 30, 0, LINE_GREEN, 0)
    roof = line("M40 244H920M40 258H920", "#8f9cc2", 3)
    return body + roof + doors + window(34, 104) + window(346, 268) + window(822, 104) + passenger


def platform_wall(sign, passenger=""):
    joints = "".join(f"M0 {y}h960" for y in range(60, 540, 40)) + "".join(f"M{x} 60v480" for x in range(0, 961, 80))
    wall = box(0, 0, BACKDROP_WIDTH, 540, 0, fade("#44587e", "#1c2446"), 0) + line(joints, INK + "40", 2)
    ceiling = box(-9, -9, 980, 73, 0, "#1c2446") + cord("M-9 22h980", "#39436a", 12, 3)
    tubes = "".join(glow(x, 84, 220, 80, NEON, 0.4) + box(x - 110, 58, 220, 15, 7, WHITE, 3) for x in (240, 720))
    band = box(0, 138, BACKDROP_WIDTH, 24, 0, darker(LINE_GREEN, 0.15), 0)
    return wall + band + ceiling + tubes + at(480, 150, sign) + carriage(passenger) + box(-9, 520, 980, 30, 0, METAL)


def sign_view():
    return platform_wall(station_sign())


def board_view():
    stowaway = path("M500 390C498 326 572 326 570 390Z", VIOLET, 3) + m.eyes(532, 366, 11)
    return platform_wall(departure_board(), stowaway)


def compass_rose():
    rings = (
        disc(0, 0, 270, "#6f7da3", 0) + disc(0, 0, 258, "#2e405e", 0) + line(circle(214), darker(LINE_GREEN, 0.3), 20)
    )
    stops = pen.around(12, disc(0, -214, 17, "#9aa8c8", 0), disc(0, -214, 8, "#2e405e", 0))
    needles = at(0, 0, path(pen.star(4, 120, 36), "#4c6088", 0), turn=45) + path(pen.star(4, 180, 40), "#6f7da3", 0)
    return pen.centered(544, 304, pen.squashed(0.55, rings, stops, needles))


def boarding_mark():
    arrow = path("M0-22L20 0H8V20H-8V0H-20Z", GOLD, 0)
    return pen.centered(200, 52, faint(0.6, pen.mirrored(at(72, 0, arrow)), at(0, 0, arrow, turn=180)))


def newspaper():
    page = box(-34, -24, 68, 48, 2, "#a5b0cc", 3) + box(-26, -16, 22, 18, 0, "#66739c", 0)
    return pen.centered(
        90, 56, pen.squashed(0.7, at(0, 0, page, line("M4-14H26M4-3H26M-26 12H26", "#66739c", 3), turn=-16))
    )


def pillar():
    joints = line("".join(f"M-44 {y}H44" for y in range(-290, -30, 36)), INK + "28", 2)
    return prop(
        150,
        350,
        72,
        box(-46, -330, 92, 326, 4, fade("#b9c5e2", "#7d8bb4"), 5),
        box(20, -328, 24, 322, 0, INK + "28", 0),
        joints,
        box(-46, -236, 92, 40, 0, LINE_GREEN),
        disc(0, -216, 27, TEXT),
        pen.lettering(0, -204, "2", 34, darker(LINE_GREEN)),
        box(-54, -28, 108, 34, 6, shaded("#4a5788"), 5),
        box(-56, -346, 112, 24, 6, shaded("#4a5788"), 5),
        box(-38, -320, 76, 8, 4, WHITE, 0),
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


def build():
    field = Field("AtlasSubway")
    materials = {
        ".": Material(granite, 4),
        "x": Material(inlay, bordered=True),
        "l": Material(guide_line),
        "e": Material(far_edge),
        "E": Material(near_edge),
        "t": Material(track),
    }
    field.floor(PLAN, materials)
    field.backdrop(sign_view, board_view, sign_view, board_view, sign_view)
    field.lay("rose", compass_rose(), [(0, 0)])
    field.lay("boarding", boarding_mark(), [(1.2 + 2.4 * door, y) for door in range(-5, 5) for y in (7.15, -7.3)])
    field.lay(
        "newspaper",
        newspaper(),
        [(-3.6, -0.9), (2.2, 3.3), (6.1, -3.4), (-8.5, 5.6), (-1.3, -5.8), (8.2, 0.4), (3.6, 6.3)],
    )

    pillars = both_sides(
        (4, 0.7), (4, -3.7), (10.9, 0.7), (10.9, -3.7), (2.4, 5.2), (7.2, 5.2), (2.4, -6.7), (7.2, -6.7)
    )
    field.light("#78b4d8", pillars)
    field.stand("pillar", pillar(), pillars)
    field.stand(
        "seats",
        seats(),
        both_sides((6.2, 2.2), (8.6, 2.2), (7.5, -1.9), (1.4, 2.3), (1.8, -3.6), (4.8, 5.3), (4.8, -6.6)),
    )
    field.stand("red_machine", vending_machine(m.RED), [(-10.5, 3), (10.5, -1.6), (-10.5, -6.2), (10.7, 5.6)])
    field.stand("blue_machine", vending_machine("#4a86d8"), [(-11.2, 3), (11.2, -1.6), (10.6, -6.2), (-10.7, -1.6)])
    field.stand("routes", route_map(), [(7.4, 2.3), (-7.4, 2.3), (0, -3.9), (10.8, 3)])
    field.stand("plant", planter(), both_sides((2.3, 2.3), (8.4, -1.9), (6.6, -1.9), (11.3, -6.6)))
    field.stand("wet_floor", wet_floor_sign(), [(3.5, -1.5), (-0.6, 5.9), (-5.2, -0.3), (0.7, -6.2)])
    return field
