"""Makes the atlases that the effects' particles are drawn from."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent / "art"))

from scenery import effects
from scenery.pen import publish

if __name__ == "__main__":
    # Enlarging a piece decodes its whole page at double size, so the large reels are kept off that page.
    for atlas, drawings in {"AtlasEffect": effects.pieces(), "AtlasReel": effects.reels()}.items():
        publish(Path(sys.argv[1]) / "vfx", atlas, drawings)
