"""A causeway through the world between worlds, where pieces of the city drift about."""

from palette import GOLD, INK, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import beyond, grounds, hanok, look, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, box, circle, cord, disc, fade, glow, line, path, shaded

SLAB = "#403c70"


def causeway(its_look, color, emblem, *parts, heavens="", plan="g g g g"):
    field = Field(its_look)
    grid = grounds.marked(grounds.checkers(SLAB, lighter(SLAB, 0.04)), line("M0 0H200V200H0Z", color + "28", 4))
    field.floor(plan, g=grid, t=grounds.tracks(grid, lighter(color, 0.2)))
    field.lay("emblem", grounds.emblem(SLAB, darker(color, 0.4), emblem), field.along(-0.4, 9.6))
    rim = band(-14, 6, shaded("#6a64a8"), 4) + every(120, box(-30, -7, 60, 5, 2, color, 0))
    debris = every(
        480,
        at(0, -110, beyond.island("#6a64a8"), scale=0.3),
        at(60, -170, beyond.island("#6a64a8"), scale=0.2),
        start=200,
    )
    field.backdrop(debris, *parts, rim, heavens=heavens)
    brink = every(
        120,
        path("M-62-96H62L40-50L10-58L-8-16L-34-56Z", shaded(darker(SLAB))),
        path("M-62-96H62L30-36L0-62L-30-44Z", shaded(darker(SLAB))),
    )
    field.foreground(band(-100, 4, fade(INK, darker(color, 0.6))), brink, at(0, -100, rim))
    return field


def endless_line():
    def loop(radius, cars):
        car = at(0, -radius, street.carriage(), scale=radius / 1040)
        ties = pen.around(48, line(f"M0 {-radius}v16", "#8f9cc2", 4))
        train = "".join(at(0, 0, car, turn=360 / 7 * (i - 1)) for i in range(cars))
        return (
            glow(0, 0, radius * 1.4, radius * 1.4, street.LINE_GREEN, 0.4)
            + ties
            + cord(circle(radius), street.LINE_GREEN, 9, 3)
            + train
        )

    badge = disc(0, 0, 66, street.LINE_GREEN, 5) + pen.lettering(0, 32, "2", 90, TEXT)
    halt = (
        beyond.island("#8d9bc4")
        + put(street.seats(), -30, scale=0.6)
        + put(street.signpost(street.sign("다음 역: 여기", street.LINE_GREEN, 22), 130), 60)
    )
    rails = cord("M-1440-104H1440", street.LINE_GREEN, 9, 3)
    stops = line(circle(190), "#3f7c70", 22) + pen.around(12, disc(0, -190, 17, "#7a88a8", 0))
    return causeway(
        Look(look.STARLIGHT, weather=look.SPARKS),
        street.LINE_GREEN,
        stops,
        rails
        + put(street.carriage(), -540, 600, y=-108, scale=0.36)
        + at(0, -230, loop(170, 7), badge)
        + put(loop(130, 4), -1040, 1040, y=-240)
        + put(halt, -420, 560, y=-320, scale=0.8),
        heavens=every(720, glow(0, -300, 460, 220, VIOLET, 0.4), glow(0, -260, 460, 220, TEAL, 0.3)),
        plan="t g t g",
    )


def stopped_palace():
    def gear(radius):
        teeth = pen.around(12, box(-14, -120, 28, 30, 4, "#a88c58"))
        return at(
            0,
            0,
            teeth,
            path(circle(100) + circle(66), "#a88c58"),
            pen.around(3, box(-8, -70, 16, 140, 2, "#a88c58", 3)),
            disc(0, 0, 20, GOLD),
            scale=radius / 100,
        )

    hourglass = (
        path("M-34-120H34Q34-80 5-62Q34-44 34-4H-34Q-34-44-5-62Q-34-80-34-120Z", TEXT + "90")
        + path("M-22-92H22L0-64ZM-28-6L0-30L28-6Z", GOLD, 0)
        + box(-46, -132, 92, 14, 5, m.WOOD)
        + box(-46, -8, 92, 14, 5, m.WOOD)
    )
    isle = beyond.island("#7c7c9f")
    dial = pen.around(12, line("M0-230V-190", "#7a6c78", 12)) + line("M-90-110L0 0L150-60", "#7a6c78", 14)
    return causeway(
        Look(look.SEPIA, weather=look.HANGING_LEAVES),
        GOLD,
        dial,
        at(-250, -180, gear(130))
        + at(270, -330, gear(100))
        + at(1230, -190, gear(140))
        + at(0, -270, street.clock(200)),
        at(-640, -200, at(0, 0, isle, scale=1.45), at(0, -14, hanok.hall(), scale=0.62), turn=-8),
        at(680, -190, at(0, 0, isle, scale=1.3), at(0, -10, hanok.pavilion(), scale=0.85), turn=9),
        at(-1180, -190, isle, at(0, -6, hanok.pagoda(4)), turn=12) + put(hourglass, -330, 380, 1000, y=-12),
    )


PLACES = {26: endless_line, 36: stopped_palace}
