"""A poster for each card of the hub. They are drawn around their middle; the name covers the lowest quarter."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, TEAL, VIOLET, darker, lighter

from ..monsters import bestiary
from ..mutation import bosses
from ..scenery import beyond, pen, street
from ..scenery import motifs as m
from ..scenery.pen import WHITE, at, box, cord, fade, faint, glow, line, path, shaded
from . import figures, maps

WIDTH, HEIGHT = 300, 380
GROUND = 92


def poster(name, color, *parts):
    whole = (-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT)
    rays = faint(0.1, at(0, -20, pen.around(10, path("M0 0L-50-320H50Z", WHITE, 0))))
    sky = box(*whole, 0, fade(darker(color, 0.7), darker(color, 0.2)), 0) + rays + glow(0, -20, 170, 170, color, 0.6)
    ground = box(-WIDTH / 2, GROUND - 20, WIDTH, 140, 0, darker(color, 0.6), 0)
    shade = box(-WIDTH / 2, 56, WIDTH, 134, 0, fade(INK + "00", INK + "f0"), 0)
    outline = f'x="{2 - WIDTH / 2}" y="{2 - HEIGHT / 2}" width="{WIDTH - 4}" height="{HEIGHT - 4}" rx="19"'
    picture = f'<g clip-path="url(#{name})">{sky}{ground}{"".join(parts)}{shade}</g>'
    rim = f'<rect {outline} fill="none" stroke="{lighter(color, 0.1)}" stroke-width="4"/>'
    return pen.centered(WIDTH, HEIGHT, f'<clipPath id="{name}"><rect {outline}/></clipPath>', picture, rim)


def monster(skin, x, scale, y=GROUND):
    return at(x, y, bestiary.standing(skin).svg(), scale=scale)


def cart():
    gems = "".join(at(x, y, m.crystal(), turn=x / 3, scale=size) for x, y, size in ((-56, -122, 0.9), (56, -122, 0.9), (0, -146, 1.3)))
    tub = path("M-104-104H104L82-16H-82Z", shaded("#8a6a50"), 5) + box(-114, -116, 228, 22, 8, shaded(street.METAL))
    return cord("M-160 8H160", street.METAL, 8) + gems + tub + street.wheels(-52, 52)


def posters():
    horde = ((-104, 20, "wisp"), (104, 20, "bat"), (-40, 30, "crab"), (44, 36, "frog"), (-92, 84, "mushroom"), (92, 84, "cactus"))
    moonrise = at(78, -120, path(m.MOON, shaded(m.PAPER)), scale=1.1)
    scenes = {
        "mutation": (m.RED, at(0, GROUND + 70, bosses.bust(bosses.skins()["mutant"].slots).svg(), scale=0.44)),
        "building": (
            BLUE,
            pen.mirrored(at(98, GROUND, street.office(170, 220, "#4a4478"), scale=0.55)),
            at(0, GROUND, street.office(210, 420, "#6a86d8", maps.HOLOGRAM), scale=0.58),
            faint(0.7, *(line(f"M-100 {y}q100 36 200 0", maps.HOLOGRAM, 6) for y in (-130, -70, -10))),
        ),
        "supply": (m.ORANGE, at(0, GROUND - 16, cart(), turn=-5)),
        "defense": (
            GREEN,
            moonrise + monster("runaway-pigeon", 70, 1.1, 70),
            at(-50, 0, m.shield(), turn=-10, scale=1.9),
        ),
        "mimic": (
            TEAL,
            at(0, -40, beyond.portal(112, TEAL)),
            at(0, GROUND, figures.mimics()["goldMimic"].standing().svg(), scale=1.7),
        ),
        "force": (
            VIOLET,
            pen.mirrored(at(116, GROUND, maps.column(), scale=0.62)) + at(0, GROUND, maps.altar(GOLD), scale=1.05),
            *(at(x, y, m.flame(color), scale=0.5) for x, y, color in ((-60, -10, CORAL), (60, -10, BLUE), (0, -148, VIOLET))),
        ),
        "infinite_defense": (
            GOLD,
            cord("M0-120C30-165 84-155 84-120S30-75 0-120S-84-155-84-120S-30-75 0-120Z", m.PAPER, 14),
            *(monster(skin, x, 0.8, y) for x, y, skin in horde),
            monster("cone_slime", 0, 0.95, GROUND + 8),
        ),
        "prison": ("#8a7aa8", at(0, GROUND + 20, maps.cell("B-13", CORAL), scale=0.78)),
        "raid": (
            CORAL,
            monster("guardian_lion", 0, 1.5, 10),
            *(at(x, y, m.sword(), turn=-x / 3, scale=1.3) for x, y in ((-96, 24), (96, 24), (-34, 48), (34, 48))),
        ),
        "damage_meter": (
            m.ORANGE,
            at(0, -70, maps.bullseye(100)),
            at(0, GROUND + 20, figures.robot().standing().svg(), scale=1.5),
        ),
    }
    return {f"poster_{name}": poster(name, *scene) for name, scene in scenes.items()}
