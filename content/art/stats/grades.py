"""The letters and frames of the job and title slots, and the ability cores. A grade is never told by colour alone."""

from palette import BLUE, GOLD, GREEN, INK, NIGHT, VIOLET, darker, lighter, mix

from ..scenery import motifs as m
from ..scenery.pen import FONT, around, at, disc, fade, glow, icon, path, polar, polygon, shaded, shine, star
from .emblems import EMBLEMS

SLOT_SIZE = 76
CORE_SIZE = 160
GREY, PINK = "#aab3c8", "#ff5fa8"

SLOT_GRADES = {"D": GREY, "C": GREEN, "B": BLUE, "A": VIOLET, "S": GOLD, "SS": PINK}
CORE_GRADES = {"F": GREY, "E": m.ORANGE, "D": GREEN, "C": BLUE, "B": VIOLET, "A": PINK}
CORE_STATS = ("atk", "basicDmg", "skillDmg", "bossAddDmg", "extraAddDmg", "criDmg")


def hexagon(radius):
    return polygon(polar(radius, turn) for turn in range(0, 360, 60))


def slot_frame(grade, color):
    """A medal, with more points the better it is."""
    rim = disc(0, 0, 44, shaded(color)) if grade == 1 else path(star(2 + 2 * grade, 48, 39), shaded(color))
    return icon(SLOT_SIZE, rim, disc(0, 0, 33, fade(darker(color, 0.75), darker(color, 0.5)), 3))


def slot_letter(letter, color):
    text = f'<text y="15" {FONT} font-size="42" {{}}>{letter}</text>'
    outline = f'stroke="{INK}" stroke-width="7" stroke-linejoin="round"'
    return icon(SLOT_SIZE, text.format(outline), text.format(f'fill="{lighter(color, 0.6)}"'))


def core(stat, grade, color):
    """A casing with as many lamps lit as its grade; the better ones grow fins and rays."""
    rays = path(star(12, 49, 36), lighter(color, 0.5), 2) if grade == 6 else ""
    fins = around(6, path(f"M-10-32L0-{37 + 2 * grade}L10-32Z", GOLD if grade > 4 else m.STEEL, 2), start=30) if grade > 2 else ""
    lamps = (disc(*polar(35, 60 * lamp), 3.4, "#ffffff" if lamp < grade else darker(color, 0.7), 1.5) for lamp in range(6))
    return icon(
        CORE_SIZE,
        rays,
        fins,
        path(hexagon(43), shaded(color), 3),
        disc(0, 0, 28, mix(NIGHT, color, 0.18), 2.5),
        glow(0, 0, 28, 28, color, 0.25 + grade / 10),
        shine("M-32-15V-4", 2),
        *lamps,
        at(0, 0, EMBLEMS[stat], scale=0.5),
    )


def drawings():
    pictures = {}
    for grade, (letter, color) in enumerate(SLOT_GRADES.items(), 1):
        pictures[f"ConectJobGradeFrame_{letter}"] = slot_frame(grade, color)
        pictures[f"ConectJobGrade_{letter}"] = slot_letter(letter, color)
    for grade, (letter, color) in enumerate(CORE_GRADES.items(), 1):
        pictures |= {f"ability_core_{stat}_{letter}": core(stat, grade, color) for stat in CORE_STATS}
    return pictures
