"""Three sceneries. The places that their templates name are those that stand here."""

from atlas import Drawing
from palette import BLUE, CORAL, GOLD, INK, TEXT, VIOLET, darker, lighter

from ..places import cave, subway
from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, TILE, Field, band, every, prop, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, fade, faint, glow, line, path, shaded
from ..scenery.street import METAL

# In world units.
HALF_WIDTH = 21.5
ENTRY_X, GOAL_X = 17.5, -7
RAILS_Y = 0.3

SAND = "#b8a070"
TIMBER = darker(m.WOOD, 0.15)


def goal_line():
    """One unit of it."""
    stripes = "".join(path(f"M0 {y}l56-40v50l-56 40Z", CORAL, 0) for y in range(0, 300, 100))
    return Drawing(56, TILE, faint(0.8, box(0, 0, 56, TILE, 0, TEXT, 0), stripes), pivot=(28, 0))


def arrow(color):
    """It shows the way that the runners take."""
    return pen.centered(130, 70, faint(0.3, line("M-6-24L-50 0L-6 24M50-24L6 0L50 24", color, 14)))


def defend(field, rows, barrier, portal_color):
    """The line with a barrier behind it, and the portals from which the runners come. `rows` are their heights."""
    depth = round(field.far_edge - field.near_edge + 0.4)
    field.lay("goal", goal_line(), [(GOAL_X, field.far_edge - row) for row in range(depth)])
    field.stand("barrier", barrier, [(GOAL_X - 1.3, y) for y in rows])
    portal = prop(300, 400, 70, f'<g transform="translate(0 -150) scale(.62 1)">{beyond.portal(140, portal_color)}</g>')
    field.stand("portal", portal, [(ENTRY_X + 0.3 * (i % 2), y + 0.1) for i, y in enumerate(rows)])


def sandbags():
    def bag(x, y):
        return box(x - 36, y - 34, 72, 36, 16, shaded(SAND)) + line(f"M{x - 20} {y - 16}h14", darker(SAND), 3)

    return prop(240, 110, 112, *(bag(68 * (i - (count - 1) / 2), -30 * (3 - count)) for count in (3, 2, 1) for i in range(count)))


def last_station():
    """The deepest platform, under its alarm lights. Trains still pass, but none stops."""
    field = Field(Look(look.NEON), HALF_WIDTH, near_edge=-3.3)
    plates = grounds.paving("#3c4860", 1, 2, bond=0)
    field.floor("e p p p p", e=grounds.marked(plates, subway.warning_strip(22)), p=plates)
    field.lay("arrow", arrow(GOLD), field.along(-0.2, 4, 2) + field.along(-1.6, 4))
    field.lay("newspaper", subway.newspaper(), field.along(-0.9, 8.3, 3.1))

    alarm = glow(0, 0, 150, 110, CORAL, 0.7) + path("M-20 12V-4a20 20 0 0 1 40 0V12Z", shaded(CORAL)) + box(-28, 10, 56, 10, 3, METAL)
    pipes = "".join(cord(f"M-1500 {y}H1500", color, 12) for y, color in ((-230, "#5f8f88"), (-200, "#a07858")))
    shutter = box(-150, -290, 300, 270, 6, fade("#66739c", "#465273")) + line(
        "".join(f"M-146 {y}H146" for y in range(-266, -24, 24)), INK + "70", 3
    )
    field.backdrop(
        street.tiled_wall("#34506a") + pipes + every(960, shutter + at(0, -170, subway.station_sign("B9", "최종방어선", CORAL)), start=480),
        every(960, hanok.archway(340, 290, METAL) + hanok.archway(290, 266, fade("#04060e", "#1c3858")), y=-20),
        at(0, 0, pen.squashed(0.5, street.track())) + band(-12, 8, METAL, 4) + street.ceiling(light=lighter(CORAL)),
        every(960, alarm, y=-362, start=480),
    )
    field.light(CORAL, -480, 480, 1440)
    field.foreground(street.railing())
    defend(field, (0.6, -0.4, -1.4, -2.4), sandbags(), VIOLET)
    field.drawings["carriage"] = Drawing(960, 292, at(480, 288, street.carriage(CORAL)), (480, 288), soft=True)
    return field


