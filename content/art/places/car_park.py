"""An open car park at night, with the cars left along its far side."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, TEXT, VIOLET

from ..scenery import grounds, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, fade, glow, line, oval, path, shaded
from ..scenery.street import IRON, NEON

MASTS = (-1080, -420, 620)


def lot(its_look, paint, cars, *parts, heavens=""):
    """`cars` gives the colour of the car at each place."""
    field, asphalt = Field(its_look), grounds.asphalt()
    stopper = box(50, 0, 100, 12, 4, paint + "50", 0)
    field.floor(
        "f a a n",
        f=grounds.marked(asphalt, line("M3 0V170M0 170H200", paint + "48", 6)),
        a=asphalt,
        n=grounds.marked(asphalt, line("M3 200V4M0 4H200", paint + "48", 6), at(0, 110, stopper)),
    )
    arrow = pen.squashed(0.5, at(0, 0, path(street.ARROW, paint + "38", 0), turn=90, scale=4))
    field.lay("arrow", pen.centered(190, 90, arrow), field.along(-0.8, 6, 3))
    field.lay(
        "letter",
        pen.centered(
            240,
            120,
            pen.squashed(0.5, line(pen.circle(110), paint + "38", 10), pen.lettering(0, 56, "P", 150, paint + "38")),
        ),
        field.along(-0.8, 6),
    )
    field.lay("oil", grounds.puddle(INK), field.along(-0.05, 7.3, -2.2))
    field.light("#78b4d8", *MASTS)
    mast = (
        box(-5, -340, 10, 344, 3, IRON)
        + glow(0, -336, 130, 90, NEON, 0.6)
        + box(-56, -354, 112, 20, 6, IRON)
        + box(-48, -338, 96, 8, 3, WHITE, 0)
    )
    parked = "".join(put(street.car(color), x, y=50, scale=0.9, flip=x % 3 == 0) for x, color in cars.items())
    field.backdrop(*parts, put(mast, *MASTS, y=16), parked, heavens=heavens)
    field.foreground(
        band(-34, 6, "#8d9bc4", 4),
        every(120, path("M0-32h50l-24 36h-50Z", GOLD, 0)),
        put(street.cone(), -1000, -300, -230, 640, 1260, y=-26),
    )
    return field


def noodle_lot():
    steam = line("M-14-44q-12-14 0-26t0-26M14-44q-12-14 0-26t0-26", WHITE + "b0", 4)
    cup = path("M-34-30H34L24 36H-24Z", m.PAPER) + box(-30, -6, 60, 18, 0, m.RED, 0) + oval(0, -30, 34, 10, m.ORANGE)
    store = put(street.shop("편의점", GREEN, cup, m.gift(BLUE, WHITE)), -156) + put(
        street.shop("한강 라면", m.ORANGE, cup), 156
    )
    flyover = (
        every(720, box(-40, -330, 80, 270, 4, shaded("#4a5788")), start=-620)
        + band(-376, -322, shaded("#5c6a9c"), 4)
        + street.railing(-376, "#66739c")
    )
    return lot(
        Look(),
        TEXT,
        {-1270: BLUE, -880: TEXT, -600: CORAL, 800: GOLD, 1090: TEAL},
        outdoors.city(-140, 100) + outdoors.water(-140, 0) + flyover + outdoors.hedge(outdoors.LEAF),
        glow(100, -100, 520, 260, GOLD, 0.4) + put(store, 100, y=14, scale=0.9) + at(100, -286, cup, steam, scale=1.3),
        put(street.parasol(GREEN), -290, 500, y=44, scale=0.85),
    )


def head_office():
    horn = path("M150-400Q250-410 262-500Q310-380 230-330Z", shaded(m.PAPER), 5)
    eye = (
        glow(120, -270, 130, 90, GOLD, 0.7)
        + path("M50-250L190-306Q196-236 130-232Q80-230 50-250Z", GOLD, 5)
        + oval(130, -256, 9, 20, INK, 0)
    )
    teeth = "".join(path(f"M{x}-120l18 34l18-34Z", WHITE, 3) for x in range(-108, 108, 36))
    tower = (
        pen.mirrored(horn)
        + street.office(500, 410, "#3c3464", VIOLET)
        + pen.mirrored(eye)
        + box(-112, -122, 224, 124, 10, fade(INK, CORAL), 5)
        + teeth
    )
    fence = band(-84, -78, IRON, 2) + every(30, path("M-4 0V-104L0-120L4-104V0Z", IRON, 2))
    wings = put(street.office(290, 300, "#33305c", CORAL), -420, 420) + put(
        street.office(250, 380, "#2b2a52", CORAL), -960, 960
    )
    return lot(
        Look(look.CRIMSON, weather=look.EMBERS),
        GOLD,
        {-1230: "#39436a", -900: "#39436a", -620: VIOLET, 440: "#39436a", 820: "#39436a", 1150: "#39436a"},
        outdoors.city(-60, 220, 0.12) + wings + fence + put(tower, 0, y=6),
        at(0, -166, street.neon_sign("(주)몬스터", TEAL, 32))
        + put(street.signpost(street.sign("임원 전용", "#3a62c8", 22), 140), -330, 1340, y=40),
        heavens=at(700, -410, outdoors.moon(0, 0), scale=1.4),
    )


PLACES = {10: noodle_lot, 39: head_office}
