#pragma once

#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/game.h"

namespace game {

struct OnlineRaidContributionData {
    std::string nickName;
    double contribution = 0; ///< In percent of all members' damage.
};

/// Each member's share of the damage, as `"use": "RaidContributions"`: 420 wide, and high enough for four. It scrolls
/// if there are more, and keeps its place while the shares change.
class OnlineRaidContributionAdapter : public Component {
public:
    /// An empty list leaves the rows as they are.
    void SetListItemTotalCount(std::span<const OnlineRaidContributionData> contributions);

    VIEWS(row)

private:
    struct OnlineRaidContributionItem {
        View<Gauge> share; ///< It fills the row.
        View<Label> nickName, contribution;
        VIEWS(share, nickName, contribution)
    };

    std::vector<OnlineRaidContributionItem> row;
};

} // namespace game
