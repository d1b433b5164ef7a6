"""The colours that monsters share, and ways of painting and enlarging a finished drawing."""

from dataclasses import replace

from palette import INK, darker, lighter, mix

from ..figures.shapes import OUTLINE, THIN, Art, join, patch

ORANGE, PINK, CREAM, GREY, SOOT = "#ff9d5c", "#f7a3c3", "#fff0d2", "#a9b3d6", "#454c78"
STRAW, WOOD, LEAF, MINT, SKY, LILAC = "#e8bd7c", "#b57a48", "#4fae5c", "#8fe6c8", "#8fd0ff", "#cdb2ff"
LEMON, ROSE, NAVY = "#ffe36e", "#f2709f", "#3b4a9c"

WIDEST_OUTLINE = 2 * THIN + 1  # A wider line of ink is the casing of a cord.
OUTLINE_GROWTH = 0.4


def restyled(art, change):
    return Art(replace(shape, inner=restyled(shape.inner, change), **change(shape)) for shape in art)


def washed(art, color, share):
    """Everything but the ink comes closer to one colour, and keeps its light and shade."""

    def dye(tone):
        if tone in (None, INK):
            return tone
        red, green, blue = bytes.fromhex(tone[1:])
        light = (0.3 * red + 0.59 * green + 0.11 * blue) / 255 - 0.68
        return mix(tone, lighter(color, light * 1.2) if light > 0 else darker(color, -light * 1.2), share)

    return restyled(art, lambda shape: {"fill": dye(shape.fill), "stroke": dye(shape.stroke)})


def inked(art, color):
    return restyled(art, lambda shape: {"stroke": color if shape.stroke == INK else shape.stroke})


def enlarged(art, size, outline_growth=OUTLINE_GROWTH):
    """Stripes and cords grow with the drawing. Outlines grow less, or they would be too heavy."""

    def widened(shape):
        outline = min(shape.width, WIDEST_OUTLINE) if shape.stroke == INK or shape.fill else 0
        return {"width": round(outline * size**outline_growth + (shape.width - outline) * size, 2)}

    return restyled(art.scaled(size), widened)


def merged(art, width=OUTLINE):
    """Overlapping shapes as one, with a single outline around them: clouds, bushes, manes."""
    return Art(replace(shape, width=2 * width - 1) for shape in art) + patch(art)


def scattered(art, *places):
    """A copy at each place: x, y and, if it is not 1, the size."""
    return join(art.scaled(*size or [1]).at(x, y) for x, y, *size in places)
