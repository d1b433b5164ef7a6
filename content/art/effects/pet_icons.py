"""The pictures of the pet's skills, which screens ask for by the skill's name."""

from palette import BLUE, GOLD, GREEN, INK, NIGHT, TEAL, VIOLET, mix

from ..figures.shapes import box, cord, disc, glow, join, line, patch, star
from . import pet, pieces
from .strokes import ORANGE, PAPER, PINK, RED, STEEL, WHITE, hoop, neon

SIZE = 104


def emblems():
    parts = pet.parts()
    robot = parts["aerial"].at(4, -30) + parts["body"] + parts["face"]["blink"]
    pointer = box(-9, 4, 9, 46, 5, STEEL, width=3) + patch(disc(0, 16, 4, RED))
    ray = neon([(0, 4), (0, -30)], RED, 6) + patch(star(0, -32, 16, WHITE, rays=4, waist=0.3))
    bars = join(box(x, 28 - high, x + 15, 28, 3, GREEN, width=3) for x, high in ((-30, 20), (-11, 34), (8, 54)))
    lens = cord("M12 12 L24 24", GOLD, 5) + hoop(16, 16, INK, 10) + hoop(16, 16, PAPER, 5)
    rings = join((hoop(18, 18, INK, 14) + hoop(18, 18, color, 8)).at(x, 0) for x, color in ((-13, BLUE), (13, GOLD)))
    return {
        "압정 화살": (RED, pieces.pin().turned(-45)),
        "레이저 포인터": (PINK, (ray + pointer).scaled(0.9).turned(45)),
        "로켓 배송": (ORANGE, (line("M0 24 L0 38", GOLD, 12).turned(-90) + pieces.rocket()).turned(135)),
        "시장 분석": (TEAL, bars + lens.at(-12, -14)),
        "팀워크": (BLUE, rings),
        "시너지": (VIOLET, robot.scaled(0.62).at(-3, 5) + star(24, -22, 13, GOLD, width=3)),
    }


def drawings():
    def tile(color):
        ground = box(-42, -42, 42, 42, 18, mix(color, NIGHT, 0.7), width=0)
        return box(-48, -48, 48, 48, 24, color) + ground + glow(0, 0, 40, 40, color, 0.4)

    return {name: (tile(color) + emblem).picture(SIZE, 1) for name, (color, emblem) in emblems().items()}
