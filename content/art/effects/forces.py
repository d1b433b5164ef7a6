"""The glow of a worn aura. Each of the four kinds has its colour and its emblem, and each grade adds a layer."""

from dataclasses import replace

from palette import BLUE, CORAL, GOLD, GREEN, lighter

from ..figures.shapes import Art, flame, glow, join, patch, path, polygon, star
from .strokes import WHITE, blade, faded, halo, hoop, on_oval

KINDS = {
    "Basic": (GOLD, star(0, 0, 18, WHITE, rays=4, waist=0.42)),
    "Skill": (BLUE, polygon([(5, -20), (-13, 3), (-2, 3), (-6, 20), (13, -5), (2, -5)], WHITE)),
    "Extra": (GREEN, path("M-13 15 Q-18 -14 14 -17 Q19 12 -13 15 Z", WHITE)),
    "Boss": (CORAL, flame(WHITE).at(0, 20)),
}


def layers(color, emblem):
    """The pictures of one kind."""
    sign = Art([replace(emblem[0], fill=lighter(color, 0.5), paint="flat", width=2.5, stroke=color)])
    teeth = patch(polygon([(-11, -112), (0, -146), (11, -112)], color), 0.85).around(12).scaled(1, 0.4)
    plumes = join(blade((20, 0), on_oval(reach, reach, -turn), 24, color, bend=16) for reach, turn in ((130, -8), (170, 16), (200, 40)))
    return {
        "Ring": glow(0, 0, 96, 38, color, 0.4) + halo(84, 33, color, 4),
        "Mote": glow(0, 0, 13, 13, color, 0.9) + patch(emblem, 0.9).scaled(0.4),
        "Teeth": hoop(112, 45, color, 3, 0.9) + teeth,
        "Sign": glow(0, 0, 26, 26, color, 0.5) + sign,
        "Mantle": glow(0, 0, 105, 150, color, 0.4),
        "Wheel": halo(92, 92, color, 4) + join(sign.scaled(0.7).at(*on_oval(92, 92, turn)) for turn in range(-90, 270, 45)),
        "Wings": faded(plumes, 0.85).paired(),
    }


def drawings():
    return {f"{kind.lower()}{name}": art for kind, look in KINDS.items() for name, art in layers(*look).items()}


def template(kind):
    """The children Grade1 to Grade7; a grade shows its own and all below it."""

    def sprite(name):
        return {"sprites": [f"AtlasForce/{kind.lower()}{name}"]}

    def steady(name, height=0, **more):
        return sprite(name) | {"life": [2], "every": 2, "position": [0, height], "behind": True} | more

    # Half of the way round the signs are before the figure, and the other half behind it.
    circling = sprite("Sign") | {"life": [1.5], "every": 1, "position": [0, 70], "ring": [110, 34], "spread": 0, "orbit": 120}
    rising = {"life": [0.9], "every": 0.22, "scatter": [85, 26], "spread": 0, "speed": [150, 230], "opacity": [1, 1, 1, 0]}
    breathing = {"opacity": [1, 0.6, 1]}
    grades = [
        [steady("Ring")],
        [sprite("Mote") | rising],
        [steady("Teeth", **breathing)],
        [circling | {"direction": 180}, circling | {"direction": 0, "delay": 0.5, "behind": True}],
        [steady("Mantle", 110, **breathing)],
        [steady("Wheel", 160)],
        [steady("Wings", 90, **breathing)],
    ]
    return {
        "children": [
            {"name": f"Grade{grade}", "Particles": {"order": 1, "loops": True, "emitters": emitters}}
            for grade, emitters in enumerate(grades, 1)
        ]
    }
