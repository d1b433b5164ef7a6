"""Makes the skeletons and portraits of all monsters that the tables name."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.figures import likeness
from art.monsters import anatomy, bestiary
from atlas import FIDELITY_OF_PORTRAITS, write_atlas
from command_line import output_folder
from tables import rows_of

TABLES = ("MonsterInfoData.csv", "DailyDungeonMonsterInfoData.csv")
PORTRAIT_SIZES = {"AtlasThumnail2": 100, "AtlasMonsterBook": 168}  # Five and three of them fill a page's width.
LEAST_DIFFERENCE = 0.14
PIXELS_A_UNIT = 200
BAR_ROOM = (0, 0.15)  # The least and the most between a head and its HP bar, in world units.
BAR_OFFSETS = 2  # How often a row's offset of the bar counts.


def pages_by_skin():
    """The monsters of one place share their pages with no others, so the game decodes no more than it shows."""
    skins = {row["code"]: row["skinName"] for row in rows_of(TABLES[0])}
    return {skins[code]: place["mapCode"] for place in rows_of("places.csv") for code in place["monsters"].split(",")}


def misplaced_bars(rows, monsters):
    for row in rows:
        head = monsters[row["skinName"]].height() * bestiary.SIZES[row["addressablePath"]] / PIXELS_A_UNIT
        if not BAR_ROOM[0] <= BAR_OFFSETS * float(row["hp_y"]) - head <= BAR_ROOM[1]:
            yield f"{row['thumbnail']}: hp_y should be about {(head + sum(BAR_ROOM) / 2) / BAR_OFFSETS:.3f}"


def main(out):
    rows = [row for table in TABLES for row in rows_of(table)]
    monsters = bestiary.monsters(row["skinName"] for row in rows)
    if complaints := "\n".join(misplaced_bars(rows, monsters)):
        sys.exit(complaints)

    portraits = {
        atlas: {row["thumbnail"]: bestiary.portrait(monsters[row["skinName"]], size) for row in rows}
        for atlas, size in PORTRAIT_SIZES.items()
    }
    pages = pages_by_skin()
    for skeleton, size in bestiary.SIZES.items():
        own = [row for row in rows if row["addressablePath"] == skeleton]
        likeness.require_unlike(
            {row["thumbnail"]: portraits["AtlasThumnail2"][row["thumbnail"]] for row in own}, LEAST_DIFFERENCE
        )
        names = dict.fromkeys(row["skinName"] for row in own)
        skins = {name: monsters[name].skin(size, pages.get(name, name)) for name in names}
        anatomy.rig(skins, size).write(out / "skeleton", skeleton)
    for atlas, drawings in portraits.items():
        write_atlas(out / "atlas", atlas, drawings, fidelity=FIDELITY_OF_PORTRAITS)


if __name__ == "__main__":
    main(output_folder())
