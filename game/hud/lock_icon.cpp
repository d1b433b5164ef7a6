#include "game/hud/lock_icon.h"

#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/stage_gate.h"

namespace game {
namespace {

constexpr double LookAgainSeconds = 1;

/// The padlock on the button of a feature, which goes by itself when the feature opens.
class LockIcon : public Component {
public:
    // The row of the configuration sheet with the stage to clear. The type "skill" waits for the first skill instead.
    std::string key = "limit";
    std::string type;
    FIELDS(key, type)
    VIEWS(padlock)

private:
    void OnActivated() override { Start(Follow(), Step::Frame, EndsOn::Deactivation); }

    Routine Follow()
    {
        while (true) {
            padlock.SetActive(!IsOpen());
            co_await Seconds(LookAgainSeconds);
        }
    }

    bool IsOpen() const
    {
        if (type == "skill")
            return OwnsASkill();
        const TableData::Common* row = TableManager::Instance()->commonData.Find(key, type);
        return !row || StageGate{static_cast<int64_t>(row->value1)}.IsOpen();
    }

    View<> padlock;
};

} // namespace

COMPONENT(LockIcon);

bool OwnsASkill()
{
    return std::ranges::any_of(DataManager::Instance()->skillList, [](const auto& skill) { return skill.level > 0; });
}

} // namespace game
