"""The promenade on the bank of the Han, with a bridge to the city across the water."""

import random

from palette import BLUE, CORAL, GOLD, INK, TEAL, TEXT, darker, lighter

from ..scenery import grounds, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import LAMPLIGHT, WINDOW_LIGHT, Field, band, every, put, scatter
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, circle, cord, disc, fade, faint, glow, line, oval, path, shaded

STONE = "#3a4d70"
FAR_BANK, QUAY = -190, -22
SPANS, DECK = 5, 150
LAMPS = (-1200, -480, 480, 1200)


def bridge_point(span, height):
    """The bridge runs away from the quay: each span is smaller than the last, and the last stands on the far bank."""
    size = 1 / (1 + 0.42 * span)
    return 1400 * (1 - size), -275 + (265 - height) * size


def bridge_side(first, last, low, high, fill, outline=3):
    corners = ((first, low), (last, low), (last, high), (first, high))
    return path(pen.polygon(bridge_point(*corner) for corner in corners), fill, outline)


def bridge(color, traffic=""):
    """Its near end is a tower on the quay, at the origin."""
    svg = traffic
    for span in reversed(range(SPANS)):
        ends = (bridge_point(span, DECK), bridge_point(span + 0.5, DECK + 250), bridge_point(span + 1, DECK))
        arch = "M{:.0f} {:.0f}Q{:.0f} {:.0f} {:.0f} {:.0f}".format(*(number for end in ends for number in end))
        for share in (0.2, 0.35, 0.5, 0.65, 0.8):
            top = DECK + 470 * share * (1 - share)
            svg += bridge_side(span + share, span + share + 0.008, DECK, top, TEXT + "90", 0)
        svg += line(arch, color + "40", 22 - 3 * span) + cord(arch, lighter(color), 9 - span, 2)
        svg += bridge_side(span + 0.9, span + 1.1, 0, DECK, shaded("#56659c"))
        svg += oval(*bridge_point(span + 1, -4), 46 - 8 * span, 4, "#bfe4ff70", 0)
    svg += bridge_side(0, SPANS + 0.1, DECK - 24, DECK, "#7f90c4") + bridge_side(
        0, SPANS, DECK - 14, DECK - 9, WINDOW_LIGHT, 0
    )
    landing = ((SPANS, DECK), (SPANS, 0), (SPANS + 3, -100))
    svg += path(pen.polygon(bridge_point(*corner) for corner in landing), shaded("#56659c"), 3)
    stairs = path("M-50-150L-250 0H-50Z", shaded("#56659c")) + cord(
        "M-50-186L-250-36V-2M-150-110V-76", "#8fa2cc", 5, 2.5
    )
    door = path("M-22 4V-52a22 22 0 0 1 44 0V4Z", fade(GOLD, m.PAPER))
    gatehouse = box(-54, -236, 108, 240, 6, shaded("#7f90c4")) + box(-36, -212, 72, 40, 6, WINDOW_LIGHT, 3)
    return svg + stairs + gatehouse + box(-66, -252, 132, 22, 8, shaded(color)) + door


def first_train():
    svg = ""
    for start in (0.15, 0.95, 1.75, 2.55):
        svg += bridge_side(start, start + 0.77, DECK, DECK + 74, "#dfe6f8")
        svg += bridge_side(start, start + 0.77, DECK + 16, DECK + 28, street.LINE_GREEN, 0)
        svg += "".join(
            bridge_side(start + at_x, start + at_x + 0.13, DECK + 36, DECK + 62, GOLD, 2)
            for at_x in (0.05, 0.23, 0.41, 0.59)
        )
    return svg


def ferry():
    return (
        box(-48, -40, 100, 28, 6, TEXT, 3)
        + "".join(box(x, -33, 12, 12, 3, GOLD, 0) for x in range(-39, 44, 18))
        + box(6, -56, 18, 16, 2, CORAL, 3)
        + path("M-84-16H76L64 8H-62Z", shaded(CORAL), 3)
    )


def sailing_boat():
    battens = line("".join(f"M-46 {y}H52" for y in range(-150, -40, 24)), darker(m.ORANGE), 3)
    sail = path("M-44-174H46Q66-110 52-40H-50Q-36-110-44-174Z", shaded("#e0a860"), 3) + battens
    return cord("M0-10V-190", m.WOOD, 5, 3) + sail + path("M-110-34Q0-12 116-38L84 8H-80Z", shaded(m.WOOD))


