"""Puts a kind and a trait together, as the parts of a skeleton or as one drawing.

Everything is drawn at the size of a common monster, and a boss is then enlarged.
"""

import math
from dataclasses import replace
from typing import NamedTuple

from palette import INK, darker

from ..figures.rig import Rig, Skin
from ..figures.shapes import Art, join, oval, patch, path, shadow, shine, symmetric
from . import faces, moves
from .paint import enlarged, inked, washed

FOOT = "M9 0 L-13 0 Q-15 -10 -6 -11 L-6 -22 L9 -22 Z"
USUAL_WIDTH, USUAL_HEIGHT = 46, 80  # Of the body that traits are drawn for.
GRIP = (-15, 8)  # From the shoulder.
LONGEST_PAW = 28
MOST_STRETCH = 1.15  # What a trait puts before a tall body stays low.
BOUNDS = ((-230, -70), (230, 290))

# The slots from back to front. Each has a bone of its name.
PARENTS = {"shadow": "", "back": "body", "tail": "body", "farFoot": "root", "nearFoot": "root", "farArm": "body"}
PARENTS |= {"body": "root", "face": "body", "front": "body", "top": "body", "nearArm": "body"}


class Body(NamedTuple):
    """It stands on the origin."""

    outline: str  # Its right half, or all of it if that ends in Z.
    width: int  # From the middle to one side.
    height: int
    lift: int = 0  # How far it stands or floats above the ground.
    feet: bool = False


class Kind(NamedTuple):
    body: Body
    color: str
    face: tuple  # Where it lies on the body.
    eyes: str = "dots"
    mouth: str = "smile"
    spread: int = faces.USUAL_SPREAD
    pattern: Art = Art()  # Shows only on the body.
    behind: Art = Art()  # Ears, manes and shells. As the next, from the body's origin.
    over: Art = Art()
    top: Art = Art()  # From the top of the body. It sways, and a blow lifts it off.
    seat: int = 0  # How high on `top` a hat sits. With 0 the hat takes its place.
    head: int = 0  # How far to the right of the middle the top is.
    arm: Art = Art()  # The right one; the left is its mirror image.
    held: Art = Art()  # From the grip.
    tail: Art = Art()
    foot_color: str | None = None


class Trait(NamedTuple):
    """What an adjective does to any kind."""

    wash: tuple | None = None  # A colour and its share.
    ink: str = INK  # For the lines of one that is washed too dark for ink, or too pale.
    eyes: str | None = None
    mouth: str | None = None
    mask: Art = Art()  # Under the eyes. As the next, from the middle of the face.
    worn: Art = Art()  # Over the face, and on the chest below it.
    pattern: Art = Art()  # This and the next three are stretched from the usual body to the kind's.
    ground: Art = Art()
    back: Art = Art()
    front: Art = Art()
    hat: Art = Art()
    above: Art = Art()  # Floats over all that is on the head.
    held: Art = Art()
    size: float = 1
    upside_down: bool = False

    def hides_coat(self):
        return self.wash is not None and self.wash[1] >= 0.6


def paw(color):
    return oval(7, 6, 9, 12, color, width=4).mapped(lambda x, y: (x + (y - 6) * 0.4, y))


def trunk(kind):
    width, height = kind.body.width, kind.body.height
    shade = path(f"M{width * 0.5} {-height} Q{width * 1.15} -4 {-width} -10 L{-width} 20 L90 20 L90 {-height} Z", INK)
    gloss = f"M{-width * 0.68} {-height * 0.64} Q{-width * 0.56} {-height * 0.84} {-width * 0.24} {-height * 0.88}"
    draw = path if kind.body.outline.endswith("Z") else symmetric
    return draw(kind.body.outline, kind.color, width=5, inner=kind.pattern + patch(shade, 0.14) + shine(gloss, 6))


def holding(arm, held, spare_paw):
    """The left arm with a thing. A paw closes over it; a wing or claw would hide it, so has it before its tip."""
    if not held:
        return arm.mirrored()
    arm = arm or spare_paw
    reach = arm.extent()[2]
    if reach <= LONGEST_PAW:
        return held.at(*GRIP) + arm.mirrored()
    return arm.mirrored() + held.at(-reach * 0.75, GRIP[1])


