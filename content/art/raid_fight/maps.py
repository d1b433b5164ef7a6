"""The three stretches of the way. They share one outline, which stands in templates/map/MapOnlineRaid.json."""

from atlas import Drawing
from palette import CORAL, GOLD, INK, NIGHT, TEAL, TEXT, VIOLET, lighter

from ..runners.maps import arrow, sandbags
from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery.field import LAMPLIGHT, TILE, Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, box, circle, fade, faint, glow, line, path, shaded
from ..scenery.street import METAL

# In world units.
HALF_WIDTH = 8
END_LINE_Y = -1.8

FIRM = "마계상사"
GRANITE = "#565c8c"


def horns(color):
    """The firm's mark, around its origin and 200 wide."""
    return pen.mirrored(path("M0-34Q26-34 38-22Q76-24 84-74Q118-4 44 10Q40 62 0 72Z", color, 0)) + pen.mirrored(
        path("M10 16L32 2L28 22Z", INK + "90", 0)
    )


def head_office():
    """Far off, on its floating rock."""
    wings = pen.mirrored(at(96, 0, street.office(90, 130, "#3c3470", CORAL)))
    tower = wings + street.office(130, 210, "#484084", CORAL) + at(0, -236, glow(0, 0, 150, 110, CORAL, 0.7), horns(GOLD), scale=0.6)
    return at(0, 0, beyond.island("#4c5080"), scale=1.4) + at(0, -8, tower)


def bridge():
    """It leads over the clouds to the other side."""
    field = Field(Look(look.Hour("#1a1450", "#c8609c", 160, "#e8a8d8"), weather=look.SPARKS), HALF_WIDTH)
    slabs, deck = grounds.paving(GRANITE, 1, 2), grounds.paving("#484c7c", 2, 4)
    field.floor(
        "f d d n", f=grounds.verge(slabs, deck, 110, hanok.STONE), d=deck, n=grounds.verge(deck, slabs, 90, hanok.STONE)
    )
    inlay = grounds.emblem("#484c7c", VIOLET, line(circle(130), VIOLET + "50", 6), faint(0.3, horns(VIOLET)), radius=170)
    field.lay("inlay", inlay, field.along(-0.8, 4.8))
    rock = beyond.island("#5c6ca0") + put(beyond.crystals(TEAL), 0, y=-4)
    field.backdrop(
        put(rock, -520, 1150, y=-240, scale=0.6) + put(rock, 600, -1050, y=-190, scale=0.7),
        at(0, -130, head_office(), scale=0.85),
        outdoors.hills(-90, 50, "#b080c8", 18) + outdoors.hills(-40, 44, "#d8a8dc", 12),
        at(0, 8, hanok.balustrade()),
        every(480, hanok.stone_lantern(), y=40, start=240),
        heavens=outdoors.moon(-760, -430),
    )
    field.light(LAMPLIGHT, -1200, -720, -240, 240, 720, 1200)
    field.foreground(hanok.balustrade())
    return field


def end_line():
    """One unit of it."""
    stripes = "".join(path(f"M{x} 36l30-36h50l-30 36Z", CORAL, 0) for x in range(0, TILE, 100))
    return Drawing(TILE, 36, faint(0.8, box(0, 0, TILE, 36, 0, TEXT, 0), stripes), pivot=(0, 18))


def gate():
    """The forecourt. The staff comes out of its three doors, and makes for the raiders' line."""
    field = Field(Look(look.MOONLIGHT, weather=look.EMBERS), HALF_WIDTH)
    field.floor("s c c s", s=grounds.paving(GRANITE, 1, 2), c=grounds.checkers("#3c4470", "#444d7c"))
    field.lay("line", end_line(), field.along(END_LINE_Y, 1))
    down = pen.centered(70, 130, at(0, 0, at(-65, -35, arrow(CORAL).svg), turn=-90))
    field.lay("arrow", down, [(x, y) for x in (-2, 0, 2) for y in (0.1, -1)])

    door = hanok.archway(310, 300, shaded("#8d9bc4")) + hanok.archway(264, 276, NIGHT) + at(0, -136, beyond.portal(112, CORAL))
    flag = path("M-54-400H54V-170L0-206L-54-170Z", shaded("#a03858")) + at(0, -310, horns(GOLD), scale=0.45)
    field.backdrop(
        street.tiled_wall("#38346c") + band(-440, -410, shaded(GRANITE), 4) + band(-40, 2, shaded(GRANITE), 4),
        put(door, -400, 0, 400) + put(flag, -760, 760, -1200, 1200),
        put(street.pillar(CORAL), -620, 620, -980, 980, 1440, y=14),
        at(0, -366, street.neon_sign(FIRM, GOLD, 46)),
        put(street.planter(), -760, 760, y=40) + put(street.signpost(street.sign("외부인 출입금지", CORAL, 26), 130), -1200, 1200, y=40),
    )
    field.light(CORAL, -400, 0, 400)
    field.foreground(every(240, sandbags(), y=4))
    return field


def roof():
    """The director's landing pad, high in a storm."""
    field = Field(Look(look.Hour("#160a2c", "#8c3468", 0, "#54285c", light=(1.08, 0.94, 1)), weather=look.EMBERS), HALF_WIDTH)
    plates = grounds.paving("#40466c", 1, 1, bond=0)
    field.floor("p p p p", p=plates)
    # Pale and square, so that nobody takes it for a warning.
    pad = box(-440, -400, 880, 800, 50, INK + "28", 0) + line("M-400-360H400V360H-400Z", TEXT + "24", 14)
    pad += faint(0.12, at(0, 0, horns(TEXT), scale=3.2))
    field.lay("pad", pen.centered(884, 404, pen.squashed(0.5, pad)), [(0, -0.8)])

    bolt = "M0-540l-40 110l46 10l-56 120l34 4l-40 96"
    lightning = glow(-20, -380, 170, 230, VIOLET, 0.6) + line(bolt, VIOLET, 11) + line(bolt, lighter(VIOLET, 0.8), 4)
    scaffold = line("M-250 0V-200M250 0V-200M-250 0L0-200L250 0M0 0V-200", METAL, 9)
    board = box(-330, -340, 660, 170, 16, fade("#34245c", NIGHT), 6) + glow(0, -255, 330, 110, CORAL, 0.45)
    board += at(-220, -252, horns(GOLD), scale=0.8) + pen.lettering(90, -222, FIRM, 92, lighter(CORAL, 0.5))
    fan = at(0, -62, pen.disc(0, 0, 40, NIGHT), pen.around(4, pen.oval(0, -19, 11, 17, METAL, 0), start=20))
    cooler = box(-80, -120, 160, 122, 8, shaded("#8d9bc4")) + fan
    mast = line("M-26 0L0-330L26 0M-20-70H20M-14-150H14M-8-230H8", METAL, 6) + glow(0, -336, 70, 70, CORAL) + pen.disc(0, -336, 11, CORAL)
    field.backdrop(
        outdoors.city(-40, 120, 0.3),
        at(0, 0, scaffold, board, scale=0.6) + put(mast, -760, 1000),
        band(-56, 4, shaded(GRANITE), 4) + street.railing(-52),
        put(cooler, -1150, -970, 560, 740, y=36),
        heavens=put(lightning, -520, 1240) + put(lightning, 600, -1100, flip=True),
    )
    field.light(CORAL, -200, 200)
    field.foreground(street.railing())
    return field


SCENERIES = {"RaidBridgeScenery": bridge, "RaidGateScenery": gate, "RaidRoofScenery": roof}