def roadblock():
    stripes = "".join(path(f"M{x}-86h24l-16 32h-24Z", CORAL, 0) for x in range(-68, 70, 48))
    legs = pen.mirrored(cord("M58 0L70-90L82 0", METAL, 7, 3))
    beacon = glow(0, -104, 44, 36, BLUE) + path("M-12-88v-12a12 12 0 0 1 24 0v12Z", BLUE, 3)
    return prop(220, 146, 96, legs, beacon, box(-96, -88, 192, 36, 6, WHITE), stripes)


def closed_bridge():
    """Six lanes over the river, and no end to what comes across."""
    field = Field(Look(look.MOONLIGHT, weather=look.SPARKS), HALF_WIDTH, far_edge=2.2, near_edge=-3.8)
    road = grounds.asphalt()
    dashed = grounds.marked(road, box(40, 96, 120, 9, 3, TEXT + "58", 0))
    middle = grounds.marked(road, grounds.stripe(168, 7, GOLD + "90"), grounds.stripe(184, 7, GOLD + "90"))
    field.floor("k d m r d r", k=grounds.verge(grounds.paving("#465273"), road, 70, METAL), d=dashed, m=middle, r=road)
    field.lay("arrow", arrow(TEXT), field.along(0.1, 6, 3) + field.along(-1.5, 6))
    grounds.lay_puddles(field)

    hangers = line("".join(f"M{x} 0V{-round(420 * (1 - (x / 480) ** 2))}" for x in range(-400, 401, 80)), "#c8d4f0", 4)
    arch = hangers + cord("M-480 0Q0-840 480 0", "#f0784f", 24)
    field.backdrop(
        outdoors.city(-130, 200) + outdoors.water(-130, 0),
        every(960, arch) + street.railing(6),
        every(960, street.lamp(), y=34, start=480) + put(street.sign("통행금지", CORAL, 34), -960, 0, 960, y=-110),
        put(street.cone(), -700, -250, 310, 1180, y=44),
        heavens=outdoors.moon(420, -420),
    )
    field.light(LAMPLIGHT, -480, 480, 1440)
    field.foreground(street.railing())
    defend(field, (1.5, 0.45, -0.6, -1.65, -2.7), roadblock(), CORAL)
    return field


def rails():
    """Two units of them; a cart stands on the nearer."""
    sleepers = "".join(path(f"M{x + 8} 4h34l-8 76h-38Z", shaded(TIMBER), 3) for x in range(24, 400, 80))
    irons = "".join(box(-10, y, 420, 11, 0, shaded(METAL), 3) for y in (14, 56))
    return Drawing(400, 84, sleepers + irons, pivot=(200, 60))


def supply_tunnel():
    """A mine's gallery, through which the other side carts off its magic stones."""
    frame = pen.mirrored(box(200, -400, 40, 420, 4, shaded(TIMBER)), cord("M210-290L120-390", TIMBER, 20))
    frame += box(-270, -424, 540, 44, 6, shaded(TIMBER))
    lantern = line("M0-380v50", INK, 4) + glow(0, -300, 170, 170, GOLD, 0.6) + box(-17, -330, 34, 48, 10, m.PAPER)
    lantern += path("M-24-324Q0-354 24-324Z", street.IRON, 3)
    crate = box(-50, -90, 100, 92, 5, shaded(m.WOOD)) + line("M-40-80L40-8M40-80L-40-8M-40-80H40V-8H-40Z", darker(m.WOOD, 0.4), 5)
    veins = ((-1400, VIOLET, 2.2), (-560, VIOLET, 2.6), (-430, m.PINK, 1.4), (450, VIOLET, 1.7), (560, BLUE, 2.3))
    field = cave.cavern(
        Look(look.LAMPLIT, weather=look.FIREFLIES),
        "#5a4c52",
        "#584078",
        INK + "40",
        "".join(put(beyond.crystals(color), x, y=24, scale=size) for x, color, size in veins),
        every(960, frame + lantern),
        put(crate, -320, 700, 806, 1290, y=34) + put(crate, 752, y=-56),
        put(street.signpost(street.sign("보급로 →", TIMBER, 30), 150), 330, -1180, y=36),
    )
    field.light(LAMPLIGHT, -960, 0, 960)
    field.lay("rails", rails(), field.along(RAILS_Y, 2))
    return field


SCENERIES = {"DefenseScenery": last_station, "InfiniteDefenseScenery": closed_bridge, "SupplyScenery": supply_tunnel}
