"""The town's square: a row of buildings behind a promenade, a plaza with gardens, and a stream along its near side.

templates/map/MapTown.json puts the spots and name boards at the same places.
"""

from palette import BLUE, CORAL, GOLD, TEAL, darker, lighter

from ..scenery import grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, Field, band, every, put
from ..scenery.look import Hour, Look, Weather
from ..scenery.pen import at, circle, disc, fade, glow, line, oval, path, shaded
from . import buildings

HALF_WIDTH, FAR_EDGE, NEAR_EDGE = 20.2, 2.2, -4.8
FRONT = 1.2  # The line on which the buildings stand.
GROVE_ORDER, BUILDING_ORDER, LAMP_ORDER = -15, -14, -10
PLAZA_MIDDLE = (0, -2.1)

BRICK, PLAZA, KERB, GRASS = "#7a6488", "#4b5486", "#a9a4c8", "#2f6f62"
EVENING = Look(Hour("#1c1c58", "#c870a8", 150), look.SPRING, Weather(look.PETALS.flakes, 150, (-60, -60), 26))

ROW = (
    (-17.2, buildings.palace_gate),
    (-13.1, buildings.cafe),
    (-10, buildings.boutique),
    (-7, buildings.store),
    (-3.8, buildings.hall_of_fame),
    (0, buildings.headquarters),
    (3.8, buildings.arcade),
    (7, buildings.training_hall),
    (9.9, buildings.endless_building),
    (12.8, buildings.depot),
    (15.7, buildings.subway_entrance),
    (18.5, buildings.quarantine),
)
GAPS = (-14.75, -11.5, -8.5, -5.5, -2.2, 2.2, 5.5, 8.5, 11.3, 14.3, 17.1)


def inlay():
    """The agency's compass, around the place where the boss is summoned."""
    rays = pen.around(8, path("M0-510L58-250H-58Z", "#6d74a8", 0), path("M0-510L58-250H0Z", "#59619a", 0))
    studs = pen.around(32, disc(0, -556, 9, GOLD + "b0", 0))
    rings = disc(0, 0, 590, "#8a86b4", 0) + disc(0, 0, 578, "#3d4577", 0) + line(circle(530), "#8a86b4", 6)
    return pen.centered(1184, 480, pen.squashed(0.4, rings, rays, studs, disc(0, 0, 290, "#4b5486", 0)))


def bed(color, *parts):
    """An oval of ground with a kerb."""
    kerb = oval(0, 8, 330, 124, darker(KERB, 0.55), 0) + oval(0, 0, 330, 124, darker(KERB, 0.15), 0)
    return pen.centered(664, 270, kerb, oval(0, 0, 314, 112, fade(darker(color, 0.12), color), 0), *parts)


def garden():
    def bloom(number):
        x, y = pen.polar(1, 360 * number / 26)
        petals = pen.around(5, disc(0, -6, 5, (m.PINK, GOLD, pen.WHITE)[number % 3], 0))
        return at(x * 284, y * 92, oval(0, 6, 17, 8, lighter(GRASS, 0.14), 0), petals, disc(0, 0, 3, m.ORANGE, 0))

    return bed(GRASS, *map(bloom, range(26)))


def practice_ring():
    return bed("#8a7470", pen.squashed(0.36, line(circle(240), "#e9dcc660", 12), line(circle(120), "#e9dcc660", 12)))


def stream():
    """Lotus lanterns float on it, below the quay."""

    def lantern(color):
        petals = "".join(
            at(0, 4, path("M0 0Q-15-18 0-38Q15-18 0 0Z", fade(lighter(color, 0.7), color), 2.5), turn=turn)
            for turn in (-62, 62, -30, 30, 0)
        )
        return glow(0, -6, 70, 44, color, 0.7) + oval(0, 6, 34, 9, "#3f8f6b", 2.5) + petals

    quay = hanok.masonry(-1500, -128, 3000, 40, darker(hanok.STONE, 0.3), 20) + band(-130, -118, shaded(KERB), 3)
    floating = every(360, lantern(m.PINK), lantern(GOLD), y=-40)
    floating += every(360, outdoors.lily_pad(False), y=-24, start=170)
    return outdoors.water(-92, 4, "#1f3f7c", "#2f78a8") + quay + floating


def square():
    field = Field(EVENING, HALF_WIDTH, FAR_EDGE, NEAR_EDGE)
    bricks, slabs = grounds.paving(BRICK, 3, 6), grounds.paving(PLAZA, 2, 3)
    field.floor(
        "g b k p p p p",
        g=grounds.lawn(GRASS, (m.PINK, GOLD)),
        b=bricks,
        k=grounds.verge(bricks, slabs, 110, KERB),
        p=slabs,
    )
    field.backdrop(
        put(outdoors.tower_hill(), -760, y=-190, scale=1.25),
        put(outdoors.peak(520, 420, "#3c3a80"), 1000),
        outdoors.city(-70, 230, 0.5),
        hanok.wall(70),
        hanok.festoon(-250, CORAL, GOLD, TEAL, m.PINK, BLUE),
        heavens=outdoors.moon(620, -400),
    )
    field.foreground(stream())

    field.lay("inlay", inlay(), [PLAZA_MIDDLE])
    field.lay("practice_ring", practice_ring(), [(7, -2.1)])
    gardens = ((-7, -2.3), (-14.5, -2.3), (14.5, -2.3))
    field.lay("garden", garden(), gardens)
    field.stand("blossom", outdoors.tree(m.PINK), [(x - 0.4, y + 0.1) for x, y in gardens])
    field.stand("bench", street.bench(), [(x + 0.65, y - 0.05) for x, y in gardens])
    field.stand("snack_truck", street.snack_truck(), [(-10.8, -2.2)])
    field.stand("parasol", street.parasol(CORAL), [(10.7, -2.4), (-18, -2.2), (18, -2.2)])

    field.stand("pale_blossom", outdoors.tree("#fbd0e0"), [(x, FRONT + 0.65) for x in (*GAPS, -19.8)], GROVE_ORDER)
    for x, draw in ROW:
        field.stand(draw.__name__, draw(), [(x, FRONT)], BUILDING_ORDER)
    field.stand("bush", outdoors.bush(m.PINK), [(x, FRONT + 0.08) for x in GAPS], GROVE_ORDER)
    field.stand("lamp", street.lamp(), [(x, FRONT - 0.2) for x in GAPS], LAMP_ORDER)
    field.pools(LAMPLIGHT, [(x, FRONT - 0.45) for x in GAPS])
    return field
