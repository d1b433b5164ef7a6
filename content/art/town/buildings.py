"""The buildings along the square. All stand on their origin, and leave room over the door for a name board."""

import random

from atlas import Drawing
from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import beyond, hanok, outdoors, street
from ..scenery import motifs as m
from ..scenery.field import WINDOW_LIGHT, put
from ..scenery.pen import WHITE, at, box, cord, disc, fade, faint, glow, line, mirrored, oval, path, shaded, shine, star

WARM = fade("#fff3cf", "#f0b866")
NAVY = "#34478c"
CREAM = "#e9dcc6"
TOP = 740  # The camera sees no higher.
DOOR_WIDTH, DOOR_HEIGHT = 116, 216  # of one leaf of the headquarters' door


def building(width, height, *parts):
    shadow = faint(0.35, box(14 - width / 2, -14, width - 28, 36, 18, INK, 0))
    return Drawing(width, height + 44, at(width / 2, height, shadow, *parts), pivot=(width / 2, height))


def wall(half, height, color):
    eaves_shadow = box(3 - half, 3 - height, 2 * half - 6, 26, 0, INK + "28", 0)
    plinth = box(-half - 6, -26, 2 * half + 12, 30, 5, shaded(darker(color, 0.4)), 5)
    return box(-half, -height, 2 * half, height, 6, shaded(color), 5) + eaves_shadow + plinth


def cornice(half, y, color):
    return box(-half, y - 14, 2 * half, 28, 9, shaded(color), 5) + shine(f"M{14 - half} {y - 6}h{half // 2}", 3)


def window(x, y, width, height, *seen, radius=10):
    """What is seen in it is drawn around the middle of its sill."""
    gleam = line(f"M{x + 14} {y + 42}l26-26M{x + 16} {y + 62}l46-46", WHITE + "70", 5)
    sill = box(x - 8, y + height - 4, width + 16, 13, 5, CREAM, 4)
    return box(x, y, width, height, radius, WARM, 5) + at(x + width / 2, y + height - 4, *seen) + gleam + sill


def door(frame, half=58, height=184):
    leaves = mirrored(
        box(5, 14 - height, half - 16, height - 62, 6, WARM, 3), line(f"M14 {-height * 0.42:g}v26", GOLD, 6)
    )
    step = box(-half - 18, -8, 2 * half + 36, 20, 6, shaded(hanok.STONE), 4)
    return box(-half, -height, 2 * half, height, 10, shaded(frame), 5) + leaves + line(f"M0 {-height}V0", INK, 3) + step


def awning(x, y, count, color, width=36):
    def stripe(i):
        fill = fade(WHITE, "#d5dcf2") if i % 2 else shaded(color)
        return path(f"M{x + i * width} {y}h{width}v36a{width / 2:g} 16 0 0 1 {-width} 0Z", fill, 3)

    return box(x, y + 30, count * width, 34, 12, INK + "30", 0) + "".join(map(stripe, range(count)))


def bulbs(left, right, y, step=34):
    return "".join(glow(x, y, 20, 20, GOLD, 0.8) + disc(x, y, 6, m.PAPER, 2) for x in range(left, right + 1, step))


def wall_lamp(x, y, color=WINDOW_LIGHT):
    return (
        glow(x, y, 64, 64, color, 0.7)
        + box(x - 11, y - 16, 22, 32, 8, fade(WHITE, color))
        + box(x - 15, y - 23, 30, 10, 4, NIGHT, 3)
    )


def hazard(x, y, width, height=20):
    bars = "".join(f"M{left} {y + height}l12 {-height}h16l-12 {height}Z" for left in range(x + 4, x + width - 28, 36))
    return box(x, y, width, height, 3, GOLD, 4) + path(bars, INK, 0)


def necktie(color=CORAL):
    return path("M-13-40H13L8-22H-8Z", darker(color, 0.12), 3) + path("M-8-22H8L19 24L0 44L-19 24Z", shaded(color), 3)


