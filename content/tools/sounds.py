"""Makes a WAV file of every recipe in sounds/, and for each id that the game knows it by, a small file that names it."""

import json
import sys
import wave
from array import array
from pathlib import Path

from synthesiser import RATE, render

RECIPES = Path(__file__).resolve().parent.parent / "sounds"


def read(name):
    return json.loads((RECIPES / f"{name}.json").read_text(encoding="utf-8"))


def write_wave(file, samples):
    with wave.open(str(file), "wb") as stream:
        stream.setparams((1, 2, RATE, 0, "NONE", ""))
        stream.writeframes(array("h", (round(sample * 32767) for sample in samples)).tobytes())


def main(out):
    instruments = read("instruments")
    for category, recipes in (("effect", read("effects")), ("music", read("music"))):
        for name, recipe in recipes.items():
            folder = out / recipe.get("pack", "sound")
            folder.mkdir(exist_ok=True)
            sound = {"category": category}
            if "playlist" in recipe:
                sound["playlist"] = recipe["playlist"]
            else:
                write_wave(folder / f"{name}.wav", render(recipe, instruments))
                sound |= {"samples": f"{name}.wav", "loop": "loopSeconds" in recipe}
            for sound_id in recipe["ids"]:
                (folder / f"{sound_id}.sound.json").write_text(json.dumps(sound))


if __name__ == "__main__":
    main(Path(sys.argv[1]))
