"""Old Korea: tiled roofs, halls, gates, walls, stonework and lanterns. All stand on their origin."""

from palette import BLUE, GOLD, INK, darker, lighter

from . import motifs as m
from . import pen
from .field import LEFT, SPAN, WINDOW_LIGHT, band, every, prop
from .pen import WHITE, at, box, cord, disc, fade, glow, line, oval, path, shaded

STONE = "#9a9cba"
LACQUER = "#b8474c"
TIMBER = "#7a5240"
JADE = "#2f9c8a"
ROOF = "#414c7c"
SNOWY_ROOF = "#d4e2f8"
PLASTER = "#d8cdbc"


def roof(half_width, height, color=ROOF):
    """With its eaves on the origin."""
    ridge = half_width - height * 1.15
    hip = f"M0 {-height}H{ridge:g}Q{ridge + 30:g} -28 {half_width} -26"
    half = path(f"{hip}Q{half_width - 24} 2 {ridge:g} 2H0", fade(lighter(color, 0.12), darker(color)))
    ribs = "".join(f"M{x} {6 - height}Q{x} -24 {x + 40 * x / ridge:.0f} -4" for x in range(9, int(ridge), 18))
    return pen.mirrored(half, line(ribs, INK + "60", 3), cord(hip, "#b4b9d6", 6, 3))


def colonnade(bays, width, height, doors=WINDOW_LIGHT, posts=LACQUER, beam=JADE):
    """Lattice doors of that colour between posts, under a painted beam; without `doors` one sees through."""
    left, length, svg = -bays * width // 2, bays * width, ""
    if doors:
        lattice = "".join(f"M{x} 0v{-height}" for x in range(left, left + length, 10))
        lattice += "".join(f"M{left} {-y}h{length}" for y in range(0, height, 16))
        svg = box(left, -height, length, height, 0, fade(darker(doors, 0.2), doors), 0) + line(lattice, "#5a2a30a0", 2)
    svg += "".join(box(left + bay * width - 8, -height, 16, height, 2, shaded(posts), 3) for bay in range(bays + 1))
    studs = "".join(disc(x, 13 - height, 4, GOLD if x % 40 else m.PINK, 0) for x in range(left, left + length + 1, 20))
    return svg + box(left - 16, -height, length + 32, 24, 3, beam, 3) + (studs if beam == JADE else "")


def terrace(half_width, steps=3):
    stairs = (box(-90 - 12 * i, 18 * (i - steps), 180 + 24 * i, 20, 3, shaded(STONE), 3) for i in range(steps))
    return box(-half_width, -18 * steps, 2 * half_width, 18 * steps, 4, shaded("#8586a8")) + "".join(stairs)


def hall(bays=5, storeys=2, doors=WINDOW_LIGHT, tiles=ROOF):
    half = bays * 50
    plaque = (
        box(-40, -232, 80, 32, 4, GOLD, 3)
        + box(-34, -227, 68, 22, 2, INK, 0)
        + line("M-22-216h6m13 0h6m13 0h6", GOLD, 9)
    )
    upper = at(0, -180, colonnade(bays, 68, 64, doors)) + at(0, -240, roof(half + 20, 72, tiles)) + plaque
    return (upper if storeys == 2 else "") + colonnade(bays, 100, 130, doors) + at(0, -126, roof(half + 104, 64, tiles))


def pavilion(tiles=ROOF):
    rail = box(-104, -58, 208, 8, 2, LACQUER, 3) + box(-118, -30, 236, 30, 4, shaded(STONE))
    return at(0, -28, colonnade(2, 96, 130, "")) + rail + disc(0, -250, 11, GOLD, 3) + at(0, -154, roof(160, 90, tiles))


def house(bays=3, tiles=ROOF):
    half = bays * 40
    front = at(0, -22, colonnade(bays, 80, 110, posts=TIMBER, beam=TIMBER))
    wainscot = box(-half, -52, 2 * half, 30, 0, PLASTER, 3) + box(-half - 22, -24, 2 * half + 44, 24, 3, shaded(STONE))
    return front + wainscot + at(0, -126, roof(half + 76, 66, tiles))


def masonry(left, top, width, height, color, course=30):
    joints = "".join(f"M{left} {y}h{width}" for y in range(top + course, top + height, course))
    for row, y in enumerate(range(top, top + height - course + 1, course)):
        joints += "".join(f"M{x} {y}v{course}" for x in range(left + course * (1 + row % 2), left + width, 2 * course))
    return box(left, top, width, height, 0, shaded(color)) + line(joints, INK + "48", 3)


def archway(width, height, fill):
    return path(f"M{-width / 2:g} 0V{width / 2 - height:g}a{width / 2:g} {width / 2:g} 0 0 1 {width} 0V0Z", fill, 5)


