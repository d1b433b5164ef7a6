"""Makes the skeletons of the hero and the monsters, and the list pictures of gear and monsters."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.figures import hero, likeness, monsters, pictures
from atlas import write_atlas
from tables import rows_of


def main(out):
    common, bosses = monsters.named("monster", monsters.MONSTERS), monsters.named("boss", monsters.BOSSES)
    hero.rig().write(out / "skeleton", "Hero")
    monsters.rig(common, 1).write(out / "skeleton", "Monster")
    monsters.rig(bosses, monsters.BOSS_SIZE).write(out / "skeleton", "Boss")
    book = pictures.monster_book(common | bosses)
    rows = rows_of("MonsterInfoData.csv") + rows_of("DailyDungeonMonsterInfoData.csv")
    for atlas in ("AtlasMonsterBook", "AtlasThumnail2"):
        write_atlas(out / "atlas", atlas, {row["thumbnail"]: book[row["skinName"]] for row in rows})

    thumbnails = {"portrait_hero": pictures.portrait()}
    for kind in pictures.gear():
        likeness.require_unlike(kind)
        thumbnails |= kind
    write_atlas(out / "atlas", "AtlasThumnail", thumbnails)


if __name__ == "__main__":
    main(Path(sys.argv[1]))
