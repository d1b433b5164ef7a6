"""Makes the sceneries and the skeletons of the co-operative raid."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.raid_fight import figures, maps
from art.scenery.fights import write_fight

if __name__ == "__main__":
    write_fight(Path(sys.argv[1]), maps.SCENERIES, figures.rigs())
