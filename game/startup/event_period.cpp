#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/startup/app_config.h"

namespace game {
namespace {

/// Hides its object, whenever that is shown, outside the event period of the configuration. A tester is always within.
class EventDateActiveObj : public Component {
public:
    bool eventDateHide = false; ///< Hides it within the period instead.
    FIELDS(eventDateHide)

private:
    void OnStarted() override
    {
        isStart = true;
        InitView();
    }

    void OnActivated() override
    {
        if (isStart)
            InitView();
    }

    void InitView() const
    {
        const AppConfig& config = Service<AppConfig>();
        const UtcTime now = World::Current().UtcNow();
        const bool isWithin = GameUtil::IsTrue(DataManager::Instance()->account.isTester) ||
                              (now >= config.eventStartDateTime && now <= config.eventEndDateTime);
        Owner().SetActive(isWithin != eventDateHide);
    }

    bool isStart = false;
};

} // namespace

COMPONENT(EventDateActiveObj);

} // namespace game
