"""Finds the texts that code, layouts and tables say to the player. Each is a key of the sheets in texts/."""

import csv
import json
import re
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]

KOREAN = re.compile("[가-힣ㄱ-ㆎ]")
TERM = re.compile(r"System/\w+$")
ENGLISH_SENTENCE = re.compile(r"[A-Z][a-z]+ [a-z]+ ")

STRING = r'"((?:\\.|[^"\\\n])*)"'
# What only looks as if it held a string comes first, so that it is passed over whole.
CODE_TOKEN = re.compile(
    rf"""//[^\n]* | /\*.*?\*/ | '(?:\\.|[^'\\\n])' | R"\(.*?\)"
       | (?:(?P<callee>\w+)\(\s*)? (?P<strings>(?:{STRING}\s*)+)""",
    re.VERBOSE | re.DOTALL,
)
NEVER_TRANSLATING = {"Raw", "LogInfo", "LogWarning", "LogError", "DataError"}
NAMES_IN_JSON = {"nick", "name"}


def unescape(cell):
    return cell.replace("\\r", "\r").replace("\\n", "\n")


def escape(text):
    return text.replace("\r", "\\r").replace("\n", "\\n")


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


def missing_from(known):
    """The keys that none of these is, each with the file that says it."""
    known = known | sound_ids()
    return sorted({(str(file), key) for file, key in all_keys() if known.isdisjoint(spellings(key))})