def coping(y, tiles=ROOF):
    """The tiles on top of a wall, right across."""
    ribs = every(20, line("M0-34V-4", INK + "60", 3), y=y)
    return band(y - 38, y, fade(lighter(tiles, 0.12), darker(tiles)), 4) + ribs + band(y - 44, y - 35, "#b4b9d6", 3)


def wall(height, color=STONE, tiles=ROOF):
    """Right across."""
    return masonry(LEFT - 60, -height, SPAN + 120, height, color) + coping(-height, tiles)


def balustrade():
    """Right across."""
    post = box(-10, -74, 20, 78, 5, shaded(STONE), 3) + disc(0, -80, 12, shaded(STONE), 3)
    return (
        band(-56, -42, STONE, 3)
        + every(60, box(-7, -42, 14, 30, 6, darker(STONE, 0.15), 3))
        + band(-16, 6, shaded(STONE), 3)
        + every(240, post, start=120)
    )


def pagoda(storeys=5, cap=STONE):
    svg = box(-56, -30, 112, 32, 3, shaded(STONE))
    for storey in range(storeys):
        half, y = 34 - 4 * storey, -30 - 42 * storey
        eaves = f"M{-half - 30} {y - 36}Q0 {y - 58} {half + 30} {y - 36}l-8 10H{-half - 22}Z"
        svg += box(-half, y - 30, 2 * half, 30, 0, darker(STONE, 0.15), 3) + path(eaves, shaded(cap), 3)
    return svg + cord(f"M0 {-38 - 42 * storeys}v-28", GOLD, 5, 3)


def jar():
    body = path("M-20 2Q-46-40-24-68H24Q46-40 20 2Z", shaded("#80503c"))
    return body + box(-29, -78, 58, 13, 6, "#6a4030") + line("M-22-52Q-27-40-23-28", WHITE + "60", 4)


def festoon(y, *colors):
    """A string of paper lanterns, right across."""

    def swag(first):
        def lantern(i):
            color, drop = colors[(first + i) % len(colors)], (40, 56, 56, 40)[i]
            paper = oval(0, 0, 15, 18, fade(lighter(color, 0.6), color), 3) + box(-7, -22, 14, 6, 2, INK, 0)
            return at(48 * (i + 1), drop, glow(0, 0, 44, 44, color, 0.6), paper)

        return line("M0 0Q120 74 240 0", INK, 3) + "".join(map(lantern, range(4)))

    return every(240, swag(0), swag(1), swag(2), y=y)


def stone_lantern():
    return prop(
        160,
        210,
        52,
        glow(0, -124, 80, 80, WINDOW_LIGHT, 0.6),
        box(-13, -92, 26, 80, 4, shaded(STONE)),
        path("M-38 4L-28-20H28L38 4Z", shaded(STONE)),
        box(-27, -150, 54, 52, 4, STONE),
        box(-15, -141, 30, 34, 8, fade(WHITE, GOLD), 3),
        box(-36, -102, 72, 15, 6, shaded(STONE)),
        disc(0, -184, 9, STONE),
        path("M-52-156Q-22-156-12-178H12Q22-156 52-156Q46-142 30-144H-30Q-46-142-52-156Z", shaded(STONE)),
    )


def silk_lantern():
    shade = (
        box(-22, 0, 44, 34, 7, fade(m.RED, m.ORANGE))
        + box(-22, 32, 44, 26, 7, fade(lighter(BLUE), "#3a62c8"))
        + line("M0 60V76", GOLD)
    )
    pole = cord("M0 0V-246Q0-262 18-262H44V-244", m.WOOD, 7)
    return prop(220, 280, 28, glow(44, -212, 64, 64, m.ORANGE, 0.65), pole, at(44, -242, shade))


def rank_stone():
    return prop(
        76,
        78,
        36,
        path("M-17-6V-60L-9-70H9L17-60V-6Z", shaded(STONE)),
        line("M-7-58H7M-5-47h10v8h-10ZM-10-33h8v8h-8ZM2-33h8v8h-8Z", "#55567a", 2.5),
        box(-27, -10, 54, 15, 4, darker(STONE, 0.15)),
    )


def guardian():
    mane = at(0, -138, pen.around(10, disc(0, -40, 15, darker(STONE, 0.18))))
    face = (
        disc(0, -138, 38, shaded(STONE))
        + m.eyes(0, -146, 15, 8)
        + path("M-20-126Q0-104 20-126Z", WHITE, 3)
        + oval(0, -132, 7, 5, INK, 0)
    )
    body = path("M-44-40Q-48-112 0-112Q48-112 44-40Z", shaded(STONE)) + pen.mirrored(box(8, -84, 24, 46, 11, STONE))
    return prop(
        160, 200, 76, body, mane, face, disc(0, -86, 9, GOLD, 3), box(-58, -42, 116, 46, 6, shaded("#77789c"), 5)
    )
