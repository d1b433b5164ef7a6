"""What each adjective of a monster's name does to it: a colour, a face, and something that it has about it.

What lies on, behind or before the body is drawn for one that is 92 wide and 80 high and stands on the origin.
"""

from palette import BLUE, CORAL, GOLD, INK, TEAL, VIOLET, darker

from ..figures.shapes import THIN, WHITE, box, cord, disc, flame, glow, join, line, oval, patch, path, polygon, shine
from ..figures.shapes import sparkle, star
from ..figures.tones import RED, STEEL
from . import props
from .anatomy import Trait
from .paint import CREAM, GREY, LEAF, LEMON, LILAC, NAVY, ORANGE, PINK, ROSE, SKY, SOOT, STRAW
from .paint import inked, merged, scattered

ICE = "#a8e4ff"
BANDIT_MASK = patch(path("M-36 -13 Q0 -18 36 -13 L38 9 Q18 16 0 7 Q-18 16 -38 9 Z", "#2a2f55"))


def rain():
    return scattered(props.drop(), (-20, -2), (2, 2, 0.9), (22, -3)) + props.cloud("#8f9cc9").scaled(1.2).at(0, -24)


def loot_sack():
    swirls = scattered(line("M-5 2 Q-2 -6 4 -2 Q5 4 0 3", WHITE, 2.5), (44, -84), (62, -70), (60, -48), (30, -74))
    return disc(44, -64, 31, "#3f9f6a", inner=swirls) + polygon([(24, -86), (10, -102), (30, -100)], "#3f9f6a", width=4)


def bush():
    leaves = scattered(
        disc(0, 0, 15, LEAF),
        (-46, -12),
        (-26, -4),
        (-4, -1, 0.9),
        (18, -4),
        (38, -12, 1.1),
        (52, -30, 0.9),
        (54, -4, 0.8),
    )
    return merged(leaves) + scattered(
        patch(disc(0, 0, 3.2, PINK)), (-44, -14), (-20, -2), (20, -6), (42, -18), (54, -32)
    )


def circling_stars():
    ring = oval(0, -6, 40, 11, None, stroke=WHITE, width=3)
    return ring + scattered(star(0, 0, 11, LEMON, width=THIN), (-38, -6), (12, 4), (32, -16, 0.8))


def rucksack():
    roll = box(26, -94, 70, -76, 9, TEAL, width=4)
    return box(24, -78, 68, -18, 10, ORANGE) + box(52, -52, 73, -26, 5, darker(ORANGE, 0.2), width=3.5) + roll


def mist():
    bank = path("M-34 6 Q-40 -6 -24 -6 Q-18 -20 -2 -12 Q12 -20 20 -7 Q40 -8 34 6 Z", WHITE)
    return patch(scattered(bank, (-34, -4, 1.1), (34, -1, 1.15), (58, -88, 0.6), (-50, -98, 0.5)), 0.9)


def cobweb():
    turns = range(-15, 106, 24)
    spokes = join(line("M0 0 L0 -76", STEEL, 2).turned(turn) for turn in turns)
    threads = join(
        line(f"M0 {-r} Q{r * 0.18} {-r * 0.86} {r * 0.41} {-r * 0.91}", STEEL, 2).turned(turn)
        for turn in turns[:-1]
        for r in (44, 57, 70)
    )
    spider = (
        line("M0 -30 L0 0", STEEL, 1.5) + cord("M-9 -4 L9 4 M-9 4 L9 -4", SOOT, 0.5) + disc(0, 0, 6, RED, width=THIN)
    )
    return (spokes + threads).at(6, -46) + spider.at(70, -10)


def ice_shards():
    peaks = [
        (-58, 4),
        (-62, -34),
        (-44, -18),
        (-36, -26),
        (-24, -8),
        (-4, -14),
        (14, -7),
        (28, -24),
        (38, -16),
        (58, -48),
        (58, 4),
    ]
    return polygon(peaks, "#d6f4ff", width=4, inner=line("M-60 -30 L-46 4 M28 -22 L26 4 M56 -44 L44 4", SKY, 3))


def lost_property_box():
    flap = polygon([(52, -20), (72, -34), (76, -24), (52, -8)], STRAW, width=4)
    tag = box(-16, -13, 16, 5, 2, WHITE, width=2.5) + line("M-9 -7 L9 -7 M-9 -1 L3 -1", RED, 2.5)
    return flap.paired() + box(-54, -18, 54, 9, 3, "#cf9a5f") + tag


def luggage_tag():
    tag = polygon([(0, 0), (13, -13), (42, -13), (42, 13), (13, 13)], LEMON, width=THIN) + line(
        "M22 -4 Q27 -11 32 -5 Q33 -1 27 2 M27 8 L27 8.1", RED, 3.5
    )
    return line("M0 6 Q8 -8 20 -6", WHITE, 2.5) + tag.turned(-24).at(18, -5)


