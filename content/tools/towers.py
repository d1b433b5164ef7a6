"""Makes the towers, the temple, the laboratory and the training hall, their figures, and the posters of the hub."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.monsters import anatomy, bestiary
from art.scenery.pen import publish
from art.towers import figures, maps, posters
from command_line import output_folder

PORTRAIT_SIZE = 168


def write_skeleton(folder, name, monsters, size=1):
    anatomy.rig({skin: monster.skin(size, name) for skin, monster in monsters.items()}, size).write(folder, name)


def main(out):
    for name, draw in maps.SCENERIES.items():
        draw().write(out / "map", name)

    mimics, robot, boss = figures.mimics(), figures.robot(), figures.robot_boss()
    write_skeleton(out / "skeleton", "Mimic", mimics)
    write_skeleton(out / "skeleton", "Robot", {"default": robot})
    write_skeleton(out / "skeleton", "RobotBoss", {"default": boss}, bestiary.SIZES["Boss"])

    shown = mimics | {"robot": robot, "robot_boss": boss}
    portraits = {name: bestiary.portrait(monster, PORTRAIT_SIZE) for name, monster in shown.items()}
    publish(out / "atlas", "AtlasDungeon", posters.posters() | portraits)


if __name__ == "__main__":
    main(output_folder())
