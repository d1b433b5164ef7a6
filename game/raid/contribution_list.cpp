/*
 * Shows the members' shares of the raid's damage in the order they come, hiding the rows left
 * over, and lets the list scroll if it does not fit in.
 */
#include "game/raid/contribution_list.h"

#include "engine/scene/template.h"
#include "engine/widget/scroll_view.h"

namespace game {

COMPONENT(OnlineRaidContributionAdapter);

void OnlineRaidContributionAdapter::SetListItemTotalCount(std::span<const OnlineRaidContributionData> contributions)
{
    if (contributions.empty())
        return;
    // Entries beyond the last row are not shown.
    for (size_t place = 0; place < row.size(); ++place) {
        const bool isTaken = place < contributions.size();
        row[place].share.SetActive(isTaken);
        row[place].share.Owner().Parent()->SetActive(isTaken);
        if (!isTaken)
            continue;
        const auto& [nickName, percent] = contributions[place];
        row[place].nickName->SetText(Raw(nickName));
        row[place].contribution->SetText(Raw(fmt::format("{:.2f}%", percent)));
        // A share of 37.5 reads "37.50%" and fills the gauge to 0.375.
        row[place].share->SetValue(percent / 100);
    }
    // While all rows fit in, a thumb there is the joystick's.
    if (ScrollView* scroll = Owner().Get<ScrollView>())
        scroll->SetEnabled(scroll->MostOffset() != Vec2{});
}

} // namespace game
