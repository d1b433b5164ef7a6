"""A small synthesiser. A sound is a list of samples between -1 and 1; content/README.md tells what a voice can say."""

import math
import random

RATE = 32000
RELEASE_SECONDS = 0.012  # every tone fades out at least this long, or its end would click
NOTE_STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}

WAVES = {
    "sine": lambda phase: math.sin(math.tau * phase),
    "triangle": lambda phase: 4 * abs((phase + 0.75) % 1 - 0.5) - 1,
    "saw": lambda phase: 2 * (phase % 1) - 1,
    "square": lambda phase: 1 if phase % 1 < 0.5 else -1,
}


def frequency(note):
    """In hertz, of a note such as a4, f#3 or eb5."""
    step = NOTE_STEPS[note[0]] + note[1:-1].count("#") - note[1:-1].count("b") + 12 * int(note[-1])
    return 440 * 2 ** ((step - 57) / 12)


def glide(ends, count):
    """A number, or two that it moves between evenly to the ear."""
    first, last = ends if isinstance(ends, list) else (ends, ends)
    return [first * (last / first) ** (i / count) for i in range(count)]


def oscillate(voice, pitch, count):
    if voice["wave"] == "noise":
        source = random.Random(count)
        return [source.uniform(-1, 1) for _ in range(count)]
    wave = WAVES[voice["wave"]]
    ratio, depth = voice.get("shine", (1, 0))
    samples, phase = [], 0
    for i, hertz in enumerate(glide(pitch, count)):
        phase += hertz / RATE
        samples.append(wave(phase + depth * (1 - i / count) ** 2 * math.sin(math.tau * ratio * phase) / math.tau))
    return samples


def low_pass(samples, cutoff):
    passed, first, second = [], 0, 0
    for sample, hertz in zip(samples, glide(cutoff, len(samples))):
        share = 1 - math.exp(-math.tau * hertz / RATE)
        first += (sample - first) * share
        second += (first - second) * share
        passed.append(second)
    return passed


def tone(voice, pitch, seconds):
    count = round(seconds * RATE)
    samples = oscillate(voice, pitch, count)
    if "lowPass" in voice:
        samples = low_pass(samples, voice["lowPass"])
    if "highPass" in voice:
        samples = [sample - low for sample, low in zip(samples, low_pass(samples, voice["highPass"]))]
    attack, release = voice.get("attack", 0.003) * RATE, RELEASE_SECONDS * RATE
    volume, decay = voice.get("volume", 1), voice.get("decay", 2)
    return [
        sample * volume * min(i / attack, 1, (count - i) / release) * (1 - i / count) ** decay
        for i, sample in enumerate(samples)
    ]


def add(track, samples, at_seconds):
    start = round(at_seconds * RATE)
    end = start + len(samples)
    track.extend([0] * (end - len(track)))
    track[start:end] = map(sum, zip(track[start:end], samples))


def echo(track, seconds, share):
    delay = round(seconds * RATE)
    track.extend([0] * (delay * 4))
    for i in range(delay, len(track)):
        track[i] += track[i - delay] * share


def play_notes(voice, notes, step_seconds):
    """Notes stand one a step: "c4+e4" is a chord, "." a rest, "-" holds the note before, "x" is the voice's own pitch."""
    steps = notes.replace("|", " ").split()
    track, tones = [0] * round(len(steps) * step_seconds * RATE), {}
    for index, chord in enumerate(steps):
        if chord in ".-":
            continue
        held = 1 + next((i for i, step in enumerate(steps[index + 1 :] + ["."]) if step != "-"))
        seconds = voice.get("length", held * step_seconds + voice.get("ring", 0))
        for note in chord.split("+"):
            if (note, seconds) not in tones:
                tones[note, seconds] = tone(voice, voice.get("pitch") if note == "x" else frequency(note), seconds)
            add(track, tones[note, seconds], index * step_seconds)
    return track


def render(recipe, instruments):
    track = []
    for layer in recipe["voices"]:
        voice = instruments.get(layer.get("instrument"), {}) | layer
        notes = voice.get("notes", "x")
        notes = " ".join(notes if isinstance(notes, list) else [notes])
        samples = play_notes(voice, " ".join([notes] * voice.get("times", 1)), voice.get("step", recipe.get("step", 0)))
        if "echo" in voice:
            echo(samples, *voice["echo"])
        add(track, samples, voice.get("at", 0))

    if "loopSeconds" in recipe:
        end = round(recipe["loopSeconds"] * RATE)
        track, overhang = track[:end], track[end:]
        add(track, overhang[:end], 0)
    loudest = max(map(abs, track))
    return [sample * recipe["peak"] / loudest for sample in track]