def firework(radius, color):
    rays = pen.around(14, line("M0-40V-78", color, 4), disc(0, -94, 5, lighter(color, 0.7), 0))
    return at(
        0, 0, glow(0, 0, 130, 130, color, 0.5), rays, pen.around(7, disc(0, -22, 4, WHITE, 0)), scale=radius / 100
    )


def tallest_tower():
    floors = line("".join(f"M-20 {-y}h40" for y in range(20, 220, 16)), WINDOW_LIGHT + "a0", 3)
    return path("M-42 0Q-36-180-12-310L-3-280H3L12-310Q36-180 42 0Z", fade("#c8dcff", "#56659c"), 0) + floors


def stadium():
    ribs = line("".join(f"M{x}-4Q{x * 0.9:.0f}-40 {x * 1.08:.0f}-62" for x in range(-150, 151, 25)), "#56659c", 4)
    return (
        glow(0, -80, 220, 70, WHITE, 0.6)
        + path("M-160 0Q-150-44-184-80Q0-48 184-80Q150-44 160 0Z", "#b9c5e2", 0)
        + ribs
    )


def ice():
    dice = random.Random(28)
    floe = path("M-70 0L-34-14L48-12L74 2L20 14L-44 12Z", "#e4f2ff", 0) + line("M-70 2L-44 14L20 16L74 4", "#7fb0dc", 3)
    cracks = scatter(dice, 22, -150, -60, lambda: line("M-60 0l40-8l26 12l54-10m-54 10l-10 14", "#f2faff", 2), 70)
    return band(FAR_BANK, QUAY, fade("#7fb0dc", "#c4e2f8")) + cracks + scatter(dice, 26, -168, -50, lambda: floe, 80)


def snowman():
    face = disc(0, -112, 34, shaded(TEXT)) + m.eyes(0, -118, 11, 5) + path("M-2-112L-30-106L-2-101Z", m.ORANGE, 2)
    hat = path("M-22-138L-16-172H18L24-138Z", shaded(BLUE))
    return (
        disc(0, -42, 48, shaded(TEXT))
        + face
        + hat
        + box(-30, -88, 60, 13, 6, CORAL, 3)
        + box(8, -80, 13, 36, 4, CORAL, 3)
    )


def bicycle_sign():
    wheels = pen.mirrored(at(38, 14, line(circle(22), TEXT, 6)))
    return pen.centered(
        140,
        64,
        faint(0.45, pen.squashed(0.7, wheels, line("M-38 14L-16-20H24L0 14ZM38 14L20-34H34M-24-28H-8", TEXT, 6))),
    )


def promenade(its_look, far_bank, river, *props, heavens=""):
    field, season = Field(its_look), its_look.season
    paving = grounds.paving(STONE)
    cycle_lane = grounds.marked(
        grounds.asphalt("#5a4264"), grounds.stripe(8, 5, TEXT + "50"), box(50, 98, 100, 5, 2, GOLD + "70", 0)
    )
    field.floor(
        "d p c v",
        d=grounds.verge(grounds.planks("#705358"), paving, 112, "#66799f"),
        p=paving,
        c=cycle_lane,
        v=grounds.verge(cycle_lane, grounds.lawn(season.grass, season.crowns), 20, "#66799f"),
    )
    petal = path("M0-30C-56-66-40-130-14-142L0-126L14-142C40-130 56-66 0-30Z", "#655c8c", 0)
    field.lay(
        "mosaic",
        grounds.emblem(STONE, "#66799f", pen.around(5, petal), disc(0, 0, 20, "#9a8a78", 0), radius=190),
        field.along(-0.1, 7.2),
    )
    field.lay("bicycle", bicycle_sign(), field.along(-1.06, 7.2, 3.6))
    field.light(LAMPLIGHT, *LAMPS)
    quay = street.railing(QUAY) + band(QUAY, 4, fade("#93a6cb", "#5c6e98"), 4)
    shore = band(FAR_BANK - 8, FAR_BANK + 2, "#1b2450") + every(30, disc(0, FAR_BANK - 3, 2.5, WINDOW_LIGHT, 0))
    field.backdrop(far_bank, shore, river, quay, *props, put(street.lamp(), *LAMPS, y=30, scale=0.9), heavens=heavens)
    bush = outdoors.bush(season.crowns[0], season.crowns[1] if season.snow else outdoors.LEAF)
    field.foreground(
        put(bush, -1270, -1150, -720, -160, 420, 540, 1100, y=-6), put(outdoors.rock(), -620, 1210, y=-4, scale=0.6)
    )
    return field


