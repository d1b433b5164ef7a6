"""Draws all that the mutation dungeon shows, and the attacks that it shares with the raid's boss."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.mutation import attacks, bosses, lairs, ranks
from art.scenery.pen import publish
from atlas import write_atlas
from command_line import output_folder

PORTRAIT_SIZE = 420
ATTACK_PAGE_SIZE = 320  # A first attack decodes little more than it shows.


def main(out):
    bosses.rig().write(out / "skeleton", "MutationBoss")
    write_atlas(out / "vfx", "AtlasBossAttack", attacks.drawings(), page_size=ATTACK_PAGE_SIZE)
    publish(out / "atlas", "AtlasMutation", ranks.drawings() | bosses.portraits(PORTRAIT_SIZE))
    for name, lair in lairs.LAIRS.items():
        lair().write(out / "map", name)


if __name__ == "__main__":
    main(output_folder())
