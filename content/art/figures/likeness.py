"""Makes sure that no two items of a kind look alike to someone who sees no colours, on a small screen."""

import itertools
import struct
import subprocess
import sys
import zlib

SIZE = 40
CARD = "#505050"
CLEAR_CONTRAST = 40  # Of 255.
LEAST_DIFFERENCE = 0.07  # The share of a picture in which two must contrast clearly.


def paeth(left, above, corner):
    guess = left + above - corner
    return min((left, above, corner), key=lambda value: abs(guess - value))


PREDICTORS = [
    lambda left, above, corner: 0,
    lambda left, above, corner: left,
    lambda left, above, corner: above,
    lambda left, above, corner: (left + above) // 2,
    paeth,
]


def red_channel(png):
    """Of a PNG file with eight bits a channel."""
    width, _, _, color_type = struct.unpack(">IIBB", png[16:26])
    channels, data, offset = {2: 3, 6: 4}[color_type], b"", 8
    while offset < len(png):
        length, kind = struct.unpack(">I4s", png[offset : offset + 8])
        data += png[offset + 8 : offset + 8 + length] if kind == b"IDAT" else b""
        offset += length + 12

    raw, stride, above, pixels = zlib.decompress(data), 1 + width * channels, [0] * (width + 1), []
    for start in range(0, len(raw), stride):
        predict, row = PREDICTORS[raw[start]], [0]
        for x, value in enumerate(raw[start + 1 : start + stride : channels]):
            row.append((value + predict(row[x], above[x + 1], above[x])) % 256)
        pixels += row[1:]
        above = row
    return pixels


def in_grey(drawings):
    cells = "".join(
        f'<svg y="{i * SIZE}" width="{SIZE}" height="{SIZE}" viewBox="0 0 {d.width} {d.height}">{d.svg}</svg>'
        for i, d in enumerate(drawings)
    )
    svg = (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{SIZE}" height="{SIZE * len(drawings)}">'
        '<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter>'
        f'<rect width="100%" height="100%" fill="{CARD}"/><g filter="url(#grey)">{cells}</g></svg>'
    )
    pixels = red_channel(subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True, check=True).stdout)
    return [pixels[start : start + SIZE**2] for start in range(0, len(pixels), SIZE**2)]


def differences(pictures):
    greys = dict(zip(pictures, in_grey(pictures.values())))
    for one, other in itertools.combinations(greys, 2):
        yield sum(abs(a - b) >= CLEAR_CONTRAST for a, b in zip(greys[one], greys[other])) / SIZE**2, one, other


def require_unlike(pictures, least=LEAST_DIFFERENCE):
    """Ends the build if some are too much alike."""
    alike = [
        f"{one} and {other} differ in only {share:.1%} of their pictures"
        for share, one, other in differences(pictures)
        if share < least
    ]
    if alike:
        sys.exit("\n".join(alike))
