"""Eyes and mouths, and the looks that a face takes on in the fight. The origin lies between the eyes."""

from palette import GOLD, INK, VIOLET

from ..figures.shapes import THIN, WHITE, Art, box, disc, glow, join, line, oval, patch, path, polygon
from ..figures.tones import RED
from .paint import ORANGE, PINK, SKY

THROAT = "#6d1f3a"
USUAL_SPREAD = 15
SINGLE_EYE_SIZE = 1.5


def pupil(radius):
    return patch(oval(0, 0, radius, radius * 1.55, INK) + disc(-radius * 0.3, -radius * 0.65, radius * 0.42, WHITE))


def eyeball(radius, color=WHITE):
    return oval(0, 0, radius, radius * 1.15, color, paint="flat", width=THIN) + pupil(radius * 0.45).at(-radius / 4, 0)


def fangs(*places):
    return join(polygon([(x - 3.5, 0), (x + 3.5, 0), (x, 7)], WHITE, paint="flat", width=2) for x in places)


HALF_SHUT = patch(path("M-6 -3 L6 -3 Q6 9 0 9 Q-6 9 -6 -3 Z", INK)) + line("M-9 -3 L9 -3", INK, 3.5)
SHUT = line("M-7 1 Q0 6 7 1", INK, 4)
BAG = patch(oval(0, 7, 11, 9, "#4a2f86"), 0.55)
EYES = {
    "dots": pupil(6),
    "stare": eyeball(10),
    "sleepy": HALF_SHUT + patch(disc(-2, 2, 1.8, WHITE)),
    "glare": eyeball(8.5),
    "wild": eyeball(9, "#ffe36e"),
    "shut": SHUT,
    "happy": line("M-7 3 Q0 -8 7 3", INK, 4),
    "weeping": box(-4.5, 2, 4.5, 27, 4, SKY, width=2) + line("M-8 1 L8 1", INK, 4.5),
    "weary": BAG + HALF_SHUT,
    "bloodshot": BAG.at(0, 2) + disc(0, 0, 10, "#ffd0d0", paint="flat", width=THIN) + patch(disc(-1, 0, 2.6, INK)),
    "spiral": disc(0, 0, 11, WHITE, paint="flat", width=2.5)
    + line("M0 1 Q4 -1 1 -4 Q-5 -5 -5 1 Q-3 8 4 6 Q10 1 6 -7", INK, 2.2),
    "hollow": patch(oval(0, 0, 8.5, 11, INK) + disc(0, 1, 2.6, "#9ffff0")),
    "glowing": glow(0, 0, 15, 15, VIOLET) + patch(oval(0, 0, 6, 8.5, WHITE)),
    "starry": patch(oval(0, 0, 6, 9, "#fff3b0")),
}
SCOWLING = ("glare", "wild")

MOUTHS = {
    "none": Art(),
    "smile": line("M-6 0 Q0 7 6 0"),
    "wide": line("M-22 0 Q0 12 22 0", INK, 3.5),
    "frown": line("M-7 5 Q0 -1 7 5"),
    "wavy": line("M-10 3 Q-7 -2 -3 3 Q0 7 3 3 Q7 -2 10 3"),
    "fang": fangs(4).at(0, 3) + line("M-9 1 Q0 5 10 1"),
    "gape": oval(0, 4, 5, 6.5, THROAT, width=2.5),
    "song": oval(0, 6, 10, 11, THROAT, width=THIN, inner=patch(disc(0, 17, 8, RED))),
    "panting": box(-9, -1, 9, 9, 4, THROAT, width=2.5) + box(-6, 4, 6, 20, 6, PINK, width=2.5),
    "teeth": box(-5, 2, 5, 11, 2, WHITE, width=2.5) + line("M-9 0 Q-5 5 0 0 Q5 5 9 0") + patch(oval(0, -4, 4, 3, RED)),
    "snout": line("M-7 1 Q-3 5 0 -2 Q3 5 7 1"),
    "whiskers": line("M-9 0 Q-5 6 0 -1 Q5 6 9 0") + line("M28 -5 L40 -8 M28 1 L40 2", INK, 2).paired(),
    "jowls": fangs(-9, 9).at(0, 3) + line("M-16 0 Q-7 8 0 -2 Q7 8 16 0", INK, 3.5),
    "tusks": polygon([(11, 7), (19, 9), (19, -1)], WHITE, width=3.5).paired() + line("M-21 10 Q0 3 21 10", INK, 5),
    "grille": box(-20, 4, 20, 18, 5, WHITE, inner=line("M-20 8 L-13 15 L-7 7 L0 15 L7 7 L13 15 L20 8", INK, 3.5)),
}
NOSES = {"snout": patch(oval(0, -3, 5.5, 4, INK)), "jowls": patch(oval(0, -3, 7, 4.5, INK))}  # By the mouth below.
# These keep their shape whatever the monster feels.
BEAKS = {
    "beak": path("M6 -4 Q-4 -10 -18 2 Q-4 9 6 4 Z", ORANGE, width=THIN),
    "hook": path("M-6 -6 Q0 -10 6 -6 Q4 3 -1 8 Q-5 2 -6 -6 Z", GOLD, width=THIN),
    "bill": oval(-10, 5, 14, 5, ORANGE, width=THIN)
    + path("M8 0 Q-2 -10 -14 -3 Q-30 -6 -28 1 Q-10 8 8 0 Z", ORANGE, width=THIN),
    "spout": oval(-2, 4, 9, 9, PINK, width=THIN) + patch(disc(-3, 4, 4, THROAT)),
}
ROAR = box(-12, -1, 12, 16, 7, THROAT, width=THIN, inner=patch(disc(0, 19, 9, RED)) + fangs(-6, 6))


def looks(kind, eyes, mouth):
    """The face of a kind by its look, with these eyes and this mouth. Eyes with no spread are one."""
    spread = kind.spread

    def both(art, mirrored=True):
        if not spread:
            return art.scaled(SINGLE_EYE_SIZE).at(0, -5)
        return art.at(-spread, 0) + (art.mirrored() if mirrored else art).at(spread, 0)

    open_eyes = both(EYES[eyes], mirrored=False)
    brows = both(line("M-10 -15 L9 -7", INK, 5 if eyes in SCOWLING else 4))
    scowl = brows if eyes in SCOWLING else Art()
    nose = NOSES.get(kind.mouth, Art())
    calm, roar, gasp = (
        (BEAKS.get(kind.mouth) or art.at(0, 3 if nose else 0) + nose).at(0, 13)
        for art in (MOUTHS.get(mouth), ROAR, MOUTHS["gape"])
    )
    blush = patch(oval(max(spread, USUAL_SPREAD) + 11, 11, 6, 4, "#ff6f86"), 0.45).paired()
    cheeks = Art() if scowl or kind.eyes in SCOWLING else blush
    faces = {
        "": open_eyes + scowl + calm,
        "blink": both(SHUT) + scowl + calm,
        "fierce": open_eyes + brows + roar,
        "hurt": both(line("M-7 -7 L6 0 L-7 6", INK, 4.5)) + gasp,
        "out": both(line("M-6 -6 L6 6 M-6 6 L6 -6", INK, 4.5)) + gasp,
    }
    return {look: cheeks + art for look, art in faces.items()}
