"""Plays a piece of music: lays its themes out in its form, gives each player notes, and mixes what they play."""

import numpy as np

from score import Key, Note, RecipeError, Theme, read_bar
from synthesiser import RATE, add, dice, echo, frequency, gain, note_number, reverberation, silence, tone

TAIL_SECONDS = 5  # In which the last notes and the room die away.
LOOSENESS_SECONDS = 0.007  # Players come in up to so late, and not always equally strong, or they would sound like a clock.
UNEVENNESS = 0.14
STROKES = {"x": 1, "o": 0.45}


def from_upwards(lowest, pitch):
    """The same note in the octave that begins at `lowest`."""
    return lowest + (pitch - lowest) % 12


def harmony(theme):
    """Below each longer note of the tune, the nearest of the chord that is at least a third away."""
    for note in theme.tune:
        chord = theme.chord_at(note.start)
        if note.length * theme.beats >= 0.99 and not chord.grates_on(note.pitch):
            pitch = next(pitch for pitch in range(note.pitch - 3, 0, -1) if chord.holds(pitch))
            yield Note(note.start, note.length, pitch)


def outline(theme):
    """The bare line of the tune: one long note of it for each chord."""
    for number, chords in enumerate(theme.bars):
        for index, chord in enumerate(chords):
            start, length = number + index / len(chords), 1 / len(chords)
            fitting = [note.pitch for note in theme.tune if 0 <= note.start - start < length and chord.holds(note.pitch)]
            if fitting:
                yield Note(start, length, fitting[0])


FOLLOWERS = {"tune": lambda theme: theme.tune, "harmony": harmony, "outline": outline}


def chord_pitches(written, chord, lowest):
    if written == "c":
        # A chord of four leaves its root to the bass.
        return [from_upwards(lowest, chord.root + interval) for interval in chord.intervals[-3:]]
    _, third, fifth, *added = chord.intervals
    tones = {"1": 0, "3": third, "5": fifth, "7": added[0] if added else 12, "8": 12, "10": third + 12, "12": fifth + 12}
    return [from_upwards(lowest, chord.root) + tones[number] for number in written.split("+")]


def accompany(theme, figure):
    """A note that is held into another chord is played anew there."""
    patterns, lowest = figure["bars"].split("|"), note_number(figure["from"])
    for number, chords in enumerate(theme.bars):
        changes = [number + index / len(chords) for index in range(1, len(chords))]
        for start, length, written in read_bar(patterns[number % len(patterns)].split(), number, theme.beats):
            cuts = [start, *(change for change in changes if start < change < start + length - 1e-6), start + length]
            for begin, end in zip(cuts, cuts[1:]):
                for pitch in chord_pitches(written, theme.chord_at(begin), lowest):
                    yield Note(begin, (end - begin) * figure.get("hold", 1), pitch)


def drum(theme, pattern, fill):
    patterns = pattern.split("|")
    for number in range(len(theme.bars)):
        steps = fill if fill and number == len(theme.bars) - 1 else patterns[number % len(patterns)]
        for start, length, stroke in read_bar(steps, number, theme.beats):
            yield Note(start, length, None, STROKES[stroke])


def strength_of(track):
    """How strong it is while it plays, however long it rests."""
    window = RATE // 5
    windows = track[:, : track.shape[1] // window * window].reshape(2, -1, window)
    strengths = np.sqrt(np.square(windows).mean(axis=(0, 2)))
    return np.percentile(strengths[strengths > strengths.max() / 10], 85)


class Band:
    def __init__(self, piece, instruments, figures):
        self.piece, self.instruments, self.figures = piece, instruments, figures
        self.beats = piece.get("beats", 4)
        self.beat_seconds = 60 / piece["tempo"]
        themes = {name: Theme(written, Key(piece["key"]), self.beats) for name, written in piece["themes"].items()}
        self.sections, self.bars = [], 0
        for section in piece["form"]:
            heading, roles = section.split(":")
            name, _, bars = heading.partition("/")
            bars = int(bars or len(themes[name].bars))
            self.sections.append((self.bars, bars, themes[name], roles.split()))
            self.bars += bars
        if idle := piece["band"].keys() - {role for *_, roles in self.sections for role in roles}:
            raise RecipeError(f"the form gives {sorted(idle)} nothing to play")

    def seconds(self, bars):
        """Swing delays the middle of every beat."""
        beat, within = divmod(bars * self.beats, 1)
        return (beat + within + self.piece.get("swing", 0) * (1 - abs(2 * within - 1))) * self.beat_seconds

    def lines(self, player, theme):
        """(instrument, notes) of what a player does during a theme."""
        *instrument, name = player.split()
        figure = self.figures[name]
        if "drums" in figure:
            fills = figure.get("fill", {})
            return [(drum_name, drum(theme, pattern, fills.get(drum_name))) for drum_name, pattern in figure["drums"].items()]
        return [(*instrument, FOLLOWERS[figure["follows"]](theme) if "follows" in figure else accompany(theme, figure))]

    def record(self, role):
        player = self.piece["band"][role]
        figure = self.figures[player.split()[-1]]
        track, tones, chance = silence(self.seconds(self.bars) + TAIL_SECONDS), {}, dice(role)
        for first_bar, bars, theme, roles in self.sections:
            for instrument, notes in self.lines(player, theme) if role in roles else []:
                voice = self.instruments[instrument]
                for note in (note for note in notes if note.start < bars):
                    pitch = note.pitch and note.pitch + 12 * figure.get("octave", 0)
                    start, end = (self.seconds(first_bar + note.start + later) for later in (0, note.length))
                    sound = (instrument, pitch, round(end - start, 2))
                    if sound not in tones:
                        tones[sound] = tone(voice, pitch and frequency(pitch), sound[2])
                    # Each pitch has its place, so that chords and arpeggios are wide.
                    pan = voice.get("pan", figure.get("pan", 0)) + figure.get("width", 0) * np.sin(2.4 * (pitch or 0))
                    accent = 1 if note.start * self.beats % 1 == 0 else 0.85
                    volume = note.strength * accent * (1 - UNEVENNESS * chance.random())
                    add(track, tones[sound], start + LOOSENESS_SECONDS * chance.random(), pan, volume)
        if "echo" in figure:
            echo(track, 0.75 * self.beat_seconds, figure["echo"])
        return track * np.float32(gain(figure["level"]) / strength_of(track)), figure.get("wet", 0.4)

    def play(self):
        mix, to_room = 0, 0
        for role in self.piece["band"]:
            track, wet = self.record(role)
            mix += track
            to_room += wet * track
        mix += reverberation(to_room, self.piece["room"])
        if not self.piece.get("loop", True):
            return mix
        # What rings past the end is heard at the start, so the loop has no seam.
        loop, tail = np.split(mix, [round(self.seconds(self.bars) * RATE)], axis=1)
        loop[:, : tail.shape[1]] += tail
        return loop