def yeouido():
    return promenade(
        Look(look.NIGHT, look.SPRING, look.PETALS),
        put(outdoors.tower_hill(), -250, y=-180) + outdoors.city(FAR_BANK, 64),
        outdoors.water(FAR_BANK, QUAY) + put(ferry(), -330, y=-120),
        put(bridge(CORAL), 150),
        outdoors.trees(look.SPRING, -1330, -1020, -730, 1330),
        put(street.bench(), -300, 700, y=36),
        put(street.snack_truck(), 980, y=34, scale=0.8),
        heavens=outdoors.moon(-560, -400),
    )


def jamsil_landing():
    bursts = (
        (-700, -400, 100, GOLD),
        (-420, -440, 70, TEAL),
        (330, -410, 110, m.PINK),
        (720, -400, 80, GOLD),
        (1150, -420, 90, TEAL),
    )
    flag = line("M0 0V-190", INK, 5) + path("M2-190H74L56-166L74-142H2Z", shaded(BLUE), 3)
    return promenade(
        Look(look.DUSK, look.SUMMER, look.CONFETTI),
        outdoors.city(FAR_BANK, 80) + put(tallest_tower(), -60, y=FAR_BANK) + put(stadium(), 440, y=FAR_BANK),
        outdoors.water(FAR_BANK, QUAY, "#b0708c", "#3f5f9c"),
        put(sailing_boat(), 130, y=-96, scale=0.85)
        + put(sailing_boat(), 900, y=-110, scale=0.7)
        + put(ferry(), 660, y=-104, scale=1.2),
        put(bridge(GOLD), -330, flip=True),
        put(flag, 320, 1040, 1340, y=20),
        put(street.signpost(street.sign("나루터", m.WOOD, 28), 110), 780, y=30),
        heavens="".join(at(x, y, firework(radius, color)) for x, y, radius, color in bursts),
    )


def frozen_river():
    ribbons = (
        line(f"M-2160 {y}q360-90 720 0t720 0t720 0t720 0t720 0t720 0", color + "28", 60)
        for y, color in ((-400, TEAL), (-430, TEAL), (-380, BLUE))
    )
    return promenade(
        Look(look.POLAR, look.WINTER, look.SNOW),
        outdoors.hills(-230, 90, "#8fb0d8") + outdoors.city(FAR_BANK, 90, 0.2),
        ice() + at(520, -112, ferry(), turn=-9, scale=1.3),
        put(bridge(BLUE), -620),
        put(outdoors.bare_tree(snow=True), -1330, -1030, 720, 1020, y=24),
        put(snowman(), 240, 1340, y=40, scale=0.85),
        heavens="".join(ribbons),
    )


def first_train_at_dawn():
    birds = "".join(
        line(f"M{x} {y}q10-12 20 0q10-12 20 0", "#5a5a8c", 3) for x, y in ((480, -400), (550, -430), (610, -385))
    )
    gleam = "".join(
        line(f"M{700 - width} {y}h{2 * width}", "#fff0c0", 5)
        for y, width in ((-170, 40), (-148, 70), (-124, 50), (-100, 84))
    )
    return promenade(
        Look(look.DAWN, look.SUMMER, look.GLITTER),
        outdoors.city(FAR_BANK, 60, 0.06),
        outdoors.water(FAR_BANK, QUAY, "#e0a890", "#5f84c0", (m.PAPER,)) + gleam,
        put(bridge(TEAL, first_train()), -700),
        put(outdoors.willow("#5aa860"), -1060, 1010, 1320, y=24),
        put(street.bench(), 250, 700, y=36),
        heavens=outdoors.sun(700, -280) + birds,
    )


PLACES = {1: yeouido, 16: jamsil_landing, 28: frozen_river, 40: first_train_at_dawn}
