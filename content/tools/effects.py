"""Makes the atlas that the effects' particles are drawn from."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent / "art"))

from scenery import effects
from scenery.pen import publish

if __name__ == "__main__":
    publish(Path(sys.argv[1]) / "vfx", "AtlasEffect", effects.drawings())
