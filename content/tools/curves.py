"""The numbers that set the pace of the game. tables.py makes the long tables from them, and a cell of any sheet in
content/tables may ask for one: "$boss_hp(30)".
"""

import bisect
import math


def through(points):
    """A curve through {x: y}: between two points it is a power of x, and beyond the ends it goes on as it was."""
    xs = sorted(points)

    def at(x):
        right = min(max(bisect.bisect_left(xs, x), 1), len(xs) - 1)
        x0, x1 = xs[right - 1], xs[right]
        return points[x0] * (points[x1] / points[x0]) ** (math.log(x / x0) / math.log(x1 / x0))

    return at


# By stage. After any change, see what build/pace says.
monster_hp = through(
    {1: 24, 2: 110, 4: 400, 6: 1500, 10: 7200, 20: 1.3e5, 30: 1.5e6, 40: 2.8e7, 50: 1.5e9, 60: 1e10}  # the first day
    | {70: 5e11, 80: 1.2e15, 100: 6e17}  # the first week
    | {120: 4e19, 150: 1.2e22, 200: 4.2e25, 250: 1.9e28, 300: 4.7e30, 350: 8.1e32, 400: 5.5e34}
)
gold = through(  # for one kill; it climbs steeply in the first days, to meet the roulette's prize before the first spin
    {1: 5, 10: 20, 30: 180, 50: 730, 60: 6000, 75: 1.5e5, 90: 6e5, 100: 8e5, 200: 1.6e6, 300: 1.5e7, 400: 1.1e9}
)
magic_stones = through({1: 2, 10: 4, 60: 20, 100: 40, 200: 60, 400: 300})  # in one drop
magic_stone_percent = through({1: 15, 400: 15})
item_percent = through({1: 4, 20: 2, 60: 1.25, 100: 0.45, 200: 0.22, 400: 0.16})
item_number = through(  # of what drops, rounded down; synthesis makes of it what the guide asks for, in time
    {1: 1, 5: 2, 20: 4, 60: 7, 95: 11, 115: 14, 135: 15, 160: 16, 200: 17, 265: 18, 400: 20.5}
)
frailty = through({1: 1, 10: 2, 60: 4, 80: 50, 400: 120})
power_share = through(  # it falls, as power leaves out skills and boss damage
    {1: 2, 10: 0.45, 60: 0.2, 80: 0.02, 100: 0.01, 160: 7e-4, 260: 3e-4, 400: 7e-5}
)
defense_share = through({35: 2.5, 50: 1.5, 70: 2.5, 100: 8, 135: 8, 170: 6, 400: 4})  # the power that it takes, by hit point


def hunted_hp(stage):
    """A stage's own monsters are frailer than a dungeon's, so that hunting stays brisk while its boss is too strong."""
    return monster_hp(stage) / frailty(stage)


def boss_hp(stage):
    return 15 * monster_hp(stage)


def evasion(stage):
    """Against a hero's accuracy of 100 and whatever he has added to it."""
    return max(stage - 150, 0) * 0.6


def power(stage):
    """About the combat power of a hero who has just got that far."""
    return monster_hp(stage) * power_share(stage)


def runner_hp(stage):
    """Of the defense. A hero of `power(stage)` kills them all."""
    return power(stage) / defense_share(stage)


# By the number of times that a stat has been bought with gold; a price is that of the purchase of this number.
# They steepen at the end, where nothing else grows day by day and a stage would otherwise wait for a lucky roll.
attack = through({1: 2, 80: 250, 1500: 1.5e4, 4000: 7e4, 15000: 6e5, 30000: 2e6, 70000: 3e7})
critical_damage = through({1: 2, 500: 1000, 30000: 1.13e5, 70000: 3e6})  # percent, as are the next two
bless_damage = through({1: 1, 500: 500, 30000: 7e4, 70000: 2e6})
soul_damage = through({1: 1, 500: 500, 30000: 7e4, 70000: 2e6})
attack_price = through({1: 10, 80: 150, 1500: 2e4, 2000: 6e4, 3200: 1e7, 5000: 3e8, 20000: 1e11, 70000: 2e14})
critical_damage_price = through({1: 30, 80: 600, 1500: 8e4, 3200: 3e7, 5000: 6e8, 20000: 2e11, 70000: 2e14})
bless_damage_price = through({1: 2e4, 500: 5e5, 2000: 1e8, 20000: 3e11, 70000: 3e14})
soul_damage_price = through({1: 1e6, 500: 1e8, 20000: 5e11, 70000: 4e14})
critical_rate_price = through({1: 20, 50: 400, 200: 1e4, 500: 2e5})  # each purchase is a tenth of a percent
bless_rate_price = through({1: 2e4, 100: 5e5, 500: 5e9})
soul_rate_price = through({1: 1e6, 100: 1e9, 500: 1e12})

# A weapon, armour or hat: its worth by item number, times a factor by level.
OWNED_SHARE = 0.25  # of its attack, for merely having it
BASIC_ATTACK_SHARE = 0.5  # of a weapon's
SKILL_ATTACK_SHARE = 0.25  # of an armour's


def gear_attack(item, level):
    return 10 * 1.55 ** (item - 1) * (1 + 0.04 * level)


def hat_speed(item, level):
    return 4 * item * (1 + level / 250)


def gear_price(item, level):
    """In magic stones."""
    return 2 * 1.45 ** (item - 1) * (1 + level / 10) ** 1.5


def awakening_price(item, step):
    return math.ceil((item + 3) // 4 * (5 + step) / 4)


def dismantle(item):
    """Soul stones for one copy."""
    return 5 * 1.6 ** (item - 1)


# An orora by its grade, 1 to 7, and level.
def orora_worth(grade, level):
    return 40 * 3.5 ** (grade - 1) * (1 + 0.08 * level)


def orora_price(grade, level):
    return 10 * grade * (1 + level / 3)


def skill_price(index, level):
    """Soul stones to leave a level; skills stand in their sheet in the order in which they are opened."""
    return 20 * 1.35**index * 1.15 ** (level - 1)


# By level.
connector_attack = through({1: 200, 10: 4000, 50: 3e5})
connector_price = through({1: 20, 10: 120, 50: 8000})
inhibitor_damage = through({1: 5, 20: 120, 200: 3000})
inhibitor_price = through({1: 10, 20: 80, 200: 2500})
experience = through({2: 100, 100: 1.4e10})  # in all, when the hero reaches a level: the last one on the last stage

# The stage that each of these is as hard as.
building_stage = through({1: 8, 10: 20, 20: 60, 30: 120, 40: 180, 60: 280, 80: 400})
prison_stage = through({1: 110, 10: 150, 30: 240, 60: 400})
mutation_stage = {1: through({1: 10, 30: 70, 100: 260, 150: 420}), 2: through({1: 150, 150: 440})}
raid_stage = through({1: 160, 2: 210, 3: 260, 4: 320, 5: 380})  # The raid opens with the first of them.