def headquarters():
    """The agency's seat: a glass tower over a tiled porch. The portal and the door's leaves are drawn apart."""
    banner = path("M-30-250h60v150l-30 26l-30-26Z", shaded(NAVY)) + at(0, -176, necktie(GOLD), scale=0.95)
    wing = window(262, -214, 96, 150, at(0, 0, put(street.planter(), 0, scale=0.62))) + at(206, 0, banner)
    post = box(122, -262, 34, 262, 4, shaded(hanok.LACQUER), 5) + box(114, -30, 50, 34, 6, shaded(hanok.STONE), 5)
    beam = box(-396, -292, 792, 34, 4, hanok.JADE, 5) + "".join(
        disc(x, -275, 6, GOLD if x % 80 else m.PINK, 0) for x in range(-360, 361, 40)
    )
    crest = glow(0, 0, 150, 150, TEAL, 0.7) + disc(0, 0, 70, shaded(GOLD), 5) + disc(0, 0, 56, shaded(NAVY)) + necktie()
    steps = "".join(box(-150 - 16 * i, 12 * i - 8, 300 + 32 * i, 16, 5, shaded(hanok.STONE), 4) for i in range(3))
    return building(
        900,
        TOP,
        mirrored(at(258, -280, street.office(190, 280, "#3a4a8e"))),
        at(0, -280, street.office(350, 480, "#3f6aa8", "#bff4ff")),
        mirrored(box(166, -760, 18, 480, 0, fade(TEXT, TEAL), 4)),
        wall(384, 280, CREAM),
        mirrored(wing),
        box(-124, -240, 248, 240, 0, fade("#0d2a44", "#17707c"), 5),
        mirrored(post),
        beam,
        at(0, -290, hanok.roof(444, 92)),
        at(0, -436, crest),
        steps,
    )


def door_leaf():
    """It folds towards its origin, at its left foot."""
    glass = box(3, 3, DOOR_WIDTH - 5, DOOR_HEIGHT - 6, 4, "#bfeaff48", 0)
    frame = line(f"M5 5H{DOOR_WIDTH - 4}V{DOOR_HEIGHT - 5}H5Z", GOLD, 6)
    gleam = line("M22 70l40-40M24 100l66-66", WHITE + "80", 6)
    svg = glass + gleam + frame + cord(f"M{DOOR_WIDTH - 20} 104v44", GOLD, 6, 2)
    return Drawing(DOOR_WIDTH, DOOR_HEIGHT, svg, pivot=(0, DOOR_HEIGHT))


def hall_of_fame():
    """Three plinths before a curtain. The statues stand at 0 and 176 to either side, 118, 92 and 76 high."""
    folds = "".join(box(x, -340, 44, 330, 20, fade("#5a2a66", "#b03f6a"), 3) for x in range(-242, 240, 44))
    swags = "".join(path(f"M{x}-344q62 74 124 0Z", shaded(m.RED), 4) for x in range(-248, 248, 124))
    pillar = box(238, -350, 34, 350, 4, shaded(CREAM), 5) + line("M249-330V-20M261-330V-20", INK + "28", 3)

    def plinth(x, height, metal):
        beam = path(f"M{x - 16}-330h32L{x + 84} {-height}H{x - 84}Z", fade("#fff3cf70", "#fff3cf10"), 0)
        block = box(x - 84, 10 - height, 168, height, 6, shaded("#3a4478"), 5)
        return beam + block + box(x - 88, -height - 6, 176, 20, 7, shaded(metal), 5)

    return building(
        580,
        540,
        folds,
        swags,
        mirrored(pillar),
        glow(0, -450, 110, 90, GOLD, 0.7),
        at(0, -448, m.trophy(), scale=1.4),
        path("M-284-344Q0-440 284-344Z", shaded(CREAM), 5),
        cornice(284, -346, GOLD),
        plinth(-176, 92, m.STEEL),
        plinth(176, 76, "#d98a56"),
        plinth(0, 118, GOLD),
    )


def arcade():
    """The vending machines stand before it."""
    diamonds = "".join(
        path(f"M{x} {y}l22-30l22 30l-22 30Z", WHITE + "10", 0)
        for x in range(-264, 260, 44)
        for y in (-230, -170, -110, -50)
    )
    prizes = ((-120, -14, m.gold_coin()), (120, 14, m.crystal()), (0, 0, m.gift(TEAL, GOLD)))
    return building(
        600,
        500,
        wall(276, 330, "#4a3288"),
        diamonds,
        glow(0, -410, 230, 90, m.PINK, 0.6),
        *(at(x, -412 + abs(x) * 0.15, prize, turn=turn, scale=1.15) for x, turn, prize in prizes),
        awning(-288, -306, 16, VIOLET),
        box(-292, -366, 584, 66, 18, shaded("#c8468c"), 5),
        bulbs(-272, -170, -333),
        bulbs(170, 272, -333),
    )


