"""Makes the town's scenery with its moving parts, and the medals of the rankings."""

import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))

from art.scenery.pen import publish
from art.town import buildings, props, square
from command_line import output_folder


def main(out):
    square.square().write(out / "map", "TownScenery")
    parts = {"door_leaf": buildings.door_leaf(), "palace_lights": buildings.palace_lights()}
    publish(out / "map", "AtlasTownProps", props.moving_parts() | parts)
    publish(out / "atlas", "AtlasRanking", {f"Rank_Badge_{place}": props.medal(place) for place in (1, 2, 3)})


if __name__ == "__main__":
    main(output_folder())
