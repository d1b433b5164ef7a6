"""What the scripts in this folder are told. Each answers --help with the words at its top."""

import sys
from argparse import ArgumentParser, RawDescriptionHelpFormatter
from pathlib import Path


def paths(*names):
    """One for each name; none if it is missing and its name is in brackets."""
    parser = ArgumentParser(description=sys.modules["__main__"].__doc__, formatter_class=RawDescriptionHelpFormatter)
    for name in names:
        parser.add_argument(name.strip("[]"), type=Path, nargs="?" if name.startswith("[") else None)
    return vars(parser.parse_args()).values()


def output_folder():
    return next(iter(paths("folder")))
