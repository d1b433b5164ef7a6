"""A street that the mutant has torn open, and the palace yard in which the blue goblin was once sealed."""

from palette import INK, darker
from ..scenery import beyond, grounds, hanok, look, outdoors, street
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import at, disc, glow, path, shaded
from .bosses import GOBLIN, MUTANT

HALF_WIDTH, NEAR_EDGE = 9.6, -3.8  # As in templates/map/MutationField.json.


def rubble(color):
    heap = path("M-90 4L-60-44L-22-30L6-70L48-36L70-42L96 4Z", shaded(color))
    return every(240, heap, at(0, 0, heap, scale=0.7, flip=True))


def torn_street():
    field = Field(Look(look.CRIMSON, weather=look.EMBERS), HALF_WIDTH, near_edge=NEAR_EDGE)
    field.floor("p a a a p", a=grounds.earth("#343a54", "#1c1c30"), p=grounds.flagstones("#3c4060"))
    towers = ((-1240, 330, 7), (-900, 400, -9), (-520, 300, 12), (-160, 380, -6), (300, 320, 10), (820, 410, -12), (1180, 300, 5))
    field.backdrop(
        outdoors.city(-40, lit=0.05),
        *(at(x, 20, put(street.office(190, height, "#34385c", "#7a3a48"), 0), turn=turn) for x, height, turn in towers),
        at(-700, -10, put(street.bus("#4a6a8a", "운행 중지"), 0), turn=-8, scale=0.8),
        at(-330, 10, put(street.lamp(), 0), turn=24),
        at(1010, 0, put(street.car("#8a8fa8"), 0), turn=14, scale=0.8),
        at(0, 14, rubble("#4a4c6c")),
        put(beyond.crystals(darker(MUTANT.light, 0.2)), -1050, -440, 60, 1250, y=26),
        heavens=glow(-320, -380, 260, 260, "#ff4a5e", 0.8) + disc(-320, -380, 84, "#ffb0a0", 0) + disc(-310, -384, 80, "#1c0818", 0),
    )
    field.foreground(rubble("#2a2c46"), band(-12, 4, INK))
    return field


def sealed_yard():
    field = Field(Look(look.GHOSTLY, weather=look.Weather(look.motes(GOBLIN.light), 50, (10, 40), 30)), HALF_WIDTH, near_edge=NEAR_EDGE)
    field.floor("f f f f f", f=grounds.flagstones("#3e4668"))
    field.backdrop(
        outdoors.hills(-90, 200, "#1c2848"),
        put(outdoors.bare_tree(), -900, 980, 380, y=-60, scale=1.2),
        hanok.wall(110),
        put(hanok.hall(doors=GOBLIN.light), -300, y=6, scale=0.9),
        put(hanok.pagoda(), -1150, 1250, y=14),
        put(hanok.guardian(), -720, 120, y=30),
        put(hanok.stone_lantern(), -980, 420, 900, y=30),
        heavens=outdoors.moon(-760, -400),
    )
    field.light(GOBLIN.light, -980, 420, 900)
    field.foreground(hanok.balustrade())
    return field


LAIRS = {"MutationScenery": torn_street, "Mutation2Scenery": sealed_yard}
