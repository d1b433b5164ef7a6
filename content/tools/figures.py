"""Makes the hero's skeleton and the list pictures of his gear."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.figures import costumes, hero, likeness, pictures
from atlas import FIDELITY_OF_PORTRAITS, write_atlas
from command_line import output_folder


def main(out):
    hero.rig().write(out / "skeleton", "Hero")

    thumbnails = {"portrait_hero": pictures.portrait(), "wardrobe_stand": costumes.stand().part()}
    for kind in pictures.gear():
        likeness.require_unlike(kind)
        thumbnails |= kind
    write_atlas(out / "atlas", "AtlasThumnail", thumbnails, fidelity=FIDELITY_OF_PORTRAITS)


if __name__ == "__main__":
    main(output_folder())
