"""The passages under the city, lined with shops."""

from palette import BLUE, CORAL, GOLD, GREEN, INK, NIGHT, TEAL, VIOLET, darker, lighter

from ..scenery import grounds, look, outdoors, pen, street
from ..scenery import motifs as m
from ..scenery.field import Field, band, every, put
from ..scenery.look import Look
from ..scenery.pen import WHITE, at, box, cord, disc, fade, faint, line, path, shaded
from ..scenery.street import LINE_GREEN, METAL


def passage(its_look, floor, wall, *parts):
    field = Field(its_look)
    border = grounds.paving("#3c4466", 4, 4, bond=0)
    field.floor(
        "f m m n", f=grounds.verge(border, floor, 62, "#6f7da3"), m=floor, n=grounds.verge(floor, border, 80, "#6f7da3")
    )
    field.backdrop(street.tiled_wall(wall), band(-20, 4, "#39436a", 4), street.ceiling(-420), *parts)
    field.foreground(street.railing(0, METAL), every(720, street.planter(), y=8, start=360, scale=0.95))
    return field


def way_sign(text, color, turn):
    """Hangs from the ceiling; its arrow is turned clockwise from straight up."""
    board = line("M-90-90V-20M90-90V-20", INK, 4) + box(-130, -30, 260, 60, 8, NIGHT) + disc(-96, 0, 23, color, 0)
    return (
        board
        + at(-96, 0, path(street.ARROW, WHITE, 0), turn=turn, scale=0.75)
        + pen.lettering(26, 11, text, 30, lighter(color))
    )


def floor_arrow(color, turn):
    return pen.centered(
        120, 70, faint(0.35, pen.squashed(0.55, at(0, 0, path(street.ARROW, color, 0), turn=turn, scale=2.4)))
    )


def transfer_passage():
    steps = "".join(
        box(-150 + 5 * i, -24 * (i + 1), 300 - 10 * i, 24, 0, shaded(lighter("#66739c", i * 0.05)), 2)
        for i in range(11)
    )
    stairs = (
        box(-170, -300, 340, 300, 6, fade(WHITE, "#39436a"))
        + steps
        + pen.mirrored(cord("M160 0V-60L104-290", METAL, 8, 3))
        + cord("M0 0V-290", METAL, 6, 3)
    )
    gate = (
        box(-24, -104, 48, 108, 10, shaded(METAL))
        + box(24, -74, 36, 30, 6, CORAL, 3)
        + box(-15, -94, 30, 20, 4, NIGHT, 0)
        + disc(0, -84, 6, GREEN, 0)
    )

    def poster(color, motif):
        return (
            box(-100, -290, 200, 150, 8, METAL)
            + box(-90, -280, 180, 130, 4, fade(lighter(color, 0.6), color), 0)
            + at(0, -215, motif, scale=1.2)
        )

    field = passage(
        Look(look.STRIP_LIT),
        grounds.paving("#56607c", 2, 3, bond=0),
        "#8c9ab8",
        band(-128, -108, LINE_GREEN) + band(-104, -84, "#3a62c8") + every(960, stairs),
        put(poster(CORAL, m.shirt()), -350, 1310)
        + put(poster(TEAL, m.gift(CORAL, GOLD)), 350, -1310)
        + put(poster(GOLD, m.sword()), 610)
        + put(poster(VIOLET, m.trophy()), -610),
        put(gate, *range(-680, -280, 96), *range(290, 700, 96), y=36),
        put(way_sign("1호선 환승", BLUE, 0), 0, y=-350)
        + put(way_sign("신도림", LINE_GREEN, 270), -960, y=-350)
        + put(way_sign("2호선", LINE_GREEN, 90), 960, y=-350),
    )
    field.lay("right", floor_arrow(GREEN, 90), field.along(0.1, 2.4))
    field.lay("left", floor_arrow(BLUE, 270), field.along(-1.3, 2.4, 1.2))
    return field


