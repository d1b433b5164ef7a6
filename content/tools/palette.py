"""The game's colours, for everything that is drawn. Layouts have the same ones in the theme."""

import json
from pathlib import Path

_THEME = json.loads((Path(__file__).parent.parent / "theme" / "Game.theme.json").read_text(encoding="utf-8"))["values"]

INK, NIGHT, DUSK, SLATE, LINE = (_THEME[name] for name in ("ink", "night", "dusk", "slate", "line"))
TEXT, QUIET = _THEME["text"], _THEME["quiet"]
GOLD, CORAL, TEAL, GREEN, BLUE, VIOLET = (_THEME[name] for name in ("gold", "coral", "teal", "green", "blue", "violet"))
GRADES = {grade: _THEME[f"grade{grade}"] for grade in range(1, 8)}


def mix(color, other, share):
    channels = (round(int(color[i : i + 2], 16) * (1 - share) + int(other[i : i + 2], 16) * share) for i in (1, 3, 5))
    return "#" + "".join(f"{channel:02x}" for channel in channels)


def lighter(color, share=0.35):
    return mix(color, "#ffffff", share)


def darker(color, share=0.3):
    return mix(color, INK, share)
