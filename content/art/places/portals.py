"""The plain of standing stones where the portals open."""

from palette import BLUE, CORAL, GOLD, GREEN, NIGHT, TEAL, VIOLET, darker, lighter

from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, box, circle, glow, line, path, shaded

RUNES = ("M0-14L12 0L0 14L-12 0ZM0 0v.1", "M-12-8q6-8 12 0t12 0M-12 8q6-8 12 0t12 0", "M0-12a12 12 0 1 0 .1 0M0 0v.1")


def standing_stone(height, color):
    runes = "".join(at(0, -50 - 46 * i, line(RUNES[i % 3], color, 4)) for i in range(height // 46 - 1))
    slab = path(f"M-42 4L-34 {26 - height}L4 {-height}L34 {20 - height}L42 4Z", shaded("#4c5080"), 5)
    return slab + glow(0, -height / 2, 46, height / 2, color, 0.4) + runes


def plain(its_look, floor, stone, color, *parts, heavens=""):
    field = Field(its_look)
    field.floor("f f f f", f=floor)
    runes = "".join(
        at(0, 0, at(0, -250, line(RUNES[i % 3], color + "58", 4), scale=1.6), turn=20 * i) for i in range(18)
    )
    seal = line(circle(206), color + "48", 6) + line(pen.star(8, 200, 110), color + "40", 6)
    field.lay("seal", grounds.emblem(stone, darker(color, 0.45), runes, seal, radius=310), field.along(-0.4, 7.2))
    field.backdrop(*parts, heavens=heavens)
    field.foreground(every(360, outdoors.rock("#4c5080"), beyond.crystals(color), y=6, start=120))
    return field


def interchange():
    def gate(name, color):
        frame = hanok.archway(290, 320, shaded("#8d9bc4")) + hanok.archway(246, 298, darker(color, 0.75))
        return (
            frame
            + at(0, -150, beyond.portal(104, color))
            + at(0, -330, street.sign(name, NIGHT, 28, lighter(color)))
            + box(-160, -18, 320, 26, 5, shaded("#66739c"))
        )

    gates = (("1 서울", TEAL), ("2 마계", CORAL), ("3 꿈나라", m.PINK), ("4 어제", GOLD), ("5 용궁", BLUE), ("6 숲", GREEN))
    vault = every(480, line("M0-120Q240-760 480-120M0-120Q240-600 480-120", "#8d9bc480", 7), start=240)
    field = plain(
        Look(look.Hour("#20306c", "#8ab0e8", gloom=0.82), weather=look.GLITTER),
        grounds.paving("#485480", 1, 2),
        "#485480",
        BLUE,
        vault + band(-110, 2, shaded("#4a5788"), 4) + every(480, *(gate(name, color) for name, color in gates)),
        every(480, standing_stone(190, BLUE), street.route_map(), y=34, start=240, scale=0.8),
    )
    for x, color in ((-480, GREEN), (0, TEAL), (480, CORAL)):
        field.light(color, x)
    return field


def source():
    bolts = pen.mirrored(line("M230-40l90-50l30 40l110-70M220 70l110 10l20-40l90 30", lighter(TEAL), 4))
    shards = "".join(
        at(*pen.polar(290, turn), outdoors.rock("#4c5080"), turn=turn, scale=0.6)
        for turn in (-100, -68, -40, 44, 72, 104)
    )
    stones = ((-1300, 200), (-960, 280), (-560, 330), (560, 330), (960, 280), (1300, 200))
    field = plain(
        Look(look.Hour("#14082c", "#6a2c9c", 200, gloom=1.12), weather=look.SPARKS),
        grounds.earth("#383460", TEAL + "58"),
        "#383460",
        TEAL,
        every(480, outdoors.peak(320, 200, "#2c2458"), outdoors.peak(300, 130, "#342a64"), start=240),
        at(0, -240, beyond.portal(220, TEAL), bolts, shards)
        + put(beyond.portal(56, VIOLET), -760, 1130, y=-330)
        + put(beyond.portal(36, m.PINK), 760, -1130, y=-250),
        outdoors.hills(-2, 22, "#302c54", 12)
        + "".join(put(standing_stone(height, TEAL), x, y=30) for x, height in stones),
        put(beyond.crystals(VIOLET), -330, 340, -1120, 780, y=40, scale=1.2),
    )
    field.light(TEAL, -200, 0, 200)
    return field


PLACES = {35: interchange, 37: source}
