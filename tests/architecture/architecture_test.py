"""Names what breaks the rules of docs/architecture.md that the compiler cannot see. It needs no build."""

import re
import subprocess
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]

# They stand in this order: a file includes only its own folder and earlier ones.
FOLDERS = """
    engine/base engine/record engine/app engine/routine engine/net engine/store engine/asset engine/scene
    engine/draw engine/sound engine/motion engine/skeleton engine/widget engine/desktop
    game/game.h game/core game/data game/ui
    game/flow game/server game/account game/rooms
    game/hud game/battle game/skills game/avatar
    game/equipment game/gear game/growth game/chat game/shop game/rewards game/idle game/ranking
    game/raid game/dungeons game/town game/story game/settings
    game/startup game/scenes
    backend gallery driver programs tests bench cmake
""".split()

# The World holds the scene and steps its routines, and a pool in a canvas lays its copies out.
ALLOWED_ALL_THE_SAME = {
    ("engine/app/world.cpp", "engine/routine/scheduler.h"),
    ("engine/app/world.cpp", "engine/scene/scene.h"),
    ("engine/scene/pool.cpp", "engine/widget/rect.h"),
}

INCLUDE = re.compile(r'^#include "([^"]+)"', re.MULTILINE)
COMMENT_OR_TEXT = re.compile(r"""//[^\n]*|/\*.*?\*/|R"\(.*?\)"|"(?:\\.|[^"\\\n])*"|(?<!\w)'(?:\\.|[^'\\\n])'""", re.DOTALL)
COROUTINE_TYPE = r"\b(?:Routine|Task<[^;{}()]*>)"
PARAMETERS = r"\((?P<parameters>[^;]*?)\)"
FUNCTION = re.compile(rf"{COROUTINE_TYPE}\s+(?P<name>[\w:<>]+){PARAMETERS}\s*(?:const\s*)?(?:override\s*|final\s*)?\{{")
LAMBDA = re.compile(rf"\[(?P<captures>[^][]*)\]\s*(?:\((?P<parameters>[^;{{}}]*?)\))?\s*(?:mutable\s*)?->\s*{COROUTINE_TYPE}\s*\{{")
SUSPENSION = re.compile(r"\bco_(?:await|return|yield)\b")
RECORD = re.compile(r"\bstruct\s+\w+[^;{}()]*\{")
NO_MEMBER = re.compile(r"\s*(?:using|friend|static|struct|enum)\b|.*\(", re.DOTALL)
BORROWED = re.compile(r"&|\bstring_view\b|\bspan\b|\binitializer_list\b")


def sources(*folders):
    return sorted(path for folder in folders for path in (ROOT / folder).rglob("*") if path.suffix in (".h", ".cpp"))


def all_sources():
    return sources(*{folder.split("/")[0] for folder in FOLDERS})


def folder_of(path):
    parts = path.split("/")
    return "/".join(parts[:2]) if parts[0] in ("engine", "game") else parts[0]


def late_includes(path, source):
    if folder_of(path) not in FOLDERS:
        yield f"{path}: its folder is not in the order of FOLDERS"
        return
    for included in INCLUDE.findall(source):
        if folder_of(included) not in FOLDERS:
            yield f"{path}: {included} is in none of the folders; name it from the top of the project"
        elif FOLDERS.index(folder_of(included)) > FOLDERS.index(folder_of(path)) and (path, included) not in ALLOWED_ALL_THE_SAME:
            yield f"{path}: {included} lies in a later folder"


def without_comments_and_texts(source):
    return COMMENT_OR_TEXT.sub(lambda passed: "\n" * passed[0].count("\n"), source)


def block_from(code, start, brackets="{}"):
    """Up to the bracket that closes the one before `start`."""
    depth = 1
    for bracket in re.finditer("[" + brackets + "]", code[start:]):
        depth += 1 if bracket[0] == brackets[0] else -1
        if depth == 0:
            return code[start : start + bracket.start()]
    return code[start:]


def borrows(parameters):
    """The parameters of a callback, as in `std::function<void(const Row&)>`, are not the coroutine's own."""
    while re.search(r"\([^()]*\)", parameters):
        parameters = re.sub(r"\([^()]*\)", "", parameters)
    return BORROWED.search(parameters)


def unsafe_coroutines(path, source):
    """A function that only hands on another's task is no coroutine, and may take what it likes."""
    code = without_comments_and_texts(source)
    for head in [*FUNCTION.finditer(code), *LAMBDA.finditer(code)]:
        if not SUSPENSION.search(block_from(code, head.end())):
            continue
        line = code.count("\n", 0, head.start()) + 1
        if borrows(head["parameters"] or ""):
            yield f"{path}:{line}: a coroutine takes a reference or a view, which may not outlive its first wait"
        if head.groupdict().get("captures"):
            yield f"{path}:{line}: a coroutine captures, and its lambda may not outlive its first wait"


def members(declarations):
    for statement in declarations.split(";"):
        declared = re.sub("<.*>|(?<!=)=(?!=)[^,]*", "", statement, flags=re.DOTALL)
        if not NO_MEMBER.match(declared):
            yield from re.findall(r"(\w+)\s*(?:\[\w*\]\s*)?(?:,|$)", declared)