def store():
    def shelves(*wares):
        rows = (at(-44 + 44 * (i % 3), -24 - 58 * (i // 3), ware, scale=0.46) for i, ware in enumerate(wares))
        return line("M-68-56H68", m.WOOD, 5) + "".join(rows)

    left = shelves(
        m.gold_coin(), m.crystal(BLUE), m.gold_coin(), m.gift(CORAL, GOLD), m.crystal(), m.gift(GREEN, WHITE)
    )
    right = shelves(m.chest(), m.flame(VIOLET), m.chest(), m.shield(), at(0, 0, m.sword(), turn=45), m.bolt())
    stripe = box(-248, -300, 496, 32, 0, GOLD, 0)
    return building(
        560,
        520,
        wall(250, 340, "#e4ebf6"),
        stripe,
        window(-226, -184, 144, 132, left),
        window(82, -184, 144, 132, right),
        door(hanok.JADE),
        awning(-252, -236, 14, hanok.JADE),
        glow(0, -420, 170, 100, GOLD, 0.7),
        at(-104, -384, m.gold_coin(), turn=-14, scale=0.9),
        at(104, -386, m.crystal(BLUE), turn=16, scale=0.9),
        at(0, -414, m.chest(), scale=1.8),
        cornice(264, -342, hanok.JADE),
    )


def boutique():
    def dummy(color):
        return (
            cord("M0-4V-50M-20-4H20", m.WOOD, 5, 2)
            + disc(0, -116, 17, CREAM, 3)
            + at(0, -68, m.shirt(color), scale=0.86)
        )

    shingles = "".join(f"M{x} {y}q16 22 32 0" for y, half in ((-384, 192), (-358, 208)) for x in range(-half, half, 32))
    hat = path("M-52 0L-62-104Q0-122 62-104L52 0Z", shaded(NAVY), 5) + path("M-53-8L-56-38H56L53-8Z", m.RED, 4)
    hat += oval(0, 0, 96, 16, shaded(NAVY), 5) + shine("M-44-90l4 36") + at(44, -26, path(star(5, 22, 10), GOLD, 3))
    return building(
        560,
        560,
        wall(240, 320, "#f0a8c8"),
        path("M-258-316L-206-404H206L258-316Z", shaded("#6a4aa8"), 5),
        line(shingles, INK + "48", 3),
        at(0, -418, hat, turn=-8),
        m.sparkle(-130, -470, 18, GOLD),
        m.sparkle(128, -500, 13),
        cornice(264, -316, WHITE),
        window(-216, -212, 128, 164, dummy(BLUE), radius=44),
        window(88, -212, 128, 164, dummy(CORAL), radius=44),
        door("#6a4aa8"),
        mirrored(put(outdoors.bush(WHITE), 196, y=18, scale=0.72)),
    )


def cafe():
    steam = line("M-26-96q-16-20 0-38t0-36M22-96q-16-20 0-38t0-36", WHITE + "a0", 9)
    cup = cord("M56-62q48-2 34 30q-10 16-44 14", WHITE, 12) + path("M-68-80H68Q68 0 0 0Q-68 0-68-80Z", shaded(TEXT), 5)
    cup += oval(0, -80, 68, 13, "#80503c", 5) + path("M0-22Q-32-44-16-54Q-4-58 0-46Q4-58 16-54Q32-44 0-22Z", CORAL, 0)
    menu = path("M-34 6L-24-92H24L34 6H22L20-14H-20L-22 6Z", m.WOOD) + box(-20, -82, 40, 58, 3, "#24443c", 3)
    menu += line("M-11-68H11M-11-54H5M-11-40H9", WHITE + "c0", 3)
    return building(
        600,
        590,
        at(0, -22, hanok.colonnade(5, 92, 262, posts=hanok.TIMBER, beam=hanok.TIMBER)),
        box(-238, -84, 476, 62, 0, shaded(hanok.PLASTER), 4),
        box(-254, -26, 508, 30, 4, shaded(hanok.STONE), 5),
        door(hanok.TIMBER),
        at(0, -388, steam, oval(0, 0, 92, 12, shaded(TEXT), 5), cup),
        at(0, -284, hanok.roof(296, 96)),
        mirrored(wall_lamp(184, -214, m.ORANGE)),
        at(-128, 22, menu),
        at(176, 22, hanok.jar()),
        at(226, 28, hanok.jar(), scale=0.72),
    )


def palace_gate():
    arches = hanok.archway(170, 200, "#2a2448") + mirrored(at(250, 0, hanok.archway(124, 156, "#2a2448")))
    studs = "".join(disc(x, y, 4, GOLD, 0) for x in (22, 44, 66) for y in (-40, -70, -100, -130))
    battlements = "".join(box(x, -266, 56, 32, 3, shaded(hanok.STONE), 4) for x in range(-388, 380, 72))
    return building(
        900,
        600,
        at(0, -236, hanok.hall(5, 2, "#7a5a6a"), scale=1.08),
        hanok.masonry(-400, -240, 800, 240, hanok.STONE),
        battlements,
        arches,
        hanok.archway(150, 188, shaded(hanok.LACQUER)),
        mirrored(studs, put(hanok.guardian(), 140, y=24, scale=0.72)),
        line("M0-186V0", INK, 4),
    )


def palace_lights():
    """Lies over the gate while it is lit."""
    lanterns = "".join(
        glow(x, y, 56, 56, color, 0.9) + oval(x, y, 15, 18, fade(lighter(color, 0.7), color), 3)
        for y, reach in ((-344, 300), (-206, 350))
        for x, color in zip(range(-reach, reach + 1, 100), (CORAL, GOLD, m.PINK, TEAL) * 2)
    )
    arches = mirrored(at(250, 0, hanok.archway(124, 156, WARM)))
    svg = at(450, 600, glow(0, -330, 440, 260, WINDOW_LIGHT, 0.5), arches, lanterns)
    return Drawing(900, 610, svg, pivot=(450, 600), soft=True)


def bullseye(radius):
    return (
        disc(0, 0, radius, shaded(m.RED), 5)
        + disc(0, 0, radius * 0.66, TEXT, 0)
        + disc(0, 0, radius * 0.32, m.RED, 0)
    )


def training_hall():
    """Still in its scaffolding."""
    poles = cord(
        "M120 4V-420M250 4V-420M104-130H266M104-270H266M104-400H266M120-130L250-270M250-270L120-400", m.ORANGE, 7, 3
    )
    barrier = mirrored(box(60, -84, 12, 100, 3, street.METAL, 3)) + hazard(-84, -86, 168, 26)
    return building(
        560,
        520,
        path("M-236-300Q0-470 236-300Z", shaded("#4f86b8"), 5),
        wall(236, 300, "#b6c6e2"),
        cornice(250, -302, "#4f86b8"),
        at(0, -392, bullseye(62), at(26, -26, m.sword(), turn=225, scale=1.05)),
        window(-206, -190, 110, 110),
        box(-66, -186, 132, 186, 6, shaded(street.METAL), 5),
        line("".join(f"M-62 {y}H62" for y in range(-164, 0, 22)), INK + "50", 3),
        path("M124-266H246V-150Q214-130 186-150Q154-168 124-146Z", shaded(BLUE), 4),
        poles,
        at(0, 8, barrier),
        at(-136, 26, street.cone()),
        at(130, 28, street.cone()),
    )


def endless_building():
    clouds = "".join(
        box(x, y, width, 36, 18, "#c9c2f0c0", 0)
        for x, y, width in ((-250, -640, 240), (-200, -662, 130), (50, -560, 200), (90, -582, 110))
    )
    loop = "M0 0C20-34 62-34 62 0C62 34 20 34 0 0C-20-34-62-34-62 0C-62 34-20 34 0 0"
    lift = mirrored(box(0, -176, 62, 176, 3, shaded(GOLD), 4), line("M16-150V-30", WHITE + "70", 5))
    return building(
        520,
        TOP,
        at(0, -280, street.office(390, 480, "#2f3f86")),
        mirrored(box(184, -760, 16, 480, 0, fade(VIOLET, BLUE), 4)),
        clouds,
        wall(228, 290, "#56649e"),
        cornice(242, -292, street.METAL),
        at(0, -386, glow(0, 0, 150, 90, GOLD, 0.8), cord(loop, GOLD, 14, 5)),
        box(-76, -196, 152, 196, 8, NIGHT, 5),
        lift,
        mirrored(window(112, -190, 86, 130)),
    )


def crate(x, y, size=76):
    half = size / 2
    braces = line(f"M{8 - half} {8 - half}H{half - 8}V{half - 8}H{8 - half}ZL{half - 8} {half - 8}", "#7a5240", 5)
    return at(x, y - half, box(-half, -half, size, size, 5, shaded("#c08a54")), braces)


def depot():
    ribs = line("".join(f"M{x}-290V-28" for x in range(-216, 230, 24)), INK + "28", 4)
    ore = "".join(
        at(x, y, m.crystal(color), turn=x, scale=0.6)
        for x, y, color in ((-28, -104, BLUE), (30, -104, TEAL), (0, -116, VIOLET))
    )
    cart = ore + path("M-66-96H66L52-24H-52Z", shaded(street.METAL), 5) + box(-72, -102, 144, 16, 6, street.IRON)
    cart += street.wheels(-32, 32, radius=17)
    return building(
        580,
        480,
        path("M-240-296L0-420L240-296Z", shaded("#c8703c"), 5),
        wall(240, 300, "#d98a4c"),
        ribs,
        cord("M-266-292L0-432L266-292", "#56649e", 24, 5),
        disc(0, -352, 32, WARM, 5),
        line("M-30-352H30M0-382V-322", INK, 4),
        box(-104, -196, 208, 196, 6, fade("#1a1830", "#5a3a3c"), 5),
        glow(0, -90, 100, 90, m.ORANGE, 0.6),
        hazard(-112, -210, 224),
        cart,
        crate(-200, 20),
        crate(-190, -56, 62),
        crate(190, 20),
        mirrored(wall_lamp(160, -186)),
    )


def subway_entrance():
    stairs = "".join(
        box(-96 + 9 * i, -22 - 22 * i, 192 - 18 * i, 22, 0, darker("#7c88b4", 0.16 * i), 2) for i in range(6)
    )
    sandbags = "".join(
        box(x, y, 62, 30, 14, shaded("#c4ac7c")) for x, y in ((116, -6), (174, -6), (144, -32), (200, -32), (170, -58))
    )
    joints = line("".join(f"M-206 {y}H206" for y in range(-250, -30, 36)), INK + "28", 3)
    siren = glow(0, -400, 100, 70, CORAL, 0.9) + path("M-26-376V-400a26 26 0 0 1 52 0V-376Z", shaded(m.RED))
    siren += shine("M-13-398q0-12 10-16")
    return building(
        560,
        480,
        siren,
        path("M-236-284Q-220-380 0-380Q220-380 236-284Z", fade("#8fe0f0", "#3a7ab0"), 5),
        line("M-130-286Q-120-350-84-374M0-286V-378M130-286Q120-350 84-374", INK + "80", 4),
        wall(210, 284, "#c3cde6"),
        joints,
        box(-208, -150, 416, 26, 0, street.LINE_GREEN, 0),
        cornice(244, -286, street.LINE_GREEN),
        box(-100, -196, 200, 196, 10, "#0c1024", 5),
        stairs,
        mirrored(cord("M92-70L58-150", GOLD, 5, 2), oval(13, -164, 6, 9, CORAL, 0), sandbags),
        at(156, -196, m.shield(), scale=0.72),
        at(-156, -196, disc(0, 0, 30, street.LINE_GREEN), at(0, 0, path(street.ARROW, WHITE, 0), turn=180, scale=0.85)),
    )


def quarantine():
    """A tank with something in it."""
    dice = random.Random(4)
    bubbles = "".join(
        disc(dice.randint(-140, 140), dice.randint(-430, -310), dice.randint(4, 11), WHITE + "60", 0) for _ in range(14)
    )
    feelers = mirrored(cord("M50-310Q130-300 112-370Q104-398 130-404", "#5a2a8c", 20))
    thing = feelers + oval(0, -350, 82, 84, shaded("#6a34a8"), 5) + disc(0, -372, 36, m.PAPER)
    thing += oval(-6, -372, 11, 24, INK, 0)
    ooze = path("M-226-280H-120V-244q-12 22-24 0v-8q-14-14-24 0v40q-14 24-28 0v-40q-16-14-30 0Z", shaded(GREEN), 3)
    wheel = disc(0, -96, 84, shaded(street.METAL), 5) + disc(0, -96, 50, fade(VIOLET, "#5a2a8c"), 5)
    wheel += mirrored(oval(17, -98, 7, 12, GOLD, 0))
    return building(
        580,
        540,
        glow(0, -370, 280, 170, GREEN, 0.6),
        path("M-186-284V-340Q-186-490 0-490Q186-490 186-340V-284Z", fade("#a8f4c8", "#2f9c8a"), 5),
        thing,
        bubbles,
        shine("M-152-360Q-146-440-70-462", 9),
        box(-50, -510, 100, 28, 8, shaded(street.METAL), 5),
        wall(232, 286, "#4c4a80"),
        ooze,
        cornice(246, -288, street.METAL),
        mirrored(hazard(104, -92, 124), wall_lamp(164, -170, GREEN)),
        wheel,
        at(-232, 20, beyond.crystals(VIOLET), scale=0.6),
        at(228, 22, beyond.crystals(GREEN), scale=0.55),
    )