def glitches():
    cells = (
        (-62, -62, 24, TEAL),
        (34, -80, 26, ROSE),
        (40, -22, 28, TEAL),
        (-56, -16, 20, WHITE),
        (56, -50, 12, LEMON),
        (-34, -92, 12, ROSE),
    )
    return join(box(x, y, x + length, y + 10, 0, color, width=2.5) for x, y, length, color in cells)


def looking_glass():
    glass = oval(0, -50, 56, 62, "#5f86c9", width=THIN, inner=shine("M10 -116 L64 -62 M30 -116 L64 -82", 7))
    return star(0, -120, 13, GOLD, rays=4, width=3.5) + oval(0, -50, 64, 70, GOLD) + glass


def eggshell():
    teeth = "M-52 -24 L-38 -12 L-26 -20 L-14 -8 L0 -14 L14 -8 L26 -22 L38 -14 L52 -32"
    return path(
        teeth + " Q56 12 0 12 Q-54 12 -52 -24 Z",
        CREAM,
        inner=scattered(patch(disc(0, 0, 4, SKY)), (-32, -2), (30, -4), (6, 3, 0.7)),
    )


def shell_cap():
    return path("M-26 10 C-24 -22 24 -22 26 10 L16 3 L8 12 L0 4 L-9 12 L-17 3 Z", CREAM, width=4).turned(14).at(6, 0)


def blaze():
    return join(
        flame(GOLD).scaled(size * 1.15).turned(turn).at(x, y)
        for x, y, size, turn in ((6, -58, 1.6, 20), (28, -44, 1.7, 50), (34, -18, 1.4, 78))
    )


def suit():
    return box(-70, -21, 70, 9, 0, NAVY, width=THIN) + polygon([(-22, -21), (10, -21), (-6, 4)], WHITE, width=2.5)


def ball_and_chain():
    links = scattered(oval(0, 0, 6, 4, None, stroke=STEEL, width=3), (42, -8), (51, -5))
    return links + disc(70, -11, 16, SOOT) + shine("M61 -16 Q64 -22 70 -22", 3)


