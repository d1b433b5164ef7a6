/*
 * Builds one HTML page from the client's game tables: the offered raid levels with their reward
 * odds, the crafting recipes and the payouts by stage. Page gathers the markup in a single string
 * and holds the tables and translations that the section functions draw on. Text passes through Tr
 * for the language and through Add for escaping, and the sections appear in the order in which
 * ServeCommunity calls them.
 */
#include "backend/api/community.h"

#include "backend/api/draws.h"
#include "engine/app/format.h"
#include "game/account/links.h"
#include "game/core/amount_text.h"
#include "game/core/translations.h"
#include "game/core/weighted_draw.h"
#include "game/data/goods_names.h"
#include "game/data/tables/tables.h"
#include "game/raid/raid_rules.h"

namespace backend {
namespace {

using game::Language;

constexpr const char* TextsFile = "LocalizedDataFile.json";

// This goes into fmt::format as an argument and not as the format, so the braces of the CSS need
// no doubling.
constexpr std::string_view Head = R"(<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
:root { color-scheme: light dark; font: 1.1rem/1.5 sans-serif }
body { max-width: 42rem; margin: 2rem auto; padding: 0 1rem }
table { width: 100%; border-collapse: collapse }
th, td { padding: .3rem .6rem; border-bottom: 1px solid #8886; text-align: right }
th:first-child, td:first-child { text-align: left }
p { white-space: pre-line }
</style>
)";

/// A browser chooses the shapes of Chinese characters by it.
std::string_view LocaleOf(Language language)
{
    // A language added to the enum needs its own case here, because nothing is returned after the
    // switch.
    switch (language) {
    case Language::Korean: return "ko";
    case Language::English: return "en";
    case Language::Japanese: return "ja";
    case Language::ChineseTraditional: return "zh-TW";
    }
}

std::string Escaped(std::string_view text)
{
    std::string escaped;
    // Each letter is looked at once and the result is not read again, so the "&" of an inserted
    // "&lt;" is not escaped a second time: "a<b" becomes "a&lt;b". Quotes stay as they are, which
    // suits text between tags but not the value of an attribute.
    for (const char letter : text) {
        switch (letter) {
        case '&': escaped += "&amp;"; break;
        case '<': escaped += "&lt;"; break;
        case '>': escaped += "&gt;"; break;
        default: escaped += letter;
        }
    }
    return escaped;
}

/// A web page in the making. All that it is given to show is plain text.
class Page {
public:
    using Row = std::vector<std::string>;

    // The tables are held by reference, so the data must outlive the page. The body uses the
    // parameter and not the member for the language.
    Page(ServerData& data, Language language)
        : tables(data.ClientTables()), language(language), translations(data.Bytes("builtin", TextsFile), TextsFile)
    {
        html = fmt::format("<!DOCTYPE html>\n<html lang=\"{}\">\n{}", LocaleOf(language), Head);
    }

    std::string Tr(std::string_view key, const auto&... arguments) const
    {
        // The key is translated first and filled in afterwards, so each translation may put {0}
        // and {1} where its grammar wants them.
        return engine::Format(translations.Translate(key, language), arguments...);
    }

    void Add(std::string_view tag, std::string_view text)
    {
        // The tag is written as it is and only the text is escaped, so tags must come from the
        // code and never from data.
        html += fmt::format("<{0}>{1}</{0}>\n", tag, Escaped(text));
    }

    void AddTable(const Row& head, const std::vector<Row>& rows)
    {
        html += "<table>\n";
        AddRow("th", head);
        for (const Row& row : rows)
            AddRow("td", row);
        html += "</table>\n";
    }

    const Tables& tables;
    std::string html;

private:
    void AddRow(std::string_view cellTag, const Row& cells)
    {
        // HTML lets the end tag of a row be left out: the next row or the end of the table closes
        // it.
        html += "<tr>\n";
        for (const std::string& cell : cells)
            Add(cellTag, cell);
    }

