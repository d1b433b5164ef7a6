"""Makes the atlas of the growth page's tabs."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery.pen import publish
from art.stats import connector, emblems, grades
from command_line import output_folder

if __name__ == "__main__":
    publish(output_folder() / "atlas", "AtlasStats", emblems.drawings() | connector.drawings() | grades.drawings())
