/*
 * Builds chat lines as strings with colour tags, and turns such strings into coloured text.
 * PlayerLine and RaidLine share Labelled, which puts rank and name into one tag pair and the words
 * after it; the other builders wrap the whole line in one colour. ChatText has BalancedTags find
 * the pairs and leaves everything else as letters. PreviewOf and SpokenPartOf rely on the same
 * layout.
 */
#include "game/chat/chat_lines.h"

#include "engine/app/utf8.h"
#include "game/chat/chat_wire.h"
#include "game/core/plain_text.h"

namespace game {
namespace {

constexpr std::string_view SystemColor = "#FFFD0E";
constexpr std::string_view ItemColor = "#ff31f5";
constexpr std::string_view UnrankedColor = "#00FF17";
/// Each colour with the last rank that has it.
constexpr std::pair<int64_t, std::string_view> RankColors[] = {
    {0, UnrankedColor}, {10, "#FF2549"},  {20, "#C691FF"},   {50, "#37C9FF"},
    {100, "#00FFD5"},   {300, "#FAFF5D"}, {1000, "#C6C6C6"}, {3000, "#8FA688"},
};

constexpr size_t LongestPreview = 60;
constexpr size_t LongestPreviewInOneColor = 69;
constexpr std::string_view Dots = "...";

constexpr std::string_view Opening = "<color=";
constexpr std::string_view Closing = "</color>";
// 15 letters. OpenedColor wants the closing bracket exactly at the end of these, which is what
// turns away a colour with an alpha.
constexpr size_t OpeningLength = std::string_view("<color=#rrggbb>").size();

std::string InColor(std::string_view color, std::string_view text)
{
    return fmt::format("{}{}>{}{}", Opening, color, text, Closing);
}

std::string Labelled(const ChatRanks& ranks, std::string_view rank, std::string_view nick, std::string_view text)
{
    // In a week whose day is still below 1 the rank is withheld, even a good one. Otherwise rank 5
    // shows with a chatRankView of 10, while rank 500 needs a score and a week of at least 1.
    const bool isBeingTallied = ranks.week >= 1 && ranks.day < 1;
    const bool showsRank = !isBeingTallied && ((ranks.myRank >= 1 && ranks.myRank <= ranks.chatRankView) ||
                                               (ranks.week >= 1 && ranks.hasScore));
    const std::string label = showsRank        ? std::string(rank)
                              : isBeingTallied ? Tr("집계중").ToString()
                                               : Tr("뉴비").ToString();
    const std::string_view color = showsRank ? GetRankColorCode(ranks.myRank) : UnrankedColor;
    return InColor(color, fmt::format("[{}] {} :", label, nick)) + " " + GameUtil::StripHTML(text);
}

/// Of the tag that the text begins with. One with an alpha is none, so that nobody writes invisibly.
std::optional<Color> OpenedColor(std::string_view text)
{
    if (!text.starts_with(Opening) || text.size() < OpeningLength || text[OpeningLength - 1] != '>')
        return std::nullopt;
    return Color::Parse(text.substr(Opening.size(), OpeningLength - Opening.size() - 1));
}

/// Where those colour tags begin that have a partner, in their order.
std::vector<size_t> BalancedTags(std::string_view line)
{
    std::vector<size_t> balanced;
    std::vector<size_t> open;
    for (size_t at = line.find('<'); at != line.npos; at = line.find('<', at + 1)) {
        if (OpenedColor(line.substr(at))) {
            open.push_back(at);
        } else if (line.substr(at).starts_with(Closing) && !open.empty()) {
            // A closing tag takes the nearest open one as its partner. Of two openings before a
            // single closing, the first stays out of the list and is shown as letters.
            balanced.insert(balanced.end(), {open.back(), at});
            open.pop_back();
        }
    }
    // An inner pair is recorded before the outer one around it, so the positions are out of order
    // until here.
    std::ranges::sort(balanced);
    return balanced;
}

} // namespace

std::string_view GetRankColorCode(int64_t rank)
{
    // The first entry that fits wins, so the table has to stay sorted by rank: 10 gets #FF2549, 11
    // gets #C691FF, and 3001 falls through to the unranked colour.
    for (const auto& [last, color] : RankColors)
        if (rank <= last)
            return color;
    return UnrankedColor;
}

std::string PlayerLine(const ChatRanks& ranks, std::string_view nickName, std::string_view text)
{
    return Labelled(ranks, Tr("{0}위", ranks.myRank).ToString(), nickName, text);
}

std::string RaidLine(const ChatRanks& ranks, std::string_view nickName, std::string_view text)
{
    return Labelled(ranks, std::to_string(ranks.myRank), nickName, text);
}

std::string ItemLine(std::string_view nickName, std::string_view itemName)
{
    const Text news = Tr("[연합레이드] {0}님께서 {1}를 획득하였습니다.", nickName, GameUtil::StripHTML(itemName));
    return InColor(ItemColor, news.ToString());
}

std::string SystemLine(std::string_view text)
{
    return SystemColored(GameUtil::StripHTML(text));
}

std::string SystemColored(std::string_view text)
{
    return InColor(SystemColor, text);
}

std::string NoticeLine(std::string_view content)
{
    // SystemColored and not SystemLine, so that tags in the content are kept. The bracketed word
    // is no colour tag, and ChatText shows it as it stands.
    return SystemColored(fmt::format("<{}> {}", Tr("안내").ToString(), content));
}

std::string Tamed(std::string_view content)
{
    std::string line = utf8::Repair(utf8::Cut16(content, MostChatLineLength));
    std::ranges::replace(line, '\n', ' ');
    return line;
}

Text ChatText(std::string_view line)
{
    Text text;
    std::vector<Color> colors;
    size_t from = 0;
    const auto addUpTo = [&](size_t end) {
        const Text run = Raw(line.substr(from, end - from));
        text += colors.empty() ? run : Colored(run, colors.back());
    };
    for (const size_t tag : BalancedTags(line)) {
        addUpTo(tag);
        const std::optional<Color> opened = OpenedColor(line.substr(tag));
        // BalancedTags lists a closing tag only after its opening, so there is a colour to take
        // off. After an inner pair the outer colour holds again.
        opened ? colors.push_back(*opened) : colors.pop_back();
        from = tag + (opened ? OpeningLength : Closing.size());
    }
    addUpTo(line.size());
    return text;
}

std::string PreviewOf(std::string_view line)
{
    const bool isInOneColor = line.starts_with(Opening) && line.ends_with(Closing);
    if (utf8::Length16(line) <= (isInOneColor ? LongestPreviewInOneColor : LongestPreview))
        return std::string(line);

    std::string cut(utf8::Cut16(line, LongestPreview - Dots.size()));
    // ChatText would show an opening tag without a partner as letters, so a cut that lost the
    // closing one gets it back. A system line of 80 units becomes 57 units, 3 dots and the 8
    // letters of the tag, 68 in all.
    const bool isLeftOpen = cut.find(Opening) != cut.npos && cut.find(Closing) == cut.npos;
    return cut.append(Dots).append(isLeftOpen ? Closing : "");
}

std::string SpokenPartOf(std::string_view line)
{
    // The first closing tag ends the label that Labelled wrote. A line without one is taken whole.
    const size_t nameEnd = line.find(Closing);
    return ChatText(nameEnd == line.npos ? line : line.substr(nameEnd + Closing.size())).ToString();
}

} // namespace game
