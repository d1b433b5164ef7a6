"""Puts drawings, bones and movements together into a skeleton file and its atlas.

Here, as in the game, y points up and turns are counter-clockwise; time is counted in frames.
"""

import json
import math
from dataclasses import replace
from typing import NamedTuple

from atlas import write_atlas

FRAMES_A_SECOND = 30


class Move(NamedTuple):
    """How far a bone is from its rest."""

    x: float = 0
    y: float = 0
    turn: float = 0
    wide: float = 1
    high: float = 1

    def written(self):
        return [[round(self.x, 1), round(self.y, 1)], round(self.turn, 1), [round(self.wide, 2), round(self.high, 2)]]


def squash(amount, **move):
    """Lower and wider, or the opposite if the amount is negative."""
    return Move(wide=1 + amount, high=1 - amount, **move)


def seconds(frame):
    return round(frame / FRAMES_A_SECOND, 5)


def acted(keys, faces=(), hits=(), slots=None):
    """From keys (frame, pace, pose), where a pose gives some bones a Move, and faces (frame, look)."""
    bones = sorted({bone for _, _, pose in keys for bone, move in pose.items() if move != Move()})
    looks = {"face": [[seconds(frame), look] for frame, look in faces]} if faces else {}
    return {
        "length": seconds(keys[-1][0]),
        "events": [[seconds(frame), "hit"] for frame in hits],
        "bones": {
            bone: [[seconds(frame), pose.get(bone, Move()).written(), pace] for frame, pace, pose in keys]
            for bone in bones
        },
        "slots": (slots or {}) | looks,
    }


def cycled(frames, pose_at, rounds=1, faces=(), stride=1):
    """A loop from a function that gives the pose for an angle, which goes once around in so many frames.

    A key is set every `stride` frames; slow movements need few.
    """
    times = [start + frame for start in range(0, frames * rounds, frames) for frame in range(0, frames, stride)]
    keys = [(frame, "even", pose_at(math.tau * (frame % frames) / frames)) for frame in times + [frames * rounds]]
    return acted(keys, faces)


def blinks(*frames):
    return [(0, "")] + [key for frame in frames for key in ((frame, "blink"), (frame + 3, ""))]


class Skin(NamedTuple):
    slots: dict  # A slot's drawing, or its drawings by look.
    joints: dict = {}
    group: str = ""  # As a drawing's.


class Rig(NamedTuple):
    bones: list  # name, parent, position, turn
    slots: list  # name, bone; from back to front
    skins: dict
    animations: dict
    bounds: tuple

    def write(self, folder, name):
        sprites = {}  # The skins of a group share the drawings that are the same.

        def looks(skin, slot, drawn):
            by_look = drawn if isinstance(drawn, dict) else {"": drawn}
            return {
                look: sprites.setdefault((art, self.skins[skin].group), f"{skin} {slot} {look}".strip())
                for look, art in by_look.items()
                if art
            }

        skins = {
            key: {"slots": {slot: looks(key, slot, drawn) for slot, drawn in skin.slots.items()}, "joints": skin.joints}
            for key, skin in self.skins.items()
        }
        skeleton = {
            "atlas": f"{name}Parts",
            "bounds": self.bounds,
            "bones": [[bone, parent, [position, turn]] for bone, parent, position, turn in self.bones],
            "slots": [[slot, bone, slot != "shadow"] for slot, bone in self.slots],
            "skins": skins,
            "animations": self.animations,
        }
        drawings = {sprite: replace(art.part(), group=group) for (art, group), sprite in sprites.items()}
        write_atlas(folder, skeleton["atlas"], drawings)
        (folder / f"{name}.skeleton.json").write_text(json.dumps(skeleton, separators=(",", ":")))
