"""The colours of gear, all made from its grade's."""

import colorsys
from typing import NamedTuple

from palette import GOLD, GRADES, darker, lighter, mix

ITEMS_A_GRADE = 4
FIRST_GILDED_GRADE = 4
STEEL = "#c9d8ee"
LEATHER = "#8a5a36"
SKIN = "#ffdcbf"
RED = "#ee4f5e"


class Tones(NamedTuple):
    grade: int
    main: str
    pale: str
    deep: str
    black: str
    trim: str
    steel: str = STEEL
    white: str = "#f1f5ff"
    leather: str = LEATHER
    gold: str = GOLD

    def named(self, name):
        return getattr(self, name)


def vivid(color):
    """Bright enough to stand out on a card of the colour itself."""
    hue, saturation, _ = colorsys.rgb_to_hsv(*(channel / 255 for channel in bytes.fromhex(color[1:])))
    channels = colorsys.hsv_to_rgb(hue, min(saturation * 1.15, 0.72), 0.7 + min(saturation, 0.5) / 2)
    return "#" + bytes(round(channel * 255) for channel in channels).hex()


def tones_of_grade(grade):
    main = vivid(GRADES[grade])
    trim = GOLD if grade >= FIRST_GILDED_GRADE else STEEL
    return Tones(grade, main, lighter(main, 0.6), darker(main, 0.3), mix("#414a70", main, 0.1), trim)


def graded(prefix, rows):
    """Gives each row of a gear table with its item code and its tones."""
    for index, row in enumerate(rows):
        yield f"{prefix}_item{index + 1}", row, tones_of_grade(index // ITEMS_A_GRADE + 1)
