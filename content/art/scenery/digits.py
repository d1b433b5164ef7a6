"""Damage numbers as pictures, one a character, for the components of game/battle/damage_glyphs.h."""

from atlas import Drawing
from palette import GOLD, INK, TEAL, TEXT, VIOLET

from .pen import lettering

HEIGHT = 64
CHARACTERS = "0123456789만억조경해자양구간정"
CELL_CHARACTERS = "0123456789만억조경해자양가구간"
FIRST_GLYPHS = {0: TEAL, 23: GOLD, 46: TEXT, 66: VIOLET}  # blessed, critical, basic, soul


def glyph(character, color):
    width = 36 if character.isdigit() else 56
    text = lettering(width / 2, 52, character, 54, color)
    rim = f'stroke="{INK}" stroke-width="8" stroke-linejoin="round"'
    return Drawing(width, HEIGHT, f"<g {rim}>{text}</g>{text}")


def drawings():
    sheet = {str(first + n): glyph(c, color) for first, color in FIRST_GLYPHS.items() for n, c in enumerate(CHARACTERS)}
    return sheet | {f"cell{n}": glyph(c, TEXT) for n, c in enumerate(CELL_CHARACTERS)}
