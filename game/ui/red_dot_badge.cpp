#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

/// The key that the newcomer's current step points to, until its goal is reached.
std::string_view TutorialTarget()
{
    const OwnedList<DBData::Tutorial>& steps = DataManager::Instance()->tutorials;
    const auto step = std::ranges::find_if(steps, [](const auto& one) { return one.type.empty() && !one.isAchieve; });
    if (step == steps.end())
        return "";
    const TableData::Tutorial* row = TableManager::Instance()->tutorialData.Find("", step->code);
    return row && step->progress < row->goal ? RedDotNotificationManager::GetTutorialRedDotName(step->code) : "";
}

/// The badge on a button, tab or row. Its key is the name of its object.
class RedDot : public Component {
public:
    VIEWS(iconObj)

private:
    void OnCreated() override
    {
        notificationName = Owner().name;
        Subscribe<EventBus<NotificationType, std::string>>(*this, [this](const auto& message) {
            if (message.event == NotificationType::Check || IsPartOf(message.value))
                SetActive();
        });
    }

    void OnActivated() override { SetActive(); }

    void SetActive()
    {
        const bool isLit = RedDotNotificationManager::Instance()->GetIconActive(notificationName);
        iconObj.SetActive(!notificationName.empty() && (isLit || IsPartOf(TutorialTarget())));
    }

    bool IsPartOf(std::string_view key) const { return key.find(notificationName) != key.npos; }

    View<> iconObj;
    std::string notificationName;
};

} // namespace

COMPONENT(RedDot);

} // namespace game
