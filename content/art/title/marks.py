"""The studio's logo and the game's word mark."""

from palette import GOLD, INK, QUIET, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery.pen import FONT, WHITE, at, box, centered, circle, cord, disc, fade, faint, glow, line, path, twinkle

PEN = 34
RIM = 11
DEPTH = 14
BOWL = "M0-58a50 50 0 1 0 100 0a50 50 0 1 0-100 0"

# Each letter as one stroke of the pen, standing on y = 0, and how far the next one begins. The t is a sword.
LETTERS = [
    ("M152-172A92 92 0 1 0 184-100H112", 228),
    (BOWL + "M100-108V-8", 228 + 14),
    ("M0-54H102C106-130-2-132-2-58C-2-4 56 4 90-12", 134),
    ("M0-108L32-8L70-88L108-8L140-108", 174),
    (BOWL + "M100-108V-8", 152),
    ("M0-108V-8M0-58Q4-110 58-108", 90),
    (BOWL + "M100-192V-8", 100),
]
SWORD_X = 399


def sword():
    blade = "M-20-104V34L0 74L20 34V-104Z"
    return (
        at(0, DEPTH, path(blade, INK, 2 * RIM))
        + path(blade, INK, 2 * RIM)
        + path(blade, fade(WHITE, TEAL), 0)
        + path("M0-104V74L20 34V-104Z", darker(TEAL) + "60", 0)
        + cord("M0-124V-190", "#ee4f5e", 22, 9)
        + line("M-10-146L10-154M-10-166L10-174", darker("#ee4f5e"), 4)
        + cord("M-46-116Q0-100 46-116", lighter(GOLD, 0.2), 26, 9)
        + disc(0, -204, 22, lighter(GOLD, 0.2), 9)
        + disc(0, -108, 14, TEAL, 6)
    )


def word_mark():
    def written(color, width):
        x, strokes = 0, ""
        for stroke, advance in LETTERS:
            strokes += at(x, 0, line(stroke, color, width))
            x += advance
        return strokes

    gilding = (
        '<linearGradient id="gilding" gradientUnits="userSpaceOnUse" x1="0" y1="-170" x2="0" y2="10">'
        f'<stop stop-color="#fff6d6"/><stop offset=".5" stop-color="{GOLD}"/><stop offset="1" stop-color="#f58f2e"/>'
        "</linearGradient>"
    )
    letters = (
        at(0, DEPTH, written(INK, PEN + 2 * RIM))
        + written(INK, PEN + 2 * RIM)
        + at(0, 5, written("#b4552a", PEN))
        + written("url(#gilding)", PEN)
        + line("M6-140A94 94 0 0 1 62-194", WHITE + "c0", 9)
    )
    sparks = at(158, -206, path(twinkle(30), WHITE, 0)) + at(1150, -168, path(twinkle(18), WHITE, 0))
    width = sum(advance for _, advance in LETTERS)
    return centered(1000, 280, gilding, at(-width * 0.39, 52, letters, at(SWORD_X, 0, sword()), sparks, scale=0.78))


def studio():
    """A quill that rises over the moor at night."""
    moor = (
        disc(0, 0, 124, fade("#27306a", "#7a5aa8"), 0)
        + glow(-52, -44, 62, 62, "#fff3d0", 0.5)
        + disc(-52, -44, 21, "#fff3d0", 0)
        + "".join(at(x, y, path(twinkle(r), TEXT, 0)) for x, y, r in ((-6, -92, 8), (-92, 6, 6), (92, 4, 7)))
        + path("M-130 56Q-70 10 0 50T130 36V130H-130Z", darker(VIOLET, 0.5), 0)
        + path("M-130 92Q-40 44 40 76T130 70V130H-130Z", darker(TEAL, 0.45), 0)
    )
    vane = "M0-36C-44-70-50-128-34-166L-18-150L-26-186C-18-214-6-236 10-256C44-206 52-160 42-122L24-112L38-96C30-68 18-50 0-36Z"
    quill = (
        path(vane, fade(WHITE, lighter(TEAL, 0.45)), 6)
        + line("M0-36Q-2-130 6-204", INK, 5)
        + path("M-8-40H8L11-20L0 6L-11-20Z", GOLD, 5)
    )
    emblem = (
        f'<clipPath id="moor"><path d="{circle(124)}"/></clipPath><g clip-path="url(#moor)">{moor}</g>'
        + line(circle(128), TEXT, 8)
        + line("M-22 88Q-50 98-64 84", GOLD, 5)
        + at(-18, 80, quill, turn=26)
    )
    name = f'<text x="7" y="160" {FONT} font-size="72" letter-spacing="14" fill="{TEXT}">QUILLMOOR</text>'
    kind = f'<text x="9" y="208" {FONT} font-size="24" letter-spacing="18" fill="{QUIET}">GAMES</text>'
    rules = faint(0.6, box(-270, 198, 160, 2, 1, QUIET, 0), box(110, 198, 160, 2, 1, QUIET, 0))
    return centered(640, 440, at(0, -62, emblem), name, kind, rules)


def icon():
    """The window's icon: the word mark's sword before an open gate."""
    gate = disc(0, 0, 58, fade("#27306a", VIOLET), 6) + line(circle(46), TEAL, 7)
    return centered(128, 128, gate, at(0, 0, at(0, 72, sword()), scale=0.42, turn=215))