def parts(kind, trait):
    """For each slot its drawings by look, and where it is joined to its parent."""
    body = kind.body
    width, height = body.width, body.height

    def own(art):
        return inked(washed(art, *trait.wash), trait.ink) if trait.wash else art

    def fitted(art, most_stretch=math.inf):
        return art.scaled(width / USUAL_WIDTH, min(height / USUAL_HEIGHT, most_stretch))

    (skin,) = own(trunk(kind))
    hide = own(kind.behind) + Art([replace(skin, inner=skin.inner + fitted(trait.pattern))]) + own(kind.over)
    foot = own(path(FOOT, kind.foot_color or darker(kind.color, 0.18), width=4)) if body.feet else Art()

    top = Art() if trait.hat and not kind.seat else own(kind.top)
    top += trait.hat.at(0, -kind.seat)
    top += trait.above.at(0, (top + hide.at(0, height)).extent()[1])

    far_arm = holding(own(kind.arm), trait.held or own(kind.held), own(paw(kind.color)))
    looks = faces.looks(kind, trait.eyes or kind.eyes, trait.mouth or kind.mouth)
    mask = trait.mask.scaled(max(kind.spread / faces.USUAL_SPREAD, 1), 1)

    drawn = {
        "shadow": (shadow(width * 1.3) + fitted(trait.ground), (0, 0)),
        "back": (trait.back.scaled(max(width / USUAL_WIDTH, 1), height / USUAL_HEIGHT), (0, 0)),
        "tail": (own(kind.tail), (width - 4, -16)),
        "farFoot": (foot, (-width * 0.42, 0)),
        "nearFoot": (foot, (width * 0.42, 0)),
        "farArm": (far_arm, (6 - width, -height * 0.46)),
        "body": (hide + mask.at(*kind.face), (0, -body.lift)),
        "front": (fitted(trait.front, MOST_STRETCH) + trait.worn.at(*kind.face), (0, 0)),
        "top": (top, (kind.head, -height)),
        "nearArm": (own(kind.arm), (width - 8, -height * 0.46)),
    }
    slots = {slot: ({"": art}, joint) for slot, (art, joint) in drawn.items()}
    slots["face"] = ({look: inked(art, trait.ink) for look, art in looks.items()}, kind.face)
    return on_its_head(slots, body) if trait.upside_down else slots


def on_its_head(slots, body):
    """The feet become part of the body, which floats on what used to be its top."""

    def placed(slot):
        looks, joint = slots[slot]
        return looks[""].at(*joint)

    def turned_over(art):
        return art.scaled(1, -1)

    whole = (placed("farFoot") + placed("nearFoot")).at(0, body.lift) + slots["body"][0][""]
    lift = -(whole + placed("top")).extent()[1] - body.height
    turned = {
        slot: ({look: turned_over(art) for look, art in looks.items()}, (x, -body.height - y))
        for slot, (looks, (x, y)) in slots.items()
        if PARENTS[slot] == "body"
    }
    turned |= {foot: ({}, (0, 0)) for foot in ("farFoot", "nearFoot")}
    return slots | turned | {"body": ({"": turned_over(whole).at(0, -body.height)}, (0, -lift))}


class Monster:
    def __init__(self, kind, trait=Trait()):
        self.parts = parts(kind, trait)
        self.size = trait.size

    def standing(self, leaving_out=()):
        """At rest, in one drawing, without what lies on the ground."""

        def placed(slot):
            looks, joint = self.parts[slot]
            art = looks.get("", Art()).at(*joint)
            return art.at(*self.parts["body"][1]) if PARENTS[slot] == "body" else art

        return join(placed(slot) for slot in PARENTS if slot not in ("shadow", *leaving_out))

    def height(self):
        """Without what it holds or has behind it."""
        return -self.standing(leaving_out=("farArm", "back")).extent()[1] * self.size

    def skin(self, size, group):
        size *= self.size
        slots = {
            slot: {look: enlarged(art, size) for look, art in looks.items()} for slot, (looks, _) in self.parts.items()
        }
        joints = {slot: (round(x * size, 1), round(-y * size, 1)) for slot, (_, (x, y)) in self.parts.items()}
        return Skin(slots, joints, group)


def rig(skins, size):
    joined = sorted(PARENTS.items(), key=lambda entry: entry[1] == "body")
    bones = [("root", "", (0, 0), 0)] + [(bone, parent, (0, 0), 0) for bone, parent in joined]
    skins = skins | {"default": next(iter(skins.values()))}
    bounds = [(round(x * size), round(y * size)) for x, y in BOUNDS]
    return Rig(bones, [(slot, slot) for slot in PARENTS], skins, moves.animations(size, PARENTS), bounds)
