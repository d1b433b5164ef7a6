"""Runs a step of the build, and writes down all files of this folder that it reads, so that an edit of any repeats it.

    step.py NAME FOLDER DONE_FILE    runs tools/NAME.py FOLDER, and writes DONE_FILE.d
"""

import os
import runpy
import sys
from pathlib import Path

CONTENT = Path(__file__).resolve().parent.parent
step, folder, done_file = sys.argv[1:]
read = set()


def note(event, arguments):
    if event == "open":
        read.add(str(arguments[0]))


sys.addaudithook(note)
sys.pycache_prefix = os.devnull  # Compiled copies would be read in place of the sources.
sys.argv = [step, folder]
runpy.run_path(str(CONTENT / "tools" / f"{step}.py"), run_name="__main__")
sources = sorted(file.replace(" ", "\\ ") for file in read if file.startswith(f"{CONTENT}/"))
Path(f"{done_file}.d").write_text(f"{done_file}: {' '.join(sources)}\n", encoding="utf-8")
