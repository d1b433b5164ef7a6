#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "game/core/plain_text.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/hud/hud_panel.h"

namespace game {
namespace {

constexpr std::string_view SpeedSetting = "saved_test_battle_slot_type";

/// Lets a tester run the game at two or three times its speed. Nobody else sees it.
class BattleSpeed : public HudPanel {
public:
    void Setup(bool) override
    {
        const bool isTester = GameUtil::IsTrue(DataManager::Instance()->account.isTester);
        speeds.SetActive(isTester);
        if (const int stored = PrefsUtil::GetInt(SpeedSetting);
            isTester && stored >= 0 && stored < std::ssize(speeds->Toggles()))
            speeds->Select(stored);
    }

    VIEWS(speeds)

private:
    void OnCreated() override
    {
        speeds->onChanged.Listen(*this, [](int index) {
            PrefsUtil::SetInt(SpeedSetting, index);
            Time().scale = static_cast<float>(index + 1);
        });
    }

    View<ToggleGroup> speeds;
};

/// A label beside the speeds, which tells how many pictures were shown in the last second.
class FrameRate : public Drawable {
    void Draw(Painter&) const override { ++pictures; }
    void OnStarted() override { Start(Count()); }

    Routine Count()
    {
        while (true) {
            pictures = 0;
            co_await RealSeconds(1);
            Owner().Get<Label>()->SetText(Raw(fmt::format("{} FPS", pictures)));
        }
    }

    mutable int pictures = 0; ///< Each is drawn once.
};

} // namespace

COMPONENT(BattleSpeed);
COMPONENT(FrameRate);

} // namespace game
