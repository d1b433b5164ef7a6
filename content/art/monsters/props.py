"""What monsters have picked up in the city.

A hat stands on the origin and a held thing has its grip there. What is worn has the middle of the face there.
"""

from palette import BLUE, CORAL, GOLD, INK, TEAL, darker, lighter

from ..figures.shapes import THIN, WHITE, box, cord, disc, glow, join, line, oval, patch, path, polygon, shine, star
from ..figures.shapes import symmetric
from ..figures.tones import LEATHER, RED, STEEL
from .paint import CREAM, LEAF, LEMON, NAVY, ORANGE, PINK, ROSE, SKY, SOOT, STRAW, WOOD, merged, scattered


def crown():
    return symmetric("M0 -34 L10 -14 L26 -28 L22 6 L0 6", GOLD) + disc(0, -5, 5, RED, width=2.5)


def horsehair_hat():
    beads = scattered(disc(0, 0, 3, GOLD, width=2), (40, 18), (42, 26), (42, 34), (40, 42))
    tube = symmetric("M0 -32 L16 -32 L21 8 L0 11", "#39406b", inner=line("M-24 0 Q0 6 24 0", STEEL, 3))
    return beads + oval(0, 8, 56, 9, "#39406b") + tube


def ritual_crown():
    string = line("M0 0 L0 24", INK, 2) + join(
        disc(0, y, 3.6, c, width=2) for y, c in ((8, RED), (16, TEAL), (24, GOLD))
    )
    cap = box(-18, -20, 18, 10, 3, SOOT, inner=line("M-20 3 L20 3", GOLD, 5))
    return scattered(string, (34, -20), (45, -20)).paired() + cap + box(-50, -27, 50, -17, 3, RED)


def nightcap():
    stripes = line("M-30 -6 L34 -12 M-10 -28 L44 -22", WHITE, 7)
    cap = path("M-30 10 Q-22 -36 16 -36 Q44 -32 52 2 Q38 -12 28 -8 L32 10 Z", NAVY, inner=stripes)
    return cap + box(-35, 4, 36, 16, 6, WHITE, width=4) + disc(53, 7, 9, LEMON, width=4)


def trilby():
    top = symmetric("M0 -20 Q18 -28 22 -18 L26 8 L0 8", "#8a7a68", inner=box(-30, -4, 30, 5, 0, RED, width=2))
    return (top + box(-40, 5, 40, 13, 4, "#8a7a68", width=4)).turned(-6)


def paper_pile():
    files = ((-2, WHITE, 0), (4, SKY, -4), (-5, WHITE, 5), (3, LEMON, -6))
    return join(
        box(x - 28, -6, x + 28, 6, 2, color, width=3.5).turned(turn).at(0, -11 * i)
        for i, (x, color, turn) in enumerate(files)
    )


def snow_cap():
    icicles = scattered(polygon([(-5, 0), (5, 0), (0, 18)], SKY, width=2.5), (-26, 10, 0.8), (22, 11), (31, 10, 0.7))
    heap = scattered(oval(0, 0, 14, 9, WHITE), (-20, 7), (-4, -1, 1.2), (12, 3, 1.1), (25, 8, 0.8))
    flake = line("M0 0 L0 -12 M-4 -10 L0 -6 L4 -10", WHITE, 2.5).around(6)
    return icicles + merged(heap, 4) + flake.at(30, -20)


def moss():
    fern = cord("M0 0 Q-4 -22 8 -26 Q18 -24 12 -15", "#b6ec6a", 3)
    cushion = merged(
        scattered(disc(0, 0, 13, "#3f8f45"), (-28, 12, 0.8), (-13, 4), (6, 2, 1.1), (24, 8), (35, 20, 0.7))
    )
    flowers = scattered(patch(disc(0, 0, 3, LEMON)), (-14, 0), (8, 6), (26, 4))
    return fern.at(10, -8) + fern.mirrored().scaled(0.7).at(-14, -4) + cushion + flowers


