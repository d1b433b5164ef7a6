"""Makes the sceneries and the skeletons of the co-operative raid."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.raid_fight import figures, maps


def main(out):
    for name, draw in maps.SCENERIES.items():
        draw().write(out / "map", name)
    for name, rig in figures.rigs().items():
        rig.write(out / "skeleton", name)


if __name__ == "__main__":
    main(Path(sys.argv[1]))
