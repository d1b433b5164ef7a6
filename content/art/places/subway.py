"""A platform between two tracks, after the last passenger has fled."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import grounds, hanok, look, pen, street
from ..scenery import motifs as m
from ..scenery.field import TILE, Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, circle, disc, fade, faint, glow, line, path
from ..scenery.street import LINE_GREEN, METAL

GRANITE = "#465273"
WARNING = "#b8964a"


def warning_strip(y):
    studs = "".join(disc(x, y + dy, 3.5, lighter(WARNING, 0.25), 0) for x in range(10, TILE, 20) for dy in (9, 23))
    return grounds.stripe(y, 32, WARNING) + studs


def station_sign(number, name, color):
    plate = box(-140, -32, 280, 64, 32, color) + box(-131, -24, 262, 48, 24, TEXT, 0)
    return (
        plate
        + disc(-105, 0, 19, color, 0)
        + pen.lettering(-105, 10, number, 28, WHITE)
        + pen.lettering(16, 12, name, 34, NIGHT)
    )


def newspaper():
    page = box(-34, -24, 68, 48, 2, "#a5b0cc", 3) + box(-26, -16, 22, 18, 0, "#66739c", 0)
    return pen.centered(
        90, 56, pen.squashed(0.7, at(0, 0, page, line("M4-14H26M4-3H26M-26 12H26", "#66739c", 3), turn=-16))
    )


def boarding_mark():
    arrow = path(street.ARROW, GOLD, 0)
    return pen.centered(200, 52, faint(0.4, pen.mirrored(at(72, 0, arrow)), at(0, 0, arrow, turn=180)))


def platform(its_look, color, stone, wall, *props):
    field, granite = Field(its_look), grounds.paving(stone, 2, 3, bond=0)
    guide = grounds.stripe(120, 26, color + "60") + line("M94 126l10 7l-10 7", WHITE + "70", 4)
    field.floor(
        "e g l n",
        e=grounds.marked(granite, warning_strip(30)),
        g=granite,
        l=grounds.marked(granite, guide),
        n=grounds.marked(granite, warning_strip(34)),
    )
    needles = at(0, 0, path(pen.star(4, 100, 30), lighter(stone, 0.06), 0), turn=45) + path(
        pen.star(4, 150, 34), lighter(stone, 0.16), 0
    )
    field.lay(
        "rose",
        grounds.emblem(stone, "#6f7da3", line(circle(180), color + "60", 16), needles, radius=230),
        field.along(-0.35, 9.6),
    )
    field.lay("boarding", boarding_mark(), field.along(0.6, 2.4, 1.2))
    field.lay("newspaper", newspaper(), field.along(-0.7, 7.9, -3.4) + field.along(-1.7, 9.1, 2.6))
    field.backdrop(wall, band(-12, 8, METAL, 4), *props)
    field.foreground(street.track(16), band(-112, -92, fade("#39436a", INK)), band(-124, -110, METAL, 3))
    return field


def city_hall():
    stowaway = path("M0 0C-2-64 72-64 70 0Z", VIOLET, 3) + m.eyes(32, -24, 11)
    signs = (station_sign("2", "시청", LINE_GREEN), street.sign("성수행 00:13", NIGHT, 30, GREEN))
    wall = (
        street.tiled_wall("#44587e")
        + band(-366, -342, darker(LINE_GREEN, 0.15))
        + every(960, signs[0], signs[1], signs[0], y=-354)
    )
    return platform(
        Look(),
        LINE_GREEN,
        GRANITE,
        wall + street.ceiling() + every(960, street.carriage()) + put(stowaway, 20, -1010, y=-131),
        every(960, street.pillar(LINE_GREEN, "2"), y=30, start=480),
        put(street.vending_machine(m.RED), -620, y=36, scale=0.8)
        + put(street.vending_machine("#4a86d8"), 1300, y=36, scale=0.8),
        put(street.seats(), 920, -960, y=40) + put(street.planter(), 590, -1330, y=38, scale=0.8),
    )


def platform_zero():
    panes = "".join(line(f"M0-200L{x} {y}", "#3a3050", 5) for x, y in ((-140, -340), (0, -400), (140, -340)))
    window = (
        at(0, -200, hanok.archway(380, 210, fade("#26306c", "#7a6cb0")))
        + panes
        + line("M-96-200a96 96 0 0 1 192 0", "#3a3050", 5)
    )
    wall = hanok.masonry(-1500, -540, 3000, 540, "#8a5058") + every(480, window, start=240, y=-30)
    trunks = (
        box(-56, -50, 112, 52, 8, pen.shaded(m.WOOD))
        + box(-40, -88, 84, 38, 8, pen.shaded(TEAL))
        + line("M-28-48V0M28-48V0M-10-90v-10h24v10", INK, 4)
    )
    return platform(
        Look(look.LAMPLIT, weather=look.MIST),
        BLUE,
        "#5c566c",
        wall + put(street.express("#3a62c8"), 240),
        at(0, -370, street.clock(70)) + put(station_sign("0", "서울역", "#3a62c8"), -960, 960, y=-330),
        put(street.lamp(), -760, 1300, y=30)
        + put(trunks, -900, 560, -1300, y=40)
        + put(street.bench(), -1100, 900, y=40),
        put(street.signpost(street.sign("0", "#3a62c8", 44)), 380, y=34),
    )


def ghost(size):
    sheet = path("M-44 0V-60a44 44 0 0 1 88 0V0l-15-14l-15 14l-14-14l-14 14l-15-14Z", "#e8fff8a0", 0)
    return at(0, 0, glow(0, -50, 110, 110, "#c8fff0", 0.5), sheet, m.eyes(-6, -62, 14, 9), scale=size)


def ghost_platform():
    tunnel = hanok.archway(420, 320, "#39436a") + hanok.archway(360, 290, fade("#04060e", INK))
    web = line(
        "M0 0L150 0M0 0L120 84M0 0L60 136"
        "M110 0Q84 30 88 62Q56 66 44 100Q24 90 0 112M60 0Q46 16 48 34Q30 36 24 54Q12 50 0 60",
        TEXT + "90",
        2,
    )
    boards = at(0, -70, box(-200, -13, 400, 26, 2, m.WOOD), turn=8) + at(
        0, -90, box(-200, -13, 400, 26, 2, m.WOOD), turn=-11
    )
    stains = every(360, path("M-40-440v130q10 20 20 0v-50q10-20 20 0v110q12 20 24 0v-190Z", INK + "40", 0), start=70)
    return platform(
        Look(look.GHOSTLY, weather=look.FIREFLIES),
        GOLD,
        "#3c4460",
        street.tiled_wall("#4a5670")
        + stains
        + every(960, tunnel)
        + put(boards, -960, 960)
        + street.ceiling(light="#4a7a70"),
        "".join(
            at(x, y, glow(0, 0, 30, 20, CORAL), disc(-12, 0, 5, GOLD, 0), disc(12, 0, 5, GOLD, 0))
            for x, y in ((90, -190), (-930, -210), (1010, -180))
        ),
        at(0, -372, street.sign("11-3 신설동", "#a8a890", 34, NIGHT), turn=-7),
        every(960, street.pillar("#6a6a50") + at(42, -430, web), y=30, start=480),
        put(ghost(1), -60, 700, y=-70) + put(ghost(0.7), -680, 300, 1270, y=-190),
        put(street.wet_floor_sign(), -330, 1200, y=44) + put(street.cone(), 340, -760, y=44),
    )


PLACES = {2: city_hall, 20: platform_zero, 23: ghost_platform}
