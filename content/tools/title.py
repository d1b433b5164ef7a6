"""Makes the studio's logo, which comes with the program, and the title's pictures, which are the first download."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery.pen import publish
from art.title import cast, marks, picture
from command_line import output_folder

if __name__ == "__main__":
    out = output_folder()
    publish(out / "builtin", "AtlasLogo", {"studio": marks.studio(), "icon": marks.icon()})
    publish(
        out / "first",
        "AtlasTitle",
        {
            "backdrop": picture.backdrop(),
            "swirl": picture.swirl(),
            "wordMark": marks.word_mark(),
            "bat": cast.flier("bat", 1.25, -10),
            "ghost": cast.flier("strap_ghost", 1.2, -14),
            "agent": cast.photo(),
            "band": picture.band(),
            "copy": picture.copy_icon(),
        },
    )
