"""A small synthesiser. A tone is an array of samples, a track two rows of them: left and right.

content/README.md tells what a voice can say.
"""

import zlib

import numpy as np
from numpy.lib.stride_tricks import sliding_window_view

RATE = 32000
SHORTEST_RELEASE = 0.012  # Seconds. A tone that ended faster would click.
HIGHEST_OVERTONE = 12000  # Hertz. It leaves room for vibrato below half the rate, where overtones would fold back.
FRAME = 512  # Filters and measurements look at so many samples at a time.
FRAME_HERTZ = np.fft.rfftfreq(FRAME, 1 / RATE)
WINDOW = np.sin(np.pi * np.arange(FRAME) / FRAME)
CYCLE = 4096
NOTE_STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}

# How strong the overtone number n is.
WAVES = {
    "sine": lambda n: 1.0 * (n == 1),
    "triangle": lambda n: n % 2 * (-1) ** (n // 2) / n**2,
    "saw": lambda n: 1 / n,
    "square": lambda n: n % 2 / n,
    "pulse": lambda n: np.sin(np.pi * n / 4) / n,
}


def note_number(name):
    """Of a note such as a4, f#3 or eb5, in semitones; c4 is 60."""
    return NOTE_STEPS[name[0]] + name[1:].count("#") - name[1:].count("b") + 12 * (int(name[-1]) + 1)


def frequency(number):
    return 440 * 2 ** ((number - 69) / 12)


def gain(decibels):
    return 10 ** (decibels / 20)


def dice(subject):
    """The same subject always rolls the same, so that a recipe always gives the same file."""
    return np.random.default_rng(zlib.crc32(repr(subject).encode()))


def silence(seconds):
    return np.zeros((2, round(seconds * RATE)), np.float32)


def glide(stations, progress):
    """A number, or a list of them that it passes through evenly to the ear while `progress` goes from 0 to 1."""
    stations = np.log(np.atleast_1d(stations))
    return np.exp(np.interp(progress, np.linspace(0, 1, len(stations)), stations))


def spectra(samples):
    """One for each half frame."""
    padded = np.pad(samples, (FRAME // 2, FRAME))
    return np.fft.rfft(sliding_window_view(padded, FRAME)[:: FRAME // 2] * WINDOW)


def filtered(samples, voice, pitch, sweep):
    if not voice.keys() & {"lowPass", "highPass", "band", "overtones"}:
        return samples
    frames = spectra(samples)
    progress = np.arange(len(frames))[:, None] * FRAME / 2 / RATE / sweep
    hertz = np.maximum(FRAME_HERTZ, 1)
    if "lowPass" in voice:
        frames /= np.hypot(1, (hertz / glide(voice["lowPass"], progress)) ** 2)
    if "overtones" in voice:
        frames /= np.hypot(1, (hertz / pitch / glide(voice["overtones"], progress)) ** 2)
    if "highPass" in voice:
        frames /= np.hypot(1, (glide(voice["highPass"], progress) / hertz) ** 2)
    if "band" in voice:
        ratio = hertz / glide(voice["band"], progress)
        frames /= 1 + (voice.get("narrow", 1) * (ratio - 1 / ratio)) ** 2
    halves = (np.fft.irfft(frames) * WINDOW).reshape(-1, 2, FRAME // 2)
    return (halves[1:, 0] + halves[:-1, 1]).ravel()[: len(samples)]


def oscillate(voice, pitch, time, sweep):
    wave = voice.get("wave", "sine")
    if wave == "noise":
        return dice(voice).standard_normal(len(time))
    hertz = glide(pitch, time / sweep)
    if "bend" in voice:
        hertz *= 2 ** (voice["bend"] / 12 * np.exp(-time / 0.04))
    if "vibrato" in voice:
        speed, semitones = voice["vibrato"]
        hertz *= 2 ** (semitones / 12 * np.minimum(time / 0.4, 1) * np.sin(2 * np.pi * speed * time))
    phase = np.cumsum(hertz) / RATE
    if "partials" in voice:
        audible = [partial for partial in voice["partials"] if partial[0] * hertz.max() < HIGHEST_OVERTONE]
        return sum(share * np.sin(2 * np.pi * ratio * phase) * np.exp(-time / fade) for ratio, share, fade in audible)
    if "shine" in voice:
        ratio, depth = voice["shine"]
        phase += depth * np.exp(-3 * time / sweep) * np.sin(2 * np.pi * ratio * phase) / (2 * np.pi)

    numbers = np.arange(1, int(HIGHEST_OVERTONE / hertz.max()) + 1)
    cycle = np.fft.irfft(-1j * np.append(0, WAVES[wave](numbers)), CYCLE)
    players = [(1, 0, 1)]
    if "chorus" in voice:
        players += [(2 ** (voice["chorus"] / 1200), 0.3, 0.5), (2 ** (-0.8 * voice["chorus"] / 1200), 0.8, 0.5)]
    return sum(share * cycle[((phase * speed + lead) * CYCLE).astype(int) % CYCLE] for speed, lead, share in players)


def envelope(voice, time, seconds):
    shape = np.minimum(time / voice.get("attack", 0.002), 1)
    shape *= np.minimum((time[-1] - time) / voice.get("ring", SHORTEST_RELEASE), 1) ** 2
    if "ring" not in voice:
        shape *= (1 - time / seconds) ** voice.get("decay", 2)
    if "fade" in voice:
        shape *= np.exp(-time / voice["fade"])
    if "flutter" in voice:
        speed, depth = voice["flutter"]
        shape *= 1 - depth * np.sin(np.pi * speed * time) ** 2
    return shape


def tone(voice, pitch=None, seconds=None):
    """Whatever its wave and filters, it begins about equally strong, so that volumes can be compared."""
    pitch, seconds = pitch or voice.get("pitch"), voice.get("length", seconds)
    time = np.arange(round((seconds + voice.get("ring", 0)) * RATE)) / RATE
    sweep = voice.get("sweep", seconds)
    samples = filtered(oscillate(voice, pitch, time, sweep), voice, pitch, sweep)
    samples /= np.std(samples if "ring" not in voice else samples[: RATE // 10])
    if "breath" in voice:
        air = filtered(dice(pitch).standard_normal(len(time)), {"band": 3 * pitch}, pitch, sweep)
        samples += voice["breath"] * air / np.std(air)
    return (samples * envelope(voice, time, seconds) * voice.get("volume", 1)).astype(np.float32)


def add(track, samples, at_seconds, pan=0.0, volume=1.0):
    """`pan` goes from -1, left, to 1."""
    start = round(at_seconds * RATE)
    angle = (pan + 1) * np.pi / 4
    for side, share in zip(track, (np.cos(angle), np.sin(angle))):
        side[start : start + len(samples)] += samples * np.float32(share * volume)


def echo(track, seconds, share):
    """Three echoes, from side to side."""
    middle, delay = track.mean(axis=0), round(seconds * RATE)
    for turn in (1, 2, 3):
        track[turn % 2, turn * delay :] += middle[: -turn * delay] * share**turn


def reverberation(track, seconds):
    """What a room gives back of the track, at the track's own strength. It is silent after so many seconds."""
    time = np.arange(round(seconds * RATE)) / RATE
    decay = gain(-60 * time / seconds) * np.clip((time - 0.012) / 0.02, 0, 1)
    walls = {"lowPass": [6000, 1200], "highPass": 280}
    room = np.array([filtered(dice(side).standard_normal(len(time)), walls, None, seconds) * decay for side in (0, 1)])
    size = 2 ** (2 * len(time)).bit_length()
    response = np.fft.rfft(room / np.linalg.norm(room[0]), size)

    middle, block = track.mean(axis=0), size - len(time)
    wet = np.zeros((2, len(middle) + size), np.float32)
    for start in range(0, len(middle), block):
        wet[:, start : start + size] += np.fft.irfft(np.fft.rfft(middle[start : start + block], size) * response)
    return wet[:, : len(middle)]


def read_steps(steps):
    """(first step, steps held, what is written) of all that sounds: "." is a rest, "-" holds what came before."""
    for index, written in enumerate(steps):
        if written not in ".-":
            yield index, 1 + next(i for i, step in enumerate([*steps[index + 1 :], "."]) if step != "-"), written


def render_effect(recipe, instruments):
    longest_seconds, inaudible = 6, gain(-54)
    track = silence(longest_seconds)
    for layer in recipe["voices"]:
        voice = instruments[layer["instrument"]] | layer if "instrument" in layer else layer
        step = voice.get("step", recipe.get("step", 0))
        for index, held, chord in read_steps(voice.get("notes", "x").split()):
            for note in chord.split("+"):
                pitch = None if note == "x" else frequency(note_number(note))
                add(track, tone(voice, pitch, held * step), voice.get("at", 0) + index * step, voice.get("pan", 0))
    if "punch" in recipe:
        track = np.tanh(track * recipe["punch"] / np.abs(track).max())
    if "echo" in recipe:
        echo(track, *recipe["echo"])
    track += 0.22 * reverberation(track, recipe.get("room", 0.25))

    strength = np.abs(track).max(axis=0)
    track = track[:, : np.flatnonzero(strength > inaudible * strength.max())[-1]]
    return track * np.minimum(np.arange(track.shape[1])[::-1] / (SHORTEST_RELEASE * RATE), 1)
