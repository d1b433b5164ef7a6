"""The stone terrace before a long, low shrine among old pines."""

from palette import INK, TEXT, darker

from ..scenery import grounds, hanok, look, outdoors, pen
from ..scenery.field import LAMPLIGHT, WINDOW_LIGHT, Field, every, put
from ..scenery.hanok import STONE
from ..scenery.look import Look
from ..scenery.pen import at, box, disc, line, oval, path, shaded

SLABS = "#565a72"


def terrace(its_look, joints, *parts, heavens=""):
    field, slabs = Field(its_look), grounds.flagstones(SLABS, joints)
    spirit_way = grounds.verge(grounds.paving(darker(SLABS, 0.2), 4, 8), slabs, 134, "#767a94")
    field.floor("s s w s", s=slabs, w=grounds.verge(slabs, spirit_way, 66, "#767a94"))
    trigrams = pen.around(8, line("M-26-150H26M-30-170H-6M6-170H30M-34-190H34", "#767a94", 9))
    swirl = disc(0, 0, 100, "#6a6e88", 0) + path(
        "M-100 0a50 50 0 0 1 100 0a50 50 0 0 0 100 0a100 100 0 0 1-200 0Z", "#484c66", 0
    )
    field.lay("seal", grounds.emblem(SLABS, STONE, trigrams, swirl, radius=230), field.along(0, 14.4))
    field.backdrop(*parts, heavens=heavens)
    cap = hanok.SNOWY_ROOF if its_look.season.snow else outdoors.LEAF
    field.foreground(
        hanok.masonry(-1500, -44, 3000, 60, "#767a94"),
        every(360, oval(0, -44, 110, 13, cap, 3), oval(30, -44, 60, 11, cap, 3)),
    )
    return field


def censer():
    smoke = line("M0-110q-24-30 0-56t0-60", TEXT + "70", 8)
    return (
        smoke
        + pen.mirrored(pen.cord("M24-30L36 0M44-78q24-10 10-30", "#b08a48", 7, 3))
        + path("M-48-84H48Q54-24 0-24Q-54-24-48-84Z", shaded("#b08a48"))
        + box(-54, -94, 108, 14, 6, "#c8a458")
    )


def ancestral_shrine():
    hall = hanok.colonnade(19, 100, 140, WINDOW_LIGHT, beam=hanok.LACQUER) + at(
        0, -136, hanok.roof(1080, 110, hanok.SNOWY_ROOF)
    )
    lanterns = (-680, -130, 130, 680)
    field = terrace(
        Look(look.MOONLIGHT, look.WINTER, look.SNOW),
        "",
        outdoors.woods(-290, 66, "#34507c")
        + outdoors.woods(-200, 50, "#243c60")
        + at(0, -46, hall)
        + every(720, hanok.terrace(362), y=8),
        put(outdoors.pine("#c8dcec"), -1260, 1260, y=26, scale=1.2),
        put(censer(), -360, 360, y=44) + put(hanok.pagoda(4, hanok.SNOWY_ROOF), -1000, 1000, y=40),
        put(hanok.stone_lantern(), *lanterns, y=44),
        heavens=outdoors.moon(-420, -420),
    )
    field.light(LAMPLIGHT, *lanterns)
    steps = "".join(oval(x, 9 * (-1) ** (x // 40) - x / 8, 15, 7, INK, 0) for x in range(-280, 281, 40))
    field.lay("footprints", pen.centered(600, 110, steps), field.along(0.1, 9.1, -3.6) + field.along(-1.9, 7.7, 2.9))
    drift = "".join(oval(x, y, width, 26, TEXT, 0) for x, y, width in ((-70, -10, 110), (50, 14, 140)))
    field.lay("drift", pen.centered(430, 100, drift), field.along(-0.5, 6.7, 3.4) + field.along(-1.5, 8.3, -2.6))
    return field


def ruins():
    def stump(height):
        shaft = path(f"M-20-14V{-height}l12 14l10-22l18 26V-14Z", shaded("#8a5054"))
        return shaft + box(-36, -18, 72, 22, 6, shaded(STONE))

    gate = hanok.colonnade(2, 130, 210, "", "#8a5054", "#4a7c70") + at(0, -200, hanok.roof(240, 80), turn=-7)
    vines = outdoors.foliage(((-130, -200, 34), (-90, -250, 40), (-136, -150, 24), (-122, -116, 17)), "#7a8448")
    tablet = (
        box(-60, -26, 120, 28, 10, shaded(STONE))
        + box(-32, -160, 64, 136, 14, shaded(STONE))
        + line("M-10-134V-50M10-134V-80M32-110l-14 10l6 16", INK + "70", 4)
    )
    crow = path("M-20-22Q-14-40-2-30Q20-28 32-4L4-6Q-14-6-14-18L-30-20Z", INK, 0)
    return terrace(
        Look(look.DUSK, look.AUTUMN, look.FALLING_LEAVES),
        "#4c583c",
        outdoors.hills(-130, 110, "#6a5478", 4)
        + put(hanok.pagoda(), 820, y=-96, scale=0.9)
        + outdoors.woods(-70, 42, "#4a4058"),
        "".join(
            hanok.masonry(x, -height, 180, height, "#767a94")
            for x, height in ((-1100, 120), (-920, 60), (480, 90), (1100, 120))
        ),
        at(-60, -28, gate, vines)
        + put(hanok.terrace(260, 2), -60, y=8)
        + put(outdoors.bare_tree(), -720, 1330, y=24, scale=1.15),
        "".join(
            put(stump(height), x, y=30)
            for x, height in ((-1300, 150), (-540, 190), (-410, 90), (300, 160), (420, 70), (980, 130))
        ),
        at(40, -296, crow)
        + at(300, -132, crow)
        + put(tablet, 720, y=40)
        + put(outdoors.reeds("#a8946f"), -1180, -860, -330, 220, 560, 1200, y=42),
        heavens=outdoors.sun(420, -280, "#ffb080"),
    )


PLACES = {18: ancestral_shrine, 27: ruins}
