"""Three of the head office's staff, and their director."""

from palette import BLUE, CORAL, GOLD, INK, TEAL, darker, lighter

from ..figures.rig import Move, acted, squash
from ..figures.shapes import THIN, WHITE, box, cord, disc, join, line, oval, patch, path, polygon, star, symmetric
from ..figures.tones import RED, STEEL
from ..monsters import anatomy, props
from ..monsters.anatomy import Body, Kind, Monster, Trait, paw
from ..monsters.limbs import BALL, LOAF, band, seams
from ..monsters.paint import CREAM, LEMON, NAVY, ORANGE, PINK, SOOT, STRAW, WOOD, scattered

STAFF_SIZE, DIRECTOR_SIZE = 1.15, 2.7


def binder():
    """A ring binder that nobody has ever closed, armed with a pencil."""
    cover = "#38c4b0"
    body = Body("M0 -88 L32 -88 Q40 -88 40 -80 L40 -8 Q40 0 32 0 L0 0", 40, 88, 8, True)
    spine = box(22, -92, 46, 4, 0, darker(cover, 0.25), width=THIN)
    rings = join(cord(f"M30 {y} Q50 {y - 8} 46 {y + 5}", STEEL, 3.5) for y in (-70, -20))
    label = box(-30, -24, 12, -9, 3, WHITE, width=2.5) + line("M-23 -16 L-4 -16", CORAL, 3)
    sheet = box(-15, -24, 15, 10, 2, WHITE, width=THIN) + line("M-8 -15 L8 -15 M-8 -8 L3 -8", BLUE, 2.5)
    sheets = sheet.turned(-16).at(-16, -86) + sheet.turned(10).at(10, -90)
    tabs = box(-48, -78, -36, -66, 2, PINK, width=THIN) + box(-48, -22, -36, -10, 2, LEMON, width=THIN)
    pencil = box(-5, -44, 5, 14, 2, GOLD, width=THIN) + polygon([(-5, -44), (0, -60), (5, -44)], CREAM, width=THIN)
    kind = Kind(body, cover, (-9, -58), "glare", "grille", spread=14, pattern=spine + label, behind=sheets + tabs)
    return Monster(kind._replace(over=rings, arm=paw(cover), held=pencil.turned(-20)))


def guard():
    """A bulldog from the front desk, with a traffic wand."""
    uniform = band(-17, 6, NAVY) + star(20, -9, 7, GOLD, width=2)
    muzzle = patch(oval(-7, -26, 25, 14, CREAM))
    ear = path("M36 -64 Q62 -68 60 -38 Q46 -40 42 -52 Z", darker(WOOD), width=4).paired()
    crown = path("M-30 8 L-38 -14 Q0 -30 38 -14 L30 8 Z", NAVY, inner=band(0, 9, GOLD)) + star(-3, -11, 8, GOLD, width=2)
    cap = crown + path("M-44 14 Q-36 4 0 6 L26 8 Q-6 18 -44 14 Z", SOOT, width=THIN)
    wand = (cord("M0 10 L0 -8", SOOT, 6) + box(-6, -54, 6, -8, 6, CORAL, width=THIN) + line("M-1 -46 L-1 -18", WHITE, 2.5)).turned(-16)
    kind = Kind(LOAF, STRAW, (-7, -42), "dots", "jowls", pattern=uniform + muzzle, over=ear, top=cap, foot_color=SOOT)
    return Monster(kind._replace(arm=paw(NAVY), held=wand), Trait(worn=props.sunglasses()))


def deadline():
    """An alarm clock with a burning fuse: where it goes off, time is lost."""
    dial = disc(-4, -42, 34, CREAM, width=THIN) + line("M0 -30 L0 -26", INK, 2.5).around(12).at(-4, -42)
    bell = (symmetric("M0 -18 Q16 -18 18 2 L0 2", GOLD, width=4) + disc(0, -20, 3.5, GOLD, width=2.5)).turned(34).at(29, 8)
    spark = star(14, -30, 14, ORANGE, rays=7, waist=0.45, width=2.5) + patch(disc(14, -30, 4.5, LEMON))
    fuse = cord("M0 2 Q-6 -18 12 -28", CREAM, 3.5) + spark
    kind = Kind(BALL, RED, (-4, -47), "wild", "gape", spread=13, pattern=dial, top=bell.paired() + fuse)
    return Monster(kind._replace(arm=paw(RED), foot_color=SOOT))


