"""The kinds of common monster: city animals, street food and things left lying about. Each is drawn in a given coat."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from ..figures.shapes import THIN, WHITE, bat_wing, box, cord, disc, glow, join, line, oval, patch, path, polygon
from ..figures.shapes import symmetric, wing
from ..figures.tones import RED, STEEL
from .anatomy import Body, Kind, paw
from .limbs import BALL, DROP, LOAF, PEAR, band, belly, brush, eye_bumps, pointed_ears, round_ears, seams
from .paint import CREAM, GREY, LEAF, LEMON, LILAC, MINT, ORANGE, PINK, ROSE, SKY, SOOT, STRAW, WOOD, scattered


def sprout_slime(coat):
    leaf = path("M0 0 Q4 -22 30 -18 Q26 4 0 0 Z", "#b6ec6a", width=4, inner=line("M3 -2 L19 -11", darker(GREEN), 2))
    sprout = cord("M0 4 Q-2 -6 1 -14", darker(GREEN, 0.15), 4) + (leaf + leaf.mirrored().scaled(0.75)).at(1, -13)
    return Kind(DROP, coat, (-7, -37), top=sprout, seat=1)


def cone_slime(coat):
    stripes = line("M-30 -15 Q0 -9 30 -15 M-30 -33 Q0 -28 30 -33", WHITE, 9)
    cone = symmetric("M0 -52 Q6 -52 7 -48 L23 2 L0 2", "#ff6a3d", inner=stripes) + box(-33, -2, 33, 9, 4, "#e8532c")
    return Kind(DROP, coat, (-7, -35), "sleepy", "fang", top=cone.turned(14).at(6, 3), seat=38)


def pigeon(coat):
    collar = line("M-50 -36 Q0 -16 50 -36", TEAL, 9) + line("M-50 -28 Q0 -8 50 -28", VIOLET, 7)
    tuft = cord("M0 3 Q-2 -8 -9 -11 M3 3 Q5 -8 11 -12", coat, 4)
    arm = wing(lighter(coat, 0.5)).scaled(0.62).turned(62)
    return Kind(BALL, coat, (-6, -52), "stare", "beak", 14, pattern=collar, top=tuft, arm=arm, foot_color=CORAL)


def mushroom(coat):
    spots = scattered(patch(oval(0, 0, 10, 8, WHITE)), (-30, -10), (2, -26, 0.9), (34, -6, 1.1), (2, 2, 0.6))
    cap = symmetric("M0 -40 C36 -40 58 -14 58 6 Q56 18 0 15", coat, inner=spots).turned(6)
    stalk = Body("M0 -72 C26 -72 32 -50 36 -22 Q38 0 0 0", 35, 72, 8, True)
    return Kind(stalk, CREAM, (-5, -32), top=cap, seat=32, arm=paw(CREAM).scaled(0.8))


def strap_ghost(coat):
    handle = box(-6, -44, 6, -22, 2, STEEL, width=3.5) + cord("M0 -26 L19 0 Q0 8 -19 0 Z", GOLD, 6)
    sheet = Body("M0 -88 C30 -88 42 -64 42 -40 L46 -2 Q36 6 29 -6 Q20 8 11 -3 Q6 -9 0 -9", 42, 88, 20)
    return Kind(sheet, coat, (-6, -49), "sleepy", "gape", top=handle.turned(8).at(2, 0), seat=36, arm=paw(coat))


def noodle_cup(coat):
    sticks = cord("M12 0 L38 -42", STRAW, 3.5) + cord("M20 0 L52 -34", STRAW, 3.5)
    curl = disc(0, 0, 14, "#ffd977", width=3.5, inner=line("M-7 3 Q0 -10 7 3", "#d99a2b", 2.5))
    heap = scattered(curl, (-4, -11), (-26, -3), (24, -3), (0, -1)) + box(-50, -2, 50, 9, 5, WHITE, width=4)
    top = sticks + heap + cord("M-32 -2 Q-44 4 -40 16 Q-37 22 -42 27", "#ffd977", 3.5)
    cup = Body("M0 -78 L45 -78 L35 -6 Q33 0 0 0", 41, 78, 8, True)
    return Kind(cup, WHITE, (-6, -45), mouth="fang", pattern=band(-20, -6, coat), top=top, seat=18, foot_color=coat)


def cat(coat):
    stripes = line("M-14 -70 L-13 -57 M-2 -70 L-2 -55 M10 -70 L9 -57 M54 -38 L40 -36 M54 -24 L42 -24", darker(coat), 5)
    ears, tail = pointed_ears(coat, 29, 67), cord("M-4 0 Q24 2 20 -22 Q18 -36 28 -42", coat, 10)
    fur = belly(WHITE) + stripes
    return Kind(LOAF, coat, (-7, -34), mouth="whiskers", pattern=fur, behind=ears, seat=5, tail=tail, foot_color=WHITE)


def bat(coat):
    orb = Body("M0 -72 C22 -72 37 -56 37 -36 C37 -14 20 0 0 0", 37, 72, 30)
    ears, arm = pointed_ears(coat, 20, 82).scaled(0.85), bat_wing(darker(coat, 0.35)).scaled(0.8)
    return Kind(orb, coat, (-5, -37), "stare", "fang", 0, behind=ears, arm=arm)


def dumpling(coat):
    bun = Body("M0 -74 L12 -72 C22 -62 56 -54 56 -22 Q56 1 0 1", 54, 72)
    pleats = seams("M-8 -72 Q-22 -60 -34 -50 M-3 -72 L-11 -52 M4 -72 L11 -52 M8 -72 Q24 -60 36 -50", coat)
    knot = symmetric("M0 -13 Q5 -14 7 -7 Q16 -16 19 -8 L11 4 L0 5", coat, width=4)
    steamer = box(-58, -13, 58, 2, 5, STRAW, inner=seams("M-58 -6 L58 -6 M30 -13 L30 2 M37 -13 L37 2", STRAW))
    return Kind(bun, coat, (-7, -37), "happy", pattern=pleats, over=steamer, top=knot)


def fish_bun(coat):
    fish = Body(
        "M-56 -30 C-54 -62 -22 -72 2 -70 C28 -68 42 -50 52 -32 C40 -10 22 0 -4 0 C-34 0 -54 -10 -56 -30 Z", 52, 70, 14
    )
    scales = scattered(seams("M0 -7 Q9 0 0 7", coat), (20, -48), (20, -33), (20, -18), (32, -40), (32, -25))
    fin = path(
        "M-14 6 Q-8 -18 4 -16 Q30 -8 36 18 Z", darker(coat, 0.12), inner=seams("M2 -10 L-2 6 M16 -6 L10 8", coat)
    )
    rays = seams("M6 -20 L26 -34 M6 -16 L24 -16 M6 -12 L26 2", coat)
    tail = path("M-6 -20 Q12 -42 34 -44 Q22 -16 34 12 Q12 10 -6 -10 Z", darker(coat, 0.12), inner=rays)
    gill = seams("M4 -62 Q18 -34 4 -8", coat)
    return Kind(
        fish,
        coat,
        (-24, -39),
        "stare",
        "gape",
        12,
        pattern=gill + scales,
        behind=fin.at(0, -68),
        seat=10,
        head=-12,
        tail=tail,
    )


def rice_triangle(coat):
    triangle = Body("M0 -92 Q12 -92 20 -78 L52 -22 Q60 0 34 0 L0 0", 46, 92, 7, True)
    grains = scattered(line("M0 0 L4 -2", GREY, 2.5), (26, -50), (36, -18), (-42, -14), (12, -68))
    wrap = grains + band(-100, -72, coat) + box(-26, -23, 18, 8, 3, "#27463f", width=THIN)
    return Kind(triangle, WHITE, (-4, -48), spread=13, pattern=wrap, arm=paw(WHITE).scaled(0.7), foot_color=coat)


def frog(coat):
    squat = Body("M0 -64 C30 -66 48 -56 48 -30 Q48 0 0 0", 48, 64, 2)
    haunch = oval(44, -15, 14, 17, darker(coat, 0.12)) + oval(48, -2, 16, 5, darker(coat, 0.12), width=4)
    behind = haunch.paired() + eye_bumps(coat, 23, 62).at(-4, 0)
    toes = oval(15, -2, 10, 5, coat, width=4).paired().at(-6, 0)
    chin = patch(oval(-5, -8, 32, 22, CREAM))
    return Kind(squat, coat, (-4, -57), "stare", "wide", 23, pattern=chin, behind=behind, over=toes, seat=22)


def duck_boat(coat):
    outline = (
        "M-20 -98 C4 -98 14 -78 10 -58 Q8 -44 22 -44 Q40 -44 58 -60 C64 -20 46 0 10 0 L-16 0 "
        "C-54 0 -58 -32 -42 -50 C-58 -70 -48 -98 -20 -98 Z"
    )
    quarters = patch(polygon([(0, 0), (-9, -20), (9, -20)], RED)).around(4)
    buoy = (disc(0, 0, 15, WHITE, width=4, inner=quarters) + disc(0, 0, 6.5, coat, width=THIN)).at(20, -23)
    tuft = cord("M0 3 Q0 -8 9 -9", coat, 4)
    hull = band(-14, 6, BLUE)
    stripes = join(patch(box(x, -96, x + 9, -66, 0, RED)) for x in (11, 29, 47))
    awning = cord("M18 -40 L18 -74 M48 -44 L48 -74", STEEL, 3) + path(
        "M4 -72 Q8 -90 33 -90 Q58 -90 62 -72 Z", WHITE, width=4, inner=stripes
    )
    return Kind(
        Body(outline, 50, 98),
        coat,
        (-22, -73),
        mouth="bill",
        spread=12,
        pattern=hull,
        behind=awning,
        over=buoy,
        top=tuft,
        seat=9,
        head=-19,
    )


def raccoon(coat):
    dark = darker(coat, 0.55)
    mask = patch(oval(-6, -47, 40, 17, CREAM) + oval(17, 2, 16, 13, dark).paired().at(-6, -58))
    tail = brush(coat, dark, line("M-20 -16 L20 -16 M-20 -31 L20 -31", dark, 7)).turned(38).at(-4, 6)
    leaf = path("M-16 2 Q-8 -18 18 -10 Q8 10 -16 2 Z", LEAF, width=3.5)
    fur, ears = belly(CREAM) + mask, round_ears(dark, 27, 80, CREAM)
    return Kind(PEAR, coat, (-6, -56), "stare", "snout", pattern=fur, behind=ears, top=leaf, arm=paw(dark), tail=tail)


def jar(coat):
    pot = Body("M0 -84 L30 -84 Q28 -76 36 -72 C60 -58 50 -16 30 0 L0 0", 46, 84, 6, True)
    kimchi = path("M-26 0 Q-42 4 -38 20 Q-30 22 -26 12 Q-20 20 -14 6 Z", RED, width=THIN)
    lid = symmetric("M0 -16 L32 -16 L42 -2 Q42 2 36 2 L0 2", darker(coat, 0.18)) + box(
        -9, -24, 9, -15, 3, coat, width=4
    )
    glaze = line("M-44 -16 Q-30 -26 -20 -16 Q-8 -6 2 -16 Q14 -26 24 -16 Q34 -8 44 -18", lighter(coat, 0.45), 4)
    return Kind(pot, coat, (-6, -48), "stare", pattern=glaze, top=kimchi + lid.turned(7), seat=12)


def umbrella(coat):
    canopy = Body("M0 -72 C36 -72 58 -42 60 -4 Q48 -14 38 0 Q26 -12 14 2 Q6 -6 0 -6", 54, 72, 36)
    gores = patch(path("M0 -72 Q36 -50 38 4 L70 4 L70 -72 Z", WHITE), 0.8).paired()
    handle = cord("M0 -10 L0 22 Q0 32 -10 32 Q-19 32 -19 23", WOOD, 6)
    tip = box(-4, -14, 4, 2, 3, GOLD, width=3.5)
    return Kind(canopy, coat, (-3, -36), "stare", "panting", 0, pattern=gores, behind=handle, top=tip)


def crab(coat):
    shell = Body("M0 -56 C30 -56 46 -48 52 -30 Q46 0 0 0", 50, 56, 10)
    legs = cord("M30 -8 Q44 -6 44 8 M40 -16 Q58 -14 58 6", darker(coat, 0.15), 5).paired()
    claw = path("M12 -8 C-6 -16 -2 -42 12 -48 L17 -28 L30 -44 C42 -28 32 -6 12 -8 Z", coat)
    arm = cord("M0 0 Q12 2 16 -10", darker(coat, 0.15), 6) + claw
    return Kind(
        shell, coat, (-5, -35), "stare", pattern=patch(oval(-4, 2, 34, 15, CREAM)), behind=legs, seat=12, arm=arm
    )


def snail(coat):
    slug = Body(
        "M-22 -78 C2 -78 10 -60 8 -36 Q10 -18 40 -16 Q60 -12 68 0 L-34 0 "
        "C-58 0 -50 -22 -50 -46 C-52 -66 -40 -78 -22 -78 Z",
        48,
        78,
    )
    whorl = line(
        "M30 -46 Q38 -50 36 -40 Q30 -30 20 -40 Q14 -58 32 -62 Q54 -60 52 -38 Q48 -20 28 -18", darker(coat, 0.4), 4
    )
    feelers = (cord("M10 4 L15 -14", CREAM, 4) + disc(15, -16, 6, coat, width=3.5)).paired()
    shell = disc(30, -45, 35, coat, width=5, inner=whorl)
    return Kind(slug, CREAM, (-23, -48), "sleepy", spread=12, behind=shell, top=feelers, head=-21)


def wisp(coat):
    outline = (
        "M0 0 C-46 0 -50 -44 -34 -74 Q-30 -62 -20 -60 Q-24 -90 10 -104 Q6 -82 20 -70 Q28 -74 30 -86 C54 -52 48 0 0 0 Z"
    )
    core = patch(path("M-4 -4 C-40 -4 -36 -44 -22 -52 Q-8 -52 -2 -70 C30 -46 34 -4 -4 -4 Z", lighter(coat, 0.7)))
    embers = scattered(disc(0, 0, 5, lighter(coat), width=THIN), (-46, -84), (46, -96, 0.8))
    return Kind(
        Body(outline, 42, 90, 18),
        coat,
        (-5, -36),
        mouth="fang",
        pattern=core,
        behind=glow(0, -44, 58, 58, coat, 0.45) + embers,
    )


def bin_bag(coat):
    sack = Body("M0 -76 L10 -76 C24 -66 44 -62 44 -42 Q56 -30 50 -14 Q54 2 30 0 Q14 4 0 1", 48, 76)
    leek = cord("M40 -74 L44 -98 M40 -74 L60 -88", LEAF, 6) + cord("M26 -54 L40 -74", "#eaffd0", 8)
    flap = path("M2 0 Q2 -24 26 -26 Q32 -8 8 2 Z", coat, width=4)
    creases = seams("M-6 -74 L-18 -58 M6 -74 L14 -58 M34 -14 L44 -22", coat) + box(14, -22, 36, -8, 2, WHITE, width=2)
    knot = flap.paired() + box(-12, -4, 12, 5, 4, RED, width=3.5)
    return Kind(sack, coat, (-9, -39), "glare", "wavy", pattern=creases, behind=leek, top=knot, seat=10)


def hydrant(coat):
    post = Body("M0 -98 C20 -98 30 -86 31 -72 L31 0 L0 0", 33, 98, 6, True)
    rims = box(-38, -76, 38, -66, 4, darker(coat, 0.15), width=4) + box(-38, -12, 38, 0, 4, darker(coat, 0.15), width=4)
    valve = box(2, -9, 18, 9, 2, coat, width=4) + box(16, -13, 25, 13, 3, STEEL, width=4)
    nut = box(-8, -10, 8, 2, 3, STEEL, width=4)
    return Kind(post, coat, (-4, -46), "glare", "frown", 13, over=rims, top=nut, arm=valve, foot_color=SOOT)


def rabbit(coat):
    ear = oval(0, -26, 11, 30, coat, inner=patch(oval(0, -24, 4.5, 20, PINK)))
    ears = ear.turned(-10).at(-16, -66) + ear.turned(24).at(14, -66)
    egg = Body("M0 -76 C26 -76 40 -56 42 -30 Q42 0 0 0", 41, 76, 7, True)
    mallet = (cord("M0 8 L0 -34", STRAW, 4) + box(-17, -48, 17, -29, 6, WOOD)).turned(-20)
    moon = patch(path("M-2 -70 Q-16 -68 -13 -58 Q-8 -51 1 -56 Q-10 -58 -2 -70 Z", GOLD))
    scut, arm = disc(8, 0, 11, WHITE), paw(coat).scaled(0.8)
    return Kind(egg, coat, (-6, -40), mouth="teeth", pattern=moon, behind=ears, arm=arm, held=mallet, tail=scut)


def owl(coat):
    horned = Body("M0 -82 Q16 -84 26 -86 L44 -100 Q46 -84 41 -72 C52 -30 40 0 0 0", 44, 84, 7, True)
    down = scattered(seams("M-5 0 L0 5 L5 0", coat), (-20, -24), (-5, -26), (10, -24), (-12, -14), (3, -14))
    plumage = belly(lighter(coat, 0.5)).scaled(1, 1.3) + down + patch(disc(16, 0, 20, CREAM)).paired().at(-4, -56)
    arm = wing(darker(coat)).scaled(0.66).turned(100).at(0, -8)
    return Kind(horned, coat, (-4, -56), "stare", "hook", 16, pattern=plumage, arm=arm, foot_color=GOLD)


def cactus(coat):
    column = Body("M0 -100 C22 -100 31 -84 31 -64 L29 -20 L24 0 L0 0", 31, 100, 6, True)
    spines = scattered(line("M-3 -3 L0 1 L3 -3", CREAM, 2), (-14, -84), (14, -82), (0, -90), (20, -40), (-20, -38))
    pot = symmetric("M0 -24 L33 -24 L27 0 L0 0", "#d9794f") + box(-37, -32, 37, -20, 4, "#e8935f")
    bloom = disc(0, -8, 6.5, ROSE, width=THIN).around(5).at(8, -4) + disc(8, -4, 4.5, LEMON, width=2.5)
    arm = path("M5 0 L5 -14 L14 -14 L14 -30 Q22 -42 29 -30 L29 -12 Q28 0 16 0 Z", coat, width=4).at(0, -2)
    return Kind(column, coat, (-3, -64), spread=12, pattern=spines, over=pot, top=bloom, arm=arm, foot_color=WOOD)


def mole(coat):
    stump = Body("M0 -84 C28 -84 38 -62 38 -40 L40 0 L0 0", 40, 84)
    heap = symmetric("M0 -12 Q10 -22 22 -13 Q36 -24 44 -12 Q60 -12 60 2 L0 2", "#7a5238")
    helmet = symmetric("M0 -20 C22 -20 32 -6 33 10 L0 10", GOLD) + box(-42, 8, 38, 16, 4, GOLD, width=4)
    claws = cord("M14 2 L23 0 M15 8 L24 9", WHITE, 2.5) + disc(8, 5, 10, PINK, width=4)
    snout = patch(oval(-6, -33, 17, 12, PINK))
    lamp = disc(-8, -3, 8, WHITE, width=THIN)
    return Kind(stump, coat, (-6, -48), mouth="teeth", pattern=snout, over=heap, top=helmet + lamp, seat=12, arm=claws)


def parcel(coat):
    carton = Body("M0 -72 L44 -72 Q48 -72 48 -68 L48 -4 Q48 0 44 0 L0 0", 48, 72, 9, True)
    flap = polygon([(4, -70), (46, -70), (62, -92), (22, -92)], lighter(coat, 0.2))
    label = box(18, -22, 42, -6, 2, WHITE, width=2) + line(
        "M23 -18 L23 -10 M28 -18 L28 -10 M31 -18 L31 -10 M37 -18 L37 -10", INK, 2
    )
    tape = patch(box(-13, -80, 5, -56, 0, RED) + box(-13, -12, 5, 4, 0, RED))
    arm = paw(darker(coat, 0.15)).scaled(0.8).at(4, 0)
    return Kind(carton, coat, (-7, -42), mouth="fang", pattern=tape + label, behind=flap.paired(), arm=arm)


# Each kind with its coats, the natural one first.
KINDS = {
    sprout_slime: (GREEN, PINK, SKY, LEMON),
    cone_slime: ("#ffc861", MINT, LILAC, SKY),
    pigeon: ("#8fb2ee", WHITE, "#c9a58c", PINK),
    mushroom: (ROSE, WOOD, BLUE, VIOLET),
    strap_ghost: (LILAC, WHITE, MINT, PINK),
    noodle_cup: (RED, LEAF, BLUE, GOLD),
    cat: (GREY, ORANGE, CREAM, LILAC),
    bat: (CORAL, VIOLET, TEAL, GOLD),
    dumpling: (CREAM, "#ffb48c", "#bfe6a0", PINK),
    fish_bun: ("#eeb055", CREAM, "#b5d98a", PINK),
    rice_triangle: (RED, BLUE, GOLD, LEAF),
    frog: ("#8fd94f", TEAL, ORANGE, LEMON),
    duck_boat: (WHITE, LEMON, PINK, MINT),
    raccoon: ("#c4966a", GREY, "#e8875a", STRAW),
    jar: ("#b06a44", "#8fcfb8", "#dfe6f7", "#7f8fe0"),
    umbrella: (RED, BLUE, GOLD, VIOLET),
    crab: ("#ff7a59", "#7fa8e8", "#a8c26a", PINK),
    snail: (ORANGE, VIOLET, TEAL, ROSE),
    wisp: (BLUE, ORANGE, "#8fe86a", VIOLET),
    bin_bag: ("#dfe6f7", PINK, LEMON, SKY),
    hydrant: (RED, GOLD, STEEL, TEAL),
    rabbit: (WHITE, PINK, STRAW, LILAC),
    owl: (WOOD, GREY, WHITE, VIOLET),
    cactus: ("#6cc66a", MINT, "#c8dc5a", LILAC),
    mole: ("#9a86a8", "#b08a68", GREY, CREAM),
    parcel: ("#dba56a", WHITE, SKY, LEMON),
}
