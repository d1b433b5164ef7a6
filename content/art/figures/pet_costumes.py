"""The pet's costumes, one for each set of costumes.py. They fill the slots of the pet's own skeleton."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from .shapes import THIN, WHITE, Art, cord, disc, glow, join, line, oval, patch, path, polygon, shine, sparkle
from .shapes import symmetric

CRUST = "#e8a54e"
TIGER = "#ff9a3d"
CREAM = "#fff1d0"
STEEL = "#c9d8ee"


def faces(places):
    def at_each(eye):
        return join((eye.mirrored() if i else eye).at(x, y) for i, (x, y) in enumerate(places))

    return {
        "": at_each(patch(oval(0, 0, 5, 7.5, INK) + disc(0, -3, 2.2, WHITE))),
        "blink": at_each(line("M-5 2 Q0 -4 5 2", INK, 3.5)),
        "keen": at_each(patch(path("M-6 -7 L6 -1 Q6 7 0 7 Q-6 7 -6 -7 Z", INK))),
    }


def cloud(color):
    return path("M-26 12 Q-38 0 -20 -3 Q0 -12 20 -3 Q38 0 26 12 Q14 22 2 15 Q-14 22 -26 12 Z", color, width=THIN)


def parts(body, eyes, jet, aerial=Art(), arm=Art()):
    return {"jet": jet, "aerial": aerial, "farArm": arm, "body": body, "face": faces(eyes), "nearArm": arm}


def fish_bun():
    baked = darker(CRUST, 0.4)
    tail = path("M30 0 L60 -24 Q52 0 62 22 Z", CRUST, width=4, inner=line("M40 -3 L54 -11 M40 4 L54 10", baked, 2.5))
    fin = path("M-16 -26 Q4 -48 28 -20 Z", CRUST, width=4)
    scales = join(line(f"M{x} {y - 6} Q{x + 8} {y} {x} {y + 6}", baked, 2.5) for x in (4, 18) for y in (-13, 1, 15))
    inner = scales + line("M-12 -26 Q2 0 -12 26", baked) + patch(oval(-22, 10, 6, 4, CORAL), 0.7)
    bun = oval(-3, 0, 45, 31, CRUST, width=4, inner=inner + shine("M-30 -20 L-20 -24", 3))
    steam = join(line(f"M{x} -10 Q{x - 7} -17 {x} -24 Q{x + 7} -31 {x} -38", WHITE, 4, 0.7) for x in (-26, -12))
    return parts(tail + fin + bun + oval(-47, 5, 5, 7, CORAL, width=THIN), [(-28, -5)], cloud(WHITE).scaled(0.8), steam)


def tiger_cub():
    ears = (disc(0, 0, 13, TIGER, width=4) + patch(disc(0, 1, 6, CREAM))).at(28, -28).paired()
    marks = line("M-15 -26 L1 -26 M-13 -19 L-1 -19 M-7 -33 L-7 -15 M42 -6 L28 -4 M42 6 L30 5 M-44 -4 L-35 -3", INK, 3.5)
    muzzle = oval(-7, 18, 21, 14, CREAM, width=0) + line("M-15 16 Q-11 21 -7 14 Q-3 21 1 16", INK, 2.5)
    head = oval(0, 0, 42, 34, TIGER, width=4, inner=marks + muzzle + patch(oval(-7, 10, 5, 3.5, CORAL)))
    tail = cord("M34 16 Q60 20 56 -8", TIGER, 7) + line("M48 10 L53 17 M53 0 L61 1", INK, 3.5)
    paw = oval(0, 12, 9, 10, CREAM, width=THIN)
    return parts(tail + ears + head, [(-22, -2), (8, -2)], cloud(lighter(BLUE, 0.7)).at(0, 4), arm=paw)


def alien_intern():
    alien = oval(-5, -10, 25, 22, GREEN, width=THIN) + line("M-10 2 Q-6 5 -2 2", INK, 2.5)
    dome = symmetric("M0 -42 C26 -42 36 -20 35 10 L0 10", BLUE, paint="flat", opacity=0.25, width=4)
    lamps = join(disc(x, y, 4, GOLD, width=2) for x, y in ((-38, 15), (-14, 20), (14, 20), (38, 15)))
    saucer = oval(0, 26, 24, 10, VIOLET, width=THIN) + oval(0, 16, 56, 13, STEEL, width=4) + lamps
    beam = patch(path("M-12 2 L12 2 L24 34 L-24 34 Z", TEAL), 0.45) + glow(0, 12, 24, 22, TEAL) + sparkle(4, 22, 6)
    aerial = cord("M-4 -10 L-4 -22", STEEL, 1.5) + disc(-4, -26, 6, CORAL, width=THIN)
    return parts(alien + dome + shine("M-24 -22 Q-20 -32 -10 -35", 3.5) + saucer, [(-16, -11), (4, -11)], beam, aerial)


def azure_dragon():
    tail = cord("M24 16 Q58 30 56 0", BLUE, 10) + path("M56 2 Q40 -10 58 -26 Q72 -8 56 2 Z", GOLD, width=THIN)
    horns = cord("M14 -26 L22 -50 M19 -40 L31 -44", GOLD, 3.5).paired().at(-4, 0)
    mane = polygon([(20, -30), (44, -26), (36, -14), (50, -4), (36, 4), (44, 18), (20, 22)], TEAL, width=THIN)
    head = oval(-3, -2, 39, 32, BLUE, width=4, inner=shine("M-28 -20 L-16 -26", 3))
    snout = oval(-12, 15, 25, 14, lighter(BLUE, 0.6), width=THIN) + line("M-21 11 L-20 12 M-6 11 L-5 12", INK, 3.5)
    whiskers = line("M-36 14 Q-52 8 -54 22 M12 16 Q26 14 26 28", GOLD, 3)
    pearl = glow(0, 16, 26, 26, GOLD) + disc(0, 16, 11, CORAL, width=THIN) + sparkle(-3, 13, 6)
    body = tail + horns + mane + head + snout + whiskers
    return parts(body, [(-22, -8), (6, -8)], pearl, arm=oval(0, 10, 7, 10, BLUE, width=THIN))


def skins():
    pets = (fish_bun(), tiger_cub(), alien_intern(), azure_dragon())
    return {f"costume_pet{number}": slots for number, slots in enumerate(pets, 1)}


def on_shelf():
    return {code: s["jet"].at(2, 30) + s["aerial"].at(4, -30) + s["body"] + s["face"][""] for code, s in skins().items()}
