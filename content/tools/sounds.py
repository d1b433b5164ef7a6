"""Makes a file of every recipe in sounds/, and for each id that the game knows it by, a small file that names it.

Effects become WAV files, which play straight from their pack; music becomes Ogg Vorbis, which is decoded as it plays.
"""

import csv
import json
import subprocess
import sys
import wave
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

import numpy as np

import loudness
from band import Band
from cache import cached
from command_line import output_folder
from score import RecipeError
from synthesiser import RATE, render_effect

TOOLS = Path(__file__).resolve().parent
RECIPES = TOOLS.parent / "sounds"
MAKERS = ["sounds.py", "band.py", "score.py", "synthesiser.py", "loudness.py"]
FULL_SCALE = 32767
# A fixed serial number makes the same music give the same bytes, so that its pack is not downloaded again.
ENCODE = ["oggenc", "--quiet", "--raw", f"--raw-rate={RATE}", "--quality=2", "--serial=1", "-"]
DECODE = ["oggdec", "--quiet", "--raw", "--output=-", "-"]


def read(file):
    return json.loads(file.read_text(encoding="utf-8"))


INSTRUMENTS, FIGURES, FORMS = (read(RECIPES / f"{name}.json") for name in ("instruments", "figures", "forms"))


def to_bytes(track):
    return np.round(np.clip(track.T, -1, 1) * FULL_SCALE).astype("<i2").tobytes()


def to_track(samples):
    return np.frombuffer(samples, "<i2").reshape(-1, 2).T / np.float32(FULL_SCALE)


def pipe(command, data):
    return subprocess.run(command, input=data, stdout=subprocess.PIPE, check=True).stdout


def refuse(faults):
    if faults := list(faults):
        raise RecipeError("; ".join(faults))


def write_ids(folder, ids, sound):
    for sound_id in ids:
        (folder / f"{sound_id}.sound.json").write_text(json.dumps(sound))


def made_once(make, recipe, names):
    """`names` are those of the instruments and figures it uses: a change to any other leaves it as it is."""
    tools = [(TOOLS / maker).read_text(encoding="utf-8") for maker in MAKERS]
    source = [recipe, [(INSTRUMENTS.get(name), FIGURES.get(name)) for name in names], tools]
    return cached("sound", json.dumps(source), lambda: make(recipe))


def synthesise(recipe):
    track = loudness.levelled(render_effect(recipe, INSTRUMENTS), recipe["kind"])
    refuse(loudness.faults_of(track, recipe["kind"]))
    return to_bytes(track)


def make_effect(folder, name, recipe):
    samples = made_once(synthesise, recipe, [voice.get("instrument") for voice in recipe["voices"]])
    with wave.open(str(folder / f"{name}.wav"), "wb") as stream:
        stream.setparams((2, 2, RATE, 0, "NONE", ""))
        stream.writeframes(samples)
    write_ids(folder, [recipe["id"]], {"category": recipe.get("category", "effect"), "samples": f"{name}.wav"})
    return to_track(samples)


def compose(score):
    """It is measured as it comes out of the decoder."""
    ogg = pipe(ENCODE, to_bytes(loudness.levelled(Band(score, INSTRUMENTS, FIGURES).play(), "music")))
    refuse(loudness.faults_of(to_track(pipe(DECODE, ogg)), "music", score.get("loop", True)))
    return ogg


def seconds_of(ogg):
    """The last page of an Ogg file tells the number of its samples."""
    count_at = ogg.rindex(b"OggS\0\4") + 6
    return int.from_bytes(ogg[count_at : count_at + 8], "little") / RATE


def make_music(folder, name, piece):
    score = {key: value for key, value in piece.items() if key not in ("about", "ids", "map", "pack")}
    score["form"] = FORMS[piece["form"]]
    players = [word for player in piece["band"].values() for word in player.split()]
    players += [drum for word in players for drum in FIGURES.get(word, {}).get("drums", [])]
    ogg = made_once(compose, score, players)
    (folder / f"{name}.ogg").write_bytes(ogg)
    sound = {"category": "music", "stream": f"{name}.ogg", "seconds": seconds_of(ogg), "loop": piece.get("loop", True)}
    write_ids(folder, piece["ids"], sound)


def give_map_codes(pieces):
    """A stage plays the id that is the code of its map. Gives the faults."""
    by_map = {piece["map"]: piece for piece in pieces.values() if "map" in piece}
    lines = (TOOLS.parent / "tables" / "MapInfoData.csv").read_text(encoding="utf-8").splitlines()
    for row in csv.DictReader(line for line in lines if not line.startswith("# ")):
        if piece := by_map.get(row["addressablePath"]):
            piece["ids"].append(row["code"])
        elif row["type"] == "stage":
            yield f"no music has the map {row['addressablePath']}"


def main(out):
    effects = {name: recipe for file in sorted(RECIPES.glob("effects/*.json")) for name, recipe in read(file).items()}
    pieces = {file.stem: {"ids": []} | read(file) for file in sorted(RECIPES.glob("music/*.json"))}
    faults = list(give_map_codes(pieces))

    jobs = {}
    with ProcessPoolExecutor() as pool:
        for make, recipes in ((make_music, pieces), (make_effect, effects)):
            for name, recipe in recipes.items():
                folder = out / recipe.get("pack", "sound")
                folder.mkdir(exist_ok=True)
                jobs[name] = pool.submit(make, folder, name, recipe)
    for playlist, ids in read(RECIPES / "playlists.json").items():
        write_ids(out / "sound", [playlist], {"category": "music", "playlist": ids})

    faults += [f"{name}: {job.exception()!r}" for name, job in jobs.items() if job.exception()]
    made = {name: jobs[name].result() for name in effects if not jobs[name].exception()}
    faults += [f"{a} sounds like {b}" for a, b in loudness.alike(made)]
    if faults:
        sys.exit("\n".join(faults))


if __name__ == "__main__":
    main(output_folder())
