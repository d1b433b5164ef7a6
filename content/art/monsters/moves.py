"""How monsters move. The larger they are, the slower and the less like jelly."""

from math import cos, sin

from ..figures.rig import Move, acted, blinks, cycled, seconds, squash


def animations(size, slots):
    slowness = size**0.4

    def frames(count):
        return round(count * slowness)

    def pose(step=0, lift=0, low=0, lean=0, sway=0, arms=0, stride=0, pop=0):
        """`step` goes forward, `low` squashes, `sway` bends what is on top and `pop` lifts it off."""
        step, lift, pop = (length * size / slowness for length in (step, lift, pop))
        return {
            "shadow": Move(x=-step),
            "root": Move(x=-step, y=lift),
            "body": squash(low / slowness, turn=lean / slowness),
            "top": Move(y=pop, turn=sway / slowness),
            "tail": Move(turn=sway * 1.5),
            "farArm": Move(turn=-arms),
            "nearArm": Move(turn=arms),
            "farFoot": Move(x=-stride * size, y=max(stride, 0) * size * 0.5),
            "nearFoot": Move(x=stride * size, y=max(-stride, 0) * size * 0.5),
        }

    def breathing(phase):
        return pose(low=0.04 * sin(phase), sway=4 * sin(phase - 1), arms=10 * sin(phase - 0.6))

    def hopping(height, lean):
        """Two hops, one from each foot."""
        return lambda phase: pose(
            lift=height * sin(phase) ** 2,
            low=height / 170 * cos(2 * phase),
            lean=lean,
            sway=-lean + 7 * sin(2 * phase - 1),
            arms=22 * sin(2 * phase - 0.6),
            stride=9 * sin(phase),
        )

    def act(keys, faces, **rest):
        keys = [(frames(frame), pace, moves) for frame, pace, moves in keys]
        return acted(keys, [(frames(frame), look) for frame, look in faces], **rest)

    attack = [
        (0, "even", pose()),
        (7, "slower", pose(step=-12, low=0.18, lean=-12, sway=10, arms=60)),
        (10, "faster", pose(step=38, lift=16, low=-0.14, lean=20, sway=-20, arms=-30, pop=5)),
        (13, "faster", pose(step=44, low=0.16, lean=10, sway=16, arms=-55)),
        (20, "smooth", pose()),
    ]
    hit = [
        (0, "even", pose(step=-6, low=0.1, lean=-6)),
        (2, "slower", pose(step=-16, low=-0.14, lean=-14, sway=18, arms=45, pop=9)),
        (5, "smooth", pose(step=-8, low=0.1, lean=4, sway=-10, arms=-12)),
        (9, "smooth", pose()),
    ]
    die = [
        (0, "even", pose(low=0.14)),
        (5, "slower", pose(step=-20, lift=34, low=-0.16, lean=-20, sway=20, arms=60, pop=14)),
        (9, "faster", pose(step=-32, low=0.4, lean=-6, sway=-24, arms=-20, pop=30)),
        (12, "slower", pose(step=-34, low=0.28, sway=-30, arms=-30, pop=8)),
        (18, "smooth", pose(step=-34, low=0.5, sway=-30, arms=-30)),
    ]
    fading = {part: [[seconds(frames(11)), "out", 1], [seconds(frames(18)), "out", 0]] for part in slots}
    return {
        "idle": cycled(frames(30), breathing, rounds=3, stride=3, faces=blinks(frames(64))),
        "walk": cycled(2 * frames(12), hopping(11, 3), rounds=2, faces=blinks(frames(30))),
        "run": cycled(2 * frames(9), hopping(18, 8)),
        "attack": act(attack, [(0, "fierce"), (17, "")], hits=[frames(10)]),
        "hit": act(hit, [(0, "hurt"), (8, "")]),
        "die": act(die, [], slots=fading),
    }
