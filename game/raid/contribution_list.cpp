#include "game/raid/contribution_list.h"

#include "engine/scene/template.h"

namespace game {

COMPONENT(OnlineRaidContributionAdapter);

void OnlineRaidContributionAdapter::SetListItemTotalCount(std::span<const OnlineRaidContributionData> contributions)
{
    if (contributions.empty())
        return;
    for (size_t place = 0; place < row.size(); ++place) {
        row[place].share.SetActive(place < contributions.size());
        if (place >= contributions.size())
            continue;
        const auto& [nickName, percent] = contributions[place];
        row[place].nickName->SetText(Raw(nickName));
        row[place].contribution->SetText(Raw(fmt::format("{:.2f}%", percent)));
        row[place].share->SetValue(percent / 100);
    }
}

} // namespace game
