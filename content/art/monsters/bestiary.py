"""Finds the monster that a skin's name stands for: "lost-pigeon" is a trait and a kind, "pigeon" the kind alone."""

import itertools
import sys

from atlas import Drawing

from . import bosses, common
from .anatomy import Monster, Trait
from .paint import enlarged
from .traits import TRAITS

SIZES = {"Monster": 1, "Boss": 2.3}  # By skeleton.
KINDS = {draw.__name__: (draw, coats) for draw, coats in (common.KINDS | bosses.KINDS).items()}
PORTRAIT_FILL = 0.94


def monsters(skins):
    """By skin. Those of one kind take its coats in turn, so that they differ in colour too."""
    coats = {name: itertools.cycle(colors) for name, (_, colors) in KINDS.items()}
    found = {}
    for skin in dict.fromkeys(skins):
        trait, _, kind = skin.rpartition("-")
        if kind not in KINDS or (trait and trait not in TRAITS):
            sys.exit(f"{skin}: a skin is named after one of TRAITS and one of KINDS")
        trait = TRAITS.get(trait, Trait())
        draw, (natural, *_) = KINDS[kind]
        found[skin] = Monster(draw(natural if trait.hides_coat() else next(coats[kind])), trait)
    return found


def standing(skin):
    """One drawing, for pictures in which a monster appears."""
    return monsters([skin])[skin].standing()


def portrait(monster, size):
    art = monster.standing()
    left, top, right, bottom = art.extent()
    zoom = size * PORTRAIT_FILL / max(right - left, bottom - top)
    return Drawing(
        size, size, enlarged(art.at(-(left + right) / 2, -(top + bottom) / 2), zoom).at(size / 2, size / 2).svg()
    )
