"""How the hero moves. He faces left, so a positive turn leans him forward and swings a hanging limb back."""

from math import cos, sin

from .rig import Move, acted, blinks, cycled, squash

ARM_AT_REST = -48
BLADE_AT_REST = 32


def stance(
    step=0, lift=0, low=0, lean=0, nod=0, arm=ARM_AT_REST, blade=BLADE_AT_REST, free=0, legs=(0, 0), wind=0, hat=0
):
    """A whole pose. `step` goes forward, `low` squashes; `arm` and `blade` are turns from hanging and from upright, as
    seen from the trunk; `wind` blows what is loose backwards; `hat` lifts it off the head."""
    shade = 1 - min(lift, 80) / 200
    return {
        "shadow": Move(x=-step, wide=shade, high=shade),
        "body": squash(low, x=-step, y=lift),
        "farLeg": Move(turn=legs[0]),
        "nearLeg": Move(turn=legs[1]),
        "trunk": Move(turn=lean),
        "neck": Move(turn=nod),
        "swordArm": Move(turn=arm - ARM_AT_REST),
        "sword": Move(turn=(blade - BLADE_AT_REST) - (arm - ARM_AT_REST)),
        "freeArm": Move(turn=free),
        "tie": Move(turn=wind),
        "back": Move(turn=wind * 0.4),
        "hat": Move(y=hat, turn=-hat * 0.6),
    }


def breathing(phase):
    pose = stance(
        nod=1.5 * sin(phase - 1), arm=ARM_AT_REST + 3 * sin(phase - 0.6), blade=BLADE_AT_REST + 3 * sin(phase - 1.2)
    )
    return pose | {
        "trunk": Move(y=-2 * sin(phase)),
        "freeArm": Move(turn=4 * sin(phase - 0.6)),
        "tie": Move(turn=4 * sin(phase - 1.5)),
        "back": Move(turn=2 * sin(phase - 1.5)),
    }


def striding(haste):
    def pose_at(phase):
        swing = sin(phase)
        return stance(
            lift=11 * haste * abs(swing) ** 1.5,
            low=0.04 * haste * cos(2 * phase),
            lean=12 * haste,
            nod=-7 * haste + 2 * sin(2 * phase - 1),
            arm=ARM_AT_REST - 8 + 16 * haste * swing,
            blade=BLADE_AT_REST - 14 * haste + 8 * sin(phase - 0.8),
            free=-50 * haste * swing,
            legs=(haste * (6 - 44 * swing), haste * (12 + 44 * swing)),
            wind=haste * (42 + 14 * sin(2 * phase - 1.5)),
            hat=2 * haste * (1 - cos(2 * phase - 1.5)),
        )

    return pose_at


REST = stance()
LUNGE = (-34, 36)
BRACED = (-20, 16)
TUCKED = (-40, 50)

