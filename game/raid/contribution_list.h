#pragma once

#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

struct OnlineRaidContributionData {
    std::string nickName;
    double contribution = 0; ///< In percent of all members' damage.
};

/// Each member's share of the damage, as `"use": "RaidContributions"`: 420 wide and up to 264 high.
class OnlineRaidContributionAdapter : public Component {
public:
    /// An empty list leaves the rows as they are.
    void SetListItemTotalCount(std::span<const OnlineRaidContributionData> contributions);

    VIEWS(row)

private:
    std::vector<View<>> row;
};

} // namespace game