def arcade():
    shops = (
        street.shop("양복점", BLUE, m.shirt(), m.shirt(BLUE), m.shirt(GOLD)),
        street.shop("시계", CORAL, street.clock(42), street.clock(36, METAL)),
        street.shop("헌책방", GREEN, m.book(CORAL, ""), m.book(BLUE, ""), m.book(GOLD, "")),
        street.shop("트로피", VIOLET, m.trophy(), m.shield(), m.gold_coin()),
    )
    sale = path(pen.star(10, 54, 40), GOLD) + pen.lettering(0, 10, "50%", 28, m.RED)
    pennants = every(60, *(path("M-24 0H24L0 44Z", color, 3) for color in (CORAL, GOLD, TEAL, m.PINK)), y=-404)
    field = passage(
        Look(look.LAMPLIT),
        grounds.checkers("#3c5c70", "#476a7e"),
        "#5c5470",
        every(360, *shops) + band(-407, -403, INK) + pennants,
        put(street.neon_sign("을지로 지하상가", GOLD), 0, y=-316)
        + put(street.neon_sign("SALE", m.PINK), -720, y=-316)
        + put(street.neon_sign("OPEN", TEAL), 720, y=-316)
        + put(street.clock(40), 1440, y=-316),
        put(street.signpost(sale, 110), -540, 180, 900, y=40) + put(m.gift(TEAL, GOLD), -180, 540, -900, 1260, y=4),
    )
    sticker = faint(0.4, pen.squashed(0.45, at(0, 0, sale, scale=2.2)))
    field.lay("sale", pen.centered(260, 120, sticker), field.along(-1.2, 7.2, 3))
    coin = faint(0.3, at(0, 0, m.gold_coin(), scale=3))
    field.lay("coin", grounds.emblem("#3c5c70", "#7a94a0", coin, radius=230), field.along(-0.3, 14.4))
    field.light(GOLD, *range(-1440, 1440, 360))
    return field


def maze():
    def flowers(color):
        return path("M-30-44H30L22 2H-22Z", shaded(METAL), 3) + put(outdoors.bush(color), 0, y=-34, scale=0.62)

    def corridor(color):
        """Leads away between lit shop windows, only to fork again."""
        side = path("M130 0L44-104V-196L130-290Z", darker(color, 0.45), 3)
        windows = path("M118-56L92-80V-200L118-220ZM80-92L58-110V-176L80-192Z", fade(m.PAPER, color), 2)
        ground = path("M-130 0L-44-104H44L130 0Z", fade("#6a6498", "#3c4466"), 3)
        tubes = line("M-50-262H50M-34-234H34M-22-212H22", WHITE, 6)
        fork = box(-44, -196, 88, 92, 0, color, 3) + pen.mirrored(
            at(20, -156, path(street.ARROW, WHITE, 0), turn=90, scale=0.7)
        )
        return (
            box(-142, -302, 284, 302, 6, shaded(METAL))
            + box(-130, -290, 260, 290, 0, darker(color, 0.7))
            + ground
            + tubes
            + pen.mirrored(side, windows)
            + fork
        )

    turns = (
        ("출구", GOLD, 90),
        ("출구?", CORAL, 270),
        ("터미널", TEAL, 180),
        ("꽃시장", m.PINK, 45),
        ("여기 아님", VIOLET, 315),
        ("출구", GREEN, 180),
    )
    signs = [at(0, 0, way_sign(*turn), turn=(-5, 4, 0)[i % 3]) for i, turn in enumerate(turns)]
    winding = line("M0 30H70V90H30V170H120V120H170V70H120V30H200M170 170H200M0 170H0", "#54507c", 14)
    field = passage(
        Look(look.NEON),
        grounds.marked(grounds.asphalt("#46446c"), winding),
        "#5a5490",
        every(480, corridor(TEAL), corridor(VIOLET), corridor(m.ORANGE)),
        every(480, *signs, y=-345) + every(480, *reversed(signs), y=-220, start=240, scale=0.7),
        every(
            480,
            *(
                put(flowers(a), -50) + put(flowers(b), 50)
                for a, b in ((m.PINK, GOLD), (CORAL, WHITE), (VIOLET, m.PINK))
            ),
            y=34,
            start=240
        ),
    )
    field.lay("back", floor_arrow(GOLD, 220), field.along(-0.2, 5.5, 2))
    field.lay("forth", floor_arrow(TEAL, 70), field.along(-1.2, 4.7, -2))
    return field


PLACES = {5: transfer_passage, 14: arcade, 17: maze}
