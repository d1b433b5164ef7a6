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


def block_from(code, start):
    """Up to the brace that closes the one before `start`."""
    depth = 1
    for brace in re.finditer("[{}]", code[start:]):
        depth += 1 if brace[0] == "{" else -1
        if depth == 0:
            return code[start : start + brace.start()]
    return code[start:]


def borrows(parameters):
    """The parameters of a callback, as in `std::function<void(const Row&)>`, are not the coroutine's own."""
    while re.search(r"\([^()]*\)", parameters):
        parameters = re.sub(r"\([^()]*\)", "", parameters)
    return BORROWED.search(parameters)


def unsafe_coroutines(path, source):
    """A function that only hands on another's task is no coroutine, and may take what it likes."""
    code = COMMENT_OR_TEXT.sub(lambda passed: "\n" * passed[0].count("\n"), source)
    for head in [*FUNCTION.finditer(code), *LAMBDA.finditer(code)]:
        if not SUSPENSION.search(block_from(code, head.end())):
            continue
        line = code.count("\n", 0, head.start()) + 1
        if borrows(head["parameters"] or ""):
            yield f"{path}:{line}: a coroutine takes a reference or a view, which may not outlive its first wait"
        if head.groupdict().get("captures"):
            yield f"{path}:{line}: a coroutine captures, and its lambda may not outlive its first wait"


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


if __name__ == "__main__":
    unittest.main()
