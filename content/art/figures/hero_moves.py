"""How the hero moves. He faces left, so a positive turn leans him forward and swings a hanging limb back."""

from math import cos, sin

from .rig import Move, acted, blinks, cycled, squash

ARM_AT_REST = -48
BLADE_AT_REST = 32


def stance(
    step=0, lift=0, low=0, lean=0, nod=0, arm=ARM_AT_REST, blade=BLADE_AT_REST, free=0, far=0, near=0, wind=0, hat=0
):
    """A whole pose. `step` goes forward, `low` squashes; `arm` and `blade` are turns from hanging and from upright, as
    seen from the trunk, `free` turns the other arm, `far` and `near` the legs; `wind` blows what is loose backwards;
    `hat` lifts it off the head."""
    shade = 1 - min(lift, 80) / 200
    return {
        "shadow": Move(x=-step, wide=shade, high=shade),
        "body": squash(low, x=-step, y=lift),
        "farLeg": Move(turn=far),
        "nearLeg": Move(turn=near),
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
            far=haste * (6 - 44 * swing),
            near=haste * (12 + 44 * swing),
            wind=haste * (42 + 14 * sin(2 * phase - 1.5)),
            hat=2 * haste * (1 - cos(2 * phase - 1.5)),
        )

    return pose_at


def performed(table, hits):
    """From a table of keys: the frame, the pace on the way there, the face from then on, and a `stance`."""
    header, *lines = (line.split() for line in table.strip().splitlines())
    rows = [(int(frame), pace, face, dict(zip(header[3:], map(float, rest)))) for frame, pace, face, *rest in lines]
    keys = [(frame, pace, stance(**numbers)) for frame, pace, _, numbers in rows]
    return acted(keys, [(frame, "" if face == "calm" else face) for frame, _, face, _ in rows], hits)


SLASH = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    keen       0     0     0     0     0   -48    32     0     0     0     0     0
        4  slower  keen      -8     0 -0.05   -16    -6  -112    12   -30   -20    16   -14     0
        6  faster  shout     22     0  0.06    16    -8   -92    72    55   -34    36    40     5
        8  slower  shout     27     0  0.09    22    -6   -56    92    70   -34    36    58     8
       11  smooth  keen      22     0  0.03    14     0   -52    84    40   -34    36   -16     0
       16  smooth  calm       0     0     0     0     0   -48    32     0     0     0     0     0
    """,
    hits=[6],
)
THRUST = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    keen       0     0     0     0     0   -48    32     0     0     0     0     0
        4  slower  keen     -16     0  0.08   -12    10    20   100   -40   -20    16   -18     0
        6  faster  shout     36     0  0.07    20   -16  -108    70    80   -42    52    66     7
       10  slower  shout     42     0  0.05    22   -12  -112    66    92   -42    52    30     2
       13  smooth  keen      20     0     0     8     0   -70    56    30   -20    16   -16     0
       17  smooth  calm       0     0     0     0     0   -48    32     0     0     0     0     0
    """,
    hits=[6],
)
SMASH = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    keen       0     0     0     0     0   -48    32     0     0     0     0     0
        2  slower  keen       0     0  0.14     8     0   -70    20    30   -20    16     0     0
        5  slower  shout     12    52  -0.1   -24    -8  -116    10    90   -40    50   -24     0
        7  faster  strain    30     0  0.16    24    -8   -84    74    76   -34    36    70    18
        9  slower  strain    32     0   0.1    26     2   -72    80    60   -34    36    20     6
       12  smooth  keen      18     0 -0.03     8     0   -54    62    16   -20    16   -18     0
       15  smooth  calm       0     0     0     0     0   -48    32     0     0     0     0     0
    """,
    hits=[7],
)
CLAW = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    keen       0     0     0     0     0   -48    32     0     0     0     0     0
        5  slower  keen     -12     0  0.15    22   -10   -20    88    60   -34    36   -20     0
        8  faster  shout     16    44 -0.12   -12    -6  -116    34    30    10    24    16     0
       12  slower  shout     22    74     0   -30    -8  -118    10   100   -40    50    40    10
       15  faster  strain    36     0  0.18    26     0   -80    74    80   -34    36    80    22
       19  slower  strain    34     0  0.06    20     0   -70    80    46   -34    36   -20     0
       24  smooth  calm       0     0     0     0     0   -48    32     0     0     0     0     0
    """,
    hits=[8, 15],
)
BEAM = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    blink      0     0     0     0     0   -48    32     0     0     0     0     0
       10  slower  blink      0     6 -0.08    -8    -8  -135    20    30     0     0   -10     0
       36  smooth  keen      -6     0   0.1   -14     8   -10   100   -30   -20    16   -20     0
       39  even    strain   -12     0  0.06     8   -12   -98    83    70   -34    36    80     9
       44  even    strain    -8     0  0.06     8   -12   -98    81    70   -34    36    60     5
       49  even    strain   -12     0  0.06     8   -12   -98    83    70   -34    36    80     9
       54  even    strain    -8     0  0.06     8   -12   -98    81    70   -34    36    60     5
       59  even    strain   -12     0  0.06     8   -12   -98    83    70   -34    36    80     9
       64  even    strain    -8     0  0.06     8   -12   -98    81    70   -34    36    60     5
       69  even    strain   -12     0  0.06     8   -12   -98    83    70   -34    36    80     9
       74  even    strain    -8     0  0.06     8   -12   -98    81    70   -34    36    60     5
       79  even    strain   -12     0  0.06     8   -12   -98    83    70   -34    36    80     9
       84  even    strain    -8     0  0.06     8   -12   -98    81    70   -34    36    60     5
    """,
    hits=[39],
)
DASH = performed(
    """
    frame  pace    face    step  lift   low  lean   nod   arm blade  free   far  near  wind   hat
        0  even    keen       0     0     0     0     0   -48    32     0     0     0     0     0
        2  slower  keen      -8     0  0.14    12     0   -20    50    30   -20    16     0     0
        4  faster  keen      20    12     0    32   -22  -110    52    60   -30    70    70     8
        9  even    keen      24     8     0    30   -20  -106    54    70   -40    62    56     5
       12  smooth  keen      10     0   0.1    -8     0   -48    32   -20   -34    36   -24     0
       15  smooth  calm       0     0     0     0     0   -48    32     0     0     0     0     0
    """,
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