def cloud(color):
    return merged(
        scattered(disc(0, 0, 12, color), (-22, 2, 0.85), (-8, -5, 1.15), (10, -3), (23, 3, 0.8), (0, 4, 0.85)), 3.5
    )


def drop():
    return path("M0 -9 Q9 4 0 6 Q-9 4 0 -9 Z", SKY, width=2.5)


def question_mark():
    return cord("M-8 -24 Q-6 -34 3 -33 Q14 -29 6 -21 Q0 -17 0 -12", LEMON, 4.5) + disc(0, -1, 4, LEMON, width=THIN)


def note(color):
    return cord("M5 0 L5 -22 Q8 -15 15 -14", color, 2.5) + oval(0, 0, 7, 5.5, color, width=THIN)


def snore():
    return cord("M-7 -7 L7 -7 L-7 7 L7 7", WHITE, 3)


def on_a_stick(art, length=52, color=WOOD):
    return (cord(f"M0 10 L0 {-length}", color, 3.5) + art.at(0, -length)).turned(-14)


def town_map():
    route = line("M-40 -16 Q-24 -18 -22 -6 Q-18 4 4 0", SKY, 6) + line("M-11 -20 L-3 -12 M-11 -12 L-3 -20", RED, 3)
    folds = patch(polygon([(-25, -30), (-12, -30), (-12, 20), (-25, 20)], "#bfe6a0"))
    return polygon(
        [(-38, -24), (-25, -29), (-12, -24), (2, -29), (2, 6), (-12, 11), (-25, 6), (-38, 11)],
        CREAM,
        width=3.5,
        inner=folds + route,
    )


def void_card():
    cross = line("M-8 -8 L8 8 M-8 8 L8 -8", RED, 5.5)
    return (
        (box(-16, -21, 16, 21, 5, WHITE, width=4, inner=box(-20, -24, 20, -13, 0, BLUE, width=0)) + cross.at(0, 3))
        .turned(-16)
        .at(-14, -18)
    )


def tour_flag():
    return on_a_stick(polygon([(0, -16), (-38, -2), (0, 12)], LEMON, width=3.5) + patch(disc(-12, -2, 5, RED)), 62)


def first_ticket():
    return on_a_stick(star(0, -8, 25, LEMON, rays=10, waist=0.8, width=3.5) + line("M-6 -14 L1 -20 L1 3", RED, 6), 42)


def broken_heart():
    half = path("M0 -12 C8 -28 28 -18 22 -2 Q16 10 0 22 L5 10 L-3 2 L4 -5 Z", ROSE, width=3.5)
    other = path("M0 -12 C-8 -28 -28 -18 -22 -2 Q-16 10 0 22 L5 10 L-3 2 L4 -5 Z", ROSE, width=3.5)
    return line("M0 4 Q-16 -16 -10 -42", WHITE, 2) + (other.turned(-10).at(-3, 0) + half.turned(10).at(4, 0)).at(
        -10, -62
    )


def drumstick():
    bone = merged(box(-4, -24, 4, 8, 2, WHITE) + disc(-4, 11, 5, WHITE) + disc(4, 11, 5, WHITE), THIN)
    crumbs = scattered(patch(disc(0, 0, 2.4, "#9c5420")), (-6, -44), (7, -38), (-2, -31), (4, -52))
    return (bone + symmetric("M0 -62 C26 -62 24 -30 6 -16 L0 -16", "#e8953f", inner=crumbs)).turned(-24)


def coffee():
    cup = symmetric("M0 -30 L15 -30 L11 10 L0 10", WHITE, width=4, inner=box(-20, -18, 20, -2, 0, LEATHER, width=2))
    steam = line("M-4 -44 Q-10 -50 -4 -56 Q2 -62 -4 -68 M6 -44 Q1 -50 6 -56", WHITE, 3, 0.8)
    return (cup + box(-18, -37, 18, -28, 3, SOOT, width=3.5) + steam).at(-12, 0)


