"""Writes every table of the game: the sheets of content/tables, and the long tables that are made from curves.py.

In a sheet, a cell that begins with "$" is a formula over the curves, so that dungeons and rewards follow the stages
when those are tuned.
"""

import csv
import sys
from pathlib import Path

import curves
from command_line import output_folder

SHEETS = Path(__file__).resolve().parent.parent / "tables"

STAGES_A_PLACE = 10
LAST_STAT_LEVEL = 70001
LAST_RATE_LEVEL = 501
ITEMS = range(1, 29)
FIRST_AWAKENED_LEVEL = 200
LAST_GEAR_LEVEL = 250
FIRST_WARD_ITEM = 25
LAST_ORORA_LEVEL = 75
MYTHIC_GRADE = 6
ORORA_KINDS = [("baseAddAtk", 2), ("skillAddAtk", 1), ("extraAddDmg", 0.05), ("bossAddDmg", 0.05)]  # stat, share
LAST_SKILL_LEVEL = 50
LAST_CONNECTOR_LEVEL = 50
LAST_INHIBITOR_LEVEL = 200
LAST_MUTATION_LEVEL = 150
MUTATION_PATTERNS = 6
LAST_HERO_LEVEL = 100


def tidy(number, digits=3):
    """Rounded to what a player cares to read."""
    rounded = float(f"{number:.{digits}g}")
    return int(rounded) if rounded.is_integer() and rounded < 1e15 else rounded


def whole(number):
    return tidy(round(number))


def lines_of(sheet):
    return sheet.read_text(encoding="utf-8").splitlines()


def rows_of(name):
    return list(csv.DictReader(line for line in lines_of(SHEETS / name) if not line.startswith("# ")))