def director():
    """An ox of a demon in pinstripes, whose seal comes down on whatever it rejects."""
    hide, cloth = "#e8606c", "#343c78"
    body = Body("M0 -104 C26 -104 38 -90 40 -66 Q60 -56 56 -30 Q50 0 26 0 L0 0", 54, 104, 8, True)
    stripes = join(line(f"M{x} -60 L{x} 4", lighter(cloth, 0.3), 1.2) for x in range(-52, 56, 9))
    jacket = path("M-70 -66 L-36 -58 Q-6 -36 34 -58 L70 -66 L70 6 L-70 6 Z", cloth, width=THIN, inner=stripes)
    shirt = polygon([(-28, -52), (-6, -46), (18, -51), (-6, -10)], WHITE, width=THIN)
    kerchief = polygon([(20, -30), (25, -39), (29, -33), (34, -38), (36, -30)], TEAL, width=2)
    suit = jacket + shirt + props.necktie(GOLD).at(-6, -44) + kerchief
    snout = oval(-7, -60, 23, 14, lighter(hide, 0.55), width=THIN) + scattered(patch(oval(0, 0, 2.6, 2, INK)), (-14, -67), (0, -67))
    horn = path("M24 16 Q62 20 58 -26 Q48 -4 20 2 Z", CREAM, inner=seams("M36 -2 L38 18 M46 -8 L54 10", CREAM)).paired()
    hair = path("M-30 14 Q-28 -10 -4 -10 Q-16 -20 -4 -20 Q30 -16 30 14 Q14 2 8 4 Q-12 12 -30 14 Z", STEEL, width=4)
    hair += seams("M8 3 Q6 -6 -2 -10", STEEL)
    ears = oval(44, -80, 12, 6.5, hide, width=4, inner=patch(oval(45, -80, 6, 3, PINK))).paired()
    grip = cord("M0 -14 L0 12", WOOD, 8) + disc(0, -20, 10, WOOD, width=4)
    seal = grip + box(-21, 22, 21, 35, 3, RED, width=4) + box(-24, 10, 24, 26, 5, GOLD, width=4)
    arm = cord("M-2 -2 Q10 0 12 8", cloth, 13) + disc(14, 12, 9, hide, width=4)
    kind = Kind(body, hide, (-7, -81), "wild", "none", spread=14, pattern=suit, behind=ears, over=snout, top=horn + hair)
    tusks = (polygon([(10, 27), (18, 25), (17, 15)], WHITE, width=2.5).paired() + line("M-17 26 Q0 22 17 26", INK, 3.5))
    tail = cord("M-4 4 Q22 8 22 -14", hide, 4) + polygon([(15, -12), (24, -30), (29, -10)], STEEL, width=THIN)
    return Monster(kind._replace(arm=arm, held=seal.at(-6, 0), tail=tail, foot_color=SOOT), Trait(worn=tusks))


def stamping():
    """It heaves the seal up for as long as the warning lasts, and lands with it as the blow falls."""

    def pose(lift=0, low=0, lean=0, seal=0, pop=0):
        return {
            "shadow": Move(wide=1 - lift / 400, high=1 - lift / 400),
            "root": Move(y=lift),
            "body": squash(low, turn=lean),
            "top": Move(y=pop),
            "farArm": Move(x=seal / 8, y=seal, turn=-seal / 4),
            "nearArm": Move(turn=seal / 2),
        }

    keys = [
        (0, "even", pose()),
        (12, "smooth", pose(low=-0.06, lean=-7, seal=85)),
        (32, "smooth", pose(low=0.14, lean=-9, seal=95)),
        (41, "slower", pose(lift=130, low=-0.12, lean=-4, seal=115)),
        (46, "faster", pose(low=0.2, lean=8, seal=-40, pop=14)),
        (50, "smooth", pose(low=0.04)),
    ]
    return acted(keys, [(0, "fierce")])


def walking(skins, size, **own_animations):
    rig = anatomy.rig({name: monster.skin(size, "") for name, monster in skins.items()}, size)
    return rig._replace(animations={name: rig.animations[name] for name in ("idle", "walk")} | own_animations)


def rigs():
    return {
        "RaidMonster": walking({"binder": binder(), "guard": guard(), "deadline": deadline()}, STAFF_SIZE),
        "RaidBoss": walking({"default": director()}, DIRECTOR_SIZE, attack1=stamping()),
    }
