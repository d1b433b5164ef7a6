"""The kinds of boss: figures of the old tales and large machines, all of whom have a rank in the monsters' firm."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from ..figures.shapes import THIN, WHITE, box, cord, disc, flame, join, line, oval, patch, path, polygon, star
from ..figures.shapes import symmetric, wing
from ..figures.tones import LEATHER, RED, STEEL
from .anatomy import Body, Kind, paw
from .limbs import BALL, PEAR, band, belly, brush, eye_bumps, pointed_ears, round_ears, seams
from .paint import CREAM, GREY, LEAF, LEMON, LILAC, MINT, NAVY, ORANGE, PINK, ROSE, SKY, SOOT, STRAW, WOOD
from .paint import merged, scattered
from .props import crown, horsehair_hat, necktie


def fist(color):
    return paw(color).scaled(1.2)


def robot_arm(color):
    return cord("M0 0 Q14 2 14 14", GREY, 6) + disc(14, 19, 10, color)


def goblin(coat):
    horn = path("M-9 6 Q-8 -14 6 -28 Q6 -10 10 8 Z", GOLD, inner=seams("M-10 -4 L10 -2 M-8 -13 L10 -11", GOLD))
    mane = symmetric("M0 -16 L8 -6 L18 -12 L22 -2 L36 -3 L35 7 L46 14 L36 22 Q26 12 16 16 L8 11 L0 18", "#3b3f8c")
    stripes = join(patch(polygon([(x - 4, -24), (x + 4, -24), (x + 1, -7)], INK)) for x in range(-36, 40, 16))
    shorts = path("M-50 -24 Q0 -12 50 -24 L50 4 L-50 4 Z", GOLD, inner=stripes)
    studs = scattered(star(0, 0, 6, STEEL, rays=3, width=THIN), (-11, -46), (10, -38), (-7, -27), (3, -54))
    club = (symmetric("M0 -60 C20 -60 12 -26 4 0 L4 10 L0 10", LEATHER) + studs).turned(-12)
    top = mane + horn.turned(14).at(22, 0).paired()
    return Kind(BALL, coat, (-6, -50), "glare", "tusks", pattern=shorts, top=top, seat=8, arm=fist(coat), held=club)


def train(coat):
    carriage = Body("M0 -100 Q42 -100 46 -76 L50 -14 Q50 0 36 0 L0 0", 48, 100, 6, True)
    sign = box(-17, -96, 11, -86, 3, INK, width=0) + line("M-11 -91 L-7 -91 M-2 -91 L5 -91", GOLD, 3)
    lamps = scattered(disc(0, 0, 7, "#fff3b0"), (-35, -18), (30, -18))
    cab = box(-40, -82, 33, -48, 9, "#8fe3ff") + band(-28, -9, coat) + lamps + sign
    pantograph = cord("M0 2 L-16 -11 L0 -24 L16 -11 Z M-24 -22 Q0 -30 24 -22", STEEL, 2.6)
    top = pantograph + star(24, -27, 10, TEAL, rays=4, waist=0.4, width=THIN)
    return Kind(
        carriage, STEEL, (-7, -60), "glare", "grille", pattern=cab, top=top, arm=robot_arm(coat), foot_color=SOOT
    )


def guardian_lion(coat):
    fur = darker(coat, 0.35)
    curl = disc(0, -50, 14, fur, width=4, inner=line("M-5 -50 Q0 -61 5 -53 Q3 -48 0 -51", lighter(coat), 2))
    scales = scattered(seams("M-6 0 Q0 8 6 0", coat), (22, -16), (34, -22), (-30, -16), (28, -8))
    bell = line("M-50 -32 Q-4 -12 50 -32", RED, 7) + disc(-6, -14, 9, GOLD, width=THIN) + line("M-6 -13 L-6 -6", INK, 3)
    horn = symmetric("M0 -24 Q7 -12 8 6 L0 9", CREAM, inner=seams("M-8 -3 L8 -3 M-8 -11 L8 -11", CREAM)).at(-4, 0)
    hide, mane = scales + patch(oval(-6, -39, 21, 13, CREAM)) + bell, curl.around(12).at(-1, -50)
    tail = flame(CORAL).turned(50).at(0, 8)
    return Kind(BALL, coat, (-6, -56), "wild", "jowls", pattern=hide, behind=mane, top=horn, tail=tail)


def tiger(coat):
    stripe = patch(polygon([(54, -5), (54, 5), (30, 1)], INK))
    stripes = scattered(stripe, (0, -58), (0, -44), (6, -30)).paired() + line(
        "M-15 -82 L3 -82 M-18 -75 L6 -75 M-6 -86 L-6 -70", INK, 5
    )
    hide = belly(WHITE) + stripes + patch(oval(-6, -39, 23, 14, WHITE))
    tail = cord("M-4 4 Q30 6 24 -24 Q20 -42 34 -46", coat, 9) + line(
        "M12 -2 L18 6 M19 -14 L30 -14 M19 -31 L29 -29", INK, 5
    )
    pipe = cord("M8 4 L-20 -32", LEATHER, 2.5) + box(-29, -44, -16, -31, 4, GOLD, width=THIN)
    smoke = merged(scattered(disc(0, 0, 5, WHITE), (-24, -54), (-18, -61, 1.3), (-26, -64)), THIN)
    ears, tie = round_ears(coat, 31, 80, WHITE), necktie(NAVY).scaled(0.8).at(-6, -26)
    return Kind(
        PEAR,
        coat,
        (-6, -56),
        "wild",
        "jowls",
        pattern=hide,
        behind=ears,
        over=tie,
        arm=fist(coat),
        held=pipe + smoke,
        tail=tail,
    )


def vending_machine(coat):
    cabinet = Body("M0 -112 L34 -112 Q42 -112 42 -104 L42 -6 Q42 0 36 0 L0 0", 43, 112, 7, True)
    cans = join(
        box(x, -101, x + 10, -84, 2, color, width=2.5)
        for x, color in zip(range(-31, 30, 13), (RED, LEMON, LEAF, ORANGE, BLUE))
    )
    window = box(-36, -106, 36, -79, 4, "#dff6ff", width=THIN) + cans
    slots = (
        box(-30, -19, 16, -7, 3, INK, width=0)
        + box(27, -60, 37, -36, 2, STEEL, width=2.5)
        + line("M32 -55 L32 -47", INK, 3)
    )
    can = box(-14, -22, 6, 8, 4, LEMON, width=4, inner=band(-12, -3, RED))
    stars = scattered(star(0, 0, 8, GOLD, width=THIN), (-18, -7), (18, -7), (0, -10, 1.2))
    return Kind(
        cabinet,
        coat,
        (-7, -55),
        "glare",
        "grille",
        pattern=window + slots,
        top=stars,
        arm=robot_arm(WHITE),
        held=can.at(-4, 6),
        foot_color=SOOT,
    )


def octopus(coat):
    bulb = Body("M0 -100 C34 -100 48 -78 46 -56 C44 -36 34 -28 34 -14 Q30 -4 0 -4", 42, 100, 6)
    shade = darker(coat, 0.15)
    legs = cord("M26 -18 Q44 4 60 -4 Q68 -12 60 -18", shade, 11).paired()
    front = cord("M10 -14 Q12 2 26 0", coat, 11).paired() + patch(oval(0, -18, 24, 9, coat))
    arm = cord("M0 14 Q24 18 26 -2 Q26 -20 36 -18", coat, 10) + scattered(
        patch(disc(0, 0, 2.4, CREAM)), (16, 13), (25, 3), (27, -9)
    )
    spots = scattered(patch(disc(0, 0, 5, shade)), (22, -82), (33, -70, 0.7), (10, -90, 0.6))
    hat = symmetric("M0 -26 L20 -26 L17 4 L0 4", SOOT, inner=band(-8, 0, RED)) + box(-28, 1, 28, 8, 3, SOOT, width=4)
    return Kind(
        bulb, coat, (-6, -54), "glare", "spout", pattern=spots, behind=legs, over=front, top=hat.turned(-8), arm=arm
    )


def toad(coat):
    squat = Body("M0 -76 C36 -78 60 -62 60 -32 Q60 0 0 0", 58, 76, 2)
    haunch = oval(54, -17, 15, 19, darker(coat, 0.15)) + oval(58, -2, 17, 5, darker(coat, 0.15), width=4)
    warts = scattered(
        patch(disc(0, 0, 4, darker(coat))), (42, -54), (50, -42, 0.8), (38, -42, 0.6), (-48, -46), (-42, -56, 0.6)
    )
    coin = disc(-4, -18, 13, GOLD, width=4) + box(-8, -22, 0, -14, 0, darker(GOLD, 0.6), width=2)
    hide = warts + patch(oval(-4, -10, 42, 34, CREAM)) + line("M-40 -40 Q-4 -14 34 -40", RED, 3) + coin
    behind = haunch.paired() + eye_bumps(coat, 26, 74).at(-4, 0)
    toes = oval(26, -2, 12, 6, coat, width=4).paired().at(-4, 0)
    return Kind(
        squat,
        coat,
        (-4, -68),
        "wild",
        "wide",
        26,
        pattern=hide,
        behind=behind,
        over=toes,
        top=crown().scaled(0.6).at(-4, 0),
        seat=22,
    )


def fox(coat):
    slim = Body("M0 -92 C22 -92 34 -82 36 -70 L46 -56 L28 -44 C40 -24 38 0 0 0", 36, 92, 6, True)
    tails = join(
        brush(darker(coat, 0.1), CORAL).scaled(0.95, 1.45).turned(turn)
        for turn in (-84, 84, -63, 63, -42, 42, -21, 21, 0)
    )
    marks = patch(oval(-4, -50, 26, 11, WHITE) + oval(-4, -14, 16, 22, WHITE) + oval(-4, -83, 3, 6, RED))
    ears, arm = pointed_ears(coat, 21, 92, CORAL), paw(coat).at(0, 8)
    bead = disc(-4, -30, 7, TEAL, width=THIN)
    return Kind(
        slim,
        coat,
        (-4, -66),
        "sleepy",
        "snout",
        14,
        pattern=marks,
        behind=ears,
        over=bead,
        arm=arm,
        tail=tails.at(-28, -8),
    )


def totem(coat):
    pole = Body("M0 -116 L30 -116 L34 -60 L30 -8 L38 0 L0 0", 34, 116)
    carving = seams("M24 -104 Q20 -80 26 -60 M-24 -34 L-22 -6 M22 -34 L24 -6", coat)
    plaque = box(-12, -38, 8, -4, 2, CREAM, width=2.5) + line(
        "M-7 -32 L3 -32 M-8 -26 L4 -26 M-2 -32 L-7 -20 M-2 -26 L3 -20 M-7 -15 L3 -15 M-2 -15 L-2 -8", RED, 1.8
    )
    cap = oval(34, 0, 16, 6, SOOT, width=4).paired() + symmetric("M0 -22 L16 -22 L20 -10 L30 -8 L32 8 L0 8", SOOT)
    twig = cord("M0 6 L18 0 L24 -14 M18 0 L28 4", darker(coat, 0.15), 5) + oval(26, -20, 5, 8, LEAF, width=THIN)
    nose = oval(-3, -70, 7, 10, darker(coat, 0.15), width=THIN)
    return Kind(
        pole,
        coat,
        (-3, -80),
        "wild",
        "grille",
        pattern=carving + plaque + band(-110, -102, RED),
        over=nose.at(0, -5),
        top=cap,
        arm=twig,
    )


def serpent(coat):
    neck = Body(
        "M-14 -116 C14 -116 26 -100 24 -82 Q22 -66 12 -60 Q8 -46 22 -24 L-26 -20 "
        "Q-34 -44 -28 -60 C-62 -62 -58 -116 -14 -116 Z",
        42,
        116,
    )
    plates = patch(oval(-20, -36, 13, 28, CREAM)) + seams("M-34 -50 L-9 -50 M-34 -41 L-8 -41", STRAW)
    scales = seams("M-6 0 Q0 7 6 0", coat)
    coils = box(-38, -38, 42, -14, 12, coat, inner=scattered(scales, (-18, -28), (2, -28), (22, -28)))
    coils += box(-50, -22, 54, 2, 12, coat, inner=scattered(scales, (-30, -12), (-10, -12), (10, -12), (30, -12)))
    frill = star(-10, -86, 50, CORAL, rays=11, waist=0.76)
    antlers = cord("M12 4 L18 -16 M16 -8 L27 -11", GOLD, 4).paired()
    tail = path("M4 8 Q34 4 24 -26 L32 -44 Q54 0 14 16 Z", coat) + disc(31, -52, 10, LEMON, width=4)
    return Kind(
        neck,
        coat,
        (-17, -91),
        "wild",
        "fang",
        14,
        pattern=plates,
        behind=frill,
        over=coils,
        top=antlers,
        head=-14,
        tail=tail,
    )


def bear(coat):
    hulk = Body("M0 -100 C26 -100 38 -86 40 -68 C62 -40 58 0 0 0", 52, 100, 7, True)
    crescent = patch(
        path("M-36 -44 Q-6 -22 26 -44 Q18 -14 -6 -14 Q-28 -14 -36 -44 Z", WHITE) + oval(-6, -53, 18, 13, STRAW)
    )
    arm = fist(coat).scaled(1.2) + line("M6 22 L8 27 M13 22 L16 27 M19 18 L23 22", WHITE, 2.5)
    pot = symmetric("M0 -24 L12 -24 L11 -19 C24 -10 18 8 10 10 L0 10", GOLD, inner=band(-26, -17, CREAM)).at(-10, -6)
    return Kind(
        hulk,
        coat,
        (-6, -69),
        "glare",
        "jowls",
        pattern=crescent,
        behind=round_ears(coat, 29, 94, STRAW),
        arm=arm,
        held=pot,
    )


def rooster(coat):
    comb = merged(scattered(oval(0, 0, 8, 13, RED), (-17, -4, 0.9), (-4, -11, 1.1), (10, -8), (20, 1, 0.8)))
    plume = "M-4 0 C0 -44 30 -56 44 -32 C26 -40 14 -24 8 2 Z"
    tail = join(path(plume, color).turned(turn) for color, turn in ((NAVY, -14), (LEAF, 14), (TEAL, 42))).at(-4, -4)
    apron = box(-30, -32, 22, 6, 6, RED, width=THIN) + box(-15, -20, 7, -8, 3, WHITE, width=2.5)
    wattle = oval(-10, -37, 5, 8, RED, width=THIN) + oval(-3, -38, 4, 7, RED, width=THIN)
    ladle = (
        cord("M0 8 L0 -36", STEEL, 3)
        + disc(0, -46, 13, STEEL, inner=seams("M-13 -50 L13 -50 M-13 -42 L13 -42 M-4 -60 L-4 -32 M4 -60 L4 -32", STEEL))
    ).turned(-18)
    arm = wing(darker(coat, 0.1)).scaled(0.66).turned(70)
    return Kind(
        PEAR,
        coat,
        (-6, -60),
        "glare",
        "beak",
        pattern=apron,
        over=wattle,
        top=comb,
        seat=12,
        arm=arm,
        held=ladle,
        tail=tail,
        foot_color=GOLD,
    )


def reaper(coat):
    robe = Body("M0 -98 C24 -98 34 -82 32 -60 Q44 -34 50 -2 L36 -8 L26 2 L12 -6 L0 2", 38, 98, 12)
    collar = line("M-22 -48 L6 -22 M16 -48 L-4 -32", WHITE, 4) + band(-24, -17, RED)
    face = oval(-3, -70, 28, 26, "#e6ecff", width=THIN)
    sleeve = disc(20, 4, 6, "#e6ecff", width=THIN) + path("M-2 -8 L18 -2 L20 24 Q4 22 -4 8 Z", coat)
    scroll = box(
        -26, -34, -2, 12, 1, CREAM, width=THIN, inner=seams("M-20 -28 L-20 -4 M-14 -28 L-14 -12 M-8 -28 L-8 0", WOOD)
    )
    scroll += cord("M-29 -35 L1 -35 M-29 13 L1 13", RED, 3)
    return Kind(
        robe,
        coat,
        (-4, -69),
        "weary",
        "frown",
        12,
        pattern=collar + face,
        top=horsehair_hat(),
        arm=sleeve,
        held=scroll.at(-4, -6),
    )


def turtle_ship(coat):
    head = Body(
        "M-30 -86 C-6 -86 2 -70 0 -52 L2 -34 L62 -36 Q58 0 30 0 L-24 0 Q-46 -6 -46 -34 C-68 -44 -66 -86 -30 -86 Z",
        58,
        86,
        6,
        True,
    )
    spikes = join(
        polygon([(-6, -42), (0, -58), (6, -42)], STEEL, width=THIN).turned(turn) for turn in (-14, 10, 34, 58, 80)
    )
    plates = scattered(
        star(0, 0, 11, darker(coat, 0.2), rays=3, waist=1, width=2.5),
        (12, -46),
        (33, -48),
        (22, -66),
        (54, -44),
        (43, -67),
    )
    roof = spikes.at(18, -34) + path("M-26 -30 C-26 -92 62 -92 62 -30 Z", darker(coat, 0.45), inner=plates)
    ports = scattered(disc(0, 0, 5.5, INK, stroke=GOLD, width=2), (-14, -20), (10, -20), (34, -20))
    hull = path(
        "M-52 -33 L66 -35 Q60 2 32 2 L-26 2 Q-48 -4 -52 -33 Z",
        WOOD,
        inner=band(-38, -29, RED) + seams("M-50 -9 L60 -9", WOOD) + ports,
    )
    oar = cord("M0 0 L9 17", STRAW, 3) + oval(11, 19, 4, 6, STRAW, width=2.5)
    hull += scattered(oar, (-14, -19), (10, -19), (34, -19))
    battens = seams("M8 -116 L62 -116 M8 -102 L64 -102", WOOD)
    sail = path("M14 -130 L56 -130 Q66 -108 58 -88 L12 -88 Q20 -108 14 -130 Z", STRAW, width=4, inner=battens)
    flag = cord("M34 -70 L34 -142", WOOD, 2.5) + polygon([(36, -145), (54, -140), (36, -134)], GOLD, width=THIN) + sail
    horns = cord("M12 4 Q14 -8 22 -12", GOLD, 4).paired()
    return Kind(head, coat, (-31, -62), "wild", "fang", 13, behind=flag + roof, over=hull, top=horns, seat=8, head=-30)


# Each kind with its coats, the natural one first.
KINDS = {
    goblin: ("#f2645f", "#5f9df2", GREEN),
    train: ("#35b45f", ORANGE, NAVY),
    guardian_lion: ("#5fcfb4", GOLD, GREY),
    tiger: (ORANGE, "#e3eafc", LEMON),
    vending_machine: (RED, BLUE, MINT),
    octopus: ("#ff7f7f", VIOLET, TEAL),
    toad: ("#d9a441", "#86b85a", LILAC),
    fox: (CREAM, ORANGE, LILAC),
    totem: ("#cf8f55", "#e8705a", GREY),
    serpent: (SKY, GREEN, ROSE),
    bear: ("#6a6f9c", WOOD, "#c9b8a0"),
    rooster: (WHITE, "#e89a4f", PINK),
    reaper: (SOOT, "#7a3f8c", "#2f7a8c"),
    turtle_ship: ("#7fc97a", GOLD, TEAL),
}
