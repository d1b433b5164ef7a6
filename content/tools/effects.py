"""Makes the atlases that the effects are drawn from, the auras' templates, and the pet with its skills' icons."""

import json
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.effects import forces, pet, pet_icons, pieces, reels, skills
from atlas import write_atlas
from command_line import output_folder

PAGE_SIZE = 160  # Only the smallest pictures share a page, so a first cast decodes no more than it shows.


def numbered(rows):
    return {f"{name}{number}": picture for name, row in rows.items() for number, picture in enumerate(row, 1)}


def main(out):
    atlases = {
        "AtlasEffect": pieces.drawings(),
        "AtlasReel": numbered(reels.rows()),
        "AtlasSkill": numbered(skills.rows()) | skills.drawings(),
        "AtlasForce": forces.drawings(),
    }
    for atlas, drawings in atlases.items():
        write_atlas(out / "vfx", atlas, {name: art.part() for name, art in drawings.items()}, page_size=PAGE_SIZE)
    for kind in forces.KINDS:
        (out / "vfx" / f"VFXForce{kind}.json").write_text(json.dumps(forces.template(kind)))
    pet.rig().write(out / "skeleton", "Pet")
    write_atlas(out / "atlas", "PetSkillAtlas", pet_icons.drawings())


if __name__ == "__main__":
    main(output_folder())