def stages():
    places = rows_of("places.csv")
    names = {monster["code"]: monster["name"] for monster in rows_of("MonsterInfoData.csv")}
    for stage in range(1, len(places) * STAGES_A_PLACE + 1):
        number, step = divmod(stage - 1, STAGES_A_PLACE)
        place = places[number]
        monsters = place["monsters"].split(",")
        yield dict(
            stageNo=stage,
            mapCode=place["mapCode"],
            index=step + 1,
            mapName=place["name"],
            monsterName=names[place["boss"]],
            monsterCode=",".join(monsters[: 1 + step // 3]),  # A place shows its monsters one by one.
            bossCode=place["boss"],
            normalMonHp=tidy(curves.hunted_hp(stage)),
            bossMonHp=tidy(curves.boss_hp(stage)),
            acheiveGold=whole(curves.gold(stage)),
            acheiveExp=stage,
            dropRatio=tidy(curves.item_percent(stage)),
            dropItemGrade=int(tidy(curves.item_number(stage))),
            acheiveMajang=whole(curves.magic_stones(stage)),
            majangDropRatio=tidy(curves.magic_stone_percent(stage)),
            evasion=tidy(curves.evasion(stage)),
        )


def supply():
    return (dict(stage=stage["stageNo"], count=stage["stageNo"]) for stage in stages())


def stat_levels():
    """A new player's stats stand at level 1, which is worth nothing yet."""
    for level in range(1, LAST_STAT_LEVEL + 1):
        bought = level - 1
        rate = (min(level, LAST_RATE_LEVEL) - 1) / 10  # It stays full, so a step of 100 can lead past its end.

        def worth(curve):
            return round(curve(bought)) if bought else 0

        def price(curve, last=LAST_STAT_LEVEL):
            return round(curve(level)) if level <= last else 0

        yield dict(
            lv=level,
            atk=worth(curves.attack),
            criDmg=worth(curves.critical_damage),
            criRate=rate,
            soulDmg=worth(curves.soul_damage),
            soulRate=rate,
            blessDmg=worth(curves.bless_damage),
            blessRate=rate,
            atkCost=price(curves.attack_price),
            criCost=price(curves.critical_damage_price),
            criRateCost=price(curves.critical_rate_price, LAST_RATE_LEVEL),
            soulDmgCost=price(curves.soul_damage_price),
            soulRateCost=price(curves.soul_rate_price, LAST_RATE_LEVEL),
            blessDmgCost=price(curves.bless_damage_price),
            blessRateCost=price(curves.bless_rate_price, LAST_RATE_LEVEL),
        )


def gear(prefix, bonus_column, bonus, rate_column):
    """Awakening adds soul damage; the ward grade adds accuracy and a chance of its kind."""
    for item in ITEMS:
        for level in range(LAST_GEAR_LEVEL + 1):
            attack = curves.gear_attack(item, level)
            awakened = level - FIRST_AWAKENED_LEVEL
            ward = max(item - FIRST_WARD_ITEM + 1, 0) * (1 + level / 50)
            price = curves.gear_price(item, level) if awakened < 0 else curves.awakening_price(item, awakened)
            yield {
                "code": f"{prefix}_item{item}",
                "level": level,
                "ownAtk": tidy(attack, 4),
                "useAtk": tidy(attack * curves.OWNED_SHARE, 4),
                bonus_column: tidy(bonus(item, level), 4),
                rate_column: tidy(ward / 2),
                "useSoulDmg": max(awakened, 0) * item,
                "useWardDmg": 0,  # No hit is ever a Warden strike.
                "useAddPlayerHit": int(ward),
                "upgradeCost": whole(price) if level < LAST_GEAR_LEVEL else 0,
                "costType": "magic_stone" if awakened < 0 else "awaken_coin",
            }


def share_of_attack(share):
    return lambda item, level: share * curves.gear_attack(item, level)


def ororas():
    """Each grade has one of every kind; higher grades add more bonuses for merely having one.

    A level uses up one copy. Of the mythic ones the player finds a single copy each, which crafting needs.
    """
    for item in ITEMS:
        grade = (item + 3) // 4
        stat, share = ORORA_KINDS[(item - 1) % 4]
        for level in range(LAST_ORORA_LEVEL + 1):
            worth = curves.orora_worth(grade, level)
            yield dict(
                code=f"o_item{item}",
                level=level,
                ownType=stat,
                equipValue=tidy(worth * share, 4),
                useAtk=tidy(worth, 4),
                useCri=whole(worth / 20) if grade >= 3 else 0,
                useBless=whole(worth / 40) if grade >= 4 else 0,
                useSoul=whole(worth / 80) if grade >= 5 else 0,
                useAcheiveGold=tidy(grade * (1 + level / 10)) if grade >= 2 else 0,
                upgradeMaterial="buff_coin",
                materialCount=2 if grade == MYTHIC_GRADE else 1,
                upgradeCost=whole(curves.orora_price(grade, level)),
            )


def skill_prices():
    for index, skill in enumerate(row for row in rows_of("SkillInfoData.csv") if row["level"] == "1"):
        for level in range(1, LAST_SKILL_LEVEL):
            yield dict(level=level, code=skill["code"], cost=whole(curves.skill_price(index, level)))


def connector():
    for level in range(LAST_CONNECTOR_LEVEL + 1):
        attack = whole(curves.connector_attack(level)) if level else 0
        yield dict(
            lv=level,
            price=whole(curves.connector_price(level + 1)),
            atk=attack,
            addSkillDmg=attack // 2,
            addDmg=attack,
            buffGold=4 * level,
            criRate=level / 2,
            blessRate=tidy(level * 0.3),
            soulRate=level / 5,
        )


def inhibitor():
    for level in range(1, LAST_INHIBITOR_LEVEL + 1):
        yield dict(level=level, cost=whole(curves.inhibitor_price(level)), atk=round(curves.inhibitor_damage(level)))


def mutation_levels():
    """Every ten levels the boss learns another pattern."""
    for kind, stage in curves.mutation_stage.items():
        for level in range(1, LAST_MUTATION_LEVEL + 1):
            known = min(2 + level // 10, MUTATION_PATTERNS)
            patterns = ",".join(str(number) for number in range(1, known + 1))
            yield dict(type=kind, level=level, value=tidy(curves.monster_hp(stage(level))), patterns=patterns)


def hero_levels():
    def reached(level):
        return whole(curves.experience(level)) if level > 1 else 0

    for level in range(1, LAST_HERO_LEVEL + 1):
        yield dict(level=level, exp=reached(level + 1) - reached(level), totalExp=reached(level))


MADE = {
    "StageInfoData": stages(),
    "SupplyInfoData": supply(),
    "StatsData": stat_levels(),
    "WeaponInfoData": gear("w", "ownBaseAddAtk", share_of_attack(curves.BASIC_ATTACK_SHARE), "ownCriRate"),
    "ArmorInfoData": gear("d", "ownSkillAddAtk", share_of_attack(curves.SKILL_ATTACK_SHARE), "ownSoulRate"),
    "HatInfoData": gear("h", "ownAtkSpeed", curves.hat_speed, "ownBlessRate"),
    "OroraInfoData": ororas(),
    "SkillCostInfoData": skill_prices(),
    "ConnectData": connector(),
    "InhibitorInfoData": inhibitor(),
    "RaidLevelData": mutation_levels(),
    "LevelExpData": hero_levels(),
}


def write_made(rows, writer):
    for number, row in enumerate(rows):
        if number == 0:
            writer.writerow(row.keys())
        writer.writerow(row.values())


def write_sheet(sheet, writer):
    """Line for line, so that the game's complaint about a line is true of the sheet too."""
    for number, line in enumerate(lines_of(sheet), 1):
        cells = [] if line.startswith("# ") else next(csv.reader([line]), [])
        try:
            writer.writerow([whole(eval(c[1:], vars(curves))) if c.startswith("$") else c for c in cells])
        except Exception as error:
            sys.exit(f"{sheet.name}: line {number}: {error}")


def main(out):
    out.mkdir()
    jobs = [(f"{name}.csv", write_made, rows) for name, rows in MADE.items()]
    jobs += [(sheet.name, write_sheet, sheet) for sheet in SHEETS.glob("[A-Z]*.csv")]
    for name, write, source in jobs:
        with (out / name).open("x", encoding="utf-8", newline="") as file:
            write(source, csv.writer(file, lineterminator="\n"))


if __name__ == "__main__":
    main(output_folder() / "table")
