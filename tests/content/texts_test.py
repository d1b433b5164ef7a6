"""Names every text of the code, the tables and the layouts that a player could meet untranslated. It needs no build."""

import csv
import json
import re
import sys
import unittest
from collections import defaultdict
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
sys.dont_write_bytecode = True
sys.path.insert(0, str(ROOT / "content" / "tools"))

from texts import LANGUAGES, read_rows, unescape

KOREAN = re.compile("[가-힣ㄱ-ㆎ]")
TERM = re.compile(r"System/\w+$")
ENGLISH_SENTENCE = re.compile(r"[A-Z][a-z]+ [a-z]+ ")
PLACEHOLDER = re.compile(r"\{(\d+)")

STRING = r'"((?:\\.|[^"\\\n])*)"'
# What only looks as if it held a string comes first, so that it is passed over whole.
CODE_TOKEN = re.compile(
    rf"""//[^\n]* | /\*.*?\*/ | '(?:\\.|[^'\\\n])' | R"\(.*?\)"
       | (?:(?P<callee>\w+)\(\s*)? (?P<strings>(?:{STRING}\s*)+)""",
    re.VERBOSE | re.DOTALL,
)
NEVER_TRANSLATING = {"Raw", "LogInfo", "LogWarning", "LogError", "DataError"}
NAMES_IN_JSON = {"nick", "name"}


def is_key(text):
    return KOREAN.search(text) or TERM.match(text)


def keys_in_code(source):
    for token in CODE_TOKEN.finditer(source):
        text = unescape("".join(re.findall(STRING, token["strings"] or ""))).replace('\\"', '"')
        if token["callee"] in NEVER_TRANSLATING:
            continue
        if is_key(text) or (token["callee"] == "Tr" and ENGLISH_SENTENCE.match(text)):
            yield text


def keys_in_json(source):
    def walk(value):
        if isinstance(value, dict):
            value = [member for name, member in value.items() if name not in NAMES_IN_JSON]
        if isinstance(value, list):
            return [key for member in value for key in walk(member)]
        return [value] if isinstance(value, str) and is_key(value) else []

    return walk(json.loads(source))


def keys_in_table(source):
    lines = [line for line in source.splitlines(keepends=True) if not line.startswith("# ")]
    return [cell for cells in csv.reader(lines) for cell in cells if is_key(cell)]


PLACES = {
    keys_in_code: ["game/**/*.cpp", "game/**/*.h", "backend/**/*.cpp", "backend/**/*.h", "gallery/**/*.cpp"],
    keys_in_json: [f"content/{folder}/**/*.json" for folder in ("layouts", "templates", "theme", "server", "gallery")],
    keys_in_table: ["content/tables/*.csv"],
}


def all_keys():
    for collect, patterns in PLACES.items():
        for file in sorted(file for pattern in patterns for file in ROOT.glob(pattern)):
            for key in collect(file.read_text(encoding="utf-8")):
                yield file.relative_to(ROOT), key


def sound_ids():
    books = [json.loads(file.read_text(encoding="utf-8")) for file in ROOT.glob("content/sounds/effects/*.json")]
    pieces = [json.loads(file.read_text(encoding="utf-8")) for file in ROOT.glob("content/sounds/music/*.json")]
    effects = {recipe["id"] for book in books for recipe in book.values()}
    return effects | {music for piece in pieces for music in piece.get("ids", [])}


def spellings(text):
    """Those that the game tries, in its order."""
    return text, text.strip(), re.sub("\r\n?", "\n", text.strip())


def faults_of(row):
    # A row that is its key in every language is meant so: the name of a language, say.
    if all(row[language] == row["key"] for language in LANGUAGES):
        return
    for language in LANGUAGES:
        text = row[language]
        if not text or TERM.match(text) or (language != "kr" and KOREAN.search(text)):
            yield f"{language} is not translated"
        elif set(PLACEHOLDER.findall(text)) != set(PLACEHOLDER.findall(row["kr"])):
            yield f"{language} has other placeholders"


class Texts(unittest.TestCase):
    def assert_none(self, faults):
        self.assertFalse(bool(faults), "".join(f"\n{fault}" for fault in faults))

    def test_every_key_has_a_row(self):
        known = {row["key"] for row in read_rows()} | sound_ids()
        self.assert_none(sorted({f"{file}: {key!r}" for file, key in all_keys() if known.isdisjoint(spellings(key))}))

    def test_no_key_has_two_rows(self):
        sheets = defaultdict(list)
        for row in read_rows():
            sheets[row["key"]].append(row["file"])
        self.assert_none([f"{key!r} is in {' and '.join(files)}" for key, files in sheets.items() if len(files) > 1])

    def test_every_row_is_whole(self):
        self.assert_none([f"{r['file']}: {r['key']!r}: {fault}" for r in read_rows() for fault in faults_of(r)])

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
