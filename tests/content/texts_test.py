"""Names every text of the code, the tables and the layouts that a player could meet untranslated, and those that tell
other odds or rewards than the tables. It needs no build."""

import json
import re
import sys
import unittest
from collections import defaultdict
from pathlib import Path
from tempfile import TemporaryDirectory
from unittest.mock import ANY, patch

ROOT = Path(__file__).resolve().parents[2]
sys.dont_write_bytecode = True
sys.path.insert(0, str(ROOT / "content" / "tools"))

import texts
from tables import rows_of
from text_keys import KOREAN, TERM, keys_in_code, keys_in_json, missing_from
from texts import LANGUAGES, read_rows

PLACEHOLDER = re.compile(r"\{(\d+)")
NUMBER = re.compile(r"\d[\d,]*(?:\.\d+)?")


def faults_of(row):
    # A row that is its key in every language is meant so: the name of a language, say.
    if all(row[language] == row["key"] for language in LANGUAGES):
        return
    for language in LANGUAGES:
        text = row[language]
        if not text or text.startswith(f"[{language}]") or TERM.match(text) or (language != "kr" and KOREAN.search(text)):
            yield f"{language} is not translated"
        elif set(PLACEHOLDER.findall(text)) != set(PLACEHOLDER.findall(row["kr"])):
            yield f"{language} has other placeholders"


def numbers_in(text):
    return [float(number.replace(",", "")) for number in NUMBER.findall(text)]


def numbers_of_tables():
    """What the tables say of odds and rewards, by the key of each text that repeats it."""
    odds = defaultdict(list)
    for outcome in rows_of("ManufactureRateInfoData.csv"):
        count, rate = int(outcome["goodsCount"]), int(outcome["rateValue"])
        odds[outcome["code"]] += [count, rate] if count > 1 else [rate]
    told = {recipe["toolTip"]: odds[recipe["goodsType"]] for recipe in rows_of("ManufactureInfoData.csv")}

    bands = []
    for band in rows_of("RaidRankingDropInfoData.csv"):
        ranks = {int(band["rankValueMin"]), int(band["rankValueMax"])}
        bands.append([*sorted(ranks), int(band["addDroprate"])])
    bands += json.loads((ROOT / "content/server/Rankings.json").read_text(encoding="utf-8"))["defenseBands"]
    help_texts = keys_in_code((ROOT / "game/ranking/ranking_page.cpp").read_text(encoding="utf-8"))
    lines = [text for text in help_texts if re.search(r"\d.*: .*\d", text)]
    return told | dict(zip(lines, bands, strict=True))


class Texts(unittest.TestCase):
    def assert_none(self, faults):
        self.assertFalse(bool(faults), "".join(f"\n{fault}" for fault in faults))

    def test_every_key_has_a_row(self):
        self.assert_none([f"{file}: {key!r}" for file, key in missing_from({row["key"] for row in read_rows()})])

    def test_no_key_has_two_rows(self):
        sheets = defaultdict(list)
        for row in read_rows():
            sheets[row["key"]].append(row["file"])
        self.assert_none([f"{key!r} is in {' and '.join(files)}" for key, files in sheets.items() if len(files) > 1])

    def test_every_row_is_whole(self):
        self.assert_none([f"{r['file']}: {r['key']!r}: {fault}" for r in read_rows() for fault in faults_of(r)])

    def test_odds_and_rewards_are_those_of_the_tables(self):
        told = numbers_of_tables()
        texts_of = {row["key"]: [row[language] for language in LANGUAGES] for row in read_rows()}
        faults = [
            f"{text!r}: the tables say {numbers}"
            for key, numbers in told.items()
            for text in texts_of.get(key, [])
            if numbers_in(text) != numbers
        ]
        self.assert_none(faults)

    def test_what_is_missing_can_be_entered_with_stand_ins(self):
        with TemporaryDirectory() as folder, patch("texts.SHEETS", Path(folder)):
            sheet = Path(folder, "title.csv")
            sheet.write_text("key,en,jp,cntw,kr\n확인,OK,,確認\n", encoding="utf-8")
            with patch("texts.missing_from", lambda known: [("a.cpp", "하나\n둘, 셋"), ("b.cpp", "하나\n둘, 셋")]):
                texts.add_missing("title")
            self.assertEqual([list(faults_of(row)) for row in read_rows()], [["jp is not translated"], ANY])
            self.assertEqual(read_rows()[1]["kr"], "하나\n둘, 셋")
            self.assertEqual(read_rows()[1]["en"], "[en]하나\n둘, 셋")

    def test_keys_are_told_from_other_strings(self):
        source = r"""
            Show(Tr("하나\r\n"
                    "\"둘\""), '"', {"셋"}, Raw("이름"), "http://host", Tr("System/Sys_Blocked")); // "주석"
            LogInfo("기록 {}", "plain"); Tr("Lv.{0}"); Tr("Server maintenance is on.");
        """
        expected = ['하나\r\n"둘"', "셋", "System/Sys_Blocked", "Server maintenance is on."]
        self.assertEqual(list(keys_in_code(source)), expected)
        self.assertEqual(keys_in_json('[{"nick": "이름", "Label": {"text": "넷"}, "options": ["다섯"]}]'), ["넷", "다섯"])


if __name__ == "__main__":
    unittest.main()
