"""Draws the banners of the notice board, which the game server hands out as pictures."""

from atlas import render
from command_line import output_folder
from palette import BLUE, CORAL, DUSK, GOLD, INK, NIGHT, QUIET, TEAL, TEXT, VIOLET, darker, lighter, mix

WIDTH, HEIGHT = 1200, 300
SHOWN_WIDTH = 896  # On the board. A larger picture would only cost memory, as would its copy in this size.
OUTLINE = f'stroke="{INK}" stroke-width="6" stroke-linejoin="round"'

PORTAL = f"""
    <ellipse rx="78" ry="112" fill="{TEAL}" {OUTLINE}/><ellipse rx="58" ry="90" fill="{darker(TEAL, 0.55)}"/>
    <path d="M-6 -62 C50 -50 40 58 -4 52 C-40 46 -32 -24 0 -22 C20 -20 16 20 0 18" fill="none" stroke="{lighter(TEAL)}"
          stroke-width="8" stroke-linecap="round"/>"""
GIFT = f"""
    <path d="M0 -52 C-30 -120 -90 -70 0 -52 C30 -120 90 -70 0 -52" fill="{GOLD}" {OUTLINE}/>
    <rect x="-76" y="-20" width="152" height="116" rx="14" fill="{darker(CORAL, 0.15)}" {OUTLINE}/>
    <rect x="-90" y="-54" width="180" height="48" rx="14" fill="{CORAL}" {OUTLINE}/>
    <rect x="-17" y="-54" width="34" height="150" fill="{GOLD}" {OUTLINE}/>"""
TROPHY = f"""
    <path d="M-60 -70 H-98 Q-98 0 -44 6 M60 -70 H98 Q98 0 44 6" fill="none" stroke="{darker(GOLD)}" stroke-width="14"/>
    <path d="M-66 -94 H66 Q70 20 16 34 V66 H-16 V34 Q-70 20 -66 -94Z" fill="{GOLD}" {OUTLINE}/>
    <rect x="-56" y="66" width="112" height="34" rx="10" fill="{VIOLET}" {OUTLINE}/>
    <path d="M-42 -72 Q-42 -20 -24 0" fill="none" stroke="{lighter(GOLD, 0.7)}" stroke-width="9" stroke-linecap="round"/>"""

# All players get the same picture, so below its headline each language has a line, in these typefaces.
TYPEFACES = ("KR", "KR", "JP", "TC")
BANNERS = {
    "BannerWelcome": (
        TEAL,
        PORTAL,
        "THE GATES ARE OPEN",
        "Welcome, new agents",
        "신입 요원을 환영합니다",
        "新人エージェント、ようこそ",
        "歡迎新進探員",
    ),
    "BannerCoupon": (
        CORAL,
        GIFT,
        "COUPON: GATEWARD",
        "From stage 10: Settings, gift icon, 3,000 Diamonds",
        "10스테이지부터: 설정, 선물 아이콘, 다이아 3,000개",
        "ステージ10から：設定、ギフトアイコン、ダイヤ3,000個",
        "第10關起：設定、禮物圖示、鑽石3,000個",
    ),
    "BannerRanking": (
        BLUE,
        TROPHY,
        "RANKING SEASON",
        "Ranking rewards every day and every week",
        "매일, 매주 랭킹 보상이 도착합니다",
        "毎日・毎週ランキング報酬が届きます",
        "每日、每週發放排名獎勵",
    ),
}


def skyline():
    heights = (70, 120, 90, 150, 60, 110, 135, 80, 100, 160, 75, 125, 95, 140, 65)
    return "".join(
        f'<rect x="{80 * i}" y="{HEIGHT - h}" width="72" height="{h}" rx="4"/>' for i, h in enumerate(heights)
    )


def banner(color, emblem, headline, *lines):
    below = "".join(
        f'<text x="342" y="{138 + 45 * row}" font-family="Noto Sans CJK {typeface}">{line}</text>'
        for row, (typeface, line) in enumerate(zip(TYPEFACES, lines))
    )
    return f"""<svg xmlns="http://www.w3.org/2000/svg" width="{WIDTH}" height="{HEIGHT}" font-family="Noto Sans CJK KR">
    <linearGradient id="sky"><stop stop-color="{mix(DUSK, color, 0.45)}"/><stop offset="1" stop-color="{DUSK}"/></linearGradient>
    <rect width="{WIDTH}" height="{HEIGHT}" fill="url(#sky)"/><g fill="{NIGHT}" opacity="0.55">{skyline()}</g>
    <g transform="translate(180 150)">{emblem}</g>
    <text x="340" y="84" font-size="64" font-weight="bold" fill="{TEXT}">{headline}</text>
    <g font-size="32" fill="{lighter(QUIET)}">{below}</g></svg>"""


if __name__ == "__main__":
    folder = output_folder() / "server"
    folder.mkdir()
    for name, parts in BANNERS.items():
        render(banner(*parts), SHOWN_WIDTH / WIDTH, folder / f"{name}.png")