def branch():
    leaves = scattered(oval(0, 0, 8, 12, LEAF, width=THIN), (-10, 4), (10, 0), (0, -12), (-9, 22, 0.8))
    return on_a_stick(leaves, 46)


def microphone():
    head = disc(
        0, -6, 13, STEEL, width=4, inner=line("M-13 -10 L13 -10 M-13 -2 L13 -2 M-4 -20 L-4 8 M4 -20 L4 8", SOOT, 1.5)
    )
    return (box(-5, -22, 5, 12, 3, ROSE, width=4) + head.at(0, -24)).turned(-20).at(-4, 0)


def sale_sign():
    percent = line("M8 -20 L-8 2", WHITE, 4) + scattered(patch(disc(0, 0, 4.5, WHITE)), (-9, -17), (9, -1))
    return on_a_stick(box(-24, -29, 24, 11, 6, RED, width=4) + percent, 48)


def fan():
    ribs = join(line("M0 0 L0 -44", darker(CREAM), 1.5).turned(turn) for turn in (-28, 0, 28))
    return path("M0 4 L-32 -26 Q0 -56 32 -26 Z", CREAM, width=3.5, inner=ribs + patch(disc(0, -27, 7, RED))).turned(-34)


def pompom(color):
    return star(0, 0, 22, color, rays=11, waist=0.68, width=3.5) + patch(star(0, 0, 12, lighter(color, 0.5), rays=7))


def alarm_clock():
    bells = disc(14, -19, 8, GOLD, width=THIN).paired()
    dial = disc(0, 0, 21, RED, width=4) + disc(0, 0, 15, WHITE, width=2) + line("M0 -10 L0 0 L-7 3", INK, 3)
    return (bells + dial + line("M26 -28 L31 -33 M0 -30 L0 -37", WHITE, 3).paired()).turned(-14).at(-18, -22)


def lantern():
    silk = box(
        -14, 0, 14, 36, 7, BLUE, width=4, inner=box(-20, -4, 20, 17, 0, RED, width=0) + glow(0, 18, 14, 18, LEMON, 1)
    )
    lamp = glow(0, 18, 28, 32, GOLD, 0.7) + line("M0 -12 L0 0", STRAW, 2.5) + silk + cord("M0 39 L0 46", GOLD, 2.5)
    return cord("M2 8 Q8 -84 -20 -86", WOOD, 3.5) + lamp.at(-20, -74)


def incense():
    smoke = line("M0 -2 Q-9 -11 0 -19 Q8 -27 -2 -35", WHITE, 3)
    return on_a_stick(smoke + disc(0, 2, 4.5, GOLD, width=THIN), 40, RED)


def marshmallows():
    sweet = box(-11, -9, 11, 9, 5, CREAM, width=3.5, inner=patch(oval(-10, -4, 9, 12, "#c9792f")))
    return on_a_stick(scattered(sweet, (0, 4), (0, 24)), 66, STRAW)


def suitcase():
    stickers = disc(-24, 14, 5, LEMON, width=2) + box(-16, 20, -4, 28, 2, WHITE, width=2)
    return cord("M-24 2 L-24 -12 L-2 -12 L-2 2", STEEL, 3) + box(-36, -2, 8, 34, 6, TEAL, width=4) + stickers


def staff():
    gourd = merged(disc(-22, -42, 5, ORANGE) + disc(-22, -31, 8, ORANGE), THIN)
    return cord("M-2 34 L-6 -52 Q-8 -74 -22 -68 Q-28 -58 -18 -56", WOOD, 5.5) + gourd


def star_wand():
    return on_a_stick(glow(0, -6, 28, 28, LEMON) + star(0, -6, 18, LEMON, width=3.5), 50, WHITE)


def briefcase():
    return (
        cord("M-16 6 L-16 -2 L0 -2 L0 6", LEATHER, 2.5)
        + box(-30, 4, 12, 32, 4, LEATHER, width=4)
        + box(-13, 12, -5, 19, 1, GOLD, width=2)
    )


