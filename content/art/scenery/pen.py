"""Shapes in the game's manner, as SVG text: flat colour or one soft gradient, a dark outline, round corners."""

import math
import re

from atlas import Drawing, write_atlas
from palette import INK, darker, lighter

WHITE = "#ffffff"
OUTLINE = 4
ARC_POINTS = 28
AURA = ((0, "ff"), (0.35, "a0"), (0.7, "30"), (1, "00"))  # the alpha from its middle to its rim
FONT = 'font-family="Noto Sans CJK KR" font-weight="bold" text-anchor="middle"'
ROUND = 'stroke-linejoin="round" stroke-linecap="round"'


def fade(top, bottom):
    """A fill that runs from one colour down to another. Like `aura`, it spells out in its name how it is defined."""
    return f"url(#fade-{top[1:]}-{bottom[1:]})"


def aura(color):
    """A fill that thins out from the middle."""
    return f"url(#aura-{color[1:]})"


def shaded(color):
    return fade(lighter(color, 0.25), darker(color, 0.14))


def define_fills(svg):
    def stops(*pairs):
        return "".join(f'<stop offset="{offset}" stop-color="#{color}"/>' for offset, color in pairs)

    fades = (
        f'<linearGradient id="fade-{top}-{bottom}" x2="0" y2="1">{stops((0, top), (1, bottom))}</linearGradient>'
        for top, bottom in sorted(set(re.findall(r"#fade-(\w+)-(\w+)", svg)))
    )
    auras = (
        f'<radialGradient id="aura-{color}">{stops(*((offset, color + alpha) for offset, alpha in AURA))}'
        "</radialGradient>"
        for color in sorted(set(re.findall(r"#aura-(\w+)", svg)))
    )
    return "".join([*fades, *auras])


def publish(folder, atlas, drawings):
    write_atlas(folder, atlas, drawings, define_fills("".join(drawing.svg for drawing in drawings.values())))


def _paint(fill, outline):
    return f'fill="{fill}"' + (f' stroke="{INK}" stroke-width="{outline}" {ROUND}' if outline else "")


def path(d, fill, outline=OUTLINE):
    return f'<path d="{d}" fill-rule="evenodd" {_paint(fill, outline)}/>'


def box(x, y, width, height, radius, fill, outline=OUTLINE):
    return f'<rect x="{x:g}" y="{y:g}" width="{width:g}" height="{height:g}" rx="{radius}" {_paint(fill, outline)}/>'


def oval(x, y, rx, ry, fill, outline=OUTLINE):
    return f'<ellipse cx="{x:g}" cy="{y:g}" rx="{rx:g}" ry="{ry:g}" {_paint(fill, outline)}/>'


def disc(x, y, radius, fill, outline=OUTLINE):
    return oval(x, y, radius, radius, fill, outline)


def line(d, color=INK, width=OUTLINE):
    return f'<path d="{d}" fill="none" stroke="{color}" stroke-width="{width}" {ROUND}/>'


def cord(d, color, width, outline=OUTLINE):
    """A thick line with an outline."""
    return line(d, INK, width + 2 * outline) + line(d, color, width)


def shine(d, width=4):
    return line(d, WHITE + "b0", width)


def lettering(x, y, text, size, color):
    return f'<text x="{x}" y="{y}" {FONT} font-size="{size}" fill="{color}">{text}</text>'


def glow(x, y, rx, ry, color, opacity=1):
    return oval(x, y, rx, ry, aura(color), 0).replace("/>", f' fill-opacity="{opacity:g}"/>')


def faint(opacity, *parts):
    return f'<g opacity="{opacity:g}">{"".join(parts)}</g>'


def at(x, y, *parts, turn=0, scale=1, flip=False):
    """Puts the origin of the parts at a point. `turn` is clockwise, in degrees."""
    transform = f"translate({x:g} {y:g}) rotate({turn:g}) scale({-scale if flip else scale:g} {scale:g})"
    return f'<g transform="{transform}">{"".join(parts)}</g>'


def squashed(share, *parts):
    """Lays the parts flat on the ground."""
    return f'<g transform="scale(1 {share})">{"".join(parts)}</g>'


def around(count, *parts, start=0):
    return "".join(at(0, 0, *parts, turn=start + 360 * i / count) for i in range(count))


def mirrored(*parts):
    return "".join(parts) + at(0, 0, *parts, flip=True)


def polar(radius, degrees):
    """Clockwise from twelve o'clock."""
    return radius * math.sin(math.radians(degrees)), -radius * math.cos(math.radians(degrees))


def polygon(points):
    return "M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"


def star(points, outer, inner):
    return polygon(polar(inner if i % 2 else outer, 180 * i / points) for i in range(2 * points))


def circle(radius):
    return f"M0 {-radius}a{radius} {radius} 0 1 0 .01 0Z"


def twinkle(radius):
    bends = ((*polar(radius * 0.2, turn - 45), *polar(radius, turn)) for turn in (90, 180, 270, 360))
    return f"M0 {-radius}" + "".join("Q{:.1f} {:.1f} {:.1f} {:.1f}".format(*bend) for bend in bends)


def crescent(rx, ry, tail, head, thickness, fill):
    """Inside an oval, from one angle to another, fullest near its head."""
    outer, inner = [], []
    for share in (step / ARC_POINTS for step in range(ARC_POINTS + 1)):
        x, y = polar(1, tail + (head - tail) * share)
        depth = 1 - thickness * math.sin(math.pi * share**1.4)
        outer.append((x * rx, y * ry))
        inner.append((x * rx * depth, y * ry * depth))
    return path(polygon(outer + inner[::-1]), fill, 0)


def centered(width, height, *parts):
    """A drawing whose parts are laid out around its middle."""
    return Drawing(width, height, at(width / 2, height / 2, *parts))


def icon(size, *parts):
    """Icons are all drawn from -50 to 50, whatever their size."""
    return centered(size, size, at(0, 0, *parts, scale=size / 100))
