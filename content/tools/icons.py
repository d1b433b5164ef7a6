"""Makes the atlases of icons."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent / "art"))

from scenery import goods, hud, skills
from scenery.pen import publish

if __name__ == "__main__":
    # The title's windows wear its marks and arrows before the other packs have come.
    publish(Path(sys.argv[1]) / "first", "AtlasUI", goods.drawings())
    for atlas, icons in {"AtlasMainUI": hud, "AtlasIcon": skills}.items():
        publish(Path(sys.argv[1]) / "atlas", atlas, icons.drawings())