def forgotten_members(path, source):
    """A record stores what stands before its `FIELDS`; what is only noted on it stands after them."""
    code = without_comments_and_texts(source)
    for head in RECORD.finditer(code):
        body = block_from(code, head.end())
        inner_blocks = 1
        while inner_blocks:
            body, inner_blocks = re.subn(r"\{[^{}]*\}", ";", body)
        before, macro, after = body.partition("FIELDS(")
        stored = re.findall(r"\w+", block_from(after, 0, "()"))
        for member in members(before) if macro else []:
            if member not in stored:
                line = code.count("\n", 0, head.start()) + 1
                yield f"{path}:{line}: {member} is not stored: list it in FIELDS, or move it behind them"


def unformatted(paths):
    run = subprocess.run(["clang-format-19", "--dry-run", "--ferror-limit=1", *paths], capture_output=True, text=True, check=True)
    return [path for path in paths if f"{path}:" in run.stderr]


class ArchitectureTest(unittest.TestCase):
    def expect_none(self, complaints):
        if complaints:
            self.fail("\n" + "\n".join(complaints))

    def expect_clean(self, check, paths):
        self.expect_none([line for path in paths for line in check(str(path.relative_to(ROOT)), path.read_text())])

    def test_no_include_names_a_later_folder(self):
        self.expect_clean(late_includes, all_sources())

    def test_coroutines_own_their_arguments(self):
        self.expect_clean(unsafe_coroutines, sources("engine", "game", "backend", "gallery"))

    def test_records_store_all_that_stands_before_their_fields(self):
        self.expect_clean(forgotten_members, sources("engine", "game", "backend"))

    def test_sources_are_formatted(self):
        self.expect_none([f"clang-format-19 -i {path.relative_to(ROOT)}" for path in unformatted(all_sources())])

    def test_a_late_include_is_found(self):
        cases = [
            ("game/ui/toast.cpp", "game/server/reply.h", 1),
            ("game/hud/bar.cpp", "game/shop/store.h", 1),
            ("engine/app/world.h", "game/game.h", 1),
            ("engine/app/world.h", "engine/scene/scene.h", 1),
            ("engine/app/world.cpp", "engine/scene/scene.h", 0),
            ("engine/draw/screen.cpp", "engine/desktop/window.h", 1),
            ("game/core/dates.cpp", "../data/records.h", 1),
            ("game/misc/box.cpp", "game/core/dates.h", 1),
            ("game/hud/bar.cpp", "game/battle/player.h", 1),
            ("game/battle/player.cpp", "game/hud/bar.h", 0),
            ("game/data/stats/damage.cpp", "game/core/rand_util.h", 0),
        ]
        for path, included, count in cases:
            with self.subTest(path=path, included=included):
                self.assertEqual(len(list(late_includes(path, f'#include "{included}"\n'))), count)

    def test_an_unsafe_coroutine_is_found(self):
        cases = [
            ("Routine Hero::Chase(int steps,\n const Monster& prey) const\n{ if (steps) {} co_await Next(); }", 1),
            ("Task<Reply<Rows>> Load(std::string_view path) { co_return {}; }", 1),
            ("Task<> Pay(std::span<const Cost> costs = {}) { co_await Next(); }", 1),
            ("Start([this]() -> Routine { co_await Next(); }());", 1),
            ("Start([](Hero& hero) -> Routine { co_await Next(); }(hero));", 1),
            ("Start([](Ref<Hero> hero) -> Routine { co_await Next(); }(hero));", 0),
            ("Task<> Buy(std::function<void(const Receipt&)> settle) { co_await Next(); }", 0),
            ("Task<> Send(const Form& form) { return Post(form); /* co_await */ }\nRoutine Run() { co_return; }", 0),
        ]
        for source, count in cases:
            with self.subTest(source=source):
                self.assertEqual(len(list(unsafe_coroutines("file", source))), count)

    def test_a_forgotten_member_is_found(self):
        cases = [
            ("struct Goods { double gold = 0, coins = 0; int64_t keys{5}; FIELDS(gold) };", ["coins", "keys"]),
            ("struct Goods : Base {\n  std::map<int, int> a; // gold\n  int b[2], c;\n  FIELDS(Base<Base>(this), Keyed(b, \"a\"))\n};", ["a", "c"]),
            ("struct Shop { struct Row { int a; FIELDS(a) }; std::vector<Row> rows; FIELDS(Lenient(rows, {1}))\n int noted; };", []),
            ("struct Shop { using Row = int; static int a; int Sum() const { int b = 1; return b; } bool operator==(const Shop&) const = default; int c; FIELDS(c) };", []),
            ("struct Free { int a; };\nstruct Kept { int b; FIELDS(b) };", []),
        ]
        for source, forgotten in cases:
            with self.subTest(source=source):
                self.assertEqual([complaint.split()[1] for complaint in forgotten_members("file", source)], forgotten)


if __name__ == "__main__":
    unittest.main()
