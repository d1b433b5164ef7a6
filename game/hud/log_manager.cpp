#include "game/hud/log_manager.h"

#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "game/flow/mode_spec.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr int LifeTicks = 20;
constexpr int FadingTicks = 10; ///< They end one tick before the line's life does.

/// A column of as many lines as its layout has. A new one enters at the bottom and pushes the others up; each fades
/// when its time is over.
class LogManager : public HudPanel {
public:
    void Add(Text message)
    {
        if (line.empty())
            return;
        // The topmost label moves to the bottom, so that the other lines need not be set again.
        std::ranges::rotate(line, line.begin() + 1);
        std::ranges::rotate(life, life.begin() + 1);
        line.back().Owner().SetSiblingIndex(line.size() - 1);
        line.back()->SetText(std::move(message));
        SetLife(line.size() - 1, LifeTicks);
    }

    float fadeDuration = 0.15f; ///< Seconds of a tick.
    FIELDS(fadeDuration)
    VIEWS(line)

private:
    void OnCreated() override { life.resize(line.size()); }

    void Setup(bool) override
    {
        AllDispose();
        if (CurrentHud().logFades)
            ageing.Restart(Age());
    }

    void AllDispose() override
    {
        ageing.Stop();
        for (size_t row = 0; row < line.size(); ++row)
            SetLife(row, 0);
    }

    Routine Age()
    {
        while (true) {
            co_await Seconds(fadeDuration);
            for (size_t row = 0; row < line.size(); ++row)
                if (life[row] > 0)
                    SetLife(row, life[row] - 1);
        }
    }

    void SetLife(size_t row, int ticks)
    {
        life[row] = ticks;
        line[row].Owner().opacity = std::min(static_cast<float>(ticks - 1) / FadingTicks, 1.0f);
        line[row].SetActive(ticks > 1);
    }

    std::vector<View<Label>> line;
    std::vector<int> life;
    RoutineGroup ageing{this};
};

} // namespace

COMPONENT(LogManager);

void ShowLog(Text message)
{
    Hud<LogManager>().Add(std::move(message));
}

} // namespace game
