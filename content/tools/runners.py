"""Makes the sceneries and the skeletons of the two defenses and the supply raid."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.runners import figures, maps
from art.scenery.fights import write_fight
from command_line import output_folder

if __name__ == "__main__":
    write_fight(output_folder(), maps.SCENERIES, figures.rigs())
