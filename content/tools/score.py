"""Reads the chords and tunes of a piece of music. Times are in bars, pitches in semitones."""

import re
from dataclasses import dataclass

from synthesiser import note_number, read_steps

MODES = {
    "major": (0, 2, 4, 5, 7, 9, 11),
    "lydian": (0, 2, 4, 6, 7, 9, 11),
    "mixolydian": (0, 2, 4, 5, 7, 9, 10),
    "dorian": (0, 2, 3, 5, 7, 9, 10),
    "minor": (0, 2, 3, 5, 7, 8, 10),
    "phrygian": (0, 1, 3, 5, 7, 8, 10),
}
NUMERALS = ["i", "ii", "iii", "iv", "v", "vi", "vii"]


class RecipeError(Exception):
    pass


@dataclass
class Note:
    start: float
    length: float
    pitch: int | None
    strength: float = 1


@dataclass
class Chord:
    root: int
    intervals: list[int]  # Above the root: itself, the third, the fifth, and perhaps a seventh or a ninth.

    def holds(self, pitch):
        return any((pitch - self.root - interval) % 12 == 0 for interval in self.intervals)

    def grates_on(self, pitch):
        """A note a semitone above one of the chord's, or just below its major third or its fifth."""
        above_root = (pitch - self.root) % 12
        below = above_root == 6 or (above_root == 3 and 4 in self.intervals)
        return not self.holds(pitch) and (self.holds(pitch - 1) or below)


class Key:
    """Such as "d4 dorian": the keynote, where the tune has it, and the mode."""

    def __init__(self, written):
        keynote, mode = written.split()
        self.keynote, self.scale = note_number(keynote), MODES[mode]

    def step(self, number):
        """The keynote is number 0."""
        return self.keynote + self.scale[number % 7] + 12 * (number // 7)

    def pitch(self, written):
        match = re.fullmatch(r"([#b]?)([1-7])([',]*)", written)
        if not match:
            raise RecipeError(f"{written} is no note")
        count = written.count
        return self.step(int(match[2]) - 1) + count("#") - count("b") + 12 * (count("'") - count(","))

    def chord(self, written):
        match = re.fullmatch(r"(b?)([ivIV]+)(7|9|sus)?", written)
        if not match:
            raise RecipeError(f"{written} is no chord")
        flat, numeral, colour = match.groups()
        number = NUMERALS.index(numeral.lower())
        root = self.step(number) - len(flat)
        third = 5 if colour == "sus" else 4 if numeral.isupper() else 3
        added = {"7": [self.step(number + 6) - root], "9": [14]}.get(colour, [])
        return Chord(root, [0, third, 7, *added])


def read_bar(steps, number, beats):
    """The steps share the bar evenly."""
    if len(steps) % beats:
        raise RecipeError(f"{' '.join(steps)}: {len(steps)} steps do not fill {beats} beats")
    return [(number + index / len(steps), held / len(steps), written) for index, held, written in read_steps(steps)]


class Theme:
    def __init__(self, written, key, beats):
        self.beats = beats
        self.bars = [[key.chord(chord) for chord in bar.split(",")] for bar in written["chords"].split()]
        tune = "|".join(written["tune"]).split("|")
        if len(tune) != len(self.bars):
            raise RecipeError(f"{len(tune)} bars of tune over {len(self.bars)} of chords")
        self.tune = []
        for number, bar in enumerate(tune):
            for start, length, step in read_bar(bar.split(), number, beats):
                note = Note(start, length, key.pitch(step))
                if self.is_wrong(note):
                    raise RecipeError(f"{step} in \"{bar.strip()}\" grates on the chord of bar {number + 1}")
                self.tune.append(note)

    def chord_at(self, time):
        chords = self.bars[int(time) % len(self.bars)]
        return chords[int(time % 1 * len(chords))]

    def is_wrong(self, note):
        """A note in passing may be any; one that opens a bar or outlasts a beat must agree with its chord."""
        stands_out = note.start % 1 == 0 or note.length * self.beats > 1.01
        return stands_out and self.chord_at(note.start).grates_on(note.pitch)
