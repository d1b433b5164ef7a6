"""Makes each map's atlas, and the template of its scenery, which the map's own template in templates/map uses."""

import json
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent / "art"))

from scenery import palace, riverside, subway
from scenery.pen import publish

PLACES = {"PalaceScenery": palace, "RiversideScenery": riverside, "SubwayScenery": subway}


def make(template):
    folder, field = Path(sys.argv[1]) / "map", PLACES[template].build()
    publish(folder, field.atlas, field.drawings)
    (folder / f"{template}.json").write_text(json.dumps({"children": [{"name": "Scenery", "children": field.objects}]}))


if __name__ == "__main__":
    with ThreadPoolExecutor() as pool:
        list(pool.map(make, PLACES))
    for code in range(1, 41):
        scenery = list(PLACES)[code % len(PLACES)]
        (Path(sys.argv[1]) / "map" / f"Place{code}.json").write_text(json.dumps({"use": scenery}))
        (Path(sys.argv[1]) / "map" / f"AtlasPlace{code}.atlas.json").write_text(json.dumps({"sprites": {}}))