def necktie(color):
    return symmetric("M0 2 L3 4 L8 22 L0 30", color, width=THIN) + oval(0, 2, 5.5, 4.5, color, width=THIN)


def headband(color):
    ends = path("M38 -20 Q52 -36 64 -30 Q54 -20 38 -20 Q58 -18 62 -6 Q48 -6 38 -20 Z", color, width=THIN)
    return ends + path("M-32 -26 Q4 -32 40 -26 L42 -16 Q4 -22 -34 -16 Z", color, width=THIN)


def sunglasses():
    lens = path("M3 -8 L28 -8 Q28 11 16 11 Q4 11 3 -8 Z", "#2a2f55", width=THIN) + shine("M10 -3 L14 -3", 2.5)
    return lens.paired() + line("M-4 -6 L4 -6", INK, 3.5)


def spectacles():
    return box(3, -10, 28, 10, 4, None, width=3.5).paired() + line("M-3 -3 L3 -3", INK, 3.5)


def camera():
    body = box(-16, 20, 18, 41, 4, SOOT, width=3.5) + disc(1, 31, 7.5, SKY, width=THIN)
    return line("M-30 12 L-14 24 M34 12 L16 24", RED, 3) + body


def noodle_bowl():
    noodles = box(-8, 15, 8, 34, 3, "#ffd977", width=2.5, inner=line("M-3 16 L-3 34 M3 16 L3 34", "#d99a2b", 1.5))
    bowl = symmetric("M0 29 L29 29 Q28 50 0 50", RED, width=4, inner=line("M-30 38 L30 38", WHITE, 4))
    return noodles + bowl


def chopsticks():
    return cord("M2 8 L-14 -44 M6 8 L-2 -46", RED, 3) + cord(
        "M-12 -38 Q-26 -34 -22 -18 Q-20 -10 -26 -4", "#ffd977", 3.5
    )


def guitar():
    body = merged(disc(8, 0, 18, ORANGE) + disc(-11, 0, 13, ORANGE), 4)
    neck = box(-62, -4, -10, 4, 1, LEATHER, width=THIN) + box(-74, -6, -60, 6, 2, STRAW, width=THIN)
    return (
        (body + neck + patch(disc(-2, 0, 6, INK)) + line("M-60 0 L16 0", CREAM, 1.5) + line("M16 -6 L16 6", INK, 4))
        .turned(14)
        .at(14, 38)
    )


def toast():
    return (
        symmetric(
            "M0 -14 C20 -16 20 -4 13 -2 L13 14 L0 14", WOOD, width=THIN, inner=patch(box(-9, -10, 9, 10, 3, CREAM))
        )
        .turned(24)
        .at(-8, 27)
    )


def talisman():
    script = line("M-4 -34 L4 -34 M0 -38 L0 -26 M-4 -28 L4 -24 L-4 -19 L4 -15", RED, 2)
    return (box(-9, -44, 9, -9, 1, LEMON, width=THIN) + script).turned(6)


def beard():
    brows = path("M6 -12 Q20 -24 36 -2 Q20 -12 6 -7 Z", WHITE, width=2.5).paired()
    return symmetric("M0 18 Q12 14 20 18 Q18 42 0 56", WHITE, width=THIN) + brows + moustache(WHITE)


def moustache(color):
    return path("M0 9 Q12 4 26 20 Q10 20 0 13 Z", color, width=2.5).paired()


def dummy():
    return (
        oval(0, 16, 11, 7.5, SKY, width=THIN)
        + disc(0, 22, 6, None, width=6)
        + disc(0, 22, 6, None, width=2, stroke=PINK)
        + disc(0, 16, 4, LEMON, width=2)
    )


def staff_card():
    return (
        line("M8 22 L22 30", BLUE, 2.5)
        + box(16, 26, 34, 40, 2, WHITE, width=2.5)
        + patch(box(19, 29, 25, 37, 1, CORAL))
    )
