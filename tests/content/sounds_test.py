"""Nobody listens to a build, so its checks must notice what an ear would."""

import sys
import unittest
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "content" / "tools"))

import loudness
from band import Band
from score import Key, RecipeError, Theme
from synthesiser import RATE, render_effect


def beep(kind="hit", **voice):
    return loudness.levelled(render_effect({"voices": [{"pitch": 880, "length": 0.2} | voice]}, {}), kind)


def drone(seconds, right_hertz=660):
    time = np.arange(round(seconds * RATE)) / RATE
    return loudness.levelled(np.cos(2 * np.pi * np.outer([440, right_hertz], time)), "music")


class SoundsTest(unittest.TestCase):
    def test_each_fault_is_named_and_a_good_sound_has_none(self):
        cases = [
            (beep(), "hit", ""),
            (beep() / 2, "hit", "lies at -31.0 dB"),
            (beep(pitch=200), "hit", "on a small speaker"),
            (beep("fanfare", length=0.004, attack=0.0002, wave="noise"), "fanfare", "peaks at"),
            (beep()[:, : RATE // 10 + 9], "hit", "ends with a click"),
            (drone(60), "music", ""),
            (drone(60.001), "music", "clicks where it loops"),
            (drone(30), "music", "lasts only 30"),
            (drone(60, right_hertz=440), "music", "mono"),
        ]
        for track, kind, fault in cases:
            with self.subTest(fault):
                found = "; ".join(loudness.faults_of(track, kind, loops=kind == "music"))
                self.assertIn(fault, found)
                self.assertEqual(bool(found), bool(fault), found)

    def test_a_slightly_changed_copy_is_no_sound_of_its_own(self):
        effects = {"beep": beep(), "copy": beep("swing", pitch=890, length=0.22), "hiss": beep(wave="noise")}
        self.assertEqual(loudness.alike(effects), [("beep", "copy")])

    def test_a_tune_may_pass_a_foreign_note_but_not_dwell_on_it(self):
        def theme(chords, bar):
            return Theme({"chords": chords, "tune": [bar]}, Key("a4 minor"), 4)

        self.assertEqual([note.pitch for note in theme("V", "5, 1 #7, 2'").tune], [64, 69, 68, 83])
        for chords, bar in [("V", "7 - 5 -"), ("i", "5 - 6 -"), ("i,V", "1 - 1 -"), ("i", "1 3 5"), ("i i", "1 - - -")]:
            with self.subTest(bar), self.assertRaises(RecipeError):
                theme(chords, bar)

    def test_a_loop_has_its_notes_in_time_and_its_last_rings_into_its_start(self):
        piece = {"key": "a4 minor", "tempo": 30, "room": 0.1, "band": {"lead": "whistle tune"}, "form": ["A: lead"]}
        piece["themes"] = {"A": {"chords": "i", "tune": [". 1 5 1'"]}}
        loop = Band(piece, {"whistle": {"ring": 0.3}}, {"tune": {"follows": "tune", "level": 0}}).play()
        hertz = [np.abs(np.fft.rfft(beat[:RATE])).argmax() for beat in loop[0].reshape(4, 2 * RATE)]
        self.assertEqual(hertz, [880, 440, 659, 880])


if __name__ == "__main__":
    unittest.main()