    Language language;
    game::Translations translations;
};

/// An artifact's pieces of different grades differ only in their stars.
std::string StarsOf(const Tables& tables, std::string_view goodsCode)
{
    // Goods that are no artifact piece give an empty text, so the caller can append the result to
    // any name. A piece of grade 3 gives a space and three stars.
    const auto* piece = tables.artifactPieceInfoData2.GetArtifactDataInfo(goodsCode);
    std::string stars = piece ? " " : "";
    for (int left = piece ? piece->artifactGrade : 0; left > 0; --left)
        stars += "★";
    return stars;
}

void AddRaidLevel(Page& page, const TableData::MultiRaidInfo& level, std::string_view title)
{
    using Reward = TableData::MultiRaidrewardInfo;
    page.Add("h2", page.Tr("{0}단계", level.index) + " · " + page.Tr(title));
    // The second number is the most that waves can bring: the reward for one wave times the number
    // of waves that are rewarded.
    page.Add("p", page.Tr("기본 보상 {0}개, 웨이브 돌파 보상 최대 {1}개, 기여도 보상 {2}개", level.reward,
                          level.clearReward * game::MostWavesRewarded, level.contributionReward));

    const auto rewards = page.tables.multiRaidrewardInfoData.Where(&Reward::raidLevel, level.index);
    // A weight counts as its share of all weights in the same column for this level. With weights
    // 1 and 7 the first reward shows 100 * 1 / 8 = 12.5%. The column is passed as a member
    // pointer, so the multiplayer and single modes share this code, and three significant digits
    // keep small odds visible, such as 0.125%.
    const auto percent = [&](const Reward& reward, int Reward::* weight) {
        return fmt::format("{:.3g}%", 100.0 * reward.*weight / game::TotalWeight<double>(rewards, weight));
    };

    std::vector<Page::Row> rows;
    for (const Reward* reward : rewards) {
        const std::string name =
            page.Tr(game::GameUtil::GetGoodsName(page.tables, reward->goods_type, reward->goods_code));
        rows.push_back({fmt::format("{}{} x{}", name, StarsOf(page.tables, reward->goods_code),
                                    game::GameUtil::GetCommaFormat(reward->goods_count)),
                        percent(*reward, &Reward::dropRate), percent(*reward, &Reward::dropRateSingle)});
    }
    page.AddTable({page.Tr("보상"), page.Tr("멀티모드"), page.Tr("싱글모드")}, rows);
}

void AddCrafting(Page& page)
{
    page.Add("h1", page.Tr("제작"));
    for (const TableData::ManufactureInfo& recipe : page.tables.manufactureInfoData.Rows()) {
        // A recipe without a tool tip has nothing to show below its title, so it is left out
        // altogether.
        if (recipe.toolTip.empty())
            continue;
        page.Add("h2", page.Tr(recipe.title));
        page.Add("p", page.Tr(recipe.toolTip));
    }
}

void AddSlotMachine(Page& page)
{
    std::vector<Page::Row> rows;
    for (const TableData::StageInfo& stage : page.tables.stageInfoData.Rows()) {
        rows.push_back({page.Tr("스테이지 {0}", stage.stageNo)});
        // The amounts follow the stage in the order in which they are given, so that order must
        // match the column heads below.
        for (const double amount : BaseAmountsOfSlotMachine(stage))
            rows.back().push_back(game::GameUtil::GetCommaFormat(amount));
    }
    page.Add("h1", page.Tr("랜덤 재화 자판기"));
    page.AddTable({"", page.Tr("골드"), page.Tr("다이아"), page.Tr("마정석")}, rows);
}

} // namespace

Response ServeCommunity(ServerData& data, std::string_view path)
{
    // What follows the prefix is the name of a language. An empty or unknown one falls back to
    // English and is not answered with an error.
    const auto language = engine::FromName<Language>(path.substr(game::CommunityPath.size()));
    Page page(data, language.value_or(Language::English));
    page.Add("title", "Gateward");
    page.Add("h1", page.Tr("연합 레이드"));
    // The common table decides which levels are offered and in which order. One without a row in
    // the raid table is skipped.
    for (const TableData::Common* offered : page.tables.commonData.GetOnlineRaidLevelList())
        if (const auto* level = page.tables.multiRaidInfoData.GetMultiRaidInfo(offered->value1))
            AddRaidLevel(page, *level, offered->title);
    AddCrafting(page);
    AddSlotMachine(page);
    return {200, "text/html; charset=utf-8", std::move(page.html)};
}

} // namespace backend
