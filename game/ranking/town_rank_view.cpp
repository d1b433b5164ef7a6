/*
 * Dresses one statue as the ranker at its place and names him. It draws on activation and again
 * when the ranking data arrives, as either may come first.
 */
#include "engine/scene/template.h"
#include "game/data/data_manager.h"
#include "game/ranking/ranking_rows.h"
#include "game/server/network_manager.h"

namespace game {
namespace {

constexpr int StatueCount = 3;

/// A statue in the town, of one of the day's three best against the mutation boss.
class TownRankView : public Component {
public:
    int place = 1;
    FIELDS(place)
    VIEWS(figure, rankText, rankerNameText)

private:
    void OnCreated() override
    {
        NetworkManager::Instance()->myRankArrived.Listen(*this, [this] { ChangeRank(); });
    }

    void OnActivated() override { ChangeRank(); }

    void ChangeRank()
    {
        const std::vector<DBData::DayRaid>& rankers = DataManager::Instance()->dayRankingInfo;
        const bool isKnown = rankers.size() >= StatueCount;
        // With fewer than three rankers every statue shows the placeholder, even one whose place
        // is filled. The placeholder wears nothing, so DressRanker gives it all the plain skins. A
        // place outside the list throws, so it has to start from 1.
        const DBData::DayRaid ranker = isKnown ? rankers.at(place - 1) : DBData::DayRaid{.rank = "0"};
        rankText->SetText(Raw(ranker.rank));
        rankerNameText->SetText(isKnown ? Raw(ranker.nick) : Tr("랭킹정보 없음"));
        DressRanker(*figure, ranker, isKnown ? "class0" : "class1");
    }

    View<Skeleton> figure;
    View<Label> rankText;
    View<Label> rankerNameText;
};

} // namespace

COMPONENT(TownRankView);

} // namespace game
