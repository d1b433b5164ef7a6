#pragma once

#include "engine/scene/view.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/data/wire/ranking.h"
#include "game/game.h"

namespace game {

/// The server is asked for the rankings at most once in a minute of its time.
bool AreRankingsDue();

/// A step of a ranking's rewards, in the server's texts.
struct RewardBand {
    std::string percent;
    std::string threshold; ///< The lowest score that belongs to it.
    std::string reward;

    Text RewardText(std::string_view pattern) const;
};

/// Of bands that are ordered from the best down, and not empty: the first that the score reaches, or else the last.
const RewardBand& BandOf(std::span<const RewardBand> bands, int64_t score);

/// "1a2345점"; what is no number counts as 0.
Text ScoreText(std::string_view score);

/// Puts a ranker's things on a hero's skeleton. A part that he wears nothing on gets its skin of `defaultClass`.
void DressRanker(Skeleton& figure, const DBData::DayRaid& ranker, std::string_view defaultClass);

/// The text on a medal.
struct RankingFontColorInfo {
    Color fontColor;
    Color lineColor;
    FIELDS(fontColor, lineColor)
};

/// At its left end the first three places have a medal, and the others plain text.
class RankingRow : public Component {
public:
    /// From the first place on.
    std::vector<RankingFontColorInfo> rankFontColors{
        {{255, 250, 224}, {138, 84, 12}}, {{255, 255, 255}, {66, 82, 128}}, {{255, 238, 220}, {118, 58, 26}}};
    FIELDS(rankFontColors)
    VIEWS(rankText, badgeImg, badgeText)

protected:
    void ShowPlace(int place, std::string_view text) const;

private:
    View<Label> rankText;
    View<Image> badgeImg;
    View<Label> badgeText;
};

/// A player of the daily or the weekly mutation ranking.
class RankerRow : public RankingRow {
public:
    void SetItemData(const DBData::DayRaid& ranker);

    VIEWS(BaseViews<RankingRow>(this), figure, nickNameText, scoreText)

private:
    View<Skeleton> figure;
    View<Label> nickNameText;
    View<Label> scoreText;
};

/// A band of the stage or the defense ranking.
class BandRow : public RankingRow {
public:
    void SetItemData(const RewardBand& band, Text threshold, int index);

    VIEWS(BaseViews<RankingRow>(this), stageText, resultText)

private:
    View<Label> stageText;
    View<Label> resultText;
};

} // namespace game
