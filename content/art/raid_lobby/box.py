"""The reward box of the raid's result, and the marks of its lobby."""

from palette import CORAL, GOLD, INK, NIGHT, TEXT

from ..scenery import motifs as m
from ..scenery import pen
from ..scenery.pen import WHITE, at, box, disc, line, oval, path, shaded
from ..scenery.street import IRON

LACQUER = "#c8444e"


def in_frame(y, *parts):
    """Body and lid share one frame, so that they fit when laid over each other."""
    return pen.centered(440, 440, at(0, y, *parts))


def body():
    inside = box(-150, -92, 300, 30, 10, "#ffe9a8")
    straps = pen.mirrored(box(84, -76, 34, 160, 4, shaded(GOLD)) + disc(101, 56, 6, INK, 0))
    crest = disc(0, 0, 54, shaded(NIGHT)) + "".join(at(0, 0, m.sword(), turn=turn, scale=0.8) for turn in (-40, 40))
    shell = box(-160, -76, 320, 160, 18, shaded(LACQUER), 6) + straps + box(-168, 66, 336, 26, 10, shaded(IRON), 6)
    return in_frame(70, oval(0, 92, 196, 20, INK + "60", 0), inside, shell, at(0, 14, crest))


def lid():
    dome = path("M-164 50V0Q-164-58-100-58H100Q164-58 164 0V50Z", shaded(LACQUER), 6)
    straps = pen.mirrored(box(84, -60, 34, 110, 6, shaded(GOLD)))
    rim = box(-172, 30, 344, 28, 10, shaded(GOLD), 6)
    lock = box(-26, 14, 52, 62, 12, shaded(GOLD), 5) + disc(0, 38, 8, INK, 0) + line("M0 40V58", INK, 6)
    return in_frame(-60, dome, pen.shine("M-140 0Q-138-34-126-38M-64-38H-20", 7), straps, rim, lock)


def crown():
    points = path("M-22 16L-26-14L-11-2L0-20L11-2L26-14L22 16Z", shaded(GOLD), 4)
    return pen.centered(64, 52, points, disc(0, 6, 4.5, CORAL, 0))


def door():
    """For putting a member out."""
    arrow = line("M-4 0H22M12-10L22 0L12 10", WHITE, 5)
    return pen.centered(60, 60, line("M4-12V-21H-20V21H4V12", TEXT, 5), arrow)


def drawings():
    return {"box": body(), "box_lid": lid(), "master": crown(), "door": door()}
