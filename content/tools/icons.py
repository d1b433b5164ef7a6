"""Makes the atlases of icons."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery import artifacts, digits, goods, hud, skills
from art.scenery.pen import publish
from command_line import output_folder

if __name__ == "__main__":
    out = output_folder()
    publish(out / "builtin", "AtlasUI", goods.drawings())  # The theme uses it, also before anything is downloaded.
    publish(out / "atlas", "AtlasMainUI", hud.drawings())
    publish(out / "atlas", "AtlasIcon", skills.drawings() | artifacts.drawings())
    publish(out / "atlas", "AtlasDamageFont", digits.drawings())
