"""Measures sounds, levels them, and names their faults. Levels are decibels below the loudest that a file can hold.

A phone's speaker plays next to nothing below 400 Hz, so it is what lies above that is levelled: an effect by its
loudest tenth of a second, music by its mean.
"""

import itertools

import numpy as np

from synthesiser import FRAME, FRAME_HERTZ, RATE, gain, spectra

SMALL_SPEAKER_HERTZ = 400
LEVELS = {
    "music": -27,
    "tick": -29,  # What the player's own finger repeats.
    "swing": -28,
    "hit": -25,
    "notice": -25,
    "skill": -24,
    "blast": -23,
    "reward": -23,
    "fanfare": -21,
}
TOLERANCE = 1
MOST_BASS = 8  # By how much a sound may be louder in headphones than on a small speaker.
HIGHEST_PEAK = -5  # Several sounds play at once.
SHORTEST_MUSIC_SECONDS = 60
LEAST_WIDTH = -20  # Of the difference between left and right, against their sum.
MOST_SEAM = 4  # The jump from a loop's end to its start, in the usual jumps between the samples around it.
LEAST_DIFFERENCE = 0.1  # Between the prints of two effects: 0 is the same sound, 1 has nothing in common.
MOMENT = round(0.1 * RATE / (FRAME / 2))


def decibels(power):
    return 10 * np.log10(power + 1e-12)


def power_of(track):
    """By frame and frequency."""
    return sum(np.abs(spectra(side)) ** 2 for side in track) * 2 / FRAME**2


def levels_of(track, kind):
    """On a small speaker, and in headphones."""
    power = power_of(track)
    bands = power[:, FRAME_HERTZ >= SMALL_SPEAKER_HERTZ].sum(axis=1), power.sum(axis=1)
    if kind == "music":
        return [decibels(band.mean()) for band in bands]
    return [decibels(np.convolve(band, np.ones(MOMENT)).max() / MOMENT) for band in bands]


def levelled(track, kind):
    return track * np.float32(gain(LEVELS[kind] - levels_of(track, kind)[0]))


def faults_of(track, kind, loops=False):
    small, full = levels_of(track, kind)
    peak = decibels(np.abs(track).max() ** 2)
    if abs(small - LEVELS[kind]) > TOLERANCE:
        yield f"lies at {small:.1f} dB, not at {LEVELS[kind]}"
    if full - small > MOST_BASS:
        yield f"loses {full - small:.1f} dB on a small speaker"
    if peak > HIGHEST_PEAK:
        yield f"peaks at {peak:.1f} dB"
    if loops:
        jumps = np.abs(np.diff(np.hstack([track[:, -FRAME:], track[:, :FRAME]])))
        if jumps[:, FRAME - 1].max() > MOST_SEAM * np.percentile(jumps, 75):
            yield "clicks where it loops"
    elif np.abs(track[:, [0, -1]]).max() > gain(-50):
        yield "begins or ends with a click"
    if kind == "music":
        if track.shape[1] < SHORTEST_MUSIC_SECONDS * RATE:
            yield f"lasts only {track.shape[1] / RATE:.0f} seconds"
        if decibels(np.var(track[0] - track[1]) / np.var(track[0] + track[1])) < LEAST_WIDTH:
            yield "is as good as mono"


def print_of(track):
    """A coarse picture of an effect's first second: its strength by third of an octave and thirtieth of a second."""
    frames, at_a_time = 128, 4
    power = power_of(track)[:frames]
    edges = np.unique(np.searchsorted(FRAME_HERTZ, 250 * 2 ** (np.arange(17) / 3)))
    bands = np.add.reduceat(np.pad(power, ((0, frames - len(power)), (0, 0))), edges, axis=1)
    picture = np.sqrt(bands.reshape(-1, at_a_time, len(edges)).sum(axis=1)).ravel()
    return picture / np.linalg.norm(picture)


def alike(effects):
    """The pairs of names, of tracks by name, that could be taken for each other."""
    prints = {name: print_of(track) for name, track in effects.items()}
    return [(a, b) for a, b in itertools.combinations(prints, 2) if 1 - prints[a] @ prints[b] < LEAST_DIFFERENCE]
