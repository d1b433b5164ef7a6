"""The two towers, the temple, the laboratory and the training hall."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, TEXT, VIOLET, darker, lighter

from ..scenery import beyond, grounds, hanok, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, disc, fade, faint, glow, line, oval, path, shaded
from ..scenery.street import IRON, METAL

ROOM = 9.6  # Half the width that templates/map/DungeonRoom.json lets the camera see.
HOLOGRAM = "#58e6ff"
FORCES = (CORAL, BLUE, GOLD, VIOLET)


def hazard(top, height):
    """Right across."""
    stripe = path(f"M0 {top}h40l{-height * 0.6:g} {height}h-40Z", INK + "c0", 0)
    return band(top, top + height, GOLD, 3) + every(80, stripe)


def desk(screen):
    monitor = box(-6, -92, 12, 22, 2, IRON, 3) + box(-46, -146, 92, 58, 6, NIGHT) + box(-39, -139, 78, 44, 3, screen, 0)
    chart = line("M-30-104l16-14l14 8l28-22", WHITE, 3)
    return pen.mirrored(box(78, -62, 12, 64, 2, IRON, 3)) + box(-100, -74, 200, 16, 5, shaded(METAL)) + monitor + chart


def building():
    field = Field(Look(look.MOONLIGHT, weather=look.Weather(look.motes(HOLOGRAM), 50, (0, 40), 8)), ROOM)
    grid = line("M0 1H200M0 101H200M1 0V200M101 0V200", HOLOGRAM + "30", 2)
    field.floor("g g g g", g=grounds.marked(grounds.asphalt("#2c3860"), grid))
    rings = line(pen.circle(190), HOLOGRAM + "50", 6) + pen.around(12, line("M0-150V-120", HOLOGRAM + "50", 10))
    field.lay("projector", grounds.emblem("#2c3860", HOLOGRAM, rings, disc(0, 0, 60, HOLOGRAM + "30", 0)), [(0, -0.5)])
    glare = path("M40-440h70l-90 380h-70Z", WHITE + "10", 0)
    field.backdrop(
        outdoors.city(-60, 250, 0.5) + put(outdoors.tower(), -560, y=-60, scale=0.9),
        every(320, glare + box(-169, -450, 18, 400, 0, shaded(IRON), 3)),
        street.ceiling(-440) + band(-62, 2, shaded("#3c4a7c"), 4) + band(-40, -34, HOLOGRAM + "90"),
        put(desk(TEAL), -900, -400, 640, 1180, y=40) + put(desk(BLUE), -660, 400, 900, -1180, y=40),
        put(street.planter(), -220, 220, 1400, y=36) + at(0, -330, street.neon_sign("무한의 빌딩", HOLOGRAM, 34)),
        heavens=outdoors.moon(520, -350),
    )
    field.light(HOLOGRAM, -530, 520)
    field.foreground(band(-40, 6, HOLOGRAM + "30"), street.railing(0, METAL))
    return field


def cell(number, inmate):
    bars = "".join(box(x - 5, -290, 10, 292, 4, shaded(METAL), 3) for x in range(-96, 97, 32))
    eyes = glow(0, 0, 70, 40, inmate, 0.5) + pen.mirrored(path("M10 6L38-10Q40 14 22 12Z", inmate, 0))
    frame = box(-128, -306, 256, 308, 10, shaded(IRON)) + box(-114, -290, 228, 292, 4, fade("#05060f", "#1c1830"))
    padlock = box(-118, -150, 236, 16, 3, METAL, 3) + box(44, -166, 46, 50, 8, shaded(GOLD)) + disc(67, -142, 6, INK, 0)
    return frame + at(0, -205, eyes) + bars + padlock + at(0, -340, street.sign(number, NIGHT, 24))


def prison():
    field = Field(Look(look.Hour(light=(1.08, 0.95, 1)), weather=look.MIST), ROOM)
    stone = "#45425c"
    field.floor("f f f f", f=grounds.flagstones(stone))
    grate = "".join(line(f"M{x}-90V90", INK + "70", 12) for x in range(-72, 73, 36))
    field.lay("drain", grounds.emblem(stone, METAL, grate, radius=130), field.along(-0.6, 6.4, 3.2))
    chain = "".join(oval(0, y, 8 if y % 48 else 3, 17, "none", 5) for y in range(-528, -300, 24))
    alarm = glow(0, -250, 130, 130, m.RED, 0.6) + box(-20, -280, 40, 56, 18, shaded(m.RED)) + line("M-20-252H20M0-280V-224")
    field.backdrop(
        hanok.masonry(-1500, -560, 3000, 560, "#4a4664", 56),
        band(-420, -396, shaded(IRON), 4) + street.railing(-420, IRON),
        every(480, cell("B-13", GOLD), cell("B-14", CORAL), cell("B-12", GREEN)),
        every(480, chain + alarm, start=240) + band(-14, 6, "#39365a", 4),
    )
    field.light(m.RED, -1200, -720, -240, 240, 720, 1200)
    field.foreground(band(-54, -44, IRON, 3), every(48, path("M-6 6V-76L0-100L6-76V6Z", shaded(IRON), 3)))
    return field


def column():
    flutes = line("M-16-50V-380M0-50V-380M16-50V-380", INK + "30", 4)
    ends = box(-52, -36, 104, 38, 6, shaded("#c4c2e4")) + box(-52, -420, 104, 30, 12, shaded("#c4c2e4"))
    return box(-36, -400, 72, 370, 0, shaded("#aaa8d4")) + flutes + ends


def altar(color):
    stand = path("M-44 2L-26-30V-84L-46-104H46L26-84V-30L44 2Z", shaded("#aaa8d4")) + box(-26, -66, 52, 10, 0, GOLD, 3)
    orb = disc(0, -160, 36, fade(lighter(color, 0.7), color)) + at(0, -160, path(pen.twinkle(22), WHITE, 0))
    return glow(0, -160, 130, 130, color, 0.7) + stand + orb


def temple():
    field = Field(Look(look.Hour("#140f3c", "#7a5ac0", stars=420), weather=look.GLITTER), ROOM)
    marble = "#555488"
    field.floor("c c c c", c=grounds.checkers(marble, lighter(marble, 0.05)))
    rays = line(pen.star(7, 240, 120), GOLD + "60", 6)
    signs = "".join(disc(*pen.polar(70, 90 * i + 45), 30, color + "70", 0) for i, color in enumerate(FORCES))
    field.lay("seal", grounds.emblem(marble, GOLD, rays, signs), [(0, -0.5)])
    field.backdrop(
        outdoors.hills(-70, 90, "#43388a", 5),
        at(0, -215, beyond.portal(150, VIOLET)) + band(-44, 2, shaded("#8684b8"), 4) + band(-24, -20, INK + "40"),
        every(480, column(), y=-30, start=240) + band(-500, -448, shaded("#aaa8d4"), 4) + band(-480, -470, GOLD),
        "".join(put(altar(color), x, y=40) for x, color in zip((-960, -420, 420, 960), FORCES)),
    )
    for x, color in zip((-960, -420, 420, 960), FORCES):
        field.light(color, x)
    field.foreground(hanok.balustrade())
    return field


def tank(color, specimen):
    bubbles = "".join(disc(x, y, size, WHITE + "70", 0) for x, y, size in ((-40, -250, 7), (36, -220, 5), (44, -110, 8)))
    glass = box(-72, -300, 144, 250, 12, fade(lighter(color, 0.4), darker(color, 0.3))) + pen.shine("M-54-270V-170", 7)
    caps = box(-86, -60, 172, 62, 10, shaded(METAL)) + box(-86, -326, 172, 36, 10, shaded(METAL))
    lamps = disc(-50, -30, 7, GREEN, 3) + disc(-26, -30, 7, CORAL, 3) + box(4, -38, 60, 16, 4, NIGHT, 0)
    pipe = cord("M0-326V-460", IRON, 22)
    return pipe + glow(0, -170, 150, 190, color, 0.4) + glass + at(0, -175, specimen, turn=-10, scale=1.1) + bubbles + caps + lamps


def laboratory():
    field = Field(Look(look.Hour(light=(0.95, 1.04, 1.02), gloom=0.92)), ROOM)
    tiles = grounds.paving("#42606e", 2, 2, bond=0)
    field.floor("f t t t", f=grounds.marked(tiles, grounds.stripe(84, 8, GOLD + "50")), t=tiles)
    field.lay("spill", grounds.puddle(GREEN), field.along(-0.3, 6.2, 2.4) + field.along(-1.5, 7.1, -2.6))
    tanks = ((-1200, TEAL, m.chest()), (-860, GOLD, m.gold_coin()), (-380, GREEN, m.chest()), (380, VIOLET, m.crystal()))
    tanks += ((860, BLUE, m.chest()), (1200, CORAL, m.flame(VIOLET)))
    gate = at(0, -190, m.ring(160, METAL, 26), pen.around(8, box(-14, -182, 28, 44, 6, GOLD)), beyond.portal(140, TEAL))
    field.backdrop(
        street.tiled_wall("#5f8494") + cord("M-1500-396H1500", IRON, 18) + street.ceiling(-450) + hazard(-34, 36),
        gate + "".join(put(tank(color, specimen), x, y=30) for x, color, specimen in tanks),
        put(desk(GREEN), -620, 620, y=40, scale=0.9) + put(street.sign("실험체 주의", m.RED, 26), -620, 620, y=-260),
    )
    field.light(TEAL, 0)
    field.foreground(cord("M-1500-18H1500", IRON, 26), every(360, box(-14, -42, 28, 48, 6, shaded(METAL))))
    return field


def bullseye(radius):
    return "".join(disc(0, 0, radius * (4 - i) / 4, (m.RED, WHITE)[i % 2], 0 if i else 4) for i in range(4))


def training_hall():
    field = Field(Look(look.Hour(light=(1.06, 1, 0.96), gloom=0.9)))
    boards, mats = grounds.planks("#6a5450"), grounds.paving("#3a5078", 1, 2, bond=0)
    field.floor("f m m n", f=grounds.verge(boards, mats, 90, GOLD), m=mats, n=grounds.verge(mats, boards, 90, GOLD))
    rings = line(pen.circle(170), TEXT + "30", 12) + disc(0, 0, 70, TEXT + "24", 0)
    field.lay("ring", grounds.emblem("#3a5078", TEXT, rings), field.along(-0.5, 8, -4))
    locker = box(-36, -220, 72, 222, 4, shaded("#5f86b8")) + line("M-18-190h36M-18-176h36M20-120v26", INK + "90", 4)
    bag = line("M0-440V-290", INK, 5) + box(-36, -290, 72, 170, 30, shaded(m.RED)) + box(-36, -250, 72, 18, 0, TEXT, 3)
    swords = "".join(at(x, -120, m.sword(), scale=1.7) for x in (-66, 0, 66))
    rack = pen.mirrored(box(104, -150, 14, 152, 3, m.WOOD)) + box(-112, -130, 224, 14, 3, m.WOOD) + swords
    field.backdrop(
        street.tiled_wall("#7c84a4") + band(-130, 2, shaded("#44507c"), 4) + band(-142, -128, m.ORANGE, 3),
        street.ceiling(-440) + put(street.sign("요원 훈련장", "#3a62c8", 40), 0, -1440, y=-320),
        put(street.signpost(bullseye(62), 150), -1080, -900, -180, 180, 1260, y=34) + put(bag, -660, 900, 1040),
        put(locker, *range(380, 700, 74), y=14) + put(rack, -430, -1300, y=30),
    )
    field.foreground(hazard(-26, 32), put(street.cone(), -1000, -420, 520, 1260, y=-20))
    return field


# By the templates that show them.
SCENERIES = {
    "BuildingScenery": building,
    "PrisonScenery": prison,
    "TempleScenery": temple,
    "LaboratoryScenery": laboratory,
    "TrainingScenery": training_hall,
}