SLASH = acted(
    [
        (0, "even", REST),
        (
            4,
            "slower",
            stance(step=-8, low=-0.05, lean=-16, nod=-6, arm=-112, blade=12, free=-30, legs=BRACED, wind=-14),
        ),
        (
            6,
            "faster",
            stance(step=22, low=0.06, lean=16, nod=-8, arm=-92, blade=72, free=55, legs=LUNGE, wind=40, hat=5),
        ),
        (
            8,
            "slower",
            stance(step=27, low=0.09, lean=22, nod=-6, arm=-56, blade=92, free=70, legs=LUNGE, wind=58, hat=8),
        ),
        (11, "smooth", stance(step=22, low=0.03, lean=14, arm=-52, blade=84, free=40, legs=LUNGE, wind=-16)),
        (16, "smooth", REST),
    ],
    faces=[(0, "keen"), (5, "shout"), (11, "keen"), (15, "")],
    hits=[6],
)
THRUST = acted(
    [
        (0, "even", REST),
        (4, "slower", stance(step=-16, low=0.08, lean=-12, nod=10, arm=20, blade=100, free=-40, legs=BRACED, wind=-18)),
        (
            6,
            "faster",
            stance(step=36, low=0.07, lean=20, nod=-16, arm=-108, blade=70, free=80, legs=(-42, 52), wind=66, hat=7),
        ),
        (
            10,
            "slower",
            stance(step=42, low=0.05, lean=22, nod=-12, arm=-112, blade=66, free=92, legs=(-42, 52), wind=30, hat=2),
        ),
        (13, "smooth", stance(step=20, lean=8, arm=-70, blade=56, free=30, legs=BRACED, wind=-16)),
        (17, "smooth", REST),
    ],
    faces=[(0, "keen"), (5, "shout"), (12, "keen"), (16, "")],
    hits=[6],
)
SMASH = acted(
    [
        (0, "even", REST),
        (2, "slower", stance(low=0.14, lean=8, arm=-70, blade=20, free=30, legs=BRACED)),
        (
            5,
            "slower",
            stance(step=12, lift=52, low=-0.1, lean=-24, nod=-8, arm=-116, blade=10, free=90, legs=TUCKED, wind=-24),
        ),
        (
            7,
            "faster",
            stance(step=30, low=0.16, lean=24, nod=-8, arm=-84, blade=74, free=76, legs=LUNGE, wind=70, hat=18),
        ),
        (9, "slower", stance(step=32, low=0.1, lean=26, nod=2, arm=-72, blade=80, free=60, legs=LUNGE, wind=20, hat=6)),
        (12, "smooth", stance(step=18, low=-0.03, lean=8, arm=-54, blade=62, free=16, legs=BRACED, wind=-18)),
        (15, "smooth", REST),
    ],
    faces=[(0, "keen"), (3, "shout"), (7, "strain"), (11, "keen"), (14, "")],
    hits=[7],
)
CLAW = acted(
    [
        (0, "even", REST),
        (5, "slower", stance(step=-12, low=0.15, lean=22, nod=-10, arm=-20, blade=88, free=60, legs=LUNGE, wind=-20)),
        (
            8,
            "faster",
            stance(step=16, lift=44, low=-0.12, lean=-12, nod=-6, arm=-116, blade=34, free=30, legs=(10, 24), wind=16),
        ),
        (
            12,
            "slower",
            stance(step=22, lift=74, lean=-30, nod=-8, arm=-118, blade=10, free=100, legs=TUCKED, wind=40, hat=10),
        ),
        (15, "faster", stance(step=36, low=0.18, lean=26, arm=-80, blade=74, free=80, legs=LUNGE, wind=80, hat=22)),
        (19, "slower", stance(step=34, low=0.06, lean=20, arm=-70, blade=80, free=46, legs=LUNGE, wind=-20)),
        (24, "smooth", REST),
    ],
    faces=[(0, "keen"), (7, "shout"), (15, "strain"), (20, "")],
    hits=[8, 15],
)


def recoil(frame):
    shake = frame % 4 - 1
    pose = stance(
        step=-10 - 2 * shake,
        low=0.06,
        lean=8,
        nod=-12,
        arm=-98,
        blade=82 + shake,
        free=70,
        legs=LUNGE,
        wind=70 + 10 * shake,
        hat=7 + 2 * shake,
    )
    return frame, "even", pose


BEAM = acted(
    [
        (0, "even", REST),
        (6, "slower", stance(lift=6, low=-0.08, lean=-8, nod=-8, arm=-135, blade=20, free=30, wind=-10)),
        (10, "smooth", stance(step=-6, low=0.1, lean=-14, nod=8, arm=-10, blade=100, free=-30, legs=BRACED, wind=-20)),
        *(recoil(frame) for frame in range(12, 30, 2)),
        (36, "smooth", REST),
    ],
    faces=[(0, "blink"), (7, "keen"), (12, "strain"), (30, "")],
    hits=[12],
)
DASH = acted(
    [
        (0, "even", REST),
        (2, "slower", stance(step=-8, low=0.14, lean=12, arm=-20, blade=50, free=30, legs=BRACED)),
        (
            4,
            "faster",
            stance(step=20, lift=12, lean=32, nod=-22, arm=-110, blade=52, free=60, legs=(-30, 70), wind=70, hat=8),
        ),
        (
            9,
            "even",
            stance(step=24, lift=8, lean=30, nod=-20, arm=-106, blade=54, free=70, legs=(-40, 62), wind=56, hat=5),
        ),
        (12, "smooth", stance(step=10, low=0.1, lean=-8, free=-20, legs=LUNGE, wind=-24)),
        (15, "smooth", REST),
    ],
    faces=[(0, "keen"), (13, "")],
    hits=[4],
)
IDLE = cycled(40, breathing, rounds=3, stride=4, faces=blinks(34, 96, 103))
RUN = cycled(14, striding(1))

ANIMATIONS = {
    "idle": IDLE,
    "IDLENOEYE": IDLE,
    "walk": cycled(22, striding(0.5), rounds=2, faces=blinks(30)),
    "run": RUN,
    "RUNNOEYE2": RUN,
    "attack1s-1": SLASH,
    "attack2s-1": THRUST,
    "attack3s-1": SMASH,
    "dracraw_skill": CLAW,
    "firebeam_skill": BEAM,
    "move": DASH,
}
