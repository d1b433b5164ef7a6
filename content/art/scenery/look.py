"""Hours, seasons and weathers. A scenery is drawn once, in the colours of a clear night, and a look turns it."""

import random
import re
from dataclasses import dataclass

from palette import GOLD, INK, TEAL, TEXT, VIOLET, lighter

from .motifs import ORANGE, PINK
from .pen import WHITE, at, centered, disc, glow, line, oval, path, twinkle

GINKGO, MAPLE = "#f2c14e", "#ee7560"


@dataclass(frozen=True)
class Hour:
    zenith: str = "#111838"
    horizon: str = "#6a4f94"
    stars: int = 110
    clouds: str = ""  # Their colour, if there are any.
    light: tuple[float, float, float] = (1, 1, 1)  # What red, green and blue are multiplied by.
    gloom: float = 1  # Below 1 the shadows lift, above it they deepen.
    vividness: float = 1

    def shone_on(self, svg):
        """Outlines stay as they are."""

        def turned(match):
            if match[0] == INK[1:]:
                return match[0]
            channels = [value / 255 for value in bytes.fromhex(match[0])]
            grey = sum(channels) / 3
            channels = [max(0, grey + (value - grey) * self.vividness) ** self.gloom for value in channels]
            return bytes(round(255 * min(1, value * share)) for value, share in zip(channels, self.light)).hex()

        # Colours also stand in the names of gradients.
        return re.sub(r"#[\w-]+", lambda name: re.sub(r"\b[0-9a-f]{6}", turned, name[0]), svg)


NIGHT = Hour()
MOONLIGHT = Hour("#0f2560", "#4a8fd0", light=(0.88, 1.04, 1.16), gloom=0.94)
MOONLESS = Hour("#05060f", "#231c40", stars=40, gloom=1.28)
STARLIGHT = Hour("#090826", "#33308a", stars=520, light=(0.95, 0.9, 1.15), gloom=1.14)
NEON = Hour("#1a0f38", "#b83f96", stars=0, light=(1.14, 0.92, 1.1), vividness=1.15)
DUSK = Hour("#463488", "#ff9f6e", 16, "#ffb59a", light=(1.2, 0.98, 0.86), gloom=0.86)
ROSY_DUSK = Hour("#5a4aa8", "#ffb0c0", 20, "#ffd8e0", light=(1.12, 0.98, 1), gloom=0.8)
DAWN = Hour("#5a78c8", "#ffe0a8", 0, "#fff0dc", light=(1.12, 1.02, 0.95), gloom=0.72)
DAY = Hour("#3f94e8", "#cfecff", 0, WHITE, light=(1.05, 1.04, 0.9), gloom=0.62, vividness=1.1)
OVERCAST = Hour("#66748f", "#bcc6d2", 0, "#dfe5ee", light=(1, 1.01, 1), gloom=0.8, vividness=0.95)
POLAR = Hour("#0c1c44", "#3f9ab0", light=(0.94, 1.04, 1.08), gloom=0.88)
CRIMSON = Hour("#1c0818", "#c8384c", 0, "#701c38", light=(1.3, 0.8, 0.78), gloom=1.04)
GHOSTLY = Hour("#06181c", "#1f6a60", 30, light=(0.74, 1.08, 0.9), gloom=1.12, vividness=0.6)
SEPIA = Hour("#8a6a44", "#f0d8a0", 0, light=(1.2, 1, 0.7), gloom=0.8, vividness=0.25)
SILVER = Hour("#7c88c4", "#e8e8ff", 0, light=(0.98, 1, 1.08), gloom=0.68, vividness=0.5)
LAMPLIT = Hour("#201430", "#8a4a5c", light=(1.2, 1.02, 0.8), gloom=0.9)
STRIP_LIT = Hour(light=(1, 1.04, 0.98), gloom=0.7, vividness=0.9)

PETAL = oval(0, 0, 7, 4, PINK, 0)
LEAVES = tuple(path("M0 8L-10-4Q0-13 10-4Z", color, 0) for color in (GINKGO, MAPLE))


@dataclass(frozen=True)
class Season:
    crowns: tuple[str, str]  # of two kinds of trees
    grass: str
    litter: tuple[str, ...] = ()  # What lies about on every floor.
    snow: bool = False


SPRING = Season((PINK, "#fbd0e0"), "#2f6a5e", (at(0, 0, PETAL, scale=0.65),))
SUMMER = Season(("#3f8f6b", "#5aa860"), "#2f6c50")
AUTUMN = Season((GINKGO, MAPLE), "#5c6248", tuple(at(0, 0, leaf, scale=0.7) for leaf in LEAVES))
WINTER = Season(("#dce8fa", "#c0d4f0"), "#8fa6cc", snow=True)


@dataclass(frozen=True)
class Weather:
    """Flakes that drift over the whole field. Speeds are art pixels a second, and here y points up."""

    flakes: tuple[str, ...]
    count: int
    velocity: tuple[float, float]
    sway: float = 0
    size: tuple[int, int] = (36, 36)
    hugs_ground: bool = False  # Then it passes behind the fighters.

    def drawings(self):
        return {f"flake{number}": centered(*self.size, flake) for number, flake in enumerate(self.flakes)}


def motes(*colors):
    return tuple(glow(0, 0, 16, 16, color, 0.7) + disc(0, 0, 3, lighter(color, 0.6), 0) for color in colors)


def tumbling(*flakes):
    dice = random.Random(1)
    return tuple(at(0, 0, flake, turn=dice.randrange(180)) for flake in flakes * 2)


PETALS = Weather(tumbling(PETAL), 110, (-70, -70), 26)
FALLING_LEAVES = Weather(tumbling(*LEAVES), 70, (-50, -80), 36)
HANGING_LEAVES = Weather(tumbling(*LEAVES), 110, (0, 0))
RAIN = Weather((line("M6-26L-6 26", "#cfe4ff70", 2.5),), 330, (-260, -1130), size=(18, 58))
RISING_RAIN = Weather((path("M0 10Q-9-6 0-8Q9-6 0 10Z", "#bfeaffc0", 0),), 150, (0, 190))
SNOW = Weather((disc(0, 0, 5, WHITE + "e0", 0), disc(0, 0, 3, WHITE + "c0", 0)), 340, (-30, -90), 20, (12, 12))
MIST = Weather((glow(0, 0, 420, 80, TEXT, 0.34),), 22, (26, 0), size=(840, 160), hugs_ground=True)
FIREFLIES = Weather(motes("#d8ff7a"), 80, (10, 16), 40)
EMBERS = Weather(motes(ORANGE), 70, (24, 70), 20)
SPARKS = Weather(motes(TEAL, VIOLET), 80, (0, 50), 14)
GLITTER = Weather((path(twinkle(10), WHITE + "c0", 0), path(twinkle(6), GOLD, 0)), 80, (-8, -20), 10)
CONFETTI = Weather(tumbling(*(line("M-4 0H4", color, 6) for color in (GOLD, TEAL, PINK))), 110, (-20, -80), 30)


@dataclass(frozen=True)
class Look:
    hour: Hour = NIGHT
    season: Season = SUMMER
    weather: Weather | None = None
