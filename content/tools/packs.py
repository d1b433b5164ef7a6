"""Sorts the content into one tar file a label and writes the manifest with their sizes and hashes.

packs.json gives each label its patterns. They are matched against paths below content/ and below the folder of made
files; the first label that matches takes the file. The game finds a file by its name alone, so names are unique.
"""

import fnmatch
import hashlib
import io
import json
import sys
import tarfile
from pathlib import Path

from command_line import paths

CONTENT = Path(__file__).resolve().parent.parent
FORMAT = 1  # Raised when a game that is already out could no longer read the manifest or the packs.
NEVER_SERVED = {"builtin", "server", "gallery"}


def sort_files(patterns, roots):
    packs = {label: [] for label in patterns}
    seen = {}
    for root in roots:
        for file in sorted(path for path in root.rglob("*") if path.is_file()):
            place = file.relative_to(root).as_posix()
            labels = [label for label, globs in patterns.items() if any(fnmatch.fnmatch(place, g) for g in globs)]
            if not labels:
                continue
            if file.name in seen:
                sys.exit(f"{place}: the name is taken by {seen[file.name]}")
            seen[file.name] = place
            packs[labels[0]].append(file)
    return packs


def archive(files):
    """The same files always give the same bytes, so that an unchanged pack is not downloaded again."""
    buffer = io.BytesIO()
    with tarfile.open(fileobj=buffer, mode="w", format=tarfile.USTAR_FORMAT, encoding="utf-8") as tar:
        for file in files:
            entry = tarfile.TarInfo(file.name)
            entry.size = file.stat().st_size
            with file.open("rb") as stream:
                tar.addfile(entry, stream)
    return buffer.getvalue()


def main(made, out):
    out.mkdir(parents=True, exist_ok=True)
    patterns = json.loads((CONTENT / "packs.json").read_text(encoding="utf-8"))
    manifest = []
    for label, files in sort_files(patterns, [CONTENT, made]).items():
        data = archive(files)
        # A running game has the old file mapped into its memory: replace the file, never write into it.
        (out / "next").write_bytes(data)
        (out / "next").replace(out / f"{label}.tar")
        if label not in NEVER_SERVED:
            manifest.append({"label": label, "size": len(data), "sha256": hashlib.sha256(data).hexdigest()})
    (out / "manifest.json").write_text(json.dumps({"format": FORMAT, "packs": manifest}, indent=2))


if __name__ == "__main__":
    main(*paths("made", "packs"))
