"""Keeps what is slow to make under the hash of all that it is made from, so a build makes again only what changed.

The cache lies in the user's cache folder, or where GATEWARD_CACHE says, and may be deleted at any time.
"""

import contextlib
import hashlib
import os
import tempfile
from pathlib import Path

USER_CACHE = Path(os.environ.get("XDG_CACHE_HOME") or Path.home() / ".cache")
CACHE = Path(os.environ.get("GATEWARD_CACHE") or USER_CACHE / "gateward")
CHECKSUM_LENGTH = hashlib.sha256().digest_size


def cached(shelf, source, make):
    """The bytes that `make()` gives for the text `source`. A build also works with a damaged cache, or none."""
    file = CACHE / shelf / hashlib.sha256(source.encode()).hexdigest()
    with contextlib.suppress(OSError):
        kept = file.read_bytes()
        if hashlib.sha256(data := kept[CHECKSUM_LENGTH:]).digest() == kept[:CHECKSUM_LENGTH]:
            return data
    data = make()
    # Other builds read the cache meanwhile, so a file appears whole or not at all.
    with contextlib.suppress(OSError):
        file.parent.mkdir(parents=True, exist_ok=True)
        with tempfile.NamedTemporaryFile(dir=file.parent, delete=False) as unfinished:
            unfinished.write(hashlib.sha256(data).digest() + data)
        os.replace(unfinished.name, file)
    return data
