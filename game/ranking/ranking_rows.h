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

/// The left end of a row: a medal for the first three places, and plain text for the others.
struct RankingPlace {
    void Show(int place, std::string_view text) const;

    View<Label> rankText;
    View<Image> badgeImg;
    View<Label> badgeText;
    VIEWS(rankText, badgeImg, badgeText)
};

/// A player of the daily or the weekly mutation ranking.
class RankerRow : public Component {
public:
    void SetItemData(const DBData::DayRaid& ranker);

    VIEWS(place, figure, nickNameText, scoreText)

private:
    RankingPlace place;
    View<Skeleton> figure;
    View<Label> nickNameText;
    View<Label> scoreText;
};

/// A band of the stage or the defense ranking.
class BandRow : public Component {
public:
    void SetItemData(const RewardBand& band, Text threshold, int index);

    VIEWS(place, stageText, resultText)

private:
    RankingPlace place;
    View<Label> stageText;
    View<Label> resultText;
};

} // namespace game
