"""The pictures that lists show of gear."""

from atlas import Drawing

from . import armors, charms, costumes, hats, hero, pet_costumes, weapons
from .tones import graded, tones_of_grade

SIZE = 128


def gear():
    """For each kind of gear its pictures by item code. The higher the grade, the more of the square they fill."""

    def kind(prefix, rows, draw):
        return {code: draw(row, t).picture(SIZE, 0.84 + 0.02 * t.grade) for code, row, t in graded(prefix, rows)}

    rings = {
        f"r_item{grade}": charms.ring(metal, setting, tones_of_grade(grade)).picture(SIZE, 0.7 + 0.04 * grade)
        for grade, (metal, setting) in enumerate(charms.RINGS, 1)
    }
    return [
        kind("w", weapons.WEAPONS, lambda row, tones: weapons.sword(row, tones).turned(45)),
        kind("d", armors.ARMORS, armors.on_hanger),
        kind("h", hats.HATS, hats.on_shelf),
        kind("o", charms.AURAS, charms.aura),
        rings,
        {code: art.picture(SIZE, 0.98) for code, art in (costumes.on_shelf() | pet_costumes.on_shelf()).items()},
    ]


def portrait():
    return Drawing(SIZE, SIZE, hero.portrait().scaled(0.86).at(SIZE / 2, 68).svg())