TRAITS = {
    "lost": Trait(held=props.town_map(), above=props.question_mark().turned(-14).at(-42, 26)),
    "fare_dodging": Trait(eyes="stare", mouth="fang", mask=BANDIT_MASK, held=props.void_card()),
    "sightseeing": Trait(worn=props.sunglasses() + props.camera(), held=props.tour_flag()),
    "soaked": Trait(
        ("#6fb8f5", 0.8),
        eyes="sleepy",
        mouth="wavy",
        ground=oval(0, 0, 66, 10, SKY, width=THIN),
        front=scattered(props.drop(), (-40, -20), (36, -48), (28, -16)),
        above=rain(),
    ),
    "queue_jumping": Trait(
        eyes="sleepy",
        mouth="fang",
        held=props.first_ticket(),
        back=cord("M50 -66 L76 -66 M56 -48 L88 -48 M54 -30 L78 -30", WHITE, 3.5),
    ),
    "heartbroken": Trait((LILAC, 0.3), eyes="weeping", mouth="wavy", held=props.broken_heart()),
    "chicken_stealing": Trait(eyes="happy", mouth="panting", held=props.drumstick()),
    "overtime": Trait(eyes="weary", mouth="frown", worn=props.headband(NAVY), held=props.coffee()),
    "tiptoeing": Trait(
        ("#6470ad", 0.9),
        eyes="glare",
        mouth="none",
        mask=box(-31, -15, 31, 13, 12, CREAM, width=THIN),
        back=loot_sack(),
    ),
    "slurping": Trait(eyes="happy", mouth="gape", worn=props.noodle_bowl(), held=props.chopsticks()),
    "busking": Trait(eyes="shut", worn=props.guitar(), above=props.note(TEAL).at(44, 20)),
    "hiding": Trait(eyes="stare", front=bush(), held=props.branch()),
    "tone_deaf": Trait(
        eyes="shut",
        mouth="song",
        held=props.microphone(),
        above=props.note(CORAL).turned(-40).at(-30, 4)
        + props.note(LEMON).turned(150).at(40, -8)
        + cord("M-8 -6 L0 -16 L6 -4 L14 -16", WHITE, 2.5),
    ),
    "haggling": Trait(
        eyes="glare",
        mouth="song",
        held=props.sale_sign(),
        worn=box(-20, 28, 22, 44, 6, ROSE, width=3.5) + disc(1, 34, 4, GOLD, width=2),
    ),
    "highborn": Trait(eyes="sleepy", worn=props.moustache(SOOT), hat=props.horsehair_hat(), held=props.fan()),
    "cheering": Trait(
        eyes="happy",
        mouth="song",
        worn=props.headband(RED),
        held=props.pompom(GOLD).at(-8, -16),
        back=props.pompom(ROSE).at(58, -66),
    ),
    "dizzy": Trait(("#b5e07a", 0.3), eyes="spiral", mouth="wavy", above=circling_stars()),
    "solemn": Trait(("#b8c8ff", 0.3), eyes="shut", mouth="frown", hat=props.ritual_crown(), held=props.incense()),
    "mossy": Trait(
        ("#a8c488", 0.9),
        eyes="sleepy",
        hat=props.moss(),
        pattern=scattered(
            patch(disc(0, 0, 12, "#3f8f45")), (-40, -6), (-24, 2), (34, -4, 1.3), (46, -22), (14, 4, 0.8)
        ),
    ),
    "tardy": Trait(eyes="stare", worn=props.toast() + props.drop().scaled(1.3).at(36, -16), held=props.alarm_clock()),
    "lantern": Trait((GOLD, 0.25), held=props.lantern()),
    "toasted": Trait(
        ("#c9803f", 0.85),
        eyes="stare",
        mouth="gape",
        pattern=line("M-50 -8 L-30 6 M10 -76 L50 -46 M26 -36 L56 -14 M14 -16 L40 4 M-50 -30 L-34 -18", "#5a2f1c", 6),
        held=props.marshmallows(),
        above=flame(ORANGE).scaled(0.75).at(14, 10),
    ),
    "spooky": Trait(
        ("#a8e8dc", 0.8),
        eyes="hollow",
        mouth="wavy",
        worn=props.talisman(),
        back=scattered(flame(BLUE), (-64, -52, 0.85), (64, -64), (68, -10, 0.6)),
    ),
    "breathless": Trait(
        (CORAL, 0.35),
        eyes="shut",
        mouth="panting",
        back=rucksack(),
        worn=props.cloud(WHITE).scaled(0.5).at(-54, 18) + scattered(props.drop(), (30, -14), (-30, -20)),
    ),
    "hazy": Trait(("#c4b8f5", 0.6), "#3c4480", eyes="sleepy", front=mist()),
    "dozing": Trait(
        eyes="shut",
        mouth="gape",
        hat=props.nightcap(),
        worn=disc(-22, 14, 12, SKY, width=2.5, opacity=0.85) + shine("M-28 11 Q-27 7 -22 6", 2.5),
        above=scattered(props.snore(), (-40, 22), (-56, 0, 1.3)),
    ),
    "forgotten": Trait(
        ("#b8a488", 0.85),
        eyes="weary",
        mouth="frown",
        back=cobweb(),
        pattern=line("M14 -82 L20 -66 L12 -60 L24 -50 M-48 -18 L-32 -16 L-28 -4", INK, 2.5),
    ),
    "frozen": Trait((ICE, 0.85), eyes="stare", mouth="wavy", hat=props.snow_cap(), front=ice_shards()),
    "unclaimed": Trait(mouth="frown", front=lost_property_box(), above=luggage_tag().at(8, 16)),
    "shadow": Trait(
        ("#2b2450", 0.95),
        "#a98cf5",
        eyes="glowing",
        back=inked(scattered(flame("#4a3590"), (-40, -30, 1.3), (42, -34, 1.5), (-18, -66), (20, -68, 1.2)), VIOLET),
    ),
    "upside_down": Trait(eyes="stare", mouth="gape", upside_down=True),
    "unlisted": Trait(
        ("#d98cf0", 0.5),
        mouth="frown",
        worn=box(-34, -9, 34, 8, 0, INK, stroke=WHITE, width=2).turned(-5),
        front=glitches(),
    ),
    "mirror": Trait(
        ("#dbe8ff", 0.3),
        back=looking_glass(),
        front=scattered(sparkle(0, 0, 11), (-50, -74), (48, -30, 0.8), (-44, -12, 0.6)),
        pattern=shine("M-50 0 L40 -90 M-16 4 L60 -72", 7),
    ),
    "starlit": Trait(
        ("#4655c4", 0.9),
        "#dfe4ff",
        eyes="starry",
        pattern=scattered(
            sparkle(0, 0, 6, LEMON), (-32, -16), (30, -56), (24, -14, 1.3), (-12, -68), (0, -8, 0.7), (38, -32, 0.7)
        ),
        held=props.star_wand(),
    ),
    "travelling": Trait(hat=props.trilby(), held=props.suitcase(), worn=props.necktie(BLUE).at(0, 22)),
    "ancient": Trait(("#a89f8c", 0.55), eyes="shut", worn=props.beard(), held=props.staff().at(0, -14)),
    "newborn": Trait((PINK, 0.35), eyes="dots", worn=props.dummy(), front=eggshell(), hat=shell_cap(), size=0.85),
    "runaway": Trait(("#f0483f", 0.7), eyes="wild", mouth="grille", back=glow(10, -40, 70, 60, ORANGE, 0.4) + blaze()),
    "tenured": Trait(
        pattern=suit(),
        worn=props.spectacles() + props.necktie(RED).at(0, 21) + props.staff_card(),
        held=props.briefcase(),
    ),
    "sleepless": Trait((GREY, 0.5), eyes="bloodshot", mouth="wavy", hat=props.paper_pile(), back=ball_and_chain()),
}
