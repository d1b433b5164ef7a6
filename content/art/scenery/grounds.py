"""Floors, and the marks that lie on them. They are low in contrast, so that the fight stands out."""

from palette import INK, TEXT, darker, lighter, mix

from . import pen
from .field import TILE, Material, strew
from .pen import WHITE, box, disc, line, oval, path

INSIDE = (14, 14, TILE - 14, TILE - 14)


def plain(color):
    return box(0, 0, TILE, TILE, 0, color, 0)


def shades(color):
    return color, lighter(color, 0.025), darker(color, 0.05), lighter(color, 0.045)


def specks(dice, count, size=1.8):
    return strew(dice, count, INSIDE, lambda: oval(0, 0, size, size * 0.7, dice.choice((WHITE + "1c", INK + "30")), 0))


def paving(color, columns=2, rows=4, bond=0.5):
    """With a `bond` every other row is shifted."""

    def draw(dice):
        width, height, svg = TILE / columns, TILE / rows, plain(darker(color, 0.2))
        for row in range(rows):
            for column in range(-1, columns):
                x = (column + bond * (row % 2)) * width
                shade = dice.choice(shades(color)) if 0 <= x <= TILE - width else color
                svg += box(x + 1.5, row * height + 1.5, width - 3, height - 3, 5, shade, 0)
        return svg + specks(dice, 10)

    return Material(draw)


def flagstones(color, joint=""):
    def draw(dice):
        svg = plain(joint or darker(color, 0.24))
        for top, bottom in ((8, 58), (74, 126), (142, 192)):
            cut, slant = dice.randint(60, 140), dice.randint(-9, 9)
            for left, right, lean_left, lean_right in ((8, cut - 8, 0, slant), (cut + 8, TILE - 8, slant, 0)):
                shade = dice.choice(shades(color))
                upper = ((left + lean_left, top), (right + lean_right, top))
                outline = pen.polygon((*upper, (right - lean_right, bottom), (left - lean_left, bottom)))
                svg += path(outline, shade, 0) + line(outline, shade, 12)
        return svg

    return Material(draw, 4)


def earth(color, cracks=""):
    """Bare ground or rock; `cracks` is their colour, if it has any."""

    def draw(dice):
        patches = strew(
            dice, 3, (60, 20, 140, 180), lambda: oval(0, 0, dice.randint(26, 56), 13, dice.choice(shades(color)), 0)
        )
        pebbles = strew(
            dice, 2, INSIDE, lambda: oval(0, 2, 8, 4, darker(color, 0.2), 0) + oval(0, 0, 7, 4, lighter(color, 0.1), 0)
        )
        svg = plain(color) + patches + specks(dice, 14, 2.4) + pebbles
        if cracks and dice.random() < 0.6:
            crack = (
                "M-50 0"
                + "".join(f"l{dice.randint(12, 24)} {dice.randint(-11, 11)}" for _ in range(5))
                + "m-40 0l-12 18"
            )
            svg += strew(dice, 1, (60, 60, 124, 130), lambda: line(crack, cracks, 3))
        return svg

    return Material(draw, 6)


def lawn(color, flowers=()):
    def draw(dice):
        def tuft():
            return line("M-7-7L-4 0M0-11V0M7-7L4 0", dice.choice((lighter(color, 0.12), darker(color, 0.18))), 3)

        patches = strew(
            dice, 2, (60, 20, 140, 180), lambda: oval(0, 0, dice.randint(28, 56), 14, lighter(color, 0.03), 0)
        )
        blooms = strew(
            dice, dice.randint(0, len(flowers)), INSIDE, lambda: disc(0, 0, 3, dice.choice(flowers) + "b0", 0)
        )
        return plain(color) + patches + strew(dice, 6, INSIDE, tuft) + blooms

    return Material(draw, 4)


def planks(color):
    def draw(dice):
        svg = plain(darker(color, 0.3))
        for row in range(6):
            y = row * TILE / 6
            svg += box(0, y, TILE, 30.5, 0, shades(color)[row % 4], 0)
            svg += line(f"M{dice.randint(10, 130)} {y + 15:g}h50", lighter(color, 0.07), 2)
            svg += line(f"M{dice.randint(20, 180)} {y:g}v30", darker(color, 0.3), 2) if dice.random() < 0.4 else ""
        return svg

    return Material(draw)


def asphalt(color="#343c5c"):
    return Material(lambda dice: plain(color) + specks(dice, 46))


def checkers(color, other):
    diamonds = "".join(path(f"M{x} {y}l50-25l50 25l-50 25Z", other, 0) for x in (0, 100) for y in (25, 75, 125, 175))
    return Material(lambda dice: plain(color) + diamonds, 1)


def marked(material, *marks):
    """The same marks on every tile."""
    return Material(lambda dice: material.draw(dice) + "".join(marks), min(material.variants, 2))


def stripe(y, height, color):
    return box(0, y, TILE, height, 0, color, 0)


def tracks(material, rail):
    """A railway that is let into the floor, as a tram's is."""
    sleepers = "".join(box(x, 52, 20, 96, 3, INK + "38", 0) for x in range(15, TILE, 50))
    return marked(material, sleepers, *(stripe(y + 4, 6, INK + "50") + stripe(y, 6, rail) for y in (68, 124)))


def verge(far, near, y=100, kerb=""):
    """One material that gives way to another: along a kerb of that colour, or in a soft wave."""

    def draw(dice):
        edge = f"M0 {y}H200" if kerb else f"M0 {y}q25 {dice.randint(4, 16)} 50 0t50 0t50 0t50 0"
        name = f"verge{dice.getrandbits(40)}"
        svg = f'{far.draw(dice)}<clipPath id="{name}"><path d="{edge}V200H0Z"/></clipPath>'
        svg += f'<g clip-path="url(#{name})">{near.draw(dice)}</g>' + line(edge, INK + "30", 4)
        return svg + (stripe(y - 12, 16, darker(kerb, 0.4)) + stripe(y - 12, 10, kerb) if kerb else "")

    return Material(draw, 2)


def emblem(ground, color, *parts, radius=270):
    """A round inlay for the middle of a field, where the boss is fought."""
    rings = disc(0, 0, radius, mix(ground, color, 0.6), 0) + disc(0, 0, radius - 14, darker(ground, 0.08), 0)
    return pen.centered(2 * radius + 4, radius + 4, pen.squashed(0.5, rings, *parts))


def puddle(color="#8fb8f0"):
    water = "M-96 0Q-90-24-30-22Q10-34 60-20Q104-14 94 6Q70 28 10 22Q-80 30-96 0Z"
    return pen.centered(204, 64, path(water, color + "30", 0), line("M-50-6h44M14 8h40", TEXT + "38", 3))


def lay_puddles(field, color="#8fb8f0"):
    field.lay(
        "puddle", puddle(color), field.along(0.3, 5.3, 2.9) + field.along(-0.8, 6.1, -3.1) + field.along(-1.7, 4.7, 1.3)
    )


def lay_stones(field, ground):
    """Flat ones, to break up a floor of that colour."""
    slabs = ((-46, -8, 52), (50, 4, 36), (-4, 24, 24))
    stones = "".join(
        oval(x, y + 4, size, size * 0.4, darker(ground, 0.25), 0)
        + oval(x, y, size, size * 0.4, lighter(ground, 0.09), 0)
        for x, y, size in slabs
    )
    field.lay(
        "stones",
        pen.centered(204, 84, stones),
        field.along(0.2, 4.3, -1.6) + field.along(-0.6, 5.1, 2.9) + field.along(-1.4, 3.9, 0.4),
    )
