/*
 * Turns the server's ranking texts into rows, reward bands and dressed figures. Ranks, scores and
 * rewards arrive as text, so each is parsed where it is used, with a fallback instead of a
 * failure. Both kinds of row leave their left end to ShowPlace.
 */
#include "game/ranking/ranking_rows.h"

#include "engine/scene/template.h"
#include "game/core/amount_text.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"

namespace game {
namespace {

/// So much of a server time tells its minute.
constexpr size_t MinuteLength = 16;

constexpr int Medals = 3;

/// The parts as the server names them, and the folders of their plain skins.
constexpr std::pair<std::string_view, std::string_view> FigureParts[] = {
    {"armor", "body"}, {"hat", "head"}, {"weapon", "sword"}};

} // namespace

COMPONENT(RankerRow);
COMPONENT(BandRow);

// Compares for difference, not for age: 12:34:05 and 12:34:59 count as the same, while 12:35:00 is
// due. Before the first load the stored time is empty and so differs from any real one.
bool AreRankingsDue()
{
    const DataManager& data = *DataManager::Instance();
    return data.rankingInfo.sTime.substr(0, MinuteLength) != data.sTime.substr(0, MinuteLength);
}

// A reward that is no number gives "0개", whatever the pattern.
Text RewardBand::RewardText(std::string_view pattern) const
{
    const std::optional<int64_t> amount = ParseNumber<int64_t>(reward);
    return amount ? Tr(pattern, GameUtil::GetCommaFormat(*amount)) : Tr("0개");
}

// With thresholds 100, 50 and 10, a score of 60 gets the second band and 5 gets the last. An
// unreadable threshold ends the search, also with the last band. The result refers into the
// caller's bands and must not outlive them.
const RewardBand& BandOf(std::span<const RewardBand> bands, int64_t score)
{
    for (const RewardBand& band : bands) {
        const std::optional<int64_t> threshold = ParseNumber<int64_t>(band.threshold);
        if (!threshold)
            break;
        if (*threshold <= score)
            return band;
    }
    return bands.back();
}

Text ScoreText(std::string_view score)
{
    return Tr("{0:n0}점", GameUtil::GetDamageFormat(ParseNumber<double>(score).value_or(0)));
}

void DressRanker(Skeleton& figure, const DBData::DayRaid& ranker, std::string_view defaultClass)
{
    std::vector<std::string> skins;
    for (const DBData::SkinItem& item : ranker.skinItem)
        skins.push_back(item.skinName);
    // A ranker with only a hat also gets "body/class1" and "sword/class1" when the default is
    // "class1".
    for (const auto& [part, folder] : FigureParts)
        if (std::ranges::count(ranker.skinItem, part, &DBData::SkinItem::part) == 0)
            skins.push_back(fmt::format("{}/{}", folder, defaultClass));
    // Names unknown to this skeleton are taken out before the rest are applied together.
    std::erase_if(skins, [&](const std::string& name) { return !figure.HasSkin(name); });
    figure.SetSkins(std::move(skins));
}

void RankingRow::ShowPlace(int place, std::string_view text) const
{
    const bool hasMedal = place >= 1 && place <= Medals;
    badgeImg.SetActive(hasMedal);
    rankText.SetActive(!hasMedal);
    (hasMedal ? badgeText : rankText)->SetText(Raw(text));
    if (!hasMedal)
        return;
    badgeImg->SetSprite(SpriteName{"AtlasRanking", fmt::format("Rank_Badge_{}", place)});
    // The colors are an editable field and may be fewer than the medals; a place beyond them keeps
    // the label's own style.
    if (place <= std::ssize(rankFontColors)) {
        badgeText->style.color = rankFontColors[place - 1].fontColor;
        badgeText->style.outlineColor = rankFontColors[place - 1].lineColor;
    }
}

void RankerRow::SetItemData(const DBData::DayRaid& ranker)
{
    // A rank that is no number becomes place 0, which has no medal, so its text is shown as it
    // came.
    ShowPlace(ParseNumber<int>(ranker.rank).value_or(0), ranker.rank);
    nickNameText->SetText(Raw(ranker.nick));
    scoreText->SetText(ScoreText(ranker.max));
    DressRanker(*figure, ranker, "class1");
}

void BandRow::SetItemData(const RewardBand& band, Text threshold, int index)
{
    // Bands have no rank of their own: index 0 is the best one and gets the first medal.
    ShowPlace(index + 1, band.percent + "%");
    stageText->SetText(std::move(threshold));
    resultText->SetText(band.RewardText("{0}개"));
}

} // namespace game
