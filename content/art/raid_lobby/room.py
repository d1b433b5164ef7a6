"""The raid's waiting room: a briefing room under the headquarters, before a gate that is still shut."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET

from ..scenery import beyond, grounds, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Hour, Look
from ..scenery.pen import at, box, cord, disc, faint, glow, line, oval, path, shaded
from ..scenery.street import IRON, METAL
from ..towers.maps import ROOM, hazard

FLOOR = "#39456e"
SEAT_COLORS = (CORAL, GOLD, TEAL, BLUE)


def gate():
    frame = box(-250, -400, 500, 402, 28, shaded(IRON)) + box(-218, -368, 436, 370, 16, NIGHT)
    shutter = box(70, -368, 148, 370, 4, shaded(METAL)) + "".join(
        path(f"M70 {y}l40 -30v26l-40 30Z", GOLD, 0) for y in range(-320, -20, 56)
    )
    shutter += line("M140-300h50M140-280h50M140-90h50M140-70h50", INK + "70", 6)
    alarm = glow(234, -330, 90, 90, CORAL, 0.6) + box(220, -354, 28, 48, 12, shaded(m.RED))
    portal = at(0, -180, beyond.portal(150, CORAL))
    return frame + portal + pen.mirrored(shutter + alarm) + at(0, -410, street.neon_sign("연합레이드", CORAL, 38))


def screen(*parts):
    return line("M-110-440V-360M110-440V-360", INK, 6) + box(-170, -366, 340, 200, 12, IRON) + (
        box(-158, -354, 316, 176, 6, "#12284a", 0) + at(0, -266, *parts)
    )


def radar():
    rings = "".join(line(pen.circle(radius), TEAL + "70", 3) for radius in (26, 52, 76))
    sweep = path("M0 0L54-54A76 76 0 0 1 76 0Z", TEAL + "50", 0) + disc(30, -20, 7, CORAL, 0) + disc(-38, 30, 5, CORAL, 0)
    bars = "".join(box(26, y, width, 14, 4, TEAL + "a0", 0) for y, width in ((-58, 110), (-24, 70), (10, 96), (44, 50)))
    return screen(at(-70, 0, rings, sweep), bars)


def wanted():
    horns = pen.mirrored(path("M26-40Q58-46 60-76Q78-34 46-14Z", CORAL, 0))
    face = disc(0, 6, 56, CORAL, 0) + pen.mirrored(path("M10 6L40-12Q40 18 22 16Z", NIGHT, 0))
    chart = line("M20 50l26-30l24 14l26-52l36-34", GOLD, 6) + line("M16-60V62H140", TEXT + "80", 3)
    return screen(at(-74, 4, horns, face, line("M-22 38l11-8l11 8l11-8l11 8", NIGHT, 4)), chart)


def locker(color):
    door = box(-38, -220, 76, 222, 4, shaded("#5f76a8")) + line("M-18-150h36M-18-136h36M22-100v26", INK + "90", 4)
    return door + box(-22, -200, 44, 26, 5, color, 3)


def pad(color):
    """Where a member may stand."""
    return pen.centered(220, 110, oval(0, 0, 100, 48, color + "30", 0), faint(0.6, oval(0, 0, 78, 36, color + "40", 0)))


def waiting_room():
    field = Field(Look(Hour(light=(1.02, 0.98, 1.02), gloom=0.92)), ROOM)
    plates = grounds.paving(FLOOR, 2, 2, bond=0)
    field.floor("f p p p", f=grounds.marked(plates, grounds.stripe(120, 8, GOLD + "50")), p=plates)
    swords = "".join(faint(0.35, at(0, 0, m.sword(), turn=turn, scale=3.4)) for turn in (-40, 40))
    field.lay("crest", grounds.emblem(FLOOR, CORAL, swords), [(0, -0.1)])
    for seat, (color, x) in enumerate(zip(SEAT_COLORS, (-3.4, -2.1, 2.1, 3.4))):
        field.lay(f"pad{seat}", pad(color), [(x, -0.1)])
    lockers = "".join(put(locker(color), x, y=14) for color, x in zip(SEAT_COLORS, range(-1080, -800, 78)))
    field.backdrop(
        street.tiled_wall("#56628c") + band(-120, 2, shaded("#39446e"), 4) + band(-132, -118, CORAL, 3),
        cord("M-1500-410H1500", IRON, 16) + street.ceiling(-460) + hazard(-26, 28),
        put(gate(), 0, scale=0.85) + put(radar(), -520, 1400) + put(wanted(), 520) + lockers,
        put(street.seats(), -520, 520, y=36) + put(street.planter(), -1220, 780, y=36),
        put(street.vending_machine(VIOLET), 940, y=26) + put(street.vending_machine(GREEN), 1110, y=26),
        put(street.sign("대기실", "#3a62c8", 30), -960, 1020, y=-330),
    )
    field.light(CORAL, 0)
    field.foreground(street.railing(0, METAL), every(720, street.cone(), start=360, y=-10))
    return field
