"""The grades of the first boss, the tiers of the second, and the inhibitor. No rank is told by colour alone."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, SLATE, TEAL, VIOLET, darker, lighter

from ..scenery.pen import FONT, WHITE, at, box, cord, disc, fade, glow, icon, line, mirrored, oval, path, shaded, star

SIZE = 140
INHIBITOR_SIZE = 260
PINK = "#ff5fa8"
# Both from the lowest up.
GRADES = {"D": "#aab3c8", "C": GREEN, "B": BLUE, "A": VIOLET, "S": GOLD, "SS": PINK, "L": CORAL, "LL": TEAL}
LEAGUES = {
    "iron": "#8a8fa0",
    "bronze": "#c98850",
    "silver": "#d5def0",
    "gold": GOLD,
    "platinum": TEAL,
    "diamond": BLUE,
    "master": VIOLET,
    "grandmaster": CORAL,
    "challenger": "#fff0a8",
}
DIVISIONS = 3


def stamped(text, y, size, color):
    letters = f'<text y="{y}" {FONT} font-size="{size}" {{}}>{text}</text>'
    return letters.format(f'stroke="{INK}" stroke-width="7" stroke-linejoin="round"') + letters.format(f'fill="{lighter(color, 0.65)}"')


def grade(rank, letters, color):
    rim = path(star(5 + rank, 48, 38), shaded(color), 3)
    return icon(SIZE, rim, disc(0, 0, 32, fade(darker(color, 0.75), darker(color, 0.5)), 3), stamped(letters, 15, 42, color))


def tier(rank, color, division):
    """A shield that gains a feather with every second league, and between those a gem or a crown."""
    feathers = (at(14, 14, path("M0 0Q10-12 35-5Q24 10 0 0Z", shaded(color), 2.5), turn=-62 + 24 * i) for i in range((rank + 1) // 2))
    crown = path("M-19-26L-23-45L-10-37L0-48L10-37L23-45L19-26Z", shaded(GOLD), 2.5) if rank >= 6 else ""
    jewel = path("M0 27L8 37L0 47L-8 37Z", WHITE, 2.5) if rank % 2 == 0 and rank else ""
    shield = "M0-34L27-24Q30 22 0 42Q-30 22-27-24Z"
    face = path(shield, shaded(color), 3) + at(0, 0, path(shield, darker(color, 0.6), 2), scale=0.76)
    return icon(SIZE, mirrored(*feathers), crown, face, jewel, stamped(division, 14, 36, color))


def inhibitor():
    """A splinter of a portal, held between two prongs."""
    prong = cord("M14 32Q42 14 30-24", "#8fa2cc", 5, 1.5) + disc(30, -26, 5, shaded(GOLD), 1.5)
    splinter = path("M0-42L15-12L0 20L-15-12Z", shaded(TEAL), 1.5) + path("M0-42L-15-12L0-6Z", WHITE + "90", 0)
    base = box(-30, 36, 60, 10, 4, shaded(SLATE), 1.5) + box(-20, 28, 40, 10, 3, shaded("#8fa2cc"), 1.5)
    field = oval(0, -4, 26, 7, "none", 0).replace("/>", f' stroke="{VIOLET}" stroke-width="2"/>')
    return icon(INHIBITOR_SIZE, glow(0, -8, 46, 42, TEAL, 0.7), mirrored(prong), field, splinter, base, line("M-20 41H20", TEAL, 2))


def drawings():
    pictures = {f"ConectJobGrade_{letters}": grade(rank, letters, color) for rank, (letters, color) in enumerate(GRADES.items())}
    for rank, (league, color) in enumerate(LEAGUES.items()):
        pictures |= {f"Mutation2Tier_{league}{n}": tier(rank, color, n) for n in range(1, DIVISIONS + 1)}
    return pictures | {"inhibitor": inhibitor()}
